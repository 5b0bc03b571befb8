/*
 * Opens the small popups of the main screen by tapping their buttons or raising hub events, and
 * checks what they show and where they lead. Give puts an item into the hero's bag so that a popup
 * has something to offer. The results are read in three places: the labels in the popup, the
 * openings that the constructor's handler records in _opened, and the commands that _peer has
 * received. Steps between an action and its check let the interface catch up.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using SampleWorld;

namespace Tests.Views;

/// <summary>The small popups of the main screen that lead somewhere: quick menu, helper, preview and help.</summary>
public sealed class HintTests : HudTest
{
    readonly List<string> _opened = [];

    public HintTests() => Hub.EventPopupOpen += (menu, tab, _) => _opened.Add($"{menu} {tab}");

    /// <summary>The other contents of the bag are random.</summary>
    void Give(int item) =>
        App.Do(() =>
            Hero.AddInventorySlots(
                [
                    new()
                    {
                        index = 300,
                        inventoryObject = new PDItemInventoryObject { itemId = item, count = 7 },
                    },
                ],
                false,
                false,
                false,
                false
            )
        );

    static Node Popup(string name) => Scenes.GetNode("Canvas2/PopupList/" + name);

    [Fact]
    public void The_quick_menu_shows_uses_and_sells_items()
    {
        Give(Ids.Item.Bait);
        Tap(Panel("Canvas/PanelConsumItemMenu/ButtonList/ButtonQuickMenu"));
        var menu = Popup("PopupQuickMenu");
        Picture("quick-menu");
        App.Do(() => Hub.OnEventHpPotionUse(100)); // the hero drinks automatically, which must not close the menu
        Tap(menu.Get("ImageBackground/MenuList/Toggle4"));
        Steps(1);
        // The list also holds inactive slots, so the first active one is the first item on show.
        var slot = menu.Get("ImageBackground/Scroll View/Viewport/Content").Children.First(slot => slot.Active);
        Assert.NotEqual("", slot.Get<Label>("Item/TextCount").Text);
        // Drops what was sent before, so that the command found next comes from tapping the slot.
        _peer.Take();
        Tap(slot);
        Assert.Contains(_peer.Take().OfType<C2S_MrvnCommand>(), command => command.commandName == (int)ClientCommandName.FishingBaitUse);

        App.Do(() =>
        {
            // The random contents may hold return scrolls in several slots, hence the loop until
            // the lookup gives null. With none left, Toggle2 leads to the calculator instead of a
            // slot to use.
            while (Hero.GetInventorySlotByItemId(Ids.Item.ReturnScroll) is { } scroll)
                Hero.RemoveInventorySlot(scroll, false);
        });
        Steps(1);
        Tap(menu.Get("ImageBackground/MenuList/Toggle2"));
        Steps(1);
        Assert.Equal("Return scroll", Popup("PopupCalculator").Get<Label>("TextItemName").Text);
    }

    [Fact]
    public void The_quick_menu_stops_no_quest_and_covers_no_page()
    {
        Tap(Panel("Canvas/PanelConsumItemMenu/ButtonList/ButtonQuickMenu"));
        // The open menu gives the Escape key something to close, but it doesn't count as a page.
        Assert.Equal((true, false), App.Do(() => (EscapeKey.HasWork, EscapeKey.HasPage)));
        App.Do(() => Hub.OnEventPopupOpen(EnMainMenu.MainGear, EnSubMenu.Default, null));
        Assert.Null(Scenes.FindNode("PopupQuickMenu"));
    }

    [Fact]
    public void The_helper_leads_to_what_can_be_done()
    {
        Give(Ids.Item.WhetstoneShard);
        Steps(12);
        Tap(Panel("Canvas/PanelMenuTop/ButtonHelper"));
        Steps(1);
        Picture("helper");
        var lines = Popup("PopupHelper").Get("ImageBackground/Scroll View/Viewport/Content").Children;
        Tap(lines.Single(line => line.Get<Label>("Text").Text == "Gear can be enchanted"));
        Assert.Equal("MainGear MainGearEnchant", _opened[^1]);
        Assert.Null(Scenes.FindNode("PopupHelper"));
    }

    [Fact]
    public void The_preview_counts_the_quests_until_the_next_feature_unlocks()
    {
        CsConfiguration.Instance.TutorialComplete(EnTutorialType.Attainment);
        // With quest 5 running, just quest 4 of the four quests 4 to 7 is done, hence 1 / 4 below.
        App.Do(() => { CsMainQuestManager.Instance.Init(new() { no = 5 }); Hub.OnEventMyHeroLevelUp(); });
        Steps(1);
        var button = Panel("Canvas/PanelMenuTop/ButtonPreview");
        Assert.Equal("1 / 4", Read(button, "Slider/TextProgress")); // from quest 3 to the end of quest 7
        Tap(button);
        Steps(1);
        Picture("preview");
        Assert.Equal(
            ("Accessories", "-"),
            (
                Read(Popup("PopupContentOpenPreview"), "ImageBackground/TextContentName"),
                Read(Popup("PopupContentOpenPreview"), "ImageBackground/RequireOpenMenu/TextRequireLevel")
            )
        );
    }

    [Fact]
    public void Help_has_a_page_for_each_topic()
    {
        App.Do(() => Hub.OnEventOpenPopupHelp(EnMainMenu.Creature));
        Steps(1);
        Picture("help");
        // Looked up once and read again after each tap: changing the topic refills this node.
        var content = Popup("PopupHelp").Get("ImageBackground/FrameContent/Scroll View/Viewport/Content");
        Assert.Equal("A friend on the road", content.Children[0].Get<Label>().Text);
        Tap(Popup("PopupHelp").Get("ImageBackground/FrameToggles/Viewport/Content").Children[1]);
        Steps(1);
        Assert.Equal("Giving essence", content.Children[0].Get<Label>().Text);
        // Looks at the third character of the lines that begin with "- ", which is the first one
        // of the sentence. The rest of a sentence cut in two would begin in lower case and fail
        // here, with its text as the message.
        foreach (var topic in Popup("PopupHelp").Get("ImageBackground/FrameToggles/Viewport/Content").Children)
        {
            Tap(topic);
            Steps(1);
            // A comma ends a line of help, so a sentence with one would be cut in two.
            Assert.All(
                content.FindAll<Label>().Select(line => line.Text).Where(strText => strText.StartsWith("- ")),
                strText => Assert.True(char.IsUpper(strText[2]), strText)
            );
        }
    }

    [Fact]
    public void An_ordeal_mission_leads_to_where_it_is_done()
    {
        var told = new List<string>();
        Hub.EventToastMessage += (_, text) => told.Add(text);
        // Raises the event that starts a mission of this type, with the other fields of the
        // mission left at their defaults.
        void Start(EnOrdealQuestMissionType type)
        {
            App.Do(() => Hub.OnEventStartOrdealQuestMission(new(new WebCommon.WPDOrdealQuestMission { type = (int)type })));
            Steps(2);
        }
        Start(EnOrdealQuestMissionType.Monster);
        Assert.Equal("Any monster will do. The road has plenty.", told.Single());
        // While the hero owns the bait that the mission asks for, its info popup opens; once the
        // loop below has removed it from the bag, the same mission ends in a toast.
        Give(Ids.Item.Bait + 4);
        Start(EnOrdealQuestMissionType.LegendFishingBait);
        Assert.NotNull(Scenes.FindNode("PopupItemInfoCenter"));
        App.Do(() => { while (Hero.GetInventorySlotByItemId(Ids.Item.Bait + 4) is { } bait) Hero.RemoveInventorySlot(bait, false); });
        Start(EnOrdealQuestMissionType.LegendFishingBait);
        Assert.Equal("You have no golden fly.", told[^1]);

        Hero.OwnDia = 100;
        // Taken before the mission starts, so the command found below belongs to this mission and
        // the answer to its question.
        _peer.Take();
        Start(EnOrdealQuestMissionType.BuyStamina);
        Picture("stamina");
        AnswerYes();
        Assert.Contains(_peer.Take().OfType<C2S_MrvnCommand>(), command => command.commandName == (int)ClientCommandName.StaminaBuy);
    }
}
