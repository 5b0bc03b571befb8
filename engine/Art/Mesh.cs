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
}
