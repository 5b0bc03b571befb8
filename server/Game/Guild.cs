namespace Server;

/// <summary>A guild. Its members are the heroes whose sheets name it, in play or not.</summary>
public sealed class Guild(Store store, Guid id) : Owner(store, $"guild:{id}")
{
    public Guid Id => id;
    public GuildSheet Sheet => State<GuildSheet>();
}

/// <summary>What every feature wants to know of a guild.</summary>
public sealed class GuildSheet
{
    public string Name = "", Notice = "";
    public int NationId, BuildingPoint;
    public long Fund;
    public DateTime Founded;

    /// <summary>Levels of the buildings by their ids.</summary>
    public Dictionary<int, int> Buildings = [];

    /// <summary>Who would like to join. They wait until somebody answers, also while the hero is away.</summary>
    public List<GuildApplication> Applications = [];
}

public sealed class GuildApplication
{
    public Guid Id, HeroId;
}

/// <summary>All guilds that exist.</summary>
public sealed class GuildRegister(Store store)
{
    readonly Dictionary<Guid, Guild> _guilds = store.OwnersOf<GuildSheet>().Select(key => new Guild(store, Guid.Parse(key.AsSpan("guild:".Length)))).ToDictionary(guild => guild.Id);

    public IEnumerable<Guild> All => _guilds.Values;
    public Guild? Find(Guid id) => _guilds.GetValueOrDefault(id);

    public Guild Add()
    {
        var guild = new Guild(store, Guid.NewGuid());
        _guilds.Add(guild.Id, guild);
        store.OrElse(() => _guilds.Remove(guild.Id));
        return guild;
    }

    public void Remove(Guild guild)
    {
        _guilds.Remove(guild.Id);
        store.OrElse(() => _guilds.Add(guild.Id, guild));
        store.Erase(guild);
    }
}
