namespace Engine.Space;

/// <summary>
/// The agents for which a mesh is built. Agents of other sizes walk on the same mesh; their radius only matters between agents.
/// </summary>
public sealed record NavSettings
{
    public float Radius { get; init; } = .5f;
    public float Height { get; init; } = 2;
    /// <summary>The steepest walkable ground, in degrees.</summary>
    public float Slope { get; init; } = 45;
    public float Step { get; init; } = .4f;
    /// <summary>Distance between samples. Rounded down to a power of two, so that positions of corners are exact.</summary>
    public float Cell { get; init; } = .25f;
    /// <summary>Samples along the side of a tile, at most 127.</summary>
    public int TileCells { get; init; } = 100;

    internal float Grain => MathF.Pow(2, MathF.Floor(MathF.Log2(Cell) + 1e-4f));
    public float TileSize => Grain * TileCells;
}
