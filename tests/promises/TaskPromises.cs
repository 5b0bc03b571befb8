/*
 * Does the work of the day and week through the client and compares what the hero gains or loses
 * with what the page showed. Prices and rewards are read before the press that settles them,
 * because the press changes the page. Prepare supplies the gold, gems and tickets for this, and
 * Grow takes the hero to another level where a test needs one. Results gather through Costs,
 * Brings and Keeps until AllKept ends the test.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>The work of the day and the week: what it brings, what it costs to be done at once, and how often there is some.</summary>
public sealed class TaskPromises : PromiseTable
{
    protected override Game Open() => new(Setup with { Wild = new(), Luck = new() { Letters = [] } });

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (18, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.VipPoint) = (1_000_000, 100_000, 100);
        // Puts the hero's creation well before yesterday, the day whose missed work Catching_up
        // looks at.
        hero.Sheet.Created = hero.Sheet.Created.AddDays(-9);
        foreach (var item in new[] { WeeklyQuestFacts.Ticket, TaskConsignmentFacts.SealedLetter })
            Game.The<Inventory>().Give(hero, item, 50, owned: true, 0);
    }

    void Grow(int level)
    {
        // The level is changed on the sheet in the game, and the player then returns with it. Me
        // is a new player afterwards.
        Game.Run(() => MyHero.Sheet.Level = level);
        Me = Return(Me);
    }

    /// <summary>Experience is useless at the last level, and no longer promised.</summary>
    [Theory, InlineData(12), InlineData(20), InlineData(30)]
    public void Daily_quests(int level)
    {
        Grow(level);
        Open(EnMainMenu.DailyQuest);
        for (var left = Data.dailyQuest.playCount; left > 0; left--)
        {
            var count = Read("DailyQuest/TextDailyQuestAcceptCount");
            Keeps("the number left", count.Contains($"{left} /"), count);
            // Takes turns among the first three rows: 10 left gives row 1, 9 gives row 0 and 8
            // gives row 2.
            var quest = RowsOf("DailyQuest/QuestList")[left % 3];
            // One button does three things in turn: it accepts the quest, finishes it for the
            // price shown, and hands out the reward.
            Tap(quest + "/Button");
            Steps(200, LongFrame);
            Costs("finishing it now", Shown(quest + "/Button"), () => Tap(quest + "/Button"));
            // Has to be read between finishing and collecting, as PromisedElsewhere looks for a
            // quest that is accepted and completed.
            var promised = Shown(quest + "/RewardList") + Me.Do(PromisedElsewhere);
            Brings(Read(quest + "/TextTitle"), promised, () => Tap(quest + "/Button"));
        }
        // One try more than the day allows, after which no quest may be accepted.
        Tap(RowsOf("DailyQuest/QuestList")[0] + "/Button");
        Keeps("no more today", Me.Do(() => CsDailyQuestManager.Instance.HeroDailyQuestList.TrueForAll(quest => !quest.IsAccepted)));
        AllKept();
    }

    /// <summary>The quest list adds the experience, and the page about VIP levels the points.</summary>
    static Amounts PromisedElsewhere()
    {
        var done = CsDailyQuestManager.Instance.HeroDailyQuestList.Find(quest => quest is { IsAccepted: true, Completed: true })!;
        // Single throws unless exactly one daily quest is running, so finish one before accepting
        // the next.
        var listed = CsQuestKinds.Instance.All.OfType<CsQuestKindDaily>().SelectMany(kind => kind.Running).Single();
        return new Amounts([(Amounts.Experience, listed.Rewards.Amounts.Sum(reward => reward.Amount))])
            .And(Amounts.Vip, done.DailyQuestMission!.DailyQuestGrade.RewardVipPoint);
    }

    [Fact]
    public void New_daily_quests()
    {
        Open(EnMainMenu.DailyQuest);
        const string button = "DailyQuest/ButtonRefresh";
        // Counts down along with the page. Once the free draws are used up, the same button shows
        // the price that is checked last.
        for (var free = Data.dailyQuest.freeRefreshCount; free > 0; free--)
        {
            var count = Read(button + "/RefreshFreeFrame/Text");
            Keeps("free draws", count.Contains($"free {free} /"), count);
            Costs("a free draw", [], Draw);
        }
        Costs("a draw", Shown(button), Draw);
        AllKept();

        void Draw()
        {
            Tap(button);
            AgreeIfAsked(); // a legendary one is there
        }
    }

    [Theory, InlineData(17), InlineData(30)]
    public void The_weekly_quest(int level)
    {
        Grow(level);
        Open(EnMainMenu.WeeklyQuest);
        Picture("weekly");
        const string page = "WeeklyQuest/";
        var ticket = Me.Do(() => CsGameData.Instance.GetItem(WeeklyQuestFacts.Ticket)!.Name);
        // Before a quest is accepted, this button swaps it for a price; afterwards, it finishes
        // the round for a ticket.
        Costs("another quest", Shown(page + "ButtonRefresh"), () => Tap(page + "ButtonRefresh"));
        for (var i = 0; i < 3; i++)
        {
            Tap(page + "ButtonAccept");
            // The ticket is used up by the round, so it enters the promise as a loss of one.
            var promised = Shown(page + "ImageBackground").And(ticket, -1);
            Brings(Read(page + "ImageBackground/TextRound"), promised, () => Tap(page + "ButtonRefresh"));
        }
        var (round, prizes) = (Shown(page + "ImageBackground"), Shown(page + "ImageRewardBack"));
        var left = Number(Read(page + "ButtonCompleteAll/TextCount"));
        // The tenth round brings half as much again, as the page says.
        var all = prizes + new Amounts(round.Select(reward => (reward.Key, reward.Value * (left - 1) + reward.Value * 3 / 2)));
        // With 7 rounds left and 100 a round, that is 6 * 100 + 150 = 750, plus the prizes and
        // minus 7 tickets. The half is cut to a whole number: 5 a round gives 7 for the last.
        Brings($"{left} rounds at once", all.And(ticket, -left), () => Tap(page + "ButtonCompleteAll"));
        Keeps("all rounds are done", !IsReady(page + "ButtonAccept"));
        AllKept();
    }

    [Fact]
    public void Helping_hands()
    {
        Open(EnMainMenu.TodayTask);
        Tap("PopupTodayTask/ButtonTodayTask");
        foreach (var row in RowsOf("PopupTaskConsignment/ImageBackground/Scroll View/Viewport/Content"))
        {
            var button = row + "/ButtonTaskConsignment";
            if (!Me.Shown(button)) continue;
            Costs("sending somebody", Shown(button), () =>
            {
                TapRow(button);
                if (Me.Shown("CommonModal")) Tap("CommonModal/Buttons/Button2"); // without a candle
            });
            Steps(40, LongFrame);
            // The button now shows the price of finishing at once. Both values are taken before
            // the tap, and gold alone is compared because finishing also brings rewards.
            var (price, gold) = (Shown(button)["Gold"], Belongings()["Gold"]);
            TapRow(button);
            Keeps($"finishing it now for {price}", gold - Belongings()["Gold"] == price, $"{gold - Belongings()["Gold"]}");
            Keeps("once a day", Me.Shown(row + "/TextState"));
        }
        AllKept();
    }

    /// <summary>The better the candle, the more.</summary>
    [Fact]
    public void A_task_teaches_more_with_a_candle()
    {
        const string page = "PopupTaskConsignment/";
        // The order of this list must match the slots of the popup and run from the weakest candle
        // to the best, as the loop relies on both.
        var candles = Me.Do(() => CsGameData.Instance.ItemList.FindAll(item => item.EnItemType == EnItemType.ExpScroll));
        Game.Run(() => candles.ForEach(candle => Game.The<Inventory>().Give(MyHero, candle.ItemId, 1, owned: true, 0)));
        Grow(24);
        var (name, least) = (Me.Do(() => CsGameData.Instance.GetTaskConsignment(TaskConsignmentFacts.Maze)!.TodayTask.Name), 0L);
        // Round -1 goes without a candle and must teach more than 0; from 0 on, the number picks
        // the candle and its slot.
        for (var candle = -1; candle < candles.Count; candle++)
        {
            // A task can be done once a day, so each round needs a new day.
            Clock.Correct(24 * 3600);
            Settle(60);
            CloseAll();
            Open(EnMainMenu.TodayTask);
            Tap("PopupTodayTask/ButtonTodayTask");
            // Found by name, not by place; Single throws if the task is missing or listed twice.
            var button = RowsOf(page + "ImageBackground/Scroll View/Viewport/Content")
                .Single(row => Read(row + "/TaskConsignmentInfo/TextName") == name) + "/ButtonTaskConsignment";
            TapRow(button);
            Tap(candle < 0 ? "CommonModal/Buttons/Button2" : "CommonModal/Buttons/Button1");
            if (candle >= 0) Tap($"{page}PopupUseExpScroll/ButtonClose/ImageExpItemList/ImageExpItemSlot{candle}/Button");
            Steps(40, LongFrame);
            var before = Belongings()[Amounts.Experience];
            TapRow(button); // finished at once, for gold
            var learned = Belongings()[Amounts.Experience] - before;
            // Strictly more is asked for: a candle that teaches as much as the one before fails.
            Keeps(candle < 0 ? "experience" : $"more with {candles[candle].Name}", learned > least, $"{learned} after {least}");
            least = learned;
        }
        AllKept();
    }

    [Fact]
    public void Rest()
    {
        foreach (var way in new[] { "Free", "Gold", "Dia" })
        {
            // 25 hours away, a little over a day, before each of the three offers.
            Me = Return(Me, 25 * 3600);
            Until(() => Me.Shown("PopupRestReward"));
            var offer = $"PopupRestReward/ImageBackground/RewardList/Reward{way}/";
            var price = Shown(offer + "ButtonAccept");
            // Costs expects losses, so experience gained is entered as a negative price: 500
            // learned counts as -500.
            Costs("a rest", price.And(Amounts.Experience, -Number(Read(offer + "TextExpValue"))), () => Tap(offer + "ButtonAccept"));
        }
        AllKept();
    }

    /// <summary>What was missed yesterday. The page shows experience as it comes for gems; for gold, there is only a part of it.</summary>
    [Theory, InlineData(14), InlineData(24), InlineData(30)]
    public void Catching_up(int level)
    {
        Grow(level);
        const string page = "PopupRetrieval/ImageBackground/";
        Me.Do(() => MenuButtons.Press(EnMenuId.Retrieval));
        Settle(3);
        Picture("retrieval");
        foreach (var row in RowsOf(page + "Scroll View/Viewport/Content").AsEnumerable().Reverse()) // a row goes with its last entry
        {
            var (name, missed) = (Read(row + "/TextName"), Number(Read(row + "/TextRemainingCount")));
            var exp = Shown(row + "/FrameRewardExp").Values.Sum();
            foreach (var way in new[] { "Dia", "Gold" })
            {
                if (!IsReady($"{row}/Button{way}")) continue;
                // Items gained minus the price paid, to be compared with the change in belongings
                // as a whole.
                var promised = Shown($"{row}/FrameRewardItem/{way}ItemReward") - Shown($"{row}/Button{way}");
                var before = Belongings();
                TapRow($"{row}/Button{way}");
                var came = Belongings() - before;
                var learned = came.GetValueOrDefault(Amounts.Experience);
                // For gems, the experience must be just what is shown. For gold, the test reads
                // (learned < exp) == (exp > 0): of 100 shown, 60 passes and 100 fails, and where 0
                // is shown, 0 passes.
                Keeps($"experience for {name}", way == "Dia" ? learned == exp : learned < exp == exp > 0, $"{learned} of {exp}");
                // Experience was judged above, so it is taken out before the rest is compared.
                Keeps($"{name}: {promised}", came.And(Amounts.Experience, -learned).Same(promised), $"{came}");
                // At 0 the row is gone, and its count could no longer be read.
                if (--missed == 0) break;
                Keeps($"{name}, missed {missed} more times", Number(Read(row + "/TextRemainingCount")) == missed);
            }
        }
        var price = Shown(page + "FrameBottom/ButtonRetrieveDiaAll");
        var gems = Belongings()["Gems"];
        Tap(page + "FrameBottom/ButtonRetrieveDiaAll");
        Keeps($"all for {price}", gems - Belongings()["Gems"] == price["Gems"]);
        Keeps("nothing more to catch up on", !Me.Do(() => Me.Hero.CheckRetrieval()));
        AllKept();
    }
}
