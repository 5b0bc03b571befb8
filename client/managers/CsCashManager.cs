using ClientCommon;

namespace Mrvn;

/// <summary>How the last purchase ended in the store, until the server has acknowledged it.</summary>
public enum EnPurchaseState { None, Complete, Cancel, Fail, InventoryFullError }

/// <summary>
/// Purchases: the server opens one, the store takes the payment, and the server is told the outcome and credits it once. A report that got
/// lost is sent again at the next login.
/// </summary>
[Properties]
public partial class CsCashManager : CsManager
{
    static readonly Guid s_guidNone = default;

    [Lasts(EnUntil.End)] bool m_bStoreKitInitialized;
    readonly List<CsCashProductPurchaseCount> m_listCsCashProductPurchaseCount = [];

    // The last purchase, kept until the server knows how it ended.
    [Lasts(EnUntil.OtherAccount), As(null)] Guid m_guidPurchaseId;
    [Lasts(EnUntil.OtherAccount), As(null)] int m_nProductId;
    [Lasts(EnUntil.OtherAccount), As("PurchaseState")] EnPurchaseState m_enPurchaseState;
    [Lasts(EnUntil.OtherAccount), As(null)] string m_strFailReason = "";

    public static CsCashManager Instance => CsSingleton<CsCashManager>.GetInstance();

    public event Delegate? EventCashProductPurchaseComplete;
    public event Delegate? EventCashProductPurchaseCancel;
    public event Delegate? EventCashProductPurchaseFail;
    public event Delegate? EventDisableDimImage;

