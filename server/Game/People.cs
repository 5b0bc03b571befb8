namespace Server;

/// <summary>
/// All accounts and heroes that exist. Their sheets are read at once, because many rules go through all of them, and other state on first
/// use.
/// </summary>
public sealed class People(Store store)
{
    readonly Dictionary<Guid, Account> _accounts = All<Account, AccountSheet>(store, id => new(store, id));
    readonly Dictionary<Guid, Hero> _heroes = All<Hero, HeroSheet>(store, id => new(store, id));

    public IEnumerable<Account> Accounts => _accounts.Values;
    public IEnumerable<Hero> Heroes => _heroes.Values;

    public Account? Account(Guid id) => _accounts.GetValueOrDefault(id);
    public Hero? Hero(Guid id) => _heroes.GetValueOrDefault(id);

    /// <summary>Finds a hero by name, ignoring case.</summary>
    public Hero? HeroNamed(string name) =>
        Heroes.FirstOrDefault(hero => string.Equals(hero.Peek<HeroSheet>().Name, name, StringComparison.OrdinalIgnoreCase));

    public Account AddAccount() => Add(_accounts, new Account(store, Guid.NewGuid()), account => account.Id);
    public Hero AddHero() => Add(_heroes, new Hero(store, Guid.NewGuid()), hero => hero.Id);

    public void Remove(Hero hero)
    {
        _heroes.Remove(hero.Id);
        store.OrElse(() => _heroes.Add(hero.Id, hero));
        store.Erase(hero);
    }

    T Add<T>(Dictionary<Guid, T> all, T one, Func<T, Guid> id)
    {
        all.Add(id(one), one);
        store.OrElse(() => all.Remove(id(one)));
        return one;
    }

    static Dictionary<Guid, T> All<T, TSheet>(Store store, Func<Guid, T> owner) where T : Owner where TSheet : class, new()
    {
        var all = store.OwnersOf<TSheet>().Select(key => Guid.Parse(key.AsSpan(key.IndexOf(':') + 1))).ToDictionary(id => id, owner);
        foreach (var one in all.Values)
            one.Peek<TSheet>();
        return all;
    }
}
