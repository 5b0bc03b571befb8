namespace Engine;

/// <summary>The graphics quality of the current app. It is set by the player's options and read by the drawing side.</summary>
public static class Quality
{
    internal sealed class Choice
    {
        public int Level = 1;
        public float ShadowDistance = 30;
        public int FrameRate = 60;
    }

    static Choice Now => App.Single<Choice>();

    /// <summary>0 for weak machines, 1 for the intended look, 2 for the calmest edges.</summary>
    public static int Level { get => Now.Level; set => Now.Level = Math.Clamp(value, 0, 2); }

    /// <summary>Metres around the hero in which things cast shadows.</summary>
    public static float ShadowDistance { get => Now.ShadowDistance; set => Now.ShadowDistance = Math.Max(0, value); }

    /// <summary>The frame rate that the player wants; the window draws at most as many frames as the screen shows.</summary>
    public static int FrameRate { get => Now.FrameRate; set => Now.FrameRate = Math.Clamp(value, 1, 200); }

    /// <summary>Pixels of the world for each pixel on the screen, on both axes. Pages are always sharp.</summary>
    internal static float Sharpness => Level switch { 0 => .5f, 2 => 2, _ => 1 };
}
