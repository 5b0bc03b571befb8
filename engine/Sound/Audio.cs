namespace Engine;

/// <summary>How loud the player wants what, 0 to 1, and who plays it.</summary>
public static class Audio
{
    static SoundWorld World => App.Single<SoundWorld>();

    public static float Music { get => World.Kinds[(int)SoundKind.Music]; set => World.Kinds[(int)SoundKind.Music] = value; }
    public static float Effects { get => World.Kinds[(int)SoundKind.Effects]; set => World.Kinds[(int)SoundKind.Effects] = value; }

    /// <summary>Of all together.</summary>
    public static float Volume { get => World.Volume; set => World.Volume = value; }

    /// <summary>The window puts the speakers here. It is disposed with the app.</summary>
    public static ISoundOutput? Output { get => World.Output; set => World.Output = value; }
}
