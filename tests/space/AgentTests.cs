using Engine.Space;
using static Tests.Space.Yard;
using Pose = Engine.Space.Pose;

namespace Tests.Space;

public class AgentTests
{
    const float Frame = 1 / 60f;

    static (Navigation Navigation, NavAgent Agent) Hero(Vector3 at, params NavSource[] sources)
    {
        var navigation = new Navigation { Mesh = Mesh(sources) };
        return (navigation, Add(navigation, at));
    }

    static NavAgent Add(Navigation navigation, Vector3 at)
    {
        var agent = navigation.Add(new Pose { Position = at });
        (agent.Speed, agent.Acceleration, agent.AngularSpeed, agent.StoppingDistance, agent.Enabled) = (5, 100, 720, .1f, true);
        return agent;
    }

    static void Run(Navigation navigation, float seconds) { for (int i = 0; i < seconds * 60; i++) navigation.Step(Frame); }

    [Fact]
    public void APathCountsFromTheNextStepOn()
    {
        var (navigation, hero) = Hero(At(0, 0));
        Assert.True(hero.SetDestination(At(5, 0)));
        Assert.Equal((false, true), (hero.HasPath, hero.PathPending));
        navigation.Step(Frame);
        Assert.Equal((true, false, 2), (hero.HasPath, hero.PathPending, hero.Corners.Count));
        Assert.NotEqual(At(0, 0), hero.Pose.Position);      // and it walks in that same step
        hero.SetDestination(At(-5, 0));
        Assert.False(hero.HasPath);
        navigation.Step(Frame);
        hero.ResetPath();
        Assert.Equal((false, false, 0), (hero.HasPath, hero.PathPending, hero.Corners.Count));
    }

    [Theory]
    [InlineData(.1f, true, 60)]
    [InlineData(0, true, 60)]
    [InlineData(1, true, 30)]
    [InlineData(0, true, 15)]
    public void AgentsStopAtTheirDistanceAndStay(float distance, bool brakes, int rate)
    {
        var (navigation, hero) = Hero(At(-5, 0));
        (hero.StoppingDistance, hero.AutoBrake) = (distance, brakes);
        hero.Destination = At(5, 0);
        for (int i = 0; i < 4 * rate; i++) navigation.Step(1f / rate);
        Assert.Equal(5 - distance, hero.Pose.Position.X, .002f);
        Assert.Equal((true, Vector3.Zero), (hero.HasPath, hero.Velocity));
        var rest = hero.Pose.Position;
        Run(navigation, 2);
        Assert.Equal(rest, hero.Pose.Position);
    }

    [Fact]
    public void SpeedGrowsWithTheAccelerationAndTheModelTurns()
    {
        var (navigation, hero) = Hero(At(0, 0));
        (hero.Acceleration, hero.AngularSpeed) = (6, 90);
        hero.Destination = At(15, 0);
        Run(navigation, .5f);
        Assert.Equal(3, hero.Velocity.X, .01f);
        var forward = Vector3.Transform(Vector3.UnitZ, hero.Pose.Rotation);
        Assert.Equal(45, MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI, 2f);
        Run(navigation, 1);
        Assert.Equal(5, hero.Velocity.X, .01f);
    }

    /// <summary>Units that stand are where the server put them, to the last bit, whoever passes through them.</summary>
    [Fact]
    public void IdleAgentsNeverMove()
    {
        var places = new[] { At(0, 0), new Vector3(3, .3f, .1f), At(3.2f, 0), At(-19.9f, 4) };
        var (navigation, hero) = Hero(At(-10, 0));
        var idle = places.Select(p => Add(navigation, p)).ToArray();
        for (int i = 0; i < 6; i++)
        {
            hero.Destination = At(i % 2 == 0 ? 10 : -10, 0);
            Run(navigation, 5);
            Assert.InRange(MathF.Abs(hero.Pose.Position.X), 9.8f, 10);
        }
        Assert.Equal(places, idle.Select(a => a.Pose.Position));
    }

