namespace Mrvn;

/// <summary>How far a search for companions is.</summary>
public enum EnDungeonMatchingState { None, Matching, MatchReady, MatchComplete }

// What the searches for companions have in common. Each kind has a file of its own for it.
public partial class CsDungeonManager
{
    /// <summary>When so many seconds are over, on the real-time clock; 0 where nothing counts down.</summary>
    static float Until(float flRemainingTime) => flRemainingTime > 0 ? Time.Real + flRemainingTime : 0;

    /// <summary>Who comes later finds the clock of the run going.</summary>
    void SetClock(float flStart, float flLimit) => (m_flMultiDungeonRemainingStartTime, m_flMultiDungeonRemainingLimitTime) = (flStart, flLimit);

    /// <summary>Everybody is there: the server has taken the hero off the continent, whatever he was doing.</summary>
    void CalledAway(EnDungeonPlay enKind, Delegate? tell)
    {
        LeaveContinent(enKind, tell);
        OnEventMyHeroDungeonEnterMoveStop();
    }
}
