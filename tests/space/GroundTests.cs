/*
 * Checks the path from scene nodes to ground that agents walk on, in a running client. Scenes come
 * from small texts held in memory and from the content folder; the tests create them, step the app
 * so that the mesh follows, and then ask Navigation for paths, rays and nearest points. The texts
 * are static and shared by the tests, so a new one needs a name of its own.
 */
using Engine.Space;
using static Tests.Space.Yard;

namespace Tests.Space;

public class GroundTests : ClientTest
{
    static readonly TextSource s_files = new()
    {
        ["Yard.ui"] = """
            node Yard
              node Floor pos=0,-.5,0 block=40,1,40 layer=Terrain tag=NavMesh
              node Wall pos=0,1,0 block=12,2,1 layer=Terrain
              node Monster pos=4,0,4 capsule=.5x2 layer=Monster tag=Monster agent=.3x2
              node Portal pos=0,0,8 sphere=2 trigger minds=Player,Monster layer=Terrain
            """,
    };

    public GroundTests()
        : base(new() { Sources = [s_files, new FolderSource(ContentFolder.Home)], Layers = ["Default", "Terrain", "Player", "Monster"] })
    { }

    [Fact]
    public void ASceneBecomesGround()
    {
        var yard = Assets.Get<Template>("Yard").Create();
        // Creating the nodes alone makes no ground here; it comes with the rebuild and the step
        // after it.
        Assert.False(Navigation.Nearest(At(0, 0), 5, out _));
        var loading = Navigation.Rebuild(At(-20, -20), At(20, 20));
        App.Step();
        Assert.True(loading.IsDone);

        var corners = new List<Vector3>();
        // Start, two corners around one end of the wall, and goal.
        Assert.Equal((PathStatus.Complete, 4), (Navigation.Path(At(0, -5), At(0, 5), corners), corners.Count));
        Assert.True(Navigation.Raycast(At(0, -5), At(0, 5), out var end));
        // The wall's face is at z = -.5, and the mesh keeps half a metre away from it, hence -1.
        Assert.Equal(-1, end.Z, .15f);
        Assert.False(Navigation.Nearest(At(40, 0), 5, out _));

        // Without the wall, the next mesh has a straight way, and the monster takes it.
        yard.Get("Wall").DestroyNow();
        // The box covers the wall, which took x from -6 to 6 and z from -.5 to .5, with a margin
        // for the strip that was kept free around it.
        Navigation.Rebuild(At(-7, -1), At(7, 1));
        var monster = yard.Get<Agent>("Monster");
        monster.Speed = 8;
        App.Step();
        monster.Destination = At(4, -6);
        for (var i = 0; i < 240; i++) App.Step();
        Assert.Equal(-6, monster.Node.Position.Z, .1f);
    }

    [Fact]
    public void WithoutGroundAgentsDoNotWalk()
    {
        var agent = new Node("hero").Add<Agent>();
        Assert.Equal((false, false, false), (agent.SetDestination(At(5, 0)), agent.OnMesh, agent.Warp(At(1, 1))));
        App.Step();
        Assert.Equal(default, agent.Node.Position);
        Navigation.Mesh = Mesh(); // the ground is loaded after the hero
        // No step lies between the new mesh and this call, so the call itself has to find the
        // agent's place on it.
        Assert.True(agent.SetDestination(At(5, 0)));
    }

    /// <summary>A place has its own ground; obstacles that appear or disappear only change the tiles around them.</summary>
    [Fact]
    public void APlaceCanBeWalkedOn()
    {
        s_files["Land.ui"] = "node Land tag=NavMesh layer=Terrain place=places/village";
        s_files["Gate.ui"] = "node Gate layer=Terrain bars=8,6,1";
        var land = Assets.Get<Template>("Land").Create();
        App.Step();
        var place = App.Library.Place("village");
        Vector3 from = place.On(0, -22), to = place.On(0, -10);
        var corners = new List<Vector3>();
        Assert.Equal((PathStatus.Complete, 2), (Navigation.Path(from, to, corners), corners.Count));
        Assert.Equal(PathStatus.Complete, Navigation.Path(from, place.On(0, -50), corners)); // over the bridge
        // The ground that rays hit and the ground that paths use must agree in height.
        Assert.True(Physics.Raycast(from + new Vector3(0, 20, 0), -Vector3.UnitY, 50, out var hit, Physics.Layers("Terrain")));
        Assert.Equal("NavMesh", hit.Node.Tag);
        Assert.Equal(from.Y, hit.Point.Y, .01f);

        // Two gates at once, one of them turned only after it was made.
        var gate = Assets.Get<Template>("Gate").Create(at: place.On(0, -16));
        var other = Assets.Get<Template>("Gate").Create(at: place.On(0, -48));
        other.Angles = new(0, 10, 0);
        for (var i = 0; i < 4; i++) App.Step();
        // An incomplete path counts as 0, so "> 2" asks for two things at once: the goal is
        // reached, and the way bends around a gate.
        int Corners(Vector3 a, Vector3 b) => Navigation.Path(a, b, corners) == PathStatus.Complete ? corners.Count : 0;
        Assert.True(Corners(from, to) > 2);
        Assert.True(Corners(place.On(0, -43), place.On(0, -53)) > 2);
        Assert.True(Corners(to, place.On(-30, 28)) > 0); // the rest is unchanged
        gate.Destroy();
        // One gate is destroyed and the other only switched off; both must give their ground back.
        other.Active = false;
        for (var i = 0; i < 4; i++) App.Step();
        Assert.Equal((2, 2), (Corners(from, to), Corners(place.On(0, -43), place.On(0, -53))));

        // Whatever has changed, the ground goes with its place.
        land.Destroy();
        App.Step();
        Assert.Null(Navigation.Mesh);
    }
}
