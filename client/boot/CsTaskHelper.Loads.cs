/*
 * Lets async code await asset and scene operations through PollUntilDone, which checks them once a
 * frame. The check also drives them, since PollDone and IsDone do their work when called.
 * Cancelling the token ends the wait, not the load.
 */
namespace Mrvn;

// Awaiting what the resource layer loads.
public static partial class CsTaskHelper
{
    public static async Task<object?> Await(CsResRequest request, CancellationToken token = default)
    {
        await PollUntilDone(request.PollDone, token);
        return request.AssetValue;
    }

    public static async Task<T?> Await<T>(CsResRequest<T> request, CancellationToken token = default) where T : class
    {
        await PollUntilDone(request.PollDone, token);
        // A load that failed also counts as done and gives null here, not an exception.
        return request.asset;
    }

    /// <summary>Reports the progress, 0 to 1, once a frame until the scene is loaded.</summary>
    public static Task Await(CsSceneLoadOperation operation, Action<float>? onProgress = null, CancellationToken token = default) =>
        PollUntilDone(
            () =>
    {
        if (operation.IsDone)
            return true;
        onProgress?.Invoke(operation.Progress);
        return false;
    }, token);

    public static Task Await(CsSceneUnloadOperation operation, CancellationToken token = default) =>
        PollUntilDone(() => operation.IsDone, token);
}
