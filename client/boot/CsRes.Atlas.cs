/*
 * Serves sprites from atlases and keeps count of their use. TryAtlasSprite derives the atlas from
 * a location, loads it if needed, looks the name up in that atlas's index and records a lease;
 * Unload hands the lease back through ReleaseAtlasLease. The atlases themselves are loaded by the
 * general Load and LoadAsync, so their handles live among those of other assets and the
 * dictionaries here only mirror them. AtlasSprites merges the indexes of the loaded atlases for
 * searches by name alone, and is rebuilt when an atlas is dropped. BindPackage empties these
 * caches for a new package.
 */
using System.Diagnostics.CodeAnalysis;

namespace Mrvn.Boot;

// Pictures come from atlases: GUI/Common/btn_ok.png is the sprite btn_ok of the atlas Common. The sprites in use are counted per atlas, so
// that the atlas can be released with the last of them.
public static partial class CsRes
{
    /// <summary>
    /// One entry per sprite location, however often it is loaded. It carries the atlas key so that
    /// a release needn't parse the location again and DropAtlasState can find the leases of one
    /// atlas.
    /// </summary>
    sealed class SpriteLease(string strAtlasKey)
    {
        public readonly string AtlasKey = strAtlasKey;
        public int Count;
    }

    sealed partial class State
    {
        static readonly StringComparer IgnoreCase = StringComparer.OrdinalIgnoreCase;

        /// <summary>
        /// AllAtlasesIndexed says that a name missing from AtlasSprites is in no atlas that could
        /// be loaded, so a search may give up at once. It holds only until an index is added or the
        /// merged one is rebuilt.
        /// </summary>
        public bool AtlasSpriteFirst = true, AtlasAutoRelease, AllAtlasesIndexed, AtlasCallbackRegistered;
        public int AtlasHits, AtlasRoutingMisses;
        /// <summary>
        /// Null until first asked for and again after ClearAtlasCaches, so that the names are read
        /// from the package bound at that time.
        /// </summary>
        public List<string>? AtlasNames;
        public readonly Dictionary<string, SpriteAtlas> Atlases = new(IgnoreCase);
        /// <summary>
        /// Must have the same keys as Atlases: LoadSpriteFromAtlas reads it without testing whether
        /// the key is there.
        /// </summary>
        public readonly Dictionary<string, Dictionary<string, Sprite>> AtlasIndexes = new(IgnoreCase);
        public readonly Dictionary<string, Sprite> AtlasSprites = new(IgnoreCase);
        /// <summary>
        /// AtlasMisses holds bare sprite names that a full search didn't find.
        /// AtlasRoutingMissLocations holds whole locations whose atlas exists but yielded no
        /// sprite.
        /// </summary>
        public readonly HashSet<string> AtlasMisses = new(IgnoreCase), AtlasRoutingMissLocations = new(IgnoreCase);
        /// <summary>
        /// Keyed by normalised sprite location, while AtlasLeases is keyed by atlas and holds the
        /// sum. Two loads of GUI/Common/a.png and one of GUI/Common/b.png give 2 and 1 here, and 3
        /// for common there.
        /// </summary>
        public readonly Dictionary<string, SpriteLease> SpriteLeases = new(IgnoreCase);
        public readonly Dictionary<string, int> AtlasLeases = new(IgnoreCase);
    }

    /// <summary>
    /// Lower case because it is compared with normalised locations; AtlasLocationRoot names the
    /// same folder in mixed case.
    /// </summary>
    const string c_strAtlasFolder = "uispriteatlas/";

    /// <summary>Look for pictures in the atlases before anywhere else.</summary>
    public static bool AtlasSpriteFirst { get => Here.AtlasSpriteFirst; set => Here.AtlasSpriteFirst = value; }

    /// <summary>Release an atlas together with its last sprite in use.</summary>
    public static bool AtlasAutoRelease { get => Here.AtlasAutoRelease; set => Here.AtlasAutoRelease = value; }
    public static int AtlasHits { get => Here.AtlasHits; set => Here.AtlasHits = value; }
    public static int AtlasRoutingMisses { get => Here.AtlasRoutingMisses; set => Here.AtlasRoutingMisses = value; }

