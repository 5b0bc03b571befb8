/*
 * Keeps the client's state of a trade ship run: the current step, the points and the best records.
 * Requests go out through Command, and their responses and the server's events come back to the
 * handlers here. A handler first updates the state and the hero, then raises the public event, so
 * that scenes and panels read finished values. A run goes from entering through its steps to clear
 * or fail, after which extra experience can be bought, and it can also end by exit, abandonment or
 * banishment.
 */
using ClientCommon;

namespace Mrvn;

// The trade ship: raiders on one deck after another, and barrels full of loot.
public partial class CsDungeonManager
{
    /// <summary>
    /// Has two sources: barrels add to it, while the point event and the clear event replace it
    /// with the server's total.
    /// </summary>
    [OfRun(EnDungeonPlay.TradeShip)] int m_nTradeShipPoint;
    /// <summary>
    /// Null before entering, and also when the game data has no step with the number the server
    /// sent.
    /// </summary>
    [OfRun(EnDungeonPlay.TradeShip)] CsTradeShipStep? m_csTradeShipStep;

    public static CsTradeShip? TradeShip => CsGameData.Instance.TradeShip;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[], int>? EventTradeShipEnter;

    public void TradeShipEnter() => SendTradeShipEnter();
    public void SendTradeShipEnter() => Command(new TradeShipEnterCommandBody());

