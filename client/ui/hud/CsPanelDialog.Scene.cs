namespace Mrvn;

// The speakers in the world behind the panel: hero and NPC turn to each other.
public partial class CsPanelDialog
{
    const float c_flTalkRange = 8;

    /// <summary>Servers reject answers from farther away.</summary>
    const float c_flEarshot = 9;

    /// <summary>The NPC in front of the hero; null if the speaker isn't nearby.</summary>
    Node? m_trSpeaker;

    static CsIngameData World => CsIngameData.Instance;

    /// <summary>The hero has left, sent away by a page that was open on top of the conversation.</summary>
    bool HasWalkedOff =>
        m_trSpeaker != null
        && !World.Directing
        && CsGameData.Instance.MyHeroTransform is var hero
        && hero != null
        && Vector3.Distance(hero.Position, m_trSpeaker.Position) > c_flEarshot;

    void Face(int nNpcId)
    {
        m_trSpeaker = FindSpeaker(nNpcId);
        Listen(bStop: true);
        if (m_trSpeaker != null && m_trSpeaker.Find<CsNpc>() is { } npc)
            npc.TurnToHero();
    }

    /// <summary>Called on each frame too, because the next quest may turn the hero to its path while somebody still speaks.</summary>
    void Listen(bool bStop)
    {
        if (m_trSpeaker != null && !World.Directing && CsGameData.Instance.MyHeroTransform is var hero && hero != null
            && hero.Find<CsMyPlayer>() is { } player)
            player.ListenTo(m_trSpeaker, bStop);
    }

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

    /// <summary>Names and quest marks above heads belong to the main screen, which is hidden meanwhile.</summary>
    static void ShowNames(bool bShow)
    {
        if (Scenes.FindNode("PanelHUD") is var names && names != null)
            names.Rect.Alpha = bShow ? 1 : 0;
    }
}
