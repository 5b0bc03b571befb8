using ClientCommon.Shapes;

namespace Mrvn;

/// <summary>How far a search for companions is.</summary>
public enum EnDungeonMatchingState { None, Matching, MatchReady, MatchComplete }

/// <summary>Why the server has put somebody out of it.</summary>
public enum EnMatchingRoomBanishedType { Dead = 1, CartRide, OpenTime, Item, Location, DungeonEnter }

// What the searches for companions have in common. Each kind has a file of its own for it.
public partial class CsDungeonManager
{
    /// <summary>How far the search for each kind is, and when it goes on by itself, on the real-time clock.</summary>
    readonly Dictionary<EnDungeonPlay, (EnDungeonMatchingState State, float EndsAt)> m_dicMatching = [];

    public (EnDungeonMatchingState State, float EndsAt) MatchingOf(EnDungeonPlay enKind) => m_dicMatching.GetValueOrDefault(enKind);

    // After the kinds' own events, as with the runs.
    public event Delegate? EventDungeonMatchingStart;
    public event Delegate? EventDungeonMatchingChanged;

    /// <summary>The answer to a search, or to its end. If the server refuses, all stays as it is.</summary>
    void Match(bool bDone, EnDungeonPlay enKind, Delegate? tell, IMatching? matching = null)
    {
        if (bDone)
            Match(enKind, tell, matching);
    }

    void Match(EnDungeonPlay enKind, Delegate? tell, IMatching? matching) => Match(enKind, tell, matching?.matchingStatus ?? 0, matching?.remainingTime ?? 0);

    /// <summary>A search begins, goes on or, without a status, ends.</summary>
    void Match(EnDungeonPlay enKind, Delegate? tell, int nStatus = 0, float flRemainingTime = 0)
    {
        var bWasOn = MatchingOf(enKind).State != EnDungeonMatchingState.None;
        m_dicMatching[enKind] = ((EnDungeonMatchingState)nStatus, Until(flRemainingTime));
        tell?.Invoke();
        if (!bWasOn && nStatus != 0)
            EventDungeonMatchingStart?.Invoke();
        EventDungeonMatchingChanged?.Invoke();
    }

    /// <summary>When so many seconds are over, on the real-time clock; 0 where nothing counts down.</summary>
    static float Until(float flRemainingTime) => flRemainingTime > 0 ? Time.Real + flRemainingTime : 0;

    /// <summary>Everybody is there: the server has taken the hero off the continent, whatever he was doing.</summary>
    void CalledAway(EnDungeonPlay enKind, Delegate? tell)
    {
        LeaveContinent(enKind, tell);
        OnEventMyHeroDungeonEnterMoveStop();
    }
}
