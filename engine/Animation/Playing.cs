using Engine.Art;

namespace Engine;

/// <summary>One movement that an animator plays: a clip, or several that a parameter fades between, in step with each other.</summary>
sealed class Playing
{
    public AnimatorState? State;
    public Clip[] Clips = [];

    /// <summary>How often it has played through.</summary>
    public double Phase;

    /// <summary>Where between the clips: 0 is the first.</summary>
    public float Mix;

    int Low => Math.Min((int)Mix, Clips.Length - 1);
    int High => Math.Min(Low + 1, Clips.Length - 1);

    /// <summary>The one that is heard: its events count.</summary>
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
