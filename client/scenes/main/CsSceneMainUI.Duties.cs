/*
 * Does the work that is due about once per second while hero data exists: drinking potions,
 * refreshing questions and button marks, offering choice boxes and reporting status. OnUpdate
 * calls OncePerSecond, which runs the steps in order. Level-ups and scene loads only set a flag,
 * which OfferAgain consumes on the next run. Ping and frame rate go out through the REST service,
 * while network and battery status are asked of the device and passed to Hub when the answer
 * arrives.
 */
using System.Globalization;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Checks made once per second.
public partial class CsSceneMainUI
{
    /// <summary>Thresholds for using potions are given in ten-thousandths of the maximum hit points.</summary>
    const int c_nWhole = 10_000;

    /// <summary>
    /// Counts runs of OncePerSecond, not exact seconds.
    /// </summary>
    int m_nTick;

    void OncePerSecond()
    {
        DrinkHpPotion();
        ExpireCalls();
        AskQuestions();
        CheckScheduleNotices();
        UpdateMainButtons();
        OfferAgain();
        CsAccomplishmentManager.Instance.UpdateAccomplishmentComplete();
        m_nTick++;
        // An interval of 60 reports on runs 60, 120 and so on. Requiring more than 0 turns
        // reporting off at 0 and also keeps the remainder from dividing by zero. The frame rate
        // comes from the smoothed frame time: 0.02 gives 50.
        if (
            Configuration.SystemSetting is { StatusLoggingInterval: > 0 and var nInterval }
            && m_nTick % nInterval == 0
            && CsMrvnSession.Instance.HasPeer
        )
            SendStatusLogging(CsMrvnSession.Instance.RoundTripTime, 1 / m_flDeltaTime);
        SendNetworkStatus();
        SendBatteryStatus();
    }

    void DrinkHpPotion()
    {
        if (!IsThirsty || CsGameData.Instance.MyHeroTransform == null)
            return;
        if (MyHero.GetInventorySlotByItemId(CsUIData.Instance.HpPotionId) is { } slot)
            CsCommandEventManager.Instance.DrinkHpPotionByItself(slot.Index);
    }

    /// <summary>
    /// A rate of 3000 means 0.3, so a hero with 500 of 2000 points (0.25) drinks and one with 700
    /// (0.35) doesn't. The casts matter, since integer division would cut such fractions to 0. The
    /// cool time is compared with the clock, so it holds the moment when it ends, not a duration.
    /// </summary>
    static bool IsThirsty =>
        MyHero.Hp >= 1 && !CsIngameData.Instance.MyHeroDead
        && (float)CsGameConfig.Instance.HpPotionAutoUseHpRate / c_nWhole >= (float)MyHero.Hp / MyHero.MaxHp
        && CsUIData.Instance.HpPotionRemainingCoolTime <= Time.Real
        && Configuration.GetSettingKey(EnPlayerPrefsKey.AutoPortion) == 1
        && CsUIData.Instance.MenuContentOpen((int)EnMenuContentId.HpPotion);

    // Choice boxes are offered again after each journey and each level-up.

    bool m_bImmPickBoxUse;

    void OnEventMyHeroLevelUp() => m_bImmPickBoxUse = true;

    void OnEventSceneLoadComplete(bool bChangeScene) => m_bImmPickBoxUse = true;

    void OfferAgain()
    {
        if (!m_bImmPickBoxUse)
            return;
        // The boxes join the queue of offers, which leaves out those not worth offering. Several
        // level-ups before this run lead to a single offer.
        OnEventHeroObjectGot(PickBoxes());
        m_bImmPickBoxUse = false;
    }

    /// <summary>
    /// Each slot gives its own entry with its own count and index, so two stacks of the same box
    /// are offered separately.
    /// </summary>
    internal static List<CsHeroObject> PickBoxes() =>
    [
        .. from slot in MyHero.InventorySlotList
           where slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item?.EnItemType == EnItemType.PickBox
           select new CsHeroItem(
               slot.InventoryObjectItem!.Item,
               slot.InventoryObjectItem.Owned,
               slot.InventoryObjectItem.Count,
               slot.Index
           ),
    ];

    /// <summary>The buttons of the main screen show a mark if something can be done.</summary>
    static void UpdateMainButtons()
    {
        var setDue = Notice.DueMenus;
        // Buttons with nothing due are told so as well; otherwise an old mark would stay.
        foreach (var csMenu in Data.MenuList)
            Hub.OnEventMainButtonUpdate(csMenu.MenuGroup, csMenu.MenuId, setDue.Contains((EnMenuId)csMenu.MenuId));
        // Groups 2 to 5 share one mark and group 6 has another. A due menu in group 3 marks its
        // own button and this one.
        Hub.OnEventMenuOpenButtonNoticeUpdate(
            Data.MenuList.Exists(csMenu => csMenu.MenuGroup is 2 or 3 or 4 or 5 && setDue.Contains((EnMenuId)csMenu.MenuId))
        );
        Hub.OnEventLeftTopMenuOpenButtonNoticeUpdate(
            Data.MenuList.Exists(csMenu => csMenu.MenuGroup == 6 && setDue.Contains((EnMenuId)csMenu.MenuId))
        );
    }

    // Reporting

    static bool IsConnectedToServices => Configuration.ConnectMode != CsConfiguration.EnConnectMode.ENGINE_ONLY;

    /// <summary>
    /// The invariant culture keeps the decimal point the same whatever the device's language.
    /// Success needs no handling; a failure is only logged.
    /// </summary>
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

    void OnStatusLoggingFailed(RestError error) => CsLog.WithTag("Net").E($"[StatusLogging] 上报失败：{error}");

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

    /// <summary>Asks for something that only the device knows.</summary>
    static void Ask<T>(NativeApiCommand<T> command, Action<T> answer) where T : NativeApiResponse, new()
    {
        if (!IsConnectedToServices)
            return;
        // Attached before Run, so that a command that finishes at once is still heard. A command
        // can succeed and still bring a response that reports an error, so both are checked before
        // answering.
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
