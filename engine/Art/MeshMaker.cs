/*
 * Make adds the solids one after another, sharing equal corners within a solid and giving each
 * vertex up to three bones. Alongside the vertices it fills two lists with the same indices:
 * spread positions and whether the vertex casts a contact shadow. When all solids are in,
 * ContactShadow marks the casting triangles in a grid, sends rays from each vertex through it and
 * writes the result into the Shade of the finished mesh.
 */
namespace Engine.Art;

/// <summary>Joins the solids of a model into one vertex list: normals, bone weights and contact shadows.</summary>
static class MeshMaker
{
    public static Mesh Make(Model model, List<(Solid Solid, int[] Bones, float Sway, int Layer)> pieces)
    {
        var (vertices, indices) = (new List<MeshVertex>(), new List<ushort>());
        // For the contact shadows, limbs are spread apart, and only large parts cast one.
        var (spread, casts) = (new List<Vector3>(), new List<bool>());
        foreach (var (solid, bones, sway, layer) in pieces)
        {
            Add(solid, bones, sway, layer);
            // Must directly follow Add, because AddBack takes the last corners in the index list
            // as those of this solid.
            if (solid.Soft || solid.Flat) AddBack(indices, solid.Corners.Count);
        }
        // Without this, the search for the lowest point in Grid.Around would throw on an empty
        // list.
        if (vertices.Count == 0) return new([], []);
        var mesh = new Mesh([.. vertices], [.. indices])
        {
            Low = vertices.Aggregate(new Vector3(9999), (a, v) => Vector3.Min(a, v.Position)),
            High = vertices.Aggregate(new Vector3(-9999), (a, v) => Vector3.Max(a, v.Position)),
        };
        ContactShadow.Paint(mesh, spread, casts);
        return mesh;

        void Add(Solid solid, int[] bones, float sway, int layer)
        {
            // The first bone alone decides how far the solid is moved apart for the shadows, so
            // there must be at least one.
            var (normals, worn, apart) = (solid.Normals(), solid.Edges(), model.Rig.ApartFor(bones[0]));
            // Rivets, noses and painted features are too small to shade what is around them.
            bool large = layer == 0 && (solid.Points.Aggregate(Vector3.Max) - solid.Points.Aggregate(Vector3.Min)).Length() > .08f;
            // Corners share a vertex only if point, packed normal and paint are all equal; a point
            // on a hard edge gets one vertex per normal.
            var known = new Dictionary<(int, uint, Paint), ushort>();
            for (int i = 0; i < solid.Corners.Count; i++)
            {
                var (point, paint) = solid.Corners[i];
                uint normal = MeshVertex.PackNormal(normals[i]);
                if (!known.TryGetValue((point, normal, paint), out var index))
                {
                    // Indices are 16 bits wide, so the count has to stop before they wrap around.
                    if (vertices.Count > 65000) throw new InvalidOperationException($"{model.Name} has more than 65000 vertices");
                    known[(point, normal, paint)] = index = (ushort)vertices.Count;
                    var p = solid.Points[point];
                    vertices.Add(
                        Vertex(p, normal, paint.Shade(1 + Math.Clamp(worn[point], -.10f, .16f)), layer, sway, Weights(model.Rig, bones, p))
                    );
                    // Both lists must grow with each new vertex, as ContactShadow reads them by
                    // vertex index.
                    spread.Add(p + apart);
                    casts.Add(large);
                }
                indices.Add(index);
            }
        }
    }

    /// <summary>Cloth and leaves are also visible from behind.</summary>
    static void AddBack(List<ushort> indices, int count)
    {
        // The end is fixed before anything is appended, so the loop reads only the front
        // triangles. Swapping two corners reverses the winding: 0, 1, 2 becomes 0, 2, 1.
        for (int i = indices.Count - count, end = indices.Count; i < end; i += 3)
            indices.AddRange([indices[i], indices[i + 2], indices[i + 1]]);
    }

    static MeshVertex Vertex(Vector3 p, uint normal, Paint paint, int layer, float sway, (uint Bones, uint Weights) hold)
    {
        // Shades may exceed 1 (a slot colour made lighter), so colours are stored at half strength.
        static byte Half(float f) => (byte)Math.Clamp(f * 127.5f + .5f, 0, 255);
        // A colour of 1 is stored as 128 and 2 as 255. The layer is capped at 15 to fit its four
        // bits, and sway grows with height until it is full at 2 metres.
        return new()
        {
            Position = p,
            Normal = normal,
            R = Half(paint.Rgb.X),
            G = Half(paint.Rgb.Y),
            B = Half(paint.Rgb.Z),
            Shade = 255,
            Slot = (byte)(paint.Slot | Math.Min(layer, 15) << 4),
            Gloss = paint.Gloss,
            Glow = paint.Glow,
            Sway = (byte)Math.Clamp(sway * 255 * (sway > 0 ? Maths.Clamp01(p.Y * .5f) : 1), 0, 255),
            Bones = hold.Bones,
            Weights = hold.Weights,
        };
    }

