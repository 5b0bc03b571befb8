/*
 * Tests the navigation mesh without a running client: meshes are built from plain sources, and
 * their paths, rays, areas and rebuilt tiles are checked. Simple cases have answers that can be
 * worked out by hand. Random yards have none, so there the finder is compared with SlowSearch,
 * which reads the outlines of the same mesh, or with itself from a point looked up anew. The
 * random seeds are fixed, so a failure comes back in the next run.
 */
using Engine.Space;
using static Tests.Space.Yard;

namespace Tests.Space;

public class NavMeshTests
{
    static readonly BoxSource Wall = new(At(0, 0), new(20, 6, 1));
    static readonly CylinderSource Pillar = new(At(5, 5), 1, 3);

    [Theory]
    [InlineData(-5, -5, 5, -5, PathStatus.Complete, 2)] // nothing between
    [InlineData(0, -5, 0, 5, PathStatus.Complete, 4)] // around one end of the wall
    [InlineData(5, 2, 5, 8, PathStatus.Complete, 0)] // around a round thing: some corners
    [InlineData(0, -5, 5, 5.2f, PathStatus.Complete, 0)] // a goal inside an obstacle becomes the ground next to it
    [InlineData(0, -5, 45, 0, PathStatus.Partial, 2)] // out of the yard: up to its edge
    public void Paths(float x, float z, float toX, float toZ, PathStatus status, int corners)
    {
        var path = Mesh(Wall, Pillar).Path(At(x, z), At(toX, toZ));
        Assert.Equal(status, path.Status);
        // A 0 in the table means that the number of corners is left open.
        if (corners > 0) Assert.Equal(corners, path.Corners.Count);
    }

    [Fact]
    public void PathsKeepExactlyTheRadiusFromObstacles()
    {
        var (_, corners) = Mesh(Wall).Path(At(0, -5), At(0, 5));
        // Two tangents, two arcs with a radius of half a metre, and the end of the wall.
        Assert.Equal(24.1f, corners.Length(), .3f);
        // Start and goal are left out, as they lie far from the wall. The others are measured to
        // the nearest point of the wall; an arc made of straight pieces has corners a little off
        // the half metre.
        foreach (var c in corners[1..^1])
            Assert.InRange(new Vector2(MathF.Max(MathF.Abs(c.X) - 10, 0), MathF.Max(MathF.Abs(c.Z) - .5f, 0)).Length(), .42f, .75f);
    }

    /// <summary>Compares with a slow search that tries every corner of every wall.</summary>
    [Fact]
    public void NoPathIsShorter()
    {
        var random = new Random(5);
        var finder = new PathFinder { JoinsCorners = false };
        for (int yard = 0; yard < 8; yard++)
        {
            var mesh = Littered(random);
            var slow = new SlowSearch(mesh);
            for (int i = 0; i < 12; i++)
            {
                Vector3 from = Anywhere(mesh, random).Position, to = Anywhere(mesh, random).Position;
                var corners = new List<Vector3>();
                var status = finder.Find(mesh, from, to, corners);
                float least = slow.Length(from, to);
                // The slow search answers infinity when no chain of corners leads to the goal.
                Assert.Equal(float.IsInfinity(least) ? PathStatus.Partial : PathStatus.Complete, status);
                // Both limits matter: a longer path missed a better one, and a shorter one must
                // have cut through something.
                if (status == PathStatus.Complete) Assert.InRange(corners.Length(), least - .02f, least + .02f);
                for (int k = 1; k < corners.Count; k++)
                    Assert.True(
                        slow.Sees(corners[k - 1], corners[k]),
                        $"yard {yard} path {i}: {corners[k - 1]} to {corners[k]} leaves the ground"
                    );
            }
        }
    }

    /// <summary>An agent on the wrong piece would search for a long way around to a point right beside it.</summary>
    [Fact]
    public void RaysEndOnThePieceTheyReport()
    {
        var random = new Random(5);
        var finder = new PathFinder();
        List<Vector3> known = [], anew = [];
        for (int yard = 0; yard < 8; yard++)
        {
            var mesh = Littered(random);
            for (int i = 0; i < 4000; i++)
            {
                mesh.Raycast(Anywhere(mesh, random), At(Any(random, 39), Any(random, 39)), out var end);
                // A goal at most 1 m away on each axis, so that a wrong piece shows as a long
                // detour.
                var to = end.Position + At(Any(random, 2), Any(random, 2));
                // The first search trusts the piece that the ray reported; the second gets only
                // the position and has to find the piece itself. Equal lengths mean that the ray
                // named a fitting piece.
                finder.Find(mesh, end, to, known);
                finder.Find(mesh, end.Position, to, anew);
                Assert.True(
                    MathF.Abs(known.Length() - anew.Length()) < .02f,
                    $"yard {yard} ray {i}: {known.Length()} m from {end} to {to} instead of {anew.Length()} m"
                );
            }
        }
    }

