namespace Engine.Space;

/// <summary>
/// Cuts the inside of outlines into convex pieces: triangles that are as round as possible, from which every unnecessary cut is then
/// removed. All tests use whole numbers and are exact. An edge is a number; its triangle is the number / 3.
/// </summary>
sealed class Triangulation
{
    const int None = -1, Inner = 0, Wall = 1, Open = 2;

    int[] _x = new int[512], _z = new int[512], _edgeOf = new int[512];
    int[] _from = new int[4096], _twin = new int[4096], _next = new int[4096], _before = new int[4096], _number = new int[4096];
    byte[] _kind = new byte[4096];
    int _points, _edges;
    readonly Dictionary<int, int> _pointOf = [];
    readonly Stack<int> _check = new();
    readonly Queue<(int A, int B)> _crossing = new();

    public void Cut(List<List<Corner>> loops, Tile tile, int area, int originX, int originZ)
    {
        Start();
        foreach (var loop in loops) foreach (var c in loop) if (!_pointOf.ContainsKey(c.Key)) _pointOf[c.Key] = AddPoint(c.X, c.Z);
        var inside = new Stack<int>();
        foreach (var loop in loops)
            for (int i = 0; i < loop.Count; i++)
                Fix(_pointOf[loop[i].Key], _pointOf[loop[(i + 1) % loop.Count].Key], loop[i].WallAhead ? Wall : Open);
        foreach (var loop in loops)
            for (int i = 0; i < loop.Count; i++)
                if (Find(_pointOf[loop[i].Key], _pointOf[loop[(i + 1) % loop.Count].Key]) is >= 0 and var edge) inside.Push(edge / 3);
        var ground = Flood(inside);
        Merge(ground);
        Write(ground, tile, area, originX, originZ);
    }

    void Start()
    {
        _points = _edges = 0;
        _pointOf.Clear();
        const int far = 1 << 17;
        Point(-far, -far); Point(far, -far); Point(far, far); Point(-far, far);
        Triangle(0, 1, 2); Triangle(0, 2, 3);
        Join(2, 3);
    }

    int Point(int x, int z)
    {
        if (_points == _x.Length)
        {
            Array.Resize(ref _x, _points * 2);
            Array.Resize(ref _z, _points * 2);
            Array.Resize(ref _edgeOf, _points * 2);
        }
        (_x[_points], _z[_points]) = (x, z);
        return _points++;
    }

    int Triangle(int a, int b, int c)
    {
        if (_edges + 3 > _from.Length)
        {
            int size = _from.Length * 2;
            Array.Resize(ref _from, size); Array.Resize(ref _twin, size); Array.Resize(ref _next, size);
            Array.Resize(ref _before, size); Array.Resize(ref _number, size); Array.Resize(ref _kind, size);
        }
        int e = _edges;
        _edges += 3;
        Set(e, a); Set(e + 1, b); Set(e + 2, c);
        return e;
    }

    void Set(int edge, int from)
    {
        _from[edge] = from;
        _edgeOf[from] = edge;
        _twin[edge] = None;
        _kind[edge] = Inner;
    }

    void Join(int a, int b)
    {
        if (a >= 0) _twin[a] = b;
        if (b >= 0) _twin[b] = a;
    }

    static int Next(int e) => e % 3 == 2 ? e - 2 : e + 1;
    static int Before(int e) => e % 3 == 0 ? e + 2 : e - 1;
    int To(int e) => _from[Next(e)];

    /// <summary>Above 0 when c lies to the left of the way from a to b.</summary>
    long Turn(int a, int b, int c) => (long)(_x[b] - _x[a]) * (_z[c] - _z[a]) - (long)(_z[b] - _z[a]) * (_x[c] - _x[a]);

