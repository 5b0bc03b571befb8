namespace Engine;

/// <summary>The parts of the world that are shown at the moment, for drawing and for lookups.</summary>
public sealed class WorldParts
{
    readonly Dictionary<Type, System.Collections.IList> _lists = [];

    /// <summary>All shown parts of one class, in the order in which they appeared.</summary>
    public List<T> All<T>() where T : WorldPart =>
        _lists.TryGetValue(typeof(T), out var known) ? (List<T>)known : Make<T>();

    List<T> Make<T>() where T : WorldPart
    {
        var list = new List<T>();
        _lists[typeof(T)] = list;
        return list;
    }

    /// <summary>The enabled one, or that of the main camera's scene if several scenes have one; null if there is none.</summary>
    public T? First<T>() where T : WorldPart
    {
        T? first = null;
        var all = All<T>();
        if (all.Count < 2) return all.Count == 1 && all[0].Enabled ? all[0] : null;
        var scene = Camera.Main?.Node.Scene;
        foreach (var part in all)
            if (!part.Enabled) continue;
            else if (ReferenceEquals(part.Node.Scene, scene)) return part;
            else first ??= part;
        return first;
    }
}

/// <summary>Something in the world that can be seen or that changes its look.</summary>
public abstract class WorldPart : Component
{
    private protected static WorldParts Parts => App.Single<WorldParts>();

    bool _joined;

    // Parts already join when they are created, so that neighbours find them in their creation hooks.
    protected internal override void Created() => Join();
    protected internal override void Shown() => Join();

    protected internal override void Hidden()
    {
        _joined = false;
        Leave(Parts);
    }

    void Join()
    {
        if (!_joined) Join(Parts);
        _joined = true;
    }

    private protected abstract void Join(WorldParts parts);
    private protected abstract void Leave(WorldParts parts);
}
