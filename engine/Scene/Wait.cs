namespace Engine;

/// <summary>
/// What a routine waits for: <c>yield return Wait.Seconds(.5f)</c>. Every wait resumes in a later step, even one of 0 seconds or for
/// something that is already done; only <see cref="EndOfFrame"/> resumes in the same step.
/// </summary>
public readonly struct Wait
{
    internal enum Kind { Frame, EndOfFrame, Seconds, RealSeconds, Until, Ending, Task, Steps }

    internal readonly Kind Type;
    internal readonly double Amount;
    internal readonly object? What;

    Wait(Kind kind, double amount = 0, object? what = null) => (Type, Amount, What) = (kind, amount, what);

    /// <summary>The next frame.</summary>
    public static Wait Frame => default;

    /// <summary>After layout and drawing, before destroyed nodes are removed.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Game time.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    /// <summary>The condition is checked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0, condition);

    /// <summary>A load or another routine.</summary>
    public static Wait For(IEnding thing) => new(Kind.Ending, 0, thing);

    public static Wait For(Task task) => new(Kind.Task, 0, task);

    /// <summary>Runs nested steps, which belong to this routine and end with it.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, 0, steps);
}
