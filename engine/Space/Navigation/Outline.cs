/*
 * Turns the squares of one sheet into closed loops of corners on a whole-number grid. Trace cuts
 * each square into short directed pieces, chains them into rough loops through _head, and then
 * chooses which corners to keep. From there on _kept holds only indexes into _rough, so a dropped
 * corner can come back when straightened walls cross. The buffers are reused: Loops holds the
 * result of the last Trace, and _head must be all zero when the next one starts.
 */
namespace Engine.Space;

/// <summary>Follows the edge of a sheet and straightens it.</summary>
sealed class Outline(int side)
{
    /// <summary>How far a straightened wall may be off, in steps: 7 cm at samples 25 cm apart.</summary>
    const int Tolerance = 72;
    /// <summary>Islands smaller than this (in square steps) are noise.</summary>
    const long Smallest = 4L * Tile.Grain * Tile.Grain;

    /// <summary>
    /// Next and _head store a piece's index plus one, so a cleared array means empty chains and 0
    /// ends a chain. From becomes -1 once the piece is part of a loop.
    /// </summary>
    record struct Piece(int From, int To, bool Wall, int Square, int Next);

    readonly List<Piece> _pieces = [];
    readonly int[] _head = new int[(side + 1) * (side + 1) * 3];
    /// <summary>
    /// Three keys per sample: the sample itself, the crossing towards larger x (+1) and the one
    /// towards larger z (+2). Squares that share a side get the same keys there, which is how their
    /// pieces connect. Not cleared, as a place is written before a piece uses it.
    /// </summary>
    readonly (int X, int Z)[] _at = new (int, int)[(side + 1) * (side + 1) * 3];
    readonly List<List<Corner>> _rough = [];
    /// <summary>
    /// Ascending indexes into the loop at the same position in _rough.
    /// </summary>
    readonly List<List<int>> _kept = [];
    public readonly List<List<Corner>> Loops = [];

    public void Trace(Floors floors, List<int> squares, int sheet)
    {
        _pieces.Clear();
        _rough.Clear();
        foreach (int square in squares) AddSquare(floors, square, sheet);
        for (int i = 0; i < _pieces.Count; i++) if (_pieces[i].From >= 0) Follow(i);
        Straighten();
    }

    /// <summary>The edge of the ground inside one square: along its sides where the neighbour is no part of the sheet, and across it where room ends.</summary>
    void AddSquare(Floors floors, int square, int sheet)
    {
        var all = floors.All;
        ref var a = ref all[square];
        int x = floors.TileX(a.Column), z = floors.TileZ(a.Column), node = (z * (side + 1) + x) * 3, up = (side + 1) * 3;
        // The floors to the east, to the north and north of the east one must exist, as they are
        // read without a test. Only Same accepts a missing neighbour.
        Span<float> room = [a.Room, all[a.East].Room, all[all[a.East].North].Room, all[a.North].Room];
        Span<int> corner = [node, node + 3, node + 3 + up, node + up], crossing = [node + 1, node + 5, node + 1 + up, node + 2];
        Span<bool> shared = [Same(a.South), Same(a.East), Same(a.North), Same(a.West)];
        bool Same(int floor) => floor >= 0 && all[floor].Sheet == sheet;
        for (int k = 0; k < 4; k++) _at[corner[k]] = ((x + (k is 1 or 2 ? 1 : 0)) * Tile.Grain, (z + (k > 1 ? 1 : 0)) * Tile.Grain);
        // Starting at a corner without room makes the walk enter the ground before it leaves, so
        // entry is set when a wall needs it. With room only at corner 0, start is 1, side 3 sets
        // the entry and side 0 adds the wall from crossing[0] to crossing[3]. With room everywhere
        // no wall is added.
        int start = 0;
        while (start < 4 && room[start] > 0) start++;
        int entry = -1;
        for (int k = start % 4, steps = 0; steps < 4; k = (k + 1) % 4, steps++)
        {
            int next = (k + 1) % 4;
            bool inside = room[k] > 0, stays = room[next] > 0;
            if (!inside && !stays) continue;
            if (inside != stays) Cross(k < 2 ? k : next, k < 2 ? next : k, crossing[k], corner, room);
            if (!inside) entry = crossing[k];
            if (!shared[k]) Add(inside ? corner[k] : entry, stays ? corner[next] : crossing[k], false, square);
            if (!stays) Add(crossing[k], entry, true, square);
        }
    }

