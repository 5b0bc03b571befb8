using Engine.Space;

namespace Morvane.Demo;

public enum DemoChunkState { Desired, Queued, Sampling, Uploading, Scatter, Ready, Retiring, Pooled }

/// <summary>
/// One square of the land. When no longer needed, it waits in the world's pool with everything it has created, until it is reused for
/// another square.
/// </summary>
public sealed partial class DemoChunk : Component
{
    static readonly Vector3 s_middle = new(32, 12, 32), s_extents = new(32);

    DemoWorld m_world = null!;
    DemoChunkCoord m_coord;
    DemoFieldRequest? m_request;
    DemoMesh? m_renderMesh, m_collisionMesh;
    DemoMaterial? m_terrainMaterial;
    DemoTexture? m_heightTexture, m_vegetationTexture, m_rockTexture, m_slopeTexture;
    DemoScatterRenderer? m_scatter;
    Vector3 m_origin;
    Terrain? m_ground;

    public DemoChunkState State { get; set; } = DemoChunkState.Pooled;

    public DemoChunkCoord Coord => m_coord;
    public Vector3 Origin => m_origin;
    public bool IsReady => State == DemoChunkState.Ready;
    public DemoBounds Bounds => new(m_origin + s_middle, s_extents);
    public bool UsesGpuScatter => m_scatter is { IsGpuAvailable: true };
    public int InstanceCapacity => m_scatter?.InstanceCapacity ?? 0;
    public int BufferCount => m_scatter?.BufferCount ?? 0;
    public int GpuInstanceCount => m_scatter?.GpuInstanceCount ?? 0;
    internal DemoMesh? CollisionMesh => m_collisionMesh;

    /// <summary>Takes over a sampled square. From here on, the request belongs to the chunk.</summary>
    public void Initialize(DemoChunkCoord coord, DemoFieldRequest request, DemoWorld world)
    {
        CancelPending();
        (m_world, m_request, m_coord, m_origin) = (world, request, coord, DemoField.ChunkOrigin(coord));
        Node.Name = $"Chunk_{coord.X}_{coord.Z}";
        Node.Position = default;
        State = DemoChunkState.Uploading;
        BuildMeshes();
        BuildTextures();
        BuildTerrain();
        if (m_scatter != null) m_scatter.Rebind(request, m_origin);
        else m_scatter = new(world, Surface, request, m_origin);
        State = DemoChunkState.Ready;
    }

    public void CancelPending()
    {
        m_request?.Dispose();
        m_request = null;
    }

    /// <summary>Returns to the pool.</summary>
    public void Release()
    {
        CancelPending();
        Surface.Shape(null);
        Surface.Plant();
        Ground.Terrain = m_ground = null;
        State = DemoChunkState.Pooled;
        Node.Active = false;
    }

    public void Dispose()
    {
        CancelPending();
        m_scatter?.Dispose();
        (m_scatter, m_renderMesh, m_collisionMesh, m_terrainMaterial, m_ground) = (null, null, null, null, null);
        (m_heightTexture, m_vegetationTexture, m_rockTexture, m_slopeTexture) = (null, null, null, null);
    }

    protected override void Destroyed() => Dispose();

    /// <summary>Updates the plants while the chunk is in view. Returns true if this gave the graphics card work.</summary>
    public bool Render(Camera? camera, ReadOnlySpan<Plane> frustumPlanes, bool allowDispatch)
    {
        if (!IsReady || camera == null || !Bounds.Touches(frustumPlanes)) return false;
        return m_scatter?.Render(camera, allowDispatch) ?? false;
    }

    /// <summary>The ground for building a navigation mesh, or null while there is none.</summary>
    public GroundSource? CreateNavSource() => IsReady && m_ground != null ? new(m_ground) : null;

    public void Retire()
    {
        if (IsReady) State = DemoChunkState.Retiring;
    }

    /// <summary>Switches to one of the world's visualisation modes.</summary>
    internal void SetVisualMode(int mode)
    {
        if (m_terrainMaterial == null) return;
        m_terrainMaterial.Set("_VisualMode", mode);
        Draw();
    }
}
