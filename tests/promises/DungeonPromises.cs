/*
 * Plays through the dungeons and compares each page's promises with what the server then does to
 * the hero. Look is the start of every check: it sets the level, opens the page and stores its
 * rewards, its longer texts and the hero's belongings in shared fields. Enter, Win, Skip and Came
 * measure against those fields, so a new Look has to come before the next entry or skip. The main
 * test uses up a dungeon's entries, lets a day pass and then skips it; the other tests cover
 * opening hours, changing a creature and the automatic climb.
 */
using ClientCommon;
using Engine.Window;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>
/// What the page of a dungeon says about its level, price, entries and rewards, what the question before skipping it says, and what the
/// result shows.
/// </summary>
public sealed class DungeonPromises : PromiseTable
{
    const string Page = "PopupDungeonCategory/DungeonInfo", Info = Page + "/ImageBackground/DungeonInfo", Lines = Info + "/InfoList/";
    const string Stages = Page + "/ImageBackground/Scroll View/Viewport/Content", Rivals = Page + "/ImageBackground/BattleList";
    const string Result = "PanelDungeon/PopupResult", Cards = "PanelDungeon/PopupRuinsReclaimClear";
    const string Yes = "PanelModal/CommonModal/Buttons/Button1";

    /// <summary>These stand for something that depends on luck, or comes only once.</summary>
    static readonly string[] s_luck = ["First-win gift", "Turned card"];

    /// <summary>The hero's level, unless a test asks for the lowest one.</summary>
    int _level;

    // What the page has said, and what the hero had then.
    Amounts _promised = [], _before = [];
    /// <summary>
    /// The page's texts of more than 30 characters in one string. Came searches it for rewards that
    /// the list leaves out, and Skip for the rule about reduced experience.
    /// </summary>
    string _story = "";

    /// <summary>Without the monsters' loot and letters from friends, only the dungeon's own rewards come.</summary>
    protected override Game Open() => new(Setup with
    {
        Wild = new() { Drops = [], ExpOf = _ => 0 },
        Luck = new() { Finds = [], Letters = [] },
        Champions = SampleWorld.Champions.All,
    });

    protected override void Prepare(Hero hero)
    {
        // This keeps monsters from attacking, but not the arena's rivals, so Win still has to heal
        // the hero.
        foreach (var monster in Data.monsters) monster.attackEnabled = false;
        Data.infiniteWar.limitTime = 20;
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (30, 40);
        // Exhaust adds these tickets to the entries that the page counts, and Enter expects one to
        // go when no free entry is left.
        foreach (var ticket in new[] { SampleWorld.Dungeons.Horn, Ids.Item.CampToken })
            Game.The<Inventory>().Give(hero, ticket, 2, owned: true, 0);
    }

    /// <summary>The same with creature cards.</summary>
    protected override Amounts Belongings()
    {
        var cards = Game.Run(() => MyHero.Peek<CreatureCards.Album>().Cards.ToArray());
        return base.Belongings()
            + Me.Do(() => new Amounts(cards.Select(card => (CsGameData.Instance.GetCreatureCard(card.Key)!.Name, (long)card.Value))));
    }

    /// <summary>
    /// xUnit creates a new instance for each row, so the level and the stored promises of one tab
    /// don't reach the next.
    /// </summary>
    [Theory]
    [InlineData(EnSubMenu.StoryDungeon, 29), InlineData(EnSubMenu.IndividualDungeon, 29)]
    [InlineData(EnSubMenu.PartyDungeon, 30), InlineData(EnSubMenu.TimeLimitDungeon, 30)]
    public void A_dungeon_brings_what_its_page_says_as_often_as_it_says(EnSubMenu tab, int level)
    {
        _level = level;
        // Positions are kept instead of the cards themselves. The lambdas below fetch the card
        // anew at each use, which still works after Return has replaced Me. Cards that are locked
        // or open all day are left out.
        var cards = Me.Do(() => CsDungeonKind.CardsOn(tab).Index()
            .Where(card => card.Item is { Lock: null, IsOpenAllDay: false }).Select(card => card.Index).ToArray());
        foreach (var card in cards) Exhaust(() => CsDungeonKind.CardsOn(tab).ElementAt(card));
        // This has to wait until the wins are over, because it fills the bag, and Win expects its
        // rewards in the hero's belongings.
        Game.Run(PrepareSkips);
        Me = Return(Me, secondsAway: 24 * 3600);
        foreach (var card in cards) Skip(() => CsDungeonKind.CardsOn(tab).ElementAt(card));
        AllKept();
    }

