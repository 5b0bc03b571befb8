namespace Mrvn;

// The story on the board: it goes on where it has just ended, and an arrow points at it when the hero has stopped playing it.
public partial class CsPanelQuest
{
    const int c_nFirstContinentId = 1;
    const string c_strGuides = "GUI/MainUI/";

    bool m_bStoryAuto;
    bool m_bDisplayArrow;
    Routine? m_IEnumeratorDungeonGuide;

    static CsQuestKind Story => Kinds.Get(EnQuestType.MainQuest);

    /// <summary>Where the story stood when the player last said no to somebody.</summary>
    (CsMainQuest?, EnMainQuestState) m_refused;

    /// <summary>Whoever has thanked the hero may have the next quest too; then nobody has to be spoken to again.</summary>
    void OnEventContinueNextQuest()
    {
        // The player may have spoken to somebody meanwhile, said no or gone on, or something is shown to him first.
        if (!CsIngameData.Instance.Directing && !Story.Auto && !CsPanelToast.IsTalking && StoryStep != m_refused
            && MainQuests.PrevMainQuest?.CompletionNpc is { } npc && Story.RoleOf(npc.NpcId) != EnQuestRole.None && IsBeside(npc) && IsStanding)
            Story.Talk(npc.NpcId);
    }

    static (CsMainQuest?, EnMainQuestState) StoryStep => (MainQuests.MainQuest, MainQuests.MainQuestState);
    static bool IsStanding => Data.MyHeroTransform!.Find<CsMyPlayer>() is { IsStateIdle: true };

    /// <summary>Whoever the story waits at speaks, wherever the hero stands.</summary>
    void OnEventMainQuestNpcDialog()
    {
        if (MainQuests.CurrentNpc is { } npc)
            Story.Talk(npc.NpcId);
    }

    void OnEventBiographyNpcDialog(CsBiographyQuest quest)
    {
        var bDone = CsBiographyManager.Instance.GetHeroBiographyQuest(quest.BiographyId) is { Excuted: true } running && running.BiographyQuest == quest;
        if ((bDone ? quest.CompletionNpc : quest.StartNpc) is { } npc)
            Kinds.Get(EnQuestType.Biography).Talk(npc.NpcId);
    }

    void OnEventSubQuestAccept(int nQuestId) => GoOnWith(Data.GetSubQuest(nQuestId)?.StartNpc);
    void OnEventSubQuestComplete(bool bLevelUp, long lAcquiredExp, int nQuestId) => GoOnWith(Data.GetSubQuest(nQuestId)?.CompletionNpc);

    /// <summary>Who is on the story's road hears of the next favour, and who does favours of the story, if the same person has both.</summary>
    static void GoOnWith(CsNpcInfo? npc)
    {
        var favours = Kinds.Get(EnQuestType.SubQuest);
        var next = Story.Auto ? favours : favours.Auto ? Story : null;
        if (npc != null && next != null && next.RoleOf(npc.NpcId) != EnQuestRole.None)
            next.Talk(npc.NpcId);
    }

    static bool IsBeside(CsNpcInfo npc) => Data.MyHeroTransform != null && Vector3.Distance(Data.MyHeroTransform.Position, npc.Position) <= npc.InteractionMaxRange + 1;

    void DisplayMainQuestArrow()
    {
        if (m_bStoryAuto != Story.Auto)
            m_bDisplayArrow = !(m_bStoryAuto = Story.Auto);
        Get<Node>("QuestPartyPanel/Quest/ImageArrow").Active = m_bDisplayArrow && !m_bPanelHide
            && MainQuests is { MainQuestState: not EnMainQuestState.Completed, MainQuest.TargetContinent.ContinentId: c_nFirstContinentId };
    }

    // Somebody has a word for the hero while it is busy

    [Hears("EventNpcGuide")]
    void UpdateNpcGuideDialog(string strText, string strImageName)
    {
        Stop(m_IEnumeratorDungeonGuide);
        m_IEnumeratorDungeonGuide = Run(NpcDungeonGuideRoutine(strText, strImageName));
    }

    IEnumerator<Wait> NpcDungeonGuideRoutine(string strText, string strImageName)
    {
        var box = Get<Node>("ImageDungeonNpcDialog");
        UI.SetImage(box.Get("ImageNpc"), c_strGuides + strImageName);
        UI.SetText(box.Get("TextDialog"), strText, false);
        box.Active = true;
        yield return Wait.Seconds(Config.GuideToastDisplayDuration);
        box.Active = false;
    }
}
