/*
 * Runs the hunt for an elite monster in its lair, from setting out to leaving. Entry takes two
 * requests: the first names the monster and leads the hero out of the continent, the second asks
 * for entry to the dungeon itself. The response to the second updates the play count and the
 * hunted monster before subscribers hear of the arrival. Start, clear, fail and the ways out then
 * pass through the manager's shared helpers, which get the event to raise.
 */
using ClientCommon;

namespace Mrvn;

// The lair of an elite monster, for a single hero.
public partial class CsDungeonManager
{
    /// <summary>The one being hunted.</summary>
    [OfRun(EnDungeonPlay.Elite)] CsEliteMonster? m_csEliteMonster;

    public static CsEliteDungeon? EliteDungeon => CsGameData.Instance.EliteDungeon;

    // Entering

    public event Delegate? EventContinentExitForEliteDungeonEnter;
    public event Delegate<Guid, PDVector3, float, PDEliteDungeonMonsterInstance[]>? EventEliteDungeonEnter;

    /// <summary>
    /// Only this first request carries the choice of monster; the later request for entry has no
    /// arguments.
    /// </summary>
    public void SendContinentExitForEliteDungeonEnter(int nEliteMonsterMasterId) =>
        SetOut(new ContinentExitForEliteDungeonEnterCommandBody { eliteMonsterMasterId = nEliteMonsterMasterId });

    /// <summary>
    /// If the server refuses, LeaveContinent receives false along with the event.
    /// </summary>
    void OnEventResContinentExitForEliteDungeonEnter(int nReturnCode, ContinentExitForEliteDungeonEnterResponseBody responseBody) =>
        LeaveContinent(Succeeded(nReturnCode, "A87_ERROR_001", 4), EnDungeonPlay.Elite, EventContinentExitForEliteDungeonEnter);

    public void SendEliteDungeonEnter() => Command(new EliteDungeonEnterCommandBody());

    void OnEventResEliteDungeonEnter(int nReturnCode, EliteDungeonEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode))
            return;
        // Date and count are stored together, because the count applies to that date.
        var elites = CsEliteManager.Instance;
        (elites.EliteDungeonPlayCountDate, elites.DailyEliteDungeonPlayCount) = (responseBody.date, responseBody.playCount);
        // The array may have empty places, so the first real monster decides. If there is none,
        // m_csEliteMonster is left as it is.
        if (responseBody.monsters.FirstOrDefault(monster => monster != null) is { } beast)
            m_csEliteMonster = CsGameData.Instance.GetEliteMonster(beast.eliteMonsterId);
        // The event is raised inside the callback, so Arrived decides when subscribers are told.
        Arrived(EliteDungeon?.Location?.LocationId, responseBody, () =>
            EventEliteDungeonEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.monsters
            )
        );
    }

    // The fight

    public event Delegate? EventEliteDungeonStart;
    public event Delegate? EventEliteDungeonClear;
    public event Delegate? EventEliteDungeonFail;

    /// <summary>
    /// The run begins with this message from the server, separately from the hero's arrival.
    /// </summary>
    void OnEventEvtEliteDungeonStart(SEBEliteDungeonStartEventBody eventBody) => RunStarted(() => EventEliteDungeonStart?.Invoke());
    void OnEventEvtEliteDungeonClear(SEBEliteDungeonClearEventBody eventBody) => Ended(true, () => EventEliteDungeonClear?.Invoke());
    void OnEventEvtEliteDungeonFail(SEBEliteDungeonFailEventBody eventBody) => Ended(false, () => EventEliteDungeonFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventEliteDungeonExit;
    public event Delegate<int>? EventEliteDungeonAbandon;
    public event Delegate<int>? EventEliteDungeonBanished;
    public event Delegate? EventEliteDungeonRevive;

    public void SendEliteDungeonExit() => Command(new EliteDungeonExitCommandBody());
    public void SendEliteDungeonAbandon() => Command(new EliteDungeonAbandonCommandBody());
    public void SendEliteDungeonRevive() => Command(new EliteDungeonReviveCommandBody());

    /// <summary>
    /// As the response to a request, this has a return code to check; the banishment below has
    /// none.
    /// </summary>
    void OnEventResEliteDungeonExit(int nReturnCode, EliteDungeonExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A87_ERROR_003", 1), responseBody, EventEliteDungeonExit);

    void OnEventResEliteDungeonAbandon(int nReturnCode, EliteDungeonAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A87_ERROR_004", 2), responseBody, EventEliteDungeonAbandon);

    void OnEventEvtEliteDungeonBanished(SEBEliteDungeonBanishedEventBody eventBody) => Left(eventBody, EventEliteDungeonBanished);

    void OnEventResEliteDungeonRevive(int nReturnCode, EliteDungeonReviveResponseBody responseBody)
    {
        const int c_nStandsAlready = 103;
        // Code 103 ends the condition before Succeeded is called, so its error text is not used.
        // Revived still gets false, as with any other refusal. For other codes, Succeeded decides.
        Revived(
            nReturnCode != c_nStandsAlready && Succeeded(nReturnCode, "A87_ERROR_005", 2),
            responseBody,
            EventEliteDungeonRevive
        );
    }
}
