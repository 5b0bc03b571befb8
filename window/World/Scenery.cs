/*
 * Turns a Place into meshes and a data texture that the renderer can draw with few calls. The
 * constructor cuts the ground into square chunks, adds four skirts that carry the land on past its
 * edges, and groups things by model and neighbourhood into Scatters whose copies lie side by side
 * in Places. Each Scatter has a bounding sphere, so that whole groups can be left out when they
 * are out of view. Ground meshes, water and the texture belong to the scenery and end with Free,
 * while the meshes of things are borrowed from Meshes.
 */
using Engine.Art;

namespace Engine.Window;

/// <summary>A place on the graphics card.</summary>
public sealed class Scenery
{
    /// <summary>
    /// Null after the constructor for patches unless an initializer sets it, and Paints can't be
    /// read until then.
    /// </summary>
    public Place Place { get; init; }
    /// <summary>
    /// Two entries for each thing: position and scale, then turn in radians, packed tint, stretch
    /// and a number that varies with X.
    /// </summary>
    public readonly DataTexture Places;
    public readonly List<Scatter> Ground = [], Props = [];

    /// <summary>Everything that is high enough to hide somebody.</summary>
    internal readonly List<Standing> Standing = [];
    public Vector4[] Paints => Place.Paints;
    public readonly Water? Water;

    /// <summary>Increases whenever something that never moves appears or disappears.</summary>
    public int Version { get; internal set; }

    /// <summary>The ground is shown in its own colours, without paints and light.</summary>
    public bool Plain { get; internal set; }

    /// <summary>Empty at first, for a land that comes in patches.</summary>
    internal Scenery(DataTexture places) => (Places, Place) = (places, null!);

    internal Scenery(Place place, Meshes meshes)
    {
        Place = place;
        // A chunk has 41 * 41 = 1681 vertices, well within the 65536 that its ushort indices can
        // reach.
        const int chunk = 40;
        for (int z = 0; z < place.Size; z += chunk) for (int x = 0; x < place.Size; x += chunk) Ground.Add(Chunk(x, z, chunk));
        for (int side = 0; side < 4; side++) Ground.Add(Beyond(side));
        // Rounds up to whole rows of 1024: 600 things need 1200 entries and so 2 rows. A place
        // without things still gets one.
        Places = new DataTexture(Math.Max(1, (place.Things.Count * 2 + 1023) / 1024));
        // Cells of 25 metres keep the groups small enough to be worth culling. Floor puts an X of
        // -10 into cell -1; a plain cast would merge it with cell 0.
        var cells = place.Things.GroupBy(t => (t.Model, X: (int)MathF.Floor(t.At.X / 25), Z: (int)MathF.Floor(t.At.Z / 25)));
        foreach (var g in cells)
        {
            var model = g.Key.Model;
            if (meshes.Of(model) is not { } drawn) continue;
            var mesh = model.Mesh;
            // Reserves the whole group at once, because one draw call finds its copies only if
            // they follow each other from first.
            int first = Places.Take(g.Count() * 2), i = first;
            Vector3 low = new(9999), high = new(-9999);
            var (foot, top) = mesh.Vertices.Aggregate((new Vector3(9999), new Vector3(-9999)), (box, v) =>
                (Vector3.Min(box.Item1, v.Position), Vector3.Max(box.Item2, v.Position))
            );
            foreach (var t in g)
            {
                var size = new Vector3(t.Scale, t.Scale * t.Stretch, t.Scale);
                // Only what rises more than a metre above its origin counts as high. This has to
                // come before the two writes below, since i must still point to the thing's own
                // first entry.
                if (top.Y * size.Y > 1 && model.Name != "bridge")
                    Standing.Add(
                        new(drawn, i, model.Far, t.At, t.Yaw, foot * size, top * size)
                        {
                            Hollow = model is { Through: true, Effect: not "" } ? mesh : null,
                            Ground = model.HasFoot ? GroundAt(t.At, model.Block * t.Scale) : null,
                        }
                    );
                Places.Values[i++] = new(t.At, t.Scale);
                Places.Values[i++] = new(t.Yaw * Maths.Rad, Maths.Pack(t.Tint), t.Stretch, t.At.X * 3 % 6);
                // The box grows by the mesh's radius on all sides, so it holds however the thing
                // is turned.
                float r = mesh.Radius * t.Scale;
                low = Vector3.Min(low, t.At - new Vector3(r)); high = Vector3.Max(high, t.At + new Vector3(r));
            }
            // The sphere goes around the box: its centre, and half its diagonal as the radius.
            Props.Add(new(drawn, first, g.Count(), (low + high) / 2, (high - low).Length() / 2, model.Far, model.Shade > 0));
        }
        Places.Upload();
        if (place.WaterLevel > -900) Water = new Water(place);
    }

