/*
 * Holds the state and the public face of the streamed land: settings, materials and meshes,
 * counters, height queries and the ground for the navigation mesh. The scene sets assets, Created
 * fills the gaps, Started makes the parent node for chunks, and Bind supplies the player, without
 * whom Update loads nothing. Chunks are either in m_active, by coordinate, or in m_pool, waiting
 * for reuse. ResetField empties the first into the second to start over with another seed.
 */
using Engine.Art;
using Engine.Space;

namespace Morvane.Demo;

/// <summary>Keeps the land around the player loaded: samples missing chunks, nearest first, and releases those far behind.</summary>
public sealed partial class DemoWorld : Component
{
    /// <summary>
    /// A new radius changes the retire distance at once, but the wanted set only when the player
    /// next enters another chunk or m_hasCenter is cleared.
    /// </summary>
    int m_seed = 73191, m_loadRadius = 2;
    float m_preloadDistance = 16, m_retireDistance = 32;
    /// <summary>
    /// While m_hasCenter is false, the next Update with a player rebuilds the wanted set even if
    /// the player hasn't moved.
    /// </summary>
    bool m_showChunkBounds, m_hasCenter;

    readonly Dictionary<DemoChunkCoord, DemoChunk> m_active = [];
    /// <summary>
    /// m_desired holds the same coordinates as m_desiredSet, as a list that can be sorted by
    /// distance; the set answers lookups. Change both together.
    /// </summary>
    readonly List<DemoChunkCoord> m_desired = [], m_pending = [];
    readonly HashSet<DemoChunkCoord> m_desiredSet = [];
    readonly List<DemoChunk> m_pool = [], m_retireList = [];

    DemoChunkCoord m_center;
    /// <summary>
    /// At most one request runs at a time; while this is set, ScheduleNext starts no other.
    /// </summary>
    DemoFieldRequest? m_currentRequest;
    Node? m_player, m_chunkRoot;
    DemoNavStreamer? m_nav;
    DemoChunkFrames? m_frames;
    int m_generation, m_framesShown;

    public int Seed => m_seed;

    /// <summary>In chunks.</summary>
    public int LoadRadius { get => m_loadRadius; set => m_loadRadius = value; }

    // Set by the scene, or created here.
    public DemoMaterial TerrainMaterial { get; set; } = null!;
    public DemoMaterial VegetationMaterial { get; set; } = null!;
    public DemoMaterial VegetationCpuMaterial { get; set; } = null!;
    public DemoMaterial RockMaterial { get; set; } = null!;
    public DemoMaterial RockCpuMaterial { get; set; } = null!;
    public Mesh VegetationMesh { get; set; } = null!;
    public Mesh RockMesh { get; set; } = null!;
    public Mesh? PineMesh { get; set; }
    public DemoMaterial[] PineMaterials { get; set; } = [];

    /// <summary>
    /// These figures are computed on each read and, except for the queue, pool and sampling counts,
    /// cover active chunks only.
    /// </summary>
    public int ActiveChunkCount => m_active.Count;
    public int PendingChunkCount => m_pending.Count;
    public int PooledChunkCount => m_pool.Count;
    public int SamplingChunkCount => m_currentRequest != null ? 1 : 0;
    public bool UsesGpuScatter => m_active.Values.Any(chunk => chunk.UsesGpuScatter);
    public int GpuBufferCount => m_active.Values.Sum(chunk => chunk.BufferCount);
    public int GpuInstanceCount => m_active.Values.Sum(chunk => chunk.GpuInstanceCount);
    public int InstanceCapacity => m_active.Values.Sum(chunk => chunk.InstanceCapacity);
    public int VisualizationMode { get; private set; }
    public bool ShowChunkBounds { get => m_showChunkBounds; set => m_showChunkBounds = value; }

    /// <summary>
    /// Clearing m_hasCenter makes the next Update choose chunks around the new player. Without a
    /// navigation streamer, no extra chunks are wanted or kept for it.
    /// </summary>
    public void Bind(Node player, DemoNavStreamer? nav) => (m_player, m_nav, m_hasCenter) = (player, nav, false);

    protected override void Created() => EnsureAssets();

