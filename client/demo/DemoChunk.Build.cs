/*
 * Turns a sampled request into what a chunk draws and what it collides with. Initialize runs
 * BuildMeshes, BuildTextures and BuildTerrain in this order, because the last one needs the render
 * mesh and the textures of the first two. Meshes, textures and the material are created on first
 * use and then kept in fields, so a chunk from the pool only refills them. The render mesh is flat
 * and gets its relief through the material's height texture, while the collision mesh holds real
 * heights.
 */
namespace Morvane.Demo;

public sealed partial class DemoChunk
{
    // Created once and refilled for each square.
    Vector3[]? m_renderVertices, m_collisionVertices, m_normals;
    Vector2[]? m_uvs;
    int[]? m_indices;

    /// <summary>Draws the chunk.</summary>
    Patch Surface => Node.Find<Patch>() is var known && known != null ? known : Node.Add<Patch>();

    /// <summary>
    /// Added on first use and then found again on the node; Release empties its Terrain but leaves
    /// the collider.
    /// </summary>
    GroundCollider Ground => Node.Find<GroundCollider>() is var known && known != null ? known : Node.Add<GroundCollider>();

    void EnsureCapacity()
    {
        // All five arrays are assigned together, so this one stands for the rest. Their sizes
        // depend on constants only and fit any square.
        if (m_indices != null) return;
        const int count = DemoField.DataCount, core = DemoField.CoreSegments;
        (m_renderVertices, m_collisionVertices, m_normals, m_uvs, m_indices) = (
            new Vector3[count],
            new Vector3[count],
            new Vector3[count],
            new Vector2[count],
            new int[core * core * 6]
        );
    }

    /// <summary>
    /// Needs a request with its heights filled in.
    /// </summary>
    void BuildMeshes()
    {
        EnsureCapacity();
        // The vertices cover all 37 x 37 samples, but triangles use only rows and columns 2 to 34,
        // the chunk's own square.
        const int side = DemoField.DataSide, halo = DemoField.Halo, last = halo + DemoField.CoreSegments;
        for (var i = 0; i < DemoField.DataCount; i++)
        {
            int c = i % side, r = i / side;
            // Sample 2,2 lies at the chunk's corner; sample 0 is at -4, -4, inside the halo.
            var flat = new Vector3(c - halo, 0, r - halo) * DemoField.SampleSpacing;
            m_renderVertices![i] = flat;
            // Unlike the render vertices, these are in world space.
            m_collisionVertices![i] = m_origin + flat with { Y = m_request!.Heights![i] };
            m_uvs![i] = new(c - halo, r - halo);
        }
        var next = 0;
        for (var r = halo; r < last; r++)
            for (var c = halo; c < last; c++)
            {
                // The four corners of one cell: a, its neighbour b in x, d in z, and e diagonally.
                // Both triangles keep the same winding, facing up.
                int a = r * side + c, b = a + 1, d = a + side, e = d + 1;
                foreach (var corner in (ReadOnlySpan<int>)[a, d, b, b, d, e]) m_indices![next++] = corner;
            }
        CalculateNormals(m_request!.Heights!, m_normals!);

        // The bounds are given explicitly, since flat vertices say nothing about the height of the
        // land.
        m_renderMesh ??= new($"TerrainRender_{m_coord.X}_{m_coord.Z}");
        (m_renderMesh.Vertices, m_renderMesh.Uvs, m_renderMesh.Indices, m_renderMesh.Bounds) = (
            m_renderVertices!,
            m_uvs!,
            m_indices!,
            Bounds
        );
        m_collisionMesh ??= new($"TerrainCollision_{m_coord.X}_{m_coord.Z}");
        (m_collisionMesh.Vertices, m_collisionMesh.Normals, m_collisionMesh.Uvs, m_collisionMesh.Indices) = (
            m_collisionVertices!,
            m_normals!,
            m_uvs!,
            m_indices!
        );
        // Starts from a real vertex, because starting from zero would stretch the box to the
        // world's origin. The halo vertices count too, so it is 72 m wide.
        Vector3 low = m_collisionVertices![0], high = low;
        foreach (var v in m_collisionVertices) (low, high) = (Vector3.Min(low, v), Vector3.Max(high, v));
        m_collisionMesh.Bounds = new((low + high) / 2, (high - low) / 2);
    }