    bool InCircle(int a, int b, int c, int p)
    {
        long ax = _x[a] - _x[p], az = _z[a] - _z[p], bx = _x[b] - _x[p], bz = _z[b] - _z[p], cx = _x[c] - _x[p], cz = _z[c] - _z[p];
        return (Int128)(ax * ax + az * az) * (bx * cz - cx * bz)
                - (Int128)(bx * bx + bz * bz) * (ax * cz - cx * az)
                + (Int128)(cx * cx + cz * cz) * (ax * bz - bx * az)
            > 0;
    }

    int AddPoint(int x, int z)
    {
        int p = Point(x, z), e = _edges - 3;
        for (int k = 0; k < 3;)
            if (Turn(_from[e], To(e), p) < 0) { e = _twin[e]; k = 0; }
            else { e = Next(e); k++; }

        // The triangle keeps the edge e; two new ones take the others. A point on an edge leaves a flat triangle, which the check flips.
        int b = Next(e), c = Before(e), u = _from[e], v = _from[b], w = _from[c], beyondB = _twin[b], beyondC = _twin[c];
        int second = Triangle(v, w, p), third = Triangle(w, u, p);
        Join(second, beyondB);
        Join(third, beyondC);
        Set(c, p);
        Join(b, second + 2); Join(second + 1, third + 2); Join(third + 1, c);
        _from[b] = v;
        _edgeOf[u] = e; _edgeOf[v] = b;
        _check.Push(e); _check.Push(second); _check.Push(third);
        while (_check.TryPop(out int edge))
        {
            int twin = _twin[edge];
            if (twin < 0) continue;
            int q = _from[Before(twin)], from = _from[edge], to = To(edge);
            if (Turn(from, to, p) != 0 && !InCircle(from, to, p, q)) continue;
            Flip(edge);
            _check.Push(edge);
            _check.Push(Before(twin));
        }
        return p;
    }

    /// <summary>Flips the edge u-v between p and q to p-q. The edge keeps its start and now leads to q, its twin to p.</summary>
    void Flip(int a)
    {
        int b = _twin[a], an = Next(a), bn = Next(b), p = _from[Before(a)], q = _from[Before(b)], u = _from[a], v = _from[b];
        int beyondA = _twin[an], beyondB = _twin[bn];
        (_kind[a], _kind[b]) = (_kind[bn], _kind[an]);
        _kind[an] = _kind[bn] = Inner;
        Join(a, beyondB); Join(b, beyondA); Join(an, bn);
        (_from[an], _from[bn]) = (q, p);
        (_edgeOf[u], _edgeOf[v], _edgeOf[q], _edgeOf[p]) = (a, b, an, bn);
    }

    int Find(int a, int b)
    {
        int start = _edgeOf[a], e = start;
        do { if (To(e) == b) return e; e = _twin[Before(e)]; } while (e != start && e >= 0);
        // At a corner of the outermost square, the turn ends; the rest is reached in the other direction.
        if (e < 0) for (e = start; _twin[e] >= 0;) if (To(e = Next(_twin[e])) == b) return e;
        return None;
    }

    /// <summary>Makes the straight line between two points an edge, by flipping everything that crosses it.</summary>
    void Fix(int a, int b, int kind)
    {
        // A lobe that is so thin that straightening has closed it begins and ends at the same point.
        while (a != b && Find(a, b) is var edge)
        {
            if (edge >= 0) { _kind[edge] = _kind[_twin[edge]] = (byte)kind; return; }
            int between = Crossing(a, b);
            if (between >= 0) { Fix(a, between, kind); a = between; continue; }
            for (int tries = 0; _crossing.TryDequeue(out var c); tries++)
            {
                if (tries > 100_000) throw new InvalidOperationException($"outline crosses itself near {_x[a]},{_z[a]}");
                int e = Find(c.A, c.B);
                if (e < 0) continue;
                int p = _from[Before(e)], q = _from[Before(_twin[e])];
                if (Math.Sign(Turn(p, q, c.A)) * Math.Sign(Turn(p, q, c.B)) >= 0) { _crossing.Enqueue(c); continue; }
                Flip(e);
                if (p != a && p != b && q != a && q != b && Math.Sign(Turn(a, b, p)) * Math.Sign(Turn(a, b, q)) < 0)
                    _crossing.Enqueue((p, q));
            }
        }
    }

