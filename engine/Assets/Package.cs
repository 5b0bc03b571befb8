using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>How a package gets its files.</summary>
public sealed class PackageOptions
{
    /// <summary>The addresses on the server. Without them, the package only has what came with the program.</summary>
    public IPackageAddresses? Addresses { get; init; }

    /// <summary>A folder of bundles that came with the program and need no download.</summary>
    public string? PackedFolder { get; init; }

    public IBundleDecryption? Decryption { get; init; }

    /// <summary>How many bundles are fetched and opened at the same time.</summary>
    public int MaxConcurrency { get; init; } = 8;

    /// <summary>Gives the tags of a file when there is no manifest, as in a folder of loose content.</summary>
    public Func<string, IReadOnlyList<string>> TagsOf { get; init; } = _ => [];
}

/// <summary>
/// A named set of assets in one version. Its bundles come with the program, or from a server and are then kept on this device. Without
/// bundles, it stands for the loose files of the app's own sources.
/// </summary>
public sealed partial class Package : IAssetSource, IDisposable
{
    /// <summary>The contents of the manifest, indexed for any thread to read.</summary>
    sealed class Index
    {
        public readonly PackageManifest Manifest;
        public readonly Dictionary<string, (PackageAsset Asset, BundleReader? Bundle)> Files = new(StringComparer.OrdinalIgnoreCase);
        public readonly Dictionary<string, PackageAsset> Locations = new(StringComparer.OrdinalIgnoreCase);
        public readonly BundleReader[] Bundles;

        public Index(PackageManifest manifest, Func<PackageBundle, BundleReader>? open)
        {
            Manifest = manifest;
            Bundles = open is null ? [] : [.. manifest.Bundles.Select(open)];
            for (var i = 0; i < manifest.Bundles.Count; i++)
                foreach (var asset in manifest.Bundles[i].Assets)
                {
                    Files[asset.File] = (asset, open is null ? null : Bundles[i]);
                    Locations.TryAdd(asset.Location, asset);
                    // A scene can also be found by its bare name.
                    if (asset.File.StartsWith("Scenes/", StringComparison.OrdinalIgnoreCase)) Locations.TryAdd(asset.Location[7..], asset);
                }
        }
    }

    const string Loose = "content";

    readonly App _app;
    readonly string _folder;
    readonly Dictionary<string, string> _hashes = [];
    PackageOptions _options = new();
    PackageCache? _cache;
    Index? _index;

    Package(App app, string name)
    {
        (_app, Name) = (app, PackageManifest.CheckName(name));
        _folder = Path.Combine(app.DataFolder, "Packages", name);
    }

    public string Name { get; }

    /// <summary>Null until there is a manifest.</summary>
    public string? Version => _index?.Manifest.Version;

    /// <summary>Everything in the package, in the order of its manifest.</summary>
    public IEnumerable<PackageAsset> Assets => _index?.Manifest.Bundles.SelectMany(b => b.Assets) ?? [];

    public IEnumerable<PackageAsset> WithTag(string tag) => Assets.Where(a => a.Tags.Contains(tag));

    public IEnumerable<string> Files => _index?.Files.Keys ?? Enumerable.Empty<string>();

    /// <summary>The package with this name, created on first use.</summary>
    public static Package Get(string name) => App.Single<Packages>().Get(name);

    /// <summary>The package that is used when none is named.</summary>
    public static Package? Default { get => App.Single<Packages>().Default; set => App.Single<Packages>().Default = value; }

    /// <summary>Disposes all packages of the app.</summary>
    public static void Shutdown() => App.Single<Packages>().Dispose();

    /// <summary>The number of bundles that are open now in all packages.</summary>
    public static int OpenBundles => App.Single<Packages>().All.Sum(p => p._index?.Bundles.Count(b => b.IsOpen) ?? 0);

    sealed class Packages : IDisposable
    {
        readonly Dictionary<string, Package> _all = [];

        public Package? Default;
        public IEnumerable<Package> All => _all.Values;
        public Package Get(string name) => _all.TryGetValue(name, out var known) ? known : _all[name] = new(App.Current, name);

        public void Dispose()
        {
            foreach (var package in _all.Values) package.Dispose();
            _all.Clear();
            Default = null;
        }
    }

    public PackageOperation Initialize(PackageOptions options) => new(Task.Run(() =>
    {
        _options = options;
        _cache?.Dispose();
        _cache = options.Addresses is { } addresses
            ? new(Path.Combine(_folder, "bundles"), addresses, WebRoute.NewClient(_app.Own<ServerKey>()))
            : null;
    }));

    /// <summary>Asks which version is the current one.</summary>
    /// <param name="fresh">Bypasses any caches on the way.</param>
    /// <param name="timeout">In seconds.</param>
    public PackageOperation<string> RequestVersion(bool fresh = true, int timeout = 60) => new(Task.Run(async () =>
    {
        var file = PackageManifest.VersionFile(Name);
        if (await ReadSmall(file, fresh, timeout).ConfigureAwait(false) is not { } bytes) return Loose;
        // The version, and on the second line the hash of its manifest.
        var lines = Encoding.UTF8.GetString(bytes).Split('\n', StringSplitOptions.TrimEntries);
        if (lines is not [var version, { Length: 64 } hash, ..]) throw new FormatException($"{file} is damaged");
        _hashes[PackageManifest.CheckName(version)] = hash;
        return version;
    }));

