namespace Engine;

/// <summary>Random numbers of the current app; the same seed gives the same numbers.</summary>
public static class Rand
{
    /// <summary>0 to 1.</summary>
    public static float Value => App.Current.Random.NextSingle();

    /// <summary>The upper bound is exclusive.</summary>
    public static int Range(int from, int below) => below <= from ? from : App.Current.Random.Next(from, below);

    public static float Range(float from, float to) => from + (to - from) * Value;

    /// <summary>A point inside the sphere of radius 1.</summary>
    public static Vector3 InSphere()
    {
        while (true)
            if (new Vector3(Range(-1f, 1f), Range(-1f, 1f), Range(-1f, 1f)) is var p && p.LengthSquared() <= 1) return p;
    }
}