    /// <summary>Where between two samples the room ends. Always seen from the lower one, so that neighbours get the same point.</summary>
    void Cross(int low, int high, int key, Span<int> corner, Span<float> room)
    {
        // One room is above zero and the other is not, so the divisor is never 0. Rooms 3 and -1
        // put the point at three quarters of the side. The clamp keeps a crossing off both
        // samples: rooms 1 and 0 give Grain - 1.
        int part = Math.Clamp((int)MathF.Round(room[low] / (room[low] - room[high]) * Tile.Grain), 1, Tile.Grain - 1);
        var (x, z) = _at[corner[low]];
        _at[key] = x != _at[corner[high]].X ? (x + part, z) : (x, z + part);
    }

    void Add(int from, int to, bool wall, int square)
    {
        _pieces.Add(new(from, to, wall, square, _head[from]));
        _head[from] = _pieces.Count;
    }

    /// <summary>
    /// Walks on until no unused piece starts where the last one ended. A corner takes its kind from
    /// the piece that leaves it.
    /// </summary>
    void Follow(int first)
    {
        var loop = new List<Corner>();
        for (int i = first; i >= 0;)
        {
            var p = _pieces[i];
            loop.Add(new(_at[p.From].X, _at[p.From].Z, p.From, p.Wall));
            _pieces[i] = p with { From = -1 };
            // Two squares that touch at a corner stay apart: the outline continues in its own square.
            int next = -1;
            for (int k = _head[p.To] - 1; k >= 0; k = _pieces[k].Next - 1)
                if (_pieces[k].From >= 0 && (next < 0 || _pieces[k].Square == p.Square)) next = k;
            if (next < 0) _head[p.To] = 0;
            i = next;
        }
        _rough.Add(loop);
    }

    void Straighten()
    {
        // Follow leaves entries behind, which the next Trace would take for indexes into its own
        // pieces.
        Array.Clear(_head);
        _kept.Clear();
        Loops.Clear();
        _rough.RemoveAll(IsNoise);
        foreach (var loop in _rough) _kept.Add(Straight(loop));
        // Ends because each round that returns true puts back at least one corner of a limited
        // number.
        while (Untangle()) { }
        for (int i = 0; i < _rough.Count; i++) Loops.Add(_kept[i].ConvertAll(k => _rough[i][k]));
    }

    /// <summary>
    /// The sum is twice the signed area, hence 2 * Smallest. Outer edges come out positive and
    /// holes negative, so holes stay however small, and so does an island with a seam. An island of
    /// three whole squares gives 6 * Grain * Grain, less than 8, and goes.
    /// </summary>
    static bool IsNoise(List<Corner> loop)
    {
        long area = 0;
        for (int i = 0; i < loop.Count; i++)
            area += (long)loop[i].X * loop[(i + 1) % loop.Count].Z - (long)loop[(i + 1) % loop.Count].X * loop[i].Z;
        return loop.Count < 3 || area == 0 || area > 0 && area < 2 * Smallest && loop.TrueForAll(c => c.WallAhead);
    }

    /// <summary>Keeps the corners that matter: where kinds of edges meet, where a seam turns, and where a wall bends.</summary>
    static List<int> Straight(List<Corner> loop)
    {
        var kept = new List<int>();
        for (int i = 0; i < loop.Count; i++) if (IsFixed(loop, i)) kept.Add(i);
        if (kept.Count == 0) kept.Add(0);
        int first = kept[0];
        // Turns the loop so that the first kept corner has index 0 and the last stretch can run up
        // to loop.Count without wrapping. The list in _rough itself changes, so the kept indexes
        // fit it.
        if (first > 0)
        {
            var start = loop.GetRange(0, first);
            loop.RemoveRange(0, first);
            loop.AddRange(start);
        }
        for (int i = 0; i < kept.Count; i++) kept[i] -= first;
        for (int i = 0; i < kept.Count; i++)
        {
            int from = kept[i], to = i + 1 < kept.Count ? kept[i + 1] : loop.Count;
            int bend = loop[from].WallAhead ? Farthest(loop, from, to) : -1;
            // Stepping i back tests the shortened stretch again until its farthest corner is
            // within Tolerance. Below three corners the bend is taken however small it is, as two
            // corners enclose nothing.
            if (bend >= 0 && (kept.Count < 3 || Off(loop, from, to, bend) > Tolerance)) kept.Insert(i-- + 1, bend);
        }
        return kept;
    }

