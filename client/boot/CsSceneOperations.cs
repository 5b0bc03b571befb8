/*
 * Wraps a running scene load or unload so that a routine can wait for it and a caller can poll it.
 * A load rests on a package handle, a built-in operation or neither, and a deferred one is a
 * placeholder until Attach gives it the real load. State, progress and scene are read through
 * Innermost, so a placeholder answers for what was attached to it. Reading IsDone moves a load on:
 * the first read that finds it finished fixes the result and tells CsRes.
 */
namespace Mrvn.Boot;

/// <summary>Single replaces all scenes, Additive adds one.</summary>
public enum EnLoadSceneMode { Single, Additive }

/// <summary>A scene being loaded, from the package or built in. A routine can wait for it.</summary>
public sealed class CsSceneLoadOperation : IEnding
{
    readonly string _sceneName;
    readonly SceneHandle? _handle;
    readonly SceneLoading? _asyncOp;
    readonly EnLoadSceneMode _mode;
    bool _settled, _succeeded, _deferred, _pendingUnSuspend;
    CsSceneLoadOperation? _inner;

    internal CsSceneLoadOperation(
        string strSceneName,
        EnLoadSceneMode enMode,
        SceneHandle? handle = null,
        SceneLoading? asyncOp = null,
        CsResSource enSource = CsResSource.None
    ) => (_sceneName, _mode, _handle, _asyncOp, Source) = (strSceneName, enMode, handle, asyncOp, enSource);

    /// <summary>A placeholder for a load that starts later.</summary>
    public static CsSceneLoadOperation CreateDeferred(string strSceneName) =>
        new(strSceneName, EnLoadSceneMode.Single) { _deferred = true };

    /// <summary>The real load has started.</summary>
    public void Attach(CsSceneLoadOperation? inner)
    {
        (_inner, _deferred) = (inner, false);
        Source = inner?.Source ?? CsResSource.None;
        // An UnSuspend that came before the load started was only noted, so it is passed on now.
        if (_pendingUnSuspend)
            inner?.UnSuspend();
    }

    /// <summary>
    /// Follows the chain to its end, since an attached operation may itself be a placeholder.
    /// </summary>
    CsSceneLoadOperation Innermost => _inner?.Innermost ?? this;

    public string SceneName => _sceneName;
    public CsResSource Source { get; set; }
    public EnLoadSceneMode Mode => _mode;
    public bool SettledSuccess => _succeeded;
    public SceneHandle? Handle => Innermost._handle;
    public bool keepWaiting => !IsDone;

    public bool IsDone => Innermost.Settle();

    // The follow-up of a load runs once, when a caller first sees that it is done.
    bool Settle()
    {
        if (_deferred)
            return false;
        if (_settled)
            return true;
        // With neither a handle nor a built-in operation there is nothing to wait for.
        // HasSucceeded is then false, so Attach(null) ends as a failed load instead of waiting
        // forever.
        if (!(_handle?.IsDone ?? _asyncOp?.IsDone ?? true))
            return false;
        _succeeded = HasSucceeded;
        // Set before the follow-up, so that reading IsDone from inside it returns true and doesn't
        // run it again.
        _settled = true;
        CsRes.OnSceneLoadSettled(this);
        return true;
    }

    bool HasSucceeded => _handle != null ? _handle.Status == OperationStatus.Succeed : _asyncOp is { IsDone: true, Scene: not null };

    /// <summary>
    /// Before settling this reads the live state without starting the follow-up; afterwards the
    /// stored result counts, whatever becomes of the handle.
    /// </summary>
    public bool IsSuccess => Innermost is var op && !op._deferred && (op._settled ? op._succeeded : op.HasSucceeded);

    public float Progress => Innermost is var op && op._deferred ? 0
        : op._handle is { IsValid: true } handle ? handle.Progress : op._asyncOp?.Progress ?? (op.IsSuccess ? 1 : 0);

    public Scene? SceneObject =>
        Innermost is var op && op._deferred ? null
        : op._handle is { IsValid: true, Scene: { } scene } ? scene
        : Scenes.Find(op._sceneName);

    public bool ActivateScene()
    {
        if (SceneObject is not { IsLoaded: true } scene)
            return false;
        Scenes.Active = scene;
        return true;
    }

    /// <summary>Lets a scene appear whose activation was suspended.</summary>
    public bool UnSuspend()
    {
        var op = Innermost;
        // True here means that the request is noted; Attach carries it out.
        if (op._deferred)
            return op._pendingUnSuspend = true;
        if (op._handle is { IsValid: true } handle)
            return handle.UnSuspend();
        op._asyncOp?.Activate();
        return op._asyncOp != null;
    }

    public CsSceneUnloadOperation UnloadAsync() => CsRes.UnloadSceneAsync(Innermost._sceneName);
}

public sealed class CsSceneUnloadOperation : IEnding
{
    readonly PackageOperation? _pkgOp;
    readonly bool _unloaded;

    internal CsSceneUnloadOperation(PackageOperation? pkgOp = null, bool unloaded = false) => (_pkgOp, _unloaded) = (pkgOp, unloaded);

    public bool keepWaiting => !IsDone;
    /// <summary>
    /// Without a package operation the unload is over at once, and its result is the flag given at
    /// creation.
    /// </summary>
    public bool IsDone => _pkgOp?.IsDone ?? true;
    public bool IsSuccess => _pkgOp != null ? _pkgOp.Status == OperationStatus.Succeed : _unloaded;
    public float Progress => _pkgOp?.Progress ?? 1;
}
