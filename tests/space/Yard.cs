/*
 * Gives the navigation tests their common ground, a square of terrain from which meshes are built,
 * and short ways to make points and measure paths. Random helpers draw from the caller's
 * generator, so the order of calls decides what a seed yields.
 */
using Engine.Space;
namespace Tests.Space;

/// <summary>A flat yard of 40 x 40 around the origin, with the obstacles of a test.</summary>
static class Yard
{
    public const float Half = 20;

    public static Terrain Ground(Func<float, float, float>? height = null)
    {
        var heights = new float[41 * 41];
        // 41 heights, 1 m apart, span 40 m; x runs fastest. Index 42 is x = -19, z = -19. Without
        // a function the ground is flat at 0.
        for (int i = 0; i < heights.Length; i++) heights[i] = height?.Invoke(i % 41 - Half, i / 41 - Half) ?? 0;
        return new(heights, 41, 1, new(-Half));
    }

    public static NavMesh Mesh(params NavSource[] sources) => Mesh(Ground(), sources);

    public static NavMesh Mesh(Terrain ground, params NavSource[] sources) =>
        NavMesh.Build([new GroundSource(ground), .. sources], new() { TileCells = 64 }, new(-Half), new(Half));

    /// <summary>
    /// A new finder for each call, so no search can lean on an earlier one.
    /// </summary>
    public static (PathStatus Status, List<Vector3> Corners) Path(this NavMesh mesh, Vector3 from, Vector3 to, int areas = NavArea.All)
    {
        var corners = new List<Vector3>();
        return (new PathFinder().Find(mesh, from, to, corners, areas), corners);
    }

    /// <summary>
    /// Measured on the plane, without heights; fewer than two corners give 0.
    /// </summary>
    public static float Length(this List<Vector3> corners) =>
        corners.Zip(corners.Skip(1), (a, b) => new Vector2(a.X - b.X, a.Z - b.Z).Length()).Sum();

    public static Vector3 At(float x, float z) => new(x, 0, z);
    /// <summary>
    /// Half the range to each side: 39 gives -19.5 to 19.5.
    /// </summary>
    public static float Any(Random random, float range) => (random.NextSingle() - .5f) * range;
    /// <summary>
    /// The drawn point may be inside an obstacle; the nearest ground within 9 m is taken instead.
    /// </summary>
    public static NavPoint Anywhere(NavMesh mesh, Random random) => mesh.Nearest(At(Any(random, 39), Any(random, 39)), 9);

    /// <summary>A yard full of boxes and pillars.</summary>
    public static NavMesh Littered(Random random) => Mesh([.. Enumerable.Range(0, 14).Select(i => i % 2 == 0
        ? (NavSource)new BoxSource(At(Any(random, 36), Any(random, 36)), new(1 + random.Next(12), 4, 1 + random.Next(3)), Any(random, 360))
        : new CylinderSource(At(Any(random, 36), Any(random, 36)), .3f + random.NextSingle() * 2, 3))]);
}
