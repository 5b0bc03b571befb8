using System.Globalization;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// What the main screen looks after once a second.
public partial class CsSceneMainUI
{
    /// <summary>Potions are used by ten-thousandths of the hit points.</summary>
    const int c_nWhole = 10_000;

    int m_nTick;

    void OncePerSecond()
    {
        DrinkHpPotion();
        ExpireCalls();
        CheckScheduleNotices();
        UpdateMainButtons();
        OfferPickBoxes();
        CsAccomplishmentManager.Instance.UpdateAccomplishmentComplete();
        m_nTick++;
        if (Configuration.SystemSetting is { StatusLoggingInterval: > 0 and var nInterval } && m_nTick % nInterval == 0 && CsMrvnSession.Instance.HasPeer)
            SendStatusLogging(CsMrvnSession.Instance.RoundTripTime, 1 / m_flDeltaTime);
        SendNetworkStatus();
        SendBatteryStatus();
    }

    void DrinkHpPotion()
    {
        if (!IsThirsty || CsGameData.Instance.MyHeroTransform == null)
            return;
        if (MyHero.GetInventorySlotByItemId(CsUIData.Instance.HpPotionId) is { } slot)
            CsCommandEventManager.Instance.SendItemUse(slot.Index, 1);
    }

    static bool IsThirsty =>
        MyHero.Hp >= 1 && !CsIngameData.Instance.MyHeroDead
        && (float)CsGameConfig.Instance.HpPotionAutoUseHpRate / c_nWhole >= (float)MyHero.Hp / MyHero.MaxHp
        && CsUIData.Instance.HpPotionRemainingCoolTime <= Time.Real
        && Configuration.GetSettingKey(EnPlayerPrefsKey.AutoPortion) == 1
        && CsUIData.Instance.MenuContentOpen((int)EnMenuContentId.HpPotion);

    // Boxes to choose from are offered again after each journey and level.

    bool m_bImmPickBoxUse;

    [Hears("EventMyHeroLevelUp", "EventSceneLoadComplete")]
    void OnPickBoxesDue() => m_bImmPickBoxUse = true;

    void OfferPickBoxes()
    {
        if (m_bImmPickBoxUse)
            OnEventHeroObjectGot(PickBoxes());
        m_bImmPickBoxUse = false;
    }

    internal static List<CsHeroObject> PickBoxes() =>
    [
        .. from slot in MyHero.InventorySlotList
           where slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item?.ItemType.EnItemType == EnItemType.PickBox
           select new CsHeroItem(slot.InventoryObjectItem!.Item, slot.InventoryObjectItem.Owned, slot.InventoryObjectItem.Count, slot.Index),
    ];

    /// <summary>Offers to use or to put on what the hero has got.</summary>
    partial void OnEventHeroObjectGot(List<CsHeroObject> listCsHeroObject);

    // The buttons of the main screen show a mark where something can be done.

    sealed record Notice(int Group, EnMenuId Menu, Func<bool> IsDue);