    [Fact]
    public void AgentsWalkAroundEachOther()
    {
        var (navigation, hero) = Hero(At(-10, 0));
        var other = Add(navigation, At(10, 0));
        var stone = Add(navigation, At(0, 6));
        var third = Add(navigation, At(-10, 6));
        (hero.Destination, other.Destination, third.Destination) = (At(10, 0), At(-10, 0), At(10, 6));
        float closest = 99;
        for (int i = 0; i < 300; i++)
        {
            navigation.Step(Frame);
            closest = MathF.Min(closest, MathF.Min((hero.Pose.Position - other.Pose.Position).Length(), (third.Pose.Position - stone.Pose.Position).Length()));
        }
        Assert.InRange(closest, .95f, 1.3f);
        Assert.Equal([9.9f, -9.9f, 9.9f], new[] { hero, other, third }.Select(a => MathF.Round(a.Pose.Position.X, 1)));
    }

    [Fact]
    public void WrittenVelocitySlidesAlongWallsAndDiesAway()
    {
        var (navigation, hero) = Hero(At(0, -5), new BoxSource(At(0, 0), new(20, 6, 1)));
        for (int i = 0; i < 120; i++) { hero.Velocity = new(3, 0, 4); navigation.Step(Frame); }
        Assert.Equal(6, hero.Pose.Position.X, .05f);        // 2 s along the wall at the part of the speed that fits
        Assert.Equal(-1, hero.Pose.Position.Z, .08f);
        var last = hero.Pose.Position;
        hero.Acceleration = 30;
        Run(navigation, .05f);
        Assert.InRange(hero.Velocity.X, .5f, 2.9f);
        Run(navigation, 1);
        Assert.Equal(Vector3.Zero, hero.Velocity);
        Assert.InRange(hero.Pose.Position.X - last.X, .05f, .3f);
        for (int i = 0; i < 5; i++) { hero.Velocity = new(0, 0, 4); last = hero.Pose.Position; navigation.Step(Frame); }
        Assert.Equal(last, hero.Pose.Position);             // straight into the wall is no progress at all
    }

    [Fact]
    public void WhoWritesThePose()
    {
        var (navigation, hero) = Hero(At(0, 0));
        hero.Destination = At(10, 0);
        Run(navigation, .5f);
        hero.Enabled = false;                               // off: the object is anybody's
        hero.Pose.Position = new(1, 7, 1);
        Assert.False(hero.SetDestination(At(5, 5)));
        Run(navigation, .5f);
        Assert.Equal(new(1, 7, 1), hero.Pose.Position);
        hero.Pose.Position = At(3, 3);
        hero.Enabled = true;                                // a teleport
        Run(navigation, .5f);
        Assert.Equal((At(3, 3), false), (hero.Pose.Position, hero.HasPath));

        hero.Destination = At(3, 13);
        navigation.Step(Frame);
        hero.Pose.Position = At(-8, 3);                     // written while on: taken over, and the way goes on from there
        Run(navigation, 6);
        Assert.Equal(12.9f, hero.Pose.Position.Z, .05f);

        Assert.True(hero.Warp(new(6, .5f, 6)));
        Assert.Equal((At(6, 6), false), (hero.Pose.Position, hero.HasPath));
        Assert.False(hero.Warp(At(60, 6)));
        Assert.Equal(At(6, 6), hero.Pose.Position);
    }

    [Fact]
    public void TheBaseOffsetLiftsStandingAndWalkingAgents()
    {
        var (navigation, hero) = Hero(new(0, .2f, 0));
        hero.BaseOffset = 8;
        navigation.Step(Frame);
        Assert.Equal(new(0, 8.2f, 0), hero.Pose.Position);
        hero.Destination = At(5, 0);
        Run(navigation, 2);
        Assert.Equal(8, hero.Pose.Position.Y);
        hero.BaseOffset = 0;
        navigation.Step(Frame);
        Assert.Equal(0, hero.Pose.Position.Y);
    }

    [Fact]
    public void ANewMeshIsTakenOverOnTheWay()
    {
        var wall = new BoxSource(At(0, 0), new(1, 6, 20));
        var (navigation, hero) = Hero(At(-10, 0));
        var stubborn = Add(navigation, At(-10, 1.5f));
        stubborn.AutoRepath = false;
        hero.Destination = stubborn.Destination = At(10, 0);
        Run(navigation, .5f);
        navigation.Mesh = navigation.Mesh!.Rebuild([new GroundSource(Ground()), wall], At(-1, -10), At(1, 10));
        Run(navigation, 8);
        Assert.Equal(9.9f, hero.Pose.Position.X, .05f);
        Assert.Equal(-1, stubborn.Pose.Position.X, .1f);
    }
}
