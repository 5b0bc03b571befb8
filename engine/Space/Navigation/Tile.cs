namespace Engine.Space;

/// <summary>The ground of one tile cut into convex pieces. Corners are whole numbers, so both sides of a seam agree exactly.</summary>
sealed class Tile
{
    /// <summary>What lies behind an edge: another piece of the tile (0 and up), nothing, or perhaps a piece found when tiles are joined.</summary>
    public const int Wall = -1, Open = -2;
    /// <summary>Steps of a corner between two samples.</summary>
    public const int Grain = 256;

    public readonly List<int> First = [0], X = [], Z = [], Behind = [];
    public readonly List<int> Sheet = [], Area = [];
    public readonly List<Sheet> Sheets = [];
    public int Pieces => First.Count - 1;
}

/// <summary>The heights of ground that never lies above itself.</summary>
sealed class Sheet(int x, int z, int columns, int rows)
{
    public readonly int X = x, Z = z, Columns = columns, Rows = rows;
    public readonly float[] Heights = new float[columns * rows];

    /// <summary>Position in samples from the middle of the world.</summary>
    public float HeightAt(float x, float z)
    {
        x = Math.Clamp(x - X, 0, Columns - 1); z = Math.Clamp(z - Z, 0, Rows - 1);
        int column = Math.Min((int)x, Columns - 2), row = Math.Min((int)z, Rows - 2), i = row * Columns + column;
        x -= column; z -= row;
        float low = Heights[i] + (Heights[i + 1] - Heights[i]) * x,
            high = Heights[i + Columns] + (Heights[i + Columns + 1] - Heights[i + Columns]) * x;
        return low + (high - low) * z;
    }

    /// <summary>Samples without ground take the height of a neighbour.</summary>
    public void FillGaps()
    {
        for (int pass = 0; pass < 2; pass++)
        {
            for (int i = 0; i < Heights.Length; i++) Take(i, i % Columns > 0 ? i - 1 : i, i >= Columns ? i - Columns : i);
            for (int i = Heights.Length - 1; i >= 0; i--)
                Take(i, i % Columns < Columns - 1 ? i + 1 : i, i + Columns < Heights.Length ? i + Columns : i);
        }
    }

    void Take(int i, int beside, int before)
    {
        if (float.IsNaN(Heights[i])) Heights[i] = float.IsNaN(Heights[beside]) ? Heights[before] : Heights[beside];
    }
}