    /// <summary>Collects the edges that cross the line; returns a point that lies on it instead, if there is one.</summary>
    int Crossing(int a, int b)
    {
        _crossing.Clear();
        int e = _edgeOf[a];
        while (true)
        {
            int right = To(e), left = _from[Before(e)];
            if (Turn(a, b, right) == 0 && Ahead(a, b, right)) return right;
            if (Turn(a, b, right) < 0 && Turn(a, b, left) > 0) break;
            e = _twin[Before(e)];
        }
        for (e = Next(e); ;)
        {
            _crossing.Enqueue((_from[e], To(e)));
            int twin = _twin[e], apex = _from[Before(twin)];
            if (apex == b) return None;
            long side = Turn(a, b, apex);
            if (side == 0) return apex;
            e = side > 0 ? Next(twin) : Before(twin);
        }
    }

    bool Ahead(int a, int b, int c) => (long)(_x[b] - _x[a]) * (_x[c] - _x[a]) + (long)(_z[b] - _z[a]) * (_z[c] - _z[a]) > 0;

    /// <summary>Spreads from the triangles along the outlines to all ground inside.</summary>
    bool[] Flood(Stack<int> open)
    {
        var inside = new bool[_edges / 3];
        while (open.TryPop(out int t))
        {
            if (inside[t]) continue;
            inside[t] = true;
            for (int e = t * 3; e < t * 3 + 3; e++) if (_kind[e] == Inner && _twin[e] >= 0) open.Push(_twin[e] / 3);
        }
        return inside;
    }

    /// <summary>Removes cuts, longest first, as long as the joined piece stays convex.</summary>
    void Merge(bool[] ground)
    {
        var cuts = new List<(long Length, int Edge)>();
        for (int e = 0; e < _edges; e++)
        {
            (_next[e], _before[e]) = (Next(e), Before(e));
            if (_kind[e] != Inner || _twin[e] < e || !ground[e / 3]) continue;
            long x = _x[To(e)] - _x[_from[e]], z = _z[To(e)] - _z[_from[e]];
            cuts.Add((-(x * x + z * z), e));
        }
        cuts.Sort();
        foreach (var (_, e) in cuts)
        {
            int t = _twin[e];
            if (
                Turn(_from[_before[e]], _from[e], _from[_next[_next[t]]]) < 0
                || Turn(_from[_before[t]], _from[t], _from[_next[_next[e]]]) < 0
            )
                continue;
            Connect(_before[e], _next[t]);
            Connect(_before[t], _next[e]);
            _next[e] = _next[t] = None;
        }
    }

    void Connect(int a, int b) => (_next[a], _before[b]) = (b, a);

    void Write(bool[] ground, Tile tile, int area, int originX, int originZ)
    {
        int first = tile.X.Count, count = first;
        Array.Fill(_number, None, 0, _edges);
        for (int start = 0; start < _edges; start++)
        {
            if (!ground[start / 3] || _next[start] < 0 || _number[start] >= 0) continue;
            for (int e = start; _number[e] < 0; e = _next[e])
            {
                _number[e] = count++;
                tile.X.Add(_x[_from[e]] + originX);
                tile.Z.Add(_z[_from[e]] + originZ);
                tile.Behind.Add(_kind[e] switch { Wall => Tile.Wall, Open => Tile.Open, _ => _twin[e] });
            }
            tile.First.Add(count);
            tile.Area.Add(area);
            tile.Sheet.Add(tile.Sheets.Count - 1);
        }
        for (int i = first; i < count; i++) if (tile.Behind[i] >= 0) tile.Behind[i] = _number[tile.Behind[i]];
    }
}
