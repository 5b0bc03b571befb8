/*
 * Drives navigation agents frame by frame over a small test ground and checks where they end up.
 * Hero installs a new mesh and puts the first agent on it; Add puts more agents on the same mesh.
 * Destinations or velocities take effect only in App.Step, so each test sets them, steps for a
 * while and then looks at positions. Navigation.Mesh is shared by the agents and replaced in the
 * middle of some tests.
 */
using Engine.Space;
using static Tests.Space.Yard;

namespace Tests.Space;

public class AgentTests : ClientTest
{
    const float Frame = 1 / 60f;

    /// <summary>
    /// The mesh is set before the agent is added, so that the agent finds ground from the start.
    /// </summary>
    static Agent Hero(Vector3 at, params NavSource[] sources)
    {
        Navigation.Mesh = Mesh(sources);
        return Add(at);
    }

    static Agent Add(Vector3 at)
    {
        // At an acceleration of 100 the full speed of 5 is reached in 0.05 s, so most tests can
        // reckon with distance divided by 5.
        var agent = new Node("unit") { Position = at }.Add<Agent>();
        (agent.Speed, agent.Acceleration, agent.AngularSpeed, agent.StoppingDistance) = (5, 100, 720, .1f);
        return agent;
    }

    void Run(float seconds) { for (int i = 0; i < seconds * 60; i++) App.Step(Frame); }

    [Fact]
    public void APathIsAvailableFromTheNextStepOn()
    {
        var hero = Hero(At(0, 0));
        Assert.True(hero.SetDestination(At(5, 0)));
        Assert.Equal((false, true), (hero.HasPath, hero.PathPending));
        App.Step(Frame);
        Assert.Equal((true, false, 2), (hero.HasPath, hero.PathPending, hero.Corners.Count));
        Assert.NotEqual(At(0, 0), hero.Node.Position); // and it walks in that same step
        hero.SetDestination(At(-5, 0));
        Assert.False(hero.HasPath);
        App.Step(Frame);
        hero.ResetPath();
        Assert.Equal((false, false, 0), (hero.HasPath, hero.PathPending, hero.Corners.Count));
    }

    /// <summary>
    /// Ten units at speed 5 take about two of the four seconds, whatever the frame rate. Coarse
    /// frames must not carry the agent past its stop, and the path stays in place after arrival.
    /// </summary>
    [Theory]
    [InlineData(.1f, true, 60)]
    [InlineData(0, true, 60)]
    [InlineData(1, true, 30)]
    [InlineData(0, true, 15)]
    public void AgentsStopAtTheirDistanceAndStay(float distance, bool brakes, int rate)
    {
        var hero = Hero(At(-5, 0));
        (hero.StoppingDistance, hero.AutoBrake) = (distance, brakes);
        hero.Destination = At(5, 0);
        for (int i = 0; i < 4 * rate; i++) App.Step(1f / rate);
        Assert.Equal(5 - distance, hero.Node.Position.X, .002f);
        Assert.Equal((true, Vector3.Zero), (hero.HasPath, hero.Velocity));
        var rest = hero.Node.Position;
        Run(2);
        Assert.Equal(rest, hero.Node.Position);
    }

    [Fact]
    public void SpeedGrowsWithTheAccelerationAndTheModelTurns()
    {
        var hero = Hero(At(0, 0));
        (hero.Acceleration, hero.AngularSpeed) = (6, 90);
        hero.Destination = At(15, 0);
        Run(.5f);
        // 6 × 0.5 s gives a speed of 3, and 90 degrees a second turn the model by 45. After
        // another second the speed would be 9 but is held at 5.
        Assert.Equal(3, hero.Velocity.X, .01f);
        var forward = Vector3.Transform(Vector3.UnitZ, hero.Node.Rotation);
        Assert.Equal(45, MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI, 2f);
        Run(1);
        Assert.Equal(5, hero.Velocity.X, .01f);
    }