    /// <summary>
    /// Packs bone numbers and weights one byte each, nearest bone in the lowest byte, as Mesh.Pose
    /// reads them; bone numbers must stay below 256. Weights fall with the cube of the distance,
    /// and the small addition avoids a division by zero.
    /// </summary>
    static (uint, uint) Weights(Rig rig, int[] bones, Vector3 p)
    {
        if (bones.Length == 1) return ((uint)bones[0], 255);
        Span<float> w = stackalloc float[bones.Length];
        for (int i = 0; i < bones.Length; i++) { float d = rig.DistanceTo(bones[i], p) + .012f; w[i] = 1 / (d * d * d); }
        uint ids = 0, packed = 0, left = 255;
        float sum = 0;
        Span<int> best = [-1, -1, -1];
        // Picks the three heaviest in order; with only two bones, the last entry stays -1.
        for (int k = 0; k < 3; k++)
        {
            for (int i = 0; i < w.Length; i++) if (!best[..k].Contains(i) && (best[k] < 0 || w[i] > w[best[k]])) best[k] = i;
            if (best[k] >= 0) sum += w[best[k]];
        }
        // Runs backwards so that the nearest bone takes what rounding leaves and the total is
        // exactly 255. Distances of .1 and .2, addition included, give 227 and 28.
        for (int k = 2; k >= 0; k--)
        {
            if (best[k] < 0) continue;
            uint share = k == 0 ? left : (uint)(w[best[k]] / sum * 255);
            left -= share;
            ids |= (uint)bones[best[k]] << 8 * k;
            packed |= share << 8 * k;
        }
        return (ids, packed);
    }
}

/// <summary>Darkens creases and places that other parts cover. Rays run through a coarse grid of the model, which takes a few milliseconds.</summary>
static class ContactShadow
{
    const int Cells = 56, Rays = 14;
    /// <summary>
    /// Ray directions spread over a whole sphere, at even steps of height; Open picks those that
    /// face away from the surface.
    /// </summary>
    static readonly Vector3[] Directions = Enumerable.Range(0, Rays).Select(i =>
    {
        float y = 1 - 2 * (i + .5f) / Rays, a = i * 2.399963f, r = MathF.Sqrt(1 - y * y);
        return new Vector3(r * MathF.Cos(a), y, r * MathF.Sin(a));
    }).ToArray();

    public static void Paint(Mesh mesh, List<Vector3> points, List<bool> casts)
    {
        if (Grid.Around(points) is not { } grid) return;
        // Testing one corner is enough, since a triangle's corners come from the same solid. The
        // grid must be full before the first ray is sent.
        for (int i = 0; i < mesh.Indices.Length; i += 3)
            if (casts[mesh.Indices[i]]) grid.Fill(points[mesh.Indices[i]], points[mesh.Indices[i + 1]], points[mesh.Indices[i + 2]]);
        for (int i = 0; i < mesh.Vertices.Length; i++)
        {
            ref var vertex = ref mesh.Vertices[i];
            float open = grid.Open(points[i], MeshVertex.UnpackNormal(vertex.Normal));
            // A fully covered vertex still keeps a quarter of its light, 63 of 255; an open one is
            // clamped to 255.
            vertex.Shade = (byte)(255 * Math.Clamp(.25f + .75f * MathF.Pow(open, 1.1f) * 1.12f, 0, 1));
        }
    }

    /// <summary>Which cells of the space around a model are full.</summary>
    sealed class Grid
    {
        readonly bool[] _full = new bool[Cells * Cells * Cells];
        readonly Vector3 _low;
        readonly float _cell;

        /// <summary>
        /// The longest side spans 52 of the 56 cells, which leaves a margin of two at either end.
        /// </summary>
        Grid(Vector3 low, float cell) => (_low, _cell) = (low - new Vector3(cell * 2), cell);

        /// <summary>Null if the points are all in one place.</summary>
        public static Grid? Around(List<Vector3> points)
        {
            var low = points.Aggregate(Vector3.Min);
            var size = points.Aggregate(Vector3.Max) - low;
            float cell = MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / (Cells - 4);
            return cell > 0 ? new(low, cell) : null;
        }

        /// <summary>
        /// Returns the index of the cell, or -1 outside the grid.
        /// </summary>
        int At(Vector3 p)
        {
            var q = (p - _low) / _cell;
            int x = (int)q.X, y = (int)q.Y, z = (int)q.Z;
            return x < 0 || y < 0 || z < 0 || x >= Cells || y >= Cells || z >= Cells ? -1 : (y * Cells + z) * Cells + x;
        }

        /// <summary>Fills the cells that a triangle touches.</summary>
        public void Fill(Vector3 a, Vector3 b, Vector3 c)
        {
            // Samples the triangle about one cell apart: an edge of 3.2 cells gives 4 steps. The
            // cap of 40 limits the work for large ones.
            int steps = Math.Clamp((int)(MathF.Max((b - a).Length(), (c - a).Length()) / _cell) + 1, 1, 40);
            for (int s = 0; s <= steps; s++)
                for (int t = 0; t <= steps - s; t++)
                    if (At(a + (b - a) * s / steps + (c - a) * t / steps) is >= 0 and var at) _full[at] = true;
        }

        /// <summary>How much of the sky above a surface is unobstructed, 0 to 1.</summary>
        public float Open(Vector3 point, Vector3 normal)
        {
            float dark = 0, all = 0;
            foreach (var way in Directions)
            {
                float facing = Vector3.Dot(way, normal);
                if (facing < .15f) continue;
                all += facing;
                // The ray starts 1.6 cells off the surface, so that the surface does not shade
                // itself.
                dark += facing * Blocked(point + normal * _cell * 1.6f, way);
            }
            return all > 0 ? 1 - dark / all : 1;
        }

        /// <summary>The nearer the obstacle, the darker. The ground darkens less.</summary>
        float Blocked(Vector3 p, Vector3 way)
        {
            // The margin of two cells is part of _low, so this holds if the lowest point is no
            // more than two cells below zero.
            var standsOnGround = _low.Y > -_cell * 4;
            for (int s = 0; s < 7; s++)
            {
                p += way * _cell * 1.1f;
                if (p.Y < 0 && standsOnGround) return (1 - s / 7f) * .7f;
                // A hit on the first step counts 1, on the seventh .25; beyond that, about 7.7
                // cells away, nothing darkens.
                if (At(p) is >= 0 and var at && _full[at]) return 1 - s / 8f;
            }
            return 0;
        }
    }
}
