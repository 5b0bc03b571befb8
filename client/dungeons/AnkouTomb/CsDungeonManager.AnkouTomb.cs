/*
 * Follows a run through the tomb of Ankou: sends its commands, and turns answers and server events
 * into state, such as wave, points, experience and records, before raising events for the scene
 * and the panels. A run goes from the enter answer through wave starts and point updates to clear
 * or fail, after which additional experience can be requested. The difficulty must be in
 * m_nDifficulty before the hero enters, because the enter event and the hero's own record both use
 * it. Money buffs and leaving go through shared helpers.
 */
using ClientCommon;

namespace Mrvn;

// The tomb of Ankou: five waves, and points for every monster killed.
public partial class CsDungeonManager
{
    /// <summary>
    /// The total as last sent by the server. The result panel reads it when the run ends.
    /// </summary>
    [OfRun(EnDungeonPlay.AnkouTomb)] int m_nAnkouTombPoint;

    /// <summary>Used by all kinds that only count their waves.</summary>
    [OfRun] int m_nWaveNo;

    public static CsAnkouTomb? AnkouTomb => CsGameData.Instance.AnkouTomb;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[], int>? EventAnkouTombEnter;

    public void AnkouTombEnter() => SendAnkouTombEnter();
    public void SendAnkouTombEnter() => Command(new AnkouTombEnterCommandBody());

