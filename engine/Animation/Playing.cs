using Engine.Art;

namespace Engine;

/// <summary>A movement that an animator plays: one clip, or several in step with each other while a parameter fades between them.</summary>
sealed class Playing
{
    public AnimatorState? State;
    public Clip[] Clips = [];

    /// <summary>How often it has played through; 1 is once.</summary>
    public double Phase;

    /// <summary>The position between the clips; 0 is the first one.</summary>
    public float Mix;

    int Low => Math.Min((int)Mix, Clips.Length - 1);
    int High => Math.Min(Low + 1, Clips.Length - 1);

    /// <summary>The clip whose events are raised.</summary>
    public Clip Main => Clips[Mix - Low < .5f ? Low : High];

    public float Length => Maths.Lerp(Clips[Low].Length, Clips[High].Length, Mix - Low);
    public float Speed => Maths.Lerp(Clips[Low].Speed, Clips[High].Speed, Mix - Low);
    public bool Ended => !Main.Loop && Phase >= 1;

    public void Sample(Model model, Posture into, Posture scratch)
    {
        Sample(model, Clips[Low], into);
        if (Mix - Low < .01f || High == Low) return;
        Sample(model, Clips[High], scratch);
        into.Blend(scratch, Mix - Low);
    }

    void Sample(Model model, Clip clip, Posture into) =>
        model.Move(clip).Sample((float)((clip.Loop ? Phase - Math.Floor(Phase) : Math.Min(Phase, 1)) * clip.Length), into);
}
