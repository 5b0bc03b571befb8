namespace Mrvn;

// From the first request to the title page.
public partial class CsSceneIntro
{
    /// <summary>Begins again with a new controller.</summary>
    internal void ReloadScene() => StartTrackedTask(ReloadSceneAsync);

    Task ReloadSceneAsync(CancellationToken token) => CsTaskHelper.Await(CsRes.LoadSceneAsync("Init"), token: token);
}