    /// <summary>Wins at the lowest level and at a high one, and then gives up until no entry is left.</summary>
    void Exhaust(Func<CsDungeonKind> kind)
    {
        var (name, dungeon) = Me.Do(() => (kind().Title, kind().Dungeon));
        Look(kind, _level);
        Picture("dungeon-" + dungeon);
        // Read while the page for the high level is still open, as the next Look replaces it. With
        // "2 / 3" entries and 2 tickets, most is 4. A page without a count gives 0.
        var (most, level, entries) = (Left + Tickets, FirstLevel ?? Me.Do(() => kind().FirstLevel), 0);
        Try(() => Look(kind, level - 1));
        Keeps($"{name} is closed below level {level}", !IsAdmitted(kind));
        // With 4 entries, the first is won at the lowest level, the second at the high one, and
        // the last two are left at once. The loop stops at the promised number even if the button
        // still works; the check after it then asks the server whether one more would be let in.
        for (Look(kind, level); IsReady(Way) && entries < (most == 0 ? 2 : most); entries++)
        {
            Enter(name);
            if (entries < 2) Win(name, dungeon);
            else Me.Do(() => CsDungeonKind.Now!.Leave());
            // The next Look must find the hero back on the continent, not halfway out of the
            // dungeon.
            Until(() => MyHero.Place is { IsContinent: true } && Me.Stands, 60, LongFrame);
            if (most == 0 && entries == 1) return; // the tower counts floors instead
            Look(kind, _level);
        }
        Keeps($"{name} has {most} entries", entries == most && !IsAdmitted(kind), $"there were {entries}");
    }

    /// <summary>Opens the page for a hero of this level, who has enough stamina.</summary>
    void Look(Func<CsDungeonKind> kind, int level)
    {
        // The level is set on the server here and on the client below, so that the page and the
        // server's own check go by the same one.
        Game.Run(() =>
        {
            Game.The<Staminas>().GiveBack(MyHero, 100);
            MyHero.Sheet.Level = level;
        });
        Me.Hero.Level = level;
        // Closes what is still open, one Escape at a time, and stops as soon as nothing is left or
        // after nine tries.
        for (var i = 0; i < 9 && Me.Do(() => EscapeKey.HasWork || CsPanelModal.IsAsking); i++)
        {
            Me.App.Input.KeyDown(Key.Escape);
            Me.App.Input.KeyUp(Key.Escape);
            Steps(3);
        }
        Me.Do(() => CsUIManager.Instance.Get<CsPanelMenuTop>()!.OpenDungeon(kind()));
        Until(() => Me.Shown(Page));
        Settle(5);
        Until(() => !Me.Do(() => CsDungeonManager.Instance.WaitResponse)); // the arena asks for the latest rivals
        _promised = Listed(Info + "/RewardList/Viewport/Content", "TextName", "TextCount");
        _promised.Remove("No VIP bonus"); // this only explains the amount
        const string tower = Info + "/Info/ButtonRewardItem/";
        if (Me.Shown(tower + "TextName")) _promised.And(Read(tower + "TextName"), Number(Read(tower + "TextCount")));
        _story = string.Join(' ', Texts(Page).Where(text => text.Length > 30));
        // Taken last, so that nothing that happened while the page was opening counts as a reward.
        _before = Belongings();
    }

    /// <summary>
    /// A missing part gives an empty array instead of an error, which lets FirstLevel try several
    /// places in turn.
    /// </summary>
    string[] Texts(string part) =>
        Me.Do(() => Scenes.FindNode(part)?.FindAll<Label>(hidden: false).Select(label => label.Text).ToArray()) ?? [];

    /// <summary>The first number of the first line that is there, such as what is left of "2 / 3".</summary>
    long First(params IEnumerable<string> lines) => long.Parse(lines.Select(Read).FirstOrDefault(text => text != "-", "0").Split('/')[0]);

    /// <summary>
    /// Pages show the count in different places, and the first one found counts. If none is there
    /// the result is 0, which Exhaust takes to mean that entries aren't counted.
    /// </summary>
    long Left => First(
        Lines + "InfoCount/TextValue",
        Lines + "InfoEnterCount/TextValue",
        Page + "/ImageBackground/ImageFrameMyInfo/TextCountValue"
    );
    long Tickets => First(Lines + "InfoRequiredItem/TextValue");
    /// <summary>
    /// Comes from the server and not from the page, so that the page's price can be tested against
    /// it.
    /// </summary>
    long Stamina => Game.Run(() => Game.The<Staminas>().Of(MyHero));

