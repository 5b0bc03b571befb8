/*
 * Draws one shared box mesh around each chunk it is given. The box is built once from twelve thin
 * bars, one for each edge of a cube; Show then only replaces the list of places where it stands
 * and hands that list to the patch.
 */
using Engine.Art;

namespace Morvane.Demo;

/// <summary>Shows the chunks' borders: a box of cyan lines around each.</summary>
sealed class DemoChunkFrames
{
    /// <summary>
    /// Half the thickness of a bar, which is thus .12 m wide.
    /// </summary>
    const float Size = DemoField.ChunkSize, Half = .06f;

    readonly Sowing m_boxes = new(Box(), DemoField.MapChunks * DemoField.MapChunks);
    readonly Patch m_patch;

    public DemoChunkFrames(Node parent) => m_patch = new Node("ChunkFrames", parent).Add<Patch>();

    public void Show(IEnumerable<DemoChunk> chunks)
    {
        // Without this, boxes from the previous call would remain.
        m_boxes.Clear();
        // As high as the bounds used for finding visible chunks.
        foreach (var chunk in chunks) m_boxes.Add(chunk.Bounds.Center, 0, 1, 1);
        m_patch.Plant(m_boxes);
    }

    static Mesh Box()
    {
        List<MeshVertex> vertices = [];
        List<ushort> indices = [];
        for (var axis = 0; axis < 3; axis++)
            for (var edge = 0; edge < 4; edge++)
            {
                // The bar runs along one axis, and the two bits of edge choose its side on the
                // other two. Axis 0 with edge 2 lies at y -32 and z 32.
                Vector3 middle = default, half = new(Half);
                middle[(axis + 1) % 3] = (edge & 1) * Size - Size / 2;
                middle[(axis + 2) % 3] = (edge >> 1) * Size - Size / 2;
                half[axis] = Size / 2;
                Bar(vertices, indices, middle, half);
            }
        return new([.. vertices], [.. indices]) { Low = new(-Size / 2), High = new(Size / 2) };
    }

    static void Bar(List<MeshVertex> vertices, List<ushort> indices, Vector3 middle, Vector3 half)
    {
        var first = vertices.Count;
        for (var i = 0; i < 8; i++)
        {
            // The bits of i become signs: 5 gives (1, -1, 1). The index list below depends on this
            // order.
            var corner = new Vector3((i & 1) * 2 - 1, (i >> 1 & 1) * 2 - 1, (i >> 2) * 2 - 1);
            vertices.Add(
                new()
                {
                    Position = middle + corner * half,
                    Normal = MeshVertex.PackNormal(Vector3.Normalize(corner)),
                    G = 128,
                    B = 128,
                    Shade = 255,
                    Glow = 255,
                }
            );
        }
        // Two triangles for each of the six faces, counted from the bar's first vertex.
        foreach (
            var i in (ReadOnlySpan<int>)
                [0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5]
        )
            indices.Add((ushort)(first + i));
    }
}
