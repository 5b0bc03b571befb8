/*
 * Keeps the state, waiting time and difficulty of the search for a party for the tomb of Ankou.
 * Answers and status events pass through MatchAnkouTomb, which stores state and time before it
 * raises the given event. The difficulty takes another way: it is noted when the search is
 * requested or a party enters the room, and becomes the run's difficulty when the hero is called
 * out of the continent.
 */
using ClientCommon;

namespace Mrvn;

// The search for companions for the tomb of Ankou.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.AnkouTomb)] EnDungeonMatchingState m_enAnkouTombMatchingState;
    [OfRun(EnDungeonPlay.AnkouTomb)] float m_flAnkouTombMatchingRemainingTime;

    /// <summary>The run takes it over when it begins. Until then the hero may play, skip and look at other dungeons.</summary>
    [OfRun(EnDungeonPlay.AnkouTomb), As(null)] int m_nAnkouTombMatchingDifficulty;

    public event Delegate? EventAnkouTombMatchingStart;
    public event Delegate? EventAnkouTombMatchingCancel;
    public event Delegate? EventAnkouTombMatchingStatusChanged;
    public event Delegate<int>? EventAnkouTombMatchingRoomPartyEnter;
    public event Delegate? EventAnkouTombMatchingRoomBanished;
    public event Delegate? EventContinentExitForAnkouTombEnter;

    public void SendAnkouTombMatchingStart(bool bPartyEntrance, int nDifficulty)
    {
        // The difficulty is noted only if Command returns true; otherwise the one noted earlier
        // stays.
        if (Command(new AnkouTombMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty }))
            m_nAnkouTombMatchingDifficulty = nDifficulty;
    }

    public void SendAnkouTombMatchingCancel() => Command(new AnkouTombMatchingCancelCommandBody());

    void OnEventResAnkouTombMatchingStart(int nReturnCode, AnkouTombMatchingStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A162_ERROR_001", 11))
            MatchAnkouTomb(EventAnkouTombMatchingStart, responseBody.matchingStatus, responseBody.remainingTime);
    }

    void OnEventResAnkouTombMatchingCancel(int nReturnCode, AnkouTombMatchingCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A162_ERROR_002", 1))
            MatchAnkouTomb(EventAnkouTombMatchingCancel);
    }

    void OnEventEvtAnkouTombMatchingStatusChanged(SEBAnkouTombMatchingStatusChangedEventBody eventBody) =>
        MatchAnkouTomb(EventAnkouTombMatchingStatusChanged, eventBody.matchingStatus, eventBody.remainingTime);

    void OnEventEvtAnkouTombMatchingRoomPartyEnter(SEBAnkouTombMatchingRoomPartyEnterEventBody eventBody)
    {
        // A hero who comes in with the party may not have chosen a difficulty himself, so it is
        // taken from the event, before listeners are told.
        m_nAnkouTombMatchingDifficulty = eventBody.difficulty;
        // This event carries a number while MatchAnkouTomb calls tell without one, so a lambda
        // adds it. The lambda is never null, which is why the check for listeners sits inside.
        MatchAnkouTomb(() => EventAnkouTombMatchingRoomPartyEnter?.Invoke(eventBody.difficulty), eventBody.matchingStatus, eventBody.remainingTime);
    }

    void OnEventEvtAnkouTombMatchingRoomBanished(SEBAnkouTombMatchingRoomBanishedEventBody eventBody) => MatchAnkouTomb(EventAnkouTombMatchingRoomBanished);

    void OnEventEvtContinentExitForAnkouTombEnter(SEBContinentExitForAnkouTombEnterEventBody eventBody)
    {
        // Has to precede CalledAway, so that the run's difficulty is set by the time the exit is
        // handled.
        m_nDifficulty = m_nAnkouTombMatchingDifficulty;
        CalledAway(EnDungeonPlay.AnkouTomb, EventContinentExitForAnkouTombEnter);
    }

    void MatchAnkouTomb(Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        (m_enAnkouTombMatchingState, m_flAnkouTombMatchingRemainingTime) = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
    }
}
