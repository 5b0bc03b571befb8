namespace Mrvn;

/// <summary>How pages start a quest. This also puts the quest back on the board if the player had hidden it there.</summary>
public static class CsQuestAutoPlayDispatcher
{
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameData Data => CsGameData.Instance;

    /// <param name="bAcceptableSubQuest">The quest hasn't been accepted yet: the hero is led to the NPC who gives it.</param>
    /// <returns>False if there is nothing to start, or if the hero can't set off from here; the player is told so.</returns>
    public static bool StartAutoPlay(EnQuestType enQuestType, int nParam, bool bAcceptableSubQuest)
    {
        if (bAcceptableSubQuest)
            return GoToNpc(enQuestType, nParam);
        if (KindOf(enQuestType) is not { } kind || !kind.Running.Any(entry => entry.Param == nParam) || !GoTo.CanPlay(kind))
            return false;
        EnsureQuestPanelDisplayed(enQuestType, nParam);
        Hub.OnEventAutoQuestStart(kind.AutoState, nParam);
        return true;
    }

    static bool GoToNpc(EnQuestType enQuestType, int nQuestId)
    {
        if (Data.GetSubQuest(nQuestId)?.StartNpc is not { } npc || !GoTo.CanSetOff())
            return false;
        CsSubQuestManager.Instance.ChosenQuestId = nQuestId;
        EnsureQuestPanelDisplayed(enQuestType, nQuestId);
        CsGameEventToIngame.Instance.OnEventNpcAutoMove(Data.MyHeroInfo!.Nation!.NationId, npc);
        return GoTo.HasSetOut(EnAutoStateType.FindingPath);
    }

    /// <summary>Shows the quest on the current board, or on the next one to be created.</summary>
    public static void EnsureQuestPanelDisplayed(EnQuestType enQuestType, int nParam)
    {
        CsQuestDisplay.Reset(enQuestType, nParam);
        Hub.OnEventDisplayQuestPanel(enQuestType, true, nParam);
    }

    /// <summary>The automatic state of a hero who plays this quest, or null if it can't be played automatically.</summary>
    public static EnAutoStateType? GetAutoStateType(EnQuestType enQuestType) => KindOf(enQuestType)?.AutoState;

    /// <summary>Starts the quest without going through the board.</summary>
    public static void ForceStartManagerAutoPlay(EnAutoStateType eAutoStateType, int nParam) =>
        CsQuestKinds.Instance.Find(eAutoStateType)?.Start(nParam);

    static CsQuestKind? KindOf(EnQuestType enQuestType) => CsQuestKinds.Instance.All.Find(kind => kind.Type == enQuestType);
}
