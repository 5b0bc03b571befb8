namespace Mrvn;

/// <summary>
/// Where the client keeps its account, settings and caches. Each server has its own folder: the client forgets an account that a server
/// doesn't know, so with a shared folder, a player who visited a friend's world would lose the heroes at home.
/// </summary>
public static class ClientFolder
{
    /// <param name="strHome">The program's folder.</param>
    /// <param name="strGate">The server's address, or null for the program's own server.</param>
    public static string Of(string strHome, string? strGate)
    {
        var strOwn = Path.Combine(strHome, "client");
        if (strGate == null)
            return strOwn;
        var (gate, strServers) = (new Uri(strGate), Path.Combine(strHome, "servers"));
        // The local machine has several names.
        var strFolder = Path.Combine(strServers, gate.IsLoopback ? $"localhost_{gate.Port}" : gate.Authority.Replace(':', '_'));
        if (gate.UserInfo != "")
            strFolder = ByKey(gate, strServers, strFolder);
        if (!Directory.Exists(strFolder) && Directory.Exists(strOwn))
            TakeAlong(strOwn, strFolder, gate.IsLoopback);
        return strFolder;
    }

    // An address can lead to another server tomorrow, which must not learn the secret of this account. A key can't. Whoever has played
    // there before the server had a key keeps the account.
    static string ByKey(Uri gate, string strServers, string strByAddress)
    {
        var strFolder = Path.Combine(strServers, string.Concat(gate.UserInfo.Where(char.IsAsciiLetterOrDigit)).ToLowerInvariant());
        try
        {
            if (!gate.IsLoopback && !Directory.Exists(strFolder) && Directory.Exists(strByAddress))
                Directory.Move(strByAddress, strFolder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{strByAddress} stays where it is: {e.Message}");
        }
        return strFolder;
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
