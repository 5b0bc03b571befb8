namespace Engine;

public enum Wrap { None, Hold, Loop }

/// <summary>Plays a short film.</summary>
public sealed class Timeline : Component
{
    readonly Dictionary<int, Node> _bound = [];
    float _time, _played = -1;

    public Film? Film { get; set; }

    /// <summary>Sets the node that plays a track of the film.</summary>
    public void Bind(int track, Node? node)
    {
        if (node != null) _bound[track] = node;
        else _bound.Remove(track);
    }

    public float Duration => Film?.Duration ?? 0;
    public Wrap Wrap { get; set; }
    public bool IsPlaying { get; private set; }

    /// <summary>Starts automatically when it is shown.</summary>
    public bool PlayAtOnce { get; set; }

    /// <summary>Seconds since the start. Setting it jumps, and skips what is in between.</summary>
    public float Time { get => _time; set => Jump(Math.Clamp(value, 0, Duration)); }

    void Jump(float to) => (_time, _played) = (to, to > 0 ? to : -1);

    /// <summary>Raised by <see cref="Stop"/>, and at the end unless the film is held there or repeated.</summary>
    public Listeners Stopped { get; } = new();

    public void Play()
    {
        if (!IsPlaying && _time >= Duration) Jump(0);
        IsPlaying = true;
        Roll(_time); // a camera that has just been switched on must already stand where its way begins
    }

    void Roll(float from)
    {
        foreach (var (track, node) in _bound)
            if (node != null && Film is { } film && track < film.TrackCount) film.Play(track, node, from, _time);
    }

    public void Stop()
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        Jump(0);
        Stopped.Raise();
    }

    protected internal override void Shown()
    {
        if (PlayAtOnce) Play();
    }

    protected internal override void Update()
    {
        if (!IsPlaying) return;
        _time = Math.Min(_time + App.Delta, Duration);
        Roll(_played);
        _played = _time;
        if (_time >= Duration) Finish();
    }

    void Finish()
    {
        if (Wrap == Wrap.Loop && Duration > 0) Jump(0);
        else if (Wrap == Wrap.None) Stop();
    }
}
