/*
 * Builds the ground of each land and asks the navigation for a way from its entrance to the places
 * named in the world's tables. Spots collects these places by reflection, going by field names
 * that end in XPosition and the matching continent field, so a new table is covered without a
 * change here, while a renamed field drops out unnoticed. A spot fails if there is no ground near
 * it or no complete path to that ground.
 */
using System.Reflection;
using SampleWorld;
using WebCommon;

namespace Tests.Sample;

/// <summary>A hero can walk close to every spot to which the rows of the world send him, from where he enters the land.</summary>
public class ReachTests : ClientTest
{
    /// <summary>
    /// The least distance in which ground is searched. A spot with a larger radius uses that:
    /// radius 5 searches 5, radius 0 searches 2.
    /// </summary>
    const float Near = 2;

    public ReachTests()
        : base(new() { Sources = [new FolderSource(ContentFolder.Home)], Layers = ["Default", "Terrain", "Object", "Player", "Monster"] })
    { }

    [Theory]
    [MemberData(nameof(Lands.All), MemberType = typeof(Lands))]
    public void Every_spot_can_be_reached(int continent, string name)
    {
        var data = World.Build();
        // Needed just for the failure message, which shows the ground's height beside the spot's
        // own.
        var place = App.Library.Place(name);
        var land = new Node("Land") { Tag = "NavMesh", Layer = App.Layer("Terrain") };
        land.Add<Landscape>().Location = name;
        land.Add<Walkable>();
        App.Step();

        // The exit of the land's first portal serves as the entrance; a land without a portal
        // makes First throw.
        var entrance = data.portals.First(portal => portal.continentId == continent);
        var start = new Vector3(entrance.exitXPosition, entrance.exitYPosition, entrance.exitZPosition);
        var corners = new List<Vector3>();
        var spots = Spots(data, continent).ToArray();
        // Without spots the check below would pass without testing anything.
        Assert.NotEmpty(spots);
        Assert.Equal(
            [],
            spots
                .Where(spot =>
                    !Navigation.Nearest(spot.At, Math.Max(Near, spot.Radius), out var ground)
                    || Navigation.Path(start, ground, corners) != PathStatus.Complete
                )
            .Select(spot => $"{spot.Row}: {spot.At}, the ground lies at {place.At(spot.At.X, spot.At.Z):0.00}"));
    }

    /// <summary>
    /// All rows of all tables that name a land and a spot in it, such as <c>targetContinentId</c> and <c>targetXPosition</c>. Fishing spots
    /// are reached from the bank.
    /// </summary>
    static IEnumerable<(string Row, Vector3 At, float Radius)> Spots(WPDGameDatas data, int continent) =>
        from table in typeof(WPDGameDatas).GetFields()
        from row in table.GetValue(data) switch { Array rows => rows.Cast<object>(), WPDPacketData one => [one], _ => [] }
        from x in row.GetType().GetFields()
        where x.Name.EndsWith("XPosition", StringComparison.OrdinalIgnoreCase)
        let prefix = x.Name[..^"XPosition".Length]
        let land = row.GetType().GetField(prefix + "ContinentId")
            ?? row.GetType().GetField("continentId")
            ?? row.GetType().GetField("targetContinentId")
        where land?.GetValue(row) is int id && id == continent
        let at = new Vector3((float)x.GetValue(row)!, Read(row, x, 'Y'), Read(row, x, 'Z'))
        where at != default
        select (
            $"{table.Name} {row.GetType().GetFields()[0].GetValue(row)} {x.Name}",
            at,
            row.GetType().GetField(prefix + (prefix == "" ? "radius" : "Radius"))?.GetValue(row) as float? ?? 0
        );

    /// <summary>
    /// Finds the sister field of an X field: targetXPosition with Y gives targetYPosition, and
    /// xPosition gives yPosition with a small letter. A table that has the X field but lacks its
    /// sister makes this throw.
    /// </summary>
    static float Read(object row, FieldInfo x, char axis) =>
        (float)
            row.GetType()
                .GetField(x.Name[..^"XPosition".Length] + (x.Name[0] == 'x' ? char.ToLowerInvariant(axis) : axis) + "Position")!
                .GetValue(row)!;
}
