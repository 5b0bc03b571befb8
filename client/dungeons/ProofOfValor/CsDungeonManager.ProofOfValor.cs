/*
 * Client side of the proof of valour: changing the creature, entering, fighting, taking boxes,
 * leaving and skipping. The server picks the creature and sends a new pick with the end of a run,
 * so TakePick is called from many handlers and overwrites the last one. Gains arrive as new
 * totals, not as differences, which is why handlers subtract the old value before TakeGains stores
 * the new one. Events are raised last, so that listeners find the state complete.
 */
using ClientCommon;

namespace Mrvn;

// The proof of valour: one strong creature chosen by the server, and boxes that make the hero stronger for a while.
public partial class CsDungeonManager
{
    /// <summary>The box that the hero reached last.</summary>
    CsProofOfValorBuffBox? m_csProofOfValorBuffBox;

    /// <summary>What the run has given, for its result.</summary>
    [OfRun(EnDungeonPlay.ProofOfValor)] int m_nProofOfValorSoulPowder;

    /// <summary>
    /// Null until the game data has it; the handlers below then skip their updates of it.
    /// </summary>
    public static CsProofOfValor? ProofOfValor => CsGameData.Instance.ProofOfValor;

    /// <summary>
    /// Stores the server's pick in the shared game data, where panels read it. The refresh count is
    /// taken in any case, but a null instance leaves the former creature in place.
    /// </summary>
    static void TakePick(PDHeroProofOfValorInstance? instance, int nPaidRefreshCount)
    {
        if (ProofOfValor is not { } proof)
            return;
        proof.PaidRefreshCount = nPaidRefreshCount;
        if (instance != null)
            (proof.BossMonsterArrangeId, proof.CreatureCardId) = (instance.bossMonsterArrangeId, instance.creatureCardId);
    }

    /// <summary>Applies what the hero has gained. Returns true for a new level.</summary>
    bool TakeGains(int nLevel, long lExp, int nMaxHp, int nHp, int nSoulPowder)
    {
        // A new total that replaces the old one. Whoever wants the gain must work it out before
        // calling TakeGains.
        MyHero.SoulPowder = nSoulPowder;
        return ApplyExp(nLevel, lExp, nMaxHp, nHp);
    }

    /// <summary>
    /// Null means that no card changed. Otherwise the single card is wrapped in a list for the card
    /// manager.
    /// </summary>
    static void TakeCard(PDHeroCreatureCard? card)
    {
        if (card != null)
            CsCreatureCardManager.Instance.AddHeroCreatureCards([card]);
    }

    // Changing the creature

    public event Delegate? EventProofOfValorRefresh;
    public event Delegate? EventProofOfValorRefreshed;

    public void SendProofOfValorRefresh() => Command(new ProofOfValorRefreshCommandBody());

    /// <summary>
    /// Takes over what the refresh cost and the new counts, then the new creature, and tells the
    /// listeners last.
    /// </summary>
    void OnEventResProofOfValorRefresh(int nReturnCode, ProofOfValorRefreshResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A89_ERROR_006", 2))
            return;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        // The date is stored together with the daily counts, because they are valid for that day
        // alone.
        if (ProofOfValor is { } proof)
            (proof.DailyPlayCountDate, proof.MyDailyFreeRefreshCount, proof.MyDailyPaidRefreshCount) =
                (responseBody.date, responseBody.dailyProofOfValorFreeRefreshCount, responseBody.dailyProofOfValorPaidRefreshCount);
        TakePick(responseBody.heroProofOfValorInst, responseBody.proofOfValorPaidRefreshCount);
        EventProofOfValorRefresh?.Invoke();
    }

    /// <summary>
    /// Sent by the server without a request here, so it has no return code; it changes the pick and
    /// the paid refresh count, but neither Dia nor the daily counts.
    /// </summary>
    void OnEventEvtProofOfValorRefreshed(SEBProofOfValorRefreshedEventBody eventBody)
    {
        TakePick(eventBody.heroProofOfValorInst, eventBody.proofOfValorPaidRefreshCount);
        EventProofOfValorRefreshed?.Invoke();
    }

