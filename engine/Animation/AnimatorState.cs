namespace Engine;

/// <summary>One state of an animator.</summary>
public sealed class AnimatorState
{
    internal readonly List<(string Parameter, int? Value)> When = [];

    public string Name { get; internal init; } = "";
    public string Tag { get; internal set; } = "";

    /// <summary>What <see cref="Animator.Entered"/> reports; null if the state reports nothing. 0 is idle, others are attacks.</summary>
    public int? Key { get; internal set; }

    /// <summary>Once: plays to its end and can only be interrupted by a state that is marked "now".</summary>
    internal bool Once, Now;

    /// <summary>Plays once, after which the previous state returns. Any other state that is requested interrupts it.</summary>
    internal bool Between;

    /// <summary>
    /// Usually one clip; with several, a parameter from 0 to 1 fades between them. "Skill02|Skill01" means the first one that the model
    /// has.
    /// </summary>
    internal string[] Clips = [];
    internal string Mix = "";

    /// <summary>A bool that is reset when the state ends.</summary>
    internal string Clears = "";

    /// <summary>Seconds for blending from the previous movement into this one.</summary>
    internal float Fade = .15f;

    internal bool Wants(string parameter, int value) => When.Contains((parameter, value));
}
