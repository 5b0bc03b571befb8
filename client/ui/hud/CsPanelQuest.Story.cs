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

    /// <summary>
    /// The player has agreed to something and pressed nothing since, so the same NPC may go on talking to him. What is announced meanwhile
    /// takes a few seconds.
    /// </summary>
    bool m_bListens;

    /// <summary>Somebody, a lesson or a question is telling the player what to press.</summary>
    bool m_bLed;

    void OnEventOnClickPanelDialogAccept() => m_bListens = true;

    void NoticeWhoGoesOn()
    {
        m_bListens &= m_bLed || IsStanding && !Input.WasPressedAnew;
        m_bLed = CsPanelToast.IsTalking || CsIngameData.Instance.Directing || ToIngame.IsTutorialShowing || CsPanelModal.IsAsking;
    }

    /// <summary>
    /// The NPC who has just thanked the hero may also have the next quest. Continue right away, so that the player needn't talk to him
    /// again. If a lesson has just opened something, the NPC waits.
    /// </summary>
    void OnEventContinueNextQuest()
    {
        if (EscapeKey.KeepsTalksWaiting && m_bListens)
            Run(ContinueLater());
        else
            ContinueNextQuest();
    }

    IEnumerator<Wait> ContinueLater()
    {
        yield return Wait.Until(() => !EscapeKey.KeepsTalksWaiting);
        m_bListens = true; // what he has pressed there was part of the lesson or the answer
        ContinueNextQuest();
    }

    void ContinueNextQuest()
    {
        // By now the player may have talked to somebody else, refused or moved on, or a cutscene may be playing.
        if (m_bListens && !CsIngameData.Instance.Directing && !Story.Auto && !CsPanelToast.IsTalking && StoryStep != m_refused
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
