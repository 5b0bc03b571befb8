/*
 * Follows the soul coveter search from request to departure, together with the difficulty it is
 * for. The difficulty is looked up when the start command is sent, or when the hero enters a
 * matching room with his party, and it is dropped when he is banished. State and deadline come
 * from the server and are written by MatchSoulCoveter, which then raises the event for that step.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the soul coveter.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.SoulCoveter)] EnDungeonMatchingState m_enSoulCoveterMatchingState;
    [OfRun(EnDungeonPlay.SoulCoveter)] float m_flSoulCoveterMatchingRemainingTime;

    public event Delegate? EventSoulCoveterMatchingStart;
    public event Delegate? EventSoulCoveterMatchingCancel;
    public event Delegate? EventSoulCoveterMatchingStatusChanged;
    public event Delegate? EventSoulCoveterMatchingRoomPartyEnter;
    public event Delegate? EventSoulCoveterMatchingRoomBanished;
    public event Delegate? EventContinentExitForSoulCoveterEnter;

    public void SendSoulCoveterMatchingStart(bool bPartyEntrance, int nDifficulty)
    {
        // The answer handler receives no difficulty, so it is set here, and only if Command
        // returns true. It becomes null if there is no SoulCoveter data.
        if (Command(new SoulCoveterMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty }))
            m_csSoulCoveterDifficulty = SoulCoveter?.GetSoulCoveterDifficulty(nDifficulty);
    }

    public void SendSoulCoveterMatchingCancel() => Command(new SoulCoveterMatchingCancelCommandBody());

    void OnEventResSoulCoveterMatchingStart(int nReturnCode, SoulCoveterMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A74_ERROR_001", 8))
            MatchSoulCoveter(EventSoulCoveterMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResSoulCoveterMatchingCancel(int nReturnCode, SoulCoveterMatchingCancelResponseBody responseBody)
    {
        // Only a confirmed cancel ends the search; after a failure the state and deadline go on as
        // before.
        if (Succeeded(nReturnCode, "A74_ERROR_002", 1))
            MatchSoulCoveter(EventSoulCoveterMatchingCancel);
    }

    void OnEventEvtSoulCoveterMatchingStatusChanged(SEBSoulCoveterMatchingStatusChangedEventBody eventBody) =>
        MatchSoulCoveter(EventSoulCoveterMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtSoulCoveterMatchingRoomPartyEnter(SEBSoulCoveterMatchingRoomPartyEnterEventBody eventBody)
    {
        // The difficulty is taken from the event, so it is right even if this client did not send
        // the start. It is set before the event is raised, so listeners can read it.
        m_csSoulCoveterDifficulty = SoulCoveter?.GetSoulCoveterDifficulty(eventBody.difficulty);
        MatchSoulCoveter(EventSoulCoveterMatchingRoomPartyEnter, eventBody.matchingStatus, eventBody.remainingTime);
    }

    void OnEventEvtSoulCoveterMatchingRoomBanished(SEBSoulCoveterMatchingRoomBanishedEventBody eventBody)
    {
        (m_csSoulCoveterDifficulty, m_csSoulCoveterDifficultyWave) = (null, null);
        // Difficulty and wave are already null at this point, so listeners find nothing left of
        // the search.
        MatchSoulCoveter(EventSoulCoveterMatchingRoomBanished);
    }

    void OnEventEvtContinentExitForSoulCoveterEnter(SEBContinentExitForSoulCoveterEnterEventBody eventBody) => CalledAway(EnDungeonPlay.SoulCoveter, EventContinentExitForSoulCoveterEnter);

    /// <summary>
    /// Both fields are written before tell runs. A call with tell alone resets them to None and 0,
    /// which is how cancel and banishment end the search.
    /// </summary>
    void MatchSoulCoveter(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enSoulCoveterMatchingState, m_flSoulCoveterMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
