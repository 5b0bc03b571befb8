namespace Engine;

/// <summary>
/// A placeholder for a film: the still picture on its node is shown for the film's length. It can be prepared, played, stopped and waited
/// for like a real player.
/// </summary>
public sealed class Video : Widget
{
    double _since;

    public bool Loops { get; set; }

    /// <summary>Seconds.</summary>
    public float Length { get; set; } = 4;
    public bool IsPrepared { get; private set; }
    public bool IsPlaying { get; private set; }

    /// <summary>Real seconds since it began.</summary>
    public float Time => IsPlaying ? (float)(App.Real - _since) : 0;

    public Listeners Ended { get; } = new();

    /// <summary>Ends in a later step, as it would with a real player.</summary>
    public void Prepare() => App.Post(() => IsPrepared = true);

    public void Play() => (IsPrepared, IsPlaying, _since) = (true, true, App.Real);

    public void Stop() => IsPlaying = false;

    protected internal override void Update()
    {
        if (!IsPlaying || Time < Length) return;
        if (Loops) _since += Length;
        else
        {
            IsPlaying = false;
            Ended.Raise();
        }
    }

    protected internal override void Hidden() => Stop();
}
