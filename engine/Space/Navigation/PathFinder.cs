namespace Engine.Space;

/// <summary>
/// Finds the shortest path in the plane. It looks through the pieces like an eye: a view is what can be seen from one corner through one
/// edge. Each view is spread over the next piece; where a wall ends, the search continues from that corner. The most promising view goes
/// first, so the first one that sees the goal is the best. Keeps its memory; use one finder per thread.
/// </summary>
public sealed class PathFinder
{
    const double Rounding = 1e-7;
    /// <summary>A start on a wall may lie this far inside it, in metres. It still sees along the wall.</summary>
    const double Slack = 1e-5;

    struct View
    {
        public int Root, Edge, RightBend, LeftBend;
        public double RightX, RightZ, LeftX, LeftZ, Cost;
    }

    /// <summary>A corner where a path bends, the way that leads there, and the side to which it turns: -1 right, 1 left.</summary>
    struct Root { public double X, Z, Cost, WayX, WayZ; public int Before, Piece, Bend, Side; }

    View[] _views = new View[1024];
    Root[] _roots = new Root[256];
    (double Guess, int View)[] _heap = new (double, int)[1024];
    int _viewCount, _rootCount, _heapCount;
    double[] _cheapest = [];
    int[] _seen = [];
    int _search;

    NavMesh _mesh = null!;
    int _goal, _areas;
    double _goalX, _goalZ;

    /// <summary>Joins corners that are close together, as around the end of a wall, into one a little farther from it.</summary>
    public bool JoinsCorners = true;

    /// <summary>Views spread in the last search, a measure of its work.</summary>
    public int Effort { get; private set; }

    /// <summary>
    /// Writes the corners from start to end. When the goal cannot be reached, the path leads to the nearest point that can.
    /// Start and goal need not lie on the mesh.
    /// </summary>
    public PathStatus Find(NavMesh mesh, Vector3 from, Vector3 to, List<Vector3> corners, int areas = NavArea.All)
    {
        corners.Clear();
        var start = mesh.Nearest(from, 4, areas);
        return start.Exists ? Find(mesh, start, to, corners, areas) : PathStatus.None;
    }

    public PathStatus Find(NavMesh mesh, NavPoint start, Vector3 to, List<Vector3> corners, int areas = NavArea.All)
    {
        corners.Clear();
        Effort = 0;
        var goal = mesh.Nearest(to, 4, areas);
        if (!goal.Exists) goal = mesh.Nearest(to, float.MaxValue, areas);
        if (!goal.Exists) return PathStatus.None;
        bool near = MathF.Abs(goal.Position.X - to.X) + MathF.Abs(goal.Position.Z - to.Z) < 2;
        var islands = mesh.Islands(areas);
        if (islands[start.Piece] != islands[goal.Piece])
        {
            near = false;
            goal = mesh.Nearest(to, float.MaxValue, areas, islands[start.Piece]);
            if (!goal.Exists) return PathStatus.None;
        }
        corners.Add(start.Position);
        if (
            mesh.Raycast(start, goal.Position, out var end, areas)
            || end.Piece != goal.Piece && MathF.Abs(end.Position.Y - goal.Position.Y) > mesh.Settings.Step
        )
        {
            if (!Search(mesh, start, goal, corners, areas)) { corners.Clear(); return PathStatus.None; }
        }
        corners.Add(goal.Position);
        if (JoinsCorners) Join(mesh, corners, areas);
        return near ? PathStatus.Complete : PathStatus.Partial;
    }

