namespace Engine.Space;

/// <summary>Something from which a mesh is built. Sources never change, so a build in the background can read them.</summary>
public abstract record NavSource
{
    internal abstract (Vector3 Low, Vector3 High) Bounds { get; }
}

public sealed record GroundSource(Terrain Terrain) : NavSource
{
    internal override (Vector3 Low, Vector3 High) Bounds =>
        (new(Terrain.Origin.X, Terrain.Lowest, Terrain.Origin.Y), new(Terrain.End.X, Terrain.Highest, Terrain.End.Y));
}

/// <summary>An upright obstacle. Nobody can stand on it; if it is lower than a step, agents walk over it.</summary>
public sealed record CylinderSource(Vector3 Foot, float Radius, float Height) : NavSource
{
    internal override (Vector3 Low, Vector3 High) Bounds =>
        (Foot - new Vector3(Radius, 0, Radius), Foot + new Vector3(Radius, Height, Radius));
}

/// <summary>
/// An obstacle turned about the vertical axis. Nobody can stand on it; use a <see cref="MeshSource"/> for tilted or walkable boxes.
/// </summary>
public sealed record BoxSource(Vector3 Center, Vector3 Size, float Yaw = 0) : NavSource
{
    internal override (Vector3 Low, Vector3 High) Bounds => Upright.Bounds(Center, Size, Yaw);
}

/// <summary>Marks the ground inside a box: water, a road, or a room that is closed to some.</summary>
public sealed record AreaSource(Vector3 Center, Vector3 Size, int Area, float Yaw = 0) : NavSource
{
    internal override (Vector3 Low, Vector3 High) Bounds => Upright.Bounds(Center, Size, Yaw);
}

/// <summary>Triangles in world space, in either winding. Flat ones can be walked on, steep ones block. The inside is hollow.</summary>
public sealed record MeshSource(Vector3[] Vertices, int[] Indices) : NavSource
{
    internal override (Vector3 Low, Vector3 High) Bounds { get; } =
        (Vertices.Aggregate(Vector3.Min), Vertices.Aggregate(Vector3.Max));

    /// <summary>A box that can be walked on: a platform, a ramp, a bridge.</summary>
    public static MeshSource Box(Vector3 center, Vector3 size, Quaternion rotation)
    {
        var corners = new Vector3[8];
        for (int i = 0; i < 8; i++)
            corners[i] = center + Vector3.Transform(size * new Vector3((i & 1) - .5f, (i >> 1 & 1) - .5f, (i >> 2) - .5f), rotation);
        return new(corners, [0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1, 2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3]);
    }
}

static class Upright
{
    public static (Vector3, Vector3) Bounds(Vector3 center, Vector3 size, float yaw)
    {
        var (sin, cos) = MathF.SinCos(yaw * MathF.PI / 180);
        (sin, cos) = (MathF.Abs(sin), MathF.Abs(cos));
        var half = new Vector3(size.X * cos + size.Z * sin, size.Y, size.X * sin + size.Z * cos) / 2;
        return (center - half, center + half);
    }

    /// <summary>The point relative to the box: x along its width, y along its length.</summary>
    public static Vector2 Local(Vector3 center, float yaw, float x, float z)
    {
        var (sin, cos) = MathF.SinCos(yaw * MathF.PI / 180);
        x -= center.X; z -= center.Z;
        return new(x * cos - z * sin, x * sin + z * cos);
    }

    /// <summary>Distance to a rectangle around the origin, negative inside.</summary>
    public static float Distance(Vector2 p, Vector2 half)
    {
        var d = Vector2.Abs(p) - half;
        return Vector2.Max(d, Vector2.Zero).Length() + MathF.Min(MathF.Max(d.X, d.Y), 0);
    }
}