    /// <summary>
    /// Takes the highest of the middle and four points around it, but at most .1 above the middle.
    /// With a middle of 2 and a neighbour of 5 the result is 2.1; with 2.05 as the highest it is
    /// 2.05.
    /// </summary>
    float GroundAt(Vector3 at, float reach)
    {
        const float steepest = .1f; // a cliff beside it doesn't count
        var middle = MathF.Max(at.Y, Place.At(at.X, at.Z));
        var highest = middle;
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, 0), (1, 0), (0, -1), (0, 1)])
            highest = MathF.Max(highest, Place.At(at.X + x * reach, at.Z + z * reach));
        return MathF.Min(highest, middle + steepest);
    }

    /// <summary>Frees what belongs to this place alone; the models of its things may be used elsewhere.</summary>
    public void Free()
    {
        foreach (var chunk in Ground) chunk.Mesh.Free();
        Water?.Free();
        Raylib_cs.Rlgl.UnloadTexture(Places.Id);
    }

    /// <summary>What a hero sees from one edge of the place: the land goes on until it disappears in the haze.</summary>
    Scatter Beyond(int side)
    {
        // Multiples of the distance from the middle. The first is 1, so the skirt starts right at
        // the edge, and rings get wider with distance, where detail is hard to see. In a place of
        // 200 metres it runs from 100 to 350.
        float[] farther = [1, 1.02f, 1.06f, 1.12f, 1.2f, 1.3f, 1.45f, 1.65f, 1.9f, 2.3f, 2.8f, 3.5f];
        int size = Place.Size, row = size + 1;
        var v = new MeshVertex[farther.Length * row];
        var index = new List<ushort>();
        for (int ring = 0; ring < farther.Length; ring++) for (int along = 0; along <= size; along++)
        {
            // Each side walks its edge in the direction that makes the triangles below face
            // upwards; reversing one would let culling hide it.
            var (x, z) = side switch { 0 => (along, size), 1 => (size, size - along), 2 => (size - along, 0), _ => (0, along) };
            float wx = (x - size / 2) * farther[ring], wz = (z - size / 2) * farther[ring];
            int a = ring * row + along;
            // The paint is that of the nearest edge corner, because the place has none farther
            // out; the position is the enlarged one.
            v[a] = Corner(z * row + x, Place.On(wx, wz));
            if (ring + 1 < farther.Length && along < size)
                foreach (int k in new[] { a, a + row, a + 1, a + 1, a + row, a + row + 1 }) index.Add((ushort)k);
        }
        var middle = (v[0].Position + v[^1].Position) / 2;
        return new(new GpuMesh(v, [.. index]), 0, 1, middle, v.Max(corner => Vector3.Distance(corner.Position, middle)), 9999, false);
    }

    /// <param name="i">the corner of the place whose paint it has</param>
    MeshVertex Corner(int i, Vector3 at)
    {
        var p = Place.Paint[i];
        // Clamped before the cast: 1.2 becomes 255 instead of wrapping around, and .5 becomes 127.
        static byte B(float f) => (byte)Math.Clamp(f * 255, 0, 255);
        return new()
        {
            Position = at,
            Normal = MeshVertex.PackNormal(Place.Normal(at.X, at.Z)),
            R = B(p.X),
            G = B(p.Y),
            B = B(p.Z),
            Shade = B(Place.Open(i)),
        };
    }

    Scatter Chunk(int x0, int z0, int chunk)
    {
        int row = Place.Size + 1, n = chunk + 1;
        var v = new MeshVertex[n * n];
        var index = new List<ushort>();
        float low = 9999, high = -9999;
        for (int z = 0; z < n; z++) for (int x = 0; x < n; x++)
        {
            // When the size isn't a multiple of the chunk, corners past the edge fall onto the
            // last one. They keep the vertex grid regular, and the test below gives them no
            // triangles.
            int gx = Math.Min(x0 + x, Place.Size), gz = Math.Min(z0 + z, Place.Size), i = gz * row + gx;
            float h = Place.Height[i];
            low = MathF.Min(low, h); high = MathF.Max(high, h);
            v[z * n + x] = Corner(i, new(gx - Place.Size / 2, h, gz - Place.Size / 2));
            if (x == chunk || z == chunk || x0 + x >= Place.Size || z0 + z >= Place.Size) continue;
            int a = z * n + x;
            // Falls decides along which diagonal the square is split. Both orders wind the same
            // way, so culling treats them alike.
            foreach (
                int k in Place.Falls(i) ? new[] { a, a + n, a + n + 1, a, a + n + 1, a + 1 } : [a, a + n, a + 1, a + 1, a + n, a + n + 1]
            )
                index.Add((ushort)k);
        }
        return new(
            new GpuMesh(v, [.. index]),
            0,
            1,
            new(x0 + chunk / 2f - Place.Size / 2, (low + high) / 2, z0 + chunk / 2f - Place.Size / 2),
            new Vector3(chunk / 2f, (high - low) / 2, chunk / 2f).Length(), 9999, true);
    }
}
