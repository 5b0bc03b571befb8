namespace Server;

/// <summary>A guild. Its members are the heroes whose sheets name it, in play or not.</summary>
public sealed class Guild(Store store, Guid id) : Owner(store, $"guild:{id}")
{
    public Guid Id => id;
    public GuildSheet Sheet => State<GuildSheet>();
}

/// <summary>The facts about a guild that many features need.</summary>
public sealed class GuildSheet
{
    public string Name = "", Notice = "";
    public int NationId, BuildingPoint;
    public long Fund;
    public DateTime Founded;

    /// <summary>Building levels by building id.</summary>
    public Dictionary<int, int> Buildings = [];

    /// <summary>Heroes who would like to join. An application waits for its answer even while the hero is offline.</summary>
    public List<GuildApplication> Applications = [];
}

public sealed class GuildApplication
{
    public Guid Id, HeroId;
}

/// <summary>All guilds that exist.</summary>
public sealed class GuildRegister(Store store)
{
    readonly Dictionary<Guid, Guild> _guilds = store
        .OwnersOf<GuildSheet>()
        .Select(key => new Guild(store, Guid.Parse(key.AsSpan("guild:".Length))))
        .ToDictionary(guild => guild.Id);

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
