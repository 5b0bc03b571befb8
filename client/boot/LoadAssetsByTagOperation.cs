/*
 * Loads a group of assets as one operation. Reading IsDone runs Update, which starts all loads on
 * the first read and checks their handles until they have ended. The result is then the full list
 * or an error, never part of the list.
 */
namespace Mrvn;

/// <summary>
/// Loads every asset of the default package that has a given tag. It only advances while something waits for it, once a frame.
/// </summary>
public sealed class LoadAssetsByTagOperation<T> : IEnding where T : class
{
    enum ESteps { None, LoadAssets, CheckResult, Done }

    readonly string _tag;
    readonly List<AssetHandle> _handles = [];
    ESteps _steps = ESteps.LoadAssets;

    public LoadAssetsByTagOperation(string strTag) => _tag = strTag;

    public List<T> AssetObjects { get; private set; } = [];
    public float Progress { get; private set; }
    public OperationStatus Status { get; private set; } = OperationStatus.Processing;
    public string Error { get; private set; } = "";

    public bool IsDone
    {
        get
        {
            Update();
            return _steps == ESteps.Done;
        }
    }

    /// <summary>The assets stay loaded until this is called.</summary>
    public void ReleaseHandle()
    {
        _handles.ForEach(handle => handle.Release());
        _handles.Clear();
    }

    void Update()
    {
        if (_steps == ESteps.LoadAssets)
        {
            // Without a default package, or with no asset under the tag, there are no handles, and
            // the operation succeeds at once with an empty list.
            if (Package.Default is { } package)
                _handles.AddRange(package.WithTag(_tag).ToList().Select(asset => package.LoadAsync<T>(asset.Location)));
            _steps = ESteps.CheckResult;
        }
        if (_steps == ESteps.CheckResult)
            CheckResult();
    }

    void CheckResult()
    {
        // Progress counts the handles before the first pending one, not all finished ones: if the
        // second of 4 is still loading, it is 1 / 4 = 0.25, even when the third is done.
        if (_handles.FindIndex(handle => !handle.IsDone) is >= 0 and var nPending)
        {
            Progress = (float)nPending / _handles.Count;
            return;
        }
        // Reached only when no handle is pending. The first failure in list order gives the error;
        // the other assets stay loaded until ReleaseHandle.
        if (_handles.Find(handle => handle.Status != OperationStatus.Succeed) is { } failed)
        {
            Log.Error(failed.LastError);
            SetFinish(false, failed.LastError);
            return;
        }
        AssetObjects = [.. _handles.Select(handle => (T)handle.Asset!)];
        SetFinish(true, "");
    }

    void SetFinish(bool succeed, string strError)
    {
        (Error, _steps, Progress) = (strError, ESteps.Done, 1);
        Status = succeed ? OperationStatus.Succeed : OperationStatus.Failed;
    }
}

public static class AssetOperationHandleExtension
{
    /// <summary>Finishes loading the asset now instead of waiting for it.</summary>
    public static AssetHandle WaitForAsyncOperationComplete(this AssetHandle handle)
    {
        handle.Finish();
        return handle;
    }
}
