namespace Server;

/// <summary>
/// Holds what a client reports against the time that it must have taken. A slow network brings it late and then all at once, so somebody may
/// be a little ahead of the clock, but not for good.
/// </summary>
sealed class Pace
{
    const double UsuallyAhead = 3;

    DateTimeOffset _last;
    double _ahead;

    /// <summary>Whether what takes so many seconds can have been done by now. If not, nothing is noted, and later it may.</summary>
    public bool Allows(double seconds, DateTimeOffset now, double mostAhead = UsuallyAhead)
    {
        var ahead = Math.Max(0, _ahead + seconds - (now - _last).TotalSeconds);
        if (ahead > mostAhead)
            return false;
        (_ahead, _last) = (ahead, now);
        return true;
    }
}

/// <summary>When each skill was used. Who logs in again finds them as tired as they were.</summary>
abstract class SkillPractice : ILasting
{
    readonly Dictionary<int, Pace> _paces = [];

    public bool Allows(int skillId, float rest, DateTimeOffset now)
    {
        if (!_paces.TryGetValue(skillId, out var pace))
            _paces[skillId] = pace = new();
        return pace.Allows(rest, now);
    }
}