    /// <summary>Units that stand still are exactly where the server put them, whoever passes through them.</summary>
    [Fact]
    public void IdleAgentsNeverMove()
    {
        // Besides the plain case there are places off the ground's height, close to another unit
        // and near the edge, where a correction would show most easily.
        var places = new[] { At(0, 0), new Vector3(3, .3f, .1f), At(3.2f, 0), At(-19.9f, 4) };
        var hero = Hero(At(-10, 0));
        var idle = places.Select(p => Add(p)).ToArray();
        for (int i = 0; i < 6; i++)
        {
            hero.Destination = At(i % 2 == 0 ? 10 : -10, 0);
            Run(5);
            Assert.InRange(MathF.Abs(hero.Node.Position.X), 9.8f, 10);
        }
        Assert.Equal(places, idle.Select(a => a.Node.Position));
    }

    [Fact]
    public void AgentsWalkAroundEachOther()
    {
        var hero = Hero(At(-10, 0));
        var other = Add(At(10, 0));
        var stone = Add(At(0, 6));
        var third = Add(At(-10, 6));
        (hero.Destination, other.Destination, third.Destination) = (At(10, 0), At(-10, 0), At(10, 6));
        float closest = 99;
        // 300 frames are five seconds for 20 units, which leaves one second for the detours.
        for (int i = 0; i < 300; i++)
        {
            App.Step(Frame);
            closest = MathF.Min(
                closest,
                MathF.Min((hero.Node.Position - other.Node.Position).Length(), (third.Node.Position - stone.Node.Position).Length())
            );
        }
        // The lower bound means that they don't walk through each other, the upper one that they
        // don't swerve further than needed.
        Assert.InRange(closest, .95f, 1.3f);
        Assert.Equal([9.9f, -9.9f, 9.9f], new[] { hero, other, third }.Select(a => MathF.Round(a.Node.Position.X, 1)));
    }

    [Fact]
    public void AVelocitySetByCodeSlidesAlongWallsAndDecays()
    {
        var hero = Hero(At(0, -5), new BoxSource(At(0, 0), new(20, 6, 1)));
        // The velocity is set again in each frame, as it would decay otherwise. The wall's face is
        // at z = -0.5 and stops the agent's centre half a unit before it, at -1.
        for (int i = 0; i < 120; i++) { hero.Velocity = new(3, 0, 4); App.Step(Frame); }
        Assert.Equal(6, hero.Node.Position.X, .05f); // 2 s along the wall, at the speed that remains in that direction
        Assert.Equal(-1, hero.Node.Position.Z, .08f);
        var last = hero.Node.Position;
        hero.Acceleration = 30;
        Run(.05f);
        Assert.InRange(hero.Velocity.X, .5f, 2.9f);
        Run(1);
        Assert.Equal(Vector3.Zero, hero.Velocity);
        Assert.InRange(hero.Node.Position.X - last.X, .05f, .3f);
        // The position is noted anew before each step, so only the last of the five is judged; the
        // earlier ones may still close a small gap.
        for (int i = 0; i < 5; i++) { hero.Velocity = new(0, 0, 4); last = hero.Node.Position; App.Step(Frame); }
        Assert.Equal(last, hero.Node.Position); // straight into the wall, there is no progress at all
    }

    /// <summary>Steered along walls into any corner, however sharp, everybody can walk on from there.</summary>
    [Fact]
    public void NoCornerHoldsAnAgent()
    {
        // A fixed seed repeats the same ground and the same ways in each run.
        var random = new Random(5);
        var mesh = Navigation.Mesh = Littered(random);
        var all = Enumerable.Range(0, 300).Select(_ => Add(Anywhere(mesh, random).Position)).ToArray();
        // The 300 agents must not get in each other's way, so that only the walls can hold one.
        foreach (var agent in all) (agent.Ignored, agent.Avoidance) = (true, AvoidanceQuality.None);
        for (int i = 0; i < 10; i++)
        {
            var ways = all.Select(_ => 5 * Vector3.Normalize(At(Any(random, 1), Any(random, 1)))).ToArray();
            for (int frame = 0; frame < 90; frame++)
            {
                for (int k = 0; k < all.Length; k++) all[k].Velocity = ways[k];
                App.Step(1 / 30f);
            }
            var corners = all.Select(agent => agent.Node.Position).ToArray();
            foreach (var agent in all) agent.Destination = At(-10, -9);
            Run(.3f);
            // Stuck means more than one unit still to go and not the slightest movement in 0.3 s.
            Assert.DoesNotContain(all.Zip(corners), one => one.First.RemainingDistance > 1 && one.First.Node.Position == one.Second);
        }
    }

