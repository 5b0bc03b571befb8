namespace Engine;

// Loading through handles: an asset stays in memory as long as a handle to it is held.
public sealed partial class Package
{
    readonly Dictionary<(Type, string), int> _held = [];
    SemaphoreSlim? _slots;

    /// <summary>
    /// Whether there is an asset or a scene at this location. Case is ignored, and so is the extension ".png" of a picture.
    /// </summary>
    public bool Has(string location) => Locate(location) is not null;

    PackageAsset? Locate(string location) =>
        _index is not { } index ? null
        : index.Locations.TryGetValue(location, out var asset) ? asset
        : location.EndsWith(".png", StringComparison.OrdinalIgnoreCase) ? index.Locations.GetValueOrDefault(location[..^4]) : null;

    /// <summary>Loads before the call returns.</summary>
    public AssetHandle Load<T>(string location) where T : class
    {
        var name = Locate(location)?.Location ?? location;
        return new AssetHandle<T>(this, name, Task.FromResult(_app.Store.Get<T>(name)));
    }

    public AssetHandle LoadAsync<T>(string location) where T : class
    {
        var name = Locate(location)?.Location ?? location;
        return new AssetHandle<T>(this, name, Fetch(name));

        async Task<T?> Fetch(string name)
        {
            if (NeedsDownload(name)) await FetchBundle(_index!.Files[Locate(name)!.File].Bundle!.Bundle);
            return await _app.Store.Begin<T>(name);
        }
    }

    async Task FetchBundle(PackageBundle bundle)
    {
        var slots = _slots ??= new(_options.MaxConcurrency);
        await slots.WaitAsync();
        try { await Fetch(bundle); }
        finally { slots.Release(); }
    }

    /// <summary>The scene at "Scenes/" + name. Null if it is not in the package.</summary>
    public SceneHandle? LoadScene(string name, bool add, bool hold = false) =>
        Has(name) ? new(add ? Scenes.Add(name, hold) : Scenes.Load(name, hold)) : null;

    /// <summary>Releases the assets that no handle holds any longer, and their bundles.</summary>
    public PackageOperation UnloadUnused()
    {
        foreach (var (key, count) in _held.ToArray())
            if (count == 0)
            {
                _held.Remove(key);
                _app.Store.Release(key.Item1, key.Item2);
            }
        var used = _held.Keys.Select(k => Locate(k.Item2)).OfType<PackageAsset>().Select(a => _index!.Files[a.File].Bundle).ToHashSet();
        foreach (var bundle in _index?.Bundles ?? [])
            if (!used.Contains(bundle)) bundle.Close();
        return new(Task.CompletedTask);
    }

    internal void Hold(Type type, string location, int change) =>
        _held[(type, location)] = _held.GetValueOrDefault((type, location)) + change;

    internal string ErrorOf<T>(string location) => _app.Store.ErrorOf<T>(location);
}

/// <summary>Keeps an asset of a package in memory until it is released.</summary>
public abstract class AssetHandle : IEnding
{
    /// <summary>Null until it is loaded, or if loading failed.</summary>
    public abstract object? Asset { get; }
    public abstract bool IsDone { get; }
    public abstract string LastError { get; }
    public OperationStatus Status =>
        !IsDone ? OperationStatus.Processing
        : Asset is null ? OperationStatus.Failed
        : OperationStatus.Succeed;

    /// <summary>Completes when loading ends, whether it succeeded or not.</summary>
    public abstract Task Ended { get; }

    /// <summary>Loads it now instead of waiting.</summary>
    public abstract void Finish();

    public abstract void Release();
}

sealed class AssetHandle<T> : AssetHandle where T : class
{
    readonly Package _package;
    readonly string _location;
    Task<T?> _load;
    bool _released;

    public AssetHandle(Package package, string location, Task<T?> load)
    {
        (_package, _location, _load) = (package, location, load);
        package.Hold(typeof(T), location, 1);
    }

    public override object? Asset => _load.IsCompletedSuccessfully ? _load.Result : null;
    public override bool IsDone => _load.IsCompleted;
    public override string LastError =>
        _load.Exception?.InnerException?.Message ?? (IsDone && Asset is null ? _package.ErrorOf<T>(_location) : "");
    public override Task Ended => EndedAsync();

    async Task EndedAsync()
    {
        await ((Task)_load).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
    }

    public override void Finish()
    {
        if (!IsDone) _load = Task.FromResult(Assets.Find<T>(_location));
    }

    public override void Release()
    {
        if (!_released) _package.Hold(typeof(T), _location, -1);
        _released = true;
    }
}

/// <summary>A scene that a package has loaded or is loading.</summary>
public sealed class SceneHandle : IEnding
{
    readonly SceneLoading _loading;
    bool _released;

    internal SceneHandle(SceneLoading loading) => _loading = loading;

    /// <summary>False once it was released or its scene is gone.</summary>
    public bool IsValid => !_released && (!IsDone || _loading.Scene is not { IsLoaded: false });
    public bool IsDone => _loading.IsDone;
    public OperationStatus Status =>
        !IsDone ? OperationStatus.Processing
        : _loading.Scene is null ? OperationStatus.Failed
        : OperationStatus.Succeed;
    public string LastError => Status == OperationStatus.Failed ? $"the scene {_loading.Name} cannot be loaded" : "";
    public float Progress => _loading.Progress;
    public Scene? Scene => _loading.Scene;

    public void Release() => _released = true;

    /// <summary>Lets a held scene appear.</summary>
    public bool UnSuspend()
    {
        _loading.Activate();
        return true;
    }

    /// <summary>Makes it the active scene.</summary>
    public bool ActivateScene()
    {
        if (Scene is not { IsLoaded: true } scene) return false;
        Scenes.Active = scene;
        return true;
    }

    public PackageOperation Unload()
    {
        Scenes.Drop(_loading);
        if (Scene is { IsLoaded: true } scene) Scenes.Unload(scene);
        _released = true;
        return new(Task.CompletedTask);
    }
}
