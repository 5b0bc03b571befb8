using System.Collections.Concurrent;

namespace Engine.Space;

/// <summary>A point on a mesh. Piece is -1 where there is none.</summary>
public readonly record struct NavPoint(int Piece, Vector3 Position)
{
    public static readonly NavPoint None = new(-1, default);
    public bool Exists => Piece >= 0;
}

public sealed partial class NavMesh
{
    const float Bucket = 4;
    /// <summary>How far outside a piece a point may lie and still count as inside, just to allow for rounding.</summary>
    const float Rounding = 1e-4f;

    int _columns, _rows;
    float _lowX, _lowZ;
    int[] _bucketFirst = [], _bucketPieces = [];
    Vector4[] _bounds = []; // low x, low z, high x, high z
    readonly ConcurrentDictionary<int, int[]> _islands = [];

    void MakeGrid()
    {
        _bounds = new Vector4[Pieces];
        for (int p = 0; p < Pieces; p++)
        {
            Vector2 low = new(float.MaxValue), high = new(float.MinValue);
            for (int e = First[p]; e < First[p + 1]; e++)
                (low, high) = (Vector2.Min(low, new(X[e], Z[e])), Vector2.Max(high, new(X[e], Z[e])));
            _bounds[p] = new(low, high.X, high.Y);
        }
        if (Pieces == 0) return;
        (_lowX, _lowZ) = (_bounds.Min(b => b.X), _bounds.Min(b => b.Y));
        (_columns, _rows) = ((int)((_bounds.Max(b => b.Z) - _lowX) / Bucket) + 1, (int)((_bounds.Max(b => b.W) - _lowZ) / Bucket) + 1);
        _bucketFirst = new int[_columns * _rows + 1];
        void Each(Action<int, int> visit)
        {
            for (int p = 0; p < Pieces; p++)
            {
                var (x0, z0, x1, z1) = Buckets(_bounds[p]);
                for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++) visit(z * _columns + x, p);
            }
        }
        Each((bucket, _) => _bucketFirst[bucket + 1]++);
        for (int i = 0; i < _columns * _rows; i++) _bucketFirst[i + 1] += _bucketFirst[i];
        _bucketPieces = new int[_bucketFirst[^1]];
        var next = _bucketFirst.ToArray();
        Each((bucket, piece) => _bucketPieces[next[bucket]++] = piece);
    }

    (int, int, int, int) Buckets(Vector4 b) => (
        Math.Clamp((int)((b.X - _lowX) / Bucket), 0, _columns - 1), Math.Clamp((int)((b.Y - _lowZ) / Bucket), 0, _rows - 1),
        Math.Clamp((int)((b.Z - _lowX) / Bucket), 0, _columns - 1), Math.Clamp((int)((b.W - _lowZ) / Bucket), 0, _rows - 1));

    static bool Allowed(int area, int areas) => (areas >> area & 1) != 0;

    /// <summary>The ground nearest to a point, measured in all three directions.</summary>
    public NavPoint Nearest(Vector3 to, float radius, int areas = NavArea.All) => Nearest(to, radius, areas, -1);

    internal NavPoint Nearest(Vector3 to, float radius, int areas, int island)
    {
        if (Pieces == 0) return NavPoint.None;
        var best = NavPoint.None;
        float least = radius * radius;
        var labels = island < 0 ? null : Islands(areas);
        // Most points lie right on the ground: once that is known, few pieces are near enough to be better.
        foreach (int p in PiecesAt(to.X, to.Z)) Try(p);
        if (best.Exists && MathF.Abs(best.Position.Y - to.Y) < .5f) return best;
        float reach = MathF.Min(MathF.Sqrt(least), 1e6f);
        var (x0, z0, x1, z1) = Buckets(new(to.X - reach, to.Z - reach, to.X + reach, to.Z + reach));
        if ((x1 - x0 + 1) * (z1 - z0 + 1) > Pieces / 4) for (int p = 0; p < Pieces; p++) Try(p);
        else
            for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
                for (int i = _bucketFirst[z * _columns + x]; i < _bucketFirst[z * _columns + x + 1]; i++) Try(_bucketPieces[i]);
        return best;

        void Try(int p)
        {
            var b = _bounds[p];
            float aside = MathF.Max(MathF.Max(b.X - to.X, to.X - b.Z), 0), before = MathF.Max(MathF.Max(b.Y - to.Z, to.Z - b.W), 0);
            if (aside * aside + before * before > least || !Allowed(Area[p], areas) || labels != null && labels[p] != island) return;
            var flat = Closest(p, to.X, to.Z);
            var at = At(p, flat.X, flat.Y);
            float far = (at - to).LengthSquared();
            if (far < least || far == least && !best.Exists) (best, least) = (new(p, at), far);
        }
    }

    ReadOnlySpan<int> PiecesAt(float x, float z)
    {
        int column = (int)MathF.Floor((x - _lowX) / Bucket), row = (int)MathF.Floor((z - _lowZ) / Bucket);
        if (column < 0 || row < 0 || column >= _columns || row >= _rows) return [];
        int from = _bucketFirst[row * _columns + column];
        return _bucketPieces.AsSpan(from, _bucketFirst[row * _columns + column + 1] - from);
    }

    /// <summary>The point of a piece that is nearest in the plane.</summary>
    Vector2 Closest(int piece, float x, float z)
    {
        var p = new Vector2(x, z);
        var best = p;
        float least = float.MaxValue;
        bool inside = true;
        for (int e = First[piece], end = First[piece + 1], last = end - 1; e < end; last = e++)
        {
            Vector2 a = new(X[last], Z[last]), d = new Vector2(X[e], Z[e]) - a, to = p - a;
            if (d.X * to.Y - d.Y * to.X >= 0) continue;
            inside = false;
            var at = a + d * Math.Clamp(Vector2.Dot(to, d) / d.LengthSquared(), 0, 1);
            if ((at - p).LengthSquared() is var far && far < least) (best, least) = (at, far);
        }
        return inside ? p : best;
    }

    /// <summary>Groups of pieces that can be reached from each other on some kinds of ground.</summary>
    internal int[] Islands(int areas) => _islands.TryGetValue(areas, out var known) ? known : _islands[areas] = FindIslands(areas);

    int[] FindIslands(int areas)
    {
        var island = new int[Pieces];
        Array.Fill(island, -1);
        var open = new Stack<int>();
        for (int start = 0; start < Pieces; start++)
        {
            if (island[start] >= 0 || !Allowed(Area[start], areas)) continue;
            island[start] = start;
            open.Push(start);
            while (open.TryPop(out int p))
                for (int e = First[p]; e < First[p + 1]; e++)
                    if (Twin[e] >= 0 && Owner[Twin[e]] is var q && island[q] < 0 && Allowed(Area[q], areas))
                    {
                        island[q] = start;
                        open.Push(q);
                    }
        }
        return island;
    }

    /// <summary>
    /// Walks straight ahead until the ground ends. Returns true if something was in the way; end is the last point reached.
    /// </summary>
    public bool Raycast(NavPoint from, Vector3 to, out NavPoint end, int areas = NavArea.All) =>
        Walk(from, to.X, to.Z, areas, out end, out _);

    /// <summary>The same from any point; if there is no ground within a metre, end is the point itself.</summary>
    public bool Raycast(Vector3 from, Vector3 to, out Vector3 end, int areas = NavArea.All)
    {
        var start = Nearest(from, 1, areas);
        if (!start.Exists) { end = from; return true; }
        bool hit = Walk(start, to.X, to.Z, areas, out var reached, out _);
        end = reached.Position;
        return hit;
    }

    /// <summary>Moves along the ground; the part of the way that a wall blocks continues along the wall.</summary>
    internal NavPoint Slide(NavPoint from, float x, float z, int areas)
    {
        Vector2 wish = new(x - from.Position.X, z - from.Position.Z), rest = wish;
        for (int tries = 0; tries < 4; tries++)
        {
            var start = new Vector2(from.Position.X, from.Position.Z);
            bool hit = Walk(from, start.X + rest.X, start.Y + rest.Y, areas, out from, out int wall);
            if (!hit || wall < 0) break;
            rest -= new Vector2(from.Position.X, from.Position.Z) - start;
            int next = Next(wall);
            var along = Vector2.Normalize(new(X[next] - X[wall], Z[next] - Z[wall]));
            rest = along * Vector2.Dot(rest, along);
            // In a corner, the second wall would send the agent back to the first and so on, so it stands still instead.
            if (rest.LengthSquared() < 1e-10f || Vector2.Dot(rest, wish) <= 0) break;
        }
        return from;
    }

    bool Walk(NavPoint from, float toX, float toZ, int areas, out NavPoint end, out int wall)
    {
        int piece = from.Piece, entry = -1;
        float x = from.Position.X, z = from.Position.Z, reached = 0;
        wall = -1;
        for (int steps = 0; steps < 4096; steps++)
        {
            int exit = Exit(piece, entry, x, z, toX, toZ, areas, out float part);
            if (exit < 0) { end = On(piece, toX, toZ); return false; }
            reached = MathF.Max(reached, part);
            int twin = Twin[exit];
            if (twin < 0 || !Allowed(Area[Owner[twin]], areas)) { wall = exit; break; }
            (piece, entry) = (Owner[twin], twin);
        }
        end = On(piece, x + (toX - x) * reached, z + (toZ - z) * reached);
        return true;
    }

    /// <summary>
    /// Puts the end of a way on its piece. In a sharp corner, a rounding error could leave it some centimetres outside, behind a wall from
    /// which no way leads back.
    /// </summary>
    NavPoint On(int piece, float x, float z)
    {
        var at = Closest(piece, x, z);
        return new(piece, At(piece, at.X, at.Y));
    }

    /// <summary>
    /// The edge through which a straight way leaves a piece, -1 when it ends inside. Where it leaves through a corner, an open edge wins.
    /// </summary>
    int Exit(int piece, int entry, float x, float z, float toX, float toZ, int areas, out float part)
    {
        int exit = -1;
        bool open = false;
        double least = 0;
        part = float.MaxValue;
        float slack = Rounding / MathF.Max(MathF.Sqrt((toX - x) * (toX - x) + (toZ - z) * (toZ - z)), Rounding);
        for (int e = First[piece], end = First[piece + 1]; e < end; e++)
        {
            int n = e + 1 < end ? e + 1 : First[piece];
            if (e == entry) continue;
            double dx = X[n] - X[e], dz = Z[n] - Z[e], after = dx * (toZ - Z[e]) - dz * (toX - X[e]);
            if (after >= 0 || after * after <= Rounding * Rounding * (dx * dx + dz * dz)) continue;
            double before = Math.Max(dx * (z - Z[e]) - dz * (x - X[e]), 0);
            float at = (float)(before / (before - after));
            // Where a piece borders on several others or on a wall, some of its edges lie on one line. The way only crosses one of them.
            double beside = Beside(e, n, x + (toX - x) * at, z + (toZ - z) * at);
            bool passable = Twin[e] >= 0 && Allowed(Area[Owner[Twin[e]]], areas);
            bool wins =
                MathF.Abs(at - part) > slack ? at < part
                : Math.Abs(beside - least) > Rounding ? beside < least
                : passable != open ? passable
                : at < part;
            if (wins) (exit, part, open, least) = (e, at, passable, beside);
        }
        return exit;
    }

    /// <summary>How far a point on the line of an edge lies outside the edge itself.</summary>
    double Beside(int from, int to, float x, float z)
    {
        double dx = X[to] - X[from],
            dz = Z[to] - Z[from],
            length = Math.Sqrt(dx * dx + dz * dz),
            along = (dx * (x - X[from]) + dz * (z - Z[from])) / length;
        return Math.Max(0, Math.Max(-along, along - length));
    }
}
