/*
 * Loads assets from the bound package and keeps one handle for each location and type. Load and
 * LoadAsync first try the atlases for sprites, then let Find resolve the location, fetch a
 * LoadResult from the cache or the package, and let Take turn it into an asset or a counted miss.
 * Overlapping asynchronous loads share a task in Loading, and Keep decides which handle stays when
 * several arrive. BindPackage must come before any load can succeed, and UnbindPackage releases
 * the handles before it lets the package go. The state lives in one State object, reached through
 * Here.
 */
namespace Mrvn.Boot;

/// <summary>Where the last load came from.</summary>
public enum CsResSource { None, Package, SceneManager }

/// <summary>
/// The only way for the client to load assets, sprites and scenes, by location. A failed load returns null, is counted, and is logged with
/// its reason; it never throws. Assets stay loaded until they are released here.
/// </summary>
public static partial class CsRes
{
    public const string DefaultPackageName = "DefaultPackage";
    public const string AtlasLocationRoot = "UISpriteAtlas";
    public const string EmptyFlushSceneName = "Empty";

    const string c_strNoPackage = "Package 资源包未初始化（CsBoot 未完成或初始化失败），不再回退 Resources";

    /// <summary>What one client has loaded.</summary>
    sealed partial class State
    {
        /// <summary>
        /// Keyed by MakeKey, so one location loaded as two types has two handles.
        /// </summary>
        public readonly Dictionary<string, AssetHandle> Handles = new(StringComparer.OrdinalIgnoreCase);
        /// <summary>
        /// Loads under way, by the same keys as Handles. LoadFresh takes its own entry out when it
        /// ends.
        /// </summary>
        public readonly Dictionary<string, Task<LoadResult>> Loading = new(StringComparer.OrdinalIgnoreCase);
        public readonly Dictionary<string, List<SceneHandle>> SceneHandles = new(StringComparer.OrdinalIgnoreCase);
        public Package? Package;
        public CsResSource LastSource;
        public int PkgHits, Misses, ScenePkgHits, SceneFallbacks;
        public bool EmptySceneFlushEnabled;
    }

    /// <summary>Either a handle or the reason why there is none.</summary>
    sealed record LoadResult(AssetHandle? Handle, string? Error = null);

    static State Here => App.Single<State>();
    static CsLogScope s_Log => CsLog.WithTag("Scene");
    static CsLogScope s_ResLog => CsLog.WithTag("Res");

    public static CsResSource LastSource { get => Here.LastSource; set => Here.LastSource = value; }
    public static int PkgHits { get => Here.PkgHits; set => Here.PkgHits = value; }
    public static int Misses { get => Here.Misses; set => Here.Misses = value; }
    public static int ScenePkgHits { get => Here.ScenePkgHits; set => Here.ScenePkgHits = value; }
    public static int SceneFallbacks { get => Here.SceneFallbacks; set => Here.SceneFallbacks = value; }

    /// <summary>Scenes that replace all others are loaded by way of an empty one.</summary>
    public static bool EmptySceneFlushEnabled { get => Here.EmptySceneFlushEnabled; set => Here.EmptySceneFlushEnabled = value; }

    public static Package? Package => Here.Package;
    public static bool PkgUsable => Package != null;
    public static int HandleCount => Here.Handles.Count;
    public static int CountLoadedBundles() => Package.OpenBundles;

    /// <summary>
    /// Starts the counters and caches afresh, so that no atlas name, lease or scene of an earlier
    /// package is taken for one of this. The asset handles of an earlier package are released by
    /// UnbindPackage, not here.
    /// </summary>
    public static void BindPackage(Package package)
    {
        var here = Here;
        here.Package = package;
        (here.LastSource, here.PkgHits) = (CsResSource.None, 0);
        ResetAtlasRoutingStats();
        ClearAtlasCaches();
        EnableAtlasRequestedCallback(true);
        s_ResLog.D("[CsRes] now provides the atlases that the engine requests");
        here.Misses = here.ScenePkgHits = here.SceneFallbacks = 0;
        here.SceneHandles.Clear();
    }

