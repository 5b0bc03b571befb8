/*
 * Carries the temple of wisdom between server and game: it sends the commands, takes in answers
 * and events, and raises C# events for the scene and panels. A step start sets the current step
 * and puzzle, from which UpdateWisdomTempleStepState works out the hero's task. Completing a
 * puzzle moves the task on to its rewards, while a failed quiz, the end of the run or banishment
 * resets it. Handlers store new state, such as inventory, experience and play count, before they
 * raise their event, so listeners can read it at once. Interactions with crystals and reward
 * chests share the manager's common interaction state.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's current task in the temple of wisdom.</summary>
public enum EnWisdomTempleType { None, ColorMatching, FindTreasureBox, PuzzleReward, Quiz }

// The temple of wisdom: one riddle after another, and a boss at the end.
public partial class CsDungeonManager
{
    const int c_nPuzzleStep = 1, c_nColorMatchingPuzzle = 1;

    /// <summary>
    /// The task is derived from this step and the puzzle below. After changing either, call
    /// UpdateWisdomTempleStepState, or the task no longer matches them.
    /// </summary>
    [OfRun(EnDungeonPlay.WisdomTemple)] CsWisdomTempleStep? m_csWisdomTempleStep;
    [OfRun(EnDungeonPlay.WisdomTemple)] CsWisdomTemplePuzzle? m_csWisdomTemplePuzzle;
    [OfRun(EnDungeonPlay.WisdomTemple)] EnWisdomTempleType m_enWisdomTempleType;

    public static CsWisdomTemple? WisdomTemple => CsGameData.Instance.WisdomTemple;

    /// <summary>
    /// Stops the local interaction state and works out the task anew. bReset forgets step and
    /// puzzle first, which always gives None. bPuzzleReward counts only in a puzzle step whose
    /// puzzle is known.
    /// </summary>
    public void UpdateWisdomTempleStepState(bool bPuzzleReward, bool bReset)
    {
        ChangeInteractionState(EnInteractionState.None);
        if (bReset)
            (m_csWisdomTempleStep, m_csWisdomTemplePuzzle) = (null, null);
        // The first match wins, so the order matters. A step of type 1 with puzzle 1 is
        // ColorMatching, with puzzle 2 FindTreasureBox, and either becomes PuzzleReward once
        // bPuzzleReward is set. A step of another type, or one without a known puzzle, is Quiz
        // even then.
        m_enWisdomTempleType =
            m_csWisdomTempleStep == null ? EnWisdomTempleType.None
            : m_csWisdomTempleStep.Type != c_nPuzzleStep || m_csWisdomTemplePuzzle == null ? EnWisdomTempleType.Quiz
            : bPuzzleReward ? EnWisdomTempleType.PuzzleReward
            : m_csWisdomTemplePuzzle.PuzzleId == c_nColorMatchingPuzzle ? EnWisdomTempleType.ColorMatching
            : EnWisdomTempleType.FindTreasureBox;
    }

    // Entering

    public event Delegate? EventContinentExitForWisdomTempleEnter;
    public event Delegate<Guid, PDVector3, float>? EventWisdomTempleEnter;

    public void SendContinentExitForWisdomTempleEnter() => SetOut(new ContinentExitForWisdomTempleEnterCommandBody());

    /// <summary>
    /// The result is checked before LeaveContinent runs, which then gets the outcome, the kind of
    /// dungeon to go to and the listeners to tell.
    /// </summary>
    void OnEventResContinentExitForWisdomTempleEnter(int nReturnCode, ContinentExitForWisdomTempleEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A105_ERROR_001", 6), EnDungeonPlay.WisdomTemple, EventContinentExitForWisdomTempleEnter);

    public void SendWisdomTempleEnter() => Command(new WisdomTempleEnterCommandBody());

    void OnEventResWisdomTempleEnter(int nReturnCode, WisdomTempleEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Counted before Arrived, so listeners to the enter event already see this play in the
        // daily count.
        CountWisdomTemple(responseBody.playCount, responseBody.date);
        Arrived(WisdomTemple?.Location?.LocationId, responseBody, () =>
            EventWisdomTempleEnter?.Invoke(responseBody.placeInstanceId, responseBody.position, responseBody.rotationY));
    }

    /// <summary>
    /// Used by both entering and sweeping. Count and date are stored together because the count
    /// holds only for that day; without temple data nothing is kept.
    /// </summary>
    static void CountWisdomTemple(int nPlayCount, DateTime dtDate)
    {
        if (WisdomTemple is { } temple)
            (temple.DailyWisdomTemplePlayCount, temple.PlayDate) = (nPlayCount, dtDate);
    }

    // Steps

    public event Delegate<PDWisdomTempleMonsterInstance[], PDWisdomTempleColorMatchingObjectInstance[], int>? EventWisdomTempleStepStart;
    public event Delegate<bool, long, PDItemBooty>? EventWisdomTempleStepCompleted;

    void OnEventEvtWisdomTempleStepStart(SEBWisdomTempleStepStartEventBody eventBody)
    {
        // If the temple's data is missing, both lookups give null and the task becomes None. A
        // step that is found without its puzzle counts as Quiz.
        m_csWisdomTempleStep = WisdomTemple?.GetWisdomTempleStep(eventBody.stepNo);
        m_csWisdomTemplePuzzle = WisdomTemple?.GetWisdomTemplePuzzle(eventBody.puzzleId);
        UpdateWisdomTempleStepState(bPuzzleReward: false, bReset: false);
        // The task is already updated here, so listeners that build the step's monsters, crystals
        // or quiz can ask for it.
        StepStarted(() => EventWisdomTempleStepStart?.Invoke(eventBody.monsterInsts, eventBody.colorMatchingObjectInsts, eventBody.quizNo));
    }

    void OnEventEvtWisdomTempleStepCompleted(SEBWisdomTempleStepCompletedEventBody eventBody)
    {
        MergeSlots(eventBody.changedInventorySlots);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        // Step and puzzle are kept, only the reward phase ends: after puzzle 1 the task goes from
        // PuzzleReward back to ColorMatching until the next step starts or a reset comes.
        UpdateWisdomTempleStepState(bPuzzleReward: false, bReset: false);
        EventWisdomTempleStepCompleted?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.booty);
    }

    // The colour puzzle

    public event Delegate<int>? EventWisdomTempleColorMatchingObjectInteractionStart;
    public event Delegate<PDWisdomTempleColorMatchingObjectInstance>? EventWisdomTempleColorMatchingObjectInteractionFinished;
    public event Delegate? EventWisdomTempleColorMatchingObjectInteractionCancel;
    public event Delegate<PDWisdomTempleColorMatchingObjectInstance[], int>? EventWisdomTempleColorMatchingObjectCheck;
    public event Delegate<PDWisdomTempleColorMatchingMonsterInstance>? EventWisdomTempleColorMatchingMonsterCreated;
    public event Delegate<PDWisdomTempleColorMatchingObjectInstance[], int>? EventWisdomTempleColorMatchingMonsterKill;

    /// <summary>
    /// Starts using a crystal with its object id and duration. The variant below passes the
    /// instance alone; both send the same command and are answered by the same handler.
    /// </summary>
    public void ColorMatchingObjectInteraction(long lInstanceId, int nObjectId, float flInteractionDuration) =>
        BeginInteraction(
            new WisdomTempleColorMatchingObjectInteractionStartCommandBody { instanceId = lInstanceId },
            lInstanceId,
            nObjectId,
            flInteractionDuration
        );

    public void SendWisdomTempleColorMatchingObjectInteractionStart(long lInstanceId) =>
        BeginInteraction(new WisdomTempleColorMatchingObjectInteractionStartCommandBody { instanceId = lInstanceId }, lInstanceId);

    void OnEventResWisdomTempleColorMatchingObjectInteractionStart(
        int nReturnCode,
        WisdomTempleColorMatchingObjectInteractionStartResponseBody responseBody
    )
    {
        // Copied before anything below can change the interaction state, so the event carries the
        // id that was held when the answer came.
        var nObjectId = m_nObjectId;
        // A refused start frees the hero's interaction state first, before the common handling of
        // the error.
        if (nReturnCode != 0)
            ChangeInteractionState(EnInteractionState.None);
        InteractionBegun(nReturnCode, "", 0, () => EventWisdomTempleColorMatchingObjectInteractionStart?.Invoke(nObjectId));
    }

    /// <summary>
    /// The finished event hands on the crystal as the server now describes it. The instance id that
    /// InteractionEnded offers is not needed, since the crystal's data comes with the event.
    /// </summary>
    void OnEventEvtWisdomTempleColorMatchingObjectInteractionFinished(
        SEBWisdomTempleColorMatchingObjectInteractionFinishedEventBody eventBody
    ) => InteractionEnded(_ => EventWisdomTempleColorMatchingObjectInteractionFinished?.Invoke(eventBody.colorMatchingObjectInst));

    void OnEventEvtWisdomTempleColorMatchingObjectInteractionCancel(
        SEBWisdomTempleColorMatchingObjectInteractionCancelEventBody eventBody
    ) => InteractionCanceled(EventWisdomTempleColorMatchingObjectInteractionCancel);

    /// <summary>Asks the server which crystals form a row, as soon as all have come to rest.</summary>
    public void WisdomTempleColorMatchingObjectCheck()
    {
        // In any other task the call does nothing. Once the puzzle is completed the task is
        // PuzzleReward, so crystals that come to rest late cause no further check.
        if (m_csWisdomTempleStep is { } step && m_enWisdomTempleType == EnWisdomTempleType.ColorMatching)
            SendWisdomTempleColorMatchingObjectCheck(step.StepNo);
    }

    // Nothing asks again until the next change, so this must not be dropped.
    public void SendWisdomTempleColorMatchingObjectCheck(int nStepNo) =>
        WhenFree(() => Command(new WisdomTempleColorMatchingObjectCheckCommandBody { stepNo = nStepNo }));

    void OnEventResWisdomTempleColorMatchingObjectCheck(int nReturnCode, WisdomTempleColorMatchingObjectCheckResponseBody responseBody)
    {
        // A failed check is dropped without a message.
        if (nReturnCode == 0) // the player hasn't asked for anything
            EventWisdomTempleColorMatchingObjectCheck?.Invoke(
                responseBody.createdColorMatchingObjectInsts,
                responseBody.colorMatchingPoint
            );
    }

    void OnEventEvtWisdomTempleColorMatchingMonsterCreated(SEBWisdomTempleColorMatchingMonsterCreatedEventBody eventBody) =>
        EventWisdomTempleColorMatchingMonsterCreated?.Invoke(eventBody.monsterInst);

    /// <summary>
    /// Brings new crystals and the points in the same form as the answer to a check, so listeners
    /// can treat both alike.
    /// </summary>
    void OnEventEvtWisdomTempleColorMatchingMonsterKill(SEBWisdomTempleColorMatchingMonsterKillEventBody eventBody) =>
        EventWisdomTempleColorMatchingMonsterKill?.Invoke(eventBody.createdColorMatchingObjectInsts, eventBody.colorMatchingPoint);

    // Chests: false ones, and rewards

    public event Delegate<int, int, bool>? EventWisdomTempleFakeTreasureBoxKill;
    public event Delegate<bool, long, PDWisdomTemplePuzzleRewardObjectInstance[]>? EventWisdomTemplePuzzleCompleted;
    public event Delegate? EventWisdomTemplePuzzleRewardObjectInteractionStart;
    public event Delegate<PDItemBooty, long>? EventWisdomTemplePuzzleRewardObjectInteractionFinished;
    public event Delegate? EventWisdomTemplePuzzleRewardObjectInteractionCancel;

    /// <summary>
    /// Passes on the grid place of the false chest and whether the real one is near it. The task
    /// stays FindTreasureBox, because only completing the puzzle changes it.
    /// </summary>
    void OnEventEvtWisdomTempleFakeTreasureBoxKill(SEBWisdomTempleFakeTreasureBoxKillEventBody eventBody) =>
        EventWisdomTempleFakeTreasureBoxKill?.Invoke(eventBody.row, eventBody.col, eventBody.existAroundRealTreasureBox);

    void OnEventEvtWisdomTemplePuzzleCompleted(SEBWisdomTemplePuzzleCompletedEventBody eventBody)
    {
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        // Set before the event, so that listeners placing the reward chests already find the task
        // PuzzleReward.
        UpdateWisdomTempleStepState(bPuzzleReward: true, bReset: false);
        EventWisdomTemplePuzzleCompleted?.Invoke(bLevelUp, eventBody.acquiredExp, eventBody.puzzleRewardObjectInsts);
    }

    /// <summary>
    /// Reward chests have no object id to remember, so 0 is passed along with the duration.
    /// </summary>
    public void PuzzleRewardObjectInteraction(long lInstanceId, float flInteractionDuration) =>
        BeginInteraction(
            new WisdomTemplePuzzleRewardObjectInteractionStartCommandBody { instanceId = lInstanceId },
            lInstanceId,
            0,
            flInteractionDuration
        );

    public void SendWisdomTemplePuzzleRewardObjectInteractionStart(long lInstanceId) =>
        BeginInteraction(new WisdomTemplePuzzleRewardObjectInteractionStartCommandBody { instanceId = lInstanceId }, lInstanceId);

    void OnEventResWisdomTemplePuzzleRewardObjectInteractionStart(
        int nReturnCode,
        WisdomTemplePuzzleRewardObjectInteractionStartResponseBody responseBody
    ) => InteractionBegun(nReturnCode, "", 0, EventWisdomTemplePuzzleRewardObjectInteractionStart);

    void OnEventEvtWisdomTemplePuzzleRewardObjectInteractionFinished(
        SEBWisdomTemplePuzzleRewardObjectInteractionFinishedEventBody eventBody
    )
    {
        // The booty is put into the inventory before the interaction ends, so listeners find it
        // there. The chest's instance id comes from InteractionEnded, because the event does not
        // pass it on here.
        MergeSlots(eventBody.changedInventorySlots);
        InteractionEnded(lInstanceId => EventWisdomTemplePuzzleRewardObjectInteractionFinished?.Invoke(eventBody.booty, lInstanceId));
    }

    void OnEventEvtWisdomTemplePuzzleRewardObjectInteractionCancel(SEBWisdomTemplePuzzleRewardObjectInteractionCancelEventBody eventBody) =>
        InteractionCanceled(EventWisdomTemplePuzzleRewardObjectInteractionCancel);

    /// <summary>
    /// One message serves crystals and reward chests and names no object. Nothing changes locally
    /// here: the interaction is ended by the handlers of the two cancel events.
    /// </summary>
    public static void SendWisdomTempleObjectInteractionCancel() => Tell(new CEBWisdomTempleObjectInteractionCancelEvnetBody());

    // The question, the boss and the end

    public event Delegate? EventWisdomTempleQuizFail;
    public event Delegate<PDWisdomTempleBossMonsterInstance>? EventWisdomTempleBossMonsterCreated;
    public event Delegate<PDItemBooty>? EventWisdomTempleBossMonsterKill;
    public event Delegate? EventWisdomTempleClear;
    public event Delegate? EventWisdomTempleFail;

    void OnEventEvtWisdomTempleQuizFail(SEBWisdomTempleQuizFailEventBody eventBody)
    {
        // A wrong answer leaves the step behind: step and puzzle are forgotten and the task is
        // None before listeners hear of it.
        UpdateWisdomTempleStepState(bPuzzleReward: false, bReset: true);
        EventWisdomTempleQuizFail?.Invoke();
    }

    void OnEventEvtWisdomTempleBossMonsterCreated(SEBWisdomTempleBossMonsterCreatedEventBody eventBody) =>
        EventWisdomTempleBossMonsterCreated?.Invoke(eventBody.monsterInst);

    void OnEventEvtWisdomTempleBossMonsterKill(SEBWisdomTempleBossMonsterKillEventBody eventBody)
    {
        // The boss gives only items here, so no experience is applied, unlike for a completed step
        // or puzzle.
        MergeSlots(eventBody.changedInventorySlots);
        EventWisdomTempleBossMonsterKill?.Invoke(eventBody.booty);
    }

    void OnEventEvtWisdomTempleClear(SEBWisdomTempleClearEventBody eventBody)
    {
        // Marked before Ended, so whoever hears of the clear already finds the temple cleared.
        if (WisdomTemple is { } temple)
            temple.WisdomTempleCleared = true;
        // The listeners are read when Ended runs this callback, not when it is handed over, so one
        // that joins in between is still told.
        Ended(true, () => EndWisdomTemple(EventWisdomTempleClear));
    }

    void OnEventEvtWisdomTempleFail(SEBWisdomTempleFailEventBody eventBody) => Ended(false, () => EndWisdomTemple(EventWisdomTempleFail));

    /// <summary>
    /// Shared by clear and fail. The reset comes first so that listeners find no task left; tell is
    /// null when nobody listens.
    /// </summary>
    void EndWisdomTemple(Delegate? tell)
    {
        UpdateWisdomTempleStepState(bPuzzleReward: false, bReset: true);
        tell?.Invoke();
    }

    // Leaving

    public event Delegate<int>? EventWisdomTempleExit;
    public event Delegate<int>? EventWisdomTempleAbandon;
    public event Delegate<int>? EventWisdomTempleBanished;

    public void SendWisdomTempleExit() => Command(new WisdomTempleExitCommandBody());
    public void SendWisdomTempleAbandon() => Command(new WisdomTempleAbandonCommandBody());

    /// <summary>
    /// An exit is judged by HasLeft and an abandon by Succeeded. Both then leave through Left, each
    /// with its own event.
    /// </summary>
    void OnEventResWisdomTempleExit(int nReturnCode, WisdomTempleExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "", 0), responseBody, EventWisdomTempleExit);

    void OnEventResWisdomTempleAbandon(int nReturnCode, WisdomTempleAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "", 0), responseBody, EventWisdomTempleAbandon);

    void OnEventEvtWisdomTempleBanished(SEBWisdomTempleBanishedEventBody eventBody)
    {
        // Banishment comes from the server without a request, so there is no return code to check.
        // The task is reset before the hero leaves.
        UpdateWisdomTempleStepState(bPuzzleReward: false, bReset: true);
        Left(eventBody, EventWisdomTempleBanished);
    }

    // Skipping

    public event Delegate<bool, long, PDItemBooty>? EventWisdomTempleSweep;

    public void SendWisdomTempleSweep() => Command(new WisdomTempleSweepCommandBody());

    void OnEventResWisdomTempleSweep(int nReturnCode, WisdomTempleSweepResponseBody responseBody)
    {
        // A refused sweep changes nothing: count, stamina, inventory and experience are touched
        // only after this check.
        if (!Succeeded(nReturnCode))
            return;
        CountWisdomTemple(responseBody.playCount, responseBody.date);
        // Stamina, the free sweep count and the inventory are updated before experience is
        // applied. The event comes last, so listeners see the complete result.
        Swept(responseBody.stamina, responseBody.freeSweepDailyCount, responseBody.date, responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventWisdomTempleSweep?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.booty);
    }
}
