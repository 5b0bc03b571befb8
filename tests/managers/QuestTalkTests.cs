/*
 * Drives the dialog panel and the quest board of the main screen through taps and hub events, and
 * checks what becomes visible. Begin puts the story into a chosen state and opens the NPC's talk;
 * Part and Line then read the panel, while Steps lets the scene run on. The constructor hooks into
 * the hub, so the shared list of heard events shows in which order the main screen, accepting and
 * declining were reported. Tests of the board raise the level-up event after changing quest state,
 * so that the entries are built anew.
 */
using Mrvn;
using Tests.Views;

namespace Tests.Managers;

/// <summary>Quest conversations on the main screen.</summary>
public sealed class QuestTalkTests : UiTest
{
    /// <summary>
    /// Events in the order they came: "talk" when the main screen hides, "screen" when it returns,
    /// then the player's answers. xUnit creates a new instance for each test, so the list starts
    /// empty.
    /// </summary>
    readonly List<string> _heard = [];
    readonly CsPanelDialog _panel;

    public QuestTalkTests()
    {
        _panel = Scenes.GetNode("Canvas2/PanelDialog").Get<CsPanelDialog>();
        Hub.EventVisibleMainUI += on => _heard.Add(on ? "screen" : "talk");
        Hub.EventOnClickPanelDialogAccept += () => _heard.Add("accept");
        Hub.EventOnClickPanelDialogCancel += () => _heard.Add("cancel");
    }

    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    /// <summary>
    /// With null the hero holds no story quest and the NPC offers one. With a quest given, the talk
    /// depends on its state: number 4 without any progress already leads to the words of thanks.
    /// </summary>
    void Begin(ClientCommon.PDHeroMainQuest? at)
    {
        App.Do(() =>
        {
            Story.Init(at);
            Hub.OnEventMainQuestNpcDialog();
        });
        Steps(1);
    }

    /// <summary>
    /// An empty path stands for the frame itself, which the tests use to see whether the panel is
    /// drawn at all.
    /// </summary>
    Node Part(string path) => _panel.Node.Get("Frame/" + path);
    string Line => Part("TextNpcDialog").Get<Label>().Text;

    [Fact]
    public void An_NPC_asks_for_help_and_the_hero_answers()
    {
        Begin(null);
        var lines = Story.MainQuest!.MainQuestStartDialogueList;
        // The text is written out bit by bit, so after one step it is longer than nothing and
        // shorter than the full line.
        Assert.True(_panel.IsDialogShowing && Line.Length > 0 && Line.Length < lines[0].Dialogue.Length);
        // A tap while a line is being written completes it, and the next tap moves on. With two
        // lines that makes three taps: finish the first, open the second, finish the second.
        Tap(Part("ButtonNext"));
        Assert.Equal(lines[0].Dialogue, Line);
        Assert.True(Part("ImageNextRight").Active);
        Picture("quest-asks");
        Tap(Part("ButtonNext"));
        // The last line has started but isn't complete, so the answer can't be given yet.
        Assert.False(Part("ButtonAccept").Active);
        Tap(Part("ButtonNext"));
        Assert.Equal(lines[^1].Dialogue, Line);
        Assert.True(Part("ButtonAccept").Active && Part("ButtonCancel").Active);
        Steps(3);
        Picture("quest-offer");
        Tap(Part("ButtonAccept"));
        // The main screen comes back before the acceptance is reported, so listeners to the
        // acceptance find it visible again.
        Assert.Equal(["talk", "screen", "accept"], _heard);
        Assert.False(_panel.IsDialogShowing || Part("").Active);
        Assert.Empty(Errors);
    }