    public static void UnbindPackage()
    {
        var here = Here;
        UnloadAll();
        here.Loading.Clear(); // these loads will fail, so the next package must not share them
        here.SceneHandles.Clear();
        EnableAtlasRequestedCallback(false);
        // Async loads still under way compare this with the package they began with, and by the
        // difference know to release their handle instead of keeping it.
        here.Package = null;
    }

    public static string Normalize(string strLocation) =>
        string.IsNullOrEmpty(strLocation) ? strLocation : strLocation.Replace('\\', '/').ToLowerInvariant();

    /// <summary>The normalised location, or null if the package has nothing there.</summary>
    public static string? ResolveLocation(string strLocation) =>
        Package is { } package && !string.IsNullOrEmpty(strLocation) && Normalize(strLocation) is var strNormal && package.Has(strNormal)
            ? strNormal
            : null;

    public static bool Has(string strLocation) => ResolveLocation(strLocation) != null;

    public static T? Load<T>(string? strLocation) where T : class
    {
        // Comes before Find, because an atlas sprite needs no location of its own in the package,
        // and Find would report it as a miss.
        if (TryAtlasSprite<T>(strLocation, out var sprite))
            return sprite;
        // Find has already logged and counted a miss when it returns false, and it rejects null,
        // hence the ! on the location.
        return Find<T>(strLocation, out var strFound) ? Take<T>(strLocation!, GetOrLoadSync<T>(strFound)) : null;
    }

    /// <summary>Waits for the package if it is still starting.</summary>
    public static async Task<T?> LoadAsync<T>(string? strLocation) where T : class
    {
        // Waits only for a start that is under way. If none has begun, the load goes on to Find
        // and fails there at once, instead of waiting for something that may not come.
        if (!string.IsNullOrEmpty(strLocation) && !PkgUsable && CsBoot.Started && !CsBoot.Ready)
            await CsBoot.WaitReadyAsync();
        // A sprite from an atlas is fetched synchronously even here, together with its atlas if
        // that isn't loaded yet.
        if (PkgUsable && TryAtlasSprite<T>(strLocation, out var sprite))
            return sprite;
        return Find<T>(strLocation, out var strFound) ? Take<T>(strLocation!, await GetOrLoadAsync<T>(strFound)) : null;
    }

    /// <summary>Calls back with the asset, or with null after a failure.</summary>
    public static async void LoadAsync<T>(string? strLocation, Action<T?>? onCompleted) where T : class
    {
        T? asset = null;
        // Ordinary failures come back as null and are already counted; the catch is for
        // exceptions, which nobody could await in an async void method.
        try { asset = await LoadAsync<T>(strLocation); }
        catch (Exception e)
        {
            Misses++;
            s_ResLog.E($"[CsRes] 异步加载异常：{strLocation}\n{e}");
        }
        onCompleted?.Invoke(asset);
    }

    public static CsResRequest<T> LoadRequest<T>(string? strLocation) where T : class => new(LoadAsync<T>(strLocation));
    /// <summary>
    /// Asks for object, so a picture requested this way isn't looked up in the atlases and has a
    /// handle apart from the one for Sprite.
    /// </summary>
    public static CsResRequest<object> LoadRequest(string? strLocation) => LoadRequest<object>(strLocation);

    public static Node? Instantiate(string? strLocation, Node? parent = null) => Load<Template>(strLocation)?.Create(parent);

    public static void InstantiateAsync(string? strLocation, Node? parent, Action<Node?>? onCompleted)
    {
        // Without a callback nobody would receive the node, so nothing is loaded at all. After a
        // failed load the callback gets null.
        if (onCompleted != null)
            LoadAsync<Template>(strLocation, template => onCompleted(template?.Create(parent)));
    }

    // Missing pictures have a placeholder, which needs no file.
    static bool Find<T>(string? strLocation, out string strFound) where T : class
    {
        strFound = "";
        if (string.IsNullOrEmpty(strLocation))
            return Miss<T>("<空>", "location 为空");
        if (!PkgUsable)
            return Miss<T>(strLocation, c_strNoPackage);
        // Types with a fallback pass even when the package lacks the location. Only the slashes
        // are then changed, so the case stays as the caller wrote it.
        if ((ResolveLocation(strLocation) ?? (Assets.HasFallback<T>() ? strLocation.Replace('\\', '/') : null)) is not { } strResolved)
            return Miss<T>(strLocation, LocationMissReason<T>(strLocation));
        strFound = strResolved;
        return true;
    }

