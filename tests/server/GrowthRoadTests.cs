/*
 * Takes veteran heroes through gear, accessories, mounts, wings, ranks, constellations, artifacts
 * and skills by sending the commands of a client, and compares the answers with the bag and the
 * hero's state. Give and Change put a hero into the needed situation. Ask is for commands whose
 * code is known beforehand, 0 unless another is given, and CodeOf and Try are for looking at the
 * code itself. Steps that succeed by chance are repeated until the wanted result comes. Some tests
 * restart the game or log in again to see what was kept.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>All the ways in which a hero grows, used as a player would.</summary>
public sealed class GrowthRoadTests : BraveWorld
{
    [Fact]
    public void Gear_can_be_enchanted_refined_transferred_and_dismantled()
    {
        var player = Veteran("Ayla", level: 16);
        // The amounts matter, because the checks below count what is left: 60 shards at one for
        // each try, and 10 salts and 3 seals at one of each for each of the three refinements.
        Give(player, (Ids.Item.WeaponBox, 2), (Ids.Item.WhetstoneShard, 60), (Ids.Item.RefiningSalt, 10), (Ids.Item.RefiningSeal, 3));
        player.Ask<MainGearBoxUseResponseBody>(
            new MainGearBoxUseCommandBody { slotIndex = SlotOf(player, Ids.Item.WeaponBox), useCount = 2 }
        );
        // Both boxes are opened by one command and have to be reported in a single event.
        var gears = Assert.Single(player.Heard<SEBDropObjectLootedEventBody>()).heroMainGears;
        Assert.All(gears, gear => Assert.NotEmpty(gear.optionAttrs));
        // Taken before the gear is put on, so the later comparison covers the wearing and the
        // enchanting together.
        var before = player.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = player.HeroId }).battlePower;
        player.Ask<MainGearEquipResponseBody>(new MainGearEquipCommandBody { heroMainGearId = gears[0].id });

        var level = 0;
        // Enchanting can fail, so the number of tries is open. Each try costs a shard and counts
        // for the day whether it works or not, and at these low levels a failure leaves the level
        // as it was.
        for (var tries = 1; level < 4; tries++)
        {
            var enchant = player.Ask<MainGearEnchantResponseBody>(new MainGearEnchantCommandBody { heroMainGearId = gears[0].id });
            Assert.Equal(
                (enchant.isSuccess ? level + 1 : level, tries, 60 - tries),
                (enchant.enchantLevel, enchant.enchantDailyCount, CountOf(player, Ids.Item.WhetstoneShard))
            );
            level = enchant.enchantLevel;
        }
        Assert.True(player.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = player.HeroId }).battlePower > before);

        // The property at index 1 is protected, so it has to come back unchanged in each of the
        // three proposals, while the others may differ.
        var kept = gears[0].optionAttrs[1];
        var refined = player.Ask<MainGearRefineResponseBody>(
            new MainGearRefineCommandBody { heroMainGearId = gears[0].id, protectedIndices = [1] }
        );
        Assert.Equal(
            (3, 7, 0),
            (refined.refinements.Length, CountOf(player, Ids.Item.RefiningSalt), CountOf(player, Ids.Item.RefiningSeal))
        );
        Assert.All(refined.refinements, turn =>
            Assert.Equal((kept.attrId, kept.attrValueId), (turn.attrs[1].attrId, turn.attrs[1].attrValueId))
        );
        // Turns count from 1, so turn 2 is the proposal at index 1.
        var applied = player.Ask<MainGearRefinementApplyResponseBody>(
            new MainGearRefinementApplyCommandBody { heroMainGearId = gears[0].id, turn = 2 }
        );
        Assert.Equal(refined.refinements[1].attrs.Select(attr => attr.attrValueId), applied.optionAttrs.Select(attr => attr.attrValueId));

        // Only gear of the same kind can swap its properties.
        var other = Game.Run(() => Game.The<MainGears>().Give(HeroOf(player), gears[0].mainGearId, owned: false, 0).Gear.id);
        var moved = player.Ask<MainGearTransitResponseBody>(
            new MainGearTransitCommandBody
            {
                targetHeroMainGearId = other,
                materialHeroMainGearId = gears[0].id,
                isEnchantLevelTransit = true,
            }
        );
        // The level moves over instead of being copied: the target has it and the material is back
        // at 0.
        Assert.Equal((level, 0), (moved.targetEnchantLevel, moved.materialEnchantLevel));
        var shards = CountOf(player, Ids.Item.WhetstoneShard);
        player.Ask<MainGearDisassembleResponseBody>(new MainGearDisassembleCommandBody { targetHeroMainGearIds = [other] });
        Assert.True(CountOf(player, Ids.Item.WhetstoneShard) > shards);
        // The dismantled piece no longer exists, so a command that names it has to be refused.
        Assert.NotEqual(0, player.CodeOf<MainGearEnchantResponseBody>(new MainGearEnchantCommandBody { heroMainGearId = other }));
    }

    [Fact]
    public void Gear_that_does_not_fit_into_the_login_follows_a_moment_later()
    {
        var player = Veteran("Ayla");
        (Data.gameConfig.mainGearOptionAttrMinCount, Data.gameConfig.mainGearOptionAttrMaxCount) = (50, 50);
        var blade = Data.mainGears[0].mainGearId;
        // Each piece has fifty properties here, which makes sixty pieces too much for one login
        // answer.
        for (var i = 0; i < 60; i++)
            Change(player, hero => Game.The<MainGears>().Give(hero, blade, owned: true, 0));
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        // Drops the news that giving the gear caused, so that what is heard next comes from
        // entering the world.
        player.Heard<SEBDropObjectLootedEventBody>();
        player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        var rest = player.Heard<SEBDropObjectLootedEventBody>();
        // The ids that came with the login are taken out first. A result of 60 therefore means
        // that each piece came later and none came twice in place of another.
        Assert.Equal(
            60,
            rest.SelectMany(news => news.heroMainGears).Select(gear => gear.id).Except(login.mainGears.Select(gear => gear.id)).Count()
        );
        // The bag slots travel with the gear, 60 in all, but nothing is listed as loot, since the
        // hero found nothing new.
        Assert.Equal((60, 0), (rest.Sum(news => news.changedInventorySlots.Length), rest.Sum(news => news.lootedDropObjects.Length)));
        // A slot in the login must not point to gear that the client doesn't know yet.
        Assert.DoesNotContain(login.placedInventorySlots, slot => slot.inventoryObject is PDMainGearInventoryObject);
    }

    [Fact]
    public void A_hero_with_any_amount_of_refined_gear_can_log_in()
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.RefiningSalt, 40));
        // The refinements are written straight into the gear, since making 200 times three of them
        // by command would need far more salt and days.
        var gears = Enumerable.Range(0, 200).Select(_ => Game.Run(() =>
        {
            var (gear, slot) = Game.The<MainGears>().Give(HeroOf(player), 1104, owned: true, 0);
            gear.refinements =
            [
                .. Enumerable
                    .Range(1, 3)
                    .Select(turn => new PDHeroMainGearRefinement
                    {
                        turn = turn,
                        attrs = [.. gear.optionAttrs.Select(attr => attr.CopyTo(new PDHeroMainGearRefinementAttr()))],
                    }),
            ];
            // The slot is freed but the gear stays with the hero. Otherwise the bag would have to
            // hold 200 pieces.
            Bag.Empty(HeroOf(player), slot.index);
            return gear.id;
        })).ToArray();
        foreach (var gear in gears[..12])
        {
            // A new day for each piece keeps the daily count out of the way. Twelve commands at
            // three salts each use 36 of the 40.
            Clock.Pass(24 * 3600);
            player.Ask<MainGearRefineResponseBody>(new MainGearRefineCommandBody { heroMainGearId = gear });
        }
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        // The login carries full refinements for ten pieces, the ones refined last. The first two
        // of the twelve have dropped out, as have the 188 that were never refined by command.
        Assert.Equal(gears[2..12], login.mainGears.Where(gear => gear.refinements.Length == 3).Select(gear => gear.id));
    }

    [Fact]
    public void A_hero_with_any_number_of_letters_can_log_in_and_gets_them_all()
    {
        var player = Veteran("Ayla");
        Change(player, hero =>
        {
            // So many letters don't fit into one login answer, so the rest has to follow as news
            // when the hero enters.
            for (var i = 0; i < 900; i++)
                Game.The<Mails>().Send(hero, "LETTER_TITLE_REST", "LETTER_TEXT_REST", [(Ids.Item.RefiningSalt, 1)]);
        });
        // Without this, the news from sending would be counted again as letters delivered after
        // the login.
        player.Heard<SEBNewMailEventBody>();
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        var mails = login.mails.Concat(player.Heard<SEBNewMailEventBody>().Select(news => news.mail)).ToArray();
        // Counting different ids shows that no letter is missing; the next check shows that none
        // was delivered twice.
        Assert.Equal(900, mails.Where(mail => mail.title == "LETTER_TITLE_REST").DistinctBy(mail => mail.id).Count());
        Assert.Equal(mails.Length, mails.DistinctBy(mail => mail.id).Count());
    }

    [Theory]
    [InlineData(EnElemental.Fire, EnAttr.EnchantFire, EnAttr.ProtectFire)]
    [InlineData(EnElemental.Electric, EnAttr.EnchantElectric, EnAttr.ProtectElectric)]
    [InlineData(EnElemental.Light, EnAttr.EnchantLight, EnAttr.ProtectLight)]
    [InlineData(EnElemental.Dark, EnAttr.EnchantDark, EnAttr.ProtectDark)]
    public void Server_and_client_agree_on_the_elements(EnElemental element, EnAttr attack, EnAttr resistance)
    {
        // The cast works only as long as both enums use the same numbers. The amounts 7 and 3
        // differ so that mixing up attack and resistance would show.
        var attrs = new Attrs();
        attrs.Add((Attr)attack, 7);
        attrs.Add((Attr)resistance, 3);
        Assert.Equal((7, 3), (attrs.AttackWith((int)element), attrs.ResistanceTo((int)element)));
    }

    [Fact]
    public void Rewards_that_do_not_fit_into_the_bag_are_mailed()
    {
        var player = Veteran("Ayla");
        Change(player, hero =>
        {
            hero.Sheet.RankNo = 1;
            // Adds whetstones one at a time until not even a started stack takes another, so the
            // reward finds no room.
            while (Bag.HasRoom(hero, Ids.Item.Whetstone, 1, owned: true))
                Bag.Give(hero, Ids.Item.Whetstone, 1, owned: true, 0);
        });
        player.Ask<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody());
        Assert.Equal("LETTER_TITLE_REST", Assert.Single(player.Heard<SEBNewMailEventBody>()).mail.title);
    }

    [Fact]
    public void Money_cannot_overflow()
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.HonourMedal, 1));
        // Any gain from here would pass the largest int. The command has to fail as a whole: the
        // points stay as they are and the medal, which is used up by the same command, is still
        // there.
        Change(player, hero => hero.Sheet.HonorPoint = int.MaxValue);
        player.Ask<HonorPointItemUseResponseBody>(
            new HonorPointItemUseCommandBody { slotIndex = SlotOf(player, Ids.Item.HonourMedal), useCount = 1 },
            Refusal.Fault
        );
        Assert.Equal((int.MaxValue, 1), (HeroOf(player).Sheet.HonorPoint, CountOf(player, Ids.Item.HonourMedal)));
    }

    [Fact]
    public void A_failed_enchantment_costs_a_level_unless_the_gear_is_oiled()
    {
        var player = Veteran("Ayla");
        Give(player, (Ids.Item.Whetstone, 100), (Ids.Item.MendingOil, 50));
        var gear = Game.Run(() => Game.The<MainGears>().Give(HeroOf(player), 1104, owned: true, 0).Gear.id);
        foreach (var isOiled in new[] { true, false })
        {
            Change(player, hero => Game.The<MainGears>().GearOf(hero, gear).enchantLevel = 14);
            MainGearEnchantResponseBody answer;
            do
            {
                // A success raises the level, so it goes back to 14 before each try. The loop ends
                // with the first failure, which leaves 14 with oil and 13 without.
                Change(player, hero => Game.The<MainGears>().GearOf(hero, gear).enchantLevel = 14);
                answer = player.Ask<MainGearEnchantResponseBody>(
                    new MainGearEnchantCommandBody { heroMainGearId = gear, usePenaltyPreventItem = isOiled }
                );
            }
            while (answer.isSuccess);
            Assert.Equal(isOiled ? 14 : 13, answer.enchantLevel);
        }
    }

    [Fact]
    public void An_accessory_grows_with_its_hero_and_carries_stones()
    {
        var player = Veteran("Ayla", level: 6);
        Give(
            player,
            (Ids.Item.PolishingCloth, 200),
            (Ids.Item.RefiningSalt, 100),
            (Ids.Item.GradeThread, 10),
            (Ids.Item.RubySoulstone, 5),
            (Ids.Item.FireRune, 1)
        );
        Change(player, hero => Game.The<SubGears>().Give(hero, 1, 0));
        player.Ask<SubGearEquipResponseBody>(new SubGearEquipCommandBody { subGearId = 1 });

        var (level, quality, maxHp) = (1, 0, 0);
        // Each round tries the smallest step first: raise the quality, else the level, else the
        // grade. The last one uses Ask, so if none of the three is possible the test fails instead
        // of looping forever.
        while (level < 6)
        {
            var gold = HeroOf(player).Sheet.Gold;
            if (player.Try<SubGearQualityUpResponseBody>(new SubGearQualityUpCommandBody { subGearId = 1 }) is (0, var better))
                (quality, maxHp) = (better.subGearQuality, better.maxHp);
            else if (
                player.Try<SubGearLevelUpTotallyResponseBody>(new SubGearLevelUpTotallyCommandBody { subGearId = 1 }) is (0, var higher)
            )
                (level, quality, maxHp) = (higher.subGearLevel, higher.subGearQuality, Math.Max(maxHp, higher.maxHp));
            else
                (level, quality) = (
                    player.Ask<SubGearGradeUpResponseBody>(new SubGearGradeUpCommandBody { subGearId = 1 }).subGearLevel,
                    0
                );
            // Growing may cost gold or be free, but must never earn any.
            Assert.True(HeroOf(player).Sheet.Gold <= gold);
        }
        // Accessory and hero are both at level 6, and the accessory may not outgrow its wearer.
        Assert.Equal(103, player.CodeOf<SubGearLevelUpResponseBody>(new SubGearLevelUpCommandBody { subGearId = 1 }));

        // The ruby is refused by socket 1 and accepted by socket 0 just below, so the refusal is
        // about the socket and not the stone.
        Assert.Equal(
            101,
            player.CodeOf<SoulstoneSocketMountResponseBody>(
                new SoulstoneSocketMountCommandBody
                {
                    subGearId = 1,
                    socketIndex = 1,
                    itemId = Ids.Item.RubySoulstone,
                }
            )
        );
        var worn = player
            .Ask<SoulstoneSocketMountResponseBody>(
                new SoulstoneSocketMountCommandBody
                {
                    subGearId = 1,
                    socketIndex = 0,
                    itemId = Ids.Item.RubySoulstone,
                }
            )
            .maxHp;
        var grown = player.Ask<MountedSoulstoneComposeResponseBody>(
            new MountedSoulstoneComposeCommandBody { subGearId = 1, slotIndex = 0 }
        );
        // Of five rubies one is mounted and composing takes two more, so 2 are left. The bigger
        // stone must also give more health than the first one did.
        Assert.Equal((2, true), (CountOf(player, Ids.Item.RubySoulstone), grown.maxHp > worn));
        player.Ask<RuneSocketMountResponseBody>(
            new RuneSocketMountCommandBody
            {
                subGearId = 1,
                socketIndex = 0,
                itemId = Ids.Item.FireRune,
            }
        );

        Change(player, hero => SubGears.GearOf(hero, 1).quality = 2); // in old saved games, every level had several qualities
        var again = AfterRestart(player);
        // The restart turns the old quality of 2 into 0 without lowering the hero's health.
        Assert.Equal(
            (0, grown.maxHp),
            Game.Run(() => (SubGears.GearOf(HeroOf(again), 1).quality, Game.The<Growth>().MaxHpOf(HeroOf(again))))
        );
        Change(again, hero => SubGears.GearOf(hero, 1).quality = 2); // others can look at a hero who hasn't come back since
        var shown = again.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = again.HeroId }).equippedHeroSubGears;
        Assert.Equal(0, Assert.Single(shown).quality);
        again.Ask<SoulstoneSocketUnmountResponseBody>(new SoulstoneSocketUnmountCommandBody { subGearId = 1, socketIndex = 0 });
        again.Ask<RuneSocketUnmountResponseBody>(new RuneSocketUnmountCommandBody { subGearId = 1, socketIndex = 0 });
        // The composed stone comes back as the next higher item, not as the ruby that was first
        // put in.
        Assert.Equal((1, 1), (CountOf(again, Ids.Item.RubySoulstone + 1), CountOf(again, Ids.Item.FireRune)));

        // Hero and accessory both go to the highest level there is, so the level of the hero can't
        // be the reason for this refusal, which has a code of its own.
        Change(again, hero => hero.Sheet.Level = SubGears.GearOf(hero, 1).level = Data.jobLevelMasters[^1].level);
        Assert.Equal(102, again.CodeOf<SubGearGradeUpResponseBody>(new SubGearGradeUpCommandBody { subGearId = 1 })); // it is complete
    }

    [Fact]
    public void A_mount_can_be_fed_awakened_treated_and_equipped()
    {
        var player = Veteran("Ayla");
        Give(
            player,
            (Ids.Item.MountFeed, 20),
            (Ids.Item.MountHeart, 12),
            (Ids.Item.CloverMash, 2),
            (Ids.Item.StagWhistle, 1),
            (Ids.Item.SaddleStrap, 30),
            (Ids.Item.Horseshoe, 20),
            (Ids.Item.PolishingCloth, 30),
            (Ids.Item.WhetstoneShard, 20)
        );
        var stag = player
            .Ask<MountItemUseResponseBody>(new MountItemUseCommandBody { slotIndex = SlotOf(player, Ids.Item.StagWhistle) })
            .addedMount.mountId;
        player.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = stag });
        // ToArray is needed to send all twenty commands. Select is lazy, and asking for the last
        // element directly could run just the last one.
        var fed = Enumerable
            .Range(0, 20)
            .Select(_ => player.Ask<MountLevelUpResponseBody>(new MountLevelUpCommandBody { mountId = stag }))
            .ToArray()[^1];
        Assert.Equal((3, 25), (fed.mountLevel, fed.mountSatiety));
        var woken = Enumerable
            .Range(0, 12)
            .Select(_ => player.Ask<MountAwakeningLevelUpResponseBody>(new MountAwakeningLevelUpCommandBody { mountId = stag }))
            .ToArray()[^1];
        Assert.Equal((1, 20), (woken.awakningLevel, woken.awakningExp));
        Assert.Equal(1, player.Ask<MountAttrPotionUseResponseBody>(new MountAttrPotionUseCommandBody { mountId = stag }).potionAttrCount);

        player.Ask<MountGearPickBoxMakeTotallyResponseBody>(
            new MountGearPickBoxMakeTotallyCommandBody { mountGearPickBoxItemId = Ids.Item.TackBox }
        );
        // Six boxes use up the 30 straps, five for each, and that is where making them in one go
        // has to stop.
        Assert.Equal((6, 0), (CountOf(player, Ids.Item.TackBox), CountOf(player, Ids.Item.SaddleStrap)));
        var tack = player
            .Ask<PickBoxUseResponseBody>(new PickBoxUseCommandBody { slotIndex = SlotOf(player, Ids.Item.TackBox), useCount = 6 })
            .addedHeroMountGears;
        Assert.Equal(6, tack.Length);
        // The place was empty, so nothing went back to the bag, and -1 says so.
        Assert.Equal(
            -1,
            player.Ask<MountGearEquipResponseBody>(new MountGearEquipCommandBody { heroMountGearId = tack[0].id }).changedInventorySlotIndex
        );
        var refined = player.Ask<MountGearRefineResponseBody>(
            new MountGearRefineCommandBody { heroMountGearId = tack[0].id, optionAttrIndex = 2 }
        );
        Assert.Equal((1, 2), (refined.mountGearRefinementDailyCount, refined.changedHeroMountGearOptionAttr.index));
        // Ids that agree after division by 100 belong to the same place on the mount. The boxes
        // give random pieces, so there may be no second one; if there is, it pushes the first into
        // a bag slot, whose index can't be negative.
        var twin = tack.Skip(1).FirstOrDefault(gear => gear.mountGearId / 100 == tack[0].mountGearId / 100);
        if (twin != null)
            Assert.True(
                player
                    .Ask<MountGearEquipResponseBody>(new MountGearEquipCommandBody { heroMountGearId = twin.id })
                    .changedInventorySlotIndex >= 0
            );
    }

    [Fact]
    public void Wings_come_with_the_level_and_grow_part_by_part()
    {
        var player = Veteran("Ayla", level: 15);
        // Enough experience to carry the hero from level 15 past the one that brings the first
        // wing, which has to be announced exactly once.
        Change(player, hero => Game.The<Growth>().GainInBattle(hero, 1_000_000));
        var wing = Assert.Single(player.Heard<SEBWingAcquisitionEventBody>()).wing.wingId;
        player.Ask<WingEquipResponseBody>(new WingEquipCommandBody { wingId = wing });
        Give(player, (Ids.Item.FeatherDust, 300), (Ids.Item.BrightMemory, 50));

        var (parts, last) = (Data.wingParts, new WingEnchantTotallyResponseBody());
        // Enchants the parts in turn, because a step isn't finished by one part alone. It ends
        // with the answer that reports step 2, and that same answer brings the second wing.
        for (var turn = 0; last.wingStep < 2; turn++)
            last = player.Ask<WingEnchantTotallyResponseBody>(
                new WingEnchantTotallyCommandBody { wingPartId = parts[turn % parts.Length].partId }
            );
        Assert.Equal(2, last.addedWing.wingId);

        var memory = player.Ask<WingMemoryPieceInstallResponseBody>(
            new WingMemoryPieceInstallCommandBody { wingId = 2, wingMemoryPieceType = 2 }
        );
        // One piece of the 50 is used, and one slot has changed.
        Assert.Equal((49, 40), (CountOf(player, Ids.Item.BrightMemory), Assert.Single(memory.changedWingMemoryPieceSlots).accAttrValue));
        Assert.Equal([1, 2], player.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = player.HeroId }).wings);
    }

    /// <summary>The news comes after the quest's answer, and would undo it.</summary>
    [Fact]
    public void A_wounded_hero_hears_with_his_first_artifact_that_the_new_level_has_healed_him()
    {
        // One level below the one that opens the artifact, so a single level up is enough.
        var player = Veteran("Ayla", Data.gameConfig.artifactRequiredConditionValue - 1);
        var quest = Game.Data.MainQuest(Data.mainQuestRewards.First(reward => reward.mountId > 0).mainQuestNo)!;
        var npc = Game.Data.Npc(quest.completionNpcId)!;
        // Puts the hero right before the end of the quest: goal reached, standing by the person
        // who completes it, one point short of the next level and with 1 health. The reward then
        // raises the level within the same command.
        Change(player, hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().Progress) = (quest.mainQuestNo, quest.targetCount);
            (hero.Sheet.Exp, hero.Sheet.Hp) = (Game.Data.Level(hero.Sheet.Level)!.nextLevelUpExp - 1, 1);
            hero.Position = new(npc.xPosition, npc.yPosition, npc.zPosition);
            Game.The<Wings>().LevelUp(hero); // he has had them for a while
        });
        var answer = player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = quest.mainQuestNo });
        var news = Assert.Single(player.Heard<SEBArtifactOpenedEventBody>());
        // The client applies the news last, so it must repeat the answer's values. Had it been
        // written before the healing, it would bring back the 1 health.
        Assert.Equal((answer.maxHp, answer.maxHp, answer.hp), (news.maxHP, news.hp, news.hp));
    }

    [Fact]
    public void Rank_constellations_and_artifact_open_automatically_and_survive_a_restart()
    {
        var player = Veteran("Ayla", level: 19);
        Change(player, hero => (hero.Sheet.ExploitPoint, hero.State<MainQuests.Story>().No) = (300, 12));
        Everything(player);
        player.Ask<RankAcquireResponseBody>(new RankAcquireCommandBody { targetRankNo = 2 });
        player.Ask<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody());
        // The reward of a rank can be had once.
        Assert.Equal(101, player.CodeOf<RankRewardReceiveResponseBody>(new RankRewardReceiveCommandBody()));

        Change(player, hero => Game.The<Growth>().GainInBattle(hero, 10_000_000));
        Assert.Equal(
            (1, 1),
            player.Heard<SEBArtifactOpenedEventBody>().Select(news => (news.artifactNo, news.equippedArtifactNo)).Single()
        );
        Assert.NotEmpty(player.Heard<SEBConstellationOpenedEventBody>());
        // One more than may be used: 21 are refused as a whole, and the 20 after that are
        // accepted.
        Give(player, (ConstellationFacts.Essence, 21));
        Assert.Equal(
            101,
            player.CodeOf<StarEssenseItemUseResponseBody>(
                new StarEssenseItemUseCommandBody { slotIndex = SlotOf(player, ConstellationFacts.Essence), useCount = 21 }
            )
        );
        player.Ask<StarEssenseItemUseResponseBody>(
            new StarEssenseItemUseCommandBody { slotIndex = SlotOf(player, ConstellationFacts.Essence), useCount = 20 }
        );
        // Activating an entry can fail by chance, which is a normal answer with success set to
        // false. The body of the loop is empty because the command itself is the step.
        while (
            !player
                .Ask<ConstellationEntryActivateResponseBody>(
                    new ConstellationEntryActivateCommandBody
                    {
                        constellationId = 1,
                        step = 1,
                        cycle = 1,
                        entryNo = 1,
                    }
                )
                .success
        ) { }
        // One active entry doesn't complete step 1, so step 2 stays closed.
        Assert.Equal(
            101,
            player.CodeOf<ConstellationStepOpenResponseBody>(new ConstellationStepOpenCommandBody { constellationId = 1, step = 2 })
        );
        var gear = Game.Run(() => Game.The<MainGears>().Give(HeroOf(player), 1104, owned: true, 0).Gear.id);
        player.Ask<MainGearEquipResponseBody>(new MainGearEquipCommandBody { heroMainGearId = gear });
        // It is equipped.
        Assert.NotEqual(0, player.CodeOf<ArtifactLevelUpResponseBody>(new ArtifactLevelUpCommandBody { mainGears = [gear] }));
        // Feeding destroys the gear, so it has to be taken off first. The same command that was
        // refused above then works.
        player.Ask<MainGearUnequipResponseBody>(new MainGearUnequipCommandBody { heroMainGearId = gear });
        var fed = player.Ask<ArtifactLevelUpResponseBody>(new ArtifactLevelUpCommandBody { mainGears = [gear] });
        Assert.True(fed.artifactLevel > 1);

        // Battle power is worked out from gear, rank, constellations and the like, so an equal
        // number after the restart shows that none of its sources was lost.
        var power = Game.Run(() => Game.The<Growth>().BattlePowerOf(HeroOf(player)));
        var again = AfterRestart(player);
        Assert.Equal(power, Game.Run(() => Game.The<Growth>().BattlePowerOf(HeroOf(again))));
        var login = again.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = again.HeroId });
        // Entry 1 has been activated, so the login names entry 2 as the one to do next.
        Assert.Equal((2, fed.artifactLevel, 2), (login.rankNo, login.artifactLevel, login.constellations[0].steps[0].entryNo));
    }

    /// <summary>Otherwise its buyer would soon have the reward for a battle power that he has never had.</summary>
    [Fact]
    public void A_blessing_bought_in_a_dungeon_helps_in_fights_but_adds_no_battle_power()
    {
        var player = Veteran("Ayla");
        HeroLoginResponseBody LogIn() => player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        int Offense() => Game.Run(() => Game.The<Growth>().AttrsOf(HeroOf(player))[Attr.PhysicalOffense]);
        // Both are taken before the blessing: the power must stay as it is, the offense must rise.
        var (highest, offense) = (LogIn().maxBattlePower, Offense());
        player.EnterWorld();
        Assert.Equal(0, player.CodeOf(new ContinentExitForOsirisRoomEnterCommandBody { difficulty = 1 }));
        Assert.Equal(0, player.CodeOf(new OsirisRoomEnterCommandBody()));
        Assert.Equal(0, player.CodeOf(new OsirisRoomMoneyBuffActivateCommandBody { buffId = 1 }));
        // The blessing adds a fifth. Multiplying before dividing keeps the whole-number result
        // exact to the last point; 6 / 5 on its own would be 1.
        Assert.Equal(offense * 6 / 5, Offense());
        Assert.Equal(highest, player.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = player.HeroId }).battlePower);
        // The login shows the highest power ever reached, which would keep a passing increase for
        // good.
        Assert.Equal(highest, LogIn().maxBattlePower);
    }

    [Fact]
    public void Rankings_keep_the_battle_power_of_heroes_who_are_away()
    {
        var (ayla, bo) = (Veteran("Ayla", level: 10), Veteran("Bo", level: 5));
        // Bo asks, because Ayla is logged out for part of the test and must still be listed.
        long Power() =>
            bo.Ask<ServerBattlePowerRankingResponseBody>(new ServerBattlePowerRankingCommandBody())
                .rankings.Single(row => row.heroId == ayla.HeroId)
                .battlePower;
        var atFirst = Power();
        Change(ayla, hero => hero.Sheet.Level++);
        var later = Power();
        // The same as saying that the power is above atFirst, since it can't be negative.
        Assert.NotInRange(later, 0, atFirst);
        ayla.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        Assert.Equal(later, Power());

        Change(ayla, hero => hero.Sheet.Level--); // as if a new version had weakened everybody
        // Her level is lower now, but the ranking still shows what it knew when she left.
        Assert.Equal(later, Power());
        // After a minute and a new arrival, the ranking has been worked out again and shows her
        // present strength although she is still away.
        Pass(60);
        bo.EnterWorld(bo.HeroId);
        Assert.Equal(atFirst, Power());

        Change(ayla, hero => hero.Sheet.Level++);
        // Her own return brings her entry up to date at once, without another minute of waiting.
        ayla.EnterWorld(ayla.HeroId);
        Assert.Equal(later, Power());
    }

    [Fact]
    public void A_rank_skill_heals_and_then_has_a_cooldown()
    {
        var player = Veteran("Ayla", level: 10);
        Change(player, hero => hero.State<MainQuests.Story>().No = 12);
        Everything(player);
        Give(player, (Ids.Item.SkillPage, 2));
        player.Ask<RankActiveSkillLevelUpResponseBody>(new RankActiveSkillLevelUpCommandBody { targetSkillId = 1 });
        var max = Game.Run(() => Game.The<Growth>().MaxHpOf(HeroOf(player)));
        Change(player, hero => hero.Sheet.Hp = 10);
        // A string of two characters serves as a loop of two rounds.
        foreach (var _ in "ab") // the second one comes too early
            player.Tell(new CEBRankActiveSkillCastEventBody { placeInstanceId = player.PlaceId, skillId = 1 });
        Assert.NotEqual(0, player.CodeOf<RankActiveSkillSelectResponseBody>(new RankActiveSkillSelectCommandBody { targetSkillId = 1 }));
        // One cast heals 1800 of 10,000 parts, or 18 percent, of the full health; two would show
        // as 36. The product is taken as a long because it would pass the largest int once max is
        // above 1,193,046.
        Assert.Equal(10 + (int)((long)max * 1800 / 10_000), HeroOf(player).Sheet.Hp);
        Assert.InRange(
            player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).rankActiveSkillRemainingCoolTime,
            100,
            120
        );
    }

    [Fact]
    public void A_rank_skill_is_ready_again_even_if_the_previous_cast_was_delivered_slowly()
    {
        var player = Veteran("Ayla", level: 10);
        Change(player, hero => hero.State<MainQuests.Story>().No = 12);
        Everything(player);
        Assert.True(Heals());
        // The wait is .3 seconds shorter than the cooldown, as it looks to the server when the
        // first cast arrived late and the second did not. The third cast follows at once and has
        // to be refused, so the allowance can't be used to cast twice.
        Clock.Pass(Data.rankActiveSkills[0].coolTime - .3);
        Assert.True(Heals());
        Assert.False(Heals());

        bool Heals()
        {
            Change(player, hero => hero.Sheet.Hp = 10);
            player.Tell(new CEBRankActiveSkillCastEventBody { placeInstanceId = player.PlaceId, skillId = 1 });
            // A cast has no answer of its own. This command makes the game work through what was
            // sent before the health is read, and its own code doesn't matter.
            player.CodeOf<RankActiveSkillSelectResponseBody>(new RankActiveSkillSelectCommandBody { targetSkillId = 1 });
            return HeroOf(player).Sheet.Hp > 100;
        }
    }

    [Fact]
    public void A_skill_of_a_higher_level_hits_harder()
    {
        var player = Veteran("Ayla", level: 10);
        // The hero gets two supplies of 50 pages: these can be traded, while the ones from Give
        // are bound to her.
        Change(player, hero => Bag.Give(hero, Ids.Item.SkillPage, 50, owned: false, 0));
        Give(player, (Ids.Item.SkillPage, 50));
        Assert.Equal(101, player.CodeOf<SkillLevelUpResponseBody>(new SkillLevelUpCommandBody { skillId = 3 }));
        var (before, _) = Game.The<Skills>().StrengthOf(HeroOf(player), 2);
        Assert.Equal(2, player.Ask<SkillLevelUpResponseBody>(new SkillLevelUpCommandBody { skillId = 2 }).skillLevel);
        // Goes as far as it can in one command, here from 2 to 6.
        Assert.Equal(6, player.Ask<SkillLevelUpTotallyResponseBody>(new SkillLevelUpTotallyCommandBody { skillId = 2 }).skillLevel);
        Assert.True(Game.The<Skills>().StrengthOf(HeroOf(player), 2).Factor > before);
        // All 50 tradable pages are left, so both commands were paid from the bound ones.
        Assert.Equal(50, Bag.CountOf(HeroOf(player), Ids.Item.SkillPage, owned: false)); // tradable items are used last
    }
}
