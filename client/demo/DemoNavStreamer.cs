using Engine.Space;

namespace Morvane.Demo;

/// <summary>
/// Keeps walkable ground below the player: 3 x 3 chunks, rebuilt in the background when another chunk becomes the centre.
/// </summary>
public sealed class DemoNavStreamer : Component
{
    // Agent size and resolution of the mesh. The scene may set other values before it starts.
    public float m_agentRadius = .45f, m_agentHeight = 1.8f, m_agentSlope = 48, m_agentClimb = .9f, m_voxelSize = .16f;
    public int m_tileSize = 32;

    readonly List<GroundSource> m_sources = new(9);
    DemoWorld? m_world;
    Node? m_player;
    NavMesh? m_data;
    DemoChunkCoord m_center, m_buildingCoord;
    Task<NavMesh>? m_operation;
    int m_generation;
    bool m_hasCenter, m_disposed;

    /// <summary>Another mesh is now in use.</summary>
    public event Action? NavigationUpdated;

    public DemoChunkCoord PendingCoord { get; private set; }
    public int PendingGeneration { get; private set; }
    public DemoBounds PendingBounds { get; private set; }

    public bool IsReady => m_data != null && ReferenceEquals(Navigation.Mesh, m_data);
    public bool IsBuilding => m_operation != null;
    public int SourceCount => m_sources.Count;
    public DemoChunkCoord Coord => m_center;
    public float AgentRadius => m_agentRadius;
    public float AgentHeight => m_agentHeight;

    public void Bind(DemoWorld world, Node player) => (m_world, m_player) = (world, player);

    /// <summary>The nearest centre whose 3 x 3 block lies entirely on the map.</summary>
    internal static DemoChunkCoord Inside(DemoChunkCoord coord) =>
        new(Math.Clamp(coord.X, 1, DemoField.MapChunks - 2), Math.Clamp(coord.Z, 1, DemoField.MapChunks - 2));

    /// <summary>Whether a chunk is needed for the current block or for the one being built.</summary>
    public bool ContainsChunk(DemoChunkCoord coord) =>
        m_hasCenter && (IsAround(m_center, coord) || m_operation != null && IsAround(PendingCoord, coord));

    static bool IsAround(DemoChunkCoord center, DemoChunkCoord coord) =>
        Math.Abs(coord.X - center.X) <= 1 && Math.Abs(coord.Z - center.Z) <= 1;

    public bool SamplePlayerPosition(Vector3 position, out Vector3 result) =>
        Navigation.Nearest(position, 4, out result) && result.Y > -100;

    protected override void AfterUpdate()
    {
        if (m_disposed || m_world == null || m_player == null) return;
        m_center = Inside(DemoField.WorldToChunk(m_player.Position));
        m_hasCenter = true;
        if (m_operation is { } operation)
        {
            if (operation.IsCompleted) CompleteAsync();
        }
        else if (m_data == null || m_center != m_buildingCoord) TryBuild();
    }

    void TryBuild()
    {
        if (!m_world!.TryGetNavSources(m_center, 1, m_sources)) return;
        m_buildingCoord = m_center;
        m_generation++;
        var (sources, settings, bounds) = (m_sources.ToArray(), CreateSettings(), CreateBounds(m_center));
        if (m_data == null)
        {
            Use(Build(sources, settings, bounds));
            return;
        }
        (PendingCoord, PendingGeneration, PendingBounds) = (m_center, m_generation, bounds);
        m_operation = Task.Run(() => Build(sources, settings, bounds));
    }

    void CompleteAsync()
    {
        var operation = m_operation!;
        m_operation = null;
        if (operation.IsFaulted) Log.Failure(operation.Exception!.GetBaseException(), this);
        // A result that comes too late is dropped; the next frame starts over from the player's current position.
        else if (PendingGeneration == m_generation && PendingCoord == m_center) Use(operation.Result);
    }

    void Use(NavMesh mesh)
    {
        Navigation.Mesh = m_data = mesh;
        NavigationUpdated?.Invoke();
    }

    internal NavSettings CreateSettings() => new()
    {
        Radius = m_agentRadius,
        Height = m_agentHeight,
        Slope = m_agentSlope,
        Step = m_agentClimb,
        Cell = m_voxelSize,
        TileCells = m_tileSize,
    };

    internal static DemoBounds CreateBounds(DemoChunkCoord center) => new(DemoField.ChunkBounds(center).Center, new(96, 40, 96));

    // The chunks are merged into one ground, so there is no seam to stumble over.
    static NavMesh Build(GroundSource[] sources, NavSettings settings, DemoBounds bounds)
    {
        const int part = DemoField.CoreSegments, side = 3 * part + 1;
        var heights = new float[side * side];
        for (var i = 0; i < sources.Length; i++)
            for (var r = 0; r <= part; r++)
                sources[i].Terrain.Heights.AsSpan(r * (part + 1), part + 1).CopyTo(heights.AsSpan((i / 3 * part + r) * side + i % 3 * part));
        return NavMesh.Build(
            [new GroundSource(new(heights, side, DemoField.SampleSpacing, sources[0].Terrain.Origin))],
            settings,
            bounds.Center - bounds.Extents,
            bounds.Center + bounds.Extents
        );
    }

    protected override void Destroyed() => Clear();

    // A build still in progress finishes, but its mesh is ignored.
    void Clear()
    {
        if (IsReady) Navigation.Mesh = null;
        (m_operation, m_data, m_hasCenter, m_disposed) = (null, null, false, true);
    }
}
