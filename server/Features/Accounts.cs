using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>The accounts behind the web API. Secrets, tokens and passwords are only stored as hashes.</summary>
sealed class Accounts : Rules
{
    public const int Guest = 1, Official = 2, Facebook = 101, Google = 102, Publisher = 201;

    const string OfficialPrefix = "official:";

    /// <summary>An account can be logged in on this many devices. Beyond that, the oldest login ends.</summary>
    const int MostTokens = 10;

    /// <summary>Creates an account, or issues a further secret for the one that already has this outside name.</summary>
    public (Guid Id, string Secret) Create(int userType, string? name = null)
    {
        var account = (name == null ? null : Named(name)) ?? Game.People.AddAccount();
        var sheet = account.Sheet;
        if (sheet.Created == default)
            (sheet.Created, sheet.UserType, sheet.Names) = (Now.DateTime, userType, name == null ? [] : [name]);
        return (account.Id, NewSecret(account));
    }

    /// <summary>A secret for a further device.</summary>
    public string NewSecret(Account account) => Issue(account.Sheet.Secrets);

    /// <summary>
    /// For the player at the server's own machine who has lost the way to his heroes: the account that he played last, with a new secret.
    /// If that isn't known, it is the oldest account, as his friends joined later. Null if the client's account exists, or if there is no
    /// hero.
    /// </summary>
    public (Guid Id, string Secret)? InsteadOf(string? userId)
    {
        if (Guid.TryParse(userId, out var id) && Game.People.Account(id) is { } known)
        {
            known.Sheet.LastAtHome = Now.DateTime;
            return null;
        }
        return Game.People.Accounts.Where(account => account.Peek<AccountSheet>().Heroes.Count > 0)
            .OrderByDescending(account => account.Peek<AccountSheet>().LastAtHome)
            .ThenBy(account => account.Peek<AccountSheet>().Created)
            .FirstOrDefault() is { } lost ? (lost.Id, NewSecret(lost)) : null;
    }

    /// <summary>A new access token, or null if there is no such account or the secret is wrong.</summary>
    public (AccountSheet Sheet, string Token)? LogIn(string? userId, string? secret)
    {
        if (!Guid.TryParse(userId, out var id) || Game.People.Account(id) is not { } account || !Holds(account.Sheet.Secrets, secret))
            return null;
        return (account.Sheet, $"{id:N}.{Issue(account.Sheet.Tokens)}");
    }

    /// <summary>The account that a valid token belongs to.</summary>
    public Account? OwnerOf(string? token) =>
        Find(token) is { } account && Holds(account.Peek<AccountSheet>().Tokens, token![(token!.IndexOf('.') + 1)..]) ? account : null;

    /// <summary>Whether the token names an account at all.</summary>
    public bool IsKnown(string? token) => Find(token) != null;

    /// <summary>The account with this outside name. Such names come without proof.</summary>
    Account? Named(string name) => Game.People.Accounts.FirstOrDefault(account => account.Peek<AccountSheet>().Names.Contains(name));

    /// <summary>
    /// The account with an official name, ignoring case and spaces around it. Some old names differ in nothing else, so an exact match
    /// wins.
    /// </summary>
    public Account? Officially(string? name) =>
        Named(OfficialPrefix + name) ?? Game.People.Accounts.FirstOrDefault(account => account.Peek<AccountSheet>().Names.Exists(known =>
            known.StartsWith(OfficialPrefix, StringComparison.Ordinal)
            && known.AsSpan(OfficialPrefix.Length).Trim().Equals(name.AsSpan().Trim(), StringComparison.OrdinalIgnoreCase)
        )
);

    /// <summary>Gives the account an official name and a password. Returns false if the name belongs to another account.</summary>
    public bool Bind(Account account, string name, string passwordHash)
    {
        if (Officially(name) is { } owner && owner != account)
            return false;
        var sheet = account.Sheet;
        sheet.Names.RemoveAll(other => other.StartsWith(OfficialPrefix, StringComparison.Ordinal));
        sheet.Names.Add(OfficialPrefix + name);
        (sheet.UserType, sheet.Password) = (Official, passwordHash);
        return true;
    }

    /// <summary>A new account with an official name and a password, or null if the name has just been taken.</summary>
    public Account? Register(string name, string passwordHash)
    {
        if (Officially(name) != null)
            return null;
        var account = Game.People.AddAccount();
        account.Sheet.Created = Now.DateTime;
        Bind(account, name, passwordHash);
        return account;
    }

    Account? Find(string? token) =>
        token?.IndexOf('.') is > 0 and var dot && Guid.TryParse(token.AsSpan(0, dot), out var id) ? Game.People.Account(id) : null;

    static string Issue(List<string> hashes)
    {
        var secret = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        hashes.Add(Hash(secret));
        hashes.RemoveRange(0, Math.Max(0, hashes.Count - MostTokens));
        return secret;
    }

    static bool Holds(List<string> hashes, string? secret) => secret != null && hashes.Contains(Hash(secret));
    static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}

/// <summary>People choose passwords that can be guessed, so they get a slow hash. Not for the game's thread.</summary>
static class Password
{
    const int Rounds = 100_000;

    public static string Hash(string password) => Hash(password, RandomNumberGenerator.GetBytes(16));

    /// <summary>Nothing fits without a hash, but that takes as long.</summary>
    public static bool Fits(string password, string? hash) =>
        CryptographicOperations.FixedTimeEquals(
            Encoding.ASCII.GetBytes(hash ?? ""),
            Encoding.ASCII.GetBytes(Hash(password, hash != null ? Convert.FromHexString(hash[..32]) : new byte[16]))
        );

    static string Hash(string password, byte[] salt) =>
        Convert.ToHexString(salt) + Convert.ToHexString(Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, 32));
}
