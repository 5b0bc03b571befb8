/*
 * Plays the commands that change a hero's gear, growth, belongings and party, then checks that the
 * client worked out the same state as the server. Most tests equip a hero through Veteran, send
 * commands with Do and end in Understood, which logs in again and compares the two states. Changes
 * made with Game.Run happen on the server alone, so they need a Settle or a new login before the
 * client can act on them. The commands within a test build on each other, and their order matters.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Events;

/// <summary>Everything that makes a hero stronger or richer, played by the client and compared with what the server has.</summary>
public class TownTests : Playground
{
    /// <summary>
    /// The level, money and items are set before the client logs in, so they arrive with the login
    /// and need no messages of their own.
    /// </summary>
    GameClient Veteran(string name, params (int ItemId, int Count)[] items) => Play(name, hero =>
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (16, 1_000_000, 1000);
        foreach (var (itemId, count) in items)
            Game.The<Inventory>().Give(hero, itemId, count, owned: true, 0);
    });

    /// <summary>
    /// Logs the hero in again on the same connection and fails with one line for each differing
    /// field. Objects taken from client.Hero earlier may belong to the previous login afterwards,
    /// so read them anew.
    /// </summary>
    static void Understood(GameClient client)
    {
        var differences = client.Misunderstandings();
        Assert.True(differences.Length == 0, string.Join("\n", differences));
    }

    /// <summary>
    /// Throws if the bag does not hold the item, so a step that failed to deliver it shows up at
    /// the next use.
    /// </summary>
    static int SlotOf(GameClient client, int itemId) => client.Hero.GetInventorySlotByItemId(itemId)!.Index;

    [Fact]
    public void Main_gear_matches_the_server()
    {
        var client = Veteran(
            "Ayla",
            (Ids.Item.WeaponBox, 3),
            (Ids.Item.WhetstoneShard, 60),
            (Ids.Item.RefiningSalt, 10),
            (Ids.Item.RefiningSeal, 3)
        );
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.WeaponBox), 3));
        // A copy, because the list itself changes when gear is disassembled below.
        var gears = client.Hero.HeroMainGearList.ToArray();
        Assert.True(gears.Length >= 3);
        client.Do(commands => commands.SendMainGearEquip(gears[0].Id));
        client.Do(commands => commands.SendMainGearEquip(gears[1].Id));
        for (var turn = 0; turn < 4; turn++)
            client.Do(commands => commands.SendMainGearEnchant(gears[1].Id, false));
        client.Do(commands => commands.SendMainGearRefine(gears[1].Id, false, [1]));
        client.Do(commands => commands.SendMainGearRefinementApply(gears[1].Id, 2));
        client.Do(commands => commands.SendMainGearRefine(gears[1].Id, true, []));
        client.Do(commands => commands.SendMainGearTransit(gears[1].Id, gears[2].Id, false, true));
        // Understood alone would not notice a refused command, since a refusal changes neither
        // side. That is why the alerts are checked too.
        Assert.Empty(client.Alerts);
        client.Do(commands => commands.SendMainGearDisassemble([gears[2].Id]));
        Understood(client);
        // The battle power is worked out by the client, so it is also compared with the figure the
        // server gives for the same hero.
        Assert.Equal(
            client.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = client.Hero.HeroId }).battlePower,
            client.Hero.BattlePower
        );
    }

    [Fact]
    public void Sub_gear_matches_the_server()
    {
        var client = Veteran(
            "Ayla",
            (Ids.Item.PolishingCloth, 200),
            (Ids.Item.RefiningSalt, 100),
            (Ids.Item.GradeThread, 10),
            (Ids.Item.RubySoulstone, 5),
            (Ids.Item.FireRune, 1)
        );
        Game.Run(() => Game.The<SubGears>().Give(HeroOf(client), 1, 0));
        // The sub gear was given on the server only. This call is made for its new login, which
        // tells the client about the gear; the differences it returns are expected and ignored.
        client.Misunderstandings();
        client.Do(commands => commands.SendSubGearEquip(1));
        client.Do(commands => commands.SendSubGearQualityUp(1));
        // Levels are raised in bulk, then the grade, then one more level, so both level commands
        // and the step into the next grade are covered.
        client.Do(commands => commands.SendSubGearLevelUpTotally(1));
        client.Do(commands => commands.SendSubGearGradeUp(1));
        client.Do(commands => commands.SendSubGearLevelUp(1));
        client.Do(commands => commands.SendSoulstoneSocketMount(1, 0, Ids.Item.RubySoulstone));
        client.Do(commands => commands.SendMountedSoulstoneCompose(1, 0));
        client.Do(commands => commands.SendRuneSocketMount(1, 0, Ids.Item.FireRune));
        // Compared once with everything mounted and again after it is taken off. With only the
        // second check, a mistake in mounting could be hidden by the unmounting that reverses it.
        Understood(client);
        client.Do(commands => commands.SendSoulstoneSocketUnmount(1, 0));
        client.Do(commands => commands.SendRuneSocketUnmount(1, 0, Ids.Item.FireRune));
        client.Do(commands => commands.SendSubGearUnequip(1));
        Understood(client);
    }

    [Fact]
    public void Mounts_and_their_gear_match_the_server()
    {
        var client = Veteran(
            "Ayla",
            (Ids.Item.MountFeed, 20),
            (Ids.Item.MountHeart, 12),
            (Ids.Item.CloverMash, 2),
            (Ids.Item.StagWhistle, 1),
            (Ids.Item.SaddleStrap, 30),
            (Ids.Item.Horseshoe, 20), (Ids.Item.PolishingCloth, 30), (Ids.Item.WhetstoneShard, 20));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.StagWhistle), 1));
        // The hero may own other mounts, so the one from the whistle is taken from the end of the
        // list.
        var stag = client.Hero.HeroMountList[^1].Mount.MountId;
        client.Do(commands => commands.SendMountEquip(stag));
        for (var turn = 0; turn < 10; turn++)
            client.Do(commands => commands.SendMountLevelUp(stag));
        client.Do(commands => commands.SendMountAwakeningLevelUp(stag));
        client.Do(commands => commands.SendMountAttrPotionUse(stag));
        // This must leave at least six boxes in the bag, because six are opened next and six
        // pieces of gear are counted.
        client.Do(commands => commands.SendMountGearPickBoxMakeTotally(Ids.Item.TackBox));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.TackBox), 6));
        var tack = client.Hero.HeroMountGearList;
        Assert.Equal(6, tack.Count);
        // Works on a copy, because a change to the list during the loop would make the enumeration
        // throw.
        foreach (var gear in tack.ToArray())
            client.Do(commands => commands.SendMountGearEquip(gear.Id));
        // The list of equipped mount gear holds ids, so its first entry can be passed on as it is.
        client.Do(commands => commands.SendMountGearRefine(client.Hero.EquippedMountGearList[0], 2));
        Understood(client);
        client.Do(commands => commands.SendMountGearUnequip(client.Hero.EquippedMountGearList[0]));
        Understood(client);
    }

    [Fact]
    public void A_chest_shows_what_was_in_it()
    {
        // Item id 0 marks a lot without an item and is left out. An id must not occur twice among
        // the lots, as the hero would then start with 14 of it and the sum below would be wrong.
        int[] contents = [.. Chances.Chests[Ids.Item.SupplyBox].Select(lot => lot.ItemId).Where(item => item != 0)];
        var client = Veteran("Ayla", [(Ids.Item.SupplyBox, 5), .. contents.Select(item => (item, 7))]);
        var shown = new List<CsDropObjectItem>();
        client.Events.EventDropObjectLooted += (looted, _) => shown.AddRange(looted.OfType<CsDropObjectItem>());
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.SupplyBox), 5));
        Assert.NotEmpty(shown);
        // Starting with seven of each possible item makes the gain easy to read: a count of 10
        // must have been shown as 3. Five boxes are opened at once, so an item found in several of
        // them has to be shown as one total; entries of 1 and 2 would both fail.
        Assert.All(shown, drop => Assert.Equal(client.Hero.GetItemCount(drop.Item.ItemId) - 7, drop.Count));
    }

    [Fact]
    public void Skills_wings_ranks_and_potions_match_the_server()
    {
        var client = Veteran(
            "Ayla",
            (Ids.Item.SkillPage, 50),
            (Ids.Item.FeatherDust, 300),
            (Ids.Item.BrightMemory, 50),
            (Ids.Item.MeritRibbon, 10),
            (Ids.Item.SpiritPebble, 2),
            (Ids.Item.HonourMedal, 2)
        );
        Game.Run(() => Game.The<Growth>().GainInBattle(HeroOf(client), 1_000_000));
        // The growth happens on the server outside any command, so its messages need a Settle of
        // their own. The wing checked next shows that the client has applied them.
        Settle();
        Assert.Equal(1, client.Hero.EquippedWingId);
        client.Do(commands => commands.SendSkillLevelUp(2));
        client.Do(commands => commands.SendSkillLevelUpTotally(2));
        // Each part is enchanted in bulk first, and the first part once more singly afterwards, so
        // the results of both commands enter the comparison.
        foreach (var part in Game.Data.Rows.wingParts)
            client.Do(commands => commands.SendWingEnchantTotally(part.partId));
        client.Do(commands => commands.SendWingEnchant(Game.Data.Rows.wingParts[0].partId));
        client.Do(commands => commands.SendRankAcquire(1));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.MeritRibbon), 10));
        client.Do(commands => commands.SendRankRewardReceive());
        client.Do(commands => commands.SendRankAcquire(2));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.SpiritPebble), 2));
        client.Do(commands => commands.SendRankPassiveSkillLevelUp(2));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.HonourMedal), 2));
        client.Do(commands => commands.SendHonorShopProductBuy(2, 1));
        client.Do(commands => commands.SendHeroAttrPotionUse(1));
        Understood(client);
    }

    [Fact]
    public void Trade_mail_and_gifts_match_the_server()
    {
        // This hero starts without extra items. Whatever is used below has to come from the shops,
        // composing or the mail, and SlotOf throws if it did not arrive.
        var client = Veteran("Ayla");
        client.Do(commands => commands.SendSimpleShopBuy(1, 5));
        client.Do(commands => commands.SendSimpleShopBuy(8, 5));
        client.Do(commands => commands.SendItemCompose(Ids.Item.WhetstoneShard, true));
        // Both slots are looked up before the command is sent, so they refer to the same state of
        // the bag. The whetstone has to come from the shards composed just before.
        client.Do(commands => commands.SendWarehouseDeposit([SlotOf(client, Ids.Item.SmallPotion), SlotOf(client, Ids.Item.Whetstone)]));
        client.Do(commands => commands.SendWarehouseWithdraw(0));
        client.Do(commands => commands.SendInventorySlotExtend(10));
        // The product is found by its item, so the test does not depend on the product's number.
        // Two scrolls are bought and one is used, which leaves one for the comparison.
        client.Do(commands =>
            commands.SendDiaShopProductBuy(
                Game.Data.Rows.diaShopProducts.First(product => product.itemId == Ids.Item.ExpScroll).productId,
                2
            )
        );
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.ExpScroll), 1));
        client.Do(commands => commands.SendMailReceive(client.Hero.MailList[^1].Id));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.DiaPouch), 5));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.SupplyBox), 1));
        Game.Run(() => Game.The<Growth>().GainInBattle(HeroOf(client), 6000));
        Settle();
        // The attachments must be received before the mails are deleted, or there would be nothing
        // left to receive.
        client.Do(commands => commands.SendMailReceiveAll());
        client.Do(commands => commands.SendMailDeleteAll());
        client.Do(commands => commands.SendLevelUpRewardReceive(1));
        client.Do(commands => commands.SendAttendRewardReceive(1));
        client.Do(commands => commands.SendOpenGiftReceive(1));
        client.Do(commands => commands.SendOpen7DayEventMissionRewardReceive(1));
        client.Do(commands => commands.SendLimitationGiftRewardReceive(1));
        client.Do(commands => commands.SendStaminaBuy());
        client.Do(commands => commands.SendSimpleShopSell([SlotOf(client, Ids.Item.SmallPotion)]));
        Understood(client);
    }

    [Fact]
    public void A_faulty_text_about_gains_leaves_nothing_in_the_bag_that_was_sold()
    {
        var client = Veteran("Ayla", (Ids.Item.SmallPotion, 3));
        // The lone brace makes this an invalid format, for which string.Format throws. The text is
        // replaced inside Now, because the configuration belongs to this client's app.
        client.Now(_ => CsConfiguration.Instance.Dic["PUBLIC_GET_GOLD"] = "{0} more {");
        client.Do(commands => commands.SendSimpleShopSell([SlotOf(client, Ids.Item.SmallPotion)]));
        Understood(client);
        // One toast with the placeholder unfilled shows that the client fell back to the raw text.
        // Understood has already shown that the sale itself was carried through.
        Assert.Equal(["{0} more {"], client.Toasts);
    }

    [Fact]
    public void Pouches_scrolls_missions_and_missed_rewards_match_the_server()
    {
        var client = Veteran(
            "Ayla",
            (Ids.Item.GoldPouch, 2),
            (Ids.Item.ExpPotion, 2),
            (Ids.Item.MistScroll, 1),
            (Ids.Item.ReturnScroll, 1),
            (Ids.Item.Bait, 1),
            (Ids.Item.BountyNotice, 1),
            (Ids.Item.HeronWing, 1),
            (Ids.Item.CampToken, 20),
            (Ids.Item.MightTonic, 3),
            (Ids.Item.LifeTonic, 2),
            (ConstellationFacts.Essence, 2)
        );
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.GoldPouch), 2));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.ExpPotion), 2));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.Bait), 1));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.BountyNotice), 1));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.HeronWing), 1));
        client.Do(commands => commands.SendItemUse(SlotOf(client, ConstellationFacts.Essence), 1));
        client.Do(commands => commands.SendItemUse(SlotOf(client, Ids.Item.MistScroll), 1));
        client.Do(commands => commands.SendHeroAttrPotionUseAll());
        client.Do(commands => commands.SendTodayMissionTutorialStart());
        client.Do(commands => commands.SendBattleSettingSet(3));
        // The mission is noted before the deeds are done, since its id is needed to claim the
        // reward.
        var mission = client.Hero.HeroTodayMissionList[0].TodayMission;
        // A thousand of each deed at once, done on the server, stands for long play; the Settle
        // after it brings the progress to the client.
        Game.Run(() => Array.ForEach(Enum.GetValues<Deed>(), deed => Game.The<Missions>().Did(HeroOf(client), deed, 1000)));
        Settle();
        client.Do(commands => commands.SendTodayMissionRewardReceive(client.Hero.CurrentDateTime.Date, mission.MissionId));
        client.Do(commands => commands.SendSeriesMissionRewardReceive(2, 1));
        client.Do(commands => commands.SendDistortionCancel());
        Understood(client);
        // Agreement alone would also hold if nothing had happened. More gold than the starting
        // 1,000,000 and at least one wing show that the items took effect.
        Assert.True(client.Hero.Gold > 1_000_000 && client.Hero.HeroWingList.Count > 0);

        Clock.Pass(24 * 3600);
        // After a day has passed, the new login brings the rewards that can be retrieved. The
        // differences from the day before are expected and ignored.
        client.Misunderstandings();
        client.Do(commands => commands.SendRetrieveGold(4));
        client.Do(commands => commands.SendRetrieveDiaAll());
        client.Do(commands => commands.SendRestRewardReceiveGold());
        Understood(client);
    }

    [Fact]
    public void Two_clients_form_a_party_and_chat()
    {
        // Both clients share one playground, so a Do by either also steps the other. When an
        // invitation has been sent, it has already reached the other client and can be accepted at
        // once.
        var (ayla, bo) = (Play("Ayla"), Play("Bo"));
        var heard = new List<string>();
        bo.Events.EventChattingMessageReceived += message => heard.Add($"{message.Sender!.Name}: {message.Messages[0]}");
        ayla.Do(commands => commands.SendPartyCreate());
        ayla.Do(commands => commands.SendPartyInvite(bo.Hero.HeroId));
        bo.Do(commands => commands.SendPartyInvitationAccept(bo.Hero.PartyInvitationList[0].No));
        ayla.Do(commands => commands.SendChattingMessageSend((int)EnChattingType.Party, ["hello"], null, default));
        Assert.Equal(["Ayla: hello"], heard);
        Understood(bo);
        ayla.Do(commands => commands.SendPartyMasterChange(bo.Hero.HeroId));
        Assert.Equal(bo.Hero.HeroId, bo.Hero.Party!.Master!.Id);
        // The leadership has just moved, so Bo may now banish Ayla, who founded the party. She
        // sends nothing herself; her party must vanish through the server's message alone.
        bo.Do(commands => commands.SendPartyMemberBanish(ayla.Hero.HeroId));
        Assert.Null(ayla.Hero.Party);
        Understood(ayla);
        Understood(bo);
    }

    [Fact]
    public void Party_applications_go_to_the_current_leader_and_end_once_the_hero_has_a_party()
    {
        var (ayla, bo, cai, dag) = (Play("Ayla"), Play("Bo"), Play("Cai"), Play("Dag"));
        ayla.Do(commands => commands.SendPartyCreate());
        ayla.Do(commands => commands.SendPartyInvite(bo.Hero.HeroId));
        bo.Do(commands => commands.SendPartyInvitationAccept(bo.Hero.PartyInvitationList[0].No));
        dag.Do(commands => commands.SendPartyCreate());
        cai.Do(commands => commands.SendPartyApply(dag.Hero.Party!.Id));
        cai.Do(commands => commands.SendPartyApply(ayla.Hero.Party!.Id));
        // Counts the applications that Ayla, Bo and Dag see in their parties, followed by those
        // Cai has open. The first three need a party, or this throws.
        int[] Asked() =>
            [
                .. new[] { ayla, bo, dag }.Select(client => client.Hero.Party!.PartyApplicationList.Count),
                cai.Hero.PartyApplicationList.Count,
            ];
        // Ayla leads and sees Cai's application, while Bo, a mere member, sees none. Dag sees the
        // other one, and Cai has both open.
        Assert.Equal([1, 0, 1, 2], Asked());
        ayla.Do(commands => commands.SendPartyMasterChange(bo.Hero.HeroId));
        Assert.Equal([0, 1, 1, 2], Asked());
        bo.Do(commands => commands.SendPartyApplicationAccept(bo.Hero.Party!.PartyApplicationList[0].No));
        Clock.Pass(1);
        Settle();
        // Accepting one application must end the other too, so Dag's party, which took no part in
        // this, also drops to zero.
        Assert.Equal([0, 0, 0, 0], Asked());
        Assert.Equal(3, cai.Hero.Party!.PartyMemberList.Count);
        Understood(ayla);
    }

    [Fact]
    public void Relics_ranks_achievements_and_later_rewards_match_the_server()
    {
        var client = Veteran("Ayla", (TaskConsignmentFacts.SealedLetter, 5), (Ids.Item.ExpScroll, 1));
        Game.Run(() =>
        {
            var hero = HeroOf(client);
            (hero.Sheet.UnOwnDia, hero.Sheet.VipPoint, hero.Sheet.ExploitPoint, hero.Sheet.SpiritStone) = (1000, 100_000, 100_000, 1000);
            foreach (var relic in Game.Data.Rows.fearAltarHalidoms)
                Game.The<Halidoms>().Find(hero, relic.halidomId);
            Array.ForEach(Enum.GetValues<Deed>(), deed => Game.The<Achievements>().Did(hero, deed, 10));
        });
        // Everything above was changed on the server only, so the client has to log in again
        // before it can claim any of it.
        client.Misunderstandings();
        client.Do(commands => commands.SendTaskConsignmentStart(TaskConsignmentFacts.Fishing, Ids.Item.ExpScroll));
        client.Do(commands => commands.SendTaskConsignmentImmediatelyComplete(client.Hero.HeroTaskConsignmentList[0].InstanceId));
        // The only scroll went into the first task, so this one is started with 0 in place of an
        // item. It is left running and is completed after the days below.
        client.Do(commands => commands.SendTaskConsignmentStart(TaskConsignmentFacts.Bounties, 0));
        client.Do(commands => commands.SendFearAltarHalidomElementalRewardReceive(1));
        client.Do(commands => commands.SendFearAltarHalidomCollectionRewardReceive(1));
        client.Do(commands => commands.SendVipLevelRewardReceive(1));
        client.Do(commands => commands.SendOpen7DayEventProductBuy(1));
        for (var rank = 1; rank <= 3; rank++)
            client.Do(commands => commands.SendRankAcquire(rank));
        client.Do(commands => commands.SendRankActiveSkillSelect(client.Hero.HeroRankActiveSkillList[^1].SkillId));
        client.Do(commands => commands.SendRankPassiveSkillLevelUp(client.Hero.HeroRankPassiveSkillList[0].SkillId));
        client.Do(commands => commands.SendAchievementRewardReceive(client.Hero.TimeOffset.Date, 1));
        Understood(client);

        // Kept for the second login below, where a new client takes over the same hero.
        var (token, id) = (client.Token, client.Hero.HeroId);
        for (var day = 0; day < 4; day++) // from Monday to Friday
        {
            // The days pass one at a time with a Settle after each, so the server and the client
            // handle each midnight in turn and not one jump of four days.
            Clock.Pass(24 * 3600);
            Settle();
        }
        client = Play(token, id);
        Clock.Pass(1);
        Settle();
        // The first task was finished before the days passed, so the one at index 0 is the task
        // left running.
        client.Do(commands => commands.SendTaskConsignmentComplete(client.Hero.HeroTaskConsignmentList[0].InstanceId));
        client.Do(commands => commands.SendWeekendRewardSelect(1));
        client.Do(commands => commands.SendRetrieveDia(4));
        client.Do(commands => commands.SendRetrieveGoldAll());
        client.Do(commands => commands.SendRestRewardReceiveDia());
        client.Do(commands => commands.SendServerLevelRankingRewardReceive());
        Understood(client);
        // Covers the second client only, as the variable was replaced above. Joining the alerts
        // puts their texts into the failure message.
        Assert.Equal("", string.Join(" ", client.Alerts));
    }
}
