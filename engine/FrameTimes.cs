using System.Diagnostics;

namespace Engine;

/// <summary>Where the time of the last frame went, for the debug overlay and the log.</summary>
public sealed class FrameTimes
{
    static readonly Phase[] s_phases = Enum.GetValues<Phase>();

    readonly long[] _now = new long[s_phases.Length], _last = new long[s_phases.Length];
    long _mark, _worst, _worstNow;
    int _phase;
    Component? _slowest, _slowestNow;

    public double Total { get; private set; }
    public double this[Phase phase] => Ms(_last[(int)phase]);

    /// <summary>The component whose hook took longest, with its milliseconds.</summary>
    public (string Name, double Ms) Slowest => (_slowest is null ? "" : _slowest.GetType().Name, Ms(_worst));

    static double Ms(long ticks) => ticks * 1000.0 / Stopwatch.Frequency;

    internal void Begin(Phase phase)
    {
        var now = Stopwatch.GetTimestamp();
        if (phase == Phase.Input) Array.Clear(_now);
        else _now[_phase] += now - _mark;
        (_mark, _phase) = (now, (int)phase);
    }

    internal void Note(Component component, long ticks)
    {
        if (ticks > _worstNow) (_slowestNow, _worstNow) = (component, ticks);
    }

    internal void End()
    {
        _now[_phase] += Stopwatch.GetTimestamp() - _mark;
        Array.Copy(_now, _last, _now.Length);
        Total = Ms(_now.Sum());
        (_slowest, _worst, _slowestNow, _worstNow) = (_slowestNow, _worstNow, null, 0);
    }

    /// <summary>The part of the frame that took longest, such as "Update 41 ms, of which CsSceneMainUI 38 ms".</summary>
    public string Cause()
    {
        var most = s_phases.MaxBy(p => _last[(int)p]);
        var (name, ms) = Slowest;
        return $"{most} {this[most]:0} ms"
            + (ms > this[most] / 3 && most is Phase.Update or Phase.AfterUpdate or Phase.Animation ? $", of which {name} {ms:0} ms" : "");
    }

    public override string ToString() =>
        $"{Total:0.0} ms: " + string.Join("  ", s_phases.Where(p => this[p] >= .05).Select(p => $"{p} {this[p]:0.0}"));
}
