namespace Server;

/// <summary>
/// Checks what a client reports against the time that it must have taken. A slow network delivers reports late and then all at once, so a
/// client may get a little ahead of the clock, but no further.
/// </summary>
sealed class Pace
{
    const double UsuallyAhead = 3;

    DateTimeOffset _last;
    double _ahead;

    /// <summary>
    /// Whether something that takes this many seconds can have been done by now. If not, nothing is recorded, and it may be allowed later.
    /// </summary>
    public bool Allows(double seconds, DateTimeOffset now, double mostAhead = UsuallyAhead)
    {
        var ahead = Math.Max(0, _ahead + seconds - (now - _last).TotalSeconds);
        if (ahead > mostAhead)
            return false;
        (_ahead, _last) = (ahead, now);
        return true;
    }
}

/// <summary>When each skill was last used. Cooldowns survive a new login.</summary>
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
