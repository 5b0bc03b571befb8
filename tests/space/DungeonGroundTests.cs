/*
 * Puts a named place into the scene as walkable ground and asks the path finder how its rooms hang
 * together. A case lists the z of the rooms and of the gates between them, on the line x = 0. The
 * test wants a complete path from the first room to the last, then none to points outside, and at
 * last closes and reopens the gates one by one.
 */
using Engine.Art;

namespace Tests.Space;

/// <summary>
/// The places of dungeons: rooms are level, all of them are connected, their gates can be closed, and nobody can walk out.
/// </summary>
public class DungeonGroundTests : ClientTest
{
    public DungeonGroundTests()
        : base(new() { Sources = [new FolderSource(ContentFolder.Home)], Layers = ["Default", "Terrain", "Object", "Player", "Monster"] })
    { }

    const string FourRooms = "-72 -35 0 42", TheirGates = "-53 -18 19", Round = "-20 0 20";

    [Theory]
    [InlineData("halls", FourRooms, TheirGates)]
    [InlineData("choir", FourRooms, TheirGates)]
    [InlineData("relic", FourRooms, TheirGates)]
    [InlineData("nest", FourRooms, TheirGates)]
    [InlineData("tomb", FourRooms, TheirGates)]
    [InlineData("ruins", FourRooms, TheirGates)]
    [InlineData("temple", FourRooms, TheirGates)]
    [InlineData("maze", FourRooms, TheirGates)]
    [InlineData("deck", "-50 -25 0 25", "-37.5 -12.5 12.5")]
    [InlineData("training", Round, "")]
    [InlineData("altar", "-20 0 12", "")]
    [InlineData("souls", Round, "")]
    [InlineData("tower", Round, "")]
    [InlineData("valour", Round, "")]
    [InlineData("arena", Round, "")]
    public void A_place_leads_from_room_to_room_and_nowhere_else(string name, string rooms, string gates)
    {
        var place = App.Library.Place(name);
        new Node("Land") { Tag = "NavMesh", Layer = App.Layer("Terrain") }.Add<Landscape>().Location = name;
        Scenes.Active.Nodes.First(node => node.Name == "Land").Add<Walkable>();
        App.Step();

        var ends = Numbers(rooms).Select(z => place.On(0, z)).ToArray();
        Assert.All(ends, end => Assert.Equal(.5f, end.Y, .001f));
        var corners = new List<Vector3>();
        PathStatus Way() => Navigation.Path(ends[0], ends[^1], corners);
        Assert.Equal(PathStatus.Complete, Way());
        foreach (var direction in Enumerable.Range(0, 16).Select(i => i * MathF.Tau / 16))
        {
            // The minus before the cosine keeps the goal on the side of lower z, away from the
            // other rooms, which lie at higher z. Seen from the first room, direction 4 gives
            // about (60, 0), and 0 and 8 both give (0, -60).
            var outside = ends[0] + 60 * new Vector3(MathF.Sin(direction), 0, -MathF.Abs(MathF.Cos(direction)));
            Assert.NotEqual(PathStatus.Complete, Navigation.Path(ends[0], place.On(outside.X, outside.Z), corners));
        }
        foreach (var z in Numbers(gates))
        {
            var gate = Assets.Get<Template>("Prefab/Dungeon/Curtain").Create(at: place.On(0, z));
            for (var i = 0; i < 3; i++) App.Step();
            Assert.Equal(PathStatus.Partial, Way());
            // The curtain goes before the next gate has its turn, so each gate must block the way
            // alone.
            gate.Destroy();
            for (var i = 0; i < 3; i++) App.Step();
            Assert.Equal(PathStatus.Complete, Way());
        }
    }

    /// <summary>
    /// An empty text gives an empty array, so a place without gates skips the loop over them.
    /// </summary>
    static float[] Numbers(string text) =>
        [
            .. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(word => float.Parse(word, System.Globalization.CultureInfo.InvariantCulture)),
        ];
}
