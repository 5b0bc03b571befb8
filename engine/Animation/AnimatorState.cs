namespace Engine;

/// <summary>One state of an animator.</summary>
public sealed class AnimatorState
{
    internal readonly List<(string Parameter, int? Value)> When = [];

    public string Name { get; internal init; } = "";
    public string Tag { get; internal set; } = "";

    /// <summary>What <see cref="Animator.Entered"/> reports; null if the state reports nothing. 0 is idle, others are attacks.</summary>
    public int? Key { get; internal set; }

    /// <summary>Plays to its end and can only be cut short by a state that is marked "now".</summary>
    internal bool Once, Now;

    /// <summary>Plays once between two others. The one before comes back after it; anything else that is wanted cuts it short.</summary>
    internal bool Between;

    /// <summary>Clips between which a parameter from 0 to 1 fades; mostly there is one. "Skill02|Skill01" takes the first that the model has.</summary>
    internal string[] Clips = [];
    internal string Mix = "";

    /// <summary>A bool that is taken back when the state ends.</summary>
    internal string Clears = "";

    /// <summary>Seconds in which the movement before goes over into this one.</summary>
    internal float Fade = .15f;

    internal bool Wants(string parameter, int value) => When.Contains((parameter, value));
}
