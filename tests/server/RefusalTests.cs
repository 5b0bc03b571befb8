using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What is refused changes nothing, and everything else is still there after a restart.</summary>
public sealed class RefusalTests : BraveWorld
{
    static readonly (CommandBody Command, int Code)[] s_refused =
    [
        (new MainGearEnchantCommandBody(), Refusal.NotAllowed), (new MainGearTransitCommandBody(), Refusal.NotAllowed), (new MainGearRefineCommandBody(), Refusal.NotAllowed),
        (new MainGearDisassembleCommandBody(), Refusal.NotAllowed), (new MainGearEnchantLevelSetActivateCommandBody { setNo = 1 }, Refusal.NotAllowed),
        (new SubGearLevelUpCommandBody { subGearId = 1 }, 101), (new SubGearGradeUpCommandBody { subGearId = 1 }, 101), (new SubGearQualityUpCommandBody { subGearId = 1 }, 102),
        (new SoulstoneSocketMountCommandBody { subGearId = 1, itemId = Ids.Item.RubySoulstone }, 102), (new SoulstoneSocketMountCommandBody { subGearId = 1, itemId = Ids.Item.FireRune }, 101),
        (new RuneSocketMountCommandBody { subGearId = 1, itemId = Ids.Item.FireRune }, 101), (new SubGearSoulstoneLevelSetActivateCommandBody { setNo = 1 }, Refusal.NotAllowed),
        (new MountLevelUpCommandBody { mountId = Ids.Mount.Stag }, Refusal.NotAllowed), (new MountAwakeningLevelUpCommandBody { mountId = Ids.Mount.Stag }, 101),
        (new MountGearPickBoxMakeCommandBody { mountGearPickBoxItemId = Ids.Item.TackBox }, 105), (new WingEquipCommandBody { wingId = 1 }, Refusal.NotAllowed), (new WingEnchantCommandBody { wingPartId = 1 }, 101),
        (new SkillLevelUpCommandBody { skillId = 2 }, 101), (new SkillLevelUpCommandBody { skillId = 5 }, 101),
        (new SimpleShopBuyCommandBody { productId = 1, count = 1 }, 101), (new SimpleShopBuyCommandBody { productId = 1, count = -1 }, Refusal.NotAllowed), (new SimpleShopSellCommandBody { slotIndices = [99] }, Refusal.NotAllowed),
        (new NpcShopProductBuyCommandBody { productId = 1 }, Refusal.NotAllowed), (new DiaShopProductBuyCommandBody { productId = 1, count = 1 }, 107), (new HonorShopProductBuyCommandBody { productId = 1, count = 1 }, 101),
        (new WarehouseWithdrawCommandBody(), Refusal.NotAllowed), (new WarehouseSlotExtendCommandBody { extendSlotCount = 1 }, 102), (new InventorySlotExtendCommandBody { extendSlotCount = 99 }, 101),
        (new ItemComposeCommandBody { materialItemId = Ids.Item.WhetstoneShard, owned = true }, 102), (new GoldItemUseCommandBody { slotIndex = 0, useCount = -5 }, Refusal.NotAllowed), (new HeroAttrPotionUseCommandBody { potionAttrId = 1 }, 102),
        (new RankAcquireCommandBody { targetRankNo = 3 }, 101), (new RankActiveSkillSelectCommandBody { targetSkillId = 1 }, 101), (new NationDonateCommandBody { entryId = 1 }, 102), (new ChattingMessageSendCommandBody { type = 1, messages = ["Cheap gold!"] }, 103), (new NationTransmissionCommandBody { npcId = 1, nationId = 2 }, 104),
        (new LevelUpRewardReceiveCommandBody { entryId = 1 }, Refusal.NotAllowed), (new VipLevelRewardReceiveCommandBody { vipLevel = 1 }, 101), (new OpenGiftReceiveCommandBody { day = 3 }, 101),
        (new Open7DayEventMissionRewardReceiveCommandBody { missionId = 3 }, 102), (new Open7DayEventProductBuyCommandBody { productId = 1 }, 104), (new Open7DayEventRewardReceiveCommandBody(), 101),
        (new RetrieveGoldCommandBody { retrievalId = 1 }, 101), (new TaskConsignmentStartCommandBody { consignmentId = 99 }, 102), (new FearAltarHalidomElementalRewardReceiveCommandBody { elementalId = 1 }, 101),
        (new PartyInviteCommandBody(), 101), (new PartyApplyCommandBody(), 101), (new HeroInfoCommandBody(), 101), (new StaminaBuyCommandBody(), 102),
    ];

    [Fact]
    public void What_is_refused_changes_nothing()
    {
        var player = Enter("Ayla");
        Change(player, hero => (Game.The<SubGears>().Give(hero, 1, 0), Game.The<Mounts>().Give(hero, Ids.Mount.Stag)).ToString());
        player.Walk(new(Data.npcs[0].xPosition, 0, Data.npcs[0].zPosition));
        var before = Everything(player);
        Assert.Equal(s_refused.Select(refused => (refused.Command.GetType().Name, refused.Code)), s_refused.Select(refused => (refused.Command.GetType().Name, CodeOf(player, refused.Command))));
        Assert.Equal(before, Everything(player));
        Assert.DoesNotContain(Log, line => line.Contains("failed"));
    }

    [Fact]
    public void Everything_is_there_after_a_restart()
    {
        var player = Veteran("Ayla", level: 20);
        Pass(60);       // the world looks for its strongest hero once a minute
        Change(player, hero => (Game.The<SubGears>().Give(hero, 1, 0), Game.The<Wings>().Give(hero, 2), Game.The<MountGears>().Give(hero, 101, true, 0)).ToString());
        Give(player, (Ids.Item.SkillPage, 5), (Ids.Item.PolishingCloth, 9), (Ids.Item.RefiningSalt, 9), (Ids.Item.ExpScroll, 1));
        CommandBody[] deeds =
        [
            new SkillLevelUpCommandBody { skillId = 1 }, new SubGearQualityUpCommandBody { subGearId = 1 }, new ExpScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.ExpScroll) }, new DiaShopProductBuyCommandBody { productId = 1, count = 2 },
            new WarehouseDepositCommandBody { inventorySlotIndices = [0, 1] }, new RankAcquireCommandBody { targetRankNo = 1 }, new NationDonateCommandBody { entryId = 1 }, new MailReceiveAllCommandBody(), new OpenGiftReceiveCommandBody { day = 1 },
            new PartyCreateCommandBody(), new BattleSettingSetCommandBody { lootingItemMinGrade = 2 }, new StaminaBuyCommandBody(), new AttendRewardReceiveCommandBody { attendDay = 1 }, new TodayMissionTutorialStartCommandBody(),
        ];
        Assert.All(deeds, deed => Assert.Equal((deed.GetType().Name, 0), (deed.GetType().Name, CodeOf(player, deed))));
        var before = Everything(player);
        Assert.Equal(before, Everything(AfterRestart(player)));
    }

    static int CodeOf(Player player, CommandBody command) => player.Try(MessageNames.CommandOf(command.GetType()), command.Serialize()).returnCode;
}
