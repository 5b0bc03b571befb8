namespace Engine.Space;

/// <summary>
/// Convex pieces of walkable ground. A mesh never changes: a rebuild, on any thread, makes a new one that shares the unchanged tiles, and
/// <see cref="Navigation.Mesh"/> takes it over between two steps. Queries may run on several threads.
/// </summary>
public sealed partial class NavMesh
{
    public readonly NavSettings Settings;
    readonly Dictionary<(int X, int Z), Tile> _tiles;

    // Corners of all pieces, piece after piece, counter-clockwise when seen with x to the right and z up.
    internal readonly int[] First;
    internal float[] X = [], Z = [];
    /// <summary>The same edge as the neighbour sees it, -1 at a wall.</summary>
    internal int[] Twin = [];
    /// <summary>Number of a corner around which a path can bend, -1 for all others.</summary>
    internal int[] Bend = [];
    internal int Bends => _around.Count;
    readonly List<(bool Wall, int Areas)> _around = [];
    internal int[] Owner = [];
    internal readonly int[] Area;
    internal readonly int[] Exits;
    readonly Sheet[] _sheets;
    readonly float _grain;

    public int Pieces => Area.Length;

    /// <summary>Builds the ground between two corners of a box; only x and z count.</summary>
    public static NavMesh Build(IReadOnlyList<NavSource> sources, NavSettings settings, Vector3 low, Vector3 high) =>
        new(settings, Tiles([], sources, settings, low, high));

    /// <summary>A mesh with new tiles wherever the box reaches, for instance around an obstacle that appeared or disappeared.</summary>
    public NavMesh Rebuild(IReadOnlyList<NavSource> sources, Vector3 low, Vector3 high)
    {
        var reach = new Vector3(Settings.Radius + 2 * Settings.Grain);
        return new(Settings, Tiles(new(_tiles), sources, Settings, low - reach, high + reach));
    }

    /// <summary>The same ground, though doors may have opened or closed since: a rebuild takes over the settings.</summary>
    internal bool IsSameGround(NavMesh? other) => ReferenceEquals(Settings, other?.Settings);

    static Dictionary<(int, int), Tile> Tiles(
        Dictionary<(int, int), Tile> tiles,
        IReadOnlyList<NavSource> sources,
        NavSettings settings,
        Vector3 low,
        Vector3 high
    )
    {
        var builder = new TileBuilder(settings);
        bool all = tiles.Count == 0;
        int Index(float at) => (int)MathF.Floor(at / settings.TileSize);
        for (int z = Index(low.Z); z <= Index(high.Z - .001f); z++)
            for (int x = Index(low.X); x <= Index(high.X - .001f); x++)
                if (all || tiles.ContainsKey((x, z))) tiles[(x, z)] = builder.Build(x, z, sources);
        return tiles;
    }

    NavMesh(NavSettings settings, Dictionary<(int X, int Z), Tile> tiles)
    {
        (Settings, _tiles, _grain) = (settings, tiles, settings.Grain);
        var ordered = tiles.OrderBy(t => t.Key.Z).ThenBy(t => t.Key.X).Select(t => t.Value).ToArray();
        int pieces = ordered.Sum(t => t.Pieces);
        First = new int[pieces + 1];
        Area = new int[pieces];
        Exits = new int[pieces];
        _sheets = new Sheet[pieces];
        for (int t = 0, p = 0; t < ordered.Length; t++)
            for (int i = 0; i < ordered[t].Pieces; i++, p++)
                (Area[p], _sheets[p]) = (ordered[t].Area[i], ordered[t].Sheets[ordered[t].Sheet[i]]);
        new Seams(this, ordered).Join();
        FindBends();
        for (int e = 0; e < Twin.Length; e++) if (Twin[e] >= 0) Exits[Owner[e]]++;
        MakeGrid();
    }

    /// <summary>All pieces with their corners, for drawing. Wall refers to the edge from a corner to the next one.</summary>
    public IEnumerable<(Vector3 Corner, bool Wall)[]> Outlines()
    {
        for (int p = 0; p < Pieces; p++)
            yield return [.. Enumerable.Range(First[p], First[p + 1] - First[p]).Select(e => (At(p, X[e], Z[e]), Twin[e] < 0))];
    }

    internal float HeightAt(int piece, float x, float z) => _sheets[piece].HeightAt(x / _grain, z / _grain);
    internal Vector3 At(int piece, float x, float z) => new(x, HeightAt(piece, x, z), z);
    internal int Next(int edge) => edge + 1 == First[Owner[edge] + 1] ? First[Owner[edge]] : edge + 1;

    /// <summary>A shortest path only bends where the ground around a corner takes more than half a turn and a wall the rest.</summary>
    void FindBends()
    {
        int n = X.Length;
        var same = new int[n];
        for (int i = 0; i < n; i++) same[i] = i;
        int Root(int i) { while (same[i] != i) i = same[i] = same[same[i]]; return i; }
        void Unite(int a, int b) { (a, b) = (Root(a), Root(b)); same[Math.Max(a, b)] = Math.Min(a, b); }
        for (int e = 0; e < n; e++)
            if (Twin[e] > e) { Unite(e, Next(Twin[e])); Unite(Next(e), Twin[e]); }

        var angle = new double[n];
        var around = new (bool Wall, int Areas)[n];
        for (int e = 0; e < n; e++)
        {
            int to = Next(e), after = Next(to);
            double backX = X[e] - X[to], backZ = Z[e] - Z[to], aheadX = X[after] - X[to], aheadZ = Z[after] - Z[to];
            angle[Root(to)] += Math.Abs(Math.Atan2(backX * aheadZ - backZ * aheadX, backX * aheadX + backZ * aheadZ));
            around[Root(e)].Areas |= 1 << Area[Owner[e]];
            if (Twin[e] < 0) around[Root(e)].Wall = around[Root(to)].Wall = true;
        }
        Bend = new int[n];
        for (int e = 0; e < n; e++)
        {
            Bend[e] = Root(e) == e ? -1 : Bend[Root(e)];
            if (Root(e) != e || angle[e] <= Math.PI + 1e-9 || !around[e].Wall && BitOperations.IsPow2(around[e].Areas)) continue;
            Bend[e] = Bends;
            _around.Add(around[e]);
        }
    }

    /// <summary>Where two kinds of ground meet, there is only a wall for agents that may not walk on one of them.</summary>
    internal bool IsWall(int bend, int areas) => _around[bend].Wall || (_around[bend].Areas & ~areas) != 0;
}
