/*
 * Founds a guild and goes through its pages and its land, comparing each price and present with
 * what the hero and the guild really lose or gain. Belongings adds the member's contribution and
 * the guild's fund and building points to the hero's own things, so Costs and Brings can check
 * them like money; a gain beside a price is written as a negative cost. One test covers the pages:
 * founding, donations, buildings, skills and events. The other travels to the island, and has to
 * finish there before it counts the gifts of the guild.
 */
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Promises;

/// <summary>What a guild costs and gives its members.</summary>
public sealed class GuildPromises : PromiseTable
{
    /// <summary>
    /// Names for amounts that aren't items. Belongings and the prices use the same constants, as
    /// the two sides are matched by name.
    /// </summary>
    const string Contribution = "Contribution", Fund = "Guild fund", Points = "Building points";

    protected override WPDGameDatas Data { get; } = Build();

    /// <summary>One day is enough to fill the pantry, and one member for the goal of the week.</summary>
    static WPDGameDatas Build()
    {
        var data = World.Build();
        data.guildFoodWarehouse.limitCount = 20;
        data.guildWeeklyObjectives[0].completionMemberCount = 1;
        return data;
    }

    /// <summary>For the server, the hero stands beside everybody on the island.</summary>
    protected override Game Open()
    {
        // Builds the data once more instead of taking the property, so that the wider ranges go
        // into the data handed to the server through Setup.
        var data = Build();
        foreach (var npc in data.guildTerritoryNpcs) npc.interactionMaxRange = 1_000_000;
        return new(Setup with { Wild = new(), Data = data, Luck = new() { Letters = [] } });
    }

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (28, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.VipPoint) = (1_000_000, 10_000, 2500);
        Game.The<Inventory>().Give(hero, Ids.Item.MountFeed, 50, owned: true, 0);
    }

    protected override Amounts Belongings()
    {
        // Without this wait, an answer still on its way could change the guild between two counts
        // and be taken for the effect of a tap.
        Until(() => !Me.Do(() => CsGuildManager.Instance.WaitResponse)); // the page brings itself up to date
        var guild = Game.Run(() => Game.The<Guilds>().StateOf(MyHero));
        return base.Belongings().And(Contribution, guild.Contribution).And(Fund, guild.Fund).And(Points, guild.BuildingPoint);
    }

    /// <summary>
    /// The menu opens the guild's page first, and the tab is chosen only once that page has had
    /// time to appear. The hero must already be in a guild.
    /// </summary>
    void Visit(EnSubMenu tab)
    {
        Me.Do(() => MenuButtons.Press(EnMenuId.Guild));
        Settle(20);
        Me.Do(() => Scenes.FindFirst<CsPopupMain>()!.SetSubMenuTap(tab));
        Settle(9);
    }

    /// <summary>
    /// A notice without a hint never matches, because null isn't equal to any helper.
    /// </summary>
    bool IsMarked(EnHelper helper) => Me.Do(() => Array.Exists(Notice.All, notice => notice.Hint?.Helper == helper && notice.IsDue));

    [Fact]
    public void A_guild_costs_and_gives_what_its_pages_say()
    {
        const string found = "PopupGuildApply/ImageCreateGuild/ImageBackground/", donate = "GuildMember/PopupGuildDonate/ImageBackground/";
        Me.Do(() => MenuButtons.Press(EnMenuId.Guild));
        Until(() => Me.Shown("PopupGuildApply/ButtonCreateGuildPopup"));
        Tap("PopupGuildApply/ButtonCreateGuildPopup");
        Me.Do(() => Scenes.GetNode(found + "InputField").Get<TextField>().Text = "Beacon");
        Costs("a guild", Shown(found + "ButtonCreateGuild"), () => Tap(found + "ButtonCreateGuild"));
        CloseAll();

        Visit(EnSubMenu.GuildMember);
        Picture("guild");
        Tap("GuildMember/ButtonDedicate");
        Keeps("a mark on donations", IsMarked(EnHelper.GuildDonate));
        // Read once, before the first donation, as the number on the page goes down with each.
        var left = Number(Read(donate + "TextTodayCount"));
        for (var i = 0; i < left; i++)
        {
            // Goes through the three ways to donate in turn: 0, 1, 2, then 0 again.
            var row = RowsOf(donate + "DonateList")[i % 3] + "/ImageBackground";
            var (contribution, fund) = (Number(Read(row + "/Exploit/TextValue")), Number(Read(row + "/Gold/TextValue")));
            var price = new Amounts([(MoneyOf(row + "/ButtonDonate/ImageIcon"), Number(Read(row + "/ButtonDonate/Text")))]);
            // What the donation brings is entered as a negative cost: 1000 gold for 10
            // contribution and 20 fund becomes 1000, -10 and -20.
            Costs(Read(row + "/Text"), price.And(Contribution, -contribution).And(Fund, -fund), () => Tap(row + "/ButtonDonate"));
        }
        Keeps("no more mark on donations", !IsMarked(EnHelper.GuildDonate));
        Tap(donate + "ButtonClose");
        TakeGifts(1);
        Keeps("no more mark on the gift of the day", !IsMarked(EnHelper.GuildDailyReward));
        CloseAll();

        // Fills the guild's stores on the server, as donations alone are too slow for the upgrades
        // below. The player then returns before the pages are read.
        Game.Run(() => Game.The<Guilds>().RewardAll(Game.The<Guilds>().GuildOf(MyHero)!, 100_000, 10_000_000, 1_000_000));
        Me = Return(Me);
        Visit(EnSubMenu.GuildBuilding);
        Picture("guild-building");
        Tap(RowsOf("GuildBuilding/PanelBuildingList/GuildContentList")[0]);
        // Goes over the houses up to six times, since one upgrade can make another possible. A
        // house that isn't ready when its turn comes is passed over, and each price is read just
        // before it is paid.
        for (var i = 0; i < 6; i++)
            foreach (var house in RowsOf("GuildBuilding/PanelLobby/BuildingList").Where(house => IsReady(house + "/ButtonLevelUp")))
            {
                var points = Number(Read(house + "/BuildingPointRequired/TextValue"));
                var fund = Number(Read(house + "/UsedFunds/TextValue"));
                Costs(Read(house + "/TextName"), new([(Points, points), (Fund, fund)]), () => Tap(house + "/ButtonLevelUp"));
            }
        CloseAll();
        Visit(EnSubMenu.GuildBuilding);
        Tap(RowsOf("GuildBuilding/PanelBuildingList/GuildContentList")[1]);
        Picture("guild-skills");
        // Raises each skill at most three times, and stops earlier when its button is no longer
        // ready.
        foreach (var skill in RowsOf("GuildBuilding/PanelLaboratory/Scroll View/Viewport/Content"))
            for (var i = 0; i < 3 && IsReady(skill + "/ButtonSkillUp"); i++)
            {
                var price = Number(Read(skill + "/ButtonSkillUp/TextValue"));
                Costs(Read(skill + "/TextName"), new([(Contribution, price)]), () => TapRow(skill + "/ButtonSkillUp"));
            }
        CloseAll();

        Visit(EnSubMenu.GuildEvent);
        Picture("guild-event");
        const string steps = "GuildEvent/PanelLeft/DailyReward/RewardButtonList", window = "GuildEvent/PopupDailyReward",
            week = "GuildEvent/PanelLeft/WeeklyReward/", goal = "GuildEvent/PopupRewardTarget/ImageBackground/RewardTarget1";
        Tap(week + "ButtonRewardTarget");
        // The things are read before the goal is chosen, while the window that shows them is open.
        var thingsOfWeek = Shown(goal);
        Tap(goal + "/ButtonSelect");
        Agree();
        // Before the target is reached, this button opens a window with the reward; after the
        // deeds below, the same button takes it. So the contents are read now.
        Tap(RowsOf(steps)[0]);
        var things = Shown(window + "/ImageBackground/ItemRewardList");
        Tap(window + "/ButtonExit");
        Game.Run(() =>
        {
            foreach (var deed in Enum.GetValues<Deed>()) Game.The<GuildObjectives>().Did(MyHero, deed, 1);
        });
        Settle(9);
        Brings("the target of the day", things, () => Tap(RowsOf(steps)[0]));
        Brings("the goal of the week", thingsOfWeek, () => Tap(week + "ButtonReward"));

        const string lodge = "PopupGuildHunting/ImageBackground/";
        // The amounts are matched by the names that the client shows, so both names come from its
        // data.
        var (trophy, purse) = Me.Do(() => (
            CsGameData.Instance.GetItem(GuildQuestFacts.Trophy)!.Name,
            CsGameData.Instance.GetItem(Ids.Item.GoldPouch)!.Name
        ));
        var works = RowsOf("GuildEvent/PanelRight/Scroll View/Viewport/Content").Select(row => Read(row + "/TextDescription"));
        Keeps("the purse is no secret", works.Any(work => work.Contains(purse, StringComparison.OrdinalIgnoreCase)));
        Game.Run(() => Game.The<Inventory>().Give(MyHero, GuildQuestFacts.Trophy, 1, owned: true, 0));
        Me = Return(Me);
        Me.Do(() => Popup.Open<CsPopupGuildHunting>("GUI/MainUI/PopupGuildHunting", Popup.Here));
        Settle(9);
        // One trophy goes and one purse comes, so the purse stands in the price as -1.
        Costs("a trophy", new([(trophy, 1), (purse, -1)]), () => Tap(lodge + "ButtonDonate"));
        AllKept();
    }

    /// <summary>
    /// The gifts that are ready are put into an array before the first is taken, so their number
    /// can be checked and the taking doesn't change the list. The pages' test expects one, and the
    /// other test three, after its work on the island.
    /// </summary>
    void TakeGifts(int count)
    {
        Tap("GuildMember/ButtonGuildReward");
        var ready = RowsOf("GuildMember/PopupGuildReward/ImageBackground/Scroll View/Viewport/Content")
            .Where(gift => IsReady(gift + "/ButtonReceive")).ToArray();
        Keeps($"{count} gifts of the guild", ready.Length == count, $"{ready.Length}");
        foreach (var gift in ready)
            Brings(Read(gift + "/TextName"), Shown(gift + "/ItemSlot"), () => Tap(gift + "/ButtonReceive"));
    }

    [Fact]
    public void The_altar_the_pantry_and_the_lanterns_on_the_guilds_land()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Settle(9);
        Me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        // The hero must stand on the island and the screen be bright again before anything is
        // tapped there.
        Until(() => Me.Stands && Me.Do(() => CsGuildManager.IsOnIsland && !CsPanelFade.IsDark), 60);
        Altar();
        Pantry();
        Lanterns();
        Visit(EnSubMenu.GuildMember);
        TakeGifts(3);
        AllKept();
    }

    void Altar()
    {
        const string give = "PanelDialog/Frame/Button2";
        var kind = Me.Do(() => (CsQuestKindGuildAltar)CsQuestKinds.Instance.Get(EnQuestType.GuildAlter));
        // Gives until the altar has nothing left to ask for; each turn has to open the dialog
        // again by talking to the islander.
        while (Me.Do(() => kind.Running.Any()))
        {
            Me.Do(() => kind.Talk(kind.Islander!.NpcId));
            Until(() => Me.Shown(give));
            var (price, before) = (Number(Read(give + "/Text")), Belongings());
            Tap(give);
            // The gold that was paid is added back, so came holds only what the donation brought:
            // -1000 and 1000 leave nothing.
            var came = (Belongings() - before).And("Gold", price);
            var isFull = !Me.Do(() => kind.Running.Any());
            // While the altar isn't full, nothing but the gold may change. The donation that fills
            // it must bring something, and nothing else may be lost.
            Keeps("something for everybody when it's full", isFull == !came.Same([]) && came.Values.All(amount => amount >= 0), $"{came}");
        }
    }

    void Pantry()
    {
        const string page = "PopupGuildFoodWarehouse/ImageBackground/", bar = page + "SliderExpGuage/Text";
        Me.Do(() => Popup.Open<CsPopupGuildFoodWarehouse>("GUI/PopupGuild/PopupGuildFoodWarehouse", Popup.Here));
        Settle(9);
        // Puts in one piece of the first food at a time until the pantry can be collected. The low
        // limit set in Build keeps this short.
        while (!IsReady(page + "ButtonCollect"))
        {
            var row = RowsOf(page + "ImageBackground/Viewport/Content")[0];
            var (food, fills, filled, before) = (Read(row + "/TextName"), Number(Read(row + "/TextValue")), Filled(), Belongings());
            Tap(row + "/ButtonStock");
            // The piece that was put in is added back, so only the experience should be left.
            var came = (Belongings() - before).And(food, 1);
            Keeps($"{food} fills by {fills}", Filled() - filled == fills, $"{Filled() - filled}");
            Keeps($"experience for {food}", came.Remove(Amounts.Experience, out var learned) && learned > 0 && came.Same([]), $"{came}");
        }
        Tap(page + "ButtonCollect");
        CloseAll();

        // The bar reads like 5/20, and the part before the slash is what is in the pantry.
        long Filled() => Number(Read(bar).Split('/')[0]);
    }

    void Lanterns()
    {
        const string row = "PopupGuildBlessing/ImageBackground/GuildBlessingList/GuildBlessing1/";
        const int hour = 3600;
        Me.Do(() => Popup.Open<CsPopupGuildBlessing>("GUI/MainUI/PopupGuildBlessing", Popup.Here));
        Settle(9);
        var (text, price) = (Read(row + "TextAdditionalExp"), new Amounts([("Gems", Number(Read(row + "ButtonBlessing/TextValue")))]));
        Costs(text, price, () => Tap(row + "ButtonBlessing"));
        // The clock moves on from where the last turn left it: after 3540 s the blessing still
        // works, and after 3660 s, just past the hour, it's over.
        foreach (var (seconds, more) in new[] { (hour - 60, Number(text)), (120, 0) })
        {
            Clock.Correct(seconds);
            var learned = Game.Run(() => Game.The<Growth>().Gain(MyHero, 100));
            // The text gives a percentage, and on a base of 100 each percent is one point: with 50
            // shown, 150 are learned, and 100 when it has ended.
            Keeps(text, learned == 100 + more, $"{learned} instead of 100");
        }
    }
}