    static T? Take<T>(string strLocation, LoadResult result) where T : class
    {
        // Covers both a missing handle and an asset of another type; only the first brings an
        // Error of its own.
        if (result.Handle?.Asset is not T asset)
        {
            Miss<T>(strLocation, result.Error ?? $"加载到的资源不是 {typeof(T).Name}（类型不匹配）");
            return null;
        }
        // Counts each successful request, including those answered from the cache, so it may
        // exceed the number of loads.
        Here.PkgHits++;
        LastSource = CsResSource.Package;
        return asset;
    }

    /// <summary>
    /// The result is always false, so that Find can report a miss and return in one statement.
    /// </summary>
    static bool Miss<T>(string strLocation, string strReason)
    {
        Misses++;
        LastSource = CsResSource.None;
        s_ResLog.E($"[CsRes] 资源加载失败：{strLocation}（期望 {typeof(T).Name}）—— {strReason}");
        return false;
    }

    static string LocationMissReason<T>(string strLocation) =>
        typeof(T) == typeof(Sprite) && strLocation.StartsWith("GUI/", StringComparison.OrdinalIgnoreCase)
            ? "清单里没有这个散图地址（归位后 GUI 散图已由图集接管）——图集路由未命中，请检查 CsRes.AtlasSpriteFirst、是否存在同名图集、以及 GetAtlasRoutingMisses() 里的具体 location"
            : "资源包清单里没有这个地址（检查收集规则，或重新构建资源包）";

    /// <summary>
    /// For example gui/common/btn_ok.png|Sprite. Unload and UnloadByPrefix rely on the bar to tell
    /// location from type.
    /// </summary>
    static string MakeKey<T>(string strLocation) => $"{strLocation}|{typeof(T).Name}";

    /// <summary>
    /// A handle whose asset no longer exists counts as absent, so the asset is loaded again and
    /// Keep replaces the dead handle.
    /// </summary>
    static AssetHandle? Cached(string strKey) =>
        Here.Handles.GetValueOrDefault(strKey) is { } handle && EngineObject.Exists(handle.Asset) ? handle : null;

    /// <summary>
    /// Doesn't wait for an async load of the same key that is under way. Both then arrive at Keep,
    /// which lets the first stay.
    /// </summary>
    static LoadResult GetOrLoadSync<T>(string strLocation) where T : class
    {
        var strKey = MakeKey<T>(strLocation);
        if (Cached(strKey) is { } cached)
            return new(cached);
        try { return Keep(strKey, Package!.Load<T>(strLocation)); }
        catch (Exception e) { return new(null, $"Package 同步加载异常\n{e}"); }
    }

    // Overlapping loads of the same asset share one load.
    static Task<LoadResult> GetOrLoadAsync<T>(string strLocation) where T : class
    {
        var strKey = MakeKey<T>(strLocation);
        if (Cached(strKey) is { } cached)
            return Task.FromResult(new LoadResult(cached));
        if (Here.Loading.TryGetValue(strKey, out var running))
            return running;
        var load = LoadFresh<T>(strKey, strLocation);
        // LoadFresh may finish before it returns, and has then already done its removal from
        // Loading; adding the task now would leave it there for good.
        if (!load.IsCompleted)
            Here.Loading[strKey] = load;
        return load;
    }

    static async Task<LoadResult> LoadFresh<T>(string strKey, string strLocation) where T : class
    {
        // Remembered because UnbindPackage may run during the wait, after which the handle must
        // not enter the cache of another package.
        var package = Package!;
        try
        {
            var handle = package.LoadAsync<T>(strLocation);
            await handle.Ended;
            if (Package == package)
                return Keep(strKey, handle);
            handle.Release();
            return new(null, c_strNoPackage);
        }
        catch (Exception e) { return new(null, $"Package 异步加载异常\n{e}"); }
        finally
        {
            // After a change of package Loading has been cleared, and an entry under this key
            // would belong to a newer load.
            if (Package == package)
                Here.Loading.Remove(strKey);
        }
    }

