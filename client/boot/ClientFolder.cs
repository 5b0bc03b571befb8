namespace Mrvn;

/// <summary>
/// Where the client keeps its account, settings and caches. Each server has its own folder: the client forgets an account that a server
/// doesn't know, so with a shared folder, a player who visited a friend's world would lose the heroes at home.
/// </summary>
public static class ClientFolder
{
    /// <param name="strHome">The program's folder.</param>
    /// <param name="strGate">The server's address, or null for the program's own server.</param>
    public static string Of(string strHome, string? strGate) =>
        strGate == null ? Path.Combine(strHome, "client") : Path.Combine(strHome, "servers", NameOf(new(strGate)));

    // A server is known by its key, if it has one: its address may belong to another one tomorrow. The local machine has several names.
    static string NameOf(Uri gate) =>
        gate.UserInfo != "" ? string.Concat(gate.UserInfo.Where(char.IsAsciiLetterOrDigit)).ToLowerInvariant()
        : gate.IsLoopback ? $"localhost_{gate.Port}"
        : gate.Authority.Replace(':', '_');
}
