namespace Engine;

/// <summary>The player's volume settings, 0 to 1, and the output for all sounds.</summary>
public static class Audio
{
    static SoundWorld World => App.Single<SoundWorld>();

    public static float Effects { get => World.Kinds[(int)SoundKind.Effects]; set => World.Kinds[(int)SoundKind.Effects] = value; }

    /// <summary>The volume of everything together.</summary>
    public static float Volume { get => World.Volume; set => World.Volume = value; }

    /// <summary>The window sets the speakers here. The output is disposed with the app.</summary>
    public static ISoundOutput? Output { get => World.Output; set => World.Output = value; }
}
