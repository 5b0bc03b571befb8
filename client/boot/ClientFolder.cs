namespace Mrvn;

/// <summary>
/// Where the client keeps its account, settings and caches. Each server has its own folder: the client forgets an account that a server
/// doesn't know, so with a shared folder, a player who visited a friend's world would lose the heroes at home.
/// </summary>
public static class ClientFolder
{
    /// <summary>The file with the address that an account was kept by until its player gave a key, which may be mistyped.</summary>
    const string c_strUnproved = "address";

    /// <param name="strHome">The program's folder.</param>
    /// <param name="strGate">The server's address, or null for the program's own server.</param>
    public static string Of(string strHome, string? strGate)
    {
        var strOwn = Path.Combine(strHome, "client");
        if (strGate == null)
            return strOwn;
        var (gate, strServers) = (new Uri(strGate), Path.Combine(strHome, "servers"));
        var strByAddress = Path.Combine(strServers, NameOf(gate));
        var strFolder = gate.UserInfo == "" ? strByAddress : ByKey(gate, strServers, strByAddress);
        // A server on this machine only has a key while it is open to others.
        var strFrom = gate.IsLoopback && Directory.Exists(strByAddress) ? strByAddress : strOwn;
        if (!Directory.Exists(strFolder) && Directory.Exists(strFrom))
            TakeAlong(strFrom, strFolder, gate.IsLoopback);
        return strFolder;
    }

    // The local machine has several names. Before servers had keys, they were asked over http, whose usual port isn't part of the name.
    static string NameOf(Uri gate) => gate.IsLoopback ? $"localhost_{gate.Port}"
        : (gate.UserInfo == "" ? gate : new UriBuilder(gate) { Scheme = "http" }.Uri).Authority.Replace(':', '_');

    // An address can lead to another server tomorrow, which must not learn the secret of this account. A key can't. Whoever has played
    // there before the server had a key keeps the account.
    static string ByKey(Uri gate, string strServers, string strByAddress)
    {
        var strFolder = Path.Combine(strServers, string.Concat(gate.UserInfo.Where(char.IsAsciiLetterOrDigit)).ToLowerInvariant());
        if (gate.IsLoopback || Directory.Exists(strFolder) || !Directory.Exists(strServers))
            return strFolder;
        try
        {
            var strAddress = Path.GetFileName(strByAddress);
            var strFrom = Array.Find(Directory.GetDirectories(strServers), IsMistyped) ?? strByAddress;
            if (Directory.Exists(strFrom))
            {
                Directory.Move(strFrom, strFolder);
                File.WriteAllText(Path.Combine(strFolder, c_strUnproved), strAddress);
            }

            bool IsMistyped(string strOther)
            {
                var strNote = Path.Combine(strOther, c_strUnproved);
                return File.Exists(strNote) && File.ReadAllText(strNote) == strAddress;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{strByAddress} stays where it is: {e.Message}");
            if (Directory.Exists(strByAddress))
                return strByAddress; // perhaps another program is reading there, and it can be moved next time
        }
        return strFolder;
    }

    /// <summary>To be called when the server has answered: this proves that its key is right, so the account stays with it.</summary>
    public static void Prove()
    {
        try
        {
            File.Delete(Path.Combine(App.Current.DataFolder, c_strUnproved));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning(e.Message);
        }
    }

    // The player's options are copied too. For a server on this machine so is the account, because it may be the player's own world, opened
    // to others.
    static void TakeAlong(string strFrom, string strTo, bool withAccount)
    {
        try
        {
            foreach (
                var strFile in Directory.GetFiles(
                    strFrom,
                    "*.jsonl",
                    withAccount ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly
                )
            )
            {
                var strCopy = Path.Combine(strTo, Path.GetRelativePath(strFrom, strFile));
                Directory.CreateDirectory(Path.GetDirectoryName(strCopy)!);
                File.Copy(strFile, strCopy);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{strTo} begins empty: {e.Message}");
        }
    }
}