    [Fact]
    public void PeopleWalkOverAndUnderABridge()
    {
        // A deck 3 m above the ground with a ramp at each end.
        MeshSource Part(Vector3 at, Vector3 size, float pitch) =>
            MeshSource.Box(at, size, Quaternion.CreateFromAxisAngle(Vector3.UnitX, pitch * MathF.PI / 180));
        // A ramp covers 6 m of ground and rises 3 m: about 6.71 m long, at 26.6 degrees.
        float ramp = MathF.Sqrt(6 * 6 + 3 * 3), pitch = MathF.Atan2(3, 6) * 180 / MathF.PI;
        var mesh = Mesh(
            Part(new(0, 2.9f, 0), new(3, .2f, 8), 0),
            Part(new(0, 1.4f, -7), new(3, .2f, ramp), -pitch),
            Part(new(0, 1.4f, 7), new(3, .2f, ramp), pitch)
        );
        var over = mesh.Path(At(0, -12), At(0, 12));
        var under = mesh.Path(At(-8, 0), At(8, 0));
        // The goal is above the start's level, so the way leads to the foot of a ramp, about 12.8
        // m, and 10 m back up to the middle: some 23 m on the plane.
        var up = mesh.Path(At(-8, 0), new(0, 3, 0));
        Assert.Equal((PathStatus.Complete, 2), (over.Status, over.Corners.Count));
        Assert.Equal((PathStatus.Complete, 2), (under.Status, under.Corners.Count));
        Assert.Equal(PathStatus.Complete, up.Status);
        Assert.InRange(up.Corners.Length(), 20, 30);
        // From 2.5 m up, the deck is .5 m away and the ground 2.5 m; from 1 m up, the ground is
        // nearer.
        Assert.Equal(3, mesh.Nearest(new(0, 2.5f, 0), 2).Position.Y, .05f);
        Assert.Equal(0, mesh.Nearest(new(0, 1, 0), 2).Position.Y, .05f);
    }

    [Theory]
    [InlineData(.3f, 1, true)] // a kerb
    [InlineData(.6f, 1, false)] // a step too high
    [InlineData(4, 6, true)] // a slope
    [InlineData(4, 2, false)] // a cliff
    public void SlopesAndSteps(float rise, float run, bool walkable)
    {
        var ground = Ground((x, _) => Math.Clamp(x / run, 0, 1) * rise);
        // A run of 1 stands for an upright step, made of a box from x = 0 on whose top is at the
        // rise. Other runs tilt the terrain itself: 4 over 6 is about 34 degrees, 4 over 2 about
        // 63.
        NavSource[] things = run == 1 ? [MeshSource.Box(new(10, rise / 2, 0), new(20, rise, 40), Quaternion.Identity)] : [];
        var mesh = run == 1 ? Mesh(things) : Mesh(ground);
        Assert.Equal(walkable ? PathStatus.Complete : PathStatus.Partial, mesh.Path(At(-10, 0), new(15, rise, 0)).Status);
    }

    [Fact]
    public void AreasCanBeClosedToSomeAgents()
    {
        // The strip of area 3 ends at z = -15 and 15, so there is room to walk around it. The
        // second source takes the ground away from z = 17 to 19.
        var mesh = Mesh(new AreaSource(At(0, 0), new(2, 9, 30), 3), new AreaSource(At(0, 18), new(60, 9, 2), NavArea.Nothing));
        Assert.Equal(2, mesh.Path(At(-5, 0), At(5, 0)).Corners.Count);
        // The mask has one bit for each area; this one allows all but area 3.
        Assert.Equal(4, mesh.Path(At(-5, 0), At(5, 0), ~(1 << 3)).Corners.Count);
        // The strip reaches 1 m to each side, so no allowed ground lies within half a metre.
        Assert.False(mesh.Nearest(At(0, 0), .5f, ~(1 << 3)).Exists);
        Assert.False(mesh.Nearest(At(0, 18), .5f).Exists);
    }

    [Fact]
    public void RaysEndWhereTheGroundEnds()
    {
        var mesh = Mesh(Wall);
        Assert.True(mesh.Raycast(At(0, -5), At(0, 5), out var end));
        Assert.Equal(-1, end.Z, .08f);
        // False means that nothing stopped the ray; its end is then the goal itself.
        Assert.False(mesh.Raycast(At(0, -5), At(9, -2), out end));
        Assert.Equal(At(9, -2), end);
    }

    [Fact]
    public void RebuildingTilesLeavesTheOldMeshAlone()
    {
        NavSource ground = new GroundSource(Ground());
        var open = Mesh();
        var blocked = open.Rebuild([ground, Wall], Wall.Center - Wall.Size / 2, Wall.Center + Wall.Size / 2);
        var again = blocked.Rebuild([ground], Wall.Center - Wall.Size / 2, Wall.Center + Wall.Size / 2);
        // The paths are only asked for after both rebuilds, so a rebuild that changed the mesh it
        // started from would spoil the first two numbers.
        Assert.Equal([2, 4, 2], new[] { open, blocked, again }.Select(m => m.Path(At(0, -5), At(0, 5)).Corners.Count));
    }
}