    bool Search(NavMesh mesh, NavPoint start, NavPoint goal, List<Vector3> corners, int areas)
    {
        (_mesh, _goal, _areas, _goalX, _goalZ) = (mesh, goal.Piece, areas, goal.Position.X, goal.Position.Z);
        _viewCount = _rootCount = _heapCount = 0;
        _search++;
        if (_seen.Length < mesh.Bends) { _seen = new int[mesh.Bends]; _cheapest = new double[mesh.Bends]; _search = 1; }
        AddRoot(Inside(mesh, start));
        for (int e = mesh.First[start.Piece]; e < mesh.First[start.Piece + 1]; e++)
        {
            int n = mesh.Next(e);
            Look(0, e, mesh.X[e], mesh.Z[e], mesh.X[n], mesh.Z[n], mesh.Bend[e], mesh.Bend[n]);
        }
        while (_heapCount > 0)
        {
            int view = Pop();
            ref var v = ref _views[view];
            ref var root = ref _roots[v.Root];
            if (root.Bend >= 0 && root.Cost > _cheapest[root.Bend] + Rounding) continue;
            if (mesh.Owner[v.Edge] == _goal) { Collect(v, corners); return true; }
            // Far more than any path has needed: better no path than a frame that never ends.
            if (++Effort > 1000 + 40 * mesh.Pieces) return false;
            Spread(v);
        }
        return false;
    }

    /// <summary>
    /// Moves the start slightly inside its piece: from a corner in open ground, the search could go around in circles forever.
    /// </summary>
    static Root Inside(NavMesh mesh, NavPoint start)
    {
        double x = 0, z = 0;
        int first = mesh.First[start.Piece], count = mesh.First[start.Piece + 1] - first;
        for (int e = first; e < first + count; e++) { x += mesh.X[e] / count; z += mesh.Z[e] / count; }
        x -= start.Position.X; z -= start.Position.Z;
        double hair = Math.Min(1, 5e-4 / Math.Max(Length(x, z), 1e-9));
        return new() { X = start.Position.X + x * hair, Z = start.Position.Z + z * hair, Before = -1, Piece = start.Piece, Bend = -1 };
    }

    /// <summary>Spreads a view over the piece behind its edge.</summary>
    void Spread(in View v)
    {
        var mesh = _mesh;
        var root = _roots[v.Root];
        double rx = v.RightX - root.X, rz = v.RightZ - root.Z, lx = v.LeftX - root.X, lz = v.LeftZ - root.Z;
        double rightSlack = -Slack * Length(rx, rz) - Rounding, leftSlack = Slack * Length(lx, lz) + Rounding;
        // An edge seen exactly from its end shows nothing behind it, but one can turn around its corners.
        bool sees = rx * lx + rz * lz <= 0 || rx * lz - rz * lx > -rightSlack;
        int rightRoot = -1, leftRoot = -1;
        int Side(int edge)
        {
            double x = mesh.X[edge] - root.X, z = mesh.Z[edge] - root.Z;
            return rx * z - rz * x < rightSlack ? -1 : lx * z - lz * x > leftSlack ? 1 : 0;
        }
        int from = mesh.Next(v.Edge), side = Side(from);
        // Goes around the piece from the right end of the edge to its left end: first what is hidden to the right, then what is visible,
        // then the left.
        for (int e = from; e != v.Edge;)
        {
            int n = mesh.Next(e), nextSide = Side(n);
            if (mesh.Twin[e] >= 0)
            {
                double ax = mesh.X[e], az = mesh.Z[e], bx = mesh.X[n], bz = mesh.Z[n];
                int bendA = mesh.Bend[e], bendB = mesh.Bend[n];
                // An edge that starts or ends right on a ray lies on one side of it as a whole.
                int a = nextSide < 0 ? -1 : side, b = side > 0 ? 1 : nextSide;
                if (a < 0)
                {
                    double x = bx, z = bz;
                    if (b >= 0) (x, z) = Meet(root.X, root.Z, rx, rz, ax, az, bx, bz);
                    if (v.RightBend >= 0 && Turn(ref rightRoot, v, v.RightBend, v.RightX, v.RightZ, -1))
                        Look(rightRoot, e, ax, az, x, z, bendA, b < 0 ? bendB : -1);
                    (ax, az, bendA) = (x, z, -1);
                }
                if (a <= 0 && b >= 0)
                {
                    double x = bx, z = bz;
                    if (b > 0) (x, z) = Meet(root.X, root.Z, lx, lz, ax, az, bx, bz);
                    if (sees) Look(v.Root, e, ax, az, x, z, bendA, b == 0 ? bendB : -1);
                    (ax, az, bendA) = (x, z, -1);
                }
                if (b > 0 && v.LeftBend >= 0 && Turn(ref leftRoot, v, v.LeftBend, v.LeftX, v.LeftZ, 1))
                    Look(leftRoot, e, ax, az, bx, bz, bendA, bendB);
            }
            (e, side) = (n, nextSide);
        }
    }