    /// <summary>
    /// Replaces only nulls, so assets assigned earlier stay. The wind strength of
    /// VegetationMaterial is the exception: it is set even on a material that was assigned.
    /// </summary>
    void EnsureAssets()
    {
        var stone = new Vector4(.34f, .35f, .32f, 1);
        TerrainMaterial ??= new(DemoTerrainShader.Name);
        VegetationMaterial ??= new("MorvaneDemo/Vegetation");
        VegetationCpuMaterial ??= Plant("MorvaneDemo/VegetationCPU", new(.28f, .48f, .16f, 1), .12f);
        RockMaterial ??= Plant("MorvaneDemo/Vegetation", stone, 0);
        RockCpuMaterial ??= Plant("MorvaneDemo/VegetationCPU", stone, 0);
        VegetationMaterial.Set("_WindStrength", .12f);
        VegetationMesh ??= DemoAssets.CreateTreeMesh();
        RockMesh ??= DemoAssets.CreateRockMesh();
    }

    static DemoMaterial Plant(string shader, Vector4 tint, float wind)
    {
        var material = new DemoMaterial(shader);
        material.Set("_Tint", tint);
        material.Set("_WindStrength", wind);
        return material;
    }

    protected override void Started() => m_chunkRoot = new("DemoChunkRoot", Node);

    /// <summary>The nearest sample of the loaded ground; elsewhere the land function is used.</summary>
    public float HeightAt(Vector3 at)
    {
        if (!m_active.TryGetValue(DemoField.WorldToChunk(at), out var chunk) || chunk.CollisionMesh is not { } mesh)
            return DemoField.SampleHeight(at.X, at.Z, m_seed);
        // Turns a distance from the chunk's origin into a grid index. The halo shifts it, since
        // the grid starts before the origin: 2.6 spacings give 3 + Halo. The clamp keeps the index
        // inside the grid.
        static int Sample(float offset) =>
            Math.Clamp(
                (int)MathF.Round(offset / DemoField.SampleSpacing, MidpointRounding.ToEven) + DemoField.Halo,
                0,
                DemoField.DataSegments
            );
        // Vertices are stored row by row along Z, so Z is multiplied by the row length and X is
        // added.
        return mesh.Vertices[Sample(at.Z - chunk.Origin.Z) * DemoField.DataSide + Sample(at.X - chunk.Origin.X)].Y;
    }

    /// <summary>0 shows the land as it is; the others show ground cover, slope and chunk borders.</summary>
    public void SetVisualizationMode(int mode)
    {
        VisualizationMode = Math.Clamp(mode, 0, 3);
        foreach (var chunk in m_active.Values) chunk.SetVisualMode(VisualizationMode);
    }

    /// <summary>Collects the ground of the chunks around the given one. Returns false as soon as one is missing.</summary>
    public bool TryGetNavSources(DemoChunkCoord center, int radius, List<GroundSource> sources)
    {
        // On false the list may hold the chunks found so far, so callers must use it only on true.
        // Radius 1 needs all nine chunks, including any beyond the map's edge.
        sources.Clear();
        for (var z = center.Z - radius; z <= center.Z + radius; z++)
            for (var x = center.X - radius; x <= center.X + radius; x++)
                if (m_active.TryGetValue(new(x, z), out var chunk) && chunk.CreateNavSource() is { } source) sources.Add(source);
                else return false;
        return true;
    }

    /// <summary>Switches to another land.</summary>
    public void ResetField(int seed)
    {
        // The same seed is skipped only once a center is known; before that, the reset still runs.
        if (seed == m_seed && m_hasCenter) return;
        m_currentRequest?.Dispose();
        m_currentRequest = null;
        m_pending.Clear();
        m_desired.Clear();
        m_desiredSet.Clear();
        // Pool doesn't touch m_active, so it can be called in this loop; the dictionary is cleared
        // afterwards.
        foreach (var chunk in m_active.Values) Pool(chunk);
        m_active.Clear();
        (m_seed, m_hasCenter) = (seed, false);
        m_generation++;
    }

    protected override void Destroyed()
    {
        m_currentRequest?.Dispose();
        m_currentRequest = null;
        // Pooled chunks are no longer in m_active, so both collections have to be disposed.
        foreach (var chunk in m_active.Values.Concat(m_pool)) chunk.Dispose();
        m_active.Clear();
        m_pool.Clear();
        // Comes after the request and the chunks are disposed, because those may still hold
        // sampled data until then.
        DemoFieldRequest.ReleasePools();
        if (m_chunkRoot != null) m_chunkRoot.Destroy();
    }
}
