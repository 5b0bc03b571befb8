namespace Engine.Window;

/// <summary>
/// Keeps entries until they have not been requested for a long time, then disposes them. An entry that was returned stays valid until as
/// many others as there is room for have been added.
/// </summary>
/// <param name="room">How much may be requested before anything else is disposed. Up to twice as much is kept.</param>
/// <param name="size">How much room an entry takes, such as its bytes; by default, entries are counted.</param>
sealed class Cache<TKey, TValue>(long room, Func<TValue, long>? size = null) : IDisposable where TKey : notnull where TValue : class
{
    Dictionary<TKey, TValue> _young = [], _old = [];
    long _taken;

    public long Room { get; set; } = room;

    public IEnumerable<TValue> Kept => _young.Values.Concat(_old.Values);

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
        if (_taken >= Room) Age();
        _taken += size?.Invoke(value) ?? 1;
        return _young[key] = value;
    }

    /// <summary>
    /// Disposes entries that have not been requested since the last call. Must not be called while a returned entry is in use.
    /// </summary>
    public void Age()
    {
        Drop(_old);
        (_old, _young, _taken) = (_young, _old, 0);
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
