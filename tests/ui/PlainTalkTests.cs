/*
 * Brings the hero to NPCs and checks what the dialog says, which choices it offers and what a tap
 * or key does with them. Meet starts a conversation and completes its first line, Part finds
 * pieces of the dialog, and Choices lists the visible buttons. Some tests add NPCs of their own to
 * the game data before meeting them. Where a choice leads to travel, the command sent to the
 * server is checked too.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using SampleWorld;
using WebCommon;

namespace Tests.Views;

/// <summary>What NPCs offer outside quests: travel, pages, and a choice between several quests.</summary>
public sealed class PlainTalkTests : HudTest
{
    readonly List<string> _toasts = [];

    /// <summary>
    /// Runs before each test. The hero stands on the first continent in his own nation, with the
    /// first main quest, so a test only needs to change what it is about.
    /// </summary>
    public PlainTalkTests() => App.Do(() =>
    {
        CsMainQuestManager.Instance.Init(new() { no = 1 });
        (Hero.LocationId, Hero.InitEntranceLocationParam) = (Data.ContinentList[0].LocationId, Hero.Nation!.NationId);
        Hub.EventToastMessage += (_, text) => _toasts.Add(text);
    });

    static Node Part(string path) => Panel("Canvas2/PanelDialog/Frame/" + path);

    /// <summary>
    /// Some NPCs open a page or say nothing, so the dialog is only tapped if it is there.
    /// Afterwards the whole line can be read, not just the letters that have appeared so far.
    /// </summary>
    void Meet(int npc)
    {
        App.Do(() => ToUI.OnEventArrivalNpcByTouch(npc));
        Steps(1);
        if (Part("").Active)
            Tap(Part("ButtonNext")); // completes the line
    }

    /// <summary>
    /// Joins the active buttons in the order of their numbers, so the first name belongs to
    /// Button0. Without active buttons the result is empty.
    /// </summary>
    static string Choices() =>
        string.Join(
            ", ",
            Enumerable
                .Range(0, 3)
                .Select(i => Part("Button" + i))
                .Where(button => button.Active)
                .Select(button => button.Get<Label>("Text").Text)
        );

    [Fact]
    public void A_ferryman_takes_the_hero_where_his_level_allows()
    {
        App.Do(() =>
        {
            var ferryman = new CsNpcInfo(
                new WPDNpc
                {
                    npcId = 900,
                    nameKey = "Odo",
                    nickKey = "Ferryman Odo",
                    dialogueKey = "Where to?",
                    type = (int)EnNpcType.ContinentTransmission,
                    continentId = 1,
                    templateName = "elder",
                }
            );
            Data.NpcInfoList.Add(ferryman);
            // The exits are linked by the npcId of the ferryman. They are listed as Brookhollow,
            // Cinder, but the dialog shows them the other way round, so Button0 is Cinder.
            ferryman.ContinentTransmissionExitList.AddRange(
                new[] { (1, "Brookhollow", Ids.Continent.Brookhollow), (2, "Cinder", Ids.Continent.Cinder) }.Select(
                    exit => new CsContinentTransmissionExit(
                        new WPDContinentTransmissionExit
                        {
                            npcId = 900,
                            exitNo = exit.Item1,
                            nameKey = exit.Item2,
                            continentId = exit.Item3,
                        }
                    )
                )
            );
            Hero.Level = 1;
        });
        Meet(900);
        Assert.Equal(("Ferryman Odo", "Cinder, Brookhollow"), (Read(Part(""), "TextNpcName"), Choices()));
        Steps(3);
        Picture("ferryman");
        // At level 1 the first choice is refused: there is one toast, and the dialog stays open
        // for another choice.
        App.Input.KeyDown(Key.Digit1);
        Steps(1);
        Assert.Contains("You can travel there from level", Assert.Single(_toasts));
        Assert.True(Part("").Active);
        App.Do(() => Hero.Level = 30);
        // Takes away what was sent so far, so that the command found below must come from the tap.
        _peer.Take();
        Tap(Part("Button0"));
        Assert.False(Part("").Active);
        Assert.Contains(_peer.Take().OfType<C2S_MrvnCommand>(), sent => sent.commandName == (int)ClientCommandName.ContinentTransmission);
    }

    [Fact]
    public void A_coachman_abroad_says_nothing()
    {
        // Any number other than the hero's own nation will do; the constructor had made the two
        // equal.
        App.Do(() => Hero.InitEntranceLocationParam = Hero.Nation!.NationId + 1);
        Meet(Ids.Npc.Tobb);
        Assert.False(Part("").Active);
    }

    [Fact]
    public void An_envoy_offers_travel_to_other_nations()
    {
        App.Do(() =>
            Data.NpcInfoList.Add(
                new CsNpcInfo(
                    new WPDNpc
                    {
                        npcId = 901,
                        type = (int)EnNpcType.NationTransmission,
                        continentId = 1,
                    }
                )
            )
        );
        // This NPC opens a popup of his own instead of the dialog, so Meet has nothing to tap.
        Meet(901);
        Assert.NotNull(Panel("Canvas2/PopupList").Find("PopupNationTransmission"));
        Assert.False(Part("").Active);
    }

    [Theory, InlineData(60), InlineData(10)]
    public void Words_appear_at_the_same_speed_at_any_frame_rate(int framesPerSecond)
    {
        // Meet isn't used here because it would complete the line at once.
        App.Do(() => ToUI.OnEventArrivalNpcByTouch(Ids.Npc.Osk));
        // One second passes in either case, as 60 steps of 1/60 or 10 steps of 1/10. About the
        // same number of letters must have appeared, with a little room for rounding to whole
        // frames.
        for (var frame = 0; frame < framesPerSecond; frame++)
            App.Step(1f / framesPerSecond);
        Assert.InRange(Read(Part(""), "TextNpcDialog").Length, 27, 30);
    }

    [Fact]
    public void A_trader_without_a_page_still_talks_and_the_key_ends_it()
    {
        Meet(Ids.Npc.Quill);
        // Whether the trader has a page depends on the content in use, so both outcomes are
        // covered.
        if (CsUIData.HasPage("GUI/PopupNpcShop/PopupNpcShop"))
            Assert.NotNull(Panel("Canvas2/PopupList").Find("PopupNpcShop"));
        else
        {
            Assert.Equal(Data.GetNpcInfo(Ids.Npc.Quill)!.Dialogue, Read(Part(""), "TextNpcDialog"));
            // Meet has already completed the line, so this tap ends the conversation.
            Tap(Part("ButtonNext"));
            Assert.False(Part("").Active);
        }
    }

    [Fact]
    public void Somebody_without_quests_says_their_own_line_whatever_the_hero_has_done()
    {
        // The main quest and all side quests are finished, so none of them has a line that could
        // replace the NPC's own.
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = 40, completed = true }));
        App.Do(() =>
            CsSubQuestManager.Instance.Init([
                .. Data.SubQuestList.Select(favour => new PDHeroSubQuest
                {
                    questId = favour.QuestId,
                    status = (int)EnSubQuestStatus.Completion,
                }),
            ])
        );
        Meet(Ids.Npc.Osk);
        Assert.Equal(
            (Data.GetNpcInfo(Ids.Npc.Osk)!.Dialogue, "Cancel"),
            (Read(Part(""), "TextNpcDialog"), Read(Part("ButtonCancel"), "TextCancel"))
        );
        App.Input.KeyDown(Key.Enter);
        Steps(1);
        Assert.False(Part("").Active);
    }

    [Fact]
    public void An_NPC_with_two_quests_asks_which_one_to_talk_about()
    {
        var linnet = Ids.Npc.Linnet;
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = 3, progressCount = 4 }));
        App.Do(() => CsSubQuestManager.Instance.Init([new() { questId = 1, progressCount = 3 }]));
        // Makes sure that two kinds of quest really involve this NPC; with only one there would be
        // nothing to choose.
        Assert.Equal(2, CsQuestKinds.Instance.All.Count(kind => kind.RoleOf(linnet) != EnQuestRole.None));
        // Starts the talk directly, without the tap in Meet, so the line is still appearing when
        // Escape is pressed.
        App.Do(() => CsQuestKinds.Instance.Talk(linnet));
        Steps(1);
        App.Input.KeyDown(Key.Escape); // there is nothing to skip, so this completes the line
        Steps(3);
        Picture("two-quests");
        // The main quest comes first, so the second key picks the side quest.
        Assert.Equal($"{CsMainQuestManager.Instance.MainQuest!.Title}, {Data.GetSubQuest(1)!.Title}", Choices());
        App.Input.KeyDown(Key.Digit2);
        Steps(1);
        // Completes the line of the chosen quest, which can then be compared as a whole.
        Tap(Part("ButtonNext"));
        Assert.Equal(Data.GetSubQuest(1)!.CompletionDialogue, Read(Part(""), "TextNpcDialog"));
        Assert.Equal("", Choices());
        Assert.Empty(Errors);
    }
}