    /// <summary>The level on the page, or that of the first difficulty.</summary>
    int? FirstLevel =>
        new[] { Lines + "InfoLevel/TextValue", Info + "/Info/InfoList/InfoLevel/TextValue", Stages }
            .SelectMany(Texts)
            .SelectMany(text => text.Split(' '))
            .Select(word => int.TryParse(word, out var level) ? level : (int?)null)
            .FirstOrDefault(level => level > 0);

    /// <summary>The button that leads inside, or to the weakest rival.</summary>
    string Way => Me.Do(() => Scenes.FindNode(Rivals)?.Children.LastOrDefault(row => row.Active)?.Path ?? Info) + "/ButtonChallenge";

    /// <summary>Asks the server, which doesn't rely on the page.</summary>
    bool IsAdmitted(Func<CsDungeonKind> kind)
    {
        // A refusal may surface as an error, so the attempt is wrapped; the answer comes from
        // where the hero is afterwards.
        Try(() =>
        {
            Me.Do(() =>
            {
                // Dungeons for several players start a search. In the arena the number of
                // champions is passed, which stands for the last and weakest rival.
                if (kind().IsForSeveral) kind().Search(false, kind().DefaultStage);
                else kind().Enter(Scenes.FindNode(Rivals) == null ? kind().DefaultStage : SampleWorld.Champions.All.Count);
            });
            Settle(5);
        });
        // Being anywhere but on the continent counts as admitted, and so does a search that is
        // still running.
        return MyHero.Place is not { IsContinent: true } || Me.Do(() => kind().IsMatching);
    }

    void Enter(string name)
    {
        var (before, price) = (Stamina, First(Lines + "InfoStamina/TextValue"));
        // A ticket is expected to go only if no free entry is left, so both numbers are read
        // before the tap.
        var ticket = Left == 0 && Tickets > 0 ? Read(Lines + "InfoRequiredItem/TextInfo") : null;
        Tap(Way);
        if (Me.Do(() => CsPanelModal.IsAsking)) Tap(Yes);
        Until(() => MyHero.Place is { IsContinent: false } && Me.Stands, 60, LongFrame);
        // The ticket is taken off the starting amounts, or Came would later report it as an
        // unannounced loss.
        if (ticket != null) _before.And(ticket, -1);
        Keeps($"{name} costs {price} stamina", before - Stamina == price, $"it cost {before - Stamina}");
        Keeps($"{name} costs {ticket ?? "nothing else"}", Belongings().Same(_before), $"{Belongings() - _before}");
    }

    void Win(string name, EnDungeon dungeon)
    {
        // Each round moves the hero on, heals him and kills what is near, until one of the two
        // result windows appears. The hero walks on only when no chest has been found.
        Until(() =>
        {
            if (!Ingame.DungeonTest.FindsChest(Me))
                Me.Do(() =>
                {
                    if (CsIngameData.Instance.ActiveScene) CsDungeonManager.Instance.StartAutoPlay();
                    Managers.ShownWay.Walk();
                });
            Game.Run(Heal); // rivals strike back
            KillAll(MyHero);
            return Me.Shown(Result) || Me.Shown(Cards);
        }, 400, LongFrame);
        Steps(9);
        var (isRuins, shown) = (Me.Shown(Cards), Listed(Result + "/RewardList/Viewport/Content", "TextName", "TextCount"));
        // The ruins end with cards instead of a list. One has to be turned, and the reward is read
        // after the steps that give it time to appear.
        if (isRuins)
        {
            Me.Tap(Cards + "/FrameTop/RewardCardList/Card2/ImageButtonBack");
            Steps(60);
            shown = Shown(Cards + "/FrameReward");
        }
        var came = Came(name);
        // In these three the result may show less than what came: 3 shown and 5 received is fine,
        // 5 shown and 3 received is not. Elsewhere both must be the same.
        if (dungeon is EnDungeon.WisdomTemple or EnDungeon.TradeShip or EnDungeon.RuinsReclaim) // what has come on the way isn't repeated
            Keeps($"{name} shows {shown}", shown.All(pair => pair.Value <= came.GetValueOrDefault(pair.Key)), $"{came}");
        else
            Keeps($"{name} shows {shown}", came.Same(shown), $"{came}");
        Me.Tap((isRuins ? Cards : Result) + "/ButtonExit");
    }

    void Heal()
    {
        var max = Game.The<Growth>().MaxHpOf(MyHero);
        // Returning early keeps the refresh from being sent in every round of Win.
        if (MyHero.Sheet.Hp == max) return;
        MyHero.Sheet.Hp = max;
        Game.The<Growth>().RefreshAndTell(MyHero); // or he would go on drinking potions
    }

