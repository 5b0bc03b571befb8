namespace Mrvn;

// The talk in the world behind the panel: the camera shows the two, and whoever stands in the picture needs no second likeness beside the text.
public partial class CsPanelDialog
{
    const float c_flTalkRange = 8;

    /// <summary>No server takes an answer from farther away.</summary>
    const float c_flEarshot = 9;

    /// <summary>Who stands before the hero; null for voices from elsewhere.</summary>
    Node? m_trSpeaker;

    /// <summary>A page that lay over the talk has sent the hero on.</summary>
    bool HasWalkedOff => m_trSpeaker != null && !World.Directing && CsGameData.Instance.MyHeroTransform is var hero && hero != null && Vector3.Distance(hero.Position, m_trSpeaker.Position) > c_flEarshot;

    void ShowInWorld(int nNpcId)
    {
        // Only the hero answers: the other one still stands there.
        if (nNpcId == 0 && World.InGameCamera != null && World.InGameCamera.IsTalk)
            return;
        m_trSpeaker = FindSpeaker(nNpcId);
        if (m_trSpeaker != null && m_trSpeaker.Find<CsNpc>() is { } npc)
            npc.TurnToHero();
        SetPicture(m_trSpeaker);
    }

    void LeaveWorld()
    {
        m_trSpeaker = null;
        SetPicture(null);
    }

    static CsIngameData World => CsIngameData.Instance;

    static Node? FindSpeaker(int nNpcId)
    {
        var (hero, info) = (CsGameData.Instance.MyHeroTransform, CsGameData.Instance.ListNpcObjectInfo.Find(npc => npc.GetInstanceId() == nNpcId));
        return hero != null && EngineObject.Exists(info) && Vector3.Distance(hero.Position, info!.GetTransform().Position) <= c_flTalkRange ? info.GetTransform() : null;
    }

    void SetPicture(Node? trSpeaker)
    {
        if (World.InGameCamera != null)
            World.InGameCamera.ShowTalk(trSpeaker);
        var bInPicture = World.InGameCamera != null && trSpeaker != null;
        foreach (var strStage in (ReadOnlySpan<string>)["3DNpc", "3DCharacter"])
            if (GetRef(strStage) is var stage && stage != null)
                stage.Rect.Alpha = bInPicture ? 0 : 1;
        // Names and marks belong to the way, not to the talk.
        if (Scenes.FindNode("PanelHUD") is var names && names != null)
            names.Rect.Alpha = bInPicture ? 0 : 1;
        if (CsGameData.Instance.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { } player)
            player.ShowGuide(!bInPicture);
    }
}
