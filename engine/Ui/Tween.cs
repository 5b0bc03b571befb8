namespace Engine;

/// <summary>How a change progresses: In starts slowly, Out ends slowly.</summary>
public enum Ease { Linear, InQuad, OutQuad, OutBack }

/// <summary>
/// A change over game time: <c>Tween.Move(rect, to, .45f).With(Ease.InQuad).After(.5f).Then(Close)</c>. It goes on while
/// its owner is hidden and ends, without completing, when the owner is destroyed.
/// </summary>
public sealed class Tween : IEnding
{
    readonly EngineObject _owner;
    readonly Func<Action<float>> _begin;
    readonly float _seconds;
    readonly int _frame;
    Action<float>? _set;
    Action? _then;
    Ease _ease = Ease.OutQuad;
    float _delay;
    double _time;

    Tween(App app, EngineObject owner, float seconds, Func<Action<float>> begin)
    {
        (_owner, _seconds, _begin, _frame) = (owner, seconds, begin, app.Frame);
        app.Tweens.Add(this);
    }

    public bool IsDone { get; private set; }

    public static Tween Value(EngineObject owner, float from, float to, float seconds, Action<float> set) =>
        new(App.Current, owner, seconds, () => t => set(from + (to - from) * t));

    public static Tween Value(EngineObject owner, Vector2 from, Vector2 to, float seconds, Action<Vector2> set) =>
        new(App.Current, owner, seconds, () => t => set(from + (to - from) * t));

    // These start from where the rectangle is when the delay is over.
    public static Tween Move(Rect rect, Vector2 to, float seconds) =>
        new(rect.Node.App, rect, seconds, () => rect.Position is var from ? t => rect.Position = from + (to - from) * t : null!);

    public static Tween Scale(Rect rect, float to, float seconds) =>
        new(rect.Node.App, rect, seconds, () => rect.Scale is var from ? t => rect.Scale = from + (to - from) * t : null!);

    /// <summary>Sets the easing; by default, the change ends slowly.</summary>
    public Tween With(Ease ease) { _ease = ease; return this; }

    /// <summary>Waits before it starts.</summary>
    public Tween After(float seconds) { _delay = seconds; return this; }

    /// <summary>Called when it has reached its end, not when it is killed.</summary>
    public Tween Then(Action done) { _then += done; return this; }

    /// <summary>Stops where it is.</summary>
    public void Kill() => IsDone = true;

    /// <summary>Jumps to the end.</summary>
    public void Complete()
    {
        if (IsDone) return;
        IsDone = true;
        (_set ??= _begin())(1);
        _then?.Invoke();
    }

    internal void Poll(App app)
    {
        if (IsDone |= _owner.Gone) return;
        if (_frame == app.Frame) return;
        try
        {
            _time += app.Delta;
            if (_time < _delay) return;
            if (_time >= _delay + _seconds) Complete();
            else (_set ??= _begin())(Shape(_ease, (float)((_time - _delay) / _seconds)));
        }
        catch (Exception e)
        {
            IsDone = true;
            app.Fail(e, _owner);
        }
    }

    /// <summary>The fraction of the change that is done after this fraction of the time.</summary>
    public static float Shape(Ease ease, float t) => ease switch
    {
        Ease.InQuad => t * t,
        Ease.OutQuad => t * (2 - t),
        Ease.OutBack => 1 + 2.70158f * MathF.Pow(t - 1, 3) + 1.70158f * MathF.Pow(t - 1, 2),
        _ => t,
    };
}

public sealed partial class App
{
    internal readonly List<Tween> Tweens = [];

    void RunTweens()
    {
        for (int i = 0, count = Tweens.Count; i < count; i++) Tweens[i].Poll(this);
        Tweens.RemoveAll(static t => t.IsDone);
    }
}
