namespace Engine.Space;

/// <summary>
/// Ground as a grid of heights, row by row from low z to high z. Each square is split along its flatter diagonal, like the ground that is
/// drawn.
/// </summary>
public sealed class Terrain
{
    public readonly float[] Heights;
    public readonly int Columns, Rows;
    public readonly float Cell;
    public readonly Vector2 Origin;
    public readonly float Lowest, Highest;
    readonly float[] _steepness;

    public Terrain(float[] heights, int columns, float cell, Vector2 origin)
    {
        (Heights, Columns, Rows, Cell, Origin) = (heights, columns, heights.Length / columns, cell, origin);
        Lowest = heights.Min();
        Highest = heights.Max();
        _steepness = new float[heights.Length];
        for (int z = 0; z < Rows; z++) for (int x = 0; x < Columns; x++) _steepness[z * Columns + x] = SteepnessOf(x, z);
    }

    public Vector2 End => Origin + new Vector2(Columns - 1, Rows - 1) * Cell;

    public bool Contains(float x, float z) => x >= Origin.X && z >= Origin.Y && x <= End.X && z <= End.Y;

    public float HeightAt(float x, float z)
    {
        var (i, u, v) = Square(x, z);
        return HeightIn(Heights, Columns, i, u, v);
    }

    /// <summary>The height in a square of a grid, given by its low corner; u and v are the parts of its sides, 0 to 1.</summary>
    internal static float HeightIn(float[] heights, int columns, int i, float u, float v)
    {
        float a = heights[i], b = heights[i + 1], c = heights[i + columns], d = heights[i + columns + 1];
        if (FoldsUp(heights, columns, i)) return u > v ? a + (b - a) * u + (d - b) * v : a + (d - c) * u + (c - a) * v;
        return u + v <= 1 ? a + (b - a) * u + (c - a) * v : d + (c - d) * (1 - u) + (b - d) * (1 - v);
    }

    /// <summary>Tangent of the slope, blended between the corners so that the edge of a cliff is a line and not jagged.</summary>
    public float SteepnessAt(float x, float z)
    {
        var (i, u, v) = Square(x, z);
        float low = _steepness[i] + (_steepness[i + 1] - _steepness[i]) * u;
        float high = _steepness[i + Columns] + (_steepness[i + Columns + 1] - _steepness[i + Columns]) * u;
        return low + (high - low) * v;
    }

    /// <summary>True if the fold of a square runs from its low corner to the opposite one.</summary>
    internal static bool FoldsUp(float[] heights, int columns, int i) =>
        MathF.Abs(heights[i] - heights[i + columns + 1]) < MathF.Abs(heights[i + 1] - heights[i + columns]);

    (int Corner, float U, float V) Square(float x, float z)
    {
        float u = Math.Clamp((x - Origin.X) / Cell, 0, Columns - 1), v = Math.Clamp((z - Origin.Y) / Cell, 0, Rows - 1);
        int column = Math.Min((int)u, Columns - 2), row = Math.Min((int)v, Rows - 2);
        return (row * Columns + column, u - column, v - row);
    }

    float SteepnessOf(int x, int z)
    {
        int i = z * Columns + x;
        float Rise(bool inside, int step) => inside ? MathF.Abs(Heights[i + step] - Heights[i]) : 0;
        float alongX = MathF.Max(Rise(x > 0, -1), Rise(x < Columns - 1, 1));
        float alongZ = MathF.Max(Rise(z > 0, -Columns), Rise(z < Rows - 1, Columns));
        return MathF.Sqrt(alongX * alongX + alongZ * alongZ) / Cell;
    }
}