    /// <summary>Where the line from the root meets an edge.</summary>
    static (double X, double Z) Meet(double x, double z, double dx, double dz, double ax, double az, double bx, double bz)
    {
        double a = dx * (az - z) - dz * (ax - x), b = dx * (bz - z) - dz * (bx - x), t = a == b ? 0 : Math.Clamp(a / (a - b), 0, 1);
        return (ax + (bx - ax) * t, az + (bz - az) * t);
    }

    /// <summary>Continues the search from the end of a wall, unless a shorter way there is known.</summary>
    bool Turn(ref int root, in View v, int bend, double x, double z, int side)
    {
        if (root != -1) return root >= 0;
        root = -2;
        ref var from = ref _roots[v.Root];
        double wayX = x - from.X, wayZ = z - from.Z, way = Length(wayX, wayZ), far = from.Cost + way;
        if (way < Slack || !_mesh.IsWall(bend, _areas) || _seen[bend] == _search && _cheapest[bend] < far - Rounding) return false;
        (_seen[bend], _cheapest[bend]) = (_search, far);
        root = AddRoot(
            new()
            {
                X = x,
                Z = z,
                Cost = far,
                WayX = wayX,
                WayZ = wayZ,
                Side = side,
                Before = v.Root,
                Piece = _mesh.Owner[v.Edge],
                Bend = bend,
            }
        );
        return true;
    }

    /// <summary>
    /// No shortest path turns back by more than half a turn. With ground all around a corner, the search would never end.
    /// </summary>
    static bool TurnsTooFar(in Root root, double x, double z)
    {
        x -= root.X; z -= root.Z;
        double turn = (root.WayX * z - root.WayZ * x) * root.Side;
        return turn < -Rounding || turn <= Rounding && root.WayX * x + root.WayZ * z <= 0;
    }

    /// <summary>Adds the view through a part of an edge, given from right to left.</summary>
    void Look(int root, int edge, double rightX, double rightZ, double leftX, double leftZ, int rightBend, int leftBend)
    {
        int twin = _mesh.Twin[edge];
        if (twin < 0) return;
        int piece = _mesh.Owner[twin];
        if (piece != _goal && _mesh.Exits[piece] < 2 || (_areas >> _mesh.Area[piece] & 1) == 0) return;
        if (Math.Abs(rightX - leftX) + Math.Abs(rightZ - leftZ) < Rounding) return;
        if (_roots[root].Side != 0 && TurnsTooFar(_roots[root], rightX, rightZ) && TurnsTooFar(_roots[root], leftX, leftZ)) return;
        if (_viewCount == _views.Length) Array.Resize(ref _views, _viewCount * 2);
        _views[_viewCount] = new()
        {
            Root = root,
            Edge = twin,
            RightBend = rightBend,
            LeftBend = leftBend,
            RightX = rightX,
            RightZ = rightZ,
            LeftX = leftX,
            LeftZ = leftZ,
        };
        Push(_roots[root].Cost + Guess(_roots[root], _views[_viewCount], out _), _viewCount++);
    }

    /// <summary>The shortest way from a root through a view to the goal. Bend is -1 or 1 if it touches the right or left end.</summary>
    double Guess(in Root root, in View v, out int bend)
    {
        double gx = _goalX, gz = _goalZ, ex = v.LeftX - v.RightX, ez = v.LeftZ - v.RightZ;
        double behind = ex * (gz - v.RightZ) - ez * (gx - v.RightX);
        if (behind > 0)
        {
            // The goal lies on this side of the edge: going to the edge and back is as long as going to the goal's mirror image.
            double k = 2 * behind / (ex * ex + ez * ez);
            gx += ez * k; gz -= ex * k;
        }
        double x = gx - root.X, z = gz - root.Z;
        bend = (v.RightX - root.X) * z - (v.RightZ - root.Z) * x < 0 ? -1 : (v.LeftX - root.X) * z - (v.LeftZ - root.Z) * x > 0 ? 1 : 0;
        if (bend == 0) return Length(x, z);
        var (bx, bz) = bend < 0 ? (v.RightX, v.RightZ) : (v.LeftX, v.LeftZ);
        return Length(bx - root.X, bz - root.Z) + Length(gx - bx, gz - bz);
    }

