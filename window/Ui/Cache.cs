namespace Engine.Window;

/// <summary>
/// Keeps what was made until it has not been asked for in a long while, and disposes it then. What was taken out stays
/// valid for as many further entries as the limit says.
/// </summary>
sealed class Cache<TKey, TValue>(int limit) : IDisposable where TKey : notnull where TValue : class
{
    Dictionary<TKey, TValue> _young = [], _old = [];

    public TValue? this[TKey key]
    {
        get
        {
            if (_young.TryGetValue(key, out var value)) return value;
            if (!_old.Remove(key, out value)) return null;
            return Add(key, value);
        }
    }

    public TValue Add(TKey key, TValue value)
    {
        if (_young.Count >= limit) Age();
        return _young[key] = value;
    }

    /// <summary>Disposes what nobody has asked for since the last time. Not while something taken out is in use.</summary>
    public void Age()
    {
        Drop(_old);
        (_old, _young) = (_young, _old);
    }

    public void Dispose()
    {
        Drop(_old);
        Drop(_young);
    }

    static void Drop(Dictionary<TKey, TValue> entries)
    {
        foreach (var value in entries.Values) (value as IDisposable)?.Dispose();
        entries.Clear();
    }
}
