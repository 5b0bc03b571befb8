namespace Mrvn;

/// <summary>How pages let the hero begin a quest. It is on the board from then on, even if the player had hidden it there.</summary>
public static class CsQuestAutoPlayDispatcher
{
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameData Data => CsGameData.Instance;

    /// <param name="bAcceptableSubQuest">Nobody has asked the hero yet: it is led to whoever will.</param>
    /// <returns>False if there is nothing to begin.</returns>
    public static bool StartAutoPlay(EnQuestType enQuestType, int nParam, bool bAcceptableSubQuest)
    {
        if (bAcceptableSubQuest)
            return GoToNpc(enQuestType, nParam);
        if (KindOf(enQuestType) is not { } kind || !kind.Running.Any(entry => entry.Param == nParam))
            return false;
        EnsureQuestPanelDisplayed(enQuestType, nParam);
        Hub.OnEventAutoQuestStart(kind.AutoState, nParam);
        return true;
    }

    static bool GoToNpc(EnQuestType enQuestType, int nQuestId)
    {
        if (Data.GetSubQuest(nQuestId)?.StartNpc is not { } npc)
            return false;
        EnsureQuestPanelDisplayed(enQuestType, nQuestId);
        CsGameEventToIngame.Instance.OnEventNpcAutoMove(Data.MyHeroInfo!.Nation!.NationId, npc);
        Hub.OnEventAutoCancelButtonOpen(EnAutoStateType.FindingPath);
        return true;
    }

    /// <summary>On the board that is there, or on the one that comes.</summary>
    public static void EnsureQuestPanelDisplayed(EnQuestType enQuestType, int nParam)
    {
        CsQuestDisplay.Reset(enQuestType, nParam);
        Hub.OnEventDisplayQuestPanel(enQuestType, true, nParam);
    }

    /// <summary>What the hero is busy with while it plays such a quest; nothing for what it can't play.</summary>
    public static EnAutoStateType? GetAutoStateType(EnQuestType enQuestType) => KindOf(enQuestType)?.AutoState;

    /// <summary>Without a word to the board.</summary>
    public static void ForceStartManagerAutoPlay(EnAutoStateType eAutoStateType, int nParam) => CsQuestKinds.Instance.Find(eAutoStateType)?.Start(nParam);

    static CsQuestKind? KindOf(EnQuestType enQuestType) => CsQuestKinds.Instance.All.Find(kind => kind.Type == enQuestType);
}
