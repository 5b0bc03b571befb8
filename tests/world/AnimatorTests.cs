/*
 * Plays small plans of states and clips, written as text in memory, and checks which states an
 * Animator goes through. Each road is an action that is called before every step of .1 s and sets
 * parameters or triggers by the number of the step. The names reported by Changed are then joined
 * and compared with the expected road. A separate test looks at a state that mixes two clips and
 * reads from the log which of them raised its events.
 */
namespace Tests.Figures;

public class AnimatorTests
{
    /// <summary>
    /// The lengths matter for the steps chosen in Roads: a skill takes about five steps, and Dead
    /// and damage about three.
    /// </summary>
    const string Clips = """
        clip Idle time=1 loop=1
        clip Ready time=1 loop=1
        clip Walk time=1 loop=1
          event .5 OnSlow
        clip Run time=.5 loop=1
          event .25 OnFast
        clip Skill01 time=.5
        clip Dead time=.3
        clip damage time=.3
        """;

    /// <summary>
    /// There is no clip Skill02 above, so only the second name in Skill02|Skill01 can be found.
    /// Change and Leap borrow the clip damage and thus last .3 s as well.
    /// </summary>
    const string Plan = """
        clips Clips
        state Idle key=0 when=status:0 mix=battle:Idle,Ready
        state Run when=status:2 mix=move:Walk,Run
        state Skill01 when=status:3 key=3 once
        state Skill02 when=status:4 key=4 once clip=Skill02|Skill01
        state Dead when=status:7,dead once now
        state damage when=damage once
        state Select when=Select
        state Change when=jobchange once clears=jobchange clip=damage
        state Leap when=leap between clip=damage
        state Sit when=status:9,sit clip=Idle
        """;

    // What is done at which step of 0.1 s, and the states that follow.
    public static TheoryData<string, Action<Animator, int>, string> Roads => new()
    {
        { "a revived unit stands up", (a, i) => { if (i is 0 or 8) a.Set("status", i == 0 ? 7 : 0); }, "Idle Dead Idle" },
        {
            "a dead unit does not die again because of a late call",
            (a, i) =>
            {
                if (i == 0)
                    a.Set("status", 7);
                // The unit is already dead from status 7. If this trigger were kept, a second Dead
                // would follow the revival at step 8.
                if (i == 2)
                    a.Trigger("dead");
                if (i == 8)
                    a.Set("status", 0);
            },
            "Idle Dead Idle"
        },
        {
            "a trigger for the current state does not bring it back later",
            (a, i) =>
            {
                if (i is 0 or 8)
                    a.Set("status", i == 0 ? 9 : 0);
                // Sit already runs because of status 9, so the trigger must be used up here and
                // not bring Sit back after step 8.
                if (i == 4)
                    a.Trigger("sit");
            },
            "Idle Sit Idle"
        },
        { "a bool holds its state as long as it is set", (a, i) => { if (i is 0 or 8) a.Set("Select", i == 0); }, "Idle Select Idle" },
        { "a state may reset its bool", (a, i) => { if (i == 0) a.Set("jobchange", true); }, "Idle Change Idle" },
        {
            "a hit waits for the end of a skill",
            (a, i) =>
            {
                // The status falls back to 0 at step 3, but the skill is marked once and plays its
                // .5 s to the end. The trigger from step 2 outlives it and the Idle that follows.
                if (i is 0 or 3)
                    a.Set("status", i == 0 ? 3 : 0);
                if (i == 2)
                    a.Trigger("damage");
            },
            "Idle Skill01 Idle damage Idle"
        },
        {
            "after a flourish, the previous state returns",
            (a, i) =>
            {
                if (i == 0)
                    a.Set("status", 9);
                // The status is still 9 when Leap ends, so the road leads back to Sit and not to
                // Idle.
                if (i == 3)
                    a.Trigger("leap");
            },
            "Idle Sit Leap Sit"
        },
        {
            "any new state interrupts a flourish",
            (a, i) =>
            {
                if (i == 0)
                    a.Trigger("leap");
                // Step 1 comes while Leap, .3 s long, is still playing, so Skill01 cuts it short.
                if (i is 1 or 4)
                    a.Set("status", i == 1 ? 3 : 0);
            },
            "Idle Leap Skill01 Idle"
        },
        { "a missed flourish is not played later", (a, i) => { if (i == 0) { a.Trigger("leap"); a.Set("Select", true); } }, "Idle Select" },
        {
            "the next skill may be chosen when rest is reported",
            (a, i) =>
            {
                if (i == 0)
                {
                    a.Set("status", 3);
                    // Key 0 belongs to Idle. The first rest turns status 3 into 4, which starts
                    // Skill02, and the second turns 4 into 0. For any other key the status is
                    // written back unchanged. The handler is added after the first Idle has been
                    // entered, so that one does not count.
                    a.Entered.Add(key =>
                        a.Set(
                            "status",
                            key == 0 && a.GetInt("status") == 3 ? 4
                                : a.GetInt("status") == 4 && key == 0 ? 0
                                : a.GetInt("status")
                        )
                    );
                }
            },
            "Idle Skill01 Idle Skill02 Idle"
        },
    };

    [Theory, MemberData(nameof(Roads))]
    public void States_follow_the_rules(string what, Action<Animator, int> act, string expected)
    {
        // Any line in the log fails the test. No road sets status 2, so the events of Walk and
        // Run, which would be logged, do not occur.
        using var app = new App(
            new() { Sources = [new TextSource { ["Clips.clips"] = Clips, ["Unit.animator"] = Plan }], Log = l => Assert.Fail(l.Text) }
        );
        using var _ = app.Enter();
        var animator = new Node("Unit").Add<Animator>();
        animator.Location = "Unit";
        var states = new List<string>();
        animator.Changed.Add(s => states.Add(s.Name));
        // Enters Idle before the first action, which is why every expected road begins with it.
        app.Step(.1f);
        // 24 steps are 2.4 s, enough for the longest road to come to rest.
        for (var i = 0; i < 24; i++)
        {
            act(animator, i);
            app.Step(.1f);
        }
        Assert.True(expected == string.Join(" ", states), $"{what}: {string.Join(" ", states)}");
    }

    [Fact]
    public void A_parameter_fades_between_clips_and_only_the_stronger_one_raises_events()
    {
        var log = new List<string>();
        using var app = new App(
            new() { Sources = [new TextSource { ["Clips.clips"] = Clips, ["Unit.animator"] = Plan }], Log = l => log.Add(l.Text) }
        );
        using var _ = app.Enter();
        var animator = new Node("Unit").Add<Animator>();
        animator.Location = "Unit";
        // The parameter move has not been set yet, and the state Run then plays Walk, the first
        // clip of its mix.
        animator.Set("status", 2);
        for (var i = 0; i < 12; i++) app.Step(.1f);
        Assert.Equal("Walk", animator.Clip!.Name);
        // In 1.2 s, Walk passes its event at .5 s once and would reach it again only at 1.5 s. A
        // single line therefore also means that Run stayed silent.
        Assert.Contains("OnSlow", Assert.Single(log));
        animator.Set("move", 1f);
        for (var i = 0; i < 12; i++) app.Step(.1f);
        Assert.Equal("Run", animator.Clip!.Name);
        // Run is .5 s long and may raise its event several times in 1.2 s, so this only asks
        // whether it occurs.
        Assert.Contains(log, l => l.Contains("OnFast"));
    }
}
