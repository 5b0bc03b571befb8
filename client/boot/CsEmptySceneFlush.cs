/*
 * Begin returns a placeholder operation at once, while a component on a lasting node loads the
 * empty scene, waits for the old scenes' release and then loads the target. The placeholder is
 * attached to the real load only at that point, and the node destroys itself at the end.
 */
namespace Mrvn.Boot;

/// <summary>Passes through an empty scene, so that the old scene's assets are released before the new ones are loaded.</summary>
public sealed class CsEmptySceneFlush : Component
{
    static CsLogScope s_Log => CsLog.WithTag("[EmptyFlush]");
    /// <summary>
    /// Keeps a release that never finishes from blocking the scene change: after this many frames
    /// the target is loaded anyway.
    /// </summary>
    const int MaxWaitFrames = 600;

    public static CsSceneLoadOperation Begin(string strTargetScene, bool suspendLoad)
    {
        var placeholder = CsSceneLoadOperation.CreateDeferred(strTargetScene);
        var flush = Node.Lasting("[CsEmptySceneFlush]").Add<CsEmptySceneFlush>();
        flush.Run(flush.Switch(placeholder, suspendLoad));
        return placeholder;
    }

    IEnumerator<Wait> Switch(CsSceneLoadOperation placeholder, bool suspendLoad)
    {
        var strTarget = placeholder.SceneName;
        s_Log.I($"开始：{strTarget} ← 先切 Empty");
        yield return Wait.For(CsRes.LoadSceneAsyncCore(CsRes.EmptyFlushSceneName, EnLoadSceneMode.Single, suspendLoad: false));
        yield return Wait.Frame;

        var release = CsRes.ReleaseRuntimeScenes();
        var nFrames = 0;
        // Without a release operation there is no wait. After a timeout the logged count is 601,
        // because the last, failing comparison also increments it.
        while (release is { IsDone: false } && nFrames++ < MaxWaitFrames)
            yield return Wait.Frame;
        s_Log.I($"释放完成：{strTarget}（包级卸载 isDone={release is { IsDone: true }}，等待 {nFrames} 帧）");

        var load = CsRes.LoadSceneAsyncCore(strTarget, EnLoadSceneMode.Single, suspendLoad);
        placeholder.Attach(load);
        yield return Wait.For(load);
        s_Log.I($"结束：{strTarget} success={load.IsSuccess} source={load.Source}");
        Node.Destroy();
    }
}
