/*
 * Starts the asset package and the downloaded code, then tells waiting callers that the client may
 * go on. EnsureStarted reads the settings and, in any mode but host mode, opens the package while
 * blocking; CsBootRunner then starts RunAsync, which opens a host-mode package asynchronously,
 * loads the hotfix code and marks the client ready. The progress of all this is kept in one State
 * object. A failed package leaves its text in Error, and the run still goes on to ready. TryAgain
 * makes the current run stale and has to be followed by another EnsureStarted.
 */
using System.Diagnostics;
using System.Text.Json;

namespace Mrvn;

/// <summary>How the asset package gets its bundles. "PkgConfig" contains these numbers.</summary>
public enum EPlayMode { EditorSimulateMode, OfflinePlayMode, HostPlayMode }

/// <summary>The settings asset "PkgConfig" that comes with the program.</summary>
public sealed record PkgConfig(EPlayMode EPlayMode, string Url);

/// <summary>Where the package's server stores its files.</summary>
public sealed class CsRemoteServices(string m_DefaultHost, string m_FallbackHost) : IPackageAddresses
{
    /// <summary>
    /// Exactly one slash is put between host and file, so the host must come without one at its
    /// end; Host() trims it.
    /// </summary>
    public string MainUrl(string strFile) => $"{m_DefaultHost}/{strFile}";
    public string FallbackUrl(string strFile) => $"{m_FallbackHost}/{strFile}";
}

/// <summary>
/// Starts the asset package, then the code that comes with it, and reports when the client is ready. A failure is logged and kept in <see
/// cref="Error"/>, but never stops the startup.
/// </summary>
public static partial class CsBoot
{
    /// <summary>
    /// The limit for a single stage, not for the whole startup: InitPackageSync pumps three stages,
    /// so it can block for about 45 seconds in all.
    /// </summary>
    const int SyncPumpTimeoutMs = 15000;
    const int c_nRequestTimeout = 60;

    sealed class State
    {
        public readonly MrvnDecryptionServices DecryptionServices = new();
        /// <summary>
        /// TryAgain leaves this list alone, so a caller who waited on an abandoned run is released
        /// by the next run that gets ready.
        /// </summary>
        public readonly List<CsTaskSource> PendingWaits = [];
        /// <summary>
        /// SyncInitAttempted keeps RunAsync from opening the package a second time after
        /// EnsureStarted has tried it, whether or not that worked.
        /// </summary>
        public bool Started, Ready, SyncInitAttempted, EnablePackage = true, EnableHotfix = true;
        public Delegate? ReadyEvent;
        public CsBootRunner? Runner;
        public PkgConfig? Config;
        public EPlayMode? PlayModeOverride;
        public string? RemoteUrl, Error;
        public string PackageName = CsRes.DefaultPackageName;
        /// <summary>
        /// Runs identifies the current startup. The first run takes 1, TryAgain raises it to 2 and
        /// the next run takes 3; when the first one wakes from an await, it finds 1 != 3 and stops.
        /// </summary>
        public int BundleLoadingMaxConcurrency = 8, Runs;
        /// <summary>
        /// Until OpenPackage sets it, this is the enum's first value, EditorSimulateMode, and
        /// TryAgain therefore does nothing.
        /// </summary>
        public EPlayMode ActivePlayMode;
        public string PackedFolder = Path.Combine(AppContext.BaseDirectory, "packages");
    }

    static State Here => App.Single<State>();
    static CsLogScope s_Log => CsLog.WithTag("Boot");

    public static bool Started => Here.Started;

    /// <summary>Assets may be used. This becomes true even if the package could not be started.</summary>
    public static bool Ready => Here.Ready;
    public static string? Error => Here.Error;
    public static EPlayMode ActivePlayMode => Here.ActivePlayMode;
    public static bool EnablePackage { get => Here.EnablePackage; set => Here.EnablePackage = value; }
    public static bool EnableHotfix { get => Here.EnableHotfix; set => Here.EnableHotfix = value; }
    public static string PackageName { get => Here.PackageName; set => Here.PackageName = value; }
    public static EPlayMode? PlayModeOverride { get => Here.PlayModeOverride; set => Here.PlayModeOverride = value; }

