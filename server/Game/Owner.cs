namespace Server;

/// <summary>Anything with stored state: an account, a hero, a guild, the world.</summary>
public class Owner(Store store, string key)
{
    readonly Dictionary<Type, Document> _documents = [];

    /// <summary>The key for all of its state in the store, such as "hero:" plus an id.</summary>
    public string Key => key;

    /// <summary>
    /// Replaces an unreadable document with a fresh one and keeps the old one aside. For state that everybody needs and that can't wait for
    /// a repair.
    /// </summary>
    public bool BeginsAnew { get; init; }

    /// <summary>
    /// The state that a feature keeps for this owner; at first a fresh object. Change it freely, it is saved with the answer. Don't keep
    /// a reference after the rule has ended, because a refusal replaces the object. In the store it has the name of its feature and class.
    /// </summary>
    public T State<T>() where T : class, new()
    {
        var document = Document<T>();
        store.Touch(document);
        return (T)document.Value;
    }

    /// <summary>
    /// The same state, but read-only: cheaper where a rule goes through many owners. An unreadable document looks like a fresh object.
    /// </summary>
    public T Peek<T>() where T : class, new() => Document<T>() is { IsReadable: true } document ? (T)document.Value : new T();

    /// <summary>Frees the memory of all state but one class. What is needed again is read from the store.</summary>
    public void Release<TKept>()
    {
        foreach (var (type, document) in _documents)
            if (type != typeof(TKept) && document.IsReadable)
                _documents.Remove(type);
    }

    Document Document<T>()
    {
        if (_documents.TryGetValue(typeof(T), out var document))
            return document;
        document = store.Load(key, typeof(T));
        return _documents[typeof(T)] = document.IsReadable || !BeginsAnew ? document : store.PutAside(document);
    }
}
