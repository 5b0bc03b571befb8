namespace Server;

/// <summary>Whoever has something that must be kept: an account, a hero, a guild, the world.</summary>
public class Owner(Store store, string key)
{
    readonly Dictionary<Type, Document> _documents = [];

    /// <summary>The name under which the store keeps all of it, such as "hero:" and an id.</summary>
    public string Key => key;

    /// <summary>What everybody needs can't wait until somebody has mended it: an unreadable document is put aside and begun anew.</summary>
    public bool BeginsAnew { get; init; }

    /// <summary>
    /// What a feature keeps for this owner; a fresh object at first. Change it as you like, it is saved with the
    /// answer. Don't hold it beyond the rule: a refusal replaces it. Its name in the store is that of its feature and its own.
    /// </summary>
    public T State<T>() where T : class, new()
    {
        var document = Document<T>();
        store.Touch(document);
        return (T)document.Value;
    }

    /// <summary>The same, only to look at: cheaper where a rule goes through many owners. What can't be read looks like a fresh object.</summary>
    public T Peek<T>() where T : class, new() => Document<T>() is { IsReadable: true } document ? (T)document.Value : new T();

    Document Document<T>()
    {
        if (_documents.TryGetValue(typeof(T), out var document))
            return document;
        document = store.Load(key, typeof(T));
        return _documents[typeof(T)] = document.IsReadable || !BeginsAnew ? document : store.PutAside(document);
    }
}
