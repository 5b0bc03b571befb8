namespace Mrvn;

// The main quest on the board: continues with the next one, and points an arrow at it when the hero has stopped playing it.
public partial class CsPanelQuest
{
    const int c_nFirstContinentId = 1;

    bool m_bStoryAuto;
    bool m_bDisplayArrow;

    static CsQuestKind Story => Kinds.Get(EnQuestType.MainQuest);

    /// <summary>The step of the main quest at which the player last refused.</summary>
    (CsMainQuest?, EnMainQuestState) m_refused;

    /// <summary>The player has agreed to something since he entered the game.</summary>
    bool m_bAgreed;

    void OnEventOnClickPanelDialogAccept() => m_bAgreed = true;

    /// <summary>
    /// The NPC who has just thanked the hero may also have the next quest. He goes on at once, but not over something that the player has
    /// opened, nor if he has refused.
    /// </summary>
    void OnEventContinueNextQuest()
    {
        if (m_bAgreed && !EscapeKey.KeepsTalksWaiting && !CsIngameData.Instance.Directing && !Story.Auto && !CsPanelToast.IsTalking
            && StoryStep != m_refused
            && MainQuests.PrevMainQuest?.CompletionNpc is { } npc
            && Story.RoleOf(npc.NpcId) != EnQuestRole.None
            && IsBeside(npc)
            && IsStanding
        )
            Story.Talk(npc.NpcId);
    }

    static (CsMainQuest?, EnMainQuestState) StoryStep => (MainQuests.MainQuest, MainQuests.MainQuestState);
    static bool IsStanding => CsMyPlayer.Is(player => player.IsStateIdle);

    /// <summary>Starts the conversation with the NPC of the current step, wherever the hero is.</summary>
    void OnEventMainQuestNpcDialog()
    {
        if (MainQuests.CurrentNpc is { } npc)
            Story.Talk(npc.NpcId);
    }

    void OnEventBiographyNpcDialog(CsBiographyQuest quest)
    {
        var bDone =
            CsBiographyManager.Instance.GetHeroBiographyQuest(quest.BiographyId) is { Excuted: true } running
            && running.BiographyQuest == quest;
        if ((bDone ? quest.CompletionNpc : quest.StartNpc) is { } npc)
            Kinds.Get(EnQuestType.Biography).Talk(npc.NpcId);
    }

    void OnEventSubQuestAccept(int nQuestId) => GoOnWith(Data.GetSubQuest(nQuestId)?.StartNpc);
    void OnEventSubQuestComplete(bool bLevelUp, long lAcquiredExp, int nQuestId) => GoOnWith(Data.GetSubQuest(nQuestId)?.CompletionNpc);

    /// <summary>
    /// An NPC may have both a main quest and a sub quest. If the hero was playing one kind automatically, the NPC offers the other too.
    /// </summary>
    static void GoOnWith(CsNpcInfo? npc)
    {
        var favours = Kinds.Get(EnQuestType.SubQuest);
        var next = Story.Auto ? favours : favours.Auto ? Story : null;
        if (npc != null && next != null && next.RoleOf(npc.NpcId) != EnQuestRole.None)
            next.Talk(npc.NpcId);
    }

    static bool IsBeside(CsNpcInfo npc) =>
        Data.MyHeroTransform != null
        && npc.ContinentId == Data.MyHeroInfo!.LocationId
        && Vector3.Distance(Data.MyHeroTransform.Position, npc.Position) <= npc.InteractionMaxRange + 1;

    void DisplayMainQuestArrow()
    {
        if (m_bStoryAuto != Story.Auto)
            (m_bStoryAuto, m_bDisplayArrow) = (Story.Auto, !Story.Auto);
        Get<Node>("QuestPartyPanel/Quest/ImageArrow").Active = m_bDisplayArrow && !m_bPanelHide
            && MainQuests is { MainQuestState: not EnMainQuestState.Completed, MainQuest.TargetContinent.ContinentId: c_nFirstContinentId };
    }
}
