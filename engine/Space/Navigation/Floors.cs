namespace Engine.Space;

/// <summary>One spot on which an agent could stand.</summary>
struct Floor
{
    public int Column, Area;
    public float Y;
    /// <summary>Above 0 on walkable ground; how fast it approaches 0 shows where the edge lies between two samples.</summary>
    public float Open;
    /// <summary>Room around the spot beyond the radius of the agent: the mesh is where it is above 0.</summary>
    public float Room;
    /// <summary>Neighbours that can be stepped to, -1 where there is none.</summary>
    public int East, North, West, South;
    public Vector2 Edge;
    /// <summary>The sheet that the square with this spot as its low corner belongs to.</summary>
    public int Sheet;
}

/// <summary>Samples the sources around one tile and measures at each spot how much room an agent has there.</summary>
sealed class Floors
{
    readonly NavSettings _settings;
    readonly float _cell, _steepest, _link;
    readonly int _margin;
    public readonly int Side, Row;
    public Floor[] All = new Floor[16384];
    public int Count;
    Floor[] _raw = new Floor[16384];
    readonly int[] _first;
    readonly List<(Vector3 A, Vector3 B, Vector3 C)> _walls = [];
    Vector2 _origin;

    public Floors(NavSettings settings)
    {
        _settings = settings;
        _cell = settings.Grain;
        _steepest = MathF.Tan(settings.Slope * MathF.PI / 180);
        _link = MathF.Max(settings.Step, _cell * _steepest * 1.02f);
        _margin = (int)MathF.Ceiling(settings.Radius / _cell) + 2;
        Side = settings.TileCells;
        Row = Side + 1 + 2 * _margin;
        _first = new int[Row * Row + 1];
    }

    public int TileX(int column) => column % Row - _margin;
    public int TileZ(int column) => column / Row - _margin;
    float X(int column) => _origin.X + column % Row * _cell;
    float Z(int column) => _origin.Y + column / Row * _cell;

    public void Sample(int tileX, int tileZ, IReadOnlyList<NavSource> sources)
    {
        _origin = new Vector2(tileX, tileZ) * _settings.TileSize - new Vector2(_margin * _cell);
        Count = 0;
        _walls.Clear();
        var reach = new Vector3(_settings.Radius + 2 * _cell);
        var near = sources.Where(s => Overlaps(s.Bounds.Low - reach, s.Bounds.High + reach)).ToList();
        foreach (var source in near)
            if (source is GroundSource ground) Add(ground.Terrain);
            else if (source is MeshSource mesh) Add(mesh);
        SortColumns();
        foreach (var area in near.OfType<AreaSource>()) Mark(area);
        Link();
        MeasureRoom();
        foreach (var source in near)
            if (source is CylinderSource c)
                KeepAway(c.Bounds, c.Foot.Y, c.Foot.Y + c.Height, (x, z) => new Vector2(x - c.Foot.X, z - c.Foot.Z).Length() - c.Radius);
            else if (source is BoxSource b) KeepAway(b.Bounds, b.Center.Y - b.Size.Y / 2, b.Center.Y + b.Size.Y / 2,
                (x, z) => Upright.Distance(Upright.Local(b.Center, b.Yaw, x, z), new Vector2(b.Size.X, b.Size.Z) / 2));
        foreach (var (a, b, c) in _walls) KeepAway(a, b, c);
    }

    bool Overlaps(Vector3 low, Vector3 high)
    {
        float size = (Row - 1) * _cell;
        return low.X <= _origin.X + size && high.X >= _origin.X && low.Z <= _origin.Y + size && high.Z >= _origin.Y;
    }

    /// <summary>Columns of the grid under a box, first and last in each direction.</summary>
    (int X0, int Z0, int X1, int Z1) Under(Vector3 low, Vector3 high, float more) => (
        Math.Max(0, (int)MathF.Ceiling((low.X - more - _origin.X) / _cell)),
        Math.Max(0, (int)MathF.Ceiling((low.Z - more - _origin.Y) / _cell)),
        Math.Min(Row - 1, (int)MathF.Floor((high.X + more - _origin.X) / _cell)),
        Math.Min(Row - 1, (int)MathF.Floor((high.Z + more - _origin.Y) / _cell))
    );

    void Add(int column, float y, float open)
    {
        if (Count == _raw.Length) Array.Resize(ref _raw, Count * 2);
        _raw[Count++] = new Floor { Column = column, Y = y, Open = open, Edge = new(float.PositiveInfinity) };
    }

    void Add(Terrain terrain)
    {
        for (int column = 0; column < Row * Row; column++)
        {
            float x = X(column), z = Z(column);
            if (terrain.Contains(x, z)) Add(column, terrain.HeightAt(x, z), _steepest - terrain.SteepnessAt(x, z));
        }
    }

