namespace Engine.Window;

/// <summary>
/// Keeps entries until they have not been requested for a long time, then disposes them. An entry that was returned stays valid until as
/// many others as the limit have been added.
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

    /// <summary>
    /// Disposes entries that have not been requested since the last call. Must not be called while a returned entry is in use.
    /// </summary>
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