    /// <summary>The base address of the package's files. It takes precedence over the service settings and "PkgConfig".</summary>
    public static string? RemoteUrl { get => Here.RemoteUrl; set => Here.RemoteUrl = value; }
    public static int BundleLoadingMaxConcurrency
    {
        get => Here.BundleLoadingMaxConcurrency;
        // Read only when Options builds the package's settings, so set it before the startup; the
        // same goes for PackedFolder.
        set => Here.BundleLoadingMaxConcurrency = value;
    }

    /// <summary>The folder of the bundles that come with the program.</summary>
    public static string PackedFolder { get => Here.PackedFolder; set => Here.PackedFolder = value; }

    /// <summary>Raised once, when the client is ready.</summary>
    public static event Delegate ReadyEvent
    {
        add => Here.ReadyEvent += value;
        remove => Here.ReadyEvent -= value;
    }

    /// <summary>Completes when the client is ready. Waiting callers continue in the order in which they called.</summary>
    public static Task WaitReadyAsync()
    {
        // The list is only for callers who come too early. A handler added to ReadyEvent after the
        // run has finished isn't called for that run, but a caller of this method continues at
        // once.
        if (Ready)
            return Task.CompletedTask;
        var wait = new CsTaskSource();
        Here.PendingWaits.Add(wait);
        return wait.Task;
    }

    public static void OnAwake() => CsTimer.EnsureStarted();

    public static string Describe() =>
        (CsRes.PkgUsable ? $"Package=ON(package={PackageName}, playMode={ActivePlayMode}, location={CsRes.Package?.Version ?? "?"})"
            : $"Package=OFF({(EnablePackage ? "初始化失败" : "已关闭")})") +
        $" | bundleConcurrency={BundleLoadingMaxConcurrency} | {CsHotfixLoader.Describe()}";

    public static string GetPlatform() =>
        OperatingSystem.IsAndroid() ? "Android" : OperatingSystem.IsIOS() ? "iOS" : OperatingSystem.IsBrowser() ? "WebGL" : "PC";

    /// <summary>
    /// LoadConfig copies the mode from "PkgConfig" into PlayModeOverride if nothing was set there
    /// before. Host mode is thus what remains when neither names a mode.
    /// </summary>
    public static EPlayMode ResolvePlayMode() => PlayModeOverride ?? EPlayMode.HostPlayMode;

    /// <summary>
    /// An empty address counts as missing and passes the choice on to the next source. The result
    /// can still be null or empty, which Host() refuses.
    /// </summary>
    public static string? ResolveRemoteUrl() =>
        !string.IsNullOrEmpty(RemoteUrl) ? RemoteUrl
        : CsConfiguration.Instance.SystemSetting?.AssetBundleUrl is { Length: > 0 } strUrl ? strUrl
        : Here.Config?.Url;

    /// <summary>Begins the startup; later calls do nothing. A package that comes with the program is usable when this returns.</summary>
    public static void EnsureStarted()
    {
        if (Started)
            return;
        // Set before any work is done, so that a call made during the startup returns at once
        // instead of starting a second one.
        Here.Started = true;
        CsLog.EnsureStarted();
        s_Log.I("CsBoot.EnsureStarted() 开始初始化资源与热更链路");
        LoadConfig();
        // The mode is only known after LoadConfig. Host mode is left to RunAsync, because waiting
        // for a server here would block the caller.
        if (EnablePackage && ResolvePlayMode() != EPlayMode.HostPlayMode)
        {
            Here.SyncInitAttempted = true;
            try
            {
                InitPackageSync();
                s_Log.I("Package 同步初始化完成：" + Describe());
            }
            catch (Exception e)
            {
                GiveUpPackage(e);
                s_Log.E("Package 同步初始化失败，启动期资源可能加载不到：" + e.Message);
                s_Log.D(e.ToString);
            }
        }
        // The first start creates the runner, whose Created calls RunAsync. The runner outlives a
        // TryAgain, so later starts have to call RunAsync themselves.
        if (Here.Runner == null)
            Here.Runner = Node.Lasting("[CsBoot]").Add<CsBootRunner>();
        else
            RunAsync().Forget();
    }

