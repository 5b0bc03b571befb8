/*
 * Builds the tree and rock meshes from cones, crystals and a cylinder. The Add methods append to
 * vertex and index lists that the caller owns; each takes the current vertex count as its base
 * index, so shapes can be added in any order without disturbing earlier ones. Make then turns the
 * finished lists into a mesh, deriving normals, shading, sway and bounds from them.
 */
using Engine.Art;

namespace Morvane.Demo;

/// <summary>A tree and a rock made of a few triangles, for scenes without plants of their own.</summary>
public static class DemoAssets
{
    /// <summary>
    /// The crowns span heights .15 to 2.15 and 1.05 to 2.75, the trunk 0 to 1.1, so the parts
    /// overlap and the tree stands on zero.
    /// </summary>
    public static Mesh CreateTreeMesh()
    {
        List<Vector3> vertices = [];
        List<int> indices = [];
        AddCone(vertices, indices, new(0, 1.15f, 0), .78f, 2, 7);
        AddCone(vertices, indices, new(0, 1.9f, 0), .62f, 1.7f, 7);
        AddCylinder(vertices, indices, new(0, .55f, 0), .14f, 1.1f, 6);
        return Make(vertices, indices, sway: true);
    }

    public static Mesh CreateRockMesh()
    {
        List<Vector3> vertices = [];
        List<int> indices = [];
        AddCrystal(vertices, indices, new(0, .7f, 0), .75f, 1.4f, 5);
        AddCrystal(vertices, indices, new(.38f, .4f, .08f), .42f, .8f, 5);
        return Make(vertices, indices, sway: false);
    }

    public static void AddCone(List<Vector3> vertices, List<int> indices, Vector3 center, float radius, float height, int sides) =>
        AddPyramid(vertices, indices, center - new Vector3(0, height / 2, 0), radius, height, sides);

    /// <summary>The given centre is that of the crystal's base.</summary>
    public static void AddCrystal(List<Vector3> vertices, List<int> indices, Vector3 center, float radius, float height, int sides) =>
        AddPyramid(vertices, indices, center, radius, height, sides);

    /// <summary>
    /// Adds a ring of corners and then the tip, at index first + sides. The underside stays open.
    /// </summary>
    static void AddPyramid(List<Vector3> vertices, List<int> indices, Vector3 foot, float radius, float height, int sides)
    {
        var first = vertices.Count;
        for (var k = 0; k < sides; k++) vertices.Add(foot + Ring(k, sides, radius));
        vertices.Add(foot + new Vector3(0, height, 0));
        // The modulo closes the ring: with 7 sides, the last triangle joins corners 0 and 6 to the
        // tip, 7.
        for (var k = 1; k <= sides; k++) indices.AddRange([first + k % sides, first + k - 1, first + sides]);
    }

    public static void AddCylinder(List<Vector3> vertices, List<int> indices, Vector3 center, float radius, float height, int sides)
    {
        var first = vertices.Count;
        for (var k = 0; k < sides; k++)
        {
            // Lower and upper corners alternate, so column k starts at first + 2 * k, which the
            // index loop below relies on.
            vertices.Add(center + Ring(k, sides, radius) - new Vector3(0, height / 2, 0));
            vertices.Add(center + Ring(k, sides, radius) + new Vector3(0, height / 2, 0));
        }
        for (var k = 0; k < sides; k++)
        {
            int a = first + 2 * k, b = first + 2 * ((k + 1) % sides);
            indices.AddRange([b, a, a + 1, a + 1, b + 1, b]);
        }
    }

    static Vector3 Ring(int k, int sides, float radius)
    {
        var angle = (float)k / sides * 3.1415927f * 2;
        return new(MathF.Cos(angle) * radius, 0, MathF.Sin(angle) * radius);
    }

    /// <summary>
    /// Heights must not be negative and the highest must be above zero, as shade and sway divide by
    /// it. Indices become ushort, so there is room for 65536 vertices.
    /// </summary>
    static Mesh Make(List<Vector3> vertices, List<int> indices, bool sway)
    {
        var normals = new Vector3[vertices.Count];
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            // Left unnormalised: its length grows with the triangle's area, so larger triangles
            // weigh more in a shared corner's normal.
            var normal = Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
            foreach (var corner in (ReadOnlySpan<int>)[a, b, c]) normals[corner] += normal;
        }
        var top = vertices.Max(v => v.Y);
        return new([.. vertices.Select((v, i) => new MeshVertex
        {
            Position = v,
            Normal = MeshVertex.PackNormal(Vector3.Normalize(normals[i])),
            R = 128,
            G = 128,
            B = 128,
            Shade = (byte)(255 * (.6f + .4f * v.Y / top)),
            Sway = sway ? (byte)(v.Y / top * 160) : (byte)0,
        })], [.. indices.Select(i => (ushort)i)])
        {
            Low = vertices.Aggregate(Vector3.Min),
            High = vertices.Aggregate(Vector3.Max),
        };
    }
}