    /// <summary>
    /// Takes the slope from the neighbours on both sides, or from one side at the outer edge, where
    /// the divisor shrinks from 4 m to 2 m. A rise of 1 m over 4 m in x gives (-.25, 1, 0) before
    /// normalising. Thanks to the halo, the chunk's own vertices have both neighbours.
    /// </summary>
    internal static void CalculateNormals(float[] heights, Vector3[] normals)
    {
        const int side = DemoField.DataSide;
        for (var i = 0; i < normals.Length; i++)
        {
            int c = i % side, r = i / side;
            int left = Math.Max(c - 1, 0), right = Math.Min(c + 1, side - 1), down = Math.Max(r - 1, 0), up = Math.Min(r + 1, side - 1);
            var dx = (heights[r * side + right] - heights[r * side + left]) / ((right - left) * DemoField.SampleSpacing);
            var dz = (heights[up * side + c] - heights[down * side + c]) / ((up - down) * DemoField.SampleSpacing);
            normals[i] = Vector3.Normalize(new(-dx, 1, -dz));
        }
    }

    // The textures are created from the request's arrays; moisture is only needed while sampling.
    void BuildTextures()
    {
        CreateTexture("Height", m_request!.Heights!);
        CreateTexture("Vegetation", m_request.Vegetation!);
        CreateTexture("Rock", m_request.Rock!);
        CreateTexture("Slope", m_request.Slope!);
    }

    void CreateTexture(string label, float[] values) => GetTexture(label).Upload(values);

    internal DemoTexture GetTexture(string label)
    {
        // A reference to the field itself, so that the assignment below stores a new texture in
        // the chunk. "Height" keeps this start value.
        ref var texture = ref m_heightTexture;
        switch (label)
        {
            case "Height": break;
            case "Vegetation": texture = ref m_vegetationTexture; break;
            case "Rock": texture = ref m_rockTexture; break;
            case "Slope": texture = ref m_slopeTexture; break;
            default: throw new ArgumentOutOfRangeException(nameof(label));
        }
        texture ??= new(DemoField.DataSide);
        // Renamed on each call, as a reused chunk has another coordinate.
        texture.Name = $"{label}_{m_coord.X}_{m_coord.Z}";
        return texture;
    }

    void BuildTerrain()
    {
        var material = m_terrainMaterial ??= m_world.TerrainMaterial.Copy();
        material.Set("_HeightTex", m_heightTexture!);
        material.Set("_VegetationTex", m_vegetationTexture!);
        material.Set("_RockTex", m_rockTexture!);
        material.Set("_SlopeTex", m_slopeTexture!);
        material.Set("_Texel", 1f / DemoField.DataSegments);
        material.Set("_Spacing", DemoField.SampleSpacing);
        material.Set("_OriginX", m_origin.X);
        material.Set("_OriginZ", m_origin.Z);
        material.Set("_DataSide", DemoField.DataSide);
        material.Set("_Halo", DemoField.Halo);
        // SetVisualMode passes over chunks without a material, so a new one has to pick up the
        // current mode here.
        material.Set("_VisualMode", m_world.VisualizationMode);
        Draw();
        m_ground = Solid();
        Ground.Terrain = m_ground;
    }

    void Draw()
    {
        Surface.Plain = m_world.VisualizationMode > 0;
        Surface.Shape(DemoTerrainShader.Place(m_renderMesh!, m_terrainMaterial!));
    }

    /// <summary>The chunk's own square of the collision mesh, for walking and ray casts.</summary>
    Engine.Space.Terrain Solid()
    {
        // 32 segments have 33 samples, so neighbouring chunks share the samples on their border.
        const int side = DemoField.CoreSegments + 1;
        var heights = new float[side * side];
        // Copies row by row to leave out the halo: row 0 starts at sample 2 * 37 + 2 = 76. The
        // height texture must be filled by now.
        for (var r = 0; r < side; r++)
            m_heightTexture!
                .Values.AsSpan((r + DemoField.Halo) * DemoField.DataSide + DemoField.Halo, side)
                .CopyTo(heights.AsSpan(r * side));
        return new(heights, side, DemoField.SampleSpacing, new(m_origin.X, m_origin.Z));
    }
}