    /// <summary>Not every quest has an item to give, and a row may name gear that doesn't exist.</summary>
    [Fact]
    public void A_quest_without_a_reward_shows_no_empty_frame()
    {
        // Two rewards that come to nothing: an item that is null, and a reward row that names no
        // existing gear. Together they must leave the reward frame hidden although the list has
        // two elements.
        CsQuestRewards rewards = new() { Things = [CsQuestRewards.Item(null), new(new WebCommon.WPDMainQuestReward { type = 1 })] };
        CsQuestTalk talk = new([new(1, "Thank you!")], rewards, () => _heard.Add("thanks")) { Title = "Thanks", Done = true };
        App.Do(() => Hub.OnEventQuestTalk(talk));
        Tap(Part("ButtonNext"));
        Steps(1);
        Assert.Equal((true, false), (Part("ButtonAccept").Active, Part("ImageFrameReward").Active));
        Tap(Part("ButtonAccept"));
        // The talk's own callback runs on accepting. The list also holds the events from the hub,
        // so it is searched and not compared as a whole.
        Assert.Contains("thanks", _heard);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Both talks are given the title "Boxes". The mystery box quest keeps it, while a side quest
    /// shows the general heading behind the text key instead.
    /// </summary>
    [Theory, InlineData(EnQuestType.SubQuest, "A12_TXT_03002"), InlineData(EnQuestType.MysteryBox, "Boxes")]
    public void A_finished_quest_of_the_nation_keeps_its_title(EnQuestType type, string title)
    {
        App.Do(() => Hub.OnEventQuestTalk(new([new(1, "Thank you!")], new(), () => { })
        {
            Title = "Boxes",
            Done = true,
            Kind = CsQuestKinds.Instance.Get(type),
        }));
        Assert.Equal(App.Do(() => CsConfiguration.Instance.GetString(title)), Part("TextQuestName").Get<Label>().Text);
    }

    [Fact]
    public void Texts_come_during_a_talk_and_banners_after_it()
    {
        var (panel, before) = (Scenes.GetNode("Canvas2/PanelToast"), App.Do(() => CsGameData.Instance.MyHeroInfo!.BattlePower));
        // Counts the short texts, and gives 1 or 0 for the battle power banner, so that [1, 0]
        // means a text without a banner.
        int[] Shown() => [panel.Get<Node>("TextList").Children.Length, panel.Find<Node>("BattleChangeToast") == null ? 0 : 1];
        Begin(null);
        App.Do(() =>
        {
            Hub.OnEventToastMessage(EnToastType.Normal, "+20 gold");
            // The event takes the power from before the change, and the hero's present power stays
            // the same. These two calls therefore mean gains of 60 and 20, and the banner at the
            // end has to show 60, neither 20 nor their sum.
            foreach (var change in (int[])[60, 20]) Hub.OnEventToastChangeBattlePower(before - change);
        });
        Steps(5);
        Assert.Equal([1, 0], Shown());
        End();
        Steps(2);
        Assert.Equal([1, 1], Shown());
        Assert.Equal("60", panel.Get<Label>("BattleChangeToast/ImageBackground/TextChangeValue").Text);
    }

    /// <summary>
    /// Taps through a talk of any length until the panel closes. On even turns it accepts if that
    /// button is visible; on odd turns it always taps on, so a line still being written gets
    /// completed before the next try.
    /// </summary>
    void End()
    {
        for (var i = 0; _panel.IsDialogShowing; i++)
            Tap(Part(i % 2 == 0 && Part("ButtonAccept").ActiveInTree ? "ButtonAccept" : "ButtonNext"));
    }

    [Fact]
    public void Missing_game_data_does_not_block_the_story()
    {
        var data = CsGameData.Instance;
        // No world can be loaded without these.
        string[] needed = [nameof(data.DailyQuest), nameof(data.WeeklyQuest), nameof(data.CreatureFarmQuest), nameof(data.TrueHeroQuest)];
        // Reflection finds the quests by the name of their type, so a quest property added later
        // is covered without a change here. Read-only properties can't be set and are left out.
        foreach (
            var quest in typeof(CsGameData)
                .GetProperties()
                .Where(property => property.PropertyType.Name.EndsWith("Quest") && property.CanWrite && !needed.Contains(property.Name))
        )
            quest.SetValue(data, null);
        Begin(null);
        Assert.True(_panel.IsDialogShowing);
        Hero.InitEntranceLocationParam = Hero.Nation!.NationId;
        var (story, kinds) = (Story.MainQuest!.StartNpc!.NpcId, CsQuestKinds.Instance);
        // No story quest is held, so the NPC who starts the story must still count as a giver
        // although the other kinds have lost their data.
        Assert.Contains(story, data.NpcInfoList.Select(npc => npc.NpcId).Where(npc => kinds.RoleOf(npc).Role == EnQuestRole.Gives));
        // Reads the state of every kind for the sake of exceptions alone. Running may be a lazy
        // sequence, and Count forces it to be worked through.
        kinds.All.ForEach(kind => _ = (kind.WhyNot, kind.Running.Count()));

        bool HasWars() => MenuButtons.IsOffered(EnMainMenu.Nation, EnSubMenu.NationDiplomacy);
        // Asked before the war data is removed: the menu entry must have been there first,
        // otherwise its absence afterwards would prove nothing.
        var hadWars = HasWars();
        data.NationWar = null;
        Assert.Equal((true, false), (hadWars, HasWars()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Turning_in_a_quest_shows_the_reward_and_offers_no_choice()
    {
        Begin(new() { no = 4 });
        // Skipping leads to the last line, and the tap after it completes that line, which brings
        // up the button to accept.
        Tap(Part("ButtonSkip"));
        Tap(Part("ButtonNext"));
        Assert.Equal(Story.MainQuest!.MainQuestCompletionDialogueList[^1].Dialogue, Line);
        Assert.True(Part("ButtonAccept").Active && !Part("ButtonCancel").Active);
        Assert.Single(Part("ImageFrameReward/FrameItemReward").Children, slot => slot.Active); // only the weapon for the hero's own job
        Steps(3);
        Picture("quest-thanks");
        // A tap on the reward opens its description above the talk, and closing that must not
        // close the talk.
        Tap(Part("ImageFrameReward/FrameItemReward").Children.First(slot => slot.Active));
        Steps(2);
        Picture("quest-reward");
        var info = Scenes.GetNode("PopupItemInfoCenter/ImageBackground");
        Assert.False(info.Get("ImageButtonBack").Active);
        Tap(info.Get("ButtonClose"));
        // The variable still refers to the popup's node, so this relies on a destroyed node
        // comparing equal to null.
        Assert.True(info == null && _panel.IsDialogShowing);
        // A tutorial ends the talk from outside. The list then holds just "talk", so this way out
        // reports neither an answer nor the return of the main screen.
        App.Do(() => CsGameEventToUI.Instance.OnEventStartTutorial());
        Assert.False(_panel.IsDialogShowing);
        Assert.Equal(["talk"], _heard);
    }

    [Fact]
    public void A_player_without_room_for_the_reward_is_told_so()
    {
        Hub.EventQuestCompltedError += _heard.Add;
        App.Do(() =>
        {
            // The number of slots in use serves as the index of the next one, which keeps the
            // indices without gaps until the hero counts as full.
            while (!Hero.IsInventoryFull)
                Hero.AddInventorySlot(
                    new CsInventorySlot(
                        Hero.InventorySlotList.Count,
                        new CsInventoryObjectItem((int)EnInventoryObjectType.Item, SampleWorld.Ids.Item.Whetstone, true, 1)
                    )
                );
        });
        Begin(new() { no = 4 });
        Tap(Part("ButtonSkip"));
        Tap(Part("ButtonNext"));
        Tap(Part("ButtonAccept"));
        // The player can still accept, and the refusal comes after the talk has closed.
        Assert.Equal(["talk", "screen", "accept", "Your inventory is full. Make room first."], _heard);
    }

    [Fact]
    public void A_conversation_hides_with_the_main_screen_and_returns_with_it()
    {
        // The main screen is hidden before the talk begins, so the talk has to start out of sight
        // and wait, not get lost.
        App.Do(() => CsGameEventToUI.Instance.OnEventHideMainUI(true));
        Begin(null);
        Assert.False(Part("").Active);
        App.Do(() => CsGameEventToUI.Instance.OnEventHideMainUI(false));
        Steps(2);
        Assert.True(Part("").Active && _panel.IsDialogShowing);
    }

    [Fact]
    public void The_quest_board_shows_the_objective_and_starts_auto_play()
    {
        Begin(new() { no = 2, progressCount = 3 });
        var board = Scenes.GetNode("Canvas/PanelQuest");
        var entry = board.Get("QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest");
        // Auto play is stopped first, so that the tap on the entry is what turns it on.
        App.Do(() => Story.StopAutoPlay(this));
        App.Do(() => Hub.OnEventMyHeroLevelUp());
        Assert.Contains("3", entry.Get<Label>("TextTarget").Text);
        Picture("quest-board");
        Tap(entry);
        Assert.True(Story.Auto && board.Get("ButtonAutoCancel").Active);
        Tap(board.Get("ButtonAutoCancel"));
        // Cancelling has to reset three things together: the manager's state, the highlighted
        // entry and the cancel button itself.
        Assert.False(Story.Auto || entry.Get<Toggle>().On || board.Get("ButtonAutoCancel").Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_lesson_waits_for_the_end_of_a_talk()
    {
        App.Do(() => CsGameEventToUI.Instance.OnEventNpcInteractionArea(true, 1));
        Begin(null);
        // The lesson is requested while the talk is open. It must stay away for these steps, and
        // appear after the talk without a second request.
        App.Do(() => Hub.OnEventReferenceTutorial(EnTutorialType.Dialog));
        Steps(6);
        Assert.Null(Scenes.FindNode("PopupTutorial"));
        Tap(Part("ButtonSkip"));
        Tap(Part("ButtonNext"));
        Tap(Part("ButtonAccept"));
        Steps(6);
        Assert.NotNull(Scenes.FindNode("PopupTutorial"));
    }

    /// <summary>A kind of quest that nothing else knows about.</summary>
    sealed class Lanterns() : CsQuestKind(EnQuestType.Dungeon, EnAutoStateType.FindingPath, Color.Of(254, 148, 0))
    {
        /// <summary>
        /// Seconds left, shown on the first entry. 3725 is 3600 + 120 + 5 and appears as 1:02:05; a
        /// negative value removes both entries.
        /// </summary>
        public float Left = 3725;
        /// <summary>
        /// Number of the entry being played, with 0 for none. Entries must therefore not use 0 as
        /// their number.
        /// </summary>
        int _played;

        /// <summary>
        /// The entry numbered 2 is listed second but marked to come first, so the board has to sort
        /// and can't just keep this order.
        /// </summary>
        public override IEnumerable<CsQuestEntry> Running =>
            Left < 0
                ? []
                :
                [
                    new(1, "Keep the lanterns burning", "At the bridge") { Time = Left },
                    new(2, "Back to Wren", "Speak with Wren") { Done = true, ComesFirst = true },
                ];
        public override bool Auto => _played != 0;
        public override bool IsPlayed(int param) => _played == param;
        /// <summary>
        /// The number is stored before OnStart is called, so Auto and IsPlayed already give the new
        /// answer while it runs. Stop keeps the same order.
        /// </summary>
        public override void Start(int param) { _played = param; OnStart(); }
        public override void Stop(object caller) { _played = 0; OnStop(caller); }
    }

    [Fact]
    public void A_new_kind_of_quest_appears_on_the_board_without_changes_there()
    {
        var kind = new Lanterns();
        App.Do(() =>
        {
            CsSubQuestManager.Instance.Init([new() { questId = 1, progressCount = 2 }, new() { questId = 2, progressCount = 6 }]);
            CsQuestKinds.Instance.Add(kind);
            Hub.OnEventMyHeroLevelUp();
        });
        Steps(2);
        var board = Scenes.GetNode("Canvas/PanelQuest");
        var list = board.Get("QuestPartyPanel/Quest/Scroll View/Viewport/Content");
        Picture("quest-kinds");
        // Node names consist of the kind and the entry's number. Dungeon2 stands before Dungeon1
        // because it is marked to come first, and the new kind as a whole stands between the story
        // and the side quests.
        Assert.Equal(
            "JobChange MainQuest Dungeon2 Dungeon1 SubQuest1 SubQuest2",
            string.Join(" ", list.Children.Select(entry => entry.Name))
        );
        Assert.Equal("1:02:05", list.Get<Label>("Dungeon1/TextTime").Text);

        // No event is raised after this change, so the board has to refresh the time by itself.
        // Below one hour the hours are left out: 65 seconds become 01:05.
        kind.Left = 65;
        Steps(11);
        Assert.Equal("01:05", list.Get<Label>("Dungeon1/TextTime").Text);
        Tap(list.Get("Dungeon1"));
        // Two entries share one kind, so the number has to decide which of them is highlighted.
        Assert.True(kind.IsPlayed(1) && board.Get("ButtonAutoCancel").Active && !list.Get<Toggle>("Dungeon2").On);
        Tap(board.Get("ButtonAutoCancel"));
        Assert.False(kind.Auto || list.Get<Toggle>("Dungeon1").On);
        kind.Left = -1;
        // Entries are added and removed when the board is built anew, which the level-up event
        // brings about.
        App.Do(() => Hub.OnEventMyHeroLevelUp());
        Steps(1);
        Assert.Equal("JobChange MainQuest SubQuest1 SubQuest2", string.Join(" ", list.Children.Select(entry => entry.Name)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_board_shows_what_is_missing_and_offers_the_job_trial()
    {
        App.Do(() =>
        {
            // Takes on all side quests of the game data without progress, so that the check below
            // covers each wording of an objective.
            CsSubQuestManager.Instance.Init([
                .. CsGameData.Instance.SubQuestList.Select(quest => new ClientCommon.PDHeroSubQuest { questId = quest.QuestId }),
            ]);
            Hub.OnEventMyHeroLevelUp();
        });
        Steps(1);
        Assert.All(App.Do(() => CsQuestKinds.Instance.Get(EnQuestType.SubQuest).Running.ToList()), entry =>
        {
            var quest = CsGameData.Instance.GetSubQuest(entry.Param)!;
            // A quest that only requires talking has no counter.
            Assert.EndsWith(quest.TargetCount > 0 ? $" 0 / {quest.TargetCount}" : $"Speak with {quest.CompletionNpc.Name}", entry.Target);
        });

        var trial = Scenes.GetNode("Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/JobChange");
        Assert.Equal("A trial awaits you", trial.Get<Label>("TextTarget").Text);
        // The tap starts the trial's automatic play, and the entry changes from an invitation to
        // the next thing to do.
        Tap(trial);
        Assert.Equal("Speak with Ysolde", trial.Get<Label>("TextTarget").Text);
    }

    [Fact]
    public void An_NPC_with_more_choices_than_buttons_pages_through_them()
    {
        var chosen = 0;
        App.Do(() =>
            Hub.OnEventNpcTalk(
                new(
                    SampleWorld.Ids.Npc.Linnet,
                    "Linnet",
                    "Yes?",
                    [
                        .. Enumerable
                            .Range(1, 5)
                            .Select(i => new CsNpcChoice($"{i}", () =>
                            {
                                chosen = i;
                            })),
                    ]
                )
            )
        );
        Steps(1);
        // Completes the greeting, after which the choices are shown.
        Tap(Part("ButtonNext"));
        // Of the three buttons the last one turns the page, which leaves two choices at a time.
        // Five choices give 1 2, then 3 4, then 5 1, as the list starts over to fill the page.
        Assert.Equal("1 2 Something else", Choices());
        Tap(Part("Button2"));
        Assert.Equal("3 4 Something else", Choices());
        Tap(Part("Button2"));
        Assert.Equal("5 1 Something else", Choices());
        // The first button now carries choice 5, so this shows that a button runs the choice it
        // displays and not the one it had on the first page.
        Tap(Part("Button0"));
        Assert.Equal((5, false), (chosen, _panel.IsDialogShowing));

        string Choices() => string.Join(" ", Enumerable.Range(0, 3).Select(i => Part($"Button{i}/Text").Get<Label>().Text));
    }

    /// <summary>
    /// The two levels lie on either side of the limit: at 29 the experience is shown as a reward,
    /// at 30 it is hidden while the gold remains.
    /// </summary>
    [Theory, InlineData(29), InlineData(30)]
    public void A_side_quest_is_offered_like_the_story_and_shows_its_rewards(int level)
    {
        App.Do(() =>
        {
            CsGameData.Instance.MyHeroInfo!.Level = level;
            // A story quest is held as well, so the talk is requested directly from the side
            // quests and doesn't depend on which of the two the NPC would choose.
            Story.Init(new() { no = 4 });
            CsQuestKinds.Instance.Get(EnQuestType.SubQuest).Talk(SampleWorld.Ids.Npc.Linnet);
        });
        Steps(1);
        Tap(Part("ButtonNext"));
        Steps(3);
        Picture("favour-offer");
        var favour = CsGameData.Instance.GetSubQuest(1)!;
        Assert.Equal(favour.StartDialogue, Line);
        Assert.Equal(
            (level < 30, favour.GoldReward!.Value.ToString("#,##0")),
            (
                Part("ImageFrameReward/FrameReward/RewardExp").Active,
                Part("ImageFrameReward/FrameReward/RewardGold/TextGold").Get<Label>().Text
            )
        );
        // At level 30 the field is hidden, so its text is of no interest.
        if (level < 30)
            Assert.Equal(
                favour.ExpReward!.Value.ToString("#,##0"),
                Part("ImageFrameReward/FrameReward/RewardExp/TextExp").Get<Label>().Text
            );
        Assert.Single(Part("ImageFrameReward/FrameItemReward").Children, slot => slot.Active);
        Assert.Empty(Errors);
    }
}
