/*
 * Starts, tracks and ends the loading of scenes. A load in Single mode may be handed to
 * CsEmptySceneFlush; otherwise LoadSceneAsyncCore tries the package and turns to the built-in
 * scenes when that gives null. Each package scene leaves a SceneHandle in Here.SceneHandles, a
 * list per scene name, until it is unloaded, released or fails to load. OnSceneLoadSettled
 * finishes a package load, by reclaiming unused assets after a success in Single mode or by
 * releasing the handle after a failure.
 */
namespace Mrvn.Boot;

// Scenes come from the package, or otherwise from those built into the program.
public static partial class CsRes
{
    public static CsSceneLoadOperation LoadSceneAsync(
        string? strSceneName,
        EnLoadSceneMode enMode = EnLoadSceneMode.Single,
        bool suspendLoad = false
    )
    {
        if (string.IsNullOrEmpty(strSceneName))
        {
            s_Log.E("LoadSceneAsync 场景名为空");
            // The caller still gets an operation, though with neither handle nor loading, so there
            // is no null to test for.
            return new(strSceneName ?? "", enMode);
        }
        return PassesEmptyScene(strSceneName, enMode)
            ? CsEmptySceneFlush.Begin(strSceneName, suspendLoad)
            : LoadSceneAsyncCore(strSceneName, enMode, suspendLoad);
    }

    /// <summary>
    /// Additive loads replace nothing and go straight ahead. The empty scene is excepted, or a
    /// request for it would be sent by way of itself.
    /// </summary>
    static bool PassesEmptyScene(string strSceneName, EnLoadSceneMode enMode) =>
        enMode == EnLoadSceneMode.Single
        && EmptySceneFlushEnabled
        && !strSceneName.Equals(EmptyFlushSceneName, StringComparison.OrdinalIgnoreCase);

    internal static CsSceneLoadOperation LoadSceneAsyncCore(string strSceneName, EnLoadSceneMode enMode, bool suspendLoad) =>
        LoadFromPackage(strSceneName, enMode, suspendLoad) ?? LoadBuiltIn(strSceneName, enMode, suspendLoad);

    /// <summary>
    /// Null sends the caller on to the built-in scenes. It stands for a scene the package lacks, a
    /// load that gave no handle, or an exception, which is logged here.
    /// </summary>
    static CsSceneLoadOperation? LoadFromPackage(string strSceneName, EnLoadSceneMode enMode, bool suspendLoad)
    {
        try
        {
            if (!Has(strSceneName))
                return null;
            // Reclaims before the new scene brings in assets of its own; OnSceneLoadSettled does
            // so again after the load.
            if (enMode == EnLoadSceneMode.Single)
                ReclaimUnusedAssets("Single 切场景 " + strSceneName);
            if (Package!.LoadScene(strSceneName, enMode == EnLoadSceneMode.Additive, suspendLoad) is not { } handle)
                return null;
            // Registered while the load may still be running, so that the scene can be unloaded or
            // released before it settles. ScenePkgHits likewise counts loads begun, not completed.
            RegisterSceneHandle(strSceneName, handle);
            ScenePkgHits++;
            LastSource = CsResSource.Package;
            s_Log.D(() => $"加载场景（Package）：{strSceneName} mode={enMode} suspend={suspendLoad}");
            return new(strSceneName, enMode, handle, enSource: CsResSource.Package);
        }
        catch (Exception e)
        {
            s_Log.E($"Package 加载场景异常，回退 SceneManager：{strSceneName}\n{e}");
            return null;
        }
    }

    static CsSceneLoadOperation LoadBuiltIn(string strSceneName, EnLoadSceneMode enMode, bool suspendLoad)
    {
        // A built-in scene in Single mode takes the place of the package scenes, whose handles
        // would otherwise stay registered and unreleased.
        if (enMode == EnLoadSceneMode.Single)
            ReleaseRuntimeScenes();
        // Stays null for a scene that isn't built in, and the operation is then returned without a
        // loading.
        SceneLoading? loading = null;
        if (IsBuiltIn(strSceneName))
            loading = enMode == EnLoadSceneMode.Single ? Scenes.Load(strSceneName, suspendLoad) : Scenes.Add(strSceneName, suspendLoad);
        else s_Log.E("场景加载失败（不在 Build Settings 里？）：" + strSceneName);
        SceneFallbacks++;
        LastSource = CsResSource.SceneManager;
        s_Log.D(() => $"加载场景（SceneManager）：{strSceneName} mode={enMode}");
        return new(strSceneName, enMode, asyncOp: loading, enSource: CsResSource.SceneManager);
    }

    static bool IsBuiltIn(string strSceneName) => Assets.Has<Template>("Scenes/" + strSceneName);

