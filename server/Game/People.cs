namespace Server;

/// <summary>All accounts and heroes that exist. Their state is read from the store on first use.</summary>
public sealed class People(Store store)
{
    readonly Dictionary<Guid, Account> _accounts = store
        .OwnersOf<AccountSheet>()
        .Select(key => new Account(store, IdIn(key)))
        .ToDictionary(account => account.Id);
    readonly Dictionary<Guid, Hero> _heroes = store
        .OwnersOf<HeroSheet>()
        .Select(key => new Hero(store, IdIn(key)))
        .ToDictionary(hero => hero.Id);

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

    static Guid IdIn(string key) => Guid.Parse(key.AsSpan(key.IndexOf(':') + 1));
}