    // Entering

    public event Delegate? EventContinentExitForProofOfValorEnter;
    public event Delegate<Guid, PDVector3, float, PDMonsterInstance[]>? EventProofOfValorEnter;

    /// <summary>
    /// Takes no difficulty or creature: the server already knows its own pick, so nothing has to be
    /// remembered for the answer.
    /// </summary>
    public void SendContinentExitForProofOfValorEnter() => SetOut(new ContinentExitForProofOfValorEnterCommandBody());

    /// <summary>
    /// There is no state to prepare, so success is passed straight to LeaveContinent instead of
    /// being tested here.
    /// </summary>
    void OnEventResContinentExitForProofOfValorEnter(int nReturnCode, ContinentExitForProofOfValorEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A89_ERROR_001", 6), EnDungeonPlay.ProofOfValor, EventContinentExitForProofOfValorEnter);

    public void SendProofOfValorEnter() => Command(new ProofOfValorEnterCommandBody());

    void OnEventResProofOfValorEnter(int nReturnCode, ProofOfValorEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Counted before Arrived, so that whatever the arrival shows already includes this play.
        CountProofOfValor(responseBody.playCount, responseBody.date);
        // The monsters come with the arrival, because the creature is there before the fight
        // starts; the event hands them to the scene.
        Arrived(ProofOfValor?.Location?.LocationId, responseBody, () =>
            EventProofOfValorEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.monsters
            )
        );
    }

    /// <summary>
    /// Used for entering and for skipping, since both use up a play. The count is the server's and
    /// is kept with its day.
    /// </summary>
    static void CountProofOfValor(int nPlayCount, DateTime dtDate)
    {
        if (ProofOfValor is { } proof)
            (proof.DailyPlayCount, proof.DailyPlayCountDate) = (nPlayCount, dtDate);
    }

    // The fight and its boxes

    public event Delegate? EventProofOfValorStart;
    public event Delegate<bool, long>? EventProofOfValorClear;
    public event Delegate<bool, long>? EventProofOfValorFail;
    public event Delegate<PDProofOfValorBuffBoxInstance[]>? EventProofOfValorBuffBoxCreated;
    public event Delegate<int>? EventProofOfValorBuffBoxAcquire;
    public event Delegate? EventProofOfValorBuffBoxLifetimeEnded;
    public event Delegate? EventProofOfValorBuffFinished;

    /// <summary>
    /// The creature was already delivered on entering; this only marks the start of the fight.
    /// </summary>
    void OnEventEvtProofOfValorStart(SEBProofOfValorStartEventBody eventBody) => RunStarted(() => EventProofOfValorStart?.Invoke());

    /// <summary>
    /// The order matters: the gain is worked out before the totals are replaced, and Ended comes
    /// last because the result panel reads the grade and the soul powder from here.
    /// </summary>
    void OnEventEvtProofOfValorClear(SEBProofOfValorClearEventBody eventBody)
    {
        TakeCard(eventBody.changedCreatureCard);
        // From here on CreatureCardId means the next creature, not the one just beaten. The result
        // panel therefore remembers its card on entering.
        TakePick(eventBody.heroProofOfValorInst, eventBody.proofOfValorPaidRefreshCount);
        if (ProofOfValor is { } proof)
            (proof.ClearGrade, proof.ProofOfValorCleared) = (eventBody.clearGrade, true);
        // With 200 before and 260 in the event, the result shows 60. After TakeGains the
        // difference would be 0.
        m_nProofOfValorSoulPowder = eventBody.soulPowder - MyHero.SoulPowder;
        var bLevelUp = TakeGains(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp, eventBody.soulPowder);
        Ended(true, () => EventProofOfValorClear?.Invoke(bLevelUp, eventBody.acquiredExp));
    }