    void OnEventResTradeShipEnter(int nReturnCode, TradeShipEnterResponseBody responseBody)
    {
        // Without a successful arrival nothing below may run, as play count, step and place all
        // come from the response.
        if (!HasArrived(nReturnCode, "A164_ERROR_003", 1))
            return;
        Match(EnDungeonPlay.TradeShip, null);
        // The count is replaced by the server's, not increased, so a repeated or missed update
        // can't make it drift.
        if (TradeShip is { } row)
            (row.PlayCount, row.PlayDate) = (responseBody.playCount, responseBody.date);
        // Set before Arrived, so that listeners of the enter event already find the current step.
        m_csTradeShipStep = TradeShip?.GetTradeShipStep(responseBody.stepNo);
        Arrived(TradeShip?.LocationId, responseBody, () =>
            EventTradeShipEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
                m_nDifficulty
            )
        );
    }

    // Decks and points

    public event Delegate<
        PDTradeShipMonsterInstance[],
        PDTradeShipAdditionalMonsterInstance[],
        PDTradeShipObjectInstance[]
    >? EventTradeShipStepStart;
    public event Delegate<PDItemBooty>? EventTradeShipObjectDestructionReward;

    void OnEventEvtTradeShipStepStart(SEBTradeShipStepStartEventBody eventBody)
    {
        // The step is replaced before StepStarted gets the callback, so whoever handles the new
        // monsters and barrels sees the step they belong to.
        m_csTradeShipStep = TradeShip?.GetTradeShipStep(eventBody.stepNo);
        StepStarted(() => EventTradeShipStepStart?.Invoke(eventBody.monsterInsts, eventBody.additionalMonsterInsts, eventBody.objectInsts));
    }

    void OnEventEvtTradeShipObjectDestructionReward(SEBTradeShipObjectDestructionRewardEventBody eventBody)
    {
        // Here the event carries only the barrel's own points: 100 and a barrel of 30 make 130. A
        // later point event with 150 then sets 150, whatever was added before.
        m_nTradeShipPoint += eventBody.point;
        MergeSlots(eventBody.changedInventorySlots);
        EventTradeShipObjectDestructionReward?.Invoke(eventBody.booty);
    }

    public event Delegate? EventTradeShipPointAcquisition;
    public event Delegate<bool, long, PDItemBooty>? EventTradeShipClear;
    public event Delegate<bool, long>? EventTradeShipFail;

    void OnEventEvtTradeShipPointAcquisition(SEBTradeShipPointAcquisitionEventBody eventBody)
    {
        // This is a total, so it is assigned. Adding it would count earlier points twice.
        m_nTradeShipPoint = eventBody.point;
        EventTradeShipPointAcquisition?.Invoke();
    }

    void OnEventEvtTradeShipClear(SEBTradeShipClearEventBody eventBody)
    {
        // Booty, gold, points and experience are all applied before Ended, so the result panel
        // shows the hero's state after the rewards.
        MergeSlots(eventBody.changedInventorySlots);
        TakeGold(eventBody.gold, eventBody.maxGold);
        m_nTradeShipPoint = eventBody.point;
        // The record is filed under m_nDifficulty, which must still be the difficulty just played.
        RememberTradeShipPoint(eventBody.point);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(true, () => EventTradeShipClear?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.booty));
    }

    /// <summary>
    /// A failed run still gives experience, but it touches neither inventory, gold nor best record.
    /// The points stay at their last value, which the panel shows.
    /// </summary>
    void OnEventEvtTradeShipFail(SEBTradeShipFailEventBody eventBody)
    {
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(false, () => EventTradeShipFail?.Invoke(bLevelUp, eventBody.acquiredExp));
    }

    // Additional experience after the end

    public event Delegate<bool, long>? EventTradeShipAdditionalRewardExpReceive;

    /// <summary>
    /// The type chooses which extra reward is bought. The price isn't checked or deducted here; the
    /// response brings the new balance.
    /// </summary>
    public void SendTradeShipAdditionalRewardExpReceive(int nRewardExpType) =>
        Command(new TradeShipAdditionalRewardExpReceiveCommandBody { rewardExpType = nRewardExpType });

    void OnEventResTradeShipAdditionalRewardExpReceive(int nReturnCode, TradeShipAdditionalRewardExpReceiveResponseBody responseBody)
    {
        // After a failure, balance and experience stay as they were and no event is raised.
        if (!Succeeded(nReturnCode, "A164_ERROR_008", 2))
            return;
        // The balance is the server's remaining amount and simply replaces the old one.
        MyHero.UnOwnDia = responseBody.unOwnDia;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventTradeShipAdditionalRewardExpReceive?.Invoke(bLevelUp, responseBody.acquiredExp);
    }

    // The best records, by difficulty

    // Open pages read the records every second anyway.
    public event Delegate? EventTradeShipServerBestRecordUpdated;

    /// <summary>
    /// Keeps one record per difficulty for the hero, and only ever raises it: with a best of 500, a
    /// run of 300 leaves 500 and a run of 700 makes it 700. The first run on a difficulty adds a
    /// record. Without a trade ship row nothing happens. The hero must have a nation by then.
    /// </summary>
    void RememberTradeShipPoint(int nPoint)
    {
        if (TradeShip?.GetMyHeroTradeShipBestRecord(m_nDifficulty) is { } best)
            best.Point = Math.Max(best.Point, nPoint);
        else
            TradeShip?.MyHeroTradeShipBestRecordList.Add(
                new(MyHero.HeroId, MyHero.Name, MyHero.Job.JobId, MyHero.Nation!.NationId, m_nDifficulty, nPoint)
            );
    }

    void OnEventEvtTradeShipServerBestRecordUpdated(SEBTradeShipServerBestRecordUpdatedEventBody eventBody)
    {
        if (TradeShip is { } row)
        {
            // The old record of the same difficulty goes first, so the list holds one per
            // difficulty. Records of other difficulties stay.
            row.ServerHeroTradeShipBestRecordList.RemoveAll(best => best.Difficulty == eventBody.record.difficulty);
            row.ServerHeroTradeShipBestRecordList.Add(new(eventBody.record));
        }
        // Raised even if there is no row to store the record in.
        EventTradeShipServerBestRecordUpdated?.Invoke();
    }

    // Leaving

    public event Delegate<int>? EventTradeShipExit;
    public event Delegate<int>? EventTradeShipAbandon;
    public event Delegate<int>? EventTradeShipBanished;
    public event Delegate? EventTradeShipRevive;

    public void SendTradeShipExit() => Command(new TradeShipExitCommandBody());
    public void SendTradeShipAbandon() => Command(new TradeShipAbandonCommandBody());
    public void SendTradeShipRevive() => Command(new TradeShipReviveCommandBody());

    /// <summary>
    /// Exit and abandonment share the same ending and differ only in their error text and the event
    /// raised.
    /// </summary>
    void OnEventResTradeShipExit(int nReturnCode, TradeShipExitResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A164_ERROR_004", 1), responseBody, EventTradeShipExit);

    void OnEventResTradeShipAbandon(int nReturnCode, TradeShipAbandonResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A164_ERROR_005", 1), responseBody, EventTradeShipAbandon);

    /// <summary>
    /// Banishment comes from the server without a request, so there is no return code to check.
    /// </summary>
    void OnEventEvtTradeShipBanished(SEBTradeShipBanishedEventBody eventBody) => Left(eventBody, EventTradeShipBanished);

    void OnEventResTradeShipRevive(int nReturnCode, TradeShipReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A164_ERROR_006", 3), responseBody, EventTradeShipRevive);

    // Blessings

    public event Delegate? EventTradeShipMoneyBuffActivate;
    public event Delegate? EventTradeShipMoneyBuffFinished;
    public event Delegate? EventTradeShipMoneyBuffCancel;

    /// <summary>
    /// The id is also handed over separately from the command, because the shared method for
    /// blessings takes it as an argument of its own.
    /// </summary>
    public void SendTradeShipMoneyBuffActivate(int nBuffId) =>
        ActivateMoneyBuff(new TradeShipMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResTradeShipMoneyBuffActivate(int nReturnCode, TradeShipMoneyBuffActivateResponseBody responseBody) =>
        MoneyBuffActivated(Succeeded(nReturnCode, "A164_ERROR_007", 3), responseBody, EventTradeShipMoneyBuffActivate);

    /// <summary>
    /// A blessing that ran out and one that was cancelled are handled alike: both bring the hero's
    /// new maximum and current health, and only the event differs.
    /// </summary>
    void OnEventEvtTradeShipMoneyBuffFinished(SEBTradeShipMoneyBuffFinishedEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventTradeShipMoneyBuffFinished);
    void OnEventEvtTradeShipMoneyBuffCancel(SEBTradeShipMoneyBuffCancelEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventTradeShipMoneyBuffCancel);
}
