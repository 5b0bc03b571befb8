namespace Engine.Space;

/// <summary>
/// Makes the walkable pieces of one tile: measures room around each sample, groups the ground into sheets that never lie above themselves,
/// follows the line where the room is just enough, straightens it and cuts the inside into convex pieces. One builder serves one thread.
/// </summary>
sealed class TileBuilder(NavSettings settings)
{
    readonly Floors _floors = new(settings);
    readonly Outline _outline = new(settings.TileCells);
    readonly Triangulation _cuts = new();
    readonly List<int> _squares = [];
    readonly int[] _usedBy = new int[settings.TileCells * settings.TileCells];

    public Tile Build(int tileX, int tileZ, IReadOnlyList<NavSource> sources)
    {
        var tile = new Tile();
        _floors.Sample(tileX, tileZ, sources);
        Array.Clear(_usedBy);
        int sheets = 0;
        for (int i = 0; i < _floors.Count; i++)
        {
            if (_floors.All[i].Sheet != 0 || !Corners(i, out var low) || !HasRoom(low)) continue;
            Spread(i, ++sheets);
            _outline.Trace(_floors, _squares, sheets);
            if (_outline.Loops.Count == 0) continue;
            tile.Sheets.Add(HeightsOf(tileX * _floors.Side, tileZ * _floors.Side));
            _cuts.Cut(_outline.Loops, tile, _floors.All[i].Area, tileX * _floors.Side * Tile.Grain, tileZ * _floors.Side * Tile.Grain);
        }
        return tile;
    }

    /// <summary>The four samples of a square of this tile; false if the ground has a gap there.</summary>
    bool Corners(int floor, out (int A, int B, int C, int D) corners)
    {
        ref var a = ref _floors.All[floor];
        corners = default;
        int x = _floors.TileX(a.Column), z = _floors.TileZ(a.Column);
        if (x < 0 || z < 0 || x >= _floors.Side || z >= _floors.Side || a.East < 0 || a.North < 0) return false;
        int c = _floors.All[a.East].North;
        corners = (floor, a.East, c, a.North);
        return c >= 0 && _floors.All[a.North].East == c;
    }

    bool HasRoom((int A, int B, int C, int D) q) =>
        _floors.All[q.A].Room > 0 || _floors.All[q.B].Room > 0 || _floors.All[q.C].Room > 0 || _floors.All[q.D].Room > 0;

    /// <summary>Collects the squares around the first one as long as none would lie above another.</summary>
    void Spread(int first, int sheet)
    {
        _squares.Clear();
        Take(first, sheet, _floors.All[first].Area);
        for (int k = 0; k < _squares.Count; k++)
        {
            var f = _floors.All[_squares[k]];
            Take(f.East, sheet, f.Area); Take(f.North, sheet, f.Area); Take(f.West, sheet, f.Area); Take(f.South, sheet, f.Area);
        }
    }

    void Take(int floor, int sheet, int area)
    {
        if (
            floor < 0
            || _floors.All[floor].Sheet != 0
            || _floors.All[floor].Area != area
            || !Corners(floor, out var corners)
            || !HasRoom(corners)
        )
            return;
        ref int used = ref _usedBy[_floors.TileZ(_floors.All[floor].Column) * _floors.Side + _floors.TileX(_floors.All[floor].Column)];
        if (used == sheet) return;
        used = sheet;
        _floors.All[floor].Sheet = sheet;
        _squares.Add(floor);
    }

    Sheet HeightsOf(int originX, int originZ)
    {
        int x0 = int.MaxValue, z0 = int.MaxValue, x1 = 0, z1 = 0;
        foreach (int i in _squares)
        {
            int x = _floors.TileX(_floors.All[i].Column), z = _floors.TileZ(_floors.All[i].Column);
            (x0, z0, x1, z1) = (Math.Min(x0, x), Math.Min(z0, z), Math.Max(x1, x + 1), Math.Max(z1, z + 1));
        }
        var sheet = new Sheet(originX + x0, originZ + z0, x1 - x0 + 1, z1 - z0 + 1);
        Array.Fill(sheet.Heights, float.NaN);
        foreach (int i in _squares)
        {
            Corners(i, out var q);
            int at = (_floors.TileZ(_floors.All[i].Column) - z0) * sheet.Columns + _floors.TileX(_floors.All[i].Column) - x0;
            sheet.Heights[at] = _floors.All[q.A].Y;
            sheet.Heights[at + 1] = _floors.All[q.B].Y;
            sheet.Heights[at + sheet.Columns] = _floors.All[q.D].Y;
            sheet.Heights[at + sheet.Columns + 1] = _floors.All[q.C].Y;
        }
        sheet.FillGaps();
        return sheet;
    }
}