    /// <summary>
    /// A name that normalises to nothing gives an empty location, which Has answers with false, so
    /// HasAtlas needs no test of its own.
    /// </summary>
    public static string AtlasLocation(string? strAtlas) =>
        NormalizeAtlasKey(strAtlas) is { } strKey ? $"{AtlasLocationRoot}/{strKey}" : "";

    /// <summary>UISpriteAtlas/Common.spriteatlasv2, uispriteatlas/common and Common all mean the atlas common.</summary>
    public static string? NormalizeAtlasKey(string? strAtlas)
    {
        // Normalising comes first: the ordinal prefix test and the two replacements below match
        // only forward slashes and lower case.
        var strKey = Normalize(strAtlas ?? "");
        if (strKey.StartsWith(c_strAtlasFolder, StringComparison.Ordinal))
            strKey = strKey[c_strAtlasFolder.Length..];
        // The longer ending has to go first, or common.spriteatlasv2 would become commonv2.
        strKey = strKey.Replace(".spriteatlasv2", "").Replace(".spriteatlas", "");
        return strKey == "" ? null : strKey;
    }

    static string StripSpriteExtension(string? strSprite)
    {
        var strName = (strSprite ?? "").Replace('\\', '/').Split('/')[^1];
        // Only a dot after the first character starts an extension: btn_ok.png gives btn_ok,
        // a.b.png gives a.b, and .png stays as it is.
        return strName.LastIndexOf('.') is > 0 and var nDot ? strName[..nDot] : strName;
    }

    /// <summary>The atlas of a location such as GUI/Common/btn_ok.png.</summary>
    static string? AtlasOf(string strLocation) =>
        strLocation.Replace('\\', '/').Split('/') is [var strRoot, { Length: > 0 } strAtlas, _, ..]
        && strRoot.Equals("GUI", StringComparison.OrdinalIgnoreCase)
            ? strAtlas
            : null;

    /// <summary>
    /// False isn't a failure yet: the caller goes on to look for an ordinary asset at the same
    /// location.
    /// </summary>
    static bool TryAtlasSprite<T>(string? strLocation, [NotNullWhen(true)] out T? asset) where T : class
    {
        asset = null;
        // The exact type test also ends a recursion: the lookup loads its atlas through Load,
        // which comes back here asking for a SpriteAtlas and must leave at once. Requests for
        // object don't reach the atlases either.
        if (
            !AtlasSpriteFirst
            || typeof(T) != typeof(Sprite)
            || string.IsNullOrEmpty(strLocation)
            || TryLoadSpriteByLocation(strLocation) is not { } sprite
        )
            return false;
        // Each hit takes a lease, even for a sprite already in use, so each load needs its own
        // Unload before the atlas counts as unused.
        RecordAtlasLease(strLocation);
        Here.AtlasHits++;
        Here.PkgHits++;
        LastSource = CsResSource.Package;
        asset = (T)(object)sprite;
        return true;
    }

    static Sprite? TryLoadSpriteByLocation(string strLocation)
    {
        // A location that names no atlas, such as GUI/btn_ok.png with its two parts, or one the
        // package lacks, is not a routing miss. Only an existing atlas that yields no sprite is
        // counted below.
        if (AtlasOf(strLocation) is not { } strAtlas || !HasAtlas(strAtlas))
            return null;
        var sprite = LoadSpriteFromAtlas(strAtlas, strLocation, silent: true);
        if (sprite == null)
        {
            Here.AtlasRoutingMisses++;
            Here.AtlasRoutingMissLocations.Add(strLocation);
        }
        return sprite;
    }

    static void RecordAtlasLease(string strLocation)
    {
        if (NormalizeAtlasKey(AtlasOf(strLocation)) is not { } strKey)
            return;
        var strNormal = Normalize(strLocation);
        if (!Here.SpriteLeases.TryGetValue(strNormal, out var lease))
            Here.SpriteLeases[strNormal] = lease = new(strKey);
        lease.Count++;
        Here.AtlasLeases[strKey] = Here.AtlasLeases.GetValueOrDefault(strKey) + 1;
    }