    static bool IsFixed(List<Corner> loop, int i)
    {
        Corner before = loop[(i + loop.Count - 1) % loop.Count], c = loop[i], after = loop[(i + 1) % loop.Count];
        if (before.WallAhead != c.WallAhead) return true;
        return !c.WallAhead && (long)(c.X - before.X) * (after.Z - c.Z) != (long)(c.Z - before.Z) * (after.X - c.X);
    }

    /// <summary>The corner between two others that is farthest from their line, -1 when there is none.</summary>
    static int Farthest(List<Corner> loop, int from, int to)
    {
        int best = -1;
        // Starts below zero so that a corner exactly on the line counts too.
        double far = -1;
        for (int i = from + 1; i < to; i++) if (Off(loop, from, to, i) is var off && off > far) (best, far) = (i, off);
        return best;
    }

    /// <summary>
    /// Measures to the stretch between the corners, not to the endless line: from (0,0)-(100,0) to
    /// (130,40) t is cut to 1 and the result is 50. If both ends are the same corner, it is the
    /// distance to that corner.
    /// </summary>
    static double Off(List<Corner> loop, int from, int to, int i)
    {
        Corner a = loop[from % loop.Count], b = loop[to % loop.Count], c = loop[i % loop.Count];
        double x = b.X - a.X, z = b.Z - a.Z, u = c.X - a.X, v = c.Z - a.Z, length = x * x + z * z;
        double t = length == 0 ? 0 : Math.Clamp((u * x + v * z) / length, 0, 1);
        return Math.Sqrt((u - x * t) * (u - x * t) + (v - z * t) * (v - z * t));
    }

    /// <summary>The straightened walls of a narrow gap can cross each other. Both get a corner back until none do.</summary>
    bool Untangle()
    {
        var edges = new List<(Corner A, Corner B, int Loop, int From, int To)>();
        for (int l = 0; l < _kept.Count; l++)
            for (int i = 0; i < _kept[l].Count; i++)
            {
                int from = _kept[l][i], to = _kept[l][(i + 1) % _kept[l].Count];
                // The edge that closes the loop counts on past the end: 9 to 0 in a loop of 12
                // becomes 9 to 12, so Farthest can run upwards.
                edges.Add((_rough[l][from], _rough[l][to], l, from, to <= from ? to + _rough[l].Count : to));
            }
        // In order of the smaller x, the inner loop may stop at the first edge that begins beyond
        // the current one.
        edges.Sort((a, b) => Math.Min(a.A.X, a.B.X).CompareTo(Math.Min(b.A.X, b.B.X)));
        var bends = new HashSet<(int Loop, int At)>();
        for (int i = 0; i < edges.Count; i++)
            for (int k = i + 1; k < edges.Count && Math.Min(edges[k].A.X, edges[k].B.X) <= Math.Max(edges[i].A.X, edges[i].B.X); k++)
                if (Crosses(edges[i].A, edges[i].B, edges[k].A, edges[k].B)) { Bend(edges[i]); Bend(edges[k]); }
        // The corner lies strictly between two kept ones, so the search misses it and returns the
        // complement of its place.
        foreach (var (loop, at) in bends) _kept[loop].Insert(~_kept[loop].BinarySearch(at), at);
        return bends.Count > 0;

        void Bend((Corner A, Corner B, int Loop, int From, int To) e)
        {
            if (e.A.WallAhead && Farthest(_rough[e.Loop], e.From, e.To) is >= 0 and var at) bends.Add((e.Loop, at % _rough[e.Loop].Count));
        }
    }

    /// <summary>
    /// Edges that share a corner may meet there; any other touch counts as crossing. The z test
    /// keeps apart edges on one line, where each Side is 0. The x ranges already overlap for the
    /// pairs Untangle passes in.
    /// </summary>
    static bool Crosses(Corner a, Corner b, Corner c, Corner d)
    {
        if (a.Key == c.Key || a.Key == d.Key || b.Key == c.Key || b.Key == d.Key) return false;
        if (Math.Max(a.Z, b.Z) < Math.Min(c.Z, d.Z) || Math.Max(c.Z, d.Z) < Math.Min(a.Z, b.Z)) return false;
        return Side(a, b, c) * Side(a, b, d) <= 0 && Side(c, d, a) * Side(c, d, b) <= 0;
    }

    /// <summary>
    /// 1 when c lies left of the way from a to b (x to the right, z up), -1 right, 0 on the line.
    /// </summary>
    static int Side(Corner a, Corner b, Corner c) => Math.Sign((long)(b.X - a.X) * (c.Z - a.Z) - (long)(b.Z - a.Z) * (c.X - a.X));
}