    /// <summary>
    /// Lets the next <see cref="EnsureStarted"/> start a publisher's package anew. The server may be back by then, or have replaced a
    /// version that couldn't be downloaded or opened. A startup that is still waiting for it is given up.
    /// </summary>
    public static void TryAgain()
    {
        if (!Started || ActivePlayMode != EPlayMode.HostPlayMode)
            return;
        // Raised before the package is shut down, so that an error this causes in the waiting run
        // already belongs to a stale run and is ignored.
        Here.Runs++;
        CsRes.UnbindPackage();
        Package.Shutdown();
        (Here.Started, Here.Ready, Here.Error) = (false, false, null);
    }

    static void LoadConfig()
    {
        // The reader for .json has to be registered before "PkgConfig" is looked up.
        Assets.Register(".json", file => JsonSerializer.Deserialize<PkgConfig>(file.ReadText())!);
        Here.Config = Assets.Has<PkgConfig>("PkgConfig") ? Assets.Find<PkgConfig>("PkgConfig") : null;
        // With ??= a mode set by the program before the startup wins over the asset. The value
        // stays set, so a later start uses it again.
        if (Here.Config is { } config) PlayModeOverride ??= config.EPlayMode;
        else s_Log.W("包内 PkgConfig 缺失，运行模式走默认（编辑器=模拟模式，包=离线模式）");
    }

    /// <summary>
    /// Keeps the full text with the stack trace, and unbinds the package so that CsRes doesn't go
    /// on using one whose startup failed.
    /// </summary>
    static void GiveUpPackage(Exception error)
    {
        Here.Error = error.ToString();
        CsRes.UnbindPackage();
    }

    static Package OpenPackage()
    {
        // The mode is recorded first, because both ways of opening the package choose by
        // ActivePlayMode, and TryAgain checks it even if the opening fails later.
        Here.ActivePlayMode = ResolvePlayMode();
        return Package.Default = Package.Get(PackageName);
    }

    static PackageOptions Offline() => Options(null);

    static PackageOptions Host()
    {
        var strBase = ResolveRemoteUrl();
        if (string.IsNullOrEmpty(strBase))
            throw new InvalidOperationException("HostPlayMode 需要 RemoteUrl，或者把 PkgConfig.Url 配上");
        // A base of "host/files/" on Android becomes "host/files/Android/3". Main and fallback
        // address are the same here.
        var strRoot = $"{strBase.TrimEnd('/')}/{GetPlatform()}/3";
        return Options(new CsRemoteServices(strRoot, strRoot));
    }

    /// <summary>
    /// Without addresses the package is opened offline. The settings are copied at this moment,
    /// while the decryption object is the same one for every start.
    /// </summary>
    static PackageOptions Options(IPackageAddresses? addresses) => new()
    {
        Addresses = addresses,
        PackedFolder = PackedFolder,
        Decryption = Here.DecryptionServices,
        MaxConcurrency = BundleLoadingMaxConcurrency,
        TagsOf = CsHotfixLoader.TagsOf,
    };

    /// <summary>
    /// The blocking counterpart of InitPackageAsync, for offline mode only; other modes throw, and
    /// EnsureStarted turns that into a given-up package. Each stage needs the one before: the
    /// manifest is requested for the version just received.
    /// </summary>
    static void InitPackageSync()
    {
        var package = OpenPackage();
        if (ActivePlayMode == EPlayMode.EditorSimulateMode)
            throw new NotSupportedException("EditorSimulateMode 只能在编辑器下使用");
        if (ActivePlayMode != EPlayMode.OfflinePlayMode)
            throw new NotSupportedException($"同步初始化不支持运行模式：{ActivePlayMode}（联网模式请走异步路径）");
        Require(Pump(package.Initialize(Offline()), "InitializeAsync"), "Package 初始化失败：");
        var version = Pump(package.RequestVersion(fresh: true, c_nRequestTimeout), "RequestPackageVersionAsync");
        Require(version, "请求资源版本失败：");
        Require(Pump(package.UpdateManifest(version.Result, c_nRequestTimeout), "UpdatePackageManifestAsync"), "更新资源清单失败：");
        // Bound only after all stages have succeeded, so CsRes never gets a package without its
        // manifest.
        CsRes.BindPackage(package);
    }