    /// <summary>
    /// Gives back one lease, not all those of the location. Returns false if there is none, as for
    /// ordinary assets or after a forced unload.
    /// </summary>
    static bool ReleaseAtlasLease(string strNormalizedLocation)
    {
        if (!Here.SpriteLeases.TryGetValue(strNormalizedLocation, out var lease))
            return false;
        if (--lease.Count < 1)
            Here.SpriteLeases.Remove(strNormalizedLocation);
        var strKey = lease.AtlasKey;
        // With 3 leases the pattern binds 3 and 2 is stored; at 1 the entry is removed, so the
        // counts in AtlasLeases stay above zero.
        if (Here.AtlasLeases.GetValueOrDefault(strKey) is > 1 and var nLeases)
            Here.AtlasLeases[strKey] = nLeases - 1;
        else
        {
            Here.AtlasLeases.Remove(strKey);
            if (AtlasAutoRelease)
            {
                s_ResLog.D($"[CsRes] 图集 {strKey} 租约归零，自动释放 AssetHandle");
                // The atlas has just lost its entry in AtlasLeases, so the test in there finds
                // zero and the unload goes ahead without force.
                UnloadAtlasInternal(strKey, force: false);
            }
        }
        return true;
    }

    public static bool HasAtlas(string? strAtlas) => Has(AtlasLocation(strAtlas));
    public static string[] GetAtlasNames() => [.. EnsureAtlasNames()];

    /// <summary>
    /// The names keep the package's spelling; LoadAtlas normalises them when they are used.
    /// </summary>
    static List<string> EnsureAtlasNames() =>
        Here.AtlasNames ??= [
            .. (Package?.Assets ?? [])
                .Where(asset => asset.Location.StartsWith(c_strAtlasFolder, StringComparison.OrdinalIgnoreCase))
                .Select(asset => asset.Location[c_strAtlasFolder.Length..]),
        ];

    /// <summary>
    /// KnownAtlas sets strKey before the right side of ?? runs. A null key was logged there and
    /// ends the call; a null atlas with a key means that it has yet to be loaded.
    /// </summary>
    public static SpriteAtlas? LoadAtlas(string? strAtlas) =>
        KnownAtlas(strAtlas, out var strKey) ?? (strKey == null ? null : KeepAtlas(strKey, Load<SpriteAtlas>(AtlasLocation(strKey))));

    public static async Task<SpriteAtlas?> LoadAtlasAsync(string? strAtlas) =>
        KnownAtlas(strAtlas, out var strKey)
        ?? (strKey == null ? null : KeepAtlas(strKey, await LoadAsync<SpriteAtlas>(AtlasLocation(strKey))));

    /// <summary>
    /// An async void method has no task to carry an exception, so it is caught and counted here,
    /// and the callback gets null.
    /// </summary>
    public static async void LoadAtlasAsync(string? strAtlas, Action<SpriteAtlas?>? onCompleted)
    {
        SpriteAtlas? atlas = null;
        try { atlas = await LoadAtlasAsync(strAtlas); }
        catch (Exception e)
        {
            Misses++;
            s_ResLog.E($"[CsRes] 异步加载图集异常：{strAtlas}\n{e}");
        }
        onCompleted?.Invoke(atlas);
    }

    static SpriteAtlas? KnownAtlas(string? strAtlas, out string? strKey)
    {
        strKey = NormalizeAtlasKey(strAtlas);
        if (strKey == null)
            s_ResLog.E("[CsRes] 非法图集名：" + (string.IsNullOrEmpty(strAtlas) ? "<空>" : strAtlas));
        return strKey == null ? null : Here.Atlases.GetValueOrDefault(strKey);
    }

    /// <summary>
    /// Fills Atlases and AtlasIndexes together. A failed load leaves no trace, so the next request
    /// tries again.
    /// </summary>
    static SpriteAtlas? KeepAtlas(string strKey, SpriteAtlas? atlas)
    {
        if (atlas == null)
            return null;
        Here.Atlases[strKey] = atlas;
        IndexAtlas(strKey, atlas);
        return atlas;
    }

    // If several atlases contain the same name, the first one wins.
    static void IndexAtlas(string strKey, SpriteAtlas atlas)
    {
        var here = Here;
        here.AtlasIndexes[strKey] = new(atlas.Sprites, StringComparer.OrdinalIgnoreCase);
        // The new atlas may hold names that were sought in vain before, so neither the remembered
        // misses nor the claim of completeness can stand.
        here.AtlasMisses.Clear();
        here.AllAtlasesIndexed = false;
        foreach (var (strName, sprite) in atlas.Sprites)
            here.AtlasSprites.TryAdd(strName, sprite);
    }

