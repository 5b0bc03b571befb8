namespace Engine;

public enum Wrap { None, Hold, Loop }

/// <summary>A clock for short films: scenes bind what should happen to its times.</summary>
public sealed class Timeline : Component
{
    readonly List<(float At, Action Action)> _marks = [];
    float _time;

    public float Duration { get; set; }
    public Wrap Wrap { get; set; }
    public bool IsPlaying { get; private set; }

    /// <summary>Starts by itself when it is shown.</summary>
    public bool PlayAtOnce { get; set; }

    /// <summary>Seconds since the start. Setting it jumps: marks in between are left out.</summary>
    public float Time { get => _time; set => _time = Math.Clamp(value, 0, Duration); }

    /// <summary>The end was reached or <see cref="Stop"/> was called.</summary>
    public Listeners Stopped { get; } = new();

    /// <summary>Calls an action each time this moment is passed.</summary>
    public void Mark(float at, Action action) => _marks.Add((at, action));

    public void Play()
    {
        if (!IsPlaying && _time >= Duration) _time = 0;
        IsPlaying = true;
    }

    public void Stop()
    {
        if (!IsPlaying) return;
        (IsPlaying, _time) = (false, 0);
        Stopped.Raise();
    }

    protected internal override void Shown()
    {
        if (PlayAtOnce) Play();
    }

    protected internal override void Update()
    {
        if (!IsPlaying) return;
        var from = _time;
        _time = Math.Min(from + App.Delta, Duration);
        foreach (var (at, action) in _marks.ToArray())
            if (at > from && at <= _time || at == 0 && from == 0) action();
        if (IsPlaying && _time >= Duration) Finish();
    }

    void Finish()
    {
        if (Wrap == Wrap.Loop && Duration > 0) _time = 0;
        else if (Wrap == Wrap.None) Stop();
    }
}
