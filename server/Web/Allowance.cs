namespace Server;

/// <summary>Allows something a limited number of times per period, counted for each name.</summary>
sealed class Allowance(TimeProvider clock, int count, TimeSpan period)
{
    readonly Dictionary<string, (long Since, int Used)> _names = [];
    long _cleared = clock.GetTimestamp();

    public bool Take(string name)
    {
        lock (_names)
        {
            ForgetOld();
            if (!_names.TryGetValue(name, out var entry) || clock.GetElapsedTime(entry.Since) > period)
                entry = (clock.GetTimestamp(), 0);
            _names[name] = (entry.Since, Math.Min(entry.Used + 1, count + 1));
            return entry.Used < count;
        }
    }

    /// <summary>Removes expired entries once per period. The names come from outside, so there is no limit to their number.</summary>
    void ForgetOld()
    {
        if (clock.GetElapsedTime(_cleared) <= period)
            return;
        _cleared = clock.GetTimestamp();
        foreach (var (name, entry) in _names)
            if (clock.GetElapsedTime(entry.Since) > period)
                _names.Remove(name);
    }

    /// <summary>Resets the count of a name after a success.</summary>
    public void Forget(string name)
    {
        lock (_names)
            _names.Remove(name);
    }
}