    static double Length(double x, double z) => Math.Sqrt(x * x + z * z);

    void Collect(in View v, List<Vector3> corners)
    {
        int first = corners.Count;
        Guess(_roots[v.Root], v, out int bend);
        if (bend != 0) Add(bend < 0 ? v.RightX : v.LeftX, bend < 0 ? v.RightZ : v.LeftZ, _mesh.Owner[v.Edge]);
        for (int r = v.Root; _roots[r].Before >= 0; r = _roots[r].Before) Add(_roots[r].X, _roots[r].Z, _roots[r].Piece);
        corners.Reverse(first, corners.Count - first);
        // Removes corners at which the path doesn't turn.
        for (int i = corners.Count - 1; i >= first; i--)
        {
            Vector3 a = corners[i - 1], b = corners[i], c = i + 1 < corners.Count ? corners[i + 1] : new((float)_goalX, 0, (float)_goalZ);
            Vector2 along = new(c.X - a.X, c.Z - a.Z), to = new(b.X - a.X, b.Z - a.Z);
            if (MathF.Abs(along.X * to.Y - along.Y * to.X) <= 1e-3f * along.Length()) corners.RemoveAt(i);
        }

        void Add(double x, double z, int piece) => corners.Add(_mesh.At(piece, (float)x, (float)z));
    }

    static void Join(NavMesh mesh, List<Vector3> corners, int areas)
    {
        const float close = 1;
        for (int i = 1; i + 2 < corners.Count; i++)
        {
            Vector3 a = corners[i - 1], b = corners[i], c = corners[i + 1], d = corners[i + 2];
            Vector2 come = new(b.X - a.X, b.Z - a.Z), between = new(c.X - b.X, c.Z - b.Z), go = new(d.X - c.X, d.Z - c.Z);
            float first = come.X * between.Y - come.Y * between.X,
                second = between.X * go.Y - between.Y * go.X,
                whole = come.X * go.Y - come.Y * go.X;
            if (
                between.LengthSquared() > close * close
                || first * second <= 0
                || Vector2.Dot(come, go) < -.1f * come.Length() * go.Length()
            )
                continue;
            // Where the way before the first corner and the way after the second one meet.
            var meet = b + new Vector3(come.X, 0, come.Y) * (second / whole);
            var start = mesh.Nearest(b, .5f, areas);
            if (!start.Exists || mesh.Raycast(start, meet, out var at, areas) || mesh.Raycast(at, c, out _, areas)) continue;
            corners[i] = at.Position;
            corners.RemoveAt(i-- + 1);
        }
    }

    int AddRoot(in Root root)
    {
        if (_rootCount == _roots.Length) Array.Resize(ref _roots, _rootCount * 2);
        _roots[_rootCount] = root;
        return _rootCount++;
    }

    void Push(double guess, int view)
    {
        if (_heapCount == _heap.Length) Array.Resize(ref _heap, _heapCount * 2);
        int i = _heapCount++;
        for (; i > 0 && _heap[(i - 1) / 2].Guess > guess; i = (i - 1) / 2) _heap[i] = _heap[(i - 1) / 2];
        _heap[i] = (guess, view);
    }

    int Pop()
    {
        int top = _heap[0].View, i = 0;
        var last = _heap[--_heapCount];
        while (2 * i + 1 < _heapCount)
        {
            int child = 2 * i + 1;
            if (child + 1 < _heapCount && _heap[child + 1].Guess < _heap[child].Guess) child++;
            if (_heap[child].Guess >= last.Guess) break;
            _heap[i] = _heap[child];
            i = child;
        }
        _heap[i] = last;
        return top;
    }
}