    /// <summary>
    /// A lost run still gives experience and soul powder and gets a new pick, but it brings no card
    /// and leaves the clear grade alone.
    /// </summary>
    void OnEventEvtProofOfValorFail(SEBProofOfValorFailEventBody eventBody)
    {
        TakePick(eventBody.heroProofOfValorInst, eventBody.proofOfValorPaidRefreshCount);
        m_nProofOfValorSoulPowder = eventBody.soulPowder - MyHero.SoulPowder;
        var bLevelUp = TakeGains(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp, eventBody.soulPowder);
        Ended(false, () => EventProofOfValorFail?.Invoke(bLevelUp, eventBody.acquiredExp));
    }

    /// <summary>
    /// Keeps the box's data on the client, because the answer's handler needs its factors to
    /// strengthen the hero. A command that is not sent leaves the former box.
    /// </summary>
    public void ProofOfValorBuffBoxAcquire(long lInstanceId, CsProofOfValorBuffBox csProofOfValorBuffBox)
    {
        if (SendProofOfValorBuffBoxAcquire(lInstanceId))
            m_csProofOfValorBuffBox = csProofOfValorBuffBox;
    }

    /// <summary>
    /// Returns whether the command went out. The callback notes the instance id, by which the scene
    /// finds the box that was taken.
    /// </summary>
    public bool SendProofOfValorBuffBoxAcquire(long lInstanceId) =>
        Command(new ProofOfValorBuffBoxAcquireCommandBody { buffBoxInstanceId = lInstanceId }, () => m_lBuffBoxInstanceId = lInstanceId);

    void OnEventResProofOfValorBuffBoxAcquire(int nReturnCode, ProofOfValorBuffBoxAcquireResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A89_ERROR_007", 3))
            return;
        // Must come before the new value is stored: from 700 to 1,000 HP gives 300, and a box that
        // does not heal gives 0.
        var nGained = responseBody.hp - MyHero.Hp;
        MyHero.Hp = responseBody.hp;
        // Null if the command was sent directly, without ProofOfValorBuffBoxAcquire before it;
        // then only the HP changes.
        if (m_csProofOfValorBuffBox is { } box)
            Strengthen(box);
        EventProofOfValorBuffBoxAcquire?.Invoke(nGained);
    }

    /// <summary>
    /// Turns the box's factors into attribute factors of the hero. They last until the next box, or
    /// until the server reports the end of the buff.
    /// </summary>
    static void Strengthen(CsProofOfValorBuffBox box)
    {
        var (buffs, data) = (CsBuffDebuffManager.Instance, CsGameData.Instance);
        // Clears the former factors first, so a second box replaces the first instead of adding to
        // it.
        buffs.ResetDungeonBuffDebuffAttrFactor();
        // A factor of 0 means that the box does not touch this attribute. Offence counts for
        // physical and magical alike, so it serves every kind of hero.
        if (box.OffenseFactor > 0)
        {
            buffs.AddDungeonBuffDebuffAttrFactor(data.GetAttr(EnAttr.PhysicalOffense), box.OffenseFactor);
            buffs.AddDungeonBuffDebuffAttrFactor(data.GetAttr(EnAttr.MagicalOffense), box.OffenseFactor);
        }
        // Independent of the offence above: a box with both factors gives both.
        if (box.PhysicalDefenseFactor > 0)
            buffs.AddDungeonBuffDebuffAttrFactor(data.GetAttr(EnAttr.PhysicalDefense), box.PhysicalDefenseFactor);
    }

    /// <summary>
    /// Nothing is kept here; the scene owns the box objects and builds them from these instances.
    /// </summary>
    void OnEventEvtProofOfValorBuffBoxCreated(SEBProofOfValorBuffBoxCreatedEventBody eventBody) =>
        EventProofOfValorBuffBoxCreated?.Invoke(eventBody.buffBoxInsts);
    /// <summary>
    /// The boxes on the ground have expired. This does not touch the factors of a box already
    /// taken, which end with the next event.
    /// </summary>
    void OnEventEvtProofOfValorBuffBoxLifetimeEnded(SEBProofOfValorBuffBoxLifetimeEndedEventBody eventBody) =>
        EventProofOfValorBuffBoxLifetimeEnded?.Invoke();

