/*
 * Runs an action at most once, from the first Poll that finds it due, unless Cancel or the owner's
 * end comes first.
 */
namespace Engine;

/// <summary>A pending call, made by a component's <c>After</c>.</summary>
public sealed class DelayedCall
{
    readonly EngineObject _owner;
    readonly Action _action;
    readonly double _due;
    readonly int _since;

    internal DelayedCall(EngineObject owner, Action action, double due, int frame) =>
        (_owner, _action, _due, _since) = (owner, action, due, frame);

    public bool IsDone { get; private set; }

    public void Cancel() => IsDone = true;

    internal void Poll(App app)
    {
        if (IsDone |= _owner.Gone) return;
        // Even with no delay, a call made in frame 7 waits for frame 8.
        if (app.Frame <= _since || app.Now < _due) return;
        // Set before the action runs, so one that throws isn't repeated.
        IsDone = true;
        try { _action(); }
        catch (Exception e) { app.Fail(e, _owner); }
    }
}
