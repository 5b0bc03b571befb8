/*
 * Follows one supply run from the order to its completion or failure. The Send methods issue
 * commands, and the handlers apply the server's answers to the cart, the stops and the end time
 * before they raise their events. The state of the run isn't stored: QuestState derives it from
 * the end time and the stops still ahead, so these two must be kept right. Login restores a run
 * that is under way, and Reset clears it after completion or failure.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Accepted means that stops are still ahead, Executed that only the NPC at the end is left.
/// </summary>
public enum EnSupplySupportState { None, Accepted, Executed }

/// <summary>
/// The supply run: the hero drives a cart past several stops, where it may be exchanged for a better one, to the NPC at the end.
/// </summary>
[Properties]
public partial class CsSupplySupportQuestManager : CsQuestManager
{
    /// <summary>With the best cart there is no reason to stop.</summary>
    const int c_nBestCart = 5;

    /// <summary>The stops still ahead.</summary>
    [As("CsSupplySupportQuestWayPointList")] readonly List<CsSupplySupportQuestWayPoint> m_listCsSupplySupportQuestWayPoint = [];
    /// <summary>
    /// Runs started on the day in the next field, as counted by the server; IsOffered compares the
    /// count with LimitCount.
    /// </summary>
    [Daily] int m_nDailySupplySupportQuestCount;
    [Daily] DateTime m_dtSupplySupportQuestCountDate;
    CsSupplySupportQuestCart? m_csSupplySupportQuestCart;
    CsSupplySupportQuestOrder? m_csSupplySupportQuestOrder;

    /// <summary>When the time is up; 0 without a run.</summary>
    float m_flRemainingTime;

    // Where the hero left the cart
    int m_nCartContinentId;
    long m_lCartInstanceId;
    Vector3 m_vtCartPosition;
    float m_flCartRotationY;

    // Arguments of the last command
    [As(null)] int m_nOrderId;
    [As(null)] int m_nWaypoint;

    public static CsSupplySupportQuestManager Instance => CsSingleton<CsSupplySupportQuestManager>.GetInstance();

    /// <summary>
    /// Handlers are passed on to EventChanged, so both names share one list of subscribers.
    /// </summary>
    public event Delegate? EventUpdateState { add => EventChanged += value; remove => EventChanged -= value; }
    public event Delegate<PDSupplySupportQuestCartInstance>? EventSupplySupportQuestAccept;
    public event Delegate<int, int>? EventSupplySupportQuestCartChange;
    public event Delegate<bool, long, long, int>? EventSupplySupportQuestComplete;
    public event Delegate? EventSupplySupportQuestFail;
    // Nothing is shown for this: the items are in the inventory.
    public event Delegate<PDItemBooty>? EventSupplySupportQuestCartDestructionReward;

    public static CsSupplySupportQuest? SupplySupportQuest => CsGameData.Instance.SupplySupportQuest;

    public override void Login(HeroLoginResponseBody login)
    {
        Init(login.supplySupportQuest);
        DailySupplySupportQuestCount = login.dailySupplySupportQuestStartCount;
    }

    public void Init(PDHeroSupplySupportQuest? supplySupportQuest)
    {
        Subscribe();
        if (supplySupportQuest is not { } quest)
            return;
        SaveCart(quest.cartContinentId, quest.cartInstanceId, Net.CsMrvnSession.Translate(quest.cartPosition), quest.cartRotationY);
        m_csSupplySupportQuestOrder = SupplySupportQuest?.GetSupplySupportQuestOrder(quest.orderId);
        // The server sends the time left, which is stored as a point in real time: with Time.Real
        // at 1000 and 300 left, the run ends at 1300. The same is done when a run is accepted.
        m_flRemainingTime = Time.Real + quest.remainingTime;
        // Only stops that the hero hasn't visited are added; if the server sends no list of
        // visited stops, all of them are still ahead.
        m_listCsSupplySupportQuestWayPoint.AddRange(
            (SupplySupportQuest?.SupplySupportQuestWayPointList ?? []).Where(stop =>
                quest.visitedWayPoints?.Contains(stop.WayPoint) != true
            )
        );
        // Must follow the filling of the stops. Take empties the list for the best cart; called
        // earlier, it would clear nothing and the run would stay Accepted.
        Take(quest.cartId);
    }

    /// <summary>
    /// An end time of 0 is what makes QuestState None. Of the saved cart only the instance id is
    /// cleared; its continent, position and rotation keep their last values.
    /// </summary>
    void Reset()
    {
        (m_csSupplySupportQuestCart, m_csSupplySupportQuestOrder, m_flRemainingTime, m_lCartInstanceId) = (null, null, 0, 0);
        m_listCsSupplySupportQuestWayPoint.Clear();
    }

    public void UpdateSupplySupportState(bool bReset)
    {
        if (bReset)
            Reset();
        Heard();
    }

    /// <summary>
    /// Sets the cart by its id. With three stops ahead, receiving cart 5 empties the list, and the
    /// state goes straight from Accepted to Executed.
    /// </summary>
    void Take(int nCartId)
    {
        m_csSupplySupportQuestCart = SupplySupportQuest?.GetSupplySupportQuestCart(nCartId);
        if (nCartId == c_nBestCart)
            m_listCsSupplySupportQuestWayPoint.Clear();
    }

    /// <summary>
    /// The end time is only compared with 0, not with the clock. A run whose time has passed
    /// therefore keeps its state until Reset is called, for example by the server's fail event.
    /// </summary>
    public EnSupplySupportState QuestState =>
        m_flRemainingTime == 0 ? EnSupplySupportState.None
        : m_listCsSupplySupportQuestWayPoint.Count > 0 ? EnSupplySupportState.Accepted
        : EnSupplySupportState.Executed;

    /// <summary>Whether the hero can start another run today.</summary>
    public bool IsOffered => QuestState == EnSupplySupportState.None && SupplySupportQuest is { } quest
        && MyHero.Level >= quest.RequiredHeroLevel && m_nDailySupplySupportQuestCount < quest.LimitCount;

    /// <summary>
    /// A run under way can be played even if it was the last one allowed today, since IsOffered is
    /// false during a run.
    /// </summary>
    protected override bool IsPlayable => QuestState != EnSupplySupportState.None || IsOffered;

    /// <summary>Remembers where the hero left the cart.</summary>
    public void SaveCart(int nContinentId, long lInstanceId, Vector3 vtPosition, float flRotationY) =>
        (m_nCartContinentId, m_lCartInstanceId, m_vtCartPosition, m_flCartRotationY) = (nContinentId, lInstanceId, vtPosition, flRotationY);

    /// <summary>
    /// The order id is kept in m_nOrderId, from which the response handler looks up the order.
    /// </summary>
    public void SendSupplySupportQuestAccept(int nOrderId) =>
        Command(new SupplySupportQuestAcceptCommandBody { orderId = nOrderId }, () => m_nOrderId = nOrderId);

    void OnEventResSupplySupportQuestAccept(int nReturnCode, SupplySupportQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A64_ERROR_001", 5))
            return;
        m_listCsSupplySupportQuestWayPoint.Refill(SupplySupportQuest!.SupplySupportQuestWayPointList);
        Take(responseBody.cartInst.cartId);
        // Only the instance id is known from here; where the cart stands is recorded by SaveCart.
        m_lCartInstanceId = responseBody.cartInst.instanceId;
        m_csSupplySupportQuestOrder = SupplySupportQuest.GetSupplySupportQuestOrder(m_nOrderId);
        (MyHero.Gold, m_flRemainingTime) = (responseBody.gold, Time.Real + responseBody.remainingTime);
        (m_nDailySupplySupportQuestCount, m_dtSupplySupportQuestCountDate) = (
            responseBody.supplySupportQuestDailyStartCount,
            responseBody.date
        );
        MergeSlots(responseBody.changedInventorySlot);
        EventSupplySupportQuestAccept?.Invoke(responseBody.cartInst);
    }

    public void SendSupplySupportQuestCartChange(int nWaypoint) =>
        Command(new SupplySupportQuestCartChangeCommandBody { wayPoint = nWaypoint }, () => m_nWaypoint = nWaypoint);

    /// <summary>The stop counts as passed only after this response.</summary>
    void OnEventResSupplySupportQuestCartChange(int nReturnCode, SupplySupportQuestCartChangeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A64_ERROR_002", 4))
            return;
        // Read before Take replaces the cart, because the event reports the old and the new id. If
        // no cart is known, the old one is reported as 1.
        var nOldCartId = m_csSupplySupportQuestCart?.CartId ?? 1;
        // Passing the last stop empties the list and so makes the run Executed, whatever cart was
        // received; with two stops ahead, one remains and the run stays Accepted.
        m_listCsSupplySupportQuestWayPoint.RemoveFirst(m_nWaypoint, stop => stop.WayPoint);
        Take(responseBody.cartId);
        EventSupplySupportQuestCartChange?.Invoke(nOldCartId, responseBody.cartId);
    }

    public void SendSupplySupportQuestComplete() => Command(new SupplySupportQuestCompleteCommandBody());

    void OnEventResSupplySupportQuestComplete(int nReturnCode, SupplySupportQuestCompleteResponseBody responseBody)
    {
        if (!WasCompleted(nReturnCode, "A64_ERROR_003", 5))
            return;
        // Kept before the new total overwrites it, so that the event can report the gain: 500
        // before and 800 after gives 300.
        var lGold = MyHero.Gold;
        (MyHero.DailyExploitPoint, MyHero.ExploitPoint, MyHero.ExploitPointDate) = (
            responseBody.dailyExploitPoint,
            responseBody.exploitPoint,
            responseBody.date
        );
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (responseBody.gold, responseBody.maxGold);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        // Done before the event is raised, so its listeners already find the state None.
        Reset();
        StopAutoPlay(this);
        EventSupplySupportQuestComplete?.Invoke(
            bLevelUp,
            responseBody.acquiredExp,
            responseBody.gold - lGold,
            responseBody.acquiredExploitPoint
        );
    }

    void OnEventEvtSupplySupportQuestFail(SEBSupplySupportQuestFailEventBody eventBody)
    {
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (eventBody.gold, eventBody.maxGold);
        // The gold has been taken over by now, and the run is cleared before listeners hear of the
        // failure.
        Reset();
        StopAutoPlay(this);
        EventSupplySupportQuestFail?.Invoke();
    }

    /// <summary>
    /// Takes over only the items. The run itself isn't touched here; it ends through the fail or
    /// complete handlers.
    /// </summary>
    void OnEventEvtSupplySupportQuestCartDestructionReward(SEBSupplySupportQuestCartDestructionRewardEventBody eventBody)
    {
        MergeSlots(eventBody.changedInventorySlots);
        EventSupplySupportQuestCartDestructionReward?.Invoke(eventBody.booty);
    }
}
