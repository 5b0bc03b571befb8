using System.Text;
using System.Text.Json;

namespace Mrvn;

/// <summary>
/// What the client and the packing tool must share: the seed used until a server sends one, four words of the key, and the public key for
/// downloaded code (the Base64 text of its standard form). The file is next to the program.
/// </summary>
public sealed record AssetCryptoSettings(string FallbackRemoteSeed, uint[] BaseSeedFragments, string CodePublicKey)
{
    const string FileName = "AssetCrypto.json";

    static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web);

    /// <summary>Can't open any protected bundle.</summary>
    public static readonly AssetCryptoSettings None = new("", [], "");

    public static AssetCryptoSettings Read()
    {
        var strPath = Path.Combine(AppContext.BaseDirectory, FileName);
        try { return JsonSerializer.Deserialize<AssetCryptoSettings>(File.ReadAllText(strPath), s_json) ?? None; }
        catch (Exception e) when (e is IOException or JsonException)
        {
            Log.Error($"[AssetCrypto] {strPath} cannot be read, so protected bundles stay closed: {e.Message}");
            return None;
        }
    }
}

/// <summary>The key of the protected bundles. It is derived from the server's seed and the settings, and never stored.</summary>
public static class AssetCryptoConfig
{
    sealed class State
    {
        public AssetCryptoSettings? Settings;
        public string? RemoteSeed;
        public uint[]? Derived;
    }

    const uint c_unStep = 0x9E3779B9;
    static readonly uint[] s_aunLaneStart = [AssetCryptoTransform.ChecksumStart, 0x3C6EF372, 0xA54FF53A, 0x510E527F];
    static readonly uint[] s_aunLaneOffset = [0, 0x35, 0x6B, 0xC9];

    // Bundles are also opened on other threads of the client.
    static State Here =>
        App.Origin?.Own<State>() ?? throw new InvalidOperationException("bundles can only be opened on behalf of a client");

    public static AssetCryptoSettings Settings
    {
        get => Here.Settings ??= AssetCryptoSettings.Read();
        set => (Here.Settings, Here.Derived) = (value, null);
    }

    /// <summary>A different seed changes the key.</summary>
    public static void SetRemoteSeed(string? strSeed)
    {
        if (strSeed != Here.RemoteSeed)
            (Here.RemoteSeed, Here.Derived) = (strSeed, null);
    }

    public static bool HasRemoteSeed => !string.IsNullOrEmpty(Here.RemoteSeed);

    static string Seed => HasRemoteSeed ? Here.RemoteSeed! : Settings.FallbackRemoteSeed;

    /// <summary>Without a key, protected bundles can't be opened or written.</summary>
    public static bool HasKey => Settings.BaseSeedFragments is { Length: 4 } && !string.IsNullOrEmpty(Seed);

    public static uint[] GetDerivedKey() =>
        Here.Derived ??= HasKey
            ? Derive(Seed, Settings.BaseSeedFragments)
            : throw new InvalidOperationException("the seed or the key words for protected bundles are missing");

    static uint[] Derive(string strSeed, uint[] aunFragments)
    {
        var lanes = (uint[])s_aunLaneStart.Clone();
        foreach (var b in Encoding.UTF8.GetBytes(strSeed))
            for (var k = 0; k < 4; k++)
                lanes[k] = AssetCryptoTransform.Mix(lanes[k] ^ (b + s_aunLaneOffset[k]));
        var x = lanes[0] ^ lanes[1] ^ lanes[2] ^ lanes[3];
        return
        [
            .. Enumerable
                .Range(0, 4)
                .Select(j => AssetCryptoTransform.Mix(AssetCryptoTransform.Mix(x ^ (uint)j * c_unStep) ^ aunFragments[j])),
        ];
    }
}
