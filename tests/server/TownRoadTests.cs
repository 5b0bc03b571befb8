/*
 * Plays through the pauses between adventures as a client would: shop, warehouse, mail, rewards,
 * missions, weekend cards, stamina and journeys on a full disk. A test gets a player from Veteran
 * or Enter, sends commands with Ask, or with CodeOf where the result code matters, and reads the
 * events the server sent with Heard. Change and Game reach past the client into the server's own
 * state to set up what commands could not do quickly. Time moves only through Clock.Pass,
 * Clock.Correct and Pass. AfterRestart returns a new player, so its result must replace the old
 * variable before the test goes on.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What players do between two adventures: trading, reading mail, and collecting what they have earned.</summary>
public sealed class TownRoadTests : BraveWorld
{
    /// <summary>
    /// Follows two purchases through composing, the warehouse, a restart and a sale, so each step
    /// relies on the counts the one before it left behind.
    /// </summary>
    [Fact]
    public void Items_can_be_bought_sold_stored_and_composed()
    {
        var player = Veteran("Ayla");
        player.Ask<SimpleShopBuyResponseBody>(new SimpleShopBuyCommandBody { productId = 1, count = 5 });
        player.Ask<SimpleShopBuyResponseBody>(new SimpleShopBuyCommandBody { productId = 8, count = 5 });
        // Five potions cost 100 and five shards 125, that is 20 and 25 gold apiece, taken from a
        // purse of 1,000,000.
        Assert.Equal(
            (5, 5, 1_000_000 - 100 - 125),
            (CountOf(player, Ids.Item.SmallPotion), CountOf(player, Ids.Item.WhetstoneShard), HeroOf(player).Sheet.Gold)
        );
        // All five shards go into a single whetstone, hence 5 to 0 and 0 to 1.
        player.Ask<ItemComposeResponseBody>(new ItemComposeCommandBody { materialItemId = Ids.Item.WhetstoneShard, owned = true });
        Assert.Equal((0, 1), (CountOf(player, Ids.Item.WhetstoneShard), CountOf(player, Ids.Item.Whetstone)));

        // The order of the slots matters: the potions are named first and land in warehouse slot
        // 0, from where they are withdrawn after the restart.
        var stored = player.Ask<WarehouseDepositResponseBody>(
            new WarehouseDepositCommandBody
            {
                inventorySlotIndices = [SlotOf(player, Ids.Item.SmallPotion), SlotOf(player, Ids.Item.Whetstone)],
            }
        );
        Assert.Equal([0, 1], stored.changedWarehouseSlots.Select(slot => slot.index));
        player = AfterRestart(player);
        Assert.Equal(0, CountOf(player, Ids.Item.SmallPotion));
        player.Ask<WarehouseWithdrawResponseBody>(new WarehouseWithdrawCommandBody { warehouseSlotIndex = 0 });
        Assert.Equal(5, CountOf(player, Ids.Item.SmallPotion));

        // The gold is read just before the sale, so the check depends only on the selling price:
        // 25 for five potions, or 5 each against the 20 they cost.
        var gold = HeroOf(player).Sheet.Gold;
        Assert.Equal(
            gold + 25,
            player
                .Ask<SimpleShopSellResponseBody>(new SimpleShopSellCommandBody { slotIndices = [SlotOf(player, Ids.Item.SmallPotion)] })
                .gold
        );
        // The pattern "is var more" matches whatever comes and only gives the answer a name, so
        // that two of its fields can be compared at once. 980 is the dia left after ten slots are
        // paid for.
        Assert.Equal(
            (10, 980),
            player.Ask<InventorySlotExtendResponseBody>(new InventorySlotExtendCommandBody { extendSlotCount = 10 }) is var more
                ? (more.paidInventorySlotCount, more.ownDia)
                : default
        );
    }

    /// <summary>
    /// Uses up two separate daily limits, buying and lighting, then shows that both start afresh on
    /// the next day.
    /// </summary>
    [Fact]
    public void Daily_limits_are_reset_at_midnight()
    {
        var player = Veteran("Ayla", level: 29);
        var candle = Data.diaShopProducts.First(product => product.itemId == Ids.Item.ExpScroll);
        // Buy and Light capture the variable player, not its value, so after the restart they
        // speak for the new player without being defined again.
        int Buy(int count) =>
            player.CodeOf<DiaShopProductBuyResponseBody>(new DiaShopProductBuyCommandBody { productId = candle.productId, count = count });
        int Light() =>
            player.CodeOf<ExpScrollUseResponseBody>(new ExpScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.ExpScroll) });
        // Three may be bought a day. 2 fit, 2 more would make 4 and are refused as a whole, 1
        // still fits and makes 3, and the next 1 is too many.
        Assert.Equal([0, 104, 0, 104], new[] { 2, 2, 1, 1 }.Select(Buy));
        // With five more scrolls the bag holds eight, so the fourth refusal comes from the daily
        // limit and not from an empty bag.
        Give(player, (Ids.Item.ExpScroll, 5));
        Assert.Equal([0, 0, 0, 102], new[] { Light(), Light(), Light(), Light() });
        // Three scrolls lit one after another still give a factor of 1.5; it does not grow with
        // their number.
        Assert.Equal(1.5f, Game.The<Scrolls>().FactorOf(HeroOf(player)));

        // Twelve hours carry the clock over midnight. The restart in between also shows that the
        // new day is recognised from saved data.
        Clock.Pass(12 * 3600);
        player = AfterRestart(player);
        Assert.Equal((0, 0), (Buy(3), Light()));
    }

    /// <summary>
    /// Walks a fresh hero through the letters and then through one reward of each kind; two of them
    /// are not due yet and must be refused.
    /// </summary>
    [Fact]
    public void New_heroes_get_a_welcome_letter_and_gifts()
    {
        var player = Enter("Ayla");
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        var mail = Assert.Single(login.mails);
        // A letter with gifts still in it can't be deleted, and its gifts can be taken only once;
        // both refusals carry code 102.
        Assert.Equal(102, player.CodeOf<MailDeleteResposneBody>(new MailDeleteCommandBody { mailId = mail.id }));
        player.Ask<MailReceiveResponseBody>(new MailReceiveCommandBody { mailId = mail.id });
        Assert.Equal(102, player.CodeOf<MailReceiveResponseBody>(new MailReceiveCommandBody { mailId = mail.id }));
        // Equal counts, rather than at least as many, hold only because the new hero owned none of
        // these items before.
        Assert.All(mail.attachments, gift => Assert.Equal(gift.itemCount, CountOf(player, gift.itemId)));
        player.Ask<OwnDiaItemUseResponseBody>(new OwnDiaItemUseCommandBody { slotIndex = SlotOf(player, Ids.Item.DiaPouch), useCount = 5 });
        player.Ask<PickBoxUseResponseBody>(new PickBoxUseCommandBody { slotIndex = SlotOf(player, Ids.Item.SupplyBox), useCount = 1 });

        // The experience is meant to lift the hero past several levels at once, which brings
        // letters of its own. The welcome letter is already emptied, so the number received in one
        // go must match the letters announced since.
        Change(player, hero => Game.The<Growth>().GainInBattle(hero, 16_000));
        var letters = player.Heard<SEBNewMailEventBody>().Select(news => news.mail.title).ToArray();
        Assert.Contains("LETTER_TITLE_5", letters);
        Assert.Equal(letters.Length, player.Ask<MailReceiveAllResponseBody>(new MailReceiveAllCommandBody()).receivedMails.Length);
        player.Ask<MailDeleteAllResponseBody>(new MailDeleteAllCommandBody());
        // After everything was deleted there is nothing left to delete, and the same command is
        // refused with 101.
        Assert.Equal(101, player.CodeOf<MailDeleteAllResponseBody>(new MailDeleteAllCommandBody()));

        player.Ask<LevelUpRewardReceiveResponseBody>(new LevelUpRewardReceiveCommandBody { entryId = 1 });
        player.Ask<AttendRewardReceiveResponseBody>(new AttendRewardReceiveCommandBody { attendDay = 1 });
        player.Ask<OpenGiftReceiveResponseBody>(new OpenGiftReceiveCommandBody { day = 1 });
        player.Ask<AttainmentRewardReceiveResponseBody>(new AttainmentRewardReceiveCommandBody { entryNo = 1 }, code: 102);
        player.Ask<Open7DayEventMissionRewardReceiveResponseBody>(new Open7DayEventMissionRewardReceiveCommandBody { missionId = 1 });
        player.Ask<LimitationGiftRewardReceiveResponseBody>(new LimitationGiftRewardReceiveCommandBody { scheduleId = 1 });
        player.Ask<RookieGiftReceiveResponseBody>(new RookieGiftReceiveCommandBody(), code: 101);
        // Six rounds of 50 seconds make 300 seconds of play. A request follows each round, so the
        // client is never silent for the whole time, and by the end the rookie gift refused above
        // is due.
        for (var minute = 0; minute < 6; minute++)
        {
            Pass(50);
            player.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
        Assert.Equal(2, player.Ask<RookieGiftReceiveResponseBody>(new RookieGiftReceiveCommandBody()).rookieGiftNo);
        player.Ask<DailyAccessTimeRewardReceiveResponseBody>(new DailyAccessTimeRewardReceiveCommandBody { entryId = 1 });
    }

    /// <summary>
    /// Both cases receive and equip the stag, so they differ only in the act that interrupts the
    /// reading.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Selling_a_return_scroll_or_mounting_while_reading_it_cancels_the_journey(bool mounts)
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.ReturnScroll, 1));
        // The slot is noted before the scroll is used, because the sale has to hit the very scroll
        // that is being read.
        var slot = SlotOf(player, Ids.Item.ReturnScroll);
        Change(player, hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        player.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = Ids.Mount.Stag });
        player.Ask<ReturnScrollUseResponseBody>(new ReturnScrollUseCommandBody { inventorySlotIndex = slot });
        if (mounts)
            player.Ask<MountGetOnResponseBody>(new MountGetOnCommandBody());
        else
            player.Ask<SimpleShopSellResponseBody>(new SimpleShopSellCommandBody { slotIndices = [slot] });
        // Ten more seconds go by before counting, so a second cancellation would be noticed as
        // well.
        Pass(10);
        Assert.Single(player.Heard<SEBReturnScrollUseCancelEventBody>());
    }

    /// <summary>
    /// With no free slot, each source of items has its own way out: the box stays closed, the shop
    /// refuses, the reward goes into a letter and the letter keeps its gifts.
    /// </summary>
    [Fact]
    public void A_full_bag_loses_nothing()
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.SupplyBox, 99));
        // The loop ends only because each gear takes up a slot of its own; something that stacks
        // would keep it running.
        Change(player, hero => { while (Bag.FreeSlotsOf(hero) > 0) Game.The<MainGears>().Give(hero, 1101, owned: true, 0); });
        // Opening 5 of 99 boxes would leave 94 in the stack and free no slot for the contents. The
        // command succeeds but changes nothing, and all 99 are still there.
        Assert.Empty(
            player
                .Ask<PickBoxUseResponseBody>(new PickBoxUseCommandBody { slotIndex = SlotOf(player, Ids.Item.SupplyBox), useCount = 5 })
                .changedInventorySlots
        );
        Assert.Equal(99, CountOf(player, Ids.Item.SupplyBox));
        Assert.Equal(102, player.CodeOf<SimpleShopBuyResponseBody>(new SimpleShopBuyCommandBody { productId = 1, count = 1 }));
        // Called only to clear away news of earlier mail, so that the single letter counted below
        // is the one that carries the reward.
        player.Heard<SEBNewMailEventBody>();
        Assert.Empty(
            player.Ask<LevelUpRewardReceiveResponseBody>(new LevelUpRewardReceiveCommandBody { entryId = 1 }).changedInventorySlots
        );
        var mail = Assert.Single(player.Heard<SEBNewMailEventBody>()).mail;
        Assert.Equal(104, player.CodeOf<MailReceiveResponseBody>(new MailReceiveCommandBody { mailId = mail.id }));
    }

    /// <summary>
    /// Brings one of today's missions to one short of its target, then over it, and afterwards
    /// collects a series mission step by step.
    /// </summary>
    [Fact]
    public void Missions_count_what_heroes_do()
    {
        var player = Veteran("Ayla");
        var today = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).todayMissions;
        // The missions that a beginner can do.
        Assert.Equal(
            new[] { Deed.Kill, Deed.Gather }.Select(deed => DeedTable.Of(deed).TodayMission),
            today.Select(mission => mission.missionId).Order()
        );
        // Which mission comes first is not fixed here, so the deed that counts for it is looked up
        // backwards from the mission's number.
        var deed = DeedTable.Numbers.First(numbers => numbers.TodayMission == today[0].missionId).Deed;
        var target = Data.todayMissions.First(mission => mission.missionId == today[0].missionId).targetCount;
        var command = new TodayMissionRewardReceiveCommandBody { date = Clock.GetLocalNow().Date, missionId = today[0].missionId };
        // One deed short of the target the reward is refused with 101. The last deed makes it due,
        // once only: the second claim gets 101 again.
        Change(player, hero => Game.The<Missions>().Did(hero, deed, target - 1));
        Assert.Equal(101, player.CodeOf<TodayMissionRewardReceiveResponseBody>(command));
        Change(player, hero => Game.The<Missions>().Did(hero, deed, 1));
        Assert.Equal(target, player.Heard<SEBTodayMissionUpdatedEventBody>().Last().progressCount);
        Assert.Equal([0, 101], new[] { 1, 2 }.Select(_ => player.CodeOf<TodayMissionRewardReceiveResponseBody>(command)));

        // A thousand gatherings satisfy three steps at once, but they are handed out in order:
        // step 2 before step 1 gets code 2, then 1, 2 and 3 succeed, and step 4 gets code 2.
        Change(player, hero => Game.The<Missions>().Did(hero, Deed.Gather, 1000));
        Assert.Equal(
            [2, 0, 0, 0, 2],
            new[] { 2, 1, 2, 3, 4 }.Select(step =>
                player.CodeOf<SeriesMissionRewardReceiveResponseBody>(
                    new SeriesMissionRewardReceiveCommandBody { missionId = 2, step = step }
                )
            )
        );
    }

    /// <summary>
    /// Lives through a week with a restart each day, so the cards drawn earlier must come from
    /// saved data.
    /// </summary>
    [Fact]
    public void Weekend_cards_are_paid_out_on_Monday()
    {
        // Starting without dia makes ownDia in the answer equal to the payout itself.
        var player = Veteran("Ayla", dia: 0);
        // The tests' clock starts on a Monday.
        var numbers = new List<int>();
        for (var day = 1; day <= 7; day++)
        {
            Clock.Pass(24 * 3600);
            player = AfterRestart(player);
            // Days 4, 5 and 6 after Monday are Friday, Saturday and Sunday, with selections 1, 2
            // and 3. Before that both commands are refused; day 7 is Monday again and is left to
            // the checks after the loop.
            if (day is >= 4 and <= 6)
                numbers.Add(
                    player.Ask<WeekendRewardSelectResponseBody>(new WeekendRewardSelectCommandBody { selectionNo = day - 3 }).selectedNumber
                );
            else if (day < 7)
                Assert.Equal(
                    (102, 101),
                    (
                        player.CodeOf<WeekendRewardSelectResponseBody>(new WeekendRewardSelectCommandBody { selectionNo = 1 }),
                        player.CodeOf<WeekendRewardReceiveResponseBody>(new WeekendRewardReceiveCommandBody())
                    )
                );
        }
        // The numbers are read as digits, Friday's being the lowest: 3, 5 and 7 would pay 3 + 50 +
        // 700 = 753.
        Assert.Equal(
            numbers[0] + 10 * numbers[1] + 100 * numbers[2],
            player.Ask<WeekendRewardReceiveResponseBody>(new WeekendRewardReceiveCommandBody()).ownDia
        );
        Assert.Equal(102, player.CodeOf<WeekendRewardReceiveResponseBody>(new WeekendRewardReceiveCommandBody()));
    }

    [Fact]
    public void Sundays_card_alone_is_worth_a_gem()
    {
        Clock.Pass(6 * 24 * 3600); // the tests' clock starts on a Monday
        var sunday = new WeekendRewardSelectCommandBody { selectionNo = 3 };
        // The query is lazy: a hero is created whenever it is walked through, so it may be
        // enumerated only once. Six heroes make it unlikely that a random draw gives 1 each time
        // by luck.
        var numbers = Enumerable.Range(1, 6).Select(i => Veteran($"Ayla{i}").Ask<WeekendRewardSelectResponseBody>(sunday).selectedNumber);
        Assert.All(numbers, number => Assert.Equal(1, number));
    }

    [Fact]
    public void Time_offline_gives_experience_and_restores_stamina()
    {
        var player = Veteran("Ayla", level: 10);
        // The hero was saved a week ahead of the corrected clock, so times in his data now lie in
        // the future; resting and recovery must work all the same.
        Clock.Correct(-7 * 24 * 3600); // the computer had a wrong date
        player = AfterRestart(player);
        Change(player, hero => Game.The<Staminas>().Spend(hero, 50, 0));
        player.Channel.Dispose();
        // Gives the server a moment to notice the closed connection before the two hours of
        // absence begin.
        Pass(.2);
        Clock.Pass(2 * 3600);
        player = AfterRestart(player);
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        // 50 of 120 points were spent and two hours bring back 20, which makes 90.
        Assert.Equal((60, 120 - 50 + 20), (login.restTime, login.stamina));
        var rested = player.Ask<RestRewardReceiveGoldResponseBody>(new RestRewardReceiveGoldCommandBody());
        // The rest is exchanged for experience at a price of 200 gold. It is used up by that, so
        // the free variant is refused afterwards.
        Assert.Equal((true, 1_000_000 - 200), (rested.acquiredExp > 0, rested.gold));
        Assert.Equal(101, player.CodeOf<RestRewardReceiveFreeResponseBody>(new RestRewardReceiveFreeCommandBody()));
        // 90 and 40 bought points make 130: a purchase may go beyond the 120 that the hero started
        // with. A second one on the same day is refused.
        Assert.Equal(130, player.Ask<StaminaBuyResponseBody>(new StaminaBuyCommandBody()).stamina);
        Assert.Equal(101, player.CodeOf<StaminaBuyResponseBody>(new StaminaBuyCommandBody()));
    }

    /// <summary>The search looks at the stamina all the time.</summary>
    [Fact]
    public void Heroes_hear_of_restored_stamina_while_they_search_for_a_party()
    {
        var player = Veteran("Ayla");
        Change(player, hero => Game.The<Staminas>().Spend(hero, 50, 0));
        // Just enough time for a single point, so 70 becomes 71, and one event is expected however
        // often the search looks.
        Clock.Pass(Data.gameConfig.staminaRecoveryTime);
        player.Ask<SoulCoveterMatchingStartResponseBody>(new SoulCoveterMatchingStartCommandBody { difficulty = 1 });
        Pass(2);
        Assert.Equal(120 - 50 + 1, Assert.Single(player.Heard<SEBStaminaAutoRecoveryEventBody>()).stamina);
    }

    [Fact]
    public void Supper_restores_the_stamina_of_those_who_are_tired()
    {
        // Stops five seconds short of the meal, and the ten seconds below lead across it. The
        // tired hero goes from 70 to 110; the one with full stamina gets no event.
        Clock.Pass(7 * 3600 - 5); // it is served at seven
        var (tired, rested) = (Veteran("Ayla"), Veteran("Bo"));
        Change(tired, hero => Game.The<Staminas>().Spend(hero, 50, 0));
        Pass(10);
        Assert.Equal(120 - 50 + 40, Assert.Single(tired.Heard<SEBStaminaScheduleRecoveryEventBody>()).stamina);
        Assert.Empty(rested.Heard<SEBStaminaScheduleRecoveryEventBody>());
    }

    /// <summary>
    /// Tries each step of a round trip on a full disk first and then again with room. The second
    /// try can succeed only if the first one left the hero where she was.
    /// </summary>
    [Fact]
    public void A_journey_that_cannot_be_saved_has_not_begun()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        var gate = Data.portals.First(portal => portal.continentId == HeroOf(ayla).Sheet.ContinentId);
        // Both stand at the gate, so that Ayla can use it and Bo sees her come and go.
        foreach (var player in new[] { ayla, bo })
            Change(player, hero => hero.Position = new(gate.xPosition, gate.yPosition, gate.zPosition));
        Pass(.5);
        // Throws away what Bo has heard up to now; the counts at the end must cover the journey
        // alone.
        bo.Heard<Body>();
        var faults = 0;
        // The order is fixed, since each command needs the place the previous one led to: out,
        // into the dungeon, back, into the maze, back, and finally through the gate.
        foreach (
            var step in new CommandBody[]
            {
                new ContinentExitForExpDungeonEnterCommandBody { difficulty = 1 },
                new ExpDungeonEnterCommandBody(),
                new ExpDungeonAbandonCommandBody(),
                new PrevContinentEnterCommandBody(),
                new ContinentExitForUndergroundMazeEnterCommandBody { floor = 1 },
                new UndergroundMazeEnterCommandBody(),
                new UndergroundMazeExitCommandBody(),
                new PrevContinentEnterCommandBody(),
                new PortalEnterCommandBody { portalId = gate.portalId },
                new PortalExitCommandBody(),
            }
        )
        {
            FillDisk(true);
            var code = ayla.CodeOf(step);
            Pass(.5);
            FillDisk(false);
            Pass(.5);
            if (code == 0)
                continue; // there was nothing to save
            // The step stands on both sides only so that a failure names the command. Building the
            // right side sends the command a second time, now with room on the disk.
            Assert.Equal((step, Refusal.Fault, 0), (step, code, ayla.CodeOf(step)));
            faults++;
        }
        // Of ten steps at least six must really have failed to save, or the test would show
        // nothing.
        Assert.InRange(faults, 6, 10);
        // Three departures (dungeon, maze, gate) and two returns to the continent. A failed
        // attempt that others could see would raise these numbers.
        Assert.Equal((3, 2), (bo.Heard<SEBHeroExitEventBody>().Length, bo.Heard<SEBHeroEnterEventBody>().Length));
        Assert.Empty(bo.Heard<SEBInterestTargetChangeEventBody>().SelectMany(change => change.addedHeroes));
    }
}
