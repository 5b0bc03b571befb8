namespace Server;

/// <summary>A player's account. It logs in through the web API and owns heroes.</summary>
public sealed class Account(Store store, Guid id) : Owner(store, $"account:{id}")
{
    public Guid Id => id;
    public AccountSheet Sheet => State<AccountSheet>();

    /// <summary>The connection that the account is playing on, if any.</summary>
    public Session? Session { get; set; }
}

public sealed class AccountSheet
{
    public int UserType = 1;
    public DateTime Created;

    /// <summary>When the player at the server's own machine last started the game with this account.</summary>
    public DateTime LastAtHome;

    /// <summary>Hashes of the secrets handed out, of the tokens of the latest logins, and of the password.</summary>
    public List<string> Secrets = [], Tokens = [];
    public string? Password;

    /// <summary>Outside names that identify the account: "official:" plus the account name, or "google:" plus an id.</summary>
    public List<string> Names = [];

    /// <summary>The sharing event whose link brought the player here; 0 if there was none.</summary>
    public int SharingEventId;

    public List<Guid> Heroes = [];
    public Guid LastHero;

    /// <summary>Includes deleted heroes.</summary>
    public int HeroesMade;
    public int LastServer1, LastServer2;
}