/// <summary>Tries all ways between all corners of all walls. Slow and simple on purpose.</summary>
sealed class SlowSearch
{
    readonly Vector2[][] _pieces;
    readonly Vector3[] _points;
    /// <summary>
    /// Filled for both directions at once; the diagonal stays false, which does no harm, as a way
    /// from a corner to itself gains nothing.
    /// </summary>
    readonly bool[,] _sees;

    public SlowSearch(NavMesh mesh)
    {
        // Heights are dropped, so this only works for meshes where no ground lies above other
        // ground.
        _pieces = [.. mesh.Outlines().Select(p => p.Select(c => Plane(c.Corner)).ToArray())];
        // Shortest ways bend only at walls, so a corner counts if the edge that starts there or
        // the one before it is a wall. The remainder wraps around: before corner 0 of 4 comes (0 +
        // 3) % 4 = 3.
        _points =
        [
            .. mesh.Outlines()
                .SelectMany(p => p.Where((c, i) => c.Wall || p[(i + p.Length - 1) % p.Length].Wall))
                .Select(c => c.Corner)
                .Distinct(),
        ];
        _sees = new bool[_points.Length, _points.Length];
        for (int i = 0; i < _points.Length; i++) for (int k = 0; k < i; k++) _sees[i, k] = _sees[k, i] = Sees(_points[i], _points[k]);
    }

    static Vector2 Plane(Vector3 v) => new(v.X, v.Z);

    /// <summary>True if the pieces cover the whole line, except for a hair's breadth.</summary>
    public bool Sees(Vector3 from, Vector3 to)
    {
        Vector2 a = Plane(from), way = Plane(to) - a;
        float length = way.Length(), covered = 0;
        // Also keeps the division by the length below from dividing by zero.
        if (length < 1e-3f) return true;
        // Sorted by where the line enters. With a length of 10, the pieces 0 to 4, 3.9 to 7 and
        // 7.002 to 10 cover it; if the last began at 7.01, the gap would be too wide.
        foreach (var (enter, leave) in _pieces.Select(p => Clip(p, a, way / length, length)).Where(c => c.Leave > c.Enter).Order())
        {
            if (enter > covered + .004f) return false;
            // A piece may end before an earlier one does, so the covered part must not shrink.
            covered = MathF.Max(covered, leave);
        }
        return covered > length - .004f;
    }

    /// <summary>
    /// Cuts the line against the edges of a convex piece and returns the metres at which it enters
    /// and leaves. The corners must run so that the inside gives positive values.
    /// </summary>
    static (float Enter, float Leave) Clip(Vector2[] piece, Vector2 a, Vector2 way, float length)
    {
        // Edges move outwards by this much, so that a line along the border of two pieces isn't
        // lost between them.
        const float hair = 1e-3f;
        float enter = 0, leave = length, first = length, last = 0;
        for (int i = 0; i < piece.Length; i++)
        {
            var side = Vector2.Normalize(piece[(i + 1) % piece.Length] - piece[i]);
            // The distance of the start from the edge, and how much it grows per metre. With -2
            // and .5, the line comes in after 4 m.
            float inside = side.X * (a.Y - piece[i].Y) - side.Y * (a.X - piece[i].X) + hair,
                change = side.X * way.Y - side.Y * way.X,
                along = Vector2.Dot(piece[i] - a, way);
            (first, last) = (MathF.Min(first, along), MathF.Max(last, along));
            // Parallel to the edge: either the edge sets no limit, or the whole line is outside,
            // and the reversed range is dropped by the caller.
            if (MathF.Abs(change) < 1e-6f) { if (inside < 0) return (1, 0); }
            else if (change > 0) enter = MathF.Max(enter, -inside / change);
            else leave = MathF.Min(leave, -inside / change);
        }
        // Edges moved outwards meet far beyond a sharp corner, so the result is also held to the
        // stretch that the real corners span.
        return (MathF.Max(enter, first), MathF.Min(leave, last + hair));
    }

    /// <summary>
    /// Dijkstra's search over the wall corners: the nearest open corner is settled, then used to
    /// improve the goal and the others. Returns infinity if the goal can't be reached.
    /// </summary>
    public float Length(Vector3 from, Vector3 to)
    {
        int n = _points.Length;
        var far = _points.Select(p => Sees(from, p) ? Flat(from, p) : float.PositiveInfinity).ToArray();
        var done = new bool[n];
        float best = Sees(from, to) ? Flat(from, to) : float.PositiveInfinity;
        while (true)
        {
            int next = -1;
            for (int i = 0; i < n; i++) if (!done[i] && !float.IsInfinity(far[i]) && (next < 0 || far[i] < far[next])) next = i;
            // Further corners are at least as far away, so none of them can improve the best way.
            if (next < 0 || far[next] >= best) return best;
            done[next] = true;
            if (Sees(_points[next], to)) best = MathF.Min(best, far[next] + Flat(_points[next], to));
            for (int i = 0; i < n; i++) if (_sees[next, i]) far[i] = MathF.Min(far[i], far[next] + Flat(_points[next], _points[i]));
        }
    }

    static float Flat(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Z - b.Z).Length();
}