    void Add(MeshSource mesh)
    {
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Vertices[mesh.Indices[i]], b = mesh.Vertices[mesh.Indices[i + 1]], c = mesh.Vertices[mesh.Indices[i + 2]];
            var normal = Vector3.Cross(b - a, c - a);
            float flat = new Vector2(normal.X, normal.Z).Length(), up = MathF.Abs(normal.Y);
            if (flat == 0 && up == 0 || !Overlaps(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)))) continue;
            if (flat > up * _steepest) _walls.Add((a, b, c));
            else Add(a, b, c, normal);
        }
    }

    /// <summary>Reaches a little over the edge of the triangle, or people would fall through the cracks between planks.</summary>
    void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        const float crack = .04f;
        if (normal.Y > 0) (b, c) = (c, b);
        var (x0, z0, x1, z1) = Under(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)), crack);
        for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
        {
            var p = new Vector3(X(z * Row + x), 0, Z(z * Row + x));
            if (Outside(a, b, p) > crack || Outside(b, c, p) > crack || Outside(c, a, p) > crack) continue;
            Add(z * Row + x, a.Y - ((p.X - a.X) * normal.X + (p.Z - a.Z) * normal.Z) / normal.Y, 1);
        }
    }

    static float Outside(Vector3 a, Vector3 b, Vector3 p)
    {
        float x = b.X - a.X, z = b.Z - a.Z;
        return ((p.X - a.X) * z - (p.Z - a.Z) * x) / MathF.Max(MathF.Sqrt(x * x + z * z), 1e-6f);
    }

    /// <summary>Groups the spots by column, lowest first, and drops those without headroom.</summary>
    void SortColumns()
    {
        Array.Clear(_first);
        for (int i = 0; i < Count; i++) _first[_raw[i].Column + 1]++;
        for (int c = 0; c < Row * Row; c++) _first[c + 1] += _first[c];
        if (All.Length < Count) All = new Floor[_raw.Length];
        var next = _first.AsSpan().ToArray();
        for (int i = 0; i < Count; i++)
        {
            int at = next[_raw[i].Column]++;
            for (; at > _first[_raw[i].Column] && All[at - 1].Y > _raw[i].Y; at--) All[at] = All[at - 1];
            All[at] = _raw[i];
        }
        int kept = 0;
        for (int c = 0, from = 0; c < Row * Row; c++)
        {
            int to = _first[c + 1];
            _first[c] = kept;
            for (int i = from; i < to; i++) if (i + 1 == to || All[i + 1].Y - All[i].Y >= _settings.Height) All[kept++] = All[i];
            from = to;
        }
        _first[Row * Row] = Count = kept;
    }

    void Mark(AreaSource area)
    {
        var (x0, z0, x1, z1) = Under(area.Bounds.Low, area.Bounds.High, _cell);
        for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
        {
            int column = z * Row + x;
            float aside = Upright.Distance(
                Upright.Local(area.Center, area.Yaw, X(column), Z(column)),
                new Vector2(area.Size.X, area.Size.Z) / 2
            );
            for (int i = _first[column]; i < _first[column + 1]; i++)
            {
                float outside = MathF.Max(aside, MathF.Abs(All[i].Y - area.Center.Y) - area.Size.Y / 2);
                if (area.Area == NavArea.Nothing) All[i].Open = MathF.Min(All[i].Open, outside);
                else if (outside <= 0) All[i].Area = area.Area;
            }
        }
    }

    void Link()
    {
        for (int i = 0; i < Count; i++) All[i].East = All[i].North = All[i].West = All[i].South = -1;
        for (int i = 0; i < Count; i++)
        {
            int column = All[i].Column;
            if (column % Row < Row - 1 && Mutual(i, column + 1) is >= 0 and var east) (All[i].East, All[east].West) = (east, i);
            if (column / Row < Row - 1 && Mutual(i, column + Row) is >= 0 and var north) (All[i].North, All[north].South) = (north, i);
        }
    }

    int Mutual(int floor, int column)
    {
        int other = Nearest(floor, column);
        return other >= 0 && Nearest(other, All[floor].Column) == floor ? other : -1;
    }

    int Nearest(int floor, int column)
    {
        int best = -1;
        float least = float.MaxValue;
        for (int i = _first[column]; i < _first[column + 1]; i++)
        {
            float rise = MathF.Abs(All[i].Y - All[floor].Y);
            // If one of the two is no ground anyway, the link only shows where the edge lies.
            if (rise < least && (rise <= _link || All[i].Open <= 0 || All[floor].Open <= 0)) (best, least) = (i, rise);
        }
        return best;
    }

    /// <summary>
    /// Each spot learns the nearest point where the ground ends, which is passed on from neighbour to neighbour in two sweeps.
    /// </summary>
    void MeasureRoom()
    {
        bool any = false;
        for (int i = 0; i < Count; i++)
        {
            ref var f = ref All[i];
            if (f.Open <= 0) { any = true; continue; }
            int x = f.Column % Row, z = f.Column / Row;
            if (x < Row - 1) any |= Border(ref f, f.East, 1, 0);
            if (x > 0) any |= Border(ref f, f.West, -1, 0);
            if (z < Row - 1) any |= Border(ref f, f.North, 0, 1);
            if (z > 0) any |= Border(ref f, f.South, 0, -1);
        }
        if (any)
        {
            for (int z = 0; z < Row; z++)
            {
                for (int i = _first[z * Row]; i < _first[(z + 1) * Row]; i++) Learn(ref All[i], All[i].West, All[i].South);
                for (int i = _first[(z + 1) * Row] - 1; i >= _first[z * Row]; i--) Learn(ref All[i], All[i].East, -1);
            }
            for (int z = Row - 1; z >= 0; z--)
            {
                for (int i = _first[(z + 1) * Row] - 1; i >= _first[z * Row]; i--) Learn(ref All[i], All[i].East, All[i].North);
                for (int i = _first[z * Row]; i < _first[(z + 1) * Row]; i++) Learn(ref All[i], All[i].West, -1);
            }
        }
        for (int i = 0; i < Count; i++)
        {
            ref var f = ref All[i];
            f.Room =
                f.Open <= 0 ? -_settings.Radius - _cell
                : float.IsInfinity(f.Edge.X) ? 9
                : (f.Edge - At(f.Column)).Length() - _settings.Radius;
        }
    }

    Vector2 At(int column) => new(X(column), Z(column));

    bool Border(ref Floor f, int neighbour, int x, int z)
    {
        float part = .5f;
        if (neighbour >= 0)
        {
            if (All[neighbour].Open > 0) return false;
            part = f.Open / (f.Open - All[neighbour].Open);
        }
        Learn(ref f, At(f.Column) + new Vector2(x, z) * part * _cell);
        return true;
    }

    void Learn(ref Floor f, int beside, int before)
    {
        if (f.Open <= 0) return;
        if (beside >= 0) Learn(ref f, All[beside].Edge);
        if (before < 0) return;
        Learn(ref f, All[before].Edge);
        if (All[before].West >= 0) Learn(ref f, All[All[before].West].Edge);
        if (All[before].East >= 0) Learn(ref f, All[All[before].East].Edge);
    }

    void Learn(ref Floor f, Vector2 edge)
    {
        if (float.IsInfinity(edge.X)) return;
        var at = At(f.Column);
        if (float.IsInfinity(f.Edge.X) || (edge - at).LengthSquared() < (f.Edge - at).LengthSquared()) f.Edge = edge;
    }

    void KeepAway((Vector3 Low, Vector3 High) bounds, float low, float high, Func<float, float, float> distance)
    {
        var (x0, z0, x1, z1) = Under(bounds.Low, bounds.High, _settings.Radius + 2 * _cell);
        for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
        {
            int column = z * Row + x;
            for (int i = _first[column]; i < _first[column + 1]; i++)
                if (low < All[i].Y + _settings.Height && high > All[i].Y + _settings.Step)
                    All[i].Room = MathF.Min(All[i].Room, distance(X(column), Z(column)) - _settings.Radius);
        }
    }

    /// <summary>A steep triangle only blocks with the part that is between the knees and the head of someone standing next to it.</summary>
    void KeepAway(Vector3 a, Vector3 b, Vector3 c)
    {
        Span<Vector3> part = stackalloc Vector3[8], rest = stackalloc Vector3[8];
        var (x0, z0, x1, z1) = Under(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)), _settings.Radius + 2 * _cell);
        for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
        {
            int column = z * Row + x;
            for (int i = _first[column]; i < _first[column + 1]; i++)
            {
                (part[0], part[1], part[2]) = (a, b, c);
                int n = Cut(part[..3], rest, All[i].Y + _settings.Step, 1);
                n = Cut(rest[..n], part, All[i].Y + _settings.Height, -1);
                if (n > 0) All[i].Room = MathF.Min(All[i].Room, Distance(part[..n], At(column)) - _settings.Radius);
            }
        }
    }

    /// <summary>The part of a polygon above (side 1) or below (-1) a height.</summary>
    static int Cut(ReadOnlySpan<Vector3> from, Span<Vector3> to, float height, int side)
    {
        int n = 0;
        for (int i = 0; i < from.Length; i++)
        {
            Vector3 a = from[i], b = from[(i + 1) % from.Length];
            float over = (a.Y - height) * side, next = (b.Y - height) * side;
            if (over > 0) to[n++] = a;
            if (over > 0 != next > 0) to[n++] = Vector3.Lerp(a, b, over / (over - next));
        }
        return n;
    }

    static float Distance(ReadOnlySpan<Vector3> polygon, Vector2 p)
    {
        float least = float.MaxValue;
        bool left = false, right = false;
        for (int i = 0; i < polygon.Length; i++)
        {
            Vector3 s = polygon[i], e = polygon[(i + 1) % polygon.Length];
            Vector2 a = new(s.X, s.Z), d = new(e.X - s.X, e.Z - s.Z), to = p - a;
            float turn = d.X * to.Y - d.Y * to.X;
            left |= turn >= 0; right |= turn <= 0;
            float t = Math.Clamp(Vector2.Dot(to, d) / MathF.Max(d.LengthSquared(), 1e-9f), 0, 1);
            least = MathF.Min(least, (to - d * t).Length());
        }
        return left && right ? least : -least;
    }
}
