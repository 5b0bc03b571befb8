/*
 * Builds the mesh's final edge arrays from the tiles' separate pieces and links edges with their
 * twins. Join collects the open edges and sorts them by line, Touch records the stretches that two
 * of them share, and Write splits the edges there and fills in the twins. Places are compared in
 * whole grid steps and scaled only for output and height tests. Collect and Write must count edges
 * in the same order, since contacts are found by that number. The lists are never cleared, so one
 * instance serves one Join.
 */
namespace Engine.Space;

/// <summary>Joins the pieces of all tiles: where edges of two pieces lie on the same seam, both get a corner at the ends of the common part.</summary>
sealed class Seams(NavMesh mesh, Tile[] tiles)
{
    record struct Edge(bool AlongX, int Line, int Low, int High, bool Forward, int Piece, int Number);
    record struct Contact(int Low, int High, int Number, bool Second);

    readonly List<Edge> _edges = [];
    readonly Dictionary<int, List<Contact>> _contacts = [];
    /// <summary>
    /// The new indexes of the two edges of a joint, -1 until Split writes them. Contact.Second
    /// tells which half an edge fills in.
    /// </summary>
    readonly List<(int A, int B)> _common = [];
    readonly float _unit = mesh.Settings.Grain / Tile.Grain;
    readonly List<float> _x = [], _z = [];
    readonly List<int> _twin = [], _owner = [];

    public void Join()
    {
        Collect();
        // Edges that can overlap now follow each other, and the scan may stop at the first Low
        // beyond the current High. Number settles ties, so the same tiles give the same joints.
        _edges.Sort((a, b) => (a.AlongX, a.Line, a.Low, a.Number).CompareTo((b.AlongX, b.Line, b.Low, b.Number)));
        // First join ground at the same height, then steps up or down where something is left.
        foreach (float step in new[] { .01f, mesh.Settings.Step + mesh.Settings.Grain })
            for (int i = 0; i < _edges.Count; i++)
                for (
                    int k = i + 1;
                    k < _edges.Count
                        && _edges[k].AlongX == _edges[i].AlongX
                        && _edges[k].Line == _edges[i].Line
                        && _edges[k].Low < _edges[i].High;
                    k++
                )
                    Touch(_edges[i], _edges[k], step);
        Write();
        (mesh.X, mesh.Z, mesh.Twin, mesh.Owner) = ([.. _x], [.. _z], [.. _twin], [.. _owner]);
    }

    void Collect()
    {
        int number = 0, piece = 0;
        foreach (var t in tiles)
            for (int p = 0; p < t.Pieces; p++, piece++)
                for (int e = t.First[p]; e < t.First[p + 1]; e++, number++)
                {
                    // Skipped edges still raise the number, as Write counts them too.
                    if (t.Behind[e] != Tile.Open) continue;
                    int to = e + 1 < t.First[p + 1] ? e + 1 : t.First[p];
                    // An open edge has to run along x or z; one that doesn't keep its z is taken
                    // to run along z.
                    bool alongX = t.Z[e] == t.Z[to];
                    int a = alongX ? t.X[e] : t.Z[e], b = alongX ? t.X[to] : t.Z[to];
                    _edges.Add(new(alongX, alongX ? t.Z[e] : t.X[e], Math.Min(a, b), Math.Max(a, b), a < b, piece, number));
                }
    }

    void Touch(Edge a, Edge b, float step)
    {
        int low = Math.Max(a.Low, b.Low), high = Math.Min(a.High, b.High);
        // Neighbours go around their pieces in opposite directions, so their edges on a shared
        // line do too. Edges 0-100 and 60-140 share 60-100; if any of that is taken on either
        // edge, the whole stretch is refused.
        if (a.Forward == b.Forward || high <= low || IsTaken(a.Number, low, high) || IsTaken(b.Number, low, high)) return;
        float along = (low + high) / 2 * _unit, line = a.Line * _unit;
        var (x, z) = a.AlongX ? (along, line) : (line, along);
        if (MathF.Abs(mesh.HeightAt(a.Piece, x, z) - mesh.HeightAt(b.Piece, x, z)) > step) return;
        // Both contacts use the index that the entry added below will get.
        ContactsOf(a.Number).Add(new(low, high, _common.Count, false));
        ContactsOf(b.Number).Add(new(low, high, _common.Count, true));
        _common.Add((-1, -1));
    }

    bool IsTaken(int edge, int low, int high)
    {
        if (_contacts.TryGetValue(edge, out var contacts)) foreach (var c in contacts) if (c.Low < high && low < c.High) return true;
        return false;
    }

    List<Contact> ContactsOf(int edge) => _contacts.TryGetValue(edge, out var list) ? list : _contacts[edge] = [];

    void Write()
    {
        var renumbered = new List<int>();
        var inner = new List<(int Edge, int Behind)>();
        int piece = 0, number = 0;
        foreach (var t in tiles)
        {
            int first = number;
            for (int p = 0; p < t.Pieces; p++, piece++)
            {
                for (int e = t.First[p]; e < t.First[p + 1]; e++, number++)
                {
                    // Splitting adds corners, so old edge numbers no longer fit; this maps them to
                    // new indexes.
                    renumbered.Add(_x.Count);
                    int to = e + 1 < t.First[p + 1] ? e + 1 : t.First[p];
                    if (t.Behind[e] == Tile.Open) Split(t, e, to, piece, number);
                    else
                    {
                        // The edge behind may not be written yet, so its new index is looked up
                        // after the loops.
                        if (t.Behind[e] >= 0) inner.Add((_x.Count, first + t.Behind[e]));
                        Add(t.X[e], t.Z[e], piece);
                    }
                }
                mesh.First[piece + 1] = _x.Count;
            }
        }
        foreach (var (edge, behind) in inner) _twin[edge] = renumbered[behind];
        foreach (var (a, b) in _common) (_twin[a], _twin[b]) = (b, a);
    }

    /// <summary>
    /// Writes the start of each part; the end belongs to the next edge. From 0 to 100 with a
    /// contact at 20-60 gives corners at 0, 20 and 60, and the part from 20 is joined. From 100 to
    /// 0 it gives 100, 60 and 20, and the part from 60 is joined.
    /// </summary>
    void Split(Tile t, int from, int to, int piece, int number)
    {
        bool alongX = t.Z[from] == t.Z[to];
        int at = alongX ? t.X[from] : t.Z[from], end = alongX ? t.X[to] : t.Z[to], line = alongX ? t.Z[from] : t.X[from];
        void Corner(int along) => Add(alongX ? along : line, alongX ? line : along, piece);
        if (_contacts.TryGetValue(number, out var contacts))
        {
            bool forward = at < end;
            contacts.Sort((a, b) => forward ? a.Low.CompareTo(b.Low) : b.Low.CompareTo(a.Low));
            foreach (var c in contacts)
            {
                if (at != (forward ? c.Low : c.High)) Corner(at);
                // Must come before Corner, while _x.Count is still the index of the corner about
                // to be added.
                _common[c.Number] = c.Second ? (_common[c.Number].A, _x.Count) : (_x.Count, _common[c.Number].B);
                Corner(forward ? c.Low : c.High);
                at = forward ? c.High : c.Low;
            }
        }
        if (at != end) Corner(at);
    }

    /// <summary>
    /// The four lists grow together: one index stands for a corner and the edge that leaves it. The
    /// twin stays -1 unless Write links it.
    /// </summary>
    void Add(int x, int z, int piece)
    {
        _x.Add(x * _unit);
        _z.Add(z * _unit);
        _twin.Add(-1);
        _owner.Add(piece);
    }
}