    void OnEventResAnkouTombEnter(int nReturnCode, AnkouTombEnterResponseBody responseBody)
    {
        // After a failed entry nothing from the body is applied.
        if (!HasArrived(nReturnCode, "A162_ERROR_003", 1))
            return;
        Match(EnDungeonPlay.AnkouTomb, null);
        // Count and date are replaced by the server's values; the number of plays left is worked
        // out from the count.
        if (AnkouTomb is { } row)
            (row.PlayCount, row.PlayDate) = (responseBody.playCount, responseBody.date);
        // Has to be set before Arrived, because the scene reads the wave number during the enter
        // event to decide whether to play the opening.
        m_nWaveNo = responseBody.waveNo;
        // The difficulty passed to the listeners is the client's own m_nDifficulty, read when the
        // callback runs, and not a value from the answer.
        Arrived(AnkouTomb?.LocationId, responseBody, () =>
            EventAnkouTombEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
                m_nDifficulty
            )
        );
    }

    // Waves and points

    public event Delegate<PDAnkouTombMonsterInstance[], int>? EventAnkouTombWaveStart;

    void OnEventEvtAnkouTombWaveStart(SEBAnkouTombWaveStartEventBody eventBody)
    {
        // Set before the event, because the quest board reads the number from the manager when it
        // redraws.
        m_nWaveNo = eventBody.waveNo;
        StepStarted(() => EventAnkouTombWaveStart?.Invoke(eventBody.monsterInsts, eventBody.waveNo));
    }

    public event Delegate? EventAnkouTombPointAcquisition;
    public event Delegate<bool, long, PDItemBooty>? EventAnkouTombClear;
    public event Delegate<bool, long>? EventAnkouTombFail;

    void OnEventEvtAnkouTombPointAcquisition(SEBAnkouTombPointAcquisitionEventBody eventBody)
    {
        // A total and not a gain, so it is overwritten.
        m_nAnkouTombPoint = eventBody.point;
        EventAnkouTombPointAcquisition?.Invoke();
    }

    void OnEventEvtAnkouTombClear(SEBAnkouTombClearEventBody eventBody)
    {
        // Inventory, gold, points, record and experience are all brought up to date before Ended
        // is called, so that the listeners find the finished state.
        MergeSlots(eventBody.changedInventorySlots);
        TakeGold(eventBody.gold, eventBody.maxGold);
        // The clear event doesn't carry the points; the result panel takes them from this field.
        m_nAnkouTombPoint = eventBody.point;
        RememberAnkouTombPoint(eventBody.point);
        // The result is kept in a local variable, so that the callback can still report the
        // level-up whenever Ended runs it.
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(true, () => EventAnkouTombClear?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.booty));
    }

    void OnEventEvtAnkouTombFail(SEBAnkouTombFailEventBody eventBody)
    {
        // A failed run still brings experience, but no gold, booty or entry in the hero's own
        // records. The points stay as the last update left them.
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(false, () => EventAnkouTombFail?.Invoke(bLevelUp, eventBody.acquiredExp));
    }

    // Additional experience after the end

    public event Delegate<bool, long>? EventAnkouTombAdditionalRewardExpReceive;

    /// <summary>
    /// The result panel hands this method on as the action behind its offers of more experience.
    /// </summary>
    public void SendAnkouTombAdditionalRewardExpReceive(int nRewardExpType) =>
        Command(new AnkouTombAdditionalRewardExpReceiveCommandBody { rewardExpType = nRewardExpType });

    void OnEventResAnkouTombAdditionalRewardExpReceive(int nReturnCode, AnkouTombAdditionalRewardExpReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A162_ERROR_008", 2))
            return;
        // The answer carries the new balance, so the price isn't subtracted here.
        MyHero.UnOwnDia = responseBody.unOwnDia;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventAnkouTombAdditionalRewardExpReceive?.Invoke(bLevelUp, responseBody.acquiredExp);
    }

    // The best records, by difficulty

    // Open pages read the records every second anyway.
    public event Delegate? EventAnkouTombServerBestRecordUpdated;

    /// <summary>
    /// Keeps the higher score for the current difficulty: with a best of 500, a run of 300 changes
    /// nothing and one of 700 makes it 700. The first clear of a difficulty adds a record with the
    /// hero's name, job and nation, which requires that the hero has a nation. Without data for the
    /// tomb nothing happens.
    /// </summary>
    void RememberAnkouTombPoint(int nPoint)
    {
        if (AnkouTomb?.GetMyHeroAnkouTombBestRecord(m_nDifficulty) is { } best)
            best.Point = Math.Max(best.Point, nPoint);
        else
            AnkouTomb?.MyHeroAnkouTombBestRecordList.Add(
                new(MyHero.HeroId, MyHero.Name, MyHero.Job.JobId, MyHero.Nation!.NationId, m_nDifficulty, nPoint)
            );
    }

    void OnEventEvtAnkouTombServerBestRecordUpdated(SEBAnkouTombServerBestRecordUpdatedEventBody eventBody)
    {
        if (AnkouTomb is { } row)
        {
            // The old record is removed before the new one is added, so the list holds one per
            // difficulty. The scores aren't compared; the server's word counts.
            row.ServerHeroAnkouTombBestRecordList.RemoveAll(best => best.Difficulty == eventBody.record.difficulty);
            row.ServerHeroAnkouTombBestRecordList.Add(new(eventBody.record));
        }
        // Raised even if there is no data for the tomb to update.
        EventAnkouTombServerBestRecordUpdated?.Invoke();
    }

    // Leaving

    public event Delegate<int>? EventAnkouTombExit;
    public event Delegate<int>? EventAnkouTombAbandon;
    public event Delegate<int>? EventAnkouTombBanished;
    public event Delegate? EventAnkouTombRevive;

    public void SendAnkouTombExit() => Command(new AnkouTombExitCommandBody());
    public void SendAnkouTombAbandon() => Command(new AnkouTombAbandonCommandBody());
    public void SendAnkouTombRevive() => Command(new AnkouTombReviveCommandBody());

    /// <summary>
    /// Left is called after a failure too and gets the outcome as its first argument. Abandoning
    /// works the same way.
    /// </summary>
    void OnEventResAnkouTombExit(int nReturnCode, AnkouTombExitResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A162_ERROR_004", 1), responseBody, EventAnkouTombExit);

    void OnEventResAnkouTombAbandon(int nReturnCode, AnkouTombAbandonResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A162_ERROR_005", 1), responseBody, EventAnkouTombAbandon);

    void OnEventEvtAnkouTombBanished(SEBAnkouTombBanishedEventBody eventBody) => Left(eventBody, EventAnkouTombBanished);

    void OnEventResAnkouTombRevive(int nReturnCode, AnkouTombReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A162_ERROR_006", 3), responseBody, EventAnkouTombRevive);

    // Blessings

    public event Delegate? EventAnkouTombMoneyBuffActivate;
    public event Delegate? EventAnkouTombMoneyBuffFinished;
    public event Delegate? EventAnkouTombMoneyBuffCancel;

    /// <summary>
    /// The id is passed a second time beside the command, so that the helper knows the buff without
    /// looking into the body.
    /// </summary>
    public void SendAnkouTombMoneyBuffActivate(int nBuffId) =>
        ActivateMoneyBuff(new AnkouTombMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResAnkouTombMoneyBuffActivate(int nReturnCode, AnkouTombMoneyBuffActivateResponseBody responseBody) =>
        MoneyBuffActivated(Succeeded(nReturnCode, "A162_ERROR_007", 3), responseBody, EventAnkouTombMoneyBuffActivate);

    /// <summary>
    /// Finishing and cancelling take the same path, with the hero's health from the server; they
    /// differ only in the event that is raised.
    /// </summary>
    void OnEventEvtAnkouTombMoneyBuffFinished(SEBAnkouTombMoneyBuffFinishedEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventAnkouTombMoneyBuffFinished);
    void OnEventEvtAnkouTombMoneyBuffCancel(SEBAnkouTombMoneyBuffCancelEventBody eventBody) =>
        MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventAnkouTombMoneyBuffCancel);
}
