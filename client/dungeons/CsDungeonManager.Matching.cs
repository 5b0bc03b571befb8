using ClientCommon.Shapes;

namespace Mrvn;

/// <summary>The state of a search for companions.</summary>
public enum EnDungeonMatchingState { None, Matching, MatchReady, MatchComplete }

/// <summary>Why the server has removed a hero from a search.</summary>
public enum EnMatchingRoomBanishedType { Dead = 1, CartRide, OpenTime, Item, Location, DungeonEnter }

// What the searches for companions have in common. The rest is in a separate file for each kind.
public partial class CsDungeonManager
{
    readonly Dictionary<EnDungeonPlay, (EnDungeonMatchingState State, float EndsAt)> m_dicMatching = [];

    /// <summary>The state of the search, and when its countdown ends on the real-time clock.</summary>
    public (EnDungeonMatchingState State, float EndsAt) MatchingOf(EnDungeonPlay enKind) => m_dicMatching.GetValueOrDefault(enKind);

    // Raised after the kinds' own events, as for the runs.
    public event Delegate? EventDungeonMatchingStart;
    public event Delegate? EventDungeonMatchingChanged;
    public event Delegate<EnMatchingRoomBanishedType>? EventDungeonMatchingBanished;

    /// <summary>The response to starting or cancelling a search. If the server refuses, nothing changes.</summary>
    void Match(bool bDone, EnDungeonPlay enKind, Delegate? tell, IMatching? matching = null)
    {
        if (bDone)
            Match(enKind, tell, matching);
    }

    void Match(EnDungeonPlay enKind, Delegate? tell, IMatching? matching) =>
        Match(enKind, tell, matching?.matchingStatus ?? 0, matching?.remainingTime ?? 0);

    /// <summary>The leader takes the hero along. To a hero who has been searching alone until now, this is a new search.</summary>
    void MatchWithParty(EnDungeonPlay enKind, Delegate? tell, IMatching matching)
    {
        m_dicMatching.Remove(enKind);
        Match(enKind, tell, matching);
    }

    /// <summary>A search begins, continues or, without a status, ends.</summary>
    void Match(EnDungeonPlay enKind, Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        var enBefore = MatchingOf(enKind).State;
        m_dicMatching[enKind] = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
        if (enBefore == EnDungeonMatchingState.None && nStatus != 0)
            EventDungeonMatchingStart?.Invoke();
        EventDungeonMatchingChanged?.Invoke();
    }

    /// <summary>The server has ended the search.</summary>
    void DropOut(EnDungeonPlay enKind, Delegate? tell, int nReason)
    {
        Match(enKind, tell);
        EventDungeonMatchingBanished?.Invoke((EnMatchingRoomBanishedType)nReason);
    }

    /// <summary>The moment when this many seconds are over, on the real-time clock; 0 without a countdown.</summary>
    static float Until(float flRemainingTime) => flRemainingTime > 0 ? Time.Real + flRemainingTime : 0;

    /// <summary>The group is complete: the server has taken the hero off the continent, whatever it was doing.</summary>
    void CalledAway(EnDungeonPlay enKind, Delegate? tell)
    {
        LeaveContinent(enKind, tell);
        OnEventMyHeroDungeonEnterMoveStop();
    }
}
