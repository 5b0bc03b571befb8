/*
 * Runs the client's side of an infinite war from arrival to leaving. The enter answer fills the
 * play count and point list before the arrival is announced, and a start event opens the fight if
 * it hasn't begun yet. Spawns and buff boxes are mostly passed on to listeners as events. Taking a
 * box is a two-step exchange: the box is remembered when the request goes out, and its effect is
 * applied when the answer succeeds. Clear hands over rankings and loot, and the hero then leaves
 * through Left.
 */
using ClientCommon;

namespace Mrvn;

// The infinite war: everybody against everybody.
public partial class CsDungeonManager
{
    /// <summary>The box that the hero last tried to take.</summary>
    CsInfiniteWarBuffBox? m_csInfiniteWarBuffBox;

    public static CsInfiniteWar? InfiniteWar => CsGameData.Instance.InfiniteWar;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[], PDInfiniteWarBuffBoxInstance[]>? EventInfiniteWarEnter;

    public void InfiniteWarEnter() => SendInfiniteWarEnter();
    public void SendInfiniteWarEnter() => Command(new InfiniteWarEnterCommandBody());

    void OnEventResInfiniteWarEnter(int nReturnCode, InfiniteWarEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode, "A112_ERROR_003", 1))
            return;
        if (InfiniteWar is { } war)
            (war.DailyPlayCount, war.PlayDate) = (responseBody.playCount, responseBody.date);
        // Filled before Arrived, because the ranking is drawn from this list when the enter event
        // is raised.
        ListInfiniteWarHeroes(responseBody.heroes, responseBody.points);
        Arrived(InfiniteWar?.Location?.LocationId, responseBody, () =>
        {
            // A hero may arrive when the war is already running: a remaining time of 0 counts as
            // started, and anything else waits for the start event.
            m_bDungeonStart = responseBody.remainingStartTime == 0;
            EventInfiniteWarEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
                responseBody.buffBoxInsts
            );
        });
    }

    // Monsters and boxes

    public event Delegate? EventInfiniteWarStart;
    public event Delegate<PDInfiniteWarMonsterInstance[]>? EventInfiniteWarMonsterSpawn;
    public event Delegate<PDInfiniteWarBuffBoxInstance[]>? EventInfiniteWarBuffBoxCreated;
    public event Delegate<long>? EventInfiniteWarBuffBoxLifetimeEnded;
    public event Delegate<Guid, int, long>? EventHeroInfiniteWarBuffBoxAcquisition;
    public event Delegate? EventInfiniteWarBuffFinished;
    public event Delegate<int>? EventInfiniteWarBuffBoxAcquire;

    void OnEventEvtInfiniteWarStart(SEBInfiniteWarStartEventBody eventBody)
    {
        // Set before RunStarted, so that listeners to the start event see the war as started.
        m_bDungeonStart = true;
        RunStarted(() => EventInfiniteWarStart?.Invoke());
    }

    void OnEventEvtInfiniteWarMonsterSpawn(SEBInfiniteWarMonsterSpawnEventBody eventBody) =>
        EventInfiniteWarMonsterSpawn?.Invoke(eventBody.monsterInsts);
    void OnEventEvtInfiniteWarBuffBoxCreated(SEBInfiniteWarBuffBoxCreatedEventBody eventBody) =>
        EventInfiniteWarBuffBoxCreated?.Invoke(eventBody.buffBoxInsts);
    void OnEventEvtInfiniteWarBuffBoxLifetimeEnded(SEBInfiniteWarBuffBoxLifetimeEndedEventBody eventBody) =>
        EventInfiniteWarBuffBoxLifetimeEnded?.Invoke(eventBody.instanceId);

    void OnEventEvtHeroInfiniteWarBuffBoxAcquisition(SEBHeroInfiniteWarBuffBoxAcquisitionEventBody eventBody) =>
        EventHeroInfiniteWarBuffBoxAcquisition?.Invoke(eventBody.heroId, eventBody.hp, eventBody.instanceId);

    void OnEventEvtInfiniteWarBuffFinished(SEBInfiniteWarBuffFinishedEventBody eventBody)
    {
        // Drops the factors that Strengthen added, before listeners are told.
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        EventInfiniteWarBuffFinished?.Invoke();
    }

    /// <summary>
    /// The box is remembered only if the request went out, as the answer handler takes the effect
    /// from this field. A refused request leaves the earlier box in place.
    /// </summary>
    public void InfiniteWarBuffBoxAcquire(long lInstanceId, CsInfiniteWarBuffBox csInfiniteWarBuffBox)
    {
        if (SendInfiniteWarBuffBoxAcquire(lInstanceId))
            m_csInfiniteWarBuffBox = csInfiniteWarBuffBox;
    }

    /// <summary>
    /// Returns whether Command accepted the request. The instance id is stored through the action
    /// handed to Command.
    /// </summary>
    public bool SendInfiniteWarBuffBoxAcquire(long lInstanceId) =>
        Command(new InfiniteWarBuffBoxAcquireCommandBody { instanceId = lInstanceId }, () => m_lBuffBoxInstanceId = lInstanceId);

    void OnEventResInfiniteWarBuffBoxAcquire(int nReturnCode, InfiniteWarBuffBoxAcquireResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A112_ERROR_007", 3))
            return;
        // The answer holds the new health, not the gain, so the difference must be taken before
        // MyHero.Hp is overwritten: from 700 to 1000 gives 300.
        var nGained = responseBody.hp - MyHero.Hp;
        MyHero.Hp = responseBody.hp;
        if (m_csInfiniteWarBuffBox is { } box)
            Strengthen(box);
        EventInfiniteWarBuffBoxAcquire?.Invoke(nGained);
    }

    /// <summary>The effect of a box replaces that of the previous one. No box weakens the hero.</summary>
    static void Strengthen(CsInfiniteWarBuffBox box)
    {
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        // Each factor counts for both the physical and the magical attribute. With an offense
        // factor of 0.2 and a defense factor of 0, two entries are added and the defenses are
        // skipped. If both are 0, only the reset takes effect.
        foreach (var (enAttr, flFactor) in new[]
        {
            (EnAttr.PhysicalOffense, box.OffenseFactor),
            (EnAttr.MagicalOffense, box.OffenseFactor),
            (EnAttr.PhysicalDefense, box.DefenseFactor),
            (EnAttr.MagicalDefense, box.DefenseFactor),
        })
            if (flFactor > 0)
                CsBuffDebuffManager.Instance.AddDungeonBuffDebuffAttrFactor(CsGameData.Instance.GetAttr((int)enAttr), flFactor);
    }

    // The end

    public event Delegate<PDInfiniteWarRanking[], PDItemBooty[], PDItemBooty[]>? EventInfiniteWarClear;

    void OnEventEvtInfiniteWarClear(SEBInfiniteWarClearEventBody eventBody)
    {
        // The loot is put into the inventory before the event, so the slots are current when the
        // result is shown. Personal and ranking loot stay separate for the listeners.
        MergeSlots(eventBody.changedInventorySlots);
        EventInfiniteWarClear?.Invoke(eventBody.rankings, eventBody.booties, eventBody.rankingBooties);
    }

    // Leaving

    public event Delegate<int>? EventInfiniteWarExit;
    public event Delegate<int>? EventInfiniteWarAbandon;
    public event Delegate<int>? EventInfiniteWarBanished;
    public event Delegate? EventInfiniteWarRevive;

    public void SendInfiniteWarExit() => Command(new InfiniteWarExitCommandBody());
    public void SendInfiniteWarAbandon() => Command(new InfiniteWarAbandonCommandBody());
    public void SendInfiniteWarRevive() => Command(new InfiniteWarReviveCommandBody());

    /// <summary>
    /// Exit, abandon and banishment all finish in Left with their own event; banishment comes from
    /// the server unasked and has no return code to check.
    /// </summary>
    void OnEventResInfiniteWarExit(int nReturnCode, InfiniteWarExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A112_ERROR_003", 1), responseBody, EventInfiniteWarExit);

    void OnEventResInfiniteWarAbandon(int nReturnCode, InfiniteWarAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A112_ERROR_004", 1), responseBody, EventInfiniteWarAbandon);

    void OnEventEvtInfiniteWarBanished(SEBInfiniteWarBanishedEventBody eventBody) => Left(eventBody, EventInfiniteWarBanished);

    void OnEventResInfiniteWarRevive(int nReturnCode, InfiniteWarReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A112_ERROR_006", 3), responseBody, EventInfiniteWarRevive);
}
