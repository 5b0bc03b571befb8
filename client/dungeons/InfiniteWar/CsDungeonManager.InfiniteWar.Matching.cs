/*
 * Handles the search for an infinite war from start or cancel to the call into the dungeon.
 * Requests and server events all go through the shared Match, DropOut and CalledAway helpers with
 * the infinite war as their kind, and the state is read back with MatchingOf. Entering isn't
 * requested here: the server's event ends the search and calls the hero away from the continent.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the infinite war.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState InfiniteWarMatchingState => MatchingOf(EnDungeonPlay.InfiniteWar).State;

    public event Delegate? EventInfiniteWarMatchingStart;
    public event Delegate? EventInfiniteWarMatchingCancel;
    public event Delegate? EventInfiniteWarMatchingStatusChanged;
    public event Delegate? EventInfiniteWarMatchingRoomBanished;
    public event Delegate? EventContinentExitForInfiniteWarEnter;

    public void SendInfiniteWarMatchingStart() => Command(new InfiniteWarMatchingStartCommandBody());
    public void SendInfiniteWarMatchingCancel() => Command(new InfiniteWarMatchingCancelCommandBody());

    void OnEventResInfiniteWarMatchingStart(int nReturnCode, InfiniteWarMatchingStartResponseBody responseBody)
    {
        // Return codes are split at this value: 102 goes to the general check, and 103 and above
        // to the check with this request's own error texts.
        const int c_nFirstKnown = 103;
        if (nReturnCode < c_nFirstKnown ? Succeeded(nReturnCode) : Succeeded(nReturnCode, "A112_ERROR_001", 9))
            Match(EnDungeonPlay.InfiniteWar, EventInfiniteWarMatchingStart, responseBody.matchingStatus);
    }

    void OnEventResInfiniteWarMatchingCancel(int nReturnCode, InfiniteWarMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A112_ERROR_002", 1), EnDungeonPlay.InfiniteWar, EventInfiniteWarMatchingCancel);

    /// <summary>
    /// A hero who isn't searching is being called back to a war after a lost connection. The player sees this like a search, and may
    /// decline.
    /// </summary>
    void OnEventEvtInfiniteWarMatchingStatusChanged(SEBInfiniteWarMatchingStatusChangedEventBody eventBody)
    {
        // Has to be read before Match takes over the new status, or the state would no longer tell
        // whether a search was under way.
        var bCalledBack = MatchingOf(EnDungeonPlay.InfiniteWar).State == EnDungeonMatchingState.None;
        Match(EnDungeonPlay.InfiniteWar, EventInfiniteWarMatchingStatusChanged, eventBody.matchingStatus);
        // Raised after the status event, so those who open the search display find the status
        // already stored.
        if (bCalledBack)
            EventInfiniteWarMatchingStart?.Invoke();
    }

    void OnEventEvtInfiniteWarMatchingRoomBanished(SEBInfiniteWarMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.InfiniteWar, EventInfiniteWarMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForInfiniteWarEnter(SEBContinentExitForInfiniteWarEnterEventBody eventBody)
    {
        // The search is closed without an event of its own, since the event for leaving the
        // continent follows at once.
        Match(EnDungeonPlay.InfiniteWar, null);
        CalledAway(EnDungeonPlay.InfiniteWar, EventContinentExitForInfiniteWarEnter);
    }
}
