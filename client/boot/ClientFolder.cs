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
        var gate = new Uri(strGate);
        // The local machine has several names.
        var strFolder = Path.Combine(strHome, "servers", gate.IsLoopback ? $"localhost_{gate.Port}" : gate.Authority.Replace(':', '_'));
        if (!Directory.Exists(strFolder) && Directory.Exists(strOwn))
            TakeAlong(strOwn, strFolder, gate.IsLoopback);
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
