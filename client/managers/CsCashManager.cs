using ClientCommon;

namespace Mrvn;

/// <summary>Purchases, and the events that reward them.</summary>
public partial class CsCashManager : CsManager
{
    public static CsCashManager Instance => CsSingleton<CsCashManager>.GetInstance();

    public void Init(
        PDCashProductPurchaseCount[]? cashProductPurchaseCounts, bool bFirstChargeEventObjectiveCompleted, bool bFirstChargeEventRewarded,
        int nRechargeEventAccUnOwnDia, bool bRechargeEventRewarded, PDAccountChargeEvent? chargeEvent, int nDailyChargeEventAccUnOwnDia,
        int[]? anRewardedDailyChargeEventMissions, PDAccountConsumeEvent? consumeEvent, int nDailyConsumeEventAccDia,
        int[]? anRewardedDailyConsumeEventMissions, DateTime dtDate) => Subscribe();

    public bool CheckFirstChargingEvent() => false;
    public bool CheckReChargingEvent() => false;
    public bool CheckChargingEvent() => false;
    public bool CheckDailyChargingEvent() => false;
    public bool CheckConsumptionEvent() => false;
    public bool CheckDailyConsumptionEvent() => false;
}