    /// <summary>Loads assets from this version from now on.</summary>
    public PackageOperation UpdateManifest(string version, int timeout = 60) => new(Task.Run(async () =>
    {
        var manifest =
            version == Loose && !_hashes.ContainsKey(version)
                ? ListSources()
                : await ReadManifest(version, timeout).ConfigureAwait(false);
        var before = _index;
        _index = new(manifest, _hashes.ContainsKey(version) ? Reader : null);
        Mount();
        foreach (var bundle in before?.Bundles ?? []) bundle.Close();
    }));

    // Assets loaded so far may differ now.
    void Mount()
    {
        if (_index is { Bundles.Length: > 0 }) _app.Store.Mount(this);
        else _app.Store.Unmount(this);
    }

    BundleReader Reader(PackageBundle bundle) => new(bundle, PathOf(bundle), _options.Decryption,
        fetch: () => Fetch(bundle).GetAwaiter().GetResult(), repair: () => IsDownloaded(bundle) && _cache!.Repair(bundle));

    PackageManifest ListSources()
    {
        var assets = _app
            .Options.Sources.SelectMany(s => s.Files)
            .Distinct(StringComparer.OrdinalIgnoreCase)
            .Select(f => new PackageAsset(f, _options.TagsOf(f)));
        return new(Loose, [new(Loose, Loose, 0, "", 0, false, [.. assets.OrderBy(a => a.File, StringComparer.Ordinal)])]);
    }

    async Task<PackageManifest> ReadManifest(string version, int timeout)
    {
        var file = PackageManifest.FileOf(Name, PackageManifest.CheckName(version));
        var kept = Path.Combine(_folder, file);
        if (_cache is not null && await PackageCache.ReadKept(kept).ConfigureAwait(false) is { } old && IsWhole(old))
            return PackageManifest.Read(old);

        var bytes = await ReadSmall(file, fresh: false, timeout).ConfigureAwait(false)
            ?? throw new FileNotFoundException($"{file} is missing");
        // If the publisher has replaced this version, a cache on the way may still have its old manifest.
        if (!IsWhole(bytes)) bytes = (await ReadSmall(file, fresh: true, timeout).ConfigureAwait(false))!;
        if (!IsWhole(bytes)) throw new InvalidDataException($"{file} is not the one that belongs to version {version}");
        var manifest = PackageManifest.Read(bytes);
        if (_cache is not null) await PackageCache.Keep(kept, bytes).ConfigureAwait(false);
        return manifest;

        bool IsWhole(byte[] json) =>
            Convert.ToHexString(SHA256.HashData(json)).Equals(_hashes[version], StringComparison.OrdinalIgnoreCase);
    }

    // Null if nothing was packed.
    async Task<byte[]?> ReadSmall(string file, bool fresh, int timeout)
    {
        if (_cache is not null) return await _cache.Read(file, fresh, new(3, timeout)).ConfigureAwait(false);
        var packed = _options.PackedFolder is { } folder ? Path.Combine(folder, file) : null;
        return File.Exists(packed) ? await File.ReadAllBytesAsync(packed).ConfigureAwait(false) : null;
    }

    string PathOf(PackageBundle bundle) =>
        _options.PackedFolder is { } folder
        && new FileInfo(Path.Combine(folder, bundle.File)) is { Exists: true } packed
        && packed.Length == bundle.Size
            ? packed.FullName
            : _cache?.PathOf(bundle) ?? throw new FileNotFoundException($"the bundle {bundle.Name} did not come with the program");

    bool IsDownloaded(PackageBundle bundle) => _cache is not null && PathOf(bundle) == _cache.PathOf(bundle);
    bool IsHere(PackageBundle bundle) => !IsDownloaded(bundle) || _cache!.Has(bundle);

    Task Fetch(PackageBundle bundle) => IsHere(bundle) ? Task.CompletedTask : _cache!.Fetch(bundle, new());

    public AssetFile? Find(string file) => _index?.Files.GetValueOrDefault(file) is (var asset, { } bundle) && !IsReplaced(file, bundle)
        ? new(asset.Location, $"{bundle.Name}:{asset.File}", () => new MemoryStream(bundle.Read(asset.File))) : null;

    // Until a bundle has been downloaded, the program's own files take its place, so that the window never waits for the server.
    bool IsReplaced(string file, BundleReader bundle) =>
        !IsHere(bundle.Bundle) && _app.Options.Sources.Any(source => source.Find(file) is not null);

    /// <summary>Whether an asset would have to be downloaded first.</summary>
    public bool NeedsDownload(string location) =>
        Locate(location) is { } asset && _index!.Files[asset.File].Bundle is { } bundle && !IsHere(bundle.Bundle);

    /// <summary>Prepares to download everything that is not on this device yet. Call its Begin to start.</summary>
    public PackageDownloader CreateDownloader(int parallel = 10, int retries = 3, int timeout = 60) =>
        new(_cache, [.. _index?.Bundles.Select(b => b.Bundle).Where(b => !IsHere(b)) ?? []], parallel, new(retries, timeout), Mount);

    /// <summary>Removes downloaded files that the current version does not use.</summary>
    public PackageOperation ClearUnusedFiles() => new(Task.Run(() =>
    {
        if (_cache is null || _index is not { Manifest: var manifest }) return;
        _cache.Clear(manifest);
        foreach (var file in Directory.GetFiles(_folder, "*.json"))
            if (Path.GetFileName(file) != PackageManifest.FileOf(Name, manifest.Version)) File.Delete(file);
    }));

    public void Dispose()
    {
        _app.Store.Unmount(this);
        foreach (var bundle in _index?.Bundles ?? []) bundle.Close();
        _index = null;
        _cache?.Dispose();
        _cache = null;
    }
}
