/*
 * Plays a hero through the pages that hand out presents and compares what a page shows with what
 * reaches the hero's belongings. A test first makes something due, by moving the clock or by
 * calling the server's features directly, then opens the page, mostly through Visit, which checks
 * the red mark before and after. Take gets the promised things as an argument, so they are read
 * before the button is pressed and the page changes. The field _isBagFull switches Visit, Take and
 * TakeAll to other rules. Each test ends with AllKept, after its last check.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Promises;

/// <summary>Presents that the player takes on a page: each brings what it shows, and the red mark goes when there is none left.</summary>
public sealed class GiftPromises : PromiseTable
{
    const string Deeds = "Accomplishment/RightPanel/ScrollViewAccomplishment/Viewport/Content";

    /// <summary>
    /// Stays false unless the theory sets it. xUnit makes a new object of this class for each test
    /// case, so the value doesn't reach another test.
    /// </summary>
    bool _isBagFull;

    /// <summary>
    /// An initializer runs before the constructor of the base class, so the changed data is in
    /// place by the time that constructor could ask for it.
    /// </summary>
    protected override WPDGameDatas Data { get; } = Build();

    /// <summary>Ordeals don't wait for a better mount, wings or a rank.</summary>
    static WPDGameDatas Build()
    {
        var data = World.Build();
        int[] possessions = [OrdealQuestFacts.MountLevel, OrdealQuestFacts.WingLevel, OrdealQuestFacts.Rank];
        // Deeds don't give the hero a mount level, wings or a rank, so a target above 0 would keep
        // these missions open; the other types keep their targets.
        foreach (var mission in data.ordealQuestMissions.Where(mission => possessions.Contains(mission.type))) mission.targetCount = 0;
        return data;
    }

    protected override Game Open() => new(Setup with { Wild = new(), Luck = new() { Letters = [] } });

    /// <summary>
    /// The creation date moves back nine days, so that more days have passed than the seven which
    /// the page of the first week counts.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (30, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.UnOwnDia) = (1_000_000, 10_000, 10_000);
        (hero.Sheet.VipPoint, hero.Sheet.ExploitPoint, hero.Sheet.Created) = (2500, 12_000, hero.Sheet.Created.AddDays(-9));
    }

    /// <summary>The hero has played for an hour, and done everything that counts for anything.</summary>
    void DoEverything()
    {
        Clock.Correct(3600);
        // Return gives back the player to go on with, so Me has to be replaced here; a copy kept
        // from before would be out of date.
        Me = Return(Me);
        Game.Run(() =>
        {
            // Reports each kind of deed to each feature instead of playing: 10 kinds and 5
            // features would make 50 calls, each for 2000 deeds.
            foreach (var deed in Enum.GetValues<Deed>())
                foreach (var feature in Game.Features)
                    feature.Did(MyHero, deed, 2000);
        });
        Settle(9);
    }

    /// <summary>With a full bag, a present comes by mail, or the player is told so and can take it later.</summary>
    void Take(string what, Amounts promised, string button)
    {
        if (!_isBagFull)
        {
            Brings(what, promised, () => TapRow(button));
            return;
        }
        var before = Belongings();
        Try(() => TapRow(button));
        AgreeIfAsked(); // a refusal with its reason
        var came = Belongings() - before;
        // It's all or nothing: if 3 pieces are promised, 3 may come, or none while the button can
        // still be pressed. A single piece fails, and so does a present that vanishes together
        // with its button.
        Keeps($"{what} with a full bag: {promised}", came.Same(promised) || came.Same([]) && IsReady(button), $"{came}");
    }

    /// <summary>Taking a present may bring the next one.</summary>
    void TakeAll(string list, string presents = "Rewards", string name = "TextMission")
    {
        for (var mayBeMore = true; mayBeMore;)
        {
            mayBeMore = false;
            // The filter looks at a row only when the loop gets to it, so a present that becomes
            // ready further down is taken in the same pass, and one further up in the next.
            foreach (var row in RowsOf(list).Where(row => IsReady(row + "/ButtonReceive")))
            {
                Take(Read($"{row}/{name}"), Shown($"{row}/{presents}"), row + "/ButtonReceive");
                // With a full bag a refused present stays ready, so another pass would find it
                // again and the loop would never end.
                mayBeMore = !_isBagFull;
            }
        }
    }

    /// <summary>
    /// Compares the label on the page with the titles the hero owns on the server.
    /// </summary>
    bool HasTitle(string deed)
    {
        var name = Read(deed + "/TextRewardTitle");
        // The name must fill the text between two tags, so a title whose name is just a part of
        // another's doesn't match. Single throws if no title or more than one fits.
        var id = Me.Do(() => CsGameData.Instance.TitleList.Single(title => name.Contains($">{title.Name}<")).TitleId);
        return Game.Run(() => MyHero.Peek<Titles.TitleCollection>().Owned.Exists(title => title.Id == id));
    }

    /// <summary>
    /// Needs something to be due on the tab before the call, since a missing mark already breaks
    /// the first promise. The mark is read before the page opens, then again after the taking but
    /// before the page closes.
    /// </summary>
    void Visit(EnMenuId menu, EnSubMenu tab, Action take)
    {
        bool IsMarked() => Me.Do(() => Array.Exists(Notice.All, notice => (notice.Menu, notice.Tab) == (menu, tab) && notice.IsDue));
        Keeps($"a mark on {menu}, {tab}", IsMarked());
        Me.Do(() => MenuButtons.Press(menu, tab));
        Settle(9);
        Picture($"{menu}-{tab}");
        take();
        // With a full bag refused presents may still wait on the page, so the mark has a reason to
        // stay and isn't checked.
        if (!_isBagFull) Keeps($"no more mark on {menu}, {tab}", !IsMarked());
        CloseAll();
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Presents_bring_what_they_show(bool isBagFull)
    {
        DoEverything();
        // The single = is meant: it stores the case for Take, TakeAll and Visit and tests it at
        // once. The bag is filled after DoEverything, and each gear must use up a slot for the
        // loop to end.
        if (_isBagFull = isBagFull)
            Game.Run(() =>
            {
                while (Game.The<Inventory>().FreeSlotsOf(MyHero) > 0) Game.The<MountGears>().Give(MyHero, 101, owned: true, 0);
            });
        Me = Return(Me);
        // The name of each tab is also the first part of the path to its list, so these enum
        // members and the names on the pages have to stay equal.
        foreach (var tab in new[] { EnSubMenu.TodayMission, EnSubMenu.SeriesMission, EnSubMenu.AccessReward, EnSubMenu.LevelUpReward })
            Visit(EnMenuId.Support, tab, () => TakeAll($"{tab}/Scroll View/Viewport/Content"));
        Visit(EnMenuId.OpenGift, EnSubMenu.Default, () => TakeAll("PopupOpenGift/ImageBackground/Scroll View/Viewport/Content"));
        Visit(EnMenuId.Achievement, EnSubMenu.Accomplishment, () =>
        {
            foreach (var group in RowsOf("Accomplishment/LeftPanel/Content"))
            {
                Tap(group);
                TakeAll(Deeds, "ItemSlot", "AccomplishmentInfo/TextName");
                // Titles have no button to press. The two sides must agree: the text for a
                // received title is shown when the hero owns it, and hidden when not.
                foreach (var deed in RowsOf(Deeds).Where(deed => Me.Shown(deed + "/TextRewardTitle")))
                    Keeps($"{Read(deed + "/TextRewardTitle")} comes by itself", Me.Shown(deed + "/TextReceive") == HasTitle(deed));
            }
        });
        Visit(EnMenuId.Vip, EnSubMenu.VipInfo, () =>
        {
            foreach (var level in RowsOf("VipInfo/ImageLeftBackground/Scroll View/Viewport/Content").Skip(1))
            {
                // The right side shows the level that was tapped last, so this comes before its
                // items are read.
                TapRow(level);
                Take(Read(level + "/Text"), Shown("VipInfo/ImageRightBackground/ItemList"), "VipInfo/ImageRightBackground/ButtonReceive");
            }
        });
        Visit(EnMenuId.Rank, EnSubMenu.Class, () =>
        {
            for (var i = 0; i < Data.ranks.Length; i++)
            {
                // The present of the rank the hero starts with is taken first, then one after each
                // promotion: three ranks make two promotions and three presents.
                if (i > 0) Tap("PopupClass/ButtonClassUp");
                Take(
                    Read("PopupClass/TextClass"),
                    Shown("PopupClass/ItemRewardList") + Shown("PopupClass/ImageRewardGold"),
                    "PopupClass/ButtonReceive"
                );
            }
        });
        AllKept();
    }

    [Fact]
    public void Points_of_the_day_bring_what_the_gifts_beside_them_hold()
    {
        const string boxes = "Achievement/AchievementFrame/ButtonRewardList/ButtonRewardItem", window = "Achievement/ButtonPopupClose";
        Open(EnMainMenu.TodayTask);
        // While a gift isn't earned, its button opens a window with the contents; later the same
        // button takes it. So the contents are read before DoEverything, and ToArray makes that
        // happen now instead of in the loop below.
        var inside = Enumerable.Range(0, 4).Select(i =>
        {
            Tap(boxes + i);
            var things = Shown(window + "/ImageBackground");
            Tap(window);
            return things;
        }).ToArray();
        DoEverything();
        Visit(EnMenuId.TodayTask, EnSubMenu.Default, () =>
        {
            foreach (var (i, things) in inside.Index()) Take($"gift {i + 1} of the day", things, boxes + i);
        });
        AllKept();
    }

    [Fact]
    public void Goals_bring_what_their_card_shows()
    {
        const string card = "PanelAttainment/Attainment";
        // Each turn takes the goal that is reached now, and the loop ends when the next one isn't
        // reached. It counts on each taking to move the hero on to another goal.
        while (Me.Do(() => Me.Hero.CheckAttainment()))
        {
            Me.Do(() => MenuButtons.Press(EnMenuId.Attaniment));
            Settle(3);
            Take(Read(card + "/TextTitleName"), Shown(card), card + "/ButtonCheck");
        }
        AllKept();
    }

    [Fact]
    public void The_first_seven_days_bring_badges_and_a_mount()
    {
        const string page = "PopupOpen7Day/ImageBackground/", missions = page + "Scroll View/Viewport/Content";
        DoEverything();
        Visit(EnMenuId.Open7Day, EnSubMenu.Default, () =>
        {
            foreach (var day in RowsOf(page + "ToggleList"))
            {
                Tap(day);
                // The number of ready missions is counted once, before the first is taken, and i
                // only counts down: with three ready ones, the top row is taken three times.
                for (var i = RowsOf(missions).Count(row => Read(row + "/ButtonReceive/Text") == "Take"); i > 0; i--)
                {
                    var row = RowsOf(missions)[0]; // taken ones move to the bottom
                    Take(Read(row + "/Text"), Shown(row), row + "/ButtonReceive");
                }
                foreach (var product in RowsOf(page + "Open7DayProduct"))
                {
                    Buy(product + "/ButtonBuyProduct", product + "/ButtonBuyProduct/Text");
                    Keeps("each offer can be bought once", Me.Shown(product + "/ImageLock"));
                }
            }
            // The things in this frame are held as a price and not as a present, so Costs is used
            // here instead of Take. It comes after the days, whose missions have been taken by
            // then.
            Costs("the gift at the end", Shown(page + "TopFrame"), () => Tap(page + "TopFrame/ButtonReceive"));
        });
        AllKept();
    }

    /// <summary>From Monday to the next: attendance, timed gifts, and the cards of the weekend, which pay on Monday.</summary>
    [Fact]
    public void Each_day_of_a_week_has_its_presents()
    {
        const string days = "AttendReward/Scroll View/Viewport/Content", gems = "WeekendReward/ImageGlow/TextTotalGetDiaNumber";
        // Day 0 is the first Monday and day 7 the next, so 4, 5 and 6 are Friday, Saturday and
        // Sunday.
        for (var day = 0; day < 8; day++)
        {
            Visit(EnMenuId.Support, EnSubMenu.AttendReward, () =>
            {
                // The marked card is today's, and Single throws unless there is exactly one. The
                // last card holds the extra for the weekend, which is added to the promise on days
                // 5 and 6 only.
                var (today, weekend) = (RowsOf(days).Single(card => Me.Shown(card + "/ImageMark")), Shown(RowsOf(days)[^1]));
                Take(Read(today + "/TextDay"), Shown(today) + (day is 5 or 6 ? weekend : []), "AttendReward/ButtonReceive");
                Keeps("one present a day", !Me.Shown("AttendReward/ButtonReceive"));
            });
            Visit(EnMenuId.Support, EnSubMenu.LimitationGift, () =>
            {
                var door = RowsOf("LimitationGift").Single(card => Me.Shown(card + "/ButtonReward"));
                var (things, before) = (Shown(door), Belongings());
                Tap(door + "/ButtonReward");
                var came = Belongings() - before;
                // Exactly one of the things shown must have come, in its full amount. If 1 of A
                // and 2 of B are shown, 2 of B pass, while both together, 1 of B or nothing fail.
                Keeps($"one of {things}", things.Count(thing => came.Same(new([(thing.Key, thing.Value)]))) == 1, $"{came}");
            });
            // Days 4, 5 and 6 turn the cards 1, 2 and 3.
            if (day is 4 or 5 or 6)
                Visit(EnMenuId.Support, EnSubMenu.WeekendReward, () => Tap($"WeekendReward/CardList/ButtonCard{day - 3}"));
            if (day == 7)
                Visit(EnMenuId.Support, EnSubMenu.WeekendReward, () =>
                    Take("the weekend", new([("Gems", Number(Read(gems)))]), "WeekendReward/BottomFrame/ButtonReceiveReward")
                );
            // The day ends only after its pages have been visited, and the wait lets the new day
            // reach them before the next marks are read.
            Clock.Correct(24 * 3600);
            Settle(20);
        }
        AllKept();
    }

    [Fact]
    public void A_new_hero_waits_for_each_gift_as_long_as_it_says()
    {
        const string page = "PopupRookieGift/ImageBackground/ImageFrameBackground/";
        Me.Do(() => MenuButtons.Press(EnMenuId.RookieGift));
        Settle(3);
        // Only the last two parts count, as minutes and seconds: 00:01:00 gives 1 * 60 + 0 = 60.
        // Hours in front would be left out.
        var clock = Read(page + "TextRemainingTime").Split(':');
        var wait = Number(clock[^2]) * 60 + Number(clock[^1]);
        var passed = Until(() => Me.Shown(page + "FrameItemSlot"), 100, LongFrame);
        // Less than 3 seconds of difference are allowed either way, as the time is measured in
        // long frames: for 60 s, 62 passes and 63 fails.
        Keeps($"a gift in {wait} s", Math.Abs(passed - wait) < 3, $"{passed}");
        Until(() => Me.Shown(page + "ButtonReceive"), 20, LongFrame); // the card reveals it
        Take("the first gift", Shown(page + "FrameItemSlot"), page + "ButtonReceive");
        AllKept();
    }

    [Fact]
    public void Gems_that_are_bought_and_spent_bring_presents()
    {
        const string store = "PopupCharging/ImageBackground/", events = "PopupChargingEvent/ImageBackground/";
        Me.Do(() => Hub.OnEventOpenPopupCharging(false));
        Settle(9);
        for (var first = 0; first < 2; first++)
        {
            foreach (var pack in RowsOf(store + "Scroll View/Viewport/Content").Skip(1))
            {
                TapRow(pack + "/ButtonCharging");
                var gems = Number(Read(store + "PopupConfirm/ImageBackground/ImageFrameAcquiredDia/TextDia"));
                // The gems come from the confirming window, but the VIP points from the label of
                // the pack. If the label says 100 and the window 120, then 120 gems and 100 points
                // are promised.
                Brings(Read(pack + "/TextValueDia"), new([("Gems", gems), (Amounts.Vip, Number(Read(pack + "/TextValueDia")))]), () =>
                {
                    Tap(store + "PopupConfirm/ImageBackground/ButtonBuy");
                    Until(() => Me.Shown("CommonModal"));
                    Agree();
                });
            }
            Clock.Correct(24 * 3600); // each pack is sold once a day
            Settle(20);
        }
        CloseAll();
        // Takes the gems on the server without buying anything, so that the events which count
        // spent gems have something to reward.
        Game.Run(() => MyHero.Sheet.PayDia(2000));
        Steps(60);
        Visit(EnMenuId.ChargingEvent, EnSubMenu.Default, () =>
        {
            // The tabs are counted again on each turn, because one can disappear after its present
            // is taken.
            for (var i = 0; i < RowsOf(events + "FrameToggles").Length; i++)
            {
                Tap(RowsOf(events + "FrameToggles")[i]);
                Picture("gems" + i);
                if (Me.Shown(events + "DisplayChargingReward/ButtonReceipt"))
                {
                    Take("a thank-you", Shown(events + "DisplayChargingReward"), events + "DisplayChargingReward/ButtonReceipt");
                    // Cancels the i++ of the loop: after taking on tab 0, i goes to -1 and back to
                    // 0, where the next tab now stands.
                    i--; // another tab takes its place
                }
                else
                    TakeAll(events + "DisplayChargingEventReward/Scroll View/Viewport/Content");
            }
        });
        AllKept();
    }

    [Fact]
    public void The_arena_rewards_yesterdays_place()
    {
        const string frame = "FieldOfHonorInfo/ImageBackground/ImageRewardFrame/", details = "PopupItemInfoCenter/ImageBackground/";
        OpenArena();
        Keeps("nothing for a hero who is new there", !IsReady(frame + "ButtonGetReawrd"));
        Clock.Correct(24 * 3600);
        Settle(60);
        OpenArena();
        var promised = new Amounts();
        // The constant ends in a slash, which is cut off to get the path of the frame itself.
        // ButtonGetReawrd doesn't contain the text of the filter, so the button that takes the
        // prizes isn't tapped here.
        foreach (var prize in RowsOf(frame[..^1]).Where(row => row.Contains("ButtonReward")))
        {
            Tap(prize);
            promised += Shown(details + "ItemSlot");
            Tap(details + "ButtonClose");
        }
        Take(Read(frame + "TextResetGuide"), promised, frame + "ButtonGetReawrd");
        Keeps("once a day", !IsReady(frame + "ButtonGetReawrd"));
        AllKept();

        void OpenArena()
        {
            // Closes the page first, so that each call opens it anew and the buttons show the
            // state after the clock has moved.
            CloseAll();
            var field = Me.Do(() => CsDungeonKind.Of(EnDungeon.FieldOfHonor)!);
            Me.Do(() => Popup.Open<CsFieldOfHonorInfo>("GUI/PopupDungeon/FieldOfHonorInfo")!.Display(field));
            Settle(9);
        }
    }

    /// <summary>For each trial and for each ordeal, the page shows a lesson: experience.</summary>
    [Fact]
    public void Ordeals_bring_lessons()
    {
        const string page = "PopupOrdealQuest/ImageBackground/", take = "/FrameNonCompleted/ButtonReceive";
        // Lower than the 30 from Prepare. It is changed on the server, so the player returns
        // before any page is read.
        Game.Run(() => MyHero.Sheet.Level = 24);
        Me = Return(Me);
        foreach (var quest in Data.ordealQuests)
        {
            for (var left = Data.ordealQuestMissions.Count(mission => mission.questNo == quest.questNo); left > 0; left--)
            {
                // Repeated before each lesson, so that a mission which has only just begun gets
                // its deeds too. Only the ordeals are told here, not the other features.
                Game.Run(() =>
                {
                    foreach (var deed in Enum.GetValues<Deed>()) Game.The<OrdealQuests>().Did(MyHero, deed, 2000);
                });
                Me.Do(() => Hub.OnEventOpenPopupOrdealQuest());
                Settle(9);
                var slot = RowsOf(page + "Content").First(slot => Me.Shown(slot + take));
                Learn(Read(slot + "/FrameNonCompleted/Content/TextTitle"), slot + take);
            }
            // One more lesson belongs to the ordeal as a whole, and is due only when the inner
            // loop has taken those of its missions.
            Learn(Read(page + "TextName"), page + "ButtonReceive");
        }
        AllKept();

        void Learn(string what, string button)
        {
            var before = Belongings();
            Tap(button);
            var came = Belongings() - before;
            // Remove takes the experience out first, so the last condition sees only the rest,
            // which must be empty. Any amount above 0 will do, and it's printed on its own because
            // it's no longer in came.
            Keeps($"a lesson for {what}", came.Remove(Amounts.Experience, out var exp) && exp > 0 && came.Same([]), $"{exp}, {came}");
        }
    }
}
