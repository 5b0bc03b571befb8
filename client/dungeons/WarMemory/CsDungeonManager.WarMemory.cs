/*
 * Follows a run of the war memory from entry to exit and tells listeners about it through events.
 * Answers and server messages first update the shared state, which is the current wave, the points
 * of each hero, and the player's health, experience and inventory; then the matching event is
 * raised, so listeners can read the new state at once. The points of all heroes, the player's
 * included, are kept in one dictionary that changes only through SetWarMemoryPoint,
 * RemoveWarMemoryHero and ClearWarMemoryHero. Transformations of the player change MyHero, while
 * those of other heroes are only passed on.
 */
using ClientCommon;

namespace Mrvn;

// The memory of a war: several heroes collect points in waves, and objects turn them into monsters for a while.
public partial class CsDungeonManager
{
    /// <summary>
    /// Set on entry and at each wave start. It is not cleared when a wave is completed, so between
    /// two waves it still names the last one.
    /// </summary>
    [OfRun(EnDungeonPlay.WarMemory)] CsWarMemoryWave? m_csWarMemoryWave;
    /// <summary>
    /// Keyed by hero id. An update changes the existing value object, so whoever holds one sees the
    /// new points until the hero is removed or the dictionary is cleared.
    /// </summary>
    [OfRun(EnDungeonPlay.WarMemory), As(null)] readonly Dictionary<Guid, CsWarMemoryPointValue> m_dicWarMemoryHeroPoint = [];

    public static CsWarMemory? WarMemory => CsGameData.Instance.WarMemory;
    /// <summary>
    /// A live view and not a copy: it changes with later messages, so it must not be changed while
    /// someone enumerates it.
    /// </summary>
    public IReadOnlyDictionary<Guid, CsWarMemoryPointValue> DicWarMemoryHeroPoint => m_dicWarMemoryHeroPoint;

    /// <summary>
    /// The points of one hero. The id is fixed, while the points and their time are overwritten
    /// together, since a ranking needs both from the same message.
    /// </summary>
    public sealed class CsWarMemoryPointValue(Guid guidHeroId, int nPoint, long lPointUpdatedTimeTicks)
    {
        public Guid HeroId => guidHeroId;
        public int Point { get; set; } = nPoint;

        /// <summary>Among heroes with equal points, the earliest ranks highest.</summary>
        public long PointUpdatedTimeTicks { get; set; } = lPointUpdatedTimeTicks;
    }

    /// <summary>
    /// The points are totals and not gains: a hero with 30 who is set to 50 has 50, not 80. With
    /// bReset the other arguments are ignored and all heroes are removed, so the given hero is not
    /// entered either.
    /// </summary>
    public void SetWarMemoryPoint(Guid guidHeroId, int nPoint, long lPointUpdatedTimeTicks, bool bReset)
    {
        if (bReset)
            ClearWarMemoryHero();
        else if (m_dicWarMemoryHeroPoint.TryGetValue(guidHeroId, out var value))
            (value.Point, value.PointUpdatedTimeTicks) = (nPoint, lPointUpdatedTimeTicks);
        else
            m_dicWarMemoryHeroPoint[guidHeroId] = new(guidHeroId, nPoint, lPointUpdatedTimeTicks);
    }

    /// <summary>
    /// An id that is not in the dictionary is ignored.
    /// </summary>
    public void RemoveWarMemoryHero(Guid guidHeroId) => m_dicWarMemoryHeroPoint.Remove(guidHeroId);
    public void ClearWarMemoryHero() => m_dicWarMemoryHeroPoint.Clear();

    /// <summary>
    /// The player has no separate counter; its points stand under its own id among those of the
    /// others.
    /// </summary>
    void SetMyWarMemoryPoint(int nPoint, long lTicks) => SetWarMemoryPoint(MyHero.HeroId, nPoint, lTicks, false);

