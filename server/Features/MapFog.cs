using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// The parts of the lands that heroes have explored. Clients uncover the map themselves while it is open; everything else is remembered
/// here.
/// </summary>
sealed class MapFog : Rules
{
    /// <summary>Cells per side: as stored, and as shown on the map.</summary>
    const int Coarse = 32, Fine = 128;
    const int Unknown = 255;

    /// <summary>How far a hero sees, at most as a share of the land's width, and after how many metres it looks around again.</summary>
    const float Sight = 52, MostOfWidth = .12f, Step = 3;

    MapFogGetResponseBody MapFogGet(Hero hero, MapFogGetCommandBody command) =>
        hero.Peek<Explored>().Lands.GetValueOrDefault(command.locationId) is { } cells
        ? new() { locationId = command.locationId, width = Fine, height = Fine, fog = Smooth(cells) }
        : new() { locationId = command.locationId, fog = [] };

    public override void Arrived(Hero hero, Place place) => Look(hero, place, isNew: true);

    public override void Moved(Hero hero)
    {
        if (hero.Place is { } place)
            Look(hero, place, isNew: false);
    }

    void Look(Hero hero, Place place, bool isNew)
    {
        var eyes = hero.Moment<Eyes>();
        if (
            !place.IsContinent
            || Data.Continent(place.ContinentId) is not { xSize: > 0, zSize: > 0 } land
            || !isNew && eyes.At.DistanceTo(hero.Position) < Step
        )
            return;
        eyes.At = hero.Position;
        var known = hero.Peek<Explored>().Lands.GetValueOrDefault(land.locationId);
        var news = Around(land, hero.Position).Where(cell => known == null || !Has(known, cell)).ToArray();
        if (news.Length == 0)
            return;
        var lands = hero.State<Explored>().Lands;
        if (!lands.TryGetValue(land.locationId, out var cells))
            lands[land.locationId] = cells = new byte[Coarse * Coarse / 8];
        foreach (var cell in news)
            cells[cell / 8] |= (byte)(1 << cell % 8);
    }

    static bool Has(byte[] cells, int cell) => (cells[cell / 8] >> cell % 8 & 1) != 0;

    static IEnumerable<int> Around(WPDContinent land, PDVector3 at)
    {
        var radius = Math.Min(Sight, land.xSize * MostOfWidth);
        for (var cell = 0; cell < Coarse * Coarse; cell++)
        {
            var (x, z) = (
                land.x + (cell % Coarse + .5f) * land.xSize / Coarse - at.x,
                land.z + (cell / Coarse + .5f) * land.zSize / Coarse - at.z
            );
            if (x * x + z * z < radius * radius)
                yield return cell;
        }
    }

    /// <summary>Blends the coarse cells into each other and rounds their corners, so that nobody sees how coarse they are.</summary>
    static byte[] Smooth(byte[] cells)
    {
        var (fog, soft) = (
            new byte[Fine * Fine],
            Enumerable.Range(0, Coarse * Coarse).Select(cell => Softened(cells, cell % Coarse, cell / Coarse)).ToArray()
        );
        for (var i = 0; i < fog.Length; i++)
        {
            var ((left, right, x), (low, high, z)) = (Between(i % Fine), Between(i / Fine));
            var seen = Lerp(Lerp(At(left, low), At(right, low), x), Lerp(At(left, high), At(right, high), x), z);
            fog[i] = (byte)(Unknown * (1 - Math.Clamp((seen - .35f) * 2.5f, 0, 1)));
        }
        return fog;

        float At(int column, int row) => soft[row * Coarse + column];
    }

    /// <summary>How much of a cell and its neighbours is explored. Beyond the edge, the cells at the edge are repeated.</summary>
    static float Softened(byte[] cells, int column, int row)
    {
        var seen = 0;
        for (var i = 0; i < 9; i++)
        {
            var (x, z) = (i % 3 - 1, i / 3 - 1);
            if (Has(cells, Math.Clamp(row + z, 0, Coarse - 1) * Coarse + Math.Clamp(column + x, 0, Coarse - 1)))
                seen += (2 - Math.Abs(x)) * (2 - Math.Abs(z));
        }
        return seen / 16f;
    }

    /// <summary>The two coarse cells between whose centres a fine one lies, and how near it is to the second.</summary>
    static (int First, int Second, float Share) Between(int fine)
    {
        var at = Math.Clamp((fine + .5f) * Coarse / Fine - .5f, 0, Coarse - 1);
        return ((int)at, Math.Min((int)at + 1, Coarse - 1), at - (int)at);
    }

    static float Lerp(float from, float to, float share) => from + (to - from) * share;

    /// <summary>By location, one bit per cell.</summary>
    sealed class Explored
    {
        public Dictionary<int, byte[]> Lands = [];
    }

    sealed class Eyes
    {
        public PDVector3 At;
    }
}