    void OnEventEvtProofOfValorBuffFinished(SEBProofOfValorBuffFinishedEventBody eventBody)
    {
        // Removed before the event, so that listeners already see the hero without the strength.
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        EventProofOfValorBuffFinished?.Invoke();
    }

    // Leaving

    public event Delegate<int>? EventProofOfValorExit;
    public event Delegate<int, bool, long>? EventProofOfValorAbandon;
    public event Delegate<int>? EventProofOfValorBanished;

    public void SendProofOfValorExit() => Command(new ProofOfValorExitCommandBody());
    public void SendProofOfValorAbandon() => Command(new ProofOfValorAbandonCommandBody());

    /// <summary>
    /// Leaving after the end brings no gains, because clear or fail has already applied them.
    /// </summary>
    void OnEventResProofOfValorExit(int nReturnCode, ProofOfValorExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A89_ERROR_003", 1), responseBody, EventProofOfValorExit);

    /// <summary>
    /// Abandoning still brings gains and a new pick, unlike a plain exit. The return code is
    /// therefore checked first, so that a failed answer changes nothing.
    /// </summary>
    void OnEventResProofOfValorAbandon(int nReturnCode, ProofOfValorAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A89_ERROR_004", 2))
            return;
        TakePick(responseBody.heroProofOfValorInst, responseBody.proofOfValorPaidRefreshCount);
        var bLevelUp = TakeGains(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp, responseBody.soulPowder);
        // Left supplies just the continent id; the lambda adds the level-up and the experience
        // that were found above.
        Left(responseBody, nContinentId => EventProofOfValorAbandon?.Invoke(nContinentId, bLevelUp, responseBody.acquiredExp));
    }

    /// <summary>
    /// Carries neither gains nor a pick, so it goes straight to Left.
    /// </summary>
    void OnEventEvtProofOfValorBanished(SEBProofOfValorBanishedEventBody eventBody) => Left(eventBody, EventProofOfValorBanished);

    // Skipping

    public event Delegate<bool, long>? EventProofOfValorSweep;
    public event Delegate<CsHeroCreatureCard>? EventProofOfValorGetCreatureCard;

    public void SendProofOfValorSweep() => Command(new ProofOfValorSweepCommandBody());

    /// <summary>
    /// Does in one answer what a run does in several: it pays the stamina, counts the play, takes
    /// the new pick and applies the gains, without entering or leaving a place.
    /// </summary>
    void OnEventResProofOfValorSweep(int nReturnCode, ProofOfValorSweepResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A89_ERROR_005", 5))
            return;
        // Stamina, free skips of the day and the changed inventory slot are handled by the helper
        // shared with other dungeons.
        Swept(responseBody.stamina, responseBody.freeSweepDailyCount, responseBody.date, responseBody.changedInventorySlot);
        CountProofOfValor(responseBody.playCount, responseBody.date);
        TakePick(responseBody.heroProofOfValorInst, responseBody.proofOfValorPaidRefreshCount);
        var bLevelUp = TakeGains(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp, responseBody.soulPowder);
        // Must come before the lookup below, which would otherwise miss a card that the hero did
        // not have yet.
        TakeCard(responseBody.changedCreatureCard);
        // The event needs the hero's own card from the manager, not the server's data. Without a
        // changed card it is not raised.
        if (
            responseBody.changedCreatureCard is { } changed
            && CsCreatureCardManager.Instance.GetHeroCreatureCard(changed.creatureCardId) is { } card
        )
            EventProofOfValorGetCreatureCard?.Invoke(card);
        // Raised after the card event, so listeners hear of the card first.
        EventProofOfValorSweep?.Invoke(bLevelUp, responseBody.acquiredExp);
    }
}
