namespace Mrvn;

/// <summary>
/// The hero's quests by category. Selecting one shows its details on the page beside the list and starts it; a toggle decides whether it
/// also appears on the quest board.
/// </summary>
public class CsQuestList : CsPopupSub
{
    Template m_goCartegory;
    Template m_goToggleQuest;

    readonly HashSet<EnQuestCategoryType> m_setFolded = [];

    static readonly EnQuestCategoryType[] s_aenOrder =
    [
        EnQuestCategoryType.MainQuest,
        EnQuestCategoryType.CommonQuest,
        EnQuestCategoryType.DailyQuest,
        EnQuestCategoryType.WeeklyQuest,
        EnQuestCategoryType.GuildQuest,
        EnQuestCategoryType.NationQuest, EnQuestCategoryType.SubQuest, EnQuestCategoryType.BiographyQuest, EnQuestCategoryType.JobQuest,
    ];

    sealed record Quest(EnQuestType Type, CsQuestEntry Entry)
    {
        /// <summary>The altar is only on the board of the guild's island, and a biography has to be begun on its own page.</summary>
        public bool IsListed => Type != EnQuestType.GuildAlter && Entry.IsOnBoard;

        /// <summary>The hero only has to report back. Side quests and the true hero's steps have no mark.</summary>
        public bool IsMarked => Entry.Done && Type is not (EnQuestType.SubQuest or EnQuestType.TrueHero);

        public bool IsShown => CsQuestDisplay.IsShown(Type, Entry.Param);
    }

    protected override object[] Sources => [Hub, CsQuestKinds.Instance];

    static EnQuestCategoryType CategoryOf(EnQuestType enType) => enType switch
    {
        EnQuestType.MainQuest => EnQuestCategoryType.MainQuest,
        EnQuestType.JobChange => EnQuestCategoryType.JobQuest,
        EnQuestType.SubQuest => EnQuestCategoryType.SubQuest,
        EnQuestType.Biography => EnQuestCategoryType.BiographyQuest,
        EnQuestType.ThreatOfFarm or EnQuestType.BountyHunter or EnQuestType.TrueHero or EnQuestType.CreatureFarm =>
            EnQuestCategoryType.CommonQuest,
        EnQuestType.DailyQuest01 or EnQuestType.DailyQuest02 or EnQuestType.DailyQuest03 => EnQuestCategoryType.DailyQuest,
        EnQuestType.WeeklyQuest => EnQuestCategoryType.WeeklyQuest,
        EnQuestType.GuildAlter
        or EnQuestType.GuildFarm
        or EnQuestType.GuildMission
        or EnQuestType.GuildAlterDefence
        or EnQuestType.GuildSupplySupport
        or EnQuestType.GuildHunting => EnQuestCategoryType.GuildQuest,
        _ => EnQuestCategoryType.NationQuest,
    };

    static string NameOf(EnQuestCategoryType enCategory) =>
        enCategory == EnQuestCategoryType.WeeklyQuest ? Data.WeeklyQuest!.Title : Text($"A38_BTN_{(int)enCategory + 1:00000}");

    /// <summary>The menu opens with the main quest selected, but doesn't start it.</summary>
    protected override void InitializeUI() => UI.QuestKey = default;

    protected override void Shown()
    {
        SelectStory();
        base.Shown();
    }

    /// <summary>The main quest takes the place of one that was selected before.</summary>
    static void SelectStory()
    {
        if (UI.QuestKey != default)
            Choose(EnQuestType.MainQuest, 0);
    }

    [Hears("EventQuestChanged", "EventSelectQuest", "EventDisplayQuestPanel")]
    protected override void Draw()
    {
        var quests = CsQuestKinds
            .Instance.All.SelectMany(kind => kind.Running.Select(entry => new Quest(kind.Type, entry)))
            .Where(quest => quest.IsListed)
            .ToLookup(quest => CategoryOf(quest.Type));
        if (!quests.SelectMany(category => category).Any(quest => (quest.Type, quest.Entry.Param) == UI.QuestKey))
            SelectStory();
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goCartegory, s_aenOrder.Where(quests.Contains), (row, enCategory) =>
            DrawCategory(row, enCategory, [.. quests[enCategory]])
        );
    }

    /// <summary>The main quest can't be folded away or hidden.</summary>
    void DrawCategory(Node row, EnQuestCategoryType enCategory, List<Quest> quests)
    {
        var bStory = enCategory == EnQuestCategoryType.MainQuest;
        GetLabel(row, "ImageBack/TextCartegoryName").Text = NameOf(enCategory);

        var open = row.Get<Toggle>("ImageBack/ToggleCartegoryOpen");
        open.Node.Active = !bStory;
        open.SetSilently(!m_setFolded.Contains(enCategory));
        open.Changed.Set(bOn => Fold(enCategory, !bOn), _ => UI.PlayUISound(EnUISoundType.Toggle));
        UI.SetImage(open.Node.Get("Background"), open.On ? "GUI/Common/ico_arrow01_up" : "GUI/Common/ico_arrow01_down");
        row.Get("QuestList").Active = open.On;

        var all = row.Get<Toggle>("ImageBack/ToggleAllSelect");
        all.Node.Active = !bStory;
        all.SetSilently(quests.Exists(quest => quest.IsShown));
        all.Changed.Set(bOn => quests.ForEach(quest => Show(quest, bOn)), _ => UI.PlayUISound(EnUISoundType.Toggle));

        var chosen = UI.ChosenQuest;
        Rows.Fill(
            row.Get("QuestList"),
            m_goToggleQuest,
            quests,
            DrawQuest,
            quests.Find(quest => (quest.Type, quest.Entry.Param) == (chosen?.Kind.Type, chosen?.Entry.Param)),
            quest => Choose(quest.Type, quest.Entry.Param)
        );
    }

    void Fold(EnQuestCategoryType enCategory, bool bFold)
    {
        if (!bFold)
            m_setFolded.Remove(enCategory);
        else if (m_setFolded.Add(enCategory) && CategoryOf(UI.QuestKey.Type) == enCategory)
            SelectStory(); // don't keep a hidden quest selected
        Redraw();
    }

    static void DrawQuest(Node row, Quest quest)
    {
        GetLabel(row, "TextQuestName").Text = quest.Entry.Name ?? quest.Entry.Title;
        row.Get("ImageComplete").Active = quest.IsMarked;
        var shown = row.Get<Toggle>("ToggleSwitch");
        shown.Node.Active = quest.Type != EnQuestType.MainQuest;
        shown.SetSilently(quest.IsShown);
        shown.Changed.Set(bOn => Show(quest, bOn), _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    static void Show(Quest quest, bool bOn)
    {
        if (quest.IsShown != bOn)
            Hub.OnEventDisplayQuestPanel(quest.Type, bOn, quest.Entry.Param);
    }

    /// <summary>If the main quest has to wait for the hero's level, it isn't started, as another page would open instead.</summary>
    static void Choose(EnQuestType enType, int nParam)
    {
        UI.QuestKey = (enType, nParam);
        Hub.OnEventSelectQuest(enType, nParam, false);
        if (
            enType != EnQuestType.MainQuest
            || CsMainQuestManager.Instance is { IsMainQuestLevelAvailable: true, MainQuestState: not EnMainQuestState.Completed }
        )
            CsQuestAutoPlayDispatcher.StartAutoPlay(enType, nParam, false);
    }
}
