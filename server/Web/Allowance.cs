namespace Server;

/// <summary>So many times in a while, counted for each name. Whoever wants more has to wait.</summary>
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

    /// <summary>Now and then: names come from outside, and there is no end of them.</summary>
    void ForgetOld()
    {
        if (clock.GetElapsedTime(_cleared) <= period)
            return;
        _cleared = clock.GetTimestamp();
        foreach (var (name, entry) in _names)
            if (clock.GetElapsedTime(entry.Since) > period)
                _names.Remove(name);
    }

    /// <summary>Begins anew, since all was well.</summary>
    public void Forget(string name)
    {
        lock (_names)
            _names.Remove(name);
    }
}
