namespace Engine;

/// <summary>How much work each picture of the world is worth, for the current app. The player's options write it, the drawing side reads it.</summary>
public static class Quality
{
    internal sealed class Choice
    {
        public int Level = 1;
        public float ShadowDistance = 30;
        public int FrameRate = 60;
    }

    static Choice Now => App.Single<Choice>();

    /// <summary>0 for weak machines, 1 as it is meant, 2 with the calmest edges.</summary>
    public static int Level { get => Now.Level; set => Now.Level = Math.Clamp(value, 0, 2); }

    /// <summary>Metres around the hero in which things throw shadows.</summary>
    public static float ShadowDistance { get => Now.ShadowDistance; set => Now.ShadowDistance = Math.Max(0, value); }

    /// <summary>Pictures a second that the player wants; the window takes no more than 60.</summary>
    public static int FrameRate { get => Now.FrameRate; set => Now.FrameRate = Math.Clamp(value, 1, 60); }

    /// <summary>Pixels drawn for each pixel shown, on both axes.</summary>
    internal static float Sharpness => Level switch { 0 => .75f, 2 => 2, _ => 1 };
}
