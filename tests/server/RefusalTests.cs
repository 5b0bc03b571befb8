/*
 * Sends commands as a client would and compares the answered codes with tables of expected ones.
 * AssertRefused does this for a table; the tests differ in how they prepare the world: a single
 * hero, a guild and party with a master, or goods that belong to somebody else. The first test
 * also compares what Everything returns before and after, and the restart test turns this round:
 * its commands must succeed, and the same snapshot must come back from a restarted game. Tables
 * run in order against one living world, so a row that changed something could alter the answers
 * after it.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Refused commands change nothing, and everything else is still there after a restart.</summary>
public sealed class RefusalTests : BraveWorld
{
    /// <summary>The slot of the bag that holds the token.</summary>
    const int Token = 1;

    /// <summary>
    /// Has to stand above s_refused. Static initialisers run in the order of the text, and the rows
    /// with a date read this field; further down it would still be the default date when they are
    /// built.
    /// </summary>
    static readonly DateTime s_today = new(2026, 5, 4);

    /// <summary>
    /// Each command with the code it must be answered with, for the hero that
    /// Refused_commands_change_nothing prepares. A number has meaning only together with its
    /// command, and one command can have several: mounting RubySoulstone into sub gear 1 gives 102,
    /// FireRune gives 101. Bodies without values are sent with their default fields, such as zero
    /// ids. A new row must fit this one hero, whose gear, mount and bag are shared by the whole
    /// table.
    /// </summary>
    static readonly (CommandBody Command, int Code)[] s_refused =
    [
        (new MainGearEnchantCommandBody(), Refusal.NotAllowed),
        (new MainGearTransitCommandBody(), Refusal.NotAllowed),
        (new MainGearRefineCommandBody(), Refusal.NotAllowed),
        (new MainGearDisassembleCommandBody(), Refusal.NotAllowed),
        (new MainGearEnchantLevelSetActivateCommandBody { setNo = 1 }, Refusal.NotAllowed),
        (new SubGearLevelUpCommandBody { subGearId = 1 }, 101),
        (new SubGearGradeUpCommandBody { subGearId = 1 }, 101),
        (new SubGearQualityUpCommandBody { subGearId = 1 }, 102),
        (new SoulstoneSocketMountCommandBody { subGearId = 1, itemId = Ids.Item.RubySoulstone }, 102),
        (new SoulstoneSocketMountCommandBody { subGearId = 1, itemId = Ids.Item.FireRune }, 101),
        (new RuneSocketMountCommandBody { subGearId = 1, socketIndex = 1, itemId = Ids.Item.FireRune }, 101),
        (new SubGearSoulstoneLevelSetActivateCommandBody { setNo = 1 }, Refusal.NotAllowed),
        (new MountLevelUpCommandBody { mountId = Ids.Mount.Stag }, Refusal.NotAllowed),
        (new MountAwakeningLevelUpCommandBody { mountId = Ids.Mount.Stag }, 101),
        (new MountGearPickBoxMakeCommandBody { mountGearPickBoxItemId = Ids.Item.TackBox }, 105),
        (new WingEquipCommandBody { wingId = 1 }, Refusal.NotAllowed),
        (new WingEnchantCommandBody { wingPartId = 1 }, 101),
        (new SkillLevelUpCommandBody { skillId = 2 }, 101), (new SkillLevelUpCommandBody { skillId = 5 }, 101),
        (new SimpleShopBuyCommandBody { productId = 1, count = 1 }, 101),
        (new SimpleShopBuyCommandBody { productId = 1, count = -1 }, Refusal.NotAllowed),
        (new SimpleShopSellCommandBody { slotIndices = [99] }, Refusal.NotAllowed),
        (new NpcShopProductBuyCommandBody { productId = 1 }, Refusal.NotAllowed),
        (new DiaShopProductBuyCommandBody { productId = 1, count = 1 }, 107),
        (new HonorShopProductBuyCommandBody { productId = 1, count = 1 }, 101),
        (new WarehouseWithdrawCommandBody(), Refusal.NotAllowed),
        (new WarehouseSlotExtendCommandBody { extendSlotCount = 1 }, 102),
        (new InventorySlotExtendCommandBody { extendSlotCount = 99 }, 101),
        (new ItemComposeCommandBody { materialItemId = Ids.Item.WhetstoneShard, owned = true }, 102),
        (new GoldItemUseCommandBody { slotIndex = 0, useCount = -5 }, Refusal.NotAllowed),
        (new HeroAttrPotionUseCommandBody { potionAttrId = 1 }, 102),
        (new RankAcquireCommandBody { targetRankNo = 3 }, 101),
        (new RankActiveSkillSelectCommandBody { targetSkillId = 1 }, 101),
        (new NationDonateCommandBody { entryId = 1 }, 104),
        (new ChattingMessageSendCommandBody { type = 1, messages = ["Cheap gold!"] }, 103),
        (new NationTransmissionCommandBody { npcId = 1, nationId = 2 }, 104),
        (new LevelUpRewardReceiveCommandBody { entryId = 1 }, Refusal.NotAllowed),
        (new VipLevelRewardReceiveCommandBody { vipLevel = 1 }, 101),
        (new OpenGiftReceiveCommandBody { day = 3 }, 101),
        (new Open7DayEventMissionRewardReceiveCommandBody { missionId = 3 }, 102),
        (new Open7DayEventProductBuyCommandBody { productId = 1 }, 104),
        (new Open7DayEventRewardReceiveCommandBody(), 101),
        (new RetrieveGoldCommandBody { retrievalId = 1 }, 101),
        (new TaskConsignmentStartCommandBody { consignmentId = 99 }, 102),
        (new FearAltarHalidomElementalRewardReceiveCommandBody { elementalId = 1 }, 101),
        (new PartyInviteCommandBody(), 101),
        (new PartyApplyCommandBody(), 101),
        (new HeroInfoCommandBody(), 101),
        (new StaminaBuyCommandBody(), 102),

        // Rewards for things that nobody has done.
        (new AccomplishmentRewardReceiveCommandBody { accomplishmentId = 1 }, 101),
        (new AchievementRewardReceiveCommandBody { date = s_today, rewardNo = 1 }, 101),
        (new AttainmentRewardReceiveCommandBody { entryNo = 1 }, 102),
        (new TodayMissionRewardReceiveCommandBody { date = s_today, missionId = 1 }, 101),
        (new SeriesMissionRewardReceiveCommandBody { missionId = 1, step = 1 }, Refusal.NotAllowed),
        (new DailyAccessTimeRewardReceiveCommandBody { entryId = 1 }, 101),
        (new RookieGiftReceiveCommandBody(), 101),
        (new LimitationGiftRewardReceiveCommandBody { scheduleId = 1 }, 101), (new WeekendRewardReceiveCommandBody(), 101),
        (new FirstChargeEventRewardReceiveCommandBody(), 101),
        (new RechargeEventRewardReceiveCommandBody(), 101),
        (new ChargeEventMissionRewardReceiveCommandBody { eventId = 1, missionNo = 1 }, 104),
        (new ConsumeEventMissionRewardReceiveCommandBody { eventId = 1, missionNo = 1 }, 104),
        (new DailyChargeEventMissionRewardReceiveCommandBody { date = s_today, missionNo = 1 }, 104),
        (new DailyConsumeEventMissionRewardReceiveCommandBody { date = s_today, missionNo = 1 }, 104),
        (new FearAltarHalidomCollectionRewardReceiveCommandBody { rewardNo = 1 }, 101),
        (new FieldOfHonorRankingRewardReceiveCommandBody(), 101),
        (new IllustratedBookExplorationStepRewardReceiveCommandBody(), 101),
        (new RestRewardReceiveFreeCommandBody(), 101),
        (new RetrieveGoldAllCommandBody(), Refusal.NotAllowed),
        (new RankRewardReceiveCommandBody(), 101),
        (new BlessingRewardReceiveCommandBody(), 101),
        (new OwnerProspectQuestRewardReceiveCommandBody(), 101),
        (new PresentReplyCommandBody(), 101),
        (new CashProductPurchaseCompleteCommandBody(), 101),
        (new CreatureCardShopFixedProductBuyCommandBody { productId = 1 }, 102),
        (new MainQuestCompleteCommandBody { mainQuestNo = 1 }, 101),
        (new SubQuestCompleteCommandBody { questId = 1 }, 101),
        (new DailyQuestCompleteCommandBody(), 101),
        (new WeeklyQuestRoundImmediatlyCompleteCommandBody(), 101),
        (new BiographyCompleteCommandBody { biographyId = 1 }, 101), (new JobChangeQuestCompleteCommandBody(), 101),
        (new TrueHeroQuestCompleteCommandBody(), 101),
        (new SupplySupportQuestCompleteCommandBody(), 101),
        (new CreatureFarmQuestCompleteCommandBody(), 101),
        (new SecretLetterQuestCompleteCommandBody(), Refusal.NotAllowed),
        (new MysteryBoxQuestCompleteCommandBody(), Refusal.NotAllowed),
        (new DimensionRaidQuestCompleteCommandBody(), Refusal.NotAllowed),
        (new HolyWarQuestCompleteCommandBody(), 101),
        (new TreatOfFarmQuestCompleteCommandBody(), Refusal.NotAllowed),
        (new OrdealQuestCompleteCommandBody(), 101),
        (new TaskConsignmentCompleteCommandBody(), 101),
        (new ExpDungeonSweepCommandBody { difficulty = 1 }, 101),
        (new GoldDungeonSweepCommandBody { difficulty = 1 }, 101),
        (new StoryDungeonSweepCommandBody { dungeonNo = 1, difficulty = 1 }, 101),
        (new WisdomTempleSweepCommandBody(), 101), (new ProofOfValorSweepCommandBody(), 101), (new ArtifactRoomSweepCommandBody(), 102),

        // A token is not a purse, a chest or an egg.
        (new GoldItemUseCommandBody { slotIndex = Token, useCount = 1 }, Refusal.NotAllowed),
        (new OwnDiaItemUseCommandBody { slotIndex = Token, useCount = 1 }, Refusal.NotAllowed),
        (new MainGearBoxUseCommandBody { slotIndex = Token, useCount = 1 }, Refusal.NotAllowed),
        (new CreatureEggUseCommandBody { slotIndex = Token, useCount = 1 }, Refusal.NotAllowed),
    ];

    /// <summary>
    /// The preparation is part of the expected codes: sub gear 1 at level 5, a stag, a token in the
    /// bag and a place beside the first NPC. Change it, and codes in s_refused may change with it.
    /// All of it has to happen before the snapshot, or the final comparison would report the
    /// preparation itself.
    /// </summary>
    [Fact]
    public void Refused_commands_change_nothing()
    {
        var player = Enter("Ayla");
        // Change takes a lambda without a result, and a bare tuple is no valid body for one; the
        // call of ToString makes it valid, and its text is dropped. If the sub gear cannot be
        // given, Value throws on the null and the test ends here.
        Change(player, hero =>
            (Game.The<SubGears>().Give(hero, 1, 0)!.Value.Gear.level = 5, Game.The<Mounts>().Give(hero, Ids.Mount.Stag)).ToString()
        );
        Give(player, (Ids.Item.CampToken, 1));
        // The last rows of s_refused address the token by slot, since the table is built before
        // any hero exists. Had the token landed elsewhere, they would be aimed at another item or
        // an empty slot, and NotAllowed would prove nothing about tokens.
        Assert.Equal(Token, SlotOf(player, Ids.Item.CampToken));
        player.Walk(new(Data.npcs[0].xPosition, 0, Data.npcs[0].zPosition));
        var before = Everything(player);
        AssertRefused(player, s_refused);
        // Equal codes are not enough: a handler could take the price first and refuse afterwards.
        // This comparison covers the whole table at once, so it tells that some row changed
        // something, but not which one.
        Assert.Equal(before, Everything(player));
        Assert.DoesNotContain(Log, line => line.Contains("failed"));
    }

    /// <summary>Commands for officeholders and party masters: others are refused for lacking the right, the holder is not.</summary>
    [Fact]
    public void Rights_are_tied_to_offices()
    {
        // All three end up in one guild and one party, with the master at the head of both. So the
        // member is refused for the missing office and not for missing membership, and the third
        // is a fellow member for commands to be aimed at.
        var (master, member, other) = (Veteran("Ayla"), Veteran("Bo"), Veteran("Cai"));
        master.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Beacon" });
        Change(master, hero => hero.Sheet.ExploitPoint = 300); // the next gift makes her the ruler
        master.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 3 });
        master.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        foreach (var player in new[] { member, other })
        {
            master.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = player.HeroId });
            player.Ask<GuildInvitationAcceptResponseBody>(
                new GuildInvitationAcceptCommandBody
                {
                    invitationId = Assert.Single(player.Heard<SEBGuildInvitationArrivedEventBody>()).invitation.id,
                }
            );
            // Unlike the guild invitation, which is read from an event at the invited player, this
            // one comes with the inviter's own answer, and its number is what the other has to
            // send back.
            var party = master.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = player.HeroId }).invitation;
            player.Ask<PartyInvitationAcceptResponseBody>(new PartyInvitationAcceptCommandBody { invitationNo = party.no });
        }
        (CommandBody Command, int Code)[] rights =
        [
            (new GuildNoticeSetCommandBody { notice = "Hi" }, 102),
            (new GuildInviteCommandBody { heroId = other.HeroId }, 101),
            (new GuildApplicationListCommandBody(), 102),
            (new GuildApplicationAcceptCommandBody(), 102),
            (new GuildApplicationRefuseCommandBody(), 102),
            (new GuildBuildingLevelUpCommandBody { buildingId = 1 }, 102),
            (new GuildBlessingBuffStartCommandBody { buffId = 1 }, 102),
            (new GuildCallCommandBody(), 102),
            (new GuildWeeklyObjectiveSetCommandBody { objectiveId = 1 }, 101),
            (new GuildFoodWarehouseCollectCommandBody(), 101),
            (new GuildSupplySupportQuestAcceptCommandBody(), 101),
            (new GuildMemberBanishCommandBody { targetMemberId = other.HeroId }, 103),
            (new GuildMasterTransferCommandBody { targetMemberId = other.HeroId }, 103),
            (new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = other.HeroId }, 101),
            (new NationNoblesseDismissCommandBody { targetNoblesseId = 2 }, 101),
            (new NationCallCommandBody(), 101),
            (new NationWarDeclarationCommandBody { targetNationId = 2 }, 101),
            (new NationWarCallCommandBody(), 101),
            (new NationWarConvergingAttackCommandBody(), 101),
            (new NationAllianceApplyCommandBody { targetNationId = 2 }, 101),
            (new NationAllianceApplicationAcceptCommandBody(), 101),
            (new NationAllianceBreakCommandBody(), 101),
            (new PartyCallCommandBody(), 102),
            (new PartyMasterChangeCommandBody { targetMemberId = master.HeroId }, 102),
            (new PartyMemberBanishCommandBody { targetMemberId = other.HeroId }, 102),
            (new PartyDisbandCommandBody(), 102),
        ];
        // The member goes first. His refusals should leave guild and party as they are, while the
        // master's commands may succeed, and banishing or disbanding would change the ground for
        // whoever came second.
        AssertRefused(member, rights);
        // The holder need not succeed, only get another code than the one for the missing right:
        // 0, or a refusal for a different reason. The member gets 102 for PartyCallCommandBody, so
        // the master may get anything but 102.
        Assert.All(rights, right => Assert.NotEqual(right.Code, master.CodeOf(right.Command)));
    }

    /// <summary>What belongs to others is out of reach, and so are heroes who have blocked somebody.</summary>
    [Fact]
    public void Players_cannot_touch_what_belongs_to_others()
    {
        var (thief, owner) = (Veteran("Ayla"), Veteran("Bo"));
        // The thief needs a guild and a party to invite into. Otherwise the invitations at the end
        // could be refused for that, and their 103 would say nothing about the blacklist.
        thief.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Beacon" });
        thief.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        Change(owner, hero => Game.The<Mails>().Send(hero, "LETTER_TITLE_REST", "LETTER_TEXT_REST", [(Ids.Item.RefiningSalt, 1)]));
        // The id comes from the owner's mail event, so the thief asks for a letter that really
        // exists. With an invented id the 101 could just mean that there is no such letter.
        var letter = Assert.Single(owner.Heard<SEBNewMailEventBody>()).mail.id;
        var blade = Game.Run(() => Game.The<MainGears>().Give(HeroOf(owner), 1104, owned: true, 0).Gear.id);
        var saddle = Game.Run(() => Game.The<MountGears>().Give(HeroOf(owner), 101, owned: true, 0).Gear.id);
        // The direction matters: the owner blocks the thief, and it is the blocked one who then
        // asks for friendship, party and guild.
        owner.Ask<BlacklistEntryAddResponseBody>(new BlacklistEntryAddCommandBody { targetHeroId = thief.HeroId });
        AssertRefused(thief,
        [
            (new MailReceiveCommandBody { mailId = letter }, 101),
            (new MailDeleteCommandBody { mailId = letter }, 101),
            (new MainGearEquipCommandBody { heroMainGearId = blade }, Refusal.NotAllowed),
            (new MainGearDisassembleCommandBody { targetHeroMainGearIds = [blade] }, Refusal.NotAllowed),
            (new MountGearEquipCommandBody { heroMountGearId = saddle }, Refusal.NotAllowed),
            (new FriendApplyCommandBody { targetHeroId = owner.HeroId }, 105),
            (new PartyInviteCommandBody { targetHeroId = owner.HeroId }, 103),
            (new GuildInviteCommandBody { heroId = owner.HeroId }, 103),
        ]);
    }

    /// <summary>
    /// The snapshot follows a string of successful commands from many corners of the game, so state
    /// that Everything reads but nobody saves shows up as a difference. To cover another feature,
    /// prepare what its command needs and add it to the deeds.
    /// </summary>
    [Fact]
    public void Everything_is_still_there_after_a_restart()
    {
        var player = Veteran("Ayla", level: 20);
        Pass(60); // the world looks for its strongest hero once a minute
        Change(player, hero =>
            (
                Game.The<SubGears>().Give(hero, 1, 0)!.Value.Gear.level = 5,
                Game.The<Wings>().Give(hero, 2),
                Game.The<MountGears>().Give(hero, 101, true, 0)
            ).ToString()
        );
        Give(player, (Ids.Item.SkillPage, 5), (Ids.Item.PolishingCloth, 9), (Ids.Item.RefiningSalt, 9), (Ids.Item.ExpScroll, 1));
        // The deeds run in this order, but the array is built first, so the slot of the scroll is
        // looked up before any of them has run. A deed placed ahead of the scroll must not move
        // it. The deposit takes whatever the earlier deeds have left in slots 0 and 1.
        CommandBody[] deeds =
        [
            new SkillLevelUpCommandBody { skillId = 1 },
            new SubGearQualityUpCommandBody { subGearId = 1 },
            new ExpScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.ExpScroll) },
            new DiaShopProductBuyCommandBody { productId = 1, count = 2 },
            new WarehouseDepositCommandBody { inventorySlotIndices = [0, 1] },
            new RankAcquireCommandBody { targetRankNo = 1 },
            new NationDonateCommandBody { entryId = 1 },
            new MailReceiveAllCommandBody(),
            new OpenGiftReceiveCommandBody { day = 1 },
            new PartyCreateCommandBody(),
            new BattleSettingSetCommandBody { lootingItemMinGrade = 2 },
            new StaminaBuyCommandBody(),
            new AttendRewardReceiveCommandBody { attendDay = 1 },
            new TodayMissionTutorialStartCommandBody(),
        ];
        // Each must answer 0, for a refused deed would leave nothing to lose in the restart. The
        // name stands on both sides only so that a failure tells which command it was.
        Assert.All(deeds, deed => Assert.Equal((deed.GetType().Name, 0), (deed.GetType().Name, player.CodeOf(deed))));
        var before = Everything(player);
        // AfterRestart hands back a player of the restarted game, so this side is read from what
        // was saved and not from the old game's memory.
        Assert.Equal(before, Everything(AfterRestart(player)));
    }

    /// <summary>
    /// Turns both sides into pairs of name and code, for example ("WingEnchantCommandBody", 101),
    /// so that a failure names the command. Select is lazy: the commands are sent one after the
    /// other, in the order of the table, while Assert.Equal walks through the second sequence.
    /// </summary>
    static void AssertRefused(Player player, (CommandBody Command, int Code)[] refused) =>
        Assert.Equal(
            refused.Select(row => (row.Command.GetType().Name, row.Code)),
            refused.Select(row => (row.Command.GetType().Name, player.CodeOf(row.Command)))
        );
}
