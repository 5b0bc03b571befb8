using System.Runtime.InteropServices;

namespace Engine.Art;

/// <summary>32 bytes: position, normal, colour with contact shadow in alpha, surface, bones and their weights.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct MeshVertex
{
    public Vector3 Position;
    public uint Normal;
    public byte R, G, B, Shade;
    /// <summary>Slot in the low four bits, layer (how far a painted feature is lifted off its ground) in the high ones.</summary>
    public byte Slot, Gloss, Glow, Sway;
    public uint Bones, Weights;

    public static uint PackNormal(Vector3 n)
    {
        static uint P(float f) => (uint)(int)MathF.Round(Math.Clamp(f, -1, 1) * 511) & 1023;
        return P(n.X) | P(n.Y) << 10 | P(n.Z) << 20;
    }

    public static Vector3 UnpackNormal(uint packed)
    {
        static float U(uint bits) => ((int)(bits << 22) >> 22) / 511f;
        return new(U(packed), U(packed >> 10), U(packed >> 20));
    }
}

/// <summary>The shape of a model: one skinned mesh. Only drawing needs it, so it is built on first use.</summary>
public sealed record Mesh(MeshVertex[] Vertices, ushort[] Indices)
{
    public Vector3 Low { get; init; }
    public Vector3 High { get; init; }
    public long Bytes => Vertices.Length * (long)Marshal.SizeOf<MeshVertex>() + Indices.Length * sizeof(ushort);
    public float Radius => MathF.Max(Low.Length(), High.Length());

    /// <summary>The shape as the shaders place it in the world, with the matrices that a <see cref="Skeleton"/> writes.</summary>
    public Mesh Pose(ReadOnlySpan<Vector4> bones)
    {
        var (vertices, low, high) = ((MeshVertex[])Vertices.Clone(), new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref var vertex in vertices.AsSpan())
        {
            Vector4 at = new(vertex.Position, 1), x = default, y = default, z = default;
            for (var i = 0; i < 3; i++)
            {
                var (bone, weight) = ((int)(vertex.Bones >> 8 * i & 255) * 3, (vertex.Weights >> 8 * i & 255) / 255f);
                (x, y, z) = (x + bones[bone] * weight, y + bones[bone + 1] * weight, z + bones[bone + 2] * weight);
            }
            vertex.Position = new(Vector4.Dot(x, at), Vector4.Dot(y, at), Vector4.Dot(z, at));
            (low, high) = (Vector3.Min(low, vertex.Position), Vector3.Max(high, vertex.Position));
        }
        return new(vertices, Indices) { Low = low, High = high };
    }

    /// <summary>Whether the line from a start to the end of its way goes through the surface, from either side.</summary>
    public bool Crosses(Vector3 start, Vector3 way)
    {
        var (low, high) = (Vector3.Min(start, start + way), Vector3.Max(start, start + way));
        if (low.X > High.X || low.Y > High.Y || low.Z > High.Z || high.X < Low.X || high.Y < Low.Y || high.Z < Low.Z) return false;
        for (var i = 0; i < Indices.Length; i += 3)
        {
            var a = Vertices[Indices[i]].Position;
            Vector3 ab = Vertices[Indices[i + 1]].Position - a, ac = Vertices[Indices[i + 2]].Position - a;
            var across = Vector3.Cross(way, ac);
            var volume = Vector3.Dot(ab, across);
            if (MathF.Abs(volume) < 1e-9f) continue; // the line runs along the triangle
            var u = Vector3.Dot(start - a, across) / volume;
            var side = Vector3.Cross(start - a, ab);
            var v = Vector3.Dot(way, side) / volume;
            if (u >= 0 && v >= 0 && u + v <= 1 && Vector3.Dot(ac, side) / volume is >= 0 and <= 1) return true;
        }
        return false;
    }
}
