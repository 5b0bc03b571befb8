/*
 * Lets 50 agents wander over a bare yard for 10,000 frames and then looks at memory, positions and
 * meetings. The mesh has to be set before the agents get their goals.
 */
using static Tests.Space.Yard;

namespace Tests.Space;

public class LongRunTests : ClientTest
{
    /// <summary>Walks to another corner whenever it stands still, and counts the units that come close.</summary>
    sealed class Wanderer : Component, ITriggerEnter
    {
        public int Met, Ways;

        protected override void Update()
        {
            // Standing still also covers the first frame, so nobody has to start the walk.
            if (Get<Agent>() is { PathPending: false } agent && agent.Velocity == default)
            {
                Ways++;
                agent.Destination = At(Rand.Range(-19f, 19f), Rand.Range(-19f, 19f));
            }
        }

        public void TriggerEnter(Collider other) => Met++;
    }

    [Fact]
    public void TenThousandFramesLeaveNothingBehind()
    {
        Navigation.Mesh = Mesh();
        var all = Enumerable.Range(0, 50).Select(i =>
        {
            var node = new Node($"unit {i}") { Position = At(i % 10 * 4 - 18, i / 10 * 4 - 18), Layer = App.Layer("Player") };
            node.Add<Agent>().Speed = 4;
            // One body in five is a trigger, 10 of 50.
            var body = node.Add<CapsuleCollider>();
            (body.Radius, body.IsTrigger, body.Minds) = (1, i % 5 == 0, Physics.AllLayers);
            return node.Add<Wanderer>();
        }).ToArray();
        void Run(int frames) { for (var i = 0; i < frames; i++) App.Step(); }

        // Lists and caches may grow in these frames, before the counting starts.
        Run(2_000);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(8_000);
        // Counts what was allocated, even if it has been collected since: at most 1,000 bytes a
        // frame on average.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 8_000, 0, 1_000);
        Assert.All(all, w => Assert.True(w.Ways > 5 && Math.Abs(w.Node.Position.X) < 20 && w.Node.Position.Y == 0));
        Assert.True(all.Sum(w => w.Met) > 100);
    }
}