    [Fact]
    public void AnAgentAcceptsPositionsSetByOtherCode()
    {
        var hero = Hero(At(0, 0));
        hero.Destination = At(10, 0);
        Run(.5f);
        hero.Enabled = false; // off: other code may move the object
        hero.Node.Position = new(1, 7, 1);
        Assert.False(hero.SetDestination(At(5, 5)));
        Run(.5f);
        Assert.Equal(new(1, 7, 1), hero.Node.Position);
        hero.Node.Position = At(3, 3);
        hero.Enabled = true; // a teleport
        Run(.5f);
        Assert.Equal((At(3, 3), false), (hero.Node.Position, hero.HasPath));

        hero.Destination = At(3, 13);
        App.Step(Frame);
        hero.Node.Position = At(-8, 3); // set while on: taken over, and the way continues from there
        // From (-8, 3) to (3, 13) it is about 15 units, or three seconds. The agent stops 0.1
        // short of 13.
        Run(6);
        Assert.Equal(12.9f, hero.Node.Position.Z, .05f);

        // Warp puts the agent onto the ground, so the height of 0.5 is dropped. A target beyond
        // the ground is refused and the position is kept.
        Assert.True(hero.Warp(new(6, .5f, 6)));
        Assert.Equal((At(6, 6), false), (hero.Node.Position, hero.HasPath));
        Assert.False(hero.Warp(At(60, 6)));
        Assert.Equal(At(6, 6), hero.Node.Position);
    }

    [Fact]
    public void TheBaseOffsetLiftsStandingAndWalkingAgents()
    {
        var hero = Hero(new(0, .2f, 0));
        hero.BaseOffset = 8;
        App.Step(Frame);
        // A standing agent keeps its own 0.2 above the ground in addition to the offset; once it
        // has walked, the ground's height alone counts.
        Assert.Equal(new(0, 8.2f, 0), hero.Node.Position);
        hero.Destination = At(5, 0);
        Run(2);
        Assert.Equal(8, hero.Node.Position.Y);
        hero.BaseOffset = 0;
        App.Step(Frame);
        Assert.Equal(0, hero.Node.Position.Y);
    }

    [Fact]
    public void AnAgentAdaptsToANewMeshOnTheWay()
    {
        var wall = new BoxSource(At(0, 0), new(1, 6, 20));
        var hero = Hero(At(-10, 0));
        var stubborn = Add(At(-10, 1.5f));
        stubborn.AutoRepath = false;
        hero.Destination = stubborn.Destination = At(10, 0);
        Run(.5f);
        // Only the strip around the wall is built anew, while both are still on their way to it.
        Navigation.Mesh = Navigation.Mesh!.Rebuild([new GroundSource(Ground()), wall], At(-1, -10), At(1, 10));
        // The way round the end of the wall is roughly 28 units, less than six of the eight
        // seconds. The agent that may not look for a new path walks on until the wall stops it at
        // -1.
        Run(8);
        Assert.Equal(9.9f, hero.Node.Position.X, .05f);
        Assert.Equal(-1, stubborn.Node.Position.X, .1f);
    }

    [Fact]
    public void AnAgentWhoseGroundIsTakenAwayHoldsUpNobodyElse()
    {
        var hero = Hero(At(-6, 0));
        var other = Add(At(1, 0));
        hero.AutoRepath = false;
        hero.Destination = At(8, 0);
        // One step gives the hero a path before the rock covers the ground beneath it.
        App.Step(Frame);
        var rock = new BoxSource(At(-6, 0), new(5, 6, 5));
        Navigation.Mesh = Navigation.Mesh!.Rebuild([new GroundSource(Ground()), rock], At(-9, -3), At(-3, 3));
        other.Destination = At(1, 5);
        Run(2);
        // The hero loses its path, while the other agent still gets to within 0.1 of its goal at
        // 5.
        Assert.Equal((false, 4.9f), (hero.HasPath, MathF.Round(other.Node.Position.Z, 1)));
    }
}
