namespace Mrvn;

// The conversation as seen in the world behind the panel. If the camera shows both speakers there, their models beside the text are hidden.
public partial class CsPanelDialog
{
    const float c_flTalkRange = 8;

    /// <summary>Servers reject answers from farther away.</summary>
    const float c_flEarshot = 9;

    /// <summary>The NPC in front of the hero; null if the speaker isn't nearby.</summary>
    Node? m_trSpeaker;

    /// <summary>The hero has left, sent away by a page that was open on top of the conversation.</summary>
    bool HasWalkedOff =>
        m_trSpeaker != null
        && !World.Directing
        && CsGameData.Instance.MyHeroTransform is var hero
        && hero != null
        && Vector3.Distance(hero.Position, m_trSpeaker.Position) > c_flEarshot;

    void ShowInWorld(int nNpcId)
    {
        // The hero is answering; the NPC is still in the picture.
        if (nNpcId == 0 && World.IsTalk)
            return;
        m_trSpeaker = FindSpeaker(nNpcId);
        Listen(bStop: true);
        if (m_trSpeaker != null && m_trSpeaker.Find<CsNpc>() is { } npc)
            npc.TurnToHero();
        SetPicture(m_trSpeaker);
    }

    /// <summary>Called on each frame too, because the next quest may turn the hero to its path while somebody still speaks.</summary>
    void Listen(bool bStop)
    {
        if (m_trSpeaker != null && !World.Directing && CsGameData.Instance.MyHeroTransform is var hero && hero != null
            && hero.Find<CsMyPlayer>() is { } player)
            player.ListenTo(m_trSpeaker, bStop);
    }

    void LeaveWorld()
    {
        m_trSpeaker = null;
        SetPicture(null);
    }

    static CsIngameData World => CsIngameData.Instance;

    static Node? FindSpeaker(int nNpcId)
    {
        var (hero, info) = (
            CsGameData.Instance.MyHeroTransform,
            CsGameData.Instance.ListNpcObjectInfo.Find(npc => npc.GetInstanceId() == nNpcId)
        );
        return hero != null && EngineObject.Exists(info) && Vector3.Distance(hero.Position, info!.GetTransform().Position) <= c_flTalkRange
            ? info.GetTransform()
            : null;
    }

    void SetPicture(Node? trSpeaker)
    {
        if (World.InGameCamera != null)
            World.InGameCamera.ShowTalk(trSpeaker);
        var bInPicture = World.InGameCamera != null && trSpeaker != null;
        foreach (var strStage in (ReadOnlySpan<string>)["3DNpc", "3DCharacter"])
            if (GetRef(strStage) is var stage && stage != null)
                stage.Rect.Alpha = bInPicture ? 0 : 1;
        // Hide names and quest marks during conversations.
        if (Scenes.FindNode("PanelHUD") is var names && names != null)
            names.Rect.Alpha = bInPicture ? 0 : 1;
        if (CsGameData.Instance.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { } player)
            player.ShowGuide(!bInPicture);
    }
}
