/*
 * Takes a purchase from the shop to the credited gems. SendCashProductPurchaseStart gets an id
 * from the server, StoreKitPurchaseNACommand takes the payment, and SendReport tells the server
 * the outcome, whose response ends the purchase. A CsPurchase stays in m_listPurchase from the
 * moment the store is asked until a report of it succeeds, so Init can send lost reports again.
 * IsPurchasing locks the shop meanwhile, and m_csReported tells the response handlers which
 * purchase a response is about. Init also loads the purchase counts and the totals of the reward
 * events.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>How the last purchase ended in the store, until the server has acknowledged it.</summary>
public enum EnPurchaseState { None, Complete, Cancel, Fail, InventoryFullError }

/// <summary>
/// Purchases: the server opens one, the store takes the payment, and the server is told the outcome and credits it once. The store may take
/// its time, even until after the next login. A report that got lost is sent again then.
/// </summary>
[Properties]
public partial class CsCashManager : CsManager
{
    /// <summary>A purchase that the store has been asked to take the payment for.</summary>
    sealed class CsPurchase(Guid guidId, int nProductId)
    {
        /// <summary>
        /// Taken once, when the purchase is created, while the static Buyer property is read anew
        /// on each use. IsMine compares the two.
        /// </summary>
        readonly (string?, int?) m_buyer = Buyer;

        public Guid Id => guidId;
        public int ProductId => nProductId;

        /// <summary>None while the store is busy with it.</summary>
        public EnPurchaseState State { get; set; }
        public string FailReason { get; set; } = "";

        /// <summary>Another account must not report it.</summary>
        public bool IsMine => m_buyer == Buyer;

        /// <summary>
        /// The same user on another virtual server counts as a different buyer: a purchase begun on
        /// server 1 isn't reported while server 2 is selected, but waits in the list.
        /// </summary>
        static (string?, int?) Buyer =>
            (CsConfiguration.Instance.User?.UserId, CsConfiguration.Instance.GameServerSelected?.VirtualGameServerId);
    }

    /// <summary>
    /// Set only after a successful start, so a failed one can be tried again.
    /// </summary>
    [Lasts(EnUntil.End)] bool m_bStoreKitInitialized;
    readonly List<CsCashProductPurchaseCount> m_listCsCashProductPurchaseCount = [];

    /// <summary>Purchases until the server knows how they ended.</summary>
    [Lasts(EnUntil.End), As(null)] readonly List<CsPurchase> m_listPurchase = [];

    // What the last command was about.
    [As(null)] int m_nProductId;
    /// <summary>
    /// Set by SendReport right before the command. The response handlers rely on it, so a second
    /// report must not start before the first is answered; SendReport is therefore called through
    /// WhenFree.
    /// </summary>
    [As(null)] CsPurchase? m_csReported;

    public static CsCashManager Instance => CsSingleton<CsCashManager>.GetInstance();

    public event Delegate? EventCashProductPurchaseComplete;
    public event Delegate? EventCashProductPurchaseCancel;
    public event Delegate? EventCashProductPurchaseFail;
    public event Delegate? EventDisableDimImage;

    /// <summary>A purchase is in progress. Until its outcome is known, the player can only close the store.</summary>
    public bool IsPurchasing { get; private set; }

    /// <summary>
    /// The newest outcome, because a purchase moves to the end of the list when it goes to the
    /// store. One still at the store doesn't count.
    /// </summary>
    public EnPurchaseState PurchaseState => Unreported.LastOrDefault()?.State ?? EnPurchaseState.None;

    IEnumerable<CsPurchase> Unreported =>
        m_listPurchase.Where(purchase => purchase.IsMine && purchase.State != EnPurchaseState.None);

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
        // A login without progress keeps the object at hand; ChargeProgress later ignores it if
        // its event id doesn't fit.
        m_csAccountChargeEvent = chargeEvent == null ? m_csAccountChargeEvent : new(chargeEvent);
        m_csAccountConsumeEvent = consumeEvent == null ? m_csAccountConsumeEvent : new(consumeEvent);
        m_dtDailyChargeEventDate = m_dtDailyConsumeEventDate = dtDate;
        (m_nDailyChargeEventAccUnOwnDia, m_nDailyConsumeEventAccDia) = (nDailyChargeEventAccUnOwnDia, nDailyConsumeEventAccDia);
        m_listRewardedDailyChargeEventMission.Refill(anRewardedDailyChargeEventMissions);
        m_listRewardedDailyConsumeEventMission.Refill(anRewardedDailyConsumeEventMissions);
        // The store has finished these, but no report of them has succeeded. The loop runs over a
        // copy, because a successful report removes its purchase from m_listPurchase.
        foreach (var purchase in Unreported.ToArray())
        {
            Alert(Text(OutcomeKeyOf(purchase.State)));
            WhenFree(() => SendReport(purchase));
        }
        // Unlocks the shop even if a purchase is still at the store; the start response recognizes
        // that one by its id.
        OnEventDisableDimImage();
    }

    /// <summary>The text that tells the player how a purchase ended.</summary>
    internal static string OutcomeKeyOf(EnPurchaseState enPurchaseState) => enPurchaseState switch
    {
        EnPurchaseState.Complete => "A125_TXT_00019",
        EnPurchaseState.Cancel => "A125_TXT_00020",
        _ => "A125_TXT_00021",
    };

    public CsCashProductPurchaseCount? GetCashProductPurchaseCount(int nProductId) =>
        m_listCsCashProductPurchaseCount.Find(nProductId, count => count.ProductId);

    /// <summary>Whether the account has never bought this product. First purchases may come with a bonus.</summary>
    public bool IsFirstPurchase(int nProductId) => GetCashProductPurchaseCount(nProductId) is not { Count: > 0 };

    void AddCashProductPurchaseCount(int nProductId, int nCount)
    {
        // Adds to the count from the login or begins one: 2 on record and 1 more make 3, without
        // an entry it is 1.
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
        // Subscribed before Run, so that a command that finishes at once isn't missed.
        command.Finished += OnEventResStoreKitInit;
        command.Run();
    }

    /// <summary>
    /// Three outcomes: isAllOK opens the shop; isOK alone means that a response came but reports an
    /// error; otherwise the command itself failed. After both failures m_bStoreKitInitialized stays
    /// false.
    /// </summary>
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
        // The lock is set in the callback, so a start that Command turns down doesn't leave the
        // shop locked. The product number is kept for the response.
        if (!IsPurchasing)
            Command(
                new CashProductPurchaseStartCommandBody { productId = nProductId, storeType = (int)CsConfiguration.Instance.PlatformId },
                () => (IsPurchasing, m_nProductId) = (true, nProductId)
            );
    }

    /// <summary>
    /// The purchase id decides what happens. An unknown id goes to the store as a new purchase. A
    /// known one that is paid is only reported again, one that was cancelled or failed goes back to
    /// the store, and one still at the store (None) unlocks the shop and shows a notice.
    /// </summary>
    void OnEventResCashProductPurchaseStart(int nReturnCode, CashProductPurchaseStartResponseBody responseBody)
    {
        if (IsRefused(nReturnCode, "A159_ERROR_00101"))
            return;
        // The server goes on with a purchase of the day that it hasn't heard the end of. It must not be paid for twice.
        if (m_listPurchase.Find(responseBody.purchaseId, purchase => purchase.Id) is not { } begun)
            SendStoreKitPurchaseNACommand(new(responseBody.purchaseId, m_nProductId));
        else if (begun.State == EnPurchaseState.Complete)
            WhenFree(() => SendReport(begun));
        else if (begun.State != EnPurchaseState.None)
            SendStoreKitPurchaseNACommand(begun);
        else
        {
            OnEventDisableDimImage();
            Alert(Text("A125_TXT_WAITING"));
        }
    }

    void SendStoreKitPurchaseNACommand(CsPurchase purchase)
    {
        // Without a product for the store no command runs, so no later callback would unlock the
        // shop; it has to happen here.
        if (CsGameData.Instance.GetCashProduct(purchase.ProductId)?.InAppProduct is not { } product)
        {
            OnEventDisableDimImage();
            return;
        }
        var configuration = CsConfiguration.Instance;
        // The purchase travels in stateData, because several may be open and the callback must
        // know which one ended. A user and a selected server are required here; without them this
        // throws.
        var command = new StoreKitPurchaseNACommand
        {
            AuthServerUrl = configuration.AuthServerApiUrl,
            UserAccessToken = configuration.User!.AccessToken,
            VirtualGameServerId = configuration.GameServerSelected!.VirtualGameServerId,
            HeroId = MyHero.HeroId.ToString(),
            ProductId = product.InAppProductKey,
            LogId = purchase.Id.ToString(),
            stateData = purchase,
        };
        // Hides an earlier cancellation or failure from Unreported while the store works on it
        // again; otherwise a login in between would report the old outcome.
        purchase.State = EnPurchaseState.None;
        // Moves a repeated purchase to the end instead of listing it twice; for a new one Remove
        // does nothing. It is listed before Run, so that it is on record however long the store
        // takes.
        m_listPurchase.Remove(purchase);
        m_listPurchase.Add(purchase);
        command.Finished += OnEventResStoreKitPurchase;
        command.Run();
    }

    void OnEventResStoreKitPurchase(object? sender, EventArgs e)
    {
        var command = (StoreKitPurchaseNACommand)sender!;
        var purchase = (CsPurchase)command.stateData!;
        var (strWhere, strError) = command.isOK
            ? ("StoreKitPurchaseNAResponse", command.response?.errorMessage)
            : ("StoreKitPurchaseNACommand", command.error?.Message);
        if (!command.isAllOK)
            Log.Info($"{strWhere} Error :{strError}");
        // If the store's response can't be read, the player may have paid, so report a failure, not a cancellation.
        purchase.State = command.isAllOK ? EnPurchaseState.Complete
            : command.isOK && command.response!.result == StoreKitPurchaseNAResponse.kResult_Canceled ? EnPurchaseState.Cancel
            : EnPurchaseState.Fail;
        purchase.FailReason = strError ?? "";
        // The store answers in its own time, perhaps while another command is pending, and the
        // outcome must still reach the server.
        WhenFree(() => SendReport(purchase));
    }

    // Reporting the outcome

    void SendReport(CsPurchase purchase)
    {
        if (!purchase.IsMine)
            return; // until its account is back
        m_csReported = purchase;
        // None sends nothing: the purchase may have gone back to the store while this report
        // waited in WhenFree.
        switch (purchase.State)
        {
            case EnPurchaseState.Complete: SendCashProductPurchaseComplete(purchase.Id); break;
            case EnPurchaseState.Cancel: SendCashProductPurchaseCancel(purchase.Id); break;
            case EnPurchaseState.Fail: SendCashProductPurchaseFail(purchase.Id, purchase.FailReason); break;
        }
    }

    void SendCashProductPurchaseComplete(Guid guidId) => Command(new CashProductPurchaseCompleteCommandBody { purchaseId = guidId });
    void SendCashProductPurchaseCancel(Guid guidId) => Command(new CashProductPurchaseCancelCommandBody { purchaseId = guidId });
    void SendCashProductPurchaseFail(Guid guidId, string strFailReason) =>
        Command(new CashProductPurchaseFailCommandBody { purchaseId = guidId, failReason = strFailReason });

    void OnEventResCashProductPurchaseComplete(int nReturnCode, CashProductPurchaseCompleteResponseBody responseBody)
    {
        // A refused report leaves the purchase in the list with its state, so Init sends it again
        // at the next login.
        if (IsRefused(nReturnCode, "A159_ERROR_00401", "A159_ERROR_00402"))
            return;
        // EndPurchase takes the purchase off the list, but m_csReported still holds it for the
        // count below. The event comes last, when the count, the balance and the VIP points are up
        // to date.
        EndPurchase();
        AddCashProductPurchaseCount(m_csReported!.ProductId, 1);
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

    void EndPurchase()
    {
        // From here on Init can't report this purchase again, so this must happen only after the
        // server has accepted the report.
        m_listPurchase.Remove(m_csReported!);
        IsPurchasing = false;
    }

    /// <summary>Unlocks the shop and tells the player the reason if the command was refused.</summary>
    bool IsRefused(int nReturnCode, params string[] astrKeys)
    {
        // 0 means success. Otherwise the shop is unlocked before Succeeded deals with the code, so
        // that the player can go on after a refusal.
        if (nReturnCode == 0)
            return false;
        OnEventDisableDimImage();
        return !Succeeded(nReturnCode, astrKeys);
    }
}
