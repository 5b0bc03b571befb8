/*
 * Takes a biography dungeon from leaving the continent through its waves to the result and the way
 * home. The dungeon id is sent only with the continent exit, and the record looked up then serves
 * the rest of the run: each wave is found through it, and the scene takes its location from it.
 * Responses and server events are passed on through shared methods such as Arrived, Ended and
 * Left, which get the event to raise as a callback or argument.
 */
using ClientCommon;

namespace Mrvn;

// A chapter of somebody's life, relived. It belongs to a quest, so nothing is counted.
public partial class CsDungeonManager
{
    /// <summary>
    /// Set when the hero sets out, before the server has answered.
    /// </summary>
    [OfRun(EnDungeonPlay.Biography)] CsBiographyQuestDungeon? m_csBiographyQuestDungeon;
    /// <summary>
    /// The latest wave to have started; the board reads its target from here.
    /// </summary>
    [OfRun(EnDungeonPlay.Biography)] CsBiographyQuestDungeonWave? m_csBiographyQuestDungeonWave;

    // Entering

    public event Delegate? EventContinentExitForBiographyQuestDungeonEnter;
    public event Delegate<Guid, PDVector3, float>? EventBiographyQuestDungeonEnter;

    /// <summary>Leaves the continent for the dungeon of a biography chapter.</summary>
    public void ContinentExitForBiographyQuest(int nDungeonId) => SendContinentExitForBiographyQuestDungeonEnter(nDungeonId);

    /// <summary>
    /// Looks up the dungeon only if SetOut returns true, so a departure that is turned down doesn't
    /// replace the record of the present run. The response handlers don't set this field, so a new
    /// way into the dungeon has to set it too, or no wave will be found.
    /// </summary>
    public void SendContinentExitForBiographyQuestDungeonEnter(int nDungeonId)
    {
        if (SetOut(new ContinentExitForBiographyQuestDungeonEnterCommandBody { dungeonId = nDungeonId }))
            m_csBiographyQuestDungeon = CsGameData.Instance.GetBiographyQuestDungeon(nDungeonId);
    }

    void OnEventResContinentExitForBiographyQuestDungeonEnter(
        int nReturnCode,
        ContinentExitForBiographyQuestDungeonEnterResponseBody responseBody
    ) =>
        LeaveContinent(
            Succeeded(nReturnCode, "A123_ERROR_001", 2),
            EnDungeonPlay.Biography,
            EventContinentExitForBiographyQuestDungeonEnter
        );

    public void BiographyQuestDungeonEnter() => SendBiographyQuestDungeonEnter();
    public void SendBiographyQuestDungeonEnter() => Command(new BiographyQuestDungeonEnterCommandBody());

    void OnEventResBiographyQuestDungeonEnter(int nReturnCode, BiographyQuestDungeonEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Only the kind of run is set here, since the dungeon is known from the departure. It has
        // to precede Arrived, whose callback tells the scene where to place the hero.
        m_enDungeonPlay = EnDungeonPlay.Biography;
        Arrived(null, responseBody, () =>
            EventBiographyQuestDungeonEnter?.Invoke(responseBody.placeInstanceId, responseBody.position, responseBody.rotationY));
    }

    // Waves

    public event Delegate<PDBiographyQuestDungeonMonsterInstance[]>? EventBiographyQuestDungeonWaveStart;
    // Nothing is shown for these: the next wave or the result announces itself.
    public event Delegate? EventBiographyQuestDungeonWaveCompleted;
    public event Delegate? EventBiographyQuestDungeonClear;
    public event Delegate? EventBiographyQuestDungeonFail;

    void OnEventEvtBiographyQuestDungeonWaveStart(SEBBiographyQuestDungeonWaveStartEventBody eventBody)
    {
        // The wave must be set before the event is raised, because the quest board's handler reads
        // it to find the target monster's name. Without a dungeon record it becomes null, and the
        // board has no target to show.
        m_csBiographyQuestDungeonWave = m_csBiographyQuestDungeon?.GetBiographyQuestDungeonWave(eventBody.waveNo);
        StepStarted(() => EventBiographyQuestDungeonWaveStart?.Invoke(eventBody.monsterInsts));
    }

    /// <summary>
    /// The wave field keeps the completed wave until the next one starts.
    /// </summary>
    void OnEventEvtBiographyQuestDungeonWaveCompleted(SEBBiographyQuestDungeonWaveCompletedEventBody eventBody) =>
        EventBiographyQuestDungeonWaveCompleted?.Invoke();
    /// <summary>
    /// Neither result brings booty or inventory changes, so there is nothing to merge before Ended.
    /// </summary>
    void OnEventEvtBiographyQuestDungeonClear(SEBBiographyQuestDungeonClearEventBody eventBody) =>
        Ended(true, () => EventBiographyQuestDungeonClear?.Invoke());
    void OnEventEvtBiographyQuestDungeonFail(SEBBiographyQuestDungeonFailEventBody eventBody) =>
        Ended(false, () => EventBiographyQuestDungeonFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventBiographyQuestDungeonExit;
    public event Delegate<int>? EventBiographyQuestDungeonAbandon;
    public event Delegate<int>? EventBiographyQuestDungeonBanished;
    public event Delegate? EventBiographyQuestDungeonRevive;

    public void SendBiographyQuestDungeonExit() => Command(new BiographyQuestDungeonExitCommandBody());
    public void SendBiographyQuestDungeonAbandon() => Command(new BiographyQuestDungeonAbandonCommandBody());
    public void SendBiographyQuestDungeonRevive() => Command(new BiographyQuestDungeonReviveCommandBody());

    /// <summary>
    /// Exit and abandon share the same check, and Left is called whatever its outcome.
    /// </summary>
    void OnEventResBiographyQuestDungeonExit(int nReturnCode, BiographyQuestDungeonExitResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A123_ERROR_003", 1), responseBody, EventBiographyQuestDungeonExit);

    void OnEventResBiographyQuestDungeonAbandon(int nReturnCode, BiographyQuestDungeonAbandonResponseBody responseBody) =>
        Left(HasLeftOrGoes(nReturnCode, "A123_ERROR_004", 1), responseBody, EventBiographyQuestDungeonAbandon);

    void OnEventEvtBiographyQuestDungeonBanished(SEBBiographyQuestDungeonBanishedEventBody eventBody) =>
        Left(eventBody, EventBiographyQuestDungeonBanished);

    /// <summary>
    /// Revival doesn't end the run, so it goes through Revived instead of Left, and the dungeon and
    /// wave aren't touched here.
    /// </summary>
    void OnEventResBiographyQuestDungeonRevive(int nReturnCode, BiographyQuestDungeonReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A123_ERROR_005", 3), responseBody, EventBiographyQuestDungeonRevive);
}