    /// <summary>What has come since the page was shown. It must be what the page has promised, and nothing else.</summary>
    Amounts Came(string name)
    {
        var came = Belongings() - _before;
        // The first half of the check: whatever changed must be named by the page. Losses count as
        // well, since anything but zero is looked at. Experience passes if the text speaks of
        // learning or a lesson, other things if it speaks of surprises or the list has an entry
        // that depends on luck.
        foreach (var (thing, amount) in came.Where(pair => pair.Value != 0))
            Keeps($"{name} brings {thing}", IsNamed(thing), $"{amount} came, but were kept secret");
        // The second half: whatever was promised must have come. An entry with amount 0 has no
        // number to compare, so any gain will do; 500 promised and 400 received fails.
        foreach (var (thing, amount) in _promised.Where(pair => !s_luck.Contains(pair.Key)))
        {
            var got = came.GetValueOrDefault(thing);
            Keeps($"{name} promises {thing} {amount}", amount == 0 ? got > 0 : got == amount, $"{got} came");
        }
        return came;
    }

    /// <summary>In a list, or at least in what the page tells.</summary>
    bool IsNamed(string thing) => _promised.ContainsKey(thing) || _story.Contains(thing, StringComparison.OrdinalIgnoreCase)
        || (thing == Amounts.Experience ? _story.Contains("learn") || _story.Contains("lesson")
            : _story.Contains("surprises") || s_luck.Any(_promised.ContainsKey));

    // The next day

    /// <summary>Tales can only be skipped after a win at every difficulty. What comes next has to come by mail.</summary>
    void PrepareSkips()
    {
        foreach (var (_, tale) in MyHero.State<Runs.Records>().Kinds.Where(record => record.Key.StartsWith("StoryDungeon")))
            tale.Cleared = new() { [1] = 1, [2] = 1, [3] = 1 };
        Game.The<Inventory>().Give(MyHero, Ids.Item.SweepTicket, 9, owned: true, 0);
        MyHero.Sheet.Hp = Game.The<Growth>().MaxHpOf(MyHero);
        var slots = MyHero.State<Inventory.Bag>().Slots;
        // Fills every free slot, using the lowest unused indexes: with 0, 1 and 3 taken and two
        // slots free, it adds 2 and 4. The array is finished before AddRange starts, because the
        // query reads the very list that is being extended.
        slots.AddRange(Enumerable.Range(0, 999).Except(slots.Select(slot => slot.index)).Take(Game.The<Inventory>().FreeSlotsOf(MyHero))
            .Select(index => new PDInventorySlot
            {
                index = index,
                inventoryObject = new PDItemInventoryObject { itemId = Ids.Item.Horseshoe, owned = true, count = 1 },
            })
            .ToArray());
    }

    /// <summary>Skips it as often as it can be entered.</summary>
    void Skip(Func<CsDungeonKind> kind)
    {
        const string skip = Info + "/ButtonSweep";
        Look(kind, _level);
        if (Me.Do(() => kind().Besides != null) || !IsReady(skip)) return;
        var (name, left, skips) = (Me.Do(() => kind().Title), Left, 0);
        // The limit of nine matches the tickets from PrepareSkips and ends the loop if the button
        // stays ready.
        for (; IsReady(skip) && skips < 9; skips++)
        {
            var before = Stamina;
            Tap(skip);
            var question = Read("PanelModal/CommonModal/TextMessage");
            Tap(Yes);
            // The price in notes is taken off the starting amounts when the question names it, so
            // that Came sees nothing but the rewards.
            if (question.Contains("one set of guide's notes")) _before.And("Guide's notes", -1);
            Keeps($"{name}: {question}", question.Contains($"for {before - Stamina} stamina"), $"it cost {before - Stamina}");
            // Changes this round's promise only, as the Look below reads the page again. 1005
            // becomes 804, because the division drops the rest.
            if (_story.Contains("gives 80 %")) _promised[Amounts.Experience] = _promised[Amounts.Experience] * 8 / 10;
            Came(name + " by skipping");
            Look(kind, _level);
        }
        Keeps($"{name} can be skipped {left} times", skips == left, $"{skips}");
    }

    // Hours, and what else these pages sell

