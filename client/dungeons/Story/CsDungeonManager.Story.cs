/*
 * Runs the story dungeons from setting out to leaving, and also sweeps, which bring rewards
 * without a visit. The way in has two requests: leaving the continent, which also fixes dungeon,
 * difficulty and first step, and then entering, whose reply has no dungeon number read from it and
 * so relies on that choice. After that the server's events move the steps on, report traps and end
 * the run. State is stored before events are raised, so that listeners read the new values.
 */
using ClientCommon;

namespace Mrvn;

// Old tales: steps of walking and fighting, with traps in between.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.Story)] int m_nStoryDungeonNo;
    [OfRun(EnDungeonPlay.Story)] CsStoryDungeon? m_csStoryDungeon;
    [OfRun(EnDungeonPlay.Story)] CsStoryDungeonDifficulty? m_csStoryDungeonDifficulty;
    [OfRun(EnDungeonPlay.Story)] CsStoryDungeonStep? m_csStoryDungeonStep;

    // Entering

    public event Delegate? EventContinentExitForStoryDungeonEnter;
    public event Delegate<PDVector3, float, Guid>? EventStoryDungeonEnter;

    public void SendContinentExitForStoryDungeonEnter(int nDungeonNo, int nDifficulty)
    {
        // If SetOut refuses, the earlier choice stays untouched.
        if (!SetOut(new ContinentExitForStoryDungeonEnterCommandBody { dungeonNo = nDungeonNo, difficulty = nDifficulty }))
            return;
        ChooseStory(nDungeonNo, nDifficulty);
        // Step 1 is set ahead of the server's first step start, so that a step is already known
        // while the hero travels and arrives.
        m_csStoryDungeonStep = m_csStoryDungeonDifficulty?.GetStoryDungeonStep(1);
    }

    /// <summary>
    /// Shared by setting out and sweeping. Numbers without a row aren't rejected: dungeon or
    /// difficulty becomes null, and the step lookups and counts that use them then do nothing. The
    /// step isn't touched, so a caller who needs one must set it afterwards, as it is looked up in
    /// the difficulty.
    /// </summary>
    void ChooseStory(int nDungeonNo, int nDifficulty)
    {
        (m_nStoryDungeonNo, m_nDifficulty) = (nDungeonNo, nDifficulty);
        m_csStoryDungeon = CsGameData.Instance.GetStoryDungeon(nDungeonNo);
        m_csStoryDungeonDifficulty = m_csStoryDungeon?.GetStoryDungeonDifficulty(nDifficulty);
    }

    void OnEventResContinentExitForStoryDungeonEnter(int nReturnCode, ContinentExitForStoryDungeonEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A17_ERROR_001", 7), EnDungeonPlay.Story, EventContinentExitForStoryDungeonEnter);

    public void SendStoryDungeonEnter() => Command(new StoryDungeonEnterCommandBody());

    void OnEventResStoryDungeonEnter(int nReturnCode, StoryDungeonEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Counted before the arrival is announced, so that listeners see today's number.
        CountStoryDungeon(responseBody.playCount, responseBody.date);
        Arrived(m_csStoryDungeon?.LocationId, responseBody, () =>
            EventStoryDungeonEnter?.Invoke(responseBody.position, responseBody.rotationY, responseBody.placeInstanceId));
    }

    /// <summary>
    /// Writes the server's count and date over the old ones for the chosen dungeon, so ChooseStory
    /// must have run for the same dungeon before.
    /// </summary>
    void CountStoryDungeon(int nPlayCount, DateTime dtDate)
    {
        if (m_csStoryDungeon is { } dungeon)
            (dungeon.PlayCount, dungeon.PlayDate) = (nPlayCount, dtDate);
    }

    /// <summary>
    /// Whether the hero is near enough to mount the monster. Nothing needs to know, because the button also works from a distance.
    /// </summary>
    public event Delegate<bool>? EventStoryDungeonTameable;
    public void StoryDungeonTameable(bool bTameable) => EventStoryDungeonTameable?.Invoke(bTameable);

    /// <summary>The player wants to ride the monster that lies dazed in front of the hero.</summary>
    public event Delegate? EventStoryDungeonHeroStartTame;
    public void StoryDungeonHeroStartTame() => EventStoryDungeonHeroStartTame?.Invoke();

    public event Delegate? EventStoryDungeonMonsterTame;

    public void SendStoryDungeonMonsterTame(long lMonsterInstanceId) =>
        Command(new StoryDungeonMonsterTameCommandBody { monsterInstanceId = lMonsterInstanceId });

    void OnEventResStoryDungeonMonsterTame(int nReturnCode, StoryDungeonMonsterTameResponseBody responseBody)
    {
        // The pattern already rules out null and other types. The comparison after it matters only
        // if CsTameMonster overloads the == operator, so check that before dropping it.
        if (
            !Succeeded(nReturnCode, "A17_ERROR_007", 3)
            || CsIngameData.Instance.TameMonster is not CsTameMonster monster
            || monster == null
        )
            return;
        // Puts the monster where the server says before the event is raised, so that listeners
        // find it in its place.
        monster.SetTame(Net.CsMrvnSession.Translate(responseBody.position), responseBody.rotationY);
        EventStoryDungeonMonsterTame?.Invoke();
    }

    /// <summary>The monster being ridden leaves.</summary>
    public event Delegate? EventStoryDungeonRemoveTaming;

    // Steps and traps

    public event Delegate<PDStoryDungeonMonsterInstance[]>? EventStoryDungeonStepStart;
    public event Delegate<int>? EventStoryDungeonTrapCast;
    public event Delegate<int, int, int, long[], PDAbnormalStateEffectDamageAbsorbShield[]>? EventStoryDungeonTrapHit;
    public event Delegate<PDItemBooty[]>? EventStoryDungeonClear;
    public event Delegate? EventStoryDungeonFail;

    void OnEventEvtStoryDungeonStepStart(SEBStoryDungeonStepStartEventBody eventBody)
    {
        // Asks the step that is ending, so it has to come before the next line replaces it. If
        // step 3 has the flag, the start of step 4 first sends the ridden monster away and then
        // brings the new monsters.
        if (m_csStoryDungeonStep is { IsCompletionRemoveTaming: true })
            EventStoryDungeonRemoveTaming?.Invoke();
        // The lookup gives null if the difficulty has no step with this number; the event is
        // raised all the same.
        m_csStoryDungeonStep = m_csStoryDungeonDifficulty?.GetStoryDungeonStep(eventBody.stepNo);
        StepStarted(() => EventStoryDungeonStepStart?.Invoke(eventBody.monsterInsts));
    }

    void OnEventEvtStoryDungeonTrapCast(SEBStoryDungeonTrapCastEventBody eventBody) => EventStoryDungeonTrapCast?.Invoke(eventBody.trapId);

    void OnEventEvtStoryDungeonTrapHit(SEBStoryDungeonTrapHitEventBody eventBody) =>
        EventStoryDungeonTrapHit?.Invoke(
            eventBody.hp,
            eventBody.damage,
            eventBody.hpDamage,
            eventBody.removedAbnormalStateEffects,
            eventBody.changedAbnormalStateEffectDamageAbsorbShields
        );

    void OnEventEvtStoryDungeonClear(SEBStoryDungeonClearEventBody eventBody)
    {
        // Keeps the highest difficulty cleared: 3 after 2 raises it to 3, while 1 after 3 leaves
        // it at 3. The server sends no such number here, so it is worked out from the difficulty
        // chosen on setting out.
        if (m_csStoryDungeon is { } dungeon)
            dungeon.ClearMaxDifficulty = Math.Max(dungeon.ClearMaxDifficulty, m_nDifficulty);
        // Slots first, so that the inventory already holds the booty when listeners hear of the
        // clear.
        MergeSlots(eventBody.changedInventorySlots);
        Ended(true, () => EventStoryDungeonClear?.Invoke(eventBody.booties));
    }

    void OnEventEvtStoryDungeonFail(SEBStoryDungeonFailEventBody eventBody) => Ended(false, () => EventStoryDungeonFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventStoryDungeonAbandon;
    public event Delegate<int>? EventStoryDungeonExit;
    public event Delegate<int>? EventStoryDungeonBanished;
    public event Delegate? EventStoryDungeonRevive;

    public void SendStoryDungeonAbandon() => Command(new StoryDungeonAbandonCommandBody());
    public void SendStoryDungeonExit() => Command(new StoryDungeonExitCommandBody());
    public void SendStoryDungeonRevive() => Command(new StoryDungeonReviveCommandBody());

    void OnEventResStoryDungeonAbandon(int nReturnCode, StoryDungeonAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A17_ERROR_002", 2), responseBody, EventStoryDungeonAbandon);

    void OnEventResStoryDungeonExit(int nReturnCode, StoryDungeonExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A17_ERROR_003", 1), responseBody, EventStoryDungeonExit);

    /// <summary>
    /// Sent by the server unasked, so there is no return code to check.
    /// </summary>
    void OnEventEvtStoryDungeonBanished(SEBStoryDungeonBanishedEventBody eventBody) => Left(eventBody, EventStoryDungeonBanished);

    void OnEventResStoryDungeonRevive(int nReturnCode, StoryDungeonReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A17_ERROR_004", 3), responseBody, EventStoryDungeonRevive);

    // Skipping

    public event Delegate? EventStoryDungeonSweep;

    /// <summary>
    /// The choice is handed to Command together with the request because the reply's handler reads
    /// no dungeon number and counts the play for whichever dungeon was chosen last.
    /// </summary>
    public void SendStoryDungeonSweep(int nDungeonNo, int nDifficulty) => Command(
        new StoryDungeonSweepCommandBody { dungeonNo = nDungeonNo, difficulty = nDifficulty },
        () => ChooseStory(nDungeonNo, nDifficulty)
    );

    void OnEventResStoryDungeonSweep(int nReturnCode, StoryDungeonSweepResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A17_ERROR_005", 3))
            return;
        // Needs the dungeon chosen when the sweep was sent. A sweep changes the play count but not
        // ClearMaxDifficulty, which only a real clear can raise.
        CountStoryDungeon(responseBody.playCount, responseBody.date);
        // Stamina, free sweeps and inventory slots are taken over before the event, so that
        // whoever hears it can show the new values.
        Swept(responseBody.stamina, responseBody.freeSweepDailyCount, responseBody.date, responseBody.changedInventorySlots);
        EventStoryDungeonSweep?.Invoke();
    }
}