    static TOperation Pump<TOperation>(TOperation operation, string strStage) where TOperation : PackageOperation
    {
        var watch = Stopwatch.StartNew();
        // The loop only sleeps and looks; it does nothing to advance the operation, which has to
        // finish without the calling thread. A failed operation also ends the loop, so callers
        // check the status with Require.
        while (!operation.IsDone)
        {
            if (watch.ElapsedMilliseconds > SyncPumpTimeoutMs)
                throw new TimeoutException($"{strStage} 同步等待超时（{SyncPumpTimeoutMs}ms），status={operation.Status}, error={operation.Error}");
            Thread.Sleep(1);
        }
        return operation;
    }

    static void Require(PackageOperation operation, string strFailure)
    {
        if (operation.Status != OperationStatus.Succeed)
            throw new InvalidOperationException(strFailure + operation.Error);
    }

    internal static async Task RunAsync()
    {
        // Taking a new number makes any earlier run stale. It has to be compared again after each
        // await before shared state is changed.
        var (dStart, nRun) = (Time.ExactReal, ++Here.Runs);
        if (EnablePackage && !CsRes.PkgUsable && !Here.SyncInitAttempted)
            try
            {
                var package = await InitPackageAsync();
                // A stale run leaves without binding its package, which would otherwise replace
                // that of the newer run.
                if (nRun != Here.Runs)
                    return;
                CsRes.BindPackage(package);
            }
            catch (Exception e)
            {
                // The error of an abandoned run must neither overwrite Error nor unbind the newer
                // run's package.
                if (nRun != Here.Runs)
                    return;
                GiveUpPackage(e);
                s_Log.E("Package 异步初始化失败：" + e.Message);
                s_Log.E(e.ToString());
            }
        // Comes after the binding, because the loader takes its files from CsRes.Package. A
        // failure here is only logged and doesn't set Error.
        if (EnableHotfix)
            try { await CsHotfixLoader.LoadAsync(); }
            catch (Exception e)
            {
                s_Log.W("热更加载失败（不影响已 AOT 编译的代码）：" + e.Message);
                s_Log.D(e.ToString);
            }
        if (nRun != Here.Runs)
            return; // the player has tried again in the meantime
        // Ready is set before the event is raised, so handlers already see a client that is ready.
        MarkReady();
        s_Log.I($"初始化完成，耗时 {Time.ExactReal - dStart:F2}s。{Describe()}");
        Here.ReadyEvent?.Invoke();
    }

    static void MarkReady()
    {
        Here.Ready = true;
        // The list is copied and emptied first, since a continuation may run inside TrySetResult
        // and change it while it is being walked through.
        var waits = Here.PendingWaits.ToList();
        Here.PendingWaits.Clear();
        waits.ForEach(wait => wait.TrySetResult());
    }

    /// <summary>
    /// Returns the package unbound, so that RunAsync can first check whether its run is still the
    /// current one.
    /// </summary>
    static async Task<Package> InitPackageAsync()
    {
        var package = OpenPackage();
        var options = ActivePlayMode switch
        {
            EPlayMode.OfflinePlayMode => Offline(),
            EPlayMode.HostPlayMode => Host(),
            EPlayMode.EditorSimulateMode => throw new NotSupportedException("EditorSimulateMode 只能在编辑器下使用"),
            _ => throw new NotSupportedException($"暂不支持的运行模式：{ActivePlayMode}"),
        };
        await package.Initialize(options);
        var version = package.RequestVersion(fresh: true, c_nRequestTimeout);
        await version;
        Require(version, "请求资源版本失败：");
        var update = package.UpdateManifest(version.Result, c_nRequestTimeout);
        await update;
        Require(update, "更新资源清单失败：");
        return package;
    }
}

/// <summary>Runs the startup over several frames, and shuts the package down with the client.</summary>
public sealed class CsBootRunner : Component
{
    protected override void Created() => CsBoot.RunAsync().Forget();
    /// <summary>
    /// Only detaches the package from CsRes; the package itself is shut down in Quitting.
    /// </summary>
    protected override void Destroyed() => CsRes.UnbindPackage();
    protected override void Quitting() => Package.Shutdown();
}