    /// <summary>
    /// A null array counts as empty. Heroes who are missing from the array keep the points they
    /// have.
    /// </summary>
    void TakeWarMemoryPoints(PDWarMemoryPoint[]? aPoint)
    {
        foreach (var point in aPoint ?? [])
            SetWarMemoryPoint(point.heroId, point.point, point.pointUpdatedTimeTicks, false);
    }

    // Entering

    public event Delegate<
        Guid,
        PDVector3,
        float,
        PDHero[],
        PDMonsterInstance[],
        PDWarMemoryTransformationObjectInstance[]
    >? EventWarMemoryEnter;

    public void WarMemoryEnter() => SendWarMemoryEnter();
    public void SendWarMemoryEnter() => Command(new WarMemoryEnterCommandBody());

    /// <summary>
    /// Prepares the whole state before Arrived is given the event to raise, because listeners of
    /// the entry may draw the wave, the points and the inventory straight away.
    /// </summary>
    void OnEventResWarMemoryEnter(int nReturnCode, WarMemoryEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode, "A121_ERROR_003", 2))
            return;
        MergeSlots(responseBody.changedInventorySlot);
        if (WarMemory is { } memory)
            (memory.PlayDate, memory.FreePlayCount) = (responseBody.date, responseBody.freePlayCount);
        // Taken from the answer, so a hero who enters while a wave is under way need not wait for
        // the next wave start to know it.
        m_csWarMemoryWave = WarMemory?.GetWarMemoryWave(responseBody.waveNo);
        // The order matters: old points go first, then everyone present starts at 0, and last the
        // server's points overwrite the zeros. If hero A has 40 and the player none, the result is
        // A 40 and player 0; with the zeros written last, A would lose the 40.
        ClearWarMemoryHero();
        // Enters the player on its own, so it is listed even if the answer's heroes do not include
        // it.
        SetMyWarMemoryPoint(0, 0);
        foreach (var hero in responseBody.heroes)
            SetWarMemoryPoint(hero.id, 0, 0, false);
        TakeWarMemoryPoints(responseBody.points);
        Arrived(WarMemory?.Location?.LocationId, responseBody, () =>
            EventWarMemoryEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts,
                responseBody.objectInsts
            )
        );
    }

    // Waves and points

    public event Delegate<PDWarMemoryMonsterInstance[], PDWarMemoryTransformationObjectInstance[]>? EventWarMemoryWaveStart;
    public event Delegate? EventWarMemoryWaveCompleted;
    public event Delegate<PDWarMemorySummonMonsterInstance[]>? EventWarMemoryMonsterSummon;
    public event Delegate? EventWarMemoryPointAcquisition;
    public event Delegate? EventHeroWarMemoryPointAcquisition;

    /// <summary>
    /// The wave changes before StepStarted is given the event, so listeners find the new wave
    /// together with its monsters and objects.
    /// </summary>
    void OnEventEvtWarMemoryWaveStart(SEBWarMemoryWaveStartEventBody eventBody)
    {
        m_csWarMemoryWave = WarMemory?.GetWarMemoryWave(eventBody.waveNo);
        StepStarted(() => EventWarMemoryWaveStart?.Invoke(eventBody.monsterInsts, eventBody.objectInsts));
    }

    /// <summary>
    /// Brings the points in line with the server's at the end of a wave, before the event is
    /// raised.
    /// </summary>
    void OnEventEvtWarMemoryWaveCompleted(SEBWarMemoryWaveCompletedEventBody eventBody)
    {
        TakeWarMemoryPoints(eventBody.points);
        EventWarMemoryWaveCompleted?.Invoke();
    }

    void OnEventEvtWarMemoryMonsterSummon(SEBWarMemoryMonsterSummonEventBody eventBody) =>
        EventWarMemoryMonsterSummon?.Invoke(eventBody.monsterInsts);

    /// <summary>
    /// Handles the player's own points; the message names no hero, so the id comes from MyHero.
    /// Other heroes' points arrive in the message below and go into the same dictionary.
    /// </summary>
    void OnEventEvtWarMemoryPointAcquisition(SEBWarMemoryPointAcquisitionEventBody eventBody)
    {
        SetMyWarMemoryPoint(eventBody.point, eventBody.pointUpdatedTimeTicks);
        EventWarMemoryPointAcquisition?.Invoke();
    }

    void OnEventEvtHeroWarMemoryPointAcquisition(SEBHeroWarMemoryPointAcquisitionEventBody eventBody)
    {
        SetWarMemoryPoint(eventBody.heroId, eventBody.point, eventBody.pointUpdatedTimeTicks, false);
        EventHeroWarMemoryPointAcquisition?.Invoke();
    }

    // Objects that turn heroes into monsters

    public event Delegate? EventWarMemoryTransformationObjectInteractionStart;
    public event Delegate? EventWarMemoryTransformationObjectInteractionCancel;
    public event Delegate<int, long, long[]>? EventWarMemoryTransformationObjectInteractionFinished;
    public event Delegate<long>? EventWarMemoryTransformationObjectLifetimeEnded;
    public event Delegate<long[]>? EventWarMemoryMonsterTransformationCancel;
    public event Delegate<long[]>? EventWarMemoryMonsterTransformationFinished;

    /// <summary>
    /// Begins to use an object that stands in the scene. Its ObjectId goes along because the
    /// finished event reports it later, and the duration is 0 if the object has no data row.
    /// </summary>
    public void WarMemoryTransformationObjectInteraction(CsWarMemoryObject csWarMemoryObject)
    {
        Log.Info($"WarMemoryTransformationObjectInteraction()  {csWarMemoryObject.InstanceId}");
        BeginInteraction(
            new WarMemoryTransformationObjectInteractionStartCommandBody { instanceId = csWarMemoryObject.InstanceId },
            csWarMemoryObject.InstanceId,
            csWarMemoryObject.ObjectId,
            csWarMemoryObject.WarMemoryTransformationObject?.ObjectInteractionDuration ?? 0);
    }

    /// <summary>
    /// For callers that have only the instance id; the object id and the duration are not passed
    /// on.
    /// </summary>
    public void SendWarMemoryTransformationObjectInteractionStart(long lInstanceId) =>
        BeginInteraction(new WarMemoryTransformationObjectInteractionStartCommandBody { instanceId = lInstanceId }, lInstanceId);

    /// <summary>
    /// The return code goes on unchecked, because InteractionBegun deals with both success and
    /// failure.
    /// </summary>
    void OnEventResWarMemoryTransformationObjectInteractionStart(
        int nReturnCode,
        WarMemoryTransformationObjectInteractionStartResponseBody responseBody
    ) => InteractionBegun(nReturnCode, "A121_ERROR_007", 5, EventWarMemoryTransformationObjectInteractionStart);

    /// <summary>
    /// Only tells the server and changes nothing here. The interaction is cancelled on this side by
    /// the handler below, when the server's message arrives.
    /// </summary>
    public static void WarMemoryObjectInteractionCancel() => Tell(new CEBWarMemoryObjectInteractionCancelEventBody());

    void OnEventEvtWarMemoryTransformationObjectInteractionCancel(SEBWarMemoryTransformationObjectInteractionCancelEventBody eventBody) =>
        InteractionCanceled(EventWarMemoryTransformationObjectInteractionCancel);

    /// <summary>
    /// The points and the monster's health are in place before the event is raised. The object id
    /// is read from m_used inside the callback, so InteractionEnded has to leave it there until the
    /// callback has run.
    /// </summary>
    void OnEventEvtWarMemoryTransformationObjectInteractionFinished(SEBWarMemoryTransformationObjectInteractionFinishedEventBody eventBody)
    {
        SetMyWarMemoryPoint(eventBody.point, eventBody.pointUpdatedTimeTicks);
        MyHero.TurnIntoMonster(eventBody.maxHp, eventBody.hp);
        InteractionEnded(lInstanceId =>
            EventWarMemoryTransformationObjectInteractionFinished?.Invoke(
                m_used.ObjectId,
                lInstanceId,
                eventBody.removedAbnormalStateEffects
            )
        );
    }

    /// <summary>
    /// Changes no state: the object belongs to the scene, which gets its instance id from the
    /// event.
    /// </summary>
    void OnEventEvtWarMemoryTransformationObjectLifetimeEnded(SEBWarMemoryTransformationObjectLifetimeEndedEventBody eventBody) =>
        EventWarMemoryTransformationObjectLifetimeEnded?.Invoke(eventBody.instanceId);

    /// <summary>
    /// The hero gets its own health back before listeners hear of it, so they never show the
    /// monster's values for the hero. The same order holds when the transformation runs out, below;
    /// only the event differs.
    /// </summary>
    void OnEventEvtWarMemoryMonsterTransformationCancel(SEBWarMemoryMonsterTransformationCancelEventBody eventBody)
    {
        MyHero.TurnBack(eventBody.maxHp, eventBody.hp);
        EventWarMemoryMonsterTransformationCancel?.Invoke(eventBody.removedAbnormalStateEffects);
    }

    void OnEventEvtWarMemoryMonsterTransformationFinished(SEBWarMemoryMonsterTransformationFinishedEventBody eventBody)
    {
        MyHero.TurnBack(eventBody.maxHp, eventBody.hp);
        EventWarMemoryMonsterTransformationFinished?.Invoke(eventBody.removedAbnormalStateEffects);
    }

    // Other heroes

    public event Delegate<Guid, long>? EventHeroWarMemoryTransformationObjectInteractionStart;
    public event Delegate<Guid, long>? EventHeroWarMemoryTransformationObjectInteractionCancel;
    /// <summary>
    /// After the two ids come the greatest health, the present health and the removed effects. Both
    /// health values are int, so the compiler will not notice if they are swapped.
    /// </summary>
    public event Delegate<Guid, long, int, int, long[]>? EventHeroWarMemoryTransformationObjectInteractionFinished;
    /// <summary>
    /// Has no object id, unlike the event above, since the object plays no part in turning back.
    /// </summary>
    public event Delegate<Guid, int, int, long[]>? EventHeroWarMemoryMonsterTransformationCancel;
    public event Delegate<Guid, int, int, long[]>? EventHeroWarMemoryMonsterTransformationFinished;
    public event Delegate<Guid, int, PDVector3>? EventHeroWarMemoryTransformationMonsterSkillCast;

    void OnEventEvtHeroWarMemoryTransformationObjectInteractionStart(
        SEBHeroWarMemoryTransformationObjectInteractionStartEventBody eventBody
    ) => EventHeroWarMemoryTransformationObjectInteractionStart?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    void OnEventEvtHeroWarMemoryTransformationObjectInteractionCancel(
        SEBHeroWarMemoryTransformationObjectInteractionCancelEventBody eventBody
    ) => EventHeroWarMemoryTransformationObjectInteractionCancel?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    /// <summary>
    /// Sets no points, unlike the player's own handler; points of other heroes are changed by the
    /// messages that carry them.
    /// </summary>
    void OnEventEvtHeroWarMemoryTransformationObjectInteractionFinished(
        SEBHeroWarMemoryTransformationObjectInteractionFinishedEventBody eventBody
    ) =>
        EventHeroWarMemoryTransformationObjectInteractionFinished?.Invoke(
            eventBody.heroId,
            eventBody.objectInstanceId,
            eventBody.maxHp,
            eventBody.hp,
            eventBody.removedAbnormalStateEffects
        );

    void OnEventEvtHeroWarMemoryMonsterTransformationCancel(SEBHeroWarMemoryMonsterTransformationCancelEventBody eventBody) =>
        EventHeroWarMemoryMonsterTransformationCancel?.Invoke(
            eventBody.heroId,
            eventBody.maxHp,
            eventBody.hp,
            eventBody.removedAbnormalStateEffects
        );

    void OnEventEvtHeroWarMemoryMonsterTransformationFinished(SEBHeroWarMemoryMonsterTransformationFinishedEventBody eventBody) =>
        EventHeroWarMemoryMonsterTransformationFinished?.Invoke(
            eventBody.heroId,
            eventBody.maxHp,
            eventBody.hp,
            eventBody.removedAbnormalStateEffects
        );

    void OnEventEvtHeroWarMemoryTransformationMonsterSkillCast(SEBHeroWarMemoryTransformationMonsterSkillCastEventBody eventBody) =>
        EventHeroWarMemoryTransformationMonsterSkillCast?.Invoke(eventBody.heroId, eventBody.skillId, eventBody.skillTargetPosition);

    // The end

    public event Delegate<PDWarMemoryRanking[], PDItemBooty[], long, bool>? EventWarMemoryClear;
    public event Delegate? EventWarMemoryFail;

    /// <summary>
    /// Experience and inventory are applied before Ended is given the event, so the result can show
    /// the new values. Whether the level rose is kept from ApplyExp, as it can no longer be told
    /// once the new level is stored.
    /// </summary>
    void OnEventEvtWarMemoryClear(SEBWarMemoryClearEventBody eventBody)
    {
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        MergeSlots(eventBody.changedInventorySlots);
        Ended(true, () => EventWarMemoryClear?.Invoke(eventBody.rankings, eventBody.rankingBooties, eventBody.acquiredExp, bLevelUp));
    }

    /// <summary>
    /// Takes over neither experience nor items, in contrast to the clear above.
    /// </summary>
    void OnEventEvtWarMemoryFail(SEBWarMemoryFailEventBody eventBody) => Ended(false, () => EventWarMemoryFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventWarMemoryExit;
    public event Delegate<int>? EventWarMemoryAbandon;
    public event Delegate<int>? EventWarMemoryBanished;
    public event Delegate<PDVector3, float>? EventWarMemoryRevive;

    public void SendWarMemoryExit() => Command(new WarMemoryExitCommandBody());
    public void SendWarMemoryAbandon() => Command(new WarMemoryAbandonCommandBody());
    public void SendWarMemoryRevive() => Command(new WarMemoryReviveCommandBody());

    /// <summary>
    /// A refused exit stops at HasLeft, so neither the result nor the location changes.
    /// </summary>
    void OnEventResWarMemoryExit(int nReturnCode, WarMemoryExitResponseBody responseBody)
    {
        if (!HasLeft(nReturnCode, "A121_ERROR_004", 1))
            return;
        // Called before Left, while the hero still counts as being in the dungeon; giving up and
        // being banished go to Left without it.
        DungeonResult(false);
        Left(responseBody, EventWarMemoryExit);
    }

    /// <summary>
    /// The outcome is handed to Left together with the body, so a refusal is dealt with there and
    /// not by a return here.
    /// </summary>
    void OnEventResWarMemoryAbandon(int nReturnCode, WarMemoryAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A121_ERROR_00502"), responseBody, EventWarMemoryAbandon);

    void OnEventEvtWarMemoryBanished(SEBWarMemoryBanishedEventBody eventBody) => Left(eventBody, EventWarMemoryBanished);

    /// <summary>
    /// The hero revives within the same scene, so the event brings just a position and a rotation.
    /// Unlike a revival in the underground maze, no second command follows.
    /// </summary>
    void OnEventResWarMemoryRevive(int nReturnCode, WarMemoryReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A121_ERROR_006", 3), responseBody, () =>
            EventWarMemoryRevive?.Invoke(responseBody.position, responseBody.rotationY)
        );
}