    /// <summary>Keeps one handle per key: if there is already a live one, it stays and the new one is released.</summary>
    static LoadResult Keep(string strKey, AssetHandle handle)
    {
        if (!EngineObject.Exists(handle.Asset))
        {
            handle.Release();
            return new(null, $"句柄状态 {handle.Status}，错误 {handle.LastError}");
        }
        // Happens when a synchronous load overtook an async one: the later handle is released, and
        // both callers use the asset of the first.
        if (Cached(strKey) is { } first)
        {
            handle.Release();
            return new(first);
        }
        // What is left under this key has lost its asset, or Cached would have returned it. It is
        // released before the new handle takes its place.
        if (Here.Handles.Remove(strKey, out var dead))
            dead.Release();
        Here.Handles[strKey] = handle;
        return new(handle);
    }

    /// <summary>Releases an asset, whatever type it was loaded as.</summary>
    public static void Unload(string? strLocation)
    {
        if (string.IsNullOrEmpty(strLocation))
            return;
        strLocation = Normalize(strLocation);
        ClearAtlasCacheForLocation(strLocation);
        // Gives back a single lease, whereas the next step releases a plain asset's handles
        // however often it was loaded.
        ReleaseAtlasLease(strLocation);
        // The bar ends the location, so that unloading gui/a doesn't also release gui/ab. The type
        // after it is left open, which catches the handles of all types.
        ReleaseWhere(strKey => strKey.StartsWith(strLocation + "|", StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Releases all assets whose locations start with this prefix, and returns their number.</summary>
    public static int UnloadByPrefix(string? strLocationPrefix)
    {
        if (string.IsNullOrEmpty(strLocationPrefix))
            return 0;
        strLocationPrefix = Normalize(strLocationPrefix);
        // The type is cut off so that the prefix can match only within the location. It needn't
        // end at a slash: gui/com also covers gui/common/btn_ok.png.
        var nReleased = ReleaseWhere(strKey =>
            strKey[..strKey.LastIndexOf('|')].StartsWith(strLocationPrefix, StringComparison.OrdinalIgnoreCase)
        );
        if (nReleased > 0)
            s_ResLog.D(() => $"[CsRes] UnloadByPrefix({strLocationPrefix}) 释放 {nReleased} 个句柄");
        return nReleased;
    }

    /// <summary>
    /// The handles go first, then the atlas caches that point to their assets. Async loads under
    /// way aren't stopped, and may add handles afterwards as long as the package stays bound.
    /// </summary>
    public static void UnloadAll()
    {
        ReleaseWhere(static _ => true);
        ClearAtlasCaches();
    }

    static int ReleaseWhere(Func<string, bool> isMeant)
    {
        // Copied to a list because the query would otherwise run again for the count, when the
        // matching keys are already gone.
        var keys = Here.Handles.Keys.Where(isMeant).ToList();
        foreach (var strKey in keys)
            if (Here.Handles.Remove(strKey, out var handle))
                handle.Release();
        return keys.Count;
    }

    /// <summary>Tells the package to release everything that is unused.</summary>
    public static PackageOperation? ReclaimUnusedAssets(string strReason)
    {
        // Done even without a package, so that ended scenes don't linger in the list or in the
        // count logged below.
        PruneSceneHandles();
        if (Package is not { } package)
            return null;
        // Read before the unload starts, since the log reports the number from before.
        var nBundles = CountLoadedBundles();
        try
        {
            var operation = package.UnloadUnused();
            s_Log.I($"[CsRes] 资源回收（{strReason}）：回收前 AB {nBundles} 个，资源句柄 {HandleCount} 个，场景句柄 {Here.SceneHandles.Count} 组，已发起包级卸载");
            return operation;
        }
        catch (Exception e)
        {
            // A failed reclaim is only logged, so that the scene change that asked for it can go
            // on. Callers get null, as they do without a package.
            s_Log.W($"包级资源回收发起失败（{e.Message}）");
            return null;
        }
    }
}