    /// <summary>Loads a scene that appears in the next frame. Returns false if it can't.</summary>
    public static bool LoadScene(string? strSceneName, EnLoadSceneMode enMode = EnLoadSceneMode.Single)
    {
        if (string.IsNullOrEmpty(strSceneName))
        {
            s_Log.E("LoadScene 场景名为空");
            return false;
        }
        if (PassesEmptyScene(strSceneName, enMode))
        {
            // True means here that the flush has begun, not that the scene has appeared.
            CsEmptySceneFlush.Begin(strSceneName, suspendLoad: false);
            return true;
        }
        // Reading the scene first shows whether it can appear.
        if (Assets.Has<Template>("Scenes/" + strSceneName) && Assets.Find<Template>("Scenes/" + strSceneName) != null)
            return LoadSceneAsyncCore(strSceneName, enMode, suspendLoad: false).Source != CsResSource.None;
        s_Log.E($"场景加载失败：{strSceneName} 既不在 Package 清单里，也不在 Build Settings 里");
        return false;
    }

    public static CsSceneUnloadOperation UnloadSceneAsync(string? strSceneName)
    {
        if (string.IsNullOrEmpty(strSceneName))
        {
            s_Log.E("UnloadSceneAsync 场景名为空");
            return new();
        }
        // The newest handle goes first: after two additive loads of one scene, the first call
        // unloads the second of them. A handle that is no longer valid is taken off the list all
        // the same, and the built-in scenes are tried instead.
        if (TakeLastSceneHandle(strSceneName) is { IsValid: true } handle)
        {
            LastSource = CsResSource.Package;
            s_Log.D("卸载场景（Package）：" + strSceneName);
            return new(handle.Unload());
        }
        LastSource = CsResSource.SceneManager;
        var unloaded = Scenes.Unload(strSceneName);
        if (!unloaded)
            s_Log.W("卸载场景失败（场景未加载？）：" + strSceneName);
        return new(unloaded: unloaded);
    }

    static void RegisterSceneHandle(string strSceneName, SceneHandle handle)
    {
        if (!Here.SceneHandles.TryGetValue(strSceneName, out var handles))
            Here.SceneHandles[strSceneName] = handles = [];
        // Clears out ended handles before adding, so that the list doesn't grow with each visit to
        // the same scene.
        handles.RemoveAll(known => !known.IsValid);
        handles.Add(handle);
    }

    static SceneHandle? TakeLastSceneHandle(string strSceneName)
    {
        if (!Here.SceneHandles.TryGetValue(strSceneName, out var handles) || handles.Count == 0)
            return null;
        var handle = handles[^1];
        ForgetSceneHandle(strSceneName, handle);
        return handle;
    }

    /// <summary>
    /// Removes the list along with its last handle, so that names without handles don't count as
    /// groups in the reclaim log.
    /// </summary>
    static void ForgetSceneHandle(string strSceneName, SceneHandle handle)
    {
        if (Here.SceneHandles.TryGetValue(strSceneName, out var handles) && handles.Remove(handle) && handles.Count == 0)
            Here.SceneHandles.Remove(strSceneName);
    }

    static void PruneSceneHandles()
    {
        foreach (var (strSceneName, handles) in Here.SceneHandles)
            if (handles.RemoveAll(handle => !handle.IsValid) > 0 && handles.Count == 0)
                Here.SceneHandles.Remove(strSceneName);
    }

    /// <summary>Releases all scenes of the package before others take their place.</summary>
    public static PackageOperation? ReleaseRuntimeScenes()
    {
        // The list is fixed before anything is released, because the filter depends on validity
        // and the count is still needed after SceneHandles has been cleared.
        var handles = Here.SceneHandles.Values.SelectMany(list => list).Where(handle => handle.IsValid).ToList();
        handles.ForEach(handle => handle.Release());
        Here.SceneHandles.Clear();
        var operation = ReclaimUnusedAssets("退出场景 SceneHandle=" + handles.Count);
        // Optimized lets the runtime decide whether a collection is worthwhile, and without
        // blocking the scene change needn't wait for a full one.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        return operation;
    }

    internal static void OnSceneLoadSettled(CsSceneLoadOperation op)
    {
        // Built-in scenes have no handle, so there is nothing to release or reclaim for them here.
        if (op.Handle is not { } handle)
            return;
        if (op.SettledSuccess)
        {
            s_Log.D(() => $"场景加载完成：{op.SceneName}（{op.Source}）");
            // The reclaim before the load ran while the old scene was still in place; what that
            // scene used may have become unused since.
            if (op.Mode == EnLoadSceneMode.Single)
                ReclaimUnusedAssets("Single 场景加载完成 " + op.SceneName);
            return;
        }
        s_Log.E($"场景加载失败：{op.SceneName}（{op.Source}），释放句柄");
        // Forgotten before it is released, so that UnloadSceneAsync can't pick up a released
        // handle.
        ForgetSceneHandle(op.SceneName, handle);
        handle.Release();
    }
}
