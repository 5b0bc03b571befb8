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
        var strByAddress = Path.Combine(strServers, AddressOf(gate));
        var strFolder = gate.UserInfo == "" ? strByAddress : Path.Combine(strServers, KeyOf(gate));
        if (Directory.Exists(strFolder))
            return strFolder;
        // An account from the time before the server had a key goes with its player.
        if (Directory.Exists(strByAddress))
            return TakeAlong(strByAddress, strFolder, withAccount: true) ? strFolder : strByAddress;
        // A server on this machine may be the player's own world, opened to others.
        if (Directory.Exists(strOwn))
            TakeAlong(strOwn, strFolder, withAccount: gate.IsLoopback);
        return strFolder;
    }

    /// <summary>
    /// To be called when a server has let an account in, which proves that this account belongs to its key. The address no longer leads to
    /// the account then: it can belong to another server tomorrow, which must not learn the secret.
    /// </summary>
    public static void Prove(string strGate, string strUserId)
    {
        var (gate, strFolder) = (new Uri(strGate), App.Current.DataFolder);
        var strByAddress = Path.Combine(Path.GetDirectoryName(strFolder)!, AddressOf(gate));
        if (gate.IsLoopback || Path.GetFileName(strFolder) != KeyOf(gate) || !Directory.Exists(strByAddress))
            return;
        try
        {
            // Another friend's server may have had this address before. Its account is still needed there.
            if (File.ReadAllText(Path.Combine(strByAddress, "settings.jsonl")).Contains(strUserId))
                Directory.Delete(strByAddress, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{strByAddress} is removed next time: {e.Message}");
        }
    }

    static string KeyOf(Uri gate) => string.Concat(gate.UserInfo.Where(char.IsAsciiLetterOrDigit)).ToLowerInvariant();

    // The local machine has several names. Before servers had keys, they were asked over http, whose usual port isn't part of the name.
    static string AddressOf(Uri gate) => gate.IsLoopback ? $"localhost_{gate.Port}"
        : (gate.UserInfo == "" ? gate : new UriBuilder(gate) { Scheme = "http" }.Uri).Authority.Replace(':', '_');

    // The player's options are always copied. The folder appears once everything is in it, so half a copy is never taken for the account.
    static bool TakeAlong(string strFrom, string strTo, bool withAccount)
    {
        try
        {
            var strNew = Directory.CreateDirectory(strTo + ".new").FullName;
            var search = withAccount ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly;
            foreach (var strFile in Directory.GetFiles(strFrom, "*.jsonl", search))
            {
                var strCopy = Path.Combine(strNew, Path.GetRelativePath(strFrom, strFile));
                Directory.CreateDirectory(Path.GetDirectoryName(strCopy)!);
                File.Copy(strFile, strCopy, overwrite: true);
                using var copy = File.OpenHandle(strCopy, access: FileAccess.ReadWrite);
                RandomAccess.FlushToDisk(copy); // it may soon be all that is left of the account, and must survive a power cut
            }
            Directory.Move(strNew, strTo);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{strFrom} can't be copied to {strTo}: {e.Message}");
            return false;
        }
    }
}
