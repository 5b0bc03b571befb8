/*
 * Measures how much memory 200 other heroes cost while they walk, then lets them all attack and
 * checks that nothing fails and that models are shared. Play drives both parts: it sends movement
 * reports in turns and advances the app by one frame of a thirtieth of a second.
 */
using Mrvn;
using SampleWorld;

namespace Tests.Ingame;

public class OthersCrowdTests : OthersTest
{
    const int Heroes = 200;

    /// <summary>Simulates a busy village: each hero reports its movement eight times a second, and now and then one attacks.</summary>
    [Fact]
    public void Two_hundred_heroes_leave_little_garbage()
    {
        // Four jobs and three hair styles give 12 different looks, which is the upper limit for
        // distinct models at the end.
        var heroes = Enumerable
            .Range(0, Heroes)
            .Select(i => Other(i % 4 + 1, h => (h.position, h.customPresetHair) = (new(i % 20 - 10, 0, i / 20f - 5), i % 3)))
            .ToList();
        void Play(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                // A quarter of the heroes reports in each frame, 50 at a time, which spreads the
                // load evenly: 30 frames / 4 is 7.5 reports a second for each.
                for (var i = frame % 4; i < Heroes; i += 4)
                    heroes[i]
                        .NetEventHeroMove(
                            heroes[i].Node.Position + new Vector3(MathF.Sin(frame * .02f + i), 0, MathF.Cos(frame * .02f + i)),
                            0
                        );
                App.Step(1 / 30f);
            }
        }
        // Whatever is created once, at the start, falls into these frames and stays out of the
        // measurement.
        Play(200);
        Assert.True(heroes.TrueForAll(hero => hero.State == CsHero.EnState.MoveToPos));
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(100);
        // The total is divided by the 100 frames, so the limit is 10 KB a frame, counted on this
        // thread.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 100, 0, 10 * 1024);

        foreach (var hero in heroes) Cast(hero, 3);
        Play(150);
        Assert.Empty(Errors);
        // Heroes that look alike share a mesh.
        Assert.InRange(heroes.Select(hero => hero.Node.Get<Figure>().Model).Distinct().Count(), 4, 12);
    }
}