    static readonly Notice[] s_aNotice =
    [
        new(1, EnMenuId.Attaniment, () => MyHero.CheckAttainment()),
        new(1, EnMenuId.TodayTask, () => MyHero.CheckTodayTask()),
        new(1, EnMenuId.Mail, () => MyHero.CheckNoticeMail()),
        new(2, EnMenuId.Character, () => MyHero.CheckMainGearEnchantLevelSet() || MyHero.CheckSubGearSoulstoneLevelSet() || MyHero.CheckOrdealQuest() || MyHero.CheckPotionAttr() || CsCostumeManager.Instance.CheckCostumeEnchant()),
        new(2, EnMenuId.Skill, () => MyHero.CheckNoticeSkill()),
        new(2, EnMenuId.Achievement, () => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice()),
        new(2, EnMenuId.Rank, () => MyHero.CheckRankReward() || MyHero.CheckRankSkillLevelUp()),
        new(2, EnMenuId.MainGear, () => MyHero.CheckNoticeMainGearEnchant()),
        new(2, EnMenuId.SubGear, () => MyHero.CheckNoticeSubGearLevelUp() || MyHero.CheckNoticeSubGearSoulstone() || MyHero.CheckNoticeSubGearRune()),
        new(2, EnMenuId.Mount, () => MyHero.CheckMountLevelUp() || MyHero.CheckMountAwakeningLevelUp() || MyHero.CheckMountPotionAttr()),
        new(2, EnMenuId.Wing, () => MyHero.CheckWingEnchant() || MyHero.CheckWingInstall()),
        new(2, EnMenuId.Collection, () => CsCreatureCardManager.Instance.CheckCreatureCardCollictionNotice() || CsBiographyManager.Instance.CheckBiographyNotices()),
        new(2, EnMenuId.Creature, () => CsCreatureManager.Instance.CheckCreatureRear() || CsCreatureManager.Instance.CheckCreatureVaritaion() || CsCreatureManager.Instance.CheckCreatureSwitch() || CsCreatureManager.Instance.CheckCreatureInjection()),
        new(4, EnMenuId.Ranking, () => MyHero.CheckRanking()),
        new(4, EnMenuId.Friend, () => CsBlessingQuestManager.Instance.CheckProspectQuest()),
        new(4, EnMenuId.Guild, () => CsGuildManager.Instance.CheckGuild() || CsGuildManager.Instance.CheckWeeklyObjectiveSettingEnabled()),
        new(4, EnMenuId.Nation, () => MyHero.CheckNation()),
        new(5, EnMenuId.LuckyShop, () => CsLuckyShopManager.Instance.CheckNoticeLuckyShop()),
        new(5, EnMenuId.Support, () => MyHero.CheckSupport()),
        new(5, EnMenuId.Retrieval, () => CsUIData.Instance.MenuOpen((int)EnMenuId.Retrieval)),
        new(6, EnMenuId.Vip, () => MyHero.CheckVipRewardsReceivable()),
        new(6, EnMenuId.OpenGift, () => MyHero.CheckOpenGift()),
        new(6, EnMenuId.RookieGift, () => MyHero.CheckRookieGift()),
        new(6, EnMenuId.Open7Day, () => MyHero.CheckOpen7DayEvent()),
        new(6, EnMenuId.ChargingEvent, () => MyHero.CheckChargingEvent()),
    ];

    void UpdateMainButtons()
    {
        var (bMenu, bLeftTop) = (false, false);
        foreach (var notice in s_aNotice)
        {
            var bDue = notice.IsDue();
            Hub.OnEventMainButtonUpdate(notice.Group, (int)notice.Menu, bDue);
            bMenu |= bDue && notice.Group is 2 or 4 or 5;
            bLeftTop |= bDue && notice.Group == 6;
        }
        Hub.OnEventMenuOpenButtonNoticeUpdate(bMenu);
        Hub.OnEventLeftTopMenuOpenButtonNoticeUpdate(bLeftTop);
    }

    // Reports

    static bool IsConnectedToServices => Configuration.ConnectMode != CsConfiguration.EnConnectMode.ENGINE_ONLY;

    void SendStatusLogging(int nPing, float fFps)
    {
        if (IsConnectedToServices)
            RestService.Instance.Send(new StatusLoggingRequest
            {
                Ping = nPing.ToString(CultureInfo.InvariantCulture),
                FrameRate = fFps.ToString(CultureInfo.InvariantCulture),
                UserId = Configuration.User?.UserId.ToString(),
                HeroId = MyHero.HeroId.ToString(),
            }, null, OnStatusLoggingFailed);
    }

    void OnStatusLoggingFailed(RestError error) => CsLog.E("Net", $"[StatusLogging] 上报失败：{error}");

    void SendNetworkStatus() => Ask(new NetworkStatusNACommand(), ResponseNetworkStatus);
    void SendBatteryStatus() => Ask(new BatteryStatusNACommand(), ResponseBatteryStatus);

    void ResponseNetworkStatus(NetworkStatusNAResponse response)
    {
        Log.Info("ResponseNetworkStatus OK");
        Hub.OnEventNetworkStatus(response.NetworkType ?? "", response.SignalStrength ?? "");
    }

    void ResponseBatteryStatus(BatteryStatusNAResponse response)
    {
        Log.Info("ResponseBatteryStatus OK");
        Hub.OnEventBatteryStatus(response.BatteryStatus ?? "", response.ChargeType ?? "");
    }

    /// <summary>What only the device knows.</summary>
    static void Ask<T>(NativeApiCommand<T> command, Action<T> answer) where T : NativeApiResponse, new()
    {
        if (!IsConnectedToServices)
            return;
        command.Finished += (_, _) =>
        {
            if (!command.isOK)
                Log.Info($"{command.error?.Message}\n{command.Trace()}");
            else if (command.response is T { isOK: true } response)
                answer(response);
            else
                Log.Info($"{command.response?.errorMessage}\n{command.response?.Trace()}");
        };
        command.Run();
    }
}