    public static Sprite? LoadSpriteFromAtlas(string? strAtlas, string? strSprite, bool silent = false)
    {
        if (string.IsNullOrEmpty(strSprite))
        {
            if (!silent)
                s_ResLog.E("[CsRes] 图集取图：spriteName 为空");
            return null;
        }
        // Has to come before the lookup, because it fills the index. It also returns null for an
        // invalid name, which is why the key below can't be null.
        if (LoadAtlas(strAtlas) == null)
            return null;
        var sprite = Here.AtlasIndexes[NormalizeAtlasKey(strAtlas)!].GetValueOrDefault(StripSpriteExtension(strSprite));
        if (sprite == null && !silent)
            s_ResLog.W($"[CsRes] 图集里没有这张图：{strAtlas}/{strSprite}");
        return sprite;
    }

    /// <summary>
    /// Only the atlas is awaited. The second call then finds it in Atlases and needs no load of its
    /// own.
    /// </summary>
    public static async Task<Sprite?> LoadSpriteFromAtlasAsync(string? strAtlas, string? strSprite) =>
        await LoadAtlasAsync(strAtlas) == null ? null : LoadSpriteFromAtlas(strAtlas, strSprite, silent: true);

    /// <summary>Finds a sprite by its name alone, in any atlas.</summary>
    public static Sprite? LoadSprite(string? strSprite)
    {
        var sprite = FindSpriteInAtlases(strSprite);
        if (sprite == null)
            s_ResLog.W("[CsRes] 所有图集里都找不到 Sprite：" + strSprite);
        return sprite;
    }

    static Sprite? FindSpriteInAtlases(string? strSprite)
    {
        var strName = StripSpriteExtension(strSprite);
        if (strName == "")
            return null;
        if (Here.AtlasSprites.GetValueOrDefault(strName) is { } known)
            return known;
        // Either condition shows that preloading again would bring nothing new. Without them, each
        // search for an unknown name would go through the whole list of atlases.
        if (Here.AllAtlasesIndexed || Here.AtlasMisses.Contains(strName))
            return null;
        PreloadAtlases();
        var sprite = Here.AtlasSprites.GetValueOrDefault(strName);
        if (sprite == null)
            Here.AtlasMisses.Add(strName);
        return sprite;
    }

    /// <summary>Loads all atlases and returns their number.</summary>
    public static int PreloadAtlases()
    {
        var nLoaded = EnsureAtlasNames().Count(strAtlas => LoadAtlas(strAtlas) != null);
        // Set after the count, because IndexAtlas clears it for each atlas it adds. Atlases loaded
        // earlier aren't loaded again but do count in the result.
        Here.AllAtlasesIndexed = true;
        return nLoaded;
    }

    /// <summary>Releases an atlas even if its sprites are still in use.</summary>
    public static void UnloadAtlas(string? strAtlas)
    {
        if (NormalizeAtlasKey(strAtlas) is { } strKey)
            UnloadAtlasInternal(strKey, force: true);
    }

    static void UnloadAtlasInternal(string strKey, bool force)
    {
        // Leases stop an unforced unload; a forced one only warns and goes on.
        if (Here.AtlasLeases.GetValueOrDefault(strKey) is > 0 and var nLeases)
        {
            if (!force)
                return;
            s_ResLog.W($"[CsRes] UnloadAtlas({strKey}) 仍有 {nLeases} 个 GUI Sprite 租约，强制释放会让还挂在 Image 上的 Sprite 失效（白图）");
        }
        // The state goes first, so that Unload, which also clears the cache of an atlas location,
        // finds nothing left to drop. The merged index is then rebuilt once, at the end.
        DropAtlasState(strKey, rebuildIndex: false);
        Unload(AtlasLocation(strKey));
        RebuildAtlasSpriteIndex();
    }

    static void DropAtlasState(string strKey, bool rebuildIndex)
    {
        var here = Here;
        // The single | makes both removals run; || would leave the index behind whenever the atlas
        // was found.
        var wasThere = here.Atlases.Remove(strKey) | here.AtlasIndexes.Remove(strKey);
        here.AtlasLeases.Remove(strKey);
        // .NET Core and later allow Remove while a Dictionary is enumerated, so no copy of the
        // entries is needed.
        foreach (var (strLocation, lease) in here.SpriteLeases)
            if (lease.AtlasKey.Equals(strKey, StringComparison.OrdinalIgnoreCase))
                here.SpriteLeases.Remove(strLocation);
        if (rebuildIndex && wasThere)
            RebuildAtlasSpriteIndex();
    }

