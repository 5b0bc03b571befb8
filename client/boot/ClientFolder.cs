namespace Mrvn;

/// <summary>
/// Where the client keeps its account, settings and caches. Each server has a folder of its own: an account that a server doesn't know is forgotten,
/// and whoever looked in on a friend's world would never get back to the heroes at home.
/// </summary>
public static class ClientFolder
{
    /// <param name="strHome">The program's folder.</param>
    /// <param name="strGate">The server's address; null for the program's own.</param>
    public static string Of(string strHome, string? strGate)
    {
        var strOwn = Path.Combine(strHome, "client");
        if (strGate == null)
            return strOwn;
        var gate = new Uri(strGate);
        // This machine has several names.
        var strFolder = Path.Combine(strHome, "servers", gate.IsLoopback ? $"localhost_{gate.Port}" : gate.Authority.Replace(':', '_'));
        if (!Directory.Exists(strFolder) && Directory.Exists(strOwn))
            TakeAlong(strOwn, strFolder, gate.IsLoopback);
        return strFolder;
    }

    // The player's options come along, and to a server on this machine also the account: it may be the own world, opened for others.
    static void TakeAlong(string strFrom, string strTo, bool withAccount)
    {
        try
        {
            foreach (var strFile in Directory.GetFiles(strFrom, "*.jsonl", withAccount ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly))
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
