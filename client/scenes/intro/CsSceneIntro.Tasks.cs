namespace Mrvn;

// Every long-running task uses a token from this list, so that all of them end with the scene.
public partial class CsSceneIntro
{
    readonly List<CancellationTokenSource> m_listTaskTokens = [];
    CancellationTokenSource? m_csLoadingToken;
    CancellationTokenSource? m_csFadeToken;

    internal void StartTrackedTask(Func<CancellationToken, Task> starter)
    {
        var token = NewTaskToken();
        StartTrackedTask(token, starter(token.Token));
    }

    void StartTrackedTask(CancellationTokenSource token, Task task) => UntrackWhenDoneAsync(token, task).Forget();

    async Task UntrackWhenDoneAsync(CancellationTokenSource token, Task task)
    {
        try { await task; }
        catch (OperationCanceledException) { }
        finally { RemoveTaskToken(token); }
    }

    CancellationTokenSource NewTaskToken()
    {
        var token = new CancellationTokenSource();
        m_listTaskTokens.Add(token);
        return token;
    }

    void RemoveTaskToken(CancellationTokenSource token) => m_listTaskTokens.Remove(token);

    /// <summary>Cancels the task in this slot and returns a token for the next one.</summary>
    CancellationTokenSource RestartToken(ref CancellationTokenSource? slot)
    {
        if (slot != null)
        {
            RemoveTaskToken(slot);
            slot.Cancel();
        }
        return slot = NewTaskToken();
    }

    void CancelTasks()
    {
        for (var i = m_listTaskTokens.Count; --i >= 0;)
            m_listTaskTokens[i].Cancel();
        m_listTaskTokens.Clear();
        m_csFadeToken = m_csLoadingToken = null;
    }

    /// <summary>Fades the screen in from black.</summary>
    internal void StartFadeIn()
    {
        var token = RestartToken(ref m_csFadeToken);
        StartTrackedTask(token, FadeInAsync(token.Token));
    }

    /// <summary>
    /// Fades the screen to black, then runs the action. Another fade that starts in the meantime replaces this one, including its action.
    /// </summary>
    internal void StartFadeOut(Action action)
    {
        var token = RestartToken(ref m_csFadeToken);
        StartTrackedTask(token, FadeOutAsync(action, token.Token));
    }

    async Task FadeInAsync(CancellationToken token)
    {
        var fade = ShowFade(flAlpha: 1);
        for (; fade.Alpha > 0; fade.Alpha -= Time.Delta)
            await CsTimer.NextFrameAsync(token);
    }

    async Task FadeOutAsync(Action action, CancellationToken token)
    {
        var bDark = m_trFade!.Active && m_trFade.Get<CanvasGroup>().Alpha >= 1;
        var fade = ShowFade(flAlpha: 0);
        if (bDark)
            fade.Alpha = 1; // don't show the screen again after another fade
        for (; fade.Alpha < 1; fade.Alpha += Time.Delta)
            await CsTimer.NextFrameAsync(token);
        action();
    }

    // Input is accepted as soon as a screen fades in, and blocked as soon as it fades out.
    CanvasGroup ShowFade(float flAlpha)
    {
        m_trFade!.Active = true;
        var fade = m_trFade.Get<CanvasGroup>();
        (fade.Alpha, fade.TakesInput) = (flAlpha, flAlpha < 1);
        return fade;
    }
}
