/*
 * Sends commands as a test player and compares the answer code, where 0 means success, with the
 * refusal expected when money, a daily or lifetime allowance, or finished work is lacking. Most
 * cases are rows in tables of commands; prices and limits come largely from the game's own Data
 * tables, while refusal codes are mostly written out as numbers. Heroes are brought into the
 * needed state directly through Change, Give and StandBeside, and Do runs the steps that have to
 * succeed. Rows of one table share a hero and run in order, so an earlier row can provide what a
 * later one needs, such as the guild before a donation to it.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What things cost, how often they are available, and when work is paid.</summary>
public sealed class PriceTests : BraveWorld
{
    /// <summary>
    /// These are item types, not item ids: KindOf turns them into the id of the first item of that
    /// type before anything is given or used.
    /// </summary>
    const int Egg = 39, StarEssence = 46;

    /// <summary>With one coin less than the price a hero can't buy anything, and with exactly the price nothing is left.</summary>
    [Fact]
    public void Everything_has_its_price()
    {
        // The logout has to come before the clock moves, so that the day counts as time away.
        // AfterRestart hands back a new player object, and everything below must use that one.
        var player = Veteran("Ayla", level: 29);
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        Clock.Pass(24 * 3600); // gives something to make up for from yesterday, and a reward for the rest
        player = AfterRestart(player);
        // Each recipe is found by the material it consumes. Single throws if the data holds no
        // such recipe or several, so the price expected further down can't come from the wrong
        // one.
        var (ruby, shard) = (
            Data.itemCompositionRecipes.Single(recipe => recipe.materialItemId == Ids.Item.RubySoulstone),
            Data.itemCompositionRecipes.Single(recipe => recipe.materialItemId == Ids.Item.WhetstoneShard)
        );
        // The hero gets plenty of the materials that the commands use up besides money. If one ran
        // out, the command would be refused for that reason and not for the missing coin.
        Give(
            player,
            (Ids.Item.SkillPage, 9),
            (shard.materialItemId, 99),
            (ruby.materialItemId, 9),
            (Ids.Item.SaddleStrap, 9),
            (Ids.Item.Horseshoe, 9),
            (Ids.Item.PolishingCloth, 99),
            (Ids.Item.RefiningSalt, 99),
            (KindOf(StarEssence), 20),
            (Data.taskConsignments[0].requiredItemId, 9)
        );
        // The tuple packs four changes into one expression, carried out from left to right.
        // ToString is only there to turn it into a method call: a bare tuple can't be the body of
        // a lambda that returns nothing.
        Change(player, hero =>
            (
                Game.The<SubGears>().Give(hero, 1, 0),
                hero.Sheet.RankNo = 2,
                hero.Sheet.SpiritStone = 99,
                hero.State<MainQuests.Story>().No = 12
            ).ToString()
        );
        // Both steps prepare rows of the table below and need the sub gear given just before. The
        // ruby has to sit in a socket, because MountedSoulstoneComposeCommandBody names only the
        // sub gear and works on the stone mounted there.
        Do(player, new StarEssenseItemUseCommandBody { slotIndex = SlotOf(player, KindOf(StarEssence)), useCount = 20 });
        Do(player, new SoulstoneSocketMountCommandBody { subGearId = 1, itemId = ruby.materialItemId });

        (CommandBody Command, long Gold, int Gems, int Code)[] prices =
        [
            (new GuildCreateCommandBody { guildName = "Beacon" }, 0, Data.gameConfig.guildCreationRequiredDia, 106),
            (new GuildDonateCommandBody { entryId = 1 }, Data.guildDonationEntries[0].moneyAmount, 0, 103),
            (new GuildDonateCommandBody { entryId = 3 }, 0, (int)Data.guildDonationEntries[2].moneyAmount, 103),
            (new NationDonateCommandBody { entryId = 1 }, Data.nationDonationEntries[0].moneyAmount, 0, 102),
            (new NationDonateCommandBody { entryId = 3 }, 0, (int)Data.nationDonationEntries[2].moneyAmount, 103),
            (
                new SimpleShopBuyCommandBody { productId = 1, count = 3 },
                3 * Data.simpleShopProducts.Single(product => product.productId == 1).saleGold,
                0,
                101
            ),
            (
                new DiaShopProductBuyCommandBody { productId = 1, count = 2 },
                0,
                2 * Data.diaShopProducts.Single(product => product.productId == 1).price,
                107
            ),
            (
                new InventorySlotExtendCommandBody { extendSlotCount = 2 },
                0,
                Data.inventorySlotExtendRecipes[..2].Sum(slot => slot.dia),
                102
            ),
            (
                new WarehouseSlotExtendCommandBody { extendSlotCount = 2 },
                0,
                Data.warehouseSlotExtendRecipes[..2].Sum(slot => slot.dia),
                102
            ),
            (new StaminaBuyCommandBody(), 0, Data.staminaBuyCounts[0].requiredDia, 102),
            (new CreatureCardShopPaidRefreshCommandBody(), 0, Data.gameConfig.creatureCardShopPaidRefreshDia, 102),
            (new ItemLuckyShop1TimePickCommandBody(), 0, Data.itemLuckyShop.pick1TimeDia, 101),
            (new ItemLuckyShop5TimePickCommandBody(), 0, Data.itemLuckyShop.pick5TimeDia, 101),
            (new CreatureCardLuckyShop1TimePickCommandBody(), 0, Data.creatureCardLuckyShop.pick1TimeDia, 101),
            (new CreatureCardLuckyShop5TimePickCommandBody(), 0, Data.creatureCardLuckyShop.pick5TimeDia, 101),
            (new SkillLevelUpCommandBody { skillId = 1 }, Data.jobSkillLevelMasters[0].nextLevelUpGold, 0, 102),
            (new SubGearLevelUpCommandBody { subGearId = 1 }, Data.subGearLevels[0].nextLevelUpRequiredGold, 0, 104),
            (new RankPassiveSkillLevelUpCommandBody { targetSkillId = 1 }, Data.rankPassiveSkillLevels[0].nextLevelUpRequiredGold, 0, 102),
            (new RankActiveSkillLevelUpCommandBody { targetSkillId = 1 }, Data.rankActiveSkillLevels[0].nextLevelUpRequiredGold, 0, 102),
            (new ItemComposeCommandBody { materialItemId = shard.materialItemId, owned = true }, shard.gold, 0, 102),
            (new MountedSoulstoneComposeCommandBody { subGearId = 1 }, ruby.gold, 0, 102),
            (
                new MountGearPickBoxMakeCommandBody { mountGearPickBoxItemId = Data.mountGearPickBoxRecipes[0].itemId },
                Data.mountGearPickBoxRecipes[0].gold,
                0,
                104
            ),
            (new RetrieveGoldCommandBody { retrievalId = 4 }, Data.retrievals[3].goldRetrievalRequiredGold, 0, 102),
            (new RetrieveDiaCommandBody { retrievalId = 4 }, 0, (int)Data.retrievals[3].diaRetrievalRequiredDia, 102),
            (
                new ConstellationEntryActivateCommandBody
                {
                    constellationId = 1,
                    step = 1,
                    cycle = 1,
                    entryNo = 1,
                },
                Data.constellationEntries[0].requiredGold,
                0,
                104
            ),
            (new RestRewardReceiveGoldCommandBody(), Data.restRewardTimes[^1].requiredGold, 0, 102),
        ];
        // A row that reads the first entry of a table expects the price of the first purchase, and
        // a range such as [..2] that of the first two slots. Nothing may therefore buy the same
        // thing for this hero earlier. The guild row leaves the hero in a guild after its second
        // round, which the guild donations after it and the island at the end rely on.
        foreach (var (command, gold, gems, code) in prices)
            Costs(player, command, gold, gems, code);
        // The last row of the table has already collected the reward for resting, so the rested
        // minutes are set again. They match the last entry of restRewardTimes, the same entry the
        // expected price is read from.
        Costs(player, new RestRewardReceiveDiaCommandBody(), 0, Data.restRewardTimes[^1].requiredDia, 102, hero =>
            hero.State<Rest.Bed>().Minutes = Data.restRewardTimes[^1].restTime
        );
        // Opening step 2 is tried with the first step set to cycle 2. The lambda indexes
        // Signs[0].steps[0] directly, so the hero must already have a sign with a step; otherwise
        // it throws before the command is sent.
        Costs(
            player,
            new ConstellationStepOpenCommandBody { constellationId = 1, step = 2 },
            0,
            Data.constellationSteps[1].requiredDia,
            101,
            hero => hero.State<Constellations.Sky>().Signs[0].steps[0].cycle = 2
        );
        Costs(
            player,
            new ArtifactRoomSweepAccelerateCommandBody(),
            0,
            Data.artifactRoomFloors[..3].Sum(floor => floor.sweepDia),
            102,
            hero =>
        {
            // With the current floor at 1 and the best at 4, floors 1, 2 and 3 are left to sweep,
            // which is why the price sums the first three entries. The climb starts at the present
            // moment, so no floor has been finished by waiting and the full sum is due.
            var tower = hero.State<ArtifactRoom.Tower>();
            (tower.Current, tower.Best, tower.ClimbsSince) = (1, 4, Clock.GetUtcNow());
        });
        foreach (var (i, blessing) in Data.blessings.Index())
        {
            // Sending a blessing uses up its quest, so each blessing gets a friend of its own who
            // sets off a new one.
            var friend = Veteran(i == 0 ? "Bo" : "Cai", level: 9);
            Change(friend, hero =>
            {
                // The account is shared before the friend gains experience, because the gain is
                // what lifts the friend from level 9 and lets the player hear of a blessing quest.
                // The amount is exactly what level 9 needs for the next level.
                hero.Sheet.AccountId = HeroOf(player).Sheet.AccountId;
                Game.The<Growth>().Gain(hero, Numbers.NextLevelExp(9));
            });
            // The player has heard one such event per friend so far, so only the last one belongs
            // to the friend just made.
            var quest = player.Heard<SEBBlessingQuestStartedEventBody>().Last().quest.id;
            // The first blessing is taken to be the one paid in gold, and any other money type
            // counts as gems. The expected refusal follows from that, too: 106 for gold, 107 for
            // gems. Reordering the data would break this.
            var inGold = blessing.moneyType == Data.blessings[0].moneyType;
            Costs(
                player,
                new BlessingQuestBlessingSendCommandBody { questId = quest, blessingId = blessing.blessingId },
                inGold ? blessing.moneyAmount : 0,
                inGold ? 0 : blessing.moneyAmount,
                inGold ? 106 : 107
            );
        }

        // What is free a few times a day has a price afterwards.
        for (var i = 0; i < Data.dailyQuest.freeRefreshCount; i++)
            Do(player, new DailyQuestRefreshCommandBody());
        // The free refreshes are used up by now, so this is the first one that costs anything. One
        // refresh too few in the loop above, and the attempt with a coin missing would succeed.
        Costs(player, new DailyQuestRefreshCommandBody(), Data.dailyQuest.refreshRequiredGold, 0, 101);
        for (var i = 0; i < Data.proofOfValor.dailyFreeRefreshCount; i++)
            Do(player, new ProofOfValorRefreshCommandBody());
        Costs(player, new ProofOfValorRefreshCommandBody(), 0, Data.proofOfValorPaidRefreshs[0].requiredDia, 102);
        // Only a fallen hero can be revived. Each free revival needs a new fall, and Costs gets
        // the same step so that the hero is down in both of its rounds.
        void Fall(Hero hero) => hero.Sheet.Hp = 0;
        for (var i = 0; i < Data.gameConfig.freeImmediateRevivalDailyCount; i++)
        {
            Change(player, Fall);
            Do(player, new ImmediateReviveCommandBody());
        }
        Costs(player, new ImmediateReviveCommandBody(), 0, Data.paidImmediateRevivals[0].requiredDia, 102, Fall);

        Change(player, hero => hero.Sheet.VipPoint = 100_000);
        // The errand must be running before it can be completed for gold, and the server chooses
        // its instance id, so the id is taken from the answer. Its required item was handed out at
        // the start of the test.
        var errand = player
            .Ask<TaskConsignmentStartResponseBody>(
                new TaskConsignmentStartCommandBody { consignmentId = Data.taskConsignments[0].consignmentId }
            )
            .taskConsignment.instanceId;
        Costs(
            player,
            new TaskConsignmentImmediatelyCompleteCommandBody { instanceId = errand },
            Data.taskConsignments[0].immediateCompletionRequiredGold,
            0,
            Refusal.NotAllowed
        );
        // The order item and the place beside the NPC are provided first, so that the guarantee is
        // the only thing the hero can lack.
        var (supply, order) = (Data.supplySupportQuest, Data.supplySupportQuestOrders[0]);
        Give(player, (order.orderItemId, 1));
        StandBeside(player, supply.startNpcId);
        Costs(player, new SupplySupportQuestAcceptCommandBody { orderId = order.orderId }, supply.guaranteeGold, 0, 105);

        // In a dungeon, and on the guild's island.
        Do(player, new ContinentExitForOsirisRoomEnterCommandBody { difficulty = 1 });
        Do(player, new OsirisRoomEnterCommandBody());
        Costs(player, new OsirisRoomMoneyBuffActivateCommandBody { buffId = 1 }, Data.moneyBuffs[0].moneyAmount, 0, 103);
        // Logging in again ends the visit to the dungeon, so that the hero can set out for the
        // guild's island from the continent.
        player.EnterWorld();
        Do(player, new ContinentExitForGuildTerritoryEnterCommandBody());
        Do(player, new GuildTerritoryEnterCommandBody());
        // Returns a step for Costs that moves the hero next to an islander. It sets only the
        // position and not the place, so the hero must already be on the island. The NPC is looked
        // up at once, and an unknown id throws here rather than during the purchase.
        Action<Hero> Beside(int islander)
        {
            var npc = Data.guildTerritoryNpcs.Single(npc => npc.npcId == islander);
            return hero => hero.Position = new(npc.xPosition, npc.yPosition, npc.zPosition);
        }
        Costs(player, new GuildAltarDonateCommandBody(), Data.guildAltar.donationGold, 0, 104, Beside(Data.guildAltar.guildTerritoryNpcId));
        Costs(
            player,
            new GuildBlessingBuffStartCommandBody { buffId = 1 },
            0,
            Data.guildBlessingBuffs[0].dia,
            106,
            Beside(Data.gameConfig.guildBlessingGuildTerritoryNpcId)
        );
    }

    /// <summary>
    /// Sends a command that has to succeed. The name of its type stands on both sides of the
    /// comparison only so that a failure shows which command was refused.
    /// </summary>
    void Do(Player player, CommandBody command) =>
        Assert.Equal((command.GetType().Name, 0), (command.GetType().Name, player.CodeOf(command)));

    /// <summary>
    /// Expects a price in either gold or gems, with the other being 0; if both were given, the hero
    /// would get no gems at all. The optional step runs before each of the two attempts, after the
    /// money is set, and restores what the command needs.
    /// </summary>
    void Costs(Player player, CommandBody command, long gold, int gems, int code, Action<Hero>? before = null)
    {
        // The attempt with one coin missing comes first, because a successful purchase can change
        // the hero so that the command is refused for another reason, as with founding a second
        // guild.
        foreach (var missing in new[] { 1, 0 })
        {
            // Gems are split over both kinds, so a purchase has to draw on the two together. For a
            // price of 50 the hero first has 49 and 0, which is one short, and then 49 and 1,
            // which is exactly enough.
            Change(player, hero =>
                (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.UnOwnDia) = gold > 0 ? (gold - missing, 0, 0) : (0, gems - 1, 1 - missing)
            );
            Change(player, before ?? (_ => { }));
            var (answer, sheet) = (player.CodeOf(command), HeroOf(player).Sheet);
            var left = gold > 0 ? sheet.Gold : sheet.OwnDia + sheet.UnOwnDia;
            // Multiplying by missing covers both rounds in one line. With a price of 50 gems and
            // code 102, the first round expects 102 and an untouched 49, the second expects 0 and
            // nothing left. One of gold and gems is 0, so their sum is the price.
            Assert.Equal((command.GetType().Name, missing * code, missing * (gold + gems - 1)), (command.GetType().Name, answer, left));
        }
    }

    /// <summary>What is available a limited number of times, per day or ever, isn't available once more.</summary>
    [Fact]
    public void Limits_cannot_be_exceeded()
    {
        // The limits are read from the first VIP level, so this hero must not get any VIP points.
        // The large sums of gold and gems keep lack of money from being the reason for a refusal.
        var (player, vip) = (Veteran("Ayla", level: 20, gold: 100_000_000, dia: 1_000_000), Data.vipLevels[0]);
        // Makes room in the inventory for the many items and gears that follow.
        player.Ask<InventorySlotExtendResponseBody>(new InventorySlotExtendCommandBody { extendSlotCount = 50 });
        player.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Beacon" });
        // These stocks have to outlast the limits. The guild hunting donation, for example, is
        // allowed once but gets two items, so the second attempt fails because of the limit and
        // not for want of an item.
        Give(
            player,
            (Data.gameConfig.mainGearRefinementItemId, 99),
            (Data.gameConfig.mountGearRefinementItemId, 99),
            (Data.gameConfig.wingEnchantItemId, 300),
            (Ids.Item.SmallExpPotion, 50),
            (Ids.Item.ExpScroll, 9),
            (Ids.Item.MistScroll, 9)
        );
        var blade = Game.Run(() => Game.The<MainGears>().Give(HeroOf(player), 1104, owned: true, 0).Gear.id);
        var saddle = Game.Run(() => Game.The<MountGears>().Give(HeroOf(player), 101, owned: true, 0).Gear.id);
        Give(
            player,
            (Data.gameConfig.creatureVariationRequiredItemId, 99),
            (Data.gameConfig.guildHuntingDonationItemId, 2),
            (Ids.Item.WhetstoneShard, 99),
            (Ids.Item.Whetstone, 99),
            (Ids.Item.BountyNotice, 99)
        );
        // Slot numbers in the following table are worked out once, while it is being built, and so
        // is the creature that Hatch provides. The stacks must therefore stay in their slots and
        // not run out until their rows have been tried.
        Change(player, hero => hero.Sheet.SoulPowder = 100_000);
        (CommandBody Command, int Times, int Code)[] limits =
        [
            (new GuildDonateCommandBody { entryId = 1 }, vip.guildDonationMaxCount, 102),
            (new NationDonateCommandBody { entryId = 1 }, vip.nationDonationmaxCount, 101),
            (new StaminaBuyCommandBody(), vip.staminaBuyMaxCount, 101),
            (new ItemLuckyShopFreePickCommandBody(), 1, 102),
            (new ItemLuckyShop1TimePickCommandBody(), vip.luckyShopPickMaxCount, 102),
            (new CreatureCardLuckyShop5TimePickCommandBody(), vip.luckyShopPickMaxCount, 102),
            (new MainGearRefineCommandBody { heroMainGearId = blade, isSingleRefinement = true }, vip.mainGearRefinementMaxCount, 103),
            (new MountGearRefineCommandBody { heroMountGearId = saddle, optionAttrIndex = 1 }, vip.mountGearRefinementMaxCount, 101),
            (new MainGearEnchantCommandBody { heroMainGearId = blade }, vip.mainGearEnchantMaxCount, 103),
            (new CreatureVaryCommandBody { instanceId = Hatch(player) }, vip.creatureVariationMaxCount, 102),
            (new GuildHuntingDonateCommandBody(), 1, 102),
            (new GuildHuntingDonationRewardReceiveCommandBody(), 1, 103),
            (new ProofOfValorRefreshCommandBody(), Data.proofOfValor.dailyFreeRefreshCount + Data.proofOfValor.dailyPaidRefreshCount, 101),
            // Alone, a part gets as far as the third level of the wings.
            (new WingEnchantCommandBody { wingPartId = Data.wingParts[0].partId }, Data.wingStepLevels[2].accEnchantLimitCount, 101),
            (
                new ExpPotionUseCommandBody { slotIndex = SlotOf(player, Ids.Item.SmallExpPotion), useCount = 1 },
                vip.expPotionUseMaxCount,
                102
            ),
            (new ExpScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.ExpScroll) }, vip.expScrollUseMaxCount, 102),
            (new DistortionScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.MistScroll) }, vip.distortionScrollUseMaxCount, 102),
            (new DiaShopProductBuyCommandBody { productId = 2, count = 1 }, Data.diaShopProducts[1].buyLimitCount, 104),
            (
                new DiaShopProductBuyCommandBody { productId = 111, count = 1 },
                Data.diaShopProducts.Single(product => product.productId == 111).buyLimitCount,
                105
            ),
            (new CreatureCardShopPaidRefreshCommandBody(), vip.creatureCardShopPaidRefreshMaxCount, 101),
            (new CreatureCardShopFixedProductBuyCommandBody { productId = 1 }, 1, 101),
            (new DailyAccessTimeRewardReceiveCommandBody { entryId = 1 }, 1, 101),
            (new AttendRewardReceiveCommandBody { attendDay = 1 }, 1, Refusal.NotAllowed),
            (new LevelUpRewardReceiveCommandBody { entryId = 1 }, 1, Refusal.NotAllowed),
            (new OpenGiftReceiveCommandBody { day = 1 }, 1, 101),
            (new GuildDailyRewardReceiveCommandBody(), 1, 102),
        ];
        // The hero has to be present for this long before the first access reward can be
        // collected, so the time passes before the rows are tried.
        Clock.Pass(Data.accessRewardEntries[0].accessTime);
        // Commands are counted, not what they yield: a pick of five cards uses up one of the
        // allowed picks. The free pick is refused with 102 after a single use because of its
        // waiting time; its daily limit has a different code and is tried in the test of daily
        // work.
        foreach (var (command, most, code) in limits)
        {
            var (times, answer) = (0, 0);
            // Allows one success more than the limit and then stops, so a command without any
            // limit fails the test instead of running forever. With a limit of 1, the second call
            // should be refused, leaving times at 1 and the refusal in answer. If it succeeds,
            // times becomes 2 and the comparison fails.
            while (times <= most && (answer = player.CodeOf(command)) == 0)
                times++;
            Assert.Equal((command.GetType().Name, most, code), (command.GetType().Name, times, answer));
        }

        // Abandoned work counts towards the limit, too.
        StandBeside(player, Data.guildHuntingQuest.questNpcId);
        (CommandBody Begin, CommandBody GiveUp, int Times)[] work =
        [
            (
                new BountyHunterQuestScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.BountyNotice) },
                new BountyHunterQuestAbandonCommandBody(),
                Data.gameConfig.bountyHunterQuestMaxCount
            ),
            (new GuildHuntingQuestAcceptCommandBody(), new GuildHuntingQuestAbandonCommandBody(), Data.guildHuntingQuest.limitCount),
        ];
        // Giving up after each start clears the way for the next one, so that the final refusal
        // comes from the number of starts and not from work still in progress.
        foreach (var (begin, giveUp, most) in work)
        {
            for (var i = 0; i < most; i++)
            {
                Do(player, begin);
                Do(player, giveUp);
            }
            Assert.Equal((begin.GetType().Name, 102), (begin.GetType().Name, player.CodeOf(begin)));
        }
    }

    /// <summary>Daily work and favours: available up to a limit, then no more, and again after midnight.</summary>
    [Fact]
    public void Daily_work_is_limited_and_available_again_after_midnight()
    {
        // These 43,180 seconds and the 40 at the end of the first round make 12 hours and 20
        // seconds. With a clock that starts at noon, the first round takes place 20 seconds before
        // midnight and the second 20 seconds after it. Nothing in between may let more time pass.
        Clock.Pass(12 * 3600 - 20);
        (Data.gameConfig.guildDailyApplicationMaxCount, Data.gameConfig.guildDailyBanishmentMaxCount) = (1, 1);
        var (player, newcomer, order) = (Veteran("Ayla"), Veteran("Bo"), Data.supplySupportQuestOrders[0]);
        // Each day one friend is banished and the next in line is needed for the refused attempt.
        // Cai goes on the first day while Dee may stay, then Dee goes and Eve may stay, so at
        // least three friends are needed.
        var friends = new Queue<Player>(new[] { "Cai", "Dee", "Eve", "Finn" }.Select(name => Veteran(name)));
        player.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Beacon" });
        var guild = newcomer.Ask<GuildListResponseBody>(new GuildListCommandBody()).guilds.Single().id;
        foreach (var friend in friends)
        {
            player.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = friend.HeroId });
            friend.Ask<GuildInvitationAcceptResponseBody>(
                new GuildInvitationAcceptCommandBody
                {
                    invitationId = friend.Heard<SEBGuildInvitationArrivedEventBody>().Last().invitation.id,
                }
            );
        }
        Give(player, (Ids.Item.Bait, 20), (order.orderItemId, 9), (Ids.Item.MountFeed, 20));
        // Enters the island only when the hero isn't there yet, because this runs twice per round
        // and the way in starts on a continent. On the second day the hero has to enter again,
        // since StandBeside has meanwhile put the hero back on a continent.
        void OnIsland(int islander)
        {
            if (!Game.The<GuildTerritory>().IsInside(Game.People.Hero(player.HeroId)!))
            {
                Do(player, new ContinentExitForGuildTerritoryEnterCommandBody());
                Do(player, new GuildTerritoryEnterCommandBody());
            }
            var npc = Data.guildTerritoryNpcs.Single(npc => npc.npcId == islander);
            Change(player, hero => hero.Position = new(npc.xPosition, npc.yPosition, npc.zPosition));
        }
        // The player's side of the newcomer's row: turning down what is pending lets the newcomer
        // apply again, so that only the number of applications per day can stand in the way.
        void Refuse()
        {
            foreach (var paper in player.Ask<GuildApplicationListResponseBody>(new GuildApplicationListCommandBody()).applications)
                Do(player, new GuildApplicationRefuseCommandBody { applicationId = paper.id });
        }
        // Clears work in progress by changing the hero directly, without completing it. What has
        // been counted for the day stays, and that count is what the test is after.
        void End(Action<Hero> how) => Change(player, how);

        (Player Who, Action Go, Func<CommandBody> Begin, Action End, int Most, int Code)[] day =
        [
            (
                player,
                () => StandBeside(player, Data.creatureFarmQuest.startNpcId),
                () => new CreatureFarmQuestAcceptCommandBody(),
                () => End(hero => hero.State<CreatureFarm.Shift>().Id = default),
                Data.creatureFarmQuest.limitCount,
                102
            ),
            (
                player,
                () => { },
                () => new FishingBaitUseCommandBody { slotIndex = SlotOf(player, Ids.Item.Bait) },
                () => End(hero => hero.State<Fishing.Basket>().BaitItemId = 0),
                Data.fishingQuest.limitCount,
                102
            ),
            (
                player,
                () => StandBeside(player, Data.supplySupportQuest.startNpcId),
                () => new SupplySupportQuestAcceptCommandBody { orderId = order.orderId },
                () =>
                    End(hero =>
            {
                // The run and its cart are both removed, so that neither is in the way when the
                // next order is accepted.
                hero.State<SupplySupports.Run>().Until = default;
                Game.The<Carts>().TakeBack(hero);
            }), Data.supplySupportQuest.limitCount, 101),
            (
                player,
                () => { },
                () => new GuildMemberBanishCommandBody { targetMemberId = friends.Peek().HeroId },
                () => friends.Dequeue(),
                1,
                104
            ),
            (newcomer, () => { }, () => new GuildApplyCommandBody { guildId = guild }, Refuse, 1, 106),
            (
                player,
                () => { },
                () => new ItemLuckyShopFreePickCommandBody(),
                () => End(hero => hero.State<LuckyShops.Fortune>().Items.FreeAgain = default),
                Data.itemLuckyShop.freePickCount,
                101
            ),
            (
                player,
                () => OnIsland(Data.guildFoodWarehouse.guildTerritoryNpcId),
                () => new GuildFoodWarehouseStockCommandBody { itemId = Ids.Item.MountFeed },
                () => { },
                Data.guildFoodWarehouse.limitCount,
                101
            ),
        ];
        // The first round reaches every limit, and the second repeats the same rows after
        // midnight. If a count weren't reset, the first command of its row would already be
        // refused.
        for (var days = 0; days < 2; days++)
        {
            foreach (var (who, go, begin, end, most, code) in day)
            {
                go();
                for (var i = 0; i < most; i++)
                {
                    // The command is built anew each time, because the slot of an item or the
                    // friend at the head of the queue can change between two calls.
                    Do(who, begin());
                    end();
                }
                // A refused command must leave the hero as it was. The second call of go lies
                // between the two snapshots, so it must not change anything that Everything
                // reports; by then the hero is already in the right place.
                var before = Everything(who);
                go();
                // Here begin is called three times but only one command is sent, so building a
                // command must have no effect of its own. That is why the banishment only peeks at
                // the queue and leaves removal to its last step.
                Assert.Equal((begin().GetType().Name, code), (begin().GetType().Name, who.CodeOf(begin())));
                Assert.Equal(before, Everything(who));
            }
            Pass(40);
        }
    }

    /// <summary>The first item of a type.</summary>
    int KindOf(int itemType) => Data.items.First(item => item.itemType == itemType).itemId;

    /// <summary>
    /// Gives the hero an egg, uses it right away and returns the id of the creature that comes out,
    /// for commands that need a creature of the hero's own.
    /// </summary>
    Guid Hatch(Player player)
    {
        Give(player, (KindOf(Egg), 1));
        return player
            .Ask<CreatureEggUseResponseBody>(new CreatureEggUseCommandBody { slotIndex = SlotOf(player, KindOf(Egg)), useCount = 1 })
            .addedHeroCreatures[0]
            .instanceId;
    }

    /// <summary>Work that is accepted and turned in right away earns nothing.</summary>
    [Fact]
    public void Work_is_only_paid_when_it_is_done()
    {
        var player = Veteran("Ayla");
        // Guild hunting further down is work for members of a guild, so the player founds one
        // first.
        Do(player, new GuildCreateCommandBody { guildName = "Beacon" });
        Change(player, hero => hero.Sheet.VipPoint = 100_000);
        player.EnterWorld(); // ordeals start with a login
        // Accepts work beside the NPC who offers it and returns the whole answer, because some
        // work can only be turned in with the instance id that the server has given it.
        T Take<T>(int npcId, CommandBody accept) where T : ResponseBody
        {
            StandBeside(player, npcId);
            return player.Ask<T>(accept);
        }
        var trial = Take<JobChangeQuestAcceptResponseBody>(
            Data.jobChangeQuests[0].questNpcId,
            new JobChangeQuestAcceptCommandBody { questNo = 1 }
        ).quest.instanceId;
        var farm = Take<CreatureFarmQuestAcceptResponseBody>(
            Data.creatureFarmQuest.startNpcId,
            new CreatureFarmQuestAcceptCommandBody()
        ).heroCreatureFarmQuest.instanceId;
        Take<TrueHeroQuestAcceptResponseBody>(Data.trueHeroQuest.questNpcId, new TrueHeroQuestAcceptCommandBody());
        Take<SecretLetterQuestAcceptResponseBody>(Data.secretLetterQuest.questNpcId, new SecretLetterQuestAcceptCommandBody());
        Take<MysteryBoxQuestAcceptResponseBody>(Data.mysteryBoxQuest.questNpcId, new MysteryBoxQuestAcceptCommandBody());
        Take<DimensionRaidQuestAcceptResponseBody>(Data.dimensionRaidQuest.questNpcId, new DimensionRaidQuestAcceptCommandBody());
        Take<GuildHuntingQuestAcceptResponseBody>(Data.guildHuntingQuest.questNpcId, new GuildHuntingQuestAcceptCommandBody());
        (int NpcId, CommandBody Command, int Code)[] early =
        [
            (Data.jobChangeQuests[0].questNpcId, new JobChangeQuestCompleteCommandBody { instanceId = trial }, 102),
            (Data.creatureFarmQuest.completionNpcId, new CreatureFarmQuestCompleteCommandBody { instanceId = farm }, 102),
            (Data.trueHeroQuest.questNpcId, new TrueHeroQuestCompleteCommandBody(), 102),
            (Data.guildHuntingQuest.questNpcId, new GuildHuntingQuestCompleteCommandBody(), 101),
            (Data.secretLetterQuest.questNpcId, new SecretLetterQuestCompleteCommandBody(), Refusal.NotAllowed),
            (Data.mysteryBoxQuest.questNpcId, new MysteryBoxQuestCompleteCommandBody(), Refusal.NotAllowed),
            (Data.dimensionRaidQuest.questNpcId, new DimensionRaidQuestCompleteCommandBody(), Refusal.NotAllowed),
            (Data.npcs[0].npcId, new OrdealQuestSlotCompleteCommandBody { index = Data.ordealQuestMissions[0].slotIndex }, 102),
            (Data.npcs[0].npcId, new OrdealQuestCompleteCommandBody(), 102),
        ];
        foreach (var (npcId, command, code) in early)
        {
            // Work may be turned in to a different NPC than the one who gave it, as on the
            // creature farm. The hero goes there first, so that distance isn't the reason for the
            // refusal.
            StandBeside(player, npcId);
            Assert.Equal((command.GetType().Name, code), (command.GetType().Name, player.CodeOf(command)));
        }
    }

    /// <summary>
    /// Puts the hero beside a continent's NPC without any travel. Place and position are set
    /// together, because coordinates only make sense within a place, and the place is the continent
    /// as it exists for the hero's own nation. This also takes a hero off the guild's island.
    /// Single throws if the NPC id is unknown.
    /// </summary>
    void StandBeside(Player player, int npcId) => Change(player, hero =>
    {
        var npc = Data.npcs.Single(npc => npc.npcId == npcId);
        (hero.Place, hero.Position) = (
            Game.The<Continents>().PlaceOf(npc.continentId, hero.Sheet.NationId),
            new(npc.xPosition, npc.yPosition, npc.zPosition)
        );
    });
}
