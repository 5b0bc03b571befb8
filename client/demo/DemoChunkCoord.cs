/*
 * Identifies a chunk by value, so that coordinates can be compared and used as keys; equality and
 * hash both rest on X and Z alone.
 */
namespace Morvane.Demo;

/// <summary>The position of a chunk on the map, 0 to 7 in each direction.</summary>
public readonly struct DemoChunkCoord(int x, int z) : IEquatable<DemoChunkCoord>
{
    public readonly int X = x, Z = z;

    public bool Equals(DemoChunkCoord other) => X == other.X && Z == other.Z;
    public override bool Equals(object? obj) => obj is DemoChunkCoord other && Equals(other);
    /// <summary>
    /// Multiplies before the exclusive or: 1,2 gives 397 ^ 2 = 399.
    /// </summary>
    public override int GetHashCode() => X * 397 ^ Z;
    public override string ToString() => $"{X},{Z}";

    public static bool operator ==(DemoChunkCoord a, DemoChunkCoord b) => a.Equals(b);
    public static bool operator !=(DemoChunkCoord a, DemoChunkCoord b) => !a.Equals(b);
}