    /// <summary>A purchase is in progress; no other can be started until its outcome is known.</summary>
    public bool IsPurchasing { get; private set; }

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            cashProductPurchaseCounts: login.cashProductPurchaseCounts,
            bFirstChargeEventObjectiveCompleted: login.firstChargeEventObjectiveCompleted,
            bFirstChargeEventRewarded: login.firstChargeEventRewarded, nRechargeEventAccUnOwnDia: login.rechargeEventAccUnOwnDia,
            bRechargeEventRewarded: login.rechargeEventRewarded, chargeEvent: login.chargeEvent,
            nDailyChargeEventAccUnOwnDia: login.dailyChargeEventAccUnOwnDia,
            anRewardedDailyChargeEventMissions: login.rewardedDailyChargeEventMissions, consumeEvent: login.consumeEvent,
            nDailyConsumeEventAccDia: login.dailyConsumeEventAccDia,
            anRewardedDailyConsumeEventMissions: login.rewardedDailyConsumeEventMissions,
            dtDate: login.date);

    public void Init(
        PDCashProductPurchaseCount[]? cashProductPurchaseCounts, bool bFirstChargeEventObjectiveCompleted, bool bFirstChargeEventRewarded,
        int nRechargeEventAccUnOwnDia, bool bRechargeEventRewarded, PDAccountChargeEvent? chargeEvent, int nDailyChargeEventAccUnOwnDia,
        int[]? anRewardedDailyChargeEventMissions, PDAccountConsumeEvent? consumeEvent, int nDailyConsumeEventAccDia,
        int[]? anRewardedDailyConsumeEventMissions, DateTime dtDate)
    {
        Subscribe();
        m_listCsCashProductPurchaseCount.Refill((cashProductPurchaseCounts ?? []).Select(count => new CsCashProductPurchaseCount(count)));
        (m_bFirstChargeEventObjectiveCompleted, m_bFirstChargeEventRewarded) = (
            bFirstChargeEventObjectiveCompleted,
            bFirstChargeEventRewarded
        );
        (m_nRechargeEventAccUnOwnDia, m_bRechargeEventRewarded) = (nRechargeEventAccUnOwnDia, bRechargeEventRewarded);
        m_csAccountChargeEvent = chargeEvent == null ? m_csAccountChargeEvent : new(chargeEvent);
        m_csAccountConsumeEvent = consumeEvent == null ? m_csAccountConsumeEvent : new(consumeEvent);
        m_dtDailyChargeEventDate = m_dtDailyConsumeEventDate = dtDate;
        (m_nDailyChargeEventAccUnOwnDia, m_nDailyConsumeEventAccDia) = (nDailyChargeEventAccUnOwnDia, nDailyConsumeEventAccDia);
        m_listRewardedDailyChargeEventMission.Refill(anRewardedDailyChargeEventMissions);
        m_listRewardedDailyConsumeEventMission.Refill(anRewardedDailyConsumeEventMissions);
        TellLastPurchase();
        OnEventDisableDimImage();
    }

    void TellLastPurchase()
    {
        if (m_enPurchaseState is not (EnPurchaseState.Complete or EnPurchaseState.Cancel or EnPurchaseState.Fail))
            return;
        Alert(
            Text(
                m_enPurchaseState switch
                {
                    EnPurchaseState.Complete => "A125_TXT_00019",
                    EnPurchaseState.Cancel => "A125_TXT_00020",
                    _ => "A125_TXT_00021",
                }
            )
        );
        WhenFree(SendReport);
    }

    public CsCashProductPurchaseCount? GetCashProductPurchaseCount(int nProductId) =>
        m_listCsCashProductPurchaseCount.Find(nProductId, count => count.ProductId);

    /// <summary>Whether the account has never bought this product. First purchases may come with a bonus.</summary>
    public bool IsFirstPurchase(int nProductId) => GetCashProductPurchaseCount(nProductId) is not { Count: > 0 };

    void AddCashProductPurchaseCount(int nProductId, int nCount)
    {
        if (GetCashProductPurchaseCount(nProductId) is { } count)
            count.Count += nCount;
        else
            m_listCsCashProductPurchaseCount.Add(new(nProductId, nCount));
    }

    public void OnEventDisableDimImage()
    {
        IsPurchasing = false;
        EventDisableDimImage?.Invoke();
    }

    // The store

    public void InitializeStoreKit()
    {
        if (m_bStoreKitInitialized)
            return;
        switch (CsConfiguration.Instance.PlatformId)
        {
            case CsConfiguration.EnPlatformID.Android:
                SendStoreKitInitNACommand(CsConfiguration.Instance.SystemSetting?.GooglePublicKey);
                break;
            case CsConfiguration.EnPlatformID.iOS: SendStoreKitInitNACommand(""); break;
        }
    }

    void SendStoreKitInitNACommand(string? sPublicKey)
    {
        var command = new StoreKitInitNACommand { PublicKey = string.IsNullOrEmpty(sPublicKey) ? null : sPublicKey };
        command.Finished += OnEventResStoreKitInit;
        command.Run();
    }

    void OnEventResStoreKitInit(object? sender, EventArgs e)
    {
        var command = (StoreKitInitNACommand)sender!;
        if (command.isAllOK)
        {
            m_bStoreKitInitialized = true;
            StoreKitGetProducts();
        }
        else if (command.isOK)
            Alert("StoreKitInitNAResponse Error :" + command.response?.errorMessage);
        else
            Alert("StoreKitInitNACommand Error :" + command.error?.Message);
    }

    /// <summary>The prices come with the game data, so the shop can open right away.</summary>
    public void StoreKitGetProducts() => CsGameEventUIToUI.Instance.OnEventOpenPopupCharging(true);

    // Purchasing

    public void SendCashProductPurchaseStart(int nProductId)
    {
        if (!IsPurchasing)
            Command(
                new CashProductPurchaseStartCommandBody { productId = nProductId, storeType = (int)CsConfiguration.Instance.PlatformId },
                () => (IsPurchasing, m_nProductId) = (true, nProductId)
            );
    }

    void OnEventResCashProductPurchaseStart(int nReturnCode, CashProductPurchaseStartResponseBody responseBody)
    {
        if (IsRefused(nReturnCode, "A159_ERROR_00101"))
            return;
        m_guidPurchaseId = responseBody.purchaseId;
        SendStoreKitPurchaseNACommand();
    }

    void SendStoreKitPurchaseNACommand()
    {
        if (CsGameData.Instance.GetCashProduct(m_nProductId)?.InAppProduct is not { } product)
        {
            OnEventDisableDimImage();
            return;
        }
        var configuration = CsConfiguration.Instance;
        var command = new StoreKitPurchaseNACommand
        {
            AuthServerUrl = configuration.AuthServerApiUrl,
            UserAccessToken = configuration.User!.AccessToken,
            VirtualGameServerId = configuration.GameServerSelected!.VirtualGameServerId,
            HeroId = MyHero.HeroId.ToString(),
            ProductId = product.InAppProductKey,
            LogId = m_guidPurchaseId.ToString(),
        };
        command.Finished += OnEventResStoreKitPurchase;
        command.Run();
    }

    void OnEventResStoreKitPurchase(object? sender, EventArgs e)
    {
        var command = (StoreKitPurchaseNACommand)sender!;
        var (strWhere, strError) = command.isOK
            ? ("StoreKitPurchaseNAResponse", command.response?.errorMessage)
            : ("StoreKitPurchaseNACommand", command.error?.Message);
        if (!command.isAllOK)
            Log.Info($"{strWhere} Error :{strError}");
        // If the store's response can't be read, the player may have paid, so report a failure, not a cancellation.
        m_enPurchaseState = command.isAllOK ? EnPurchaseState.Complete
            : command.isOK && command.response!.result == StoreKitPurchaseNAResponse.kResult_Canceled ? EnPurchaseState.Cancel
            : EnPurchaseState.Fail;
        m_strFailReason = strError ?? "";
        WhenFree(SendReport);
    }

    // Reporting the outcome

    void SendReport()
    {
        switch (m_enPurchaseState)
        {
            case EnPurchaseState.Complete: SendCashProductPurchaseComplete(); break;
            case EnPurchaseState.Cancel: SendCashProductPurchaseCancel(); break;
            case EnPurchaseState.Fail: SendCashProductPurchaseFail(m_strFailReason); break;
        }
    }

    void SendCashProductPurchaseComplete() => Command(new CashProductPurchaseCompleteCommandBody { purchaseId = m_guidPurchaseId });
    void SendCashProductPurchaseCancel() => Command(new CashProductPurchaseCancelCommandBody { purchaseId = m_guidPurchaseId });
    void SendCashProductPurchaseFail(string strFailReason) =>
        Command(new CashProductPurchaseFailCommandBody { purchaseId = m_guidPurchaseId, failReason = strFailReason });

    void OnEventResCashProductPurchaseComplete(int nReturnCode, CashProductPurchaseCompleteResponseBody responseBody)
    {
        if (IsRefused(nReturnCode, "A159_ERROR_00401", "A159_ERROR_00402"))
            return;
        EndPurchase();
        AddCashProductPurchaseCount(m_nProductId, 1);
        (MyHero.UnOwnDia, MyHero.VipPoint) = (responseBody.unOwnDia, responseBody.vipPoint);
        EventCashProductPurchaseComplete?.Invoke();
    }

    void OnEventResCashProductPurchaseCancel(int nReturnCode, CashProductPurchaseCancelResponseBody responseBody)
    {
        if (IsRefused(nReturnCode, "A159_ERROR_00201", "A159_ERROR_00202"))
            return;
        EndPurchase();
        EventCashProductPurchaseCancel?.Invoke();
    }

    void OnEventResCashProductPurchaseFail(int nReturnCode, CashProductPurchaseFailResponseBody responseBody)
    {
        if (IsRefused(nReturnCode, "A159_ERROR_00301", "A159_ERROR_00302"))
            return;
        EndPurchase();
        EventCashProductPurchaseFail?.Invoke();
    }

    void EndPurchase() => (m_enPurchaseState, m_guidPurchaseId, IsPurchasing) = (EnPurchaseState.None, s_guidNone, false);

    /// <summary>Unlocks the shop and tells the player the reason if the command was refused.</summary>
    bool IsRefused(int nReturnCode, params string[] astrKeys)
    {
        if (nReturnCode == 0)
            return false;
        OnEventDisableDimImage();
        return !Succeeded(nReturnCode, astrKeys);
    }
}
