namespace Server;

/// <summary>Who plays: logs in through the web API, owns heroes.</summary>
public sealed class Account(Store store, Guid id) : Owner(store, $"account:{id}")
{
    public Guid Id => id;
    public AccountSheet Sheet => State<AccountSheet>();

    /// <summary>The connection it plays on, if it does.</summary>
    public Session? Session { get; set; }
}

public sealed class AccountSheet
{
    public int UserType = 1;
    public DateTime Created;

    /// <summary>Hashes: of the secrets that were handed out, of the tokens of its latest logins, of the password.</summary>
    public List<string> Secrets = [], Tokens = [];
    public string? Password;

    /// <summary>Under which name from outside it can be found: "official:" and the account name, "google:" and an id.</summary>
    public List<string> Names = [];

    /// <summary>The sharing event that has brought it here; 0 if it came by nobody's link.</summary>
    public int SharingEventId;

    public List<Guid> Heroes = [];
    public Guid LastHero;

    /// <summary>Those that were deleted since count, too.</summary>
    public int HeroesMade;
    public int LastServer1, LastServer2;
}