    [Fact]
    public void Dungeons_are_only_open_during_their_hours()
    {
        const int hour = 3600, from = 13 * hour, to = 14 * hour;
        foreach (var row in Data.ruinsReclaimOpenSchedules) (row.startTime, row.endTime) = (from, to);
        foreach (var row in Data.infiniteWarOpenSchedules) (row.startTime, row.endTime) = (from, to);
        foreach (var row in Data.warMemorySchedules) (row.startTime, row.endTime) = (from, to);
        foreach (var row in Data.tradeShipSchedules) (row.startTime, row.endTime) = (from, to);
        foreach (var row in Data.ankouTombSchedules) (row.startTime, row.endTime) = (from, to);
        var dungeons = Me.Do(() => CsDungeonKind.All.Where(kind => kind.Exists && kind.Hours.Any()).Select(kind => kind.Dungeon).ToArray());
        // The steps add up, so the first return has to fall in the hour before opening: at 12:05
        // it is closed, at 13:05 open, at 14:05 closed again.
        foreach (var (away, isOpen) in new[] { (61, false), (hour, true), (hour, false) })
        {
            Me = Return(Me, away);
            foreach (var dungeon in dungeons)
            {
                Look(() => CsDungeonKind.Of(dungeon)!, 30);
                // The button is read first, because asking the server can start a search and
                // change the page.
                var (isReady, isAdmitted) = (IsReady(Way), IsAdmitted(() => CsDungeonKind.Of(dungeon)!));
                Keeps($"{dungeon} is open at {Clock.GetUtcNow():t}: {isOpen}", isReady == isOpen && isAdmitted == isOpen);
                // IsAdmitted may have left a search running, which has to end before the next
                // dungeon is tried.
                if (isOpen) Me.Do(() => CsDungeonKind.Of(dungeon)!.StopSearch());
                Settle();
            }
        }
        AllKept();
    }

    [Fact]
    public void Another_creature_costs_what_the_page_says_as_often_as_it_says()
    {
        const string left = Page + "/ImageBackground/LeftInfo/";
        Game.Run(() => MyHero.Sheet.OwnDia = 1000);
        Me = Return(Me);
        var told = new List<string>();
        // Subscribed after Return, which replaces Me; from here on each alert to the player is
        // collected.
        Me.Do(() => CsErrorMessageManager.Instance.EventAlert += told.Add);
        Look(() => CsDungeonKind.Of(EnDungeon.ProofOfValor)!, 30);
        // Free and paid changes together: 1 free and 3 paid make 4 rounds. The price counts as 0
        // as long as the free count is shown.
        for (var times = Number(Read(left + "TextFree")) + Number(Read(left + "TextCount")); times > 0; times--)
        {
            var (price, creature) = (Me.Shown(left + "TextFree") ? 0 : Number(Read(left + "TextPay")), Read(Info + "/TextName"));
            Costs($"change, {times} left", new() { ["Gems"] = price }, () => Tap(left + "ButtonRefresh"));
            Keeps($"another creature than {creature}", Read(Info + "/TextName") != creature);
        }
        Assert.Empty(told);
        // One try beyond the promised number: it must cost nothing and lead to exactly one
        // message.
        Costs("no change left", [], () => Try(() => Tap(left + "ButtonRefresh")));
        Keeps("the player is told that no change is left", told.Count == 1);
        AllKept();
    }

    [Fact]
    public void A_climb_brings_and_costs_what_the_page_says()
    {
        const string climb = Page + "/ImageBackground/AutoState/";
        Game.Run(() => (MyHero.Sheet.OwnDia, MyHero.State<ArtifactRoom.Tower>().Best) = (1000, 6));
        Me = Return(Me);
        Look(() => CsDungeonKind.Of(EnDungeon.ArtifactRoom)!, 30);
        Tap(Info + "/ButtonAuto");
        // The climb goes on while the hero is away; 150 seconds later there is a reward to
        // collect.
        Me = Return(Me, 150);
        Look(() => CsDungeonKind.Of(EnDungeon.ArtifactRoom)!, 30);
        // A text such as "Dust x 12" splits into the name and the amount.
        var found = Read(climb + "ButtonReward/TextName").Split(" x ");
        Brings("the climb so far", new() { [found[0]] = Number(found[1]) }, () => Tap(climb + "ButtonStop"));
        Tap(Info + "/ButtonAuto");
        // Both are read before the tap. Just the gems are compared, so whatever else the rest of
        // the climb brings doesn't disturb the check.
        var (price, gems) = (Number(Read(climb + "ButtonAcceleration/TextDia")), Belongings()["Gems"]);
        Tap(climb + "ButtonAcceleration");
        Keeps($"the rest costs {price} gems", gems - Belongings()["Gems"] == price, $"{gems - Belongings()["Gems"]}");
        AllKept();
    }
}
