using System.Collections.Concurrent;

namespace Engine.Art;

/// <summary>
/// Things that are made on first request and then shared. Those that have not been requested for a long time stay only while somebody still
/// uses them. May be called from any thread.
/// </summary>
/// <param name="kept">How many calls of <see cref="Age"/> something is kept for without a request.</param>
sealed class Recent(int kept)
{
    sealed class Entry(Func<object> make)
    {
        public readonly Lazy<object> Made = new(make);
        public volatile int Age;
    }

    readonly ConcurrentDictionary<string, Entry> _kept = new(StringComparer.OrdinalIgnoreCase);
    readonly ConcurrentDictionary<string, WeakReference<object>> _left = new(StringComparer.OrdinalIgnoreCase);
    volatile int _age;

    public IEnumerable<object> All => _kept.Values.Where(entry => entry.Made.IsValueCreated).Select(entry => entry.Made.Value);

    /// <summary>If it can't be made, every request throws the same error.</summary>
    public T Get<T>(string key, Func<T> make) where T : class
    {
        var entry = _kept.GetOrAdd(key, static (key, own) => new(() => own.Recent.Left(key) ?? own.make()), (Recent: this, make));
        entry.Age = _age;
        return (T)entry.Made.Value;
    }

    object? Left(string key) => _left.TryRemove(key, out var left) && left.TryGetTarget(out var used) ? used : null;

    public void Age()
    {
        var oldest = ++_age - kept;
        foreach (var (key, left) in _left)
            if (!left.TryGetTarget(out _)) _left.TryRemove(key, out _);
        foreach (var (key, entry) in _kept)
        {
            if (entry.Age >= oldest || !entry.Made.IsValueCreated) continue;
            _left[key] = new(entry.Made.Value);
            _kept.TryRemove(key, out _);
        }
    }
}