    /// <summary>
    /// Unload calls this for whatever it releases, so that an atlas unloaded like a plain asset
    /// loses its cached sprites and leases too. The location uispriteatlas/common gives the key
    /// common; locations outside the folder change nothing.
    /// </summary>
    static void ClearAtlasCacheForLocation(string strNormalizedLocation)
    {
        if (strNormalizedLocation.StartsWith(c_strAtlasFolder, StringComparison.Ordinal) &&
            NormalizeAtlasKey(strNormalizedLocation[c_strAtlasFolder.Length..].Split('/')[0]) is { } strKey)
            DropAtlasState(strKey, rebuildIndex: true);
    }

    /// <summary>
    /// Starts afresh instead of removing names, because a dropped atlas may have hidden the same
    /// name in another: if a and b both hold ok and a goes, the ok of b takes its place.
    /// </summary>
    static void RebuildAtlasSpriteIndex()
    {
        var here = Here;
        here.AtlasSprites.Clear();
        here.AtlasMisses.Clear();
        here.AllAtlasesIndexed = false;
        foreach (var index in here.AtlasIndexes.Values)
            foreach (var (strName, sprite) in index)
                here.AtlasSprites.TryAdd(strName, sprite);
    }

    /// <summary>
    /// Forgets without releasing: the handles belong to Handles, and UnloadAll releases them before
    /// it calls this. The hit and miss counters stay.
    /// </summary>
    static void ClearAtlasCaches()
    {
        var here = Here;
        here.Atlases.Clear();
        here.AtlasIndexes.Clear();
        here.AtlasSprites.Clear();
        here.AtlasMisses.Clear();
        here.SpriteLeases.Clear();
        here.AtlasLeases.Clear();
        (here.AtlasNames, here.AllAtlasesIndexed) = (null, false);
    }

    public static string[] GetAtlasRoutingMisses() => [.. Here.AtlasRoutingMissLocations];

    public static void ResetAtlasRoutingStats()
    {
        Here.AtlasHits = Here.AtlasRoutingMisses = 0;
        Here.AtlasRoutingMissLocations.Clear();
    }

    public static void EnableAtlasRequestedCallback(bool enable)
    {
        // Keeps the handler subscribed at most once; a second += would make it answer each request
        // twice.
        if (Here.AtlasCallbackRegistered == enable)
            return;
        Here.AtlasCallbackRegistered = enable;
        if (enable) SpriteAtlas.Requested += OnAtlasRequested;
        else SpriteAtlas.Requested -= OnAtlasRequested;
    }

    /// <summary>
    /// Loads synchronously, and calls back only with an atlas. After a miss there is a warning but
    /// no callback.
    /// </summary>
    static void OnAtlasRequested(string strTag, Action<SpriteAtlas>? callback)
    {
        if (LoadAtlas(strTag) is { } atlas) callback?.Invoke(atlas);
        else s_ResLog.W("[CsRes] atlasRequested 未命中图集：" + strTag);
    }

    public static string GetAtlasRuntimeState()
    {
        var here = Here;
        var nHandles = here.Handles.Keys.Count(strKey => strKey.StartsWith(c_strAtlasFolder, StringComparison.Ordinal));
        return string.Concat(
            here.Atlases.Select(atlas =>
                    $"  atlas={atlas.Key} sprites={atlas.Value.Count} leases={here.AtlasLeases.GetValueOrDefault(atlas.Key)}\n"
                )
                .Prepend(
            $"[CsRes Atlas] AtlasSpriteFirst={AtlasSpriteFirst} AtlasAutoRelease={AtlasAutoRelease} AtlasHits={AtlasHits} AtlasRoutingMisses={AtlasRoutingMisses}\n"
                + $"[CsRes Atlas] loadedAtlases={here.Atlases.Count} indexedAtlases={here.AtlasIndexes.Count} atlasHandles={nHandles} leasedAtlasKeys={here.AtlasLeases.Count} "
                + $"spriteLeases={here.SpriteLeases.Count} globalSprites={here.AtlasSprites.Count}\n"
        )
);
    }
}
