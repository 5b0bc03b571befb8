/*
 * Feeds the heroes of other players with server events and checks what this client then shows:
 * state, animation, place, angle and hit points. A test creates heroes with Other, calls their
 * NetEvent methods directly, and lets time pass with Run, or with App.Step where single frames
 * matter. Many events take effect late on purpose, because a walk must end or a blow must land
 * first, so the order of events and the time between them are what is being tested. Heroes start
 * with 500 hit points, at the origin unless a test places them elsewhere.
 */
using Engine.Space;
using Mrvn;
using SampleWorld;
using Tests.Space;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class OthersFightTests : OthersTest
{
    [Fact]
    public void Another_hero_walks_to_the_reported_position()
    {
        var hero = Other();
        Run(.2f);
        // A step of .35 is too short to start a run for, so the hero stays idle.
        hero.NetEventHeroMove(new(.35f, 0, 0), 0);
        Assert.Equal(EnState.Idle, hero.State);
        hero.NetEventHeroMove(new(6, 0, 0), 0);
        Run(.3f);
        Assert.Equal((EnState.MoveToPos, "Run"), (hero.State, Shown(hero)));
        Run(3);
        Assert.Equal(EnState.Idle, hero.State);
        // The hero may stop a little before the reported point, by up to .4.
        Assert.InRange(hero.Node.Position.X, 5.6f, 6.1f);

        // A report of the place where it already stands only turns the hero, and does so at once,
        // without a frame in between.
        hero.NetEventHeroMove(hero.Node.Position, 200);
        Assert.Equal((EnState.Idle, 200), (hero.State, MathF.Round(hero.Node.Angles.Y)));
        hero.NetEventPortalEnter(new(-5, 0, 3), 90);
        Run(1.5f);
        Assert.Equal((EnState.Idle, true), (hero.State, Vector3.Distance(hero.Node.Position, new(-5, 0, 3)) < .1f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Another_hero_looks_where_its_player_looks()
    {
        var hero = Other();
        Run(.2f);
        hero.NetEventHeroMove(new(3, 0, 0), 200);
        Run(2);
        Assert.Equal((EnState.Idle, 200), (hero.State, MathF.Round(hero.Node.Angles.Y)));
        Cast(hero, 3, at: hero.Node.Position + new Vector3(.1f, 0, .1f)); // without an enemy, where it stands
        Run(.2f);
        // The point aimed at lies diagonally beside the hero, so turning to it would give another
        // angle. It is too near to mean a direction, and the reported 200 must stay.
        Assert.Equal((EnState.Attack, 200), (hero.State, MathF.Round(hero.Node.Angles.Y)));
        // This arrives during the attack; the new angle is checked only when the attack is over.
        hero.NetEventHeroMove(hero.Node.Position, 90);
        Run(2);
        Assert.Equal((EnState.Idle, 90), (hero.State, MathF.Round(hero.Node.Angles.Y)));
    }

    /// <summary>Its player has struck at an enemy beside the way, and a rival's spell may hold the hero just then.</summary>
    /// <param name="heldAfter">when that is heard, in seconds after the skill; negative if before it</param>
    [Theory, InlineData(null), InlineData(-.1f), InlineData(.05f), InlineData(.15f)]
    public void Another_hero_dashes_where_its_player_does_unless_it_is_held(float? heldAfter)
    {
        const int dash = 4;
        var hero = Other();
        Run(.2f);
        void Hold() => hero.NetEventHeroAbnormalStateEffectStart(1, (int)CsMoveUnit.EnAbnormalState.Blockade, 1, 1, 0, 3, 0, null);
        // A null time fails both this comparison and the later one, so that case is never held.
        if (heldAfter < 0) Hold();
        Run(.1f);
        // The dash must end at (4, 0, 2), the first of the two points; the second is where the
        // enemy stands, off the way.
        hero.NetEventHeroSkillCast(Skill(hero, dash).SkillId, 0, new(4, 0, 2), new(3, 0, -1));
        Run(Math.Max(0, heldAfter ?? 0));
        if (heldAfter > 0) Hold();
        Run(.7f);
        // A held hero must still be near the origin, even when the hold is heard after the dash
        // has begun.
        Assert.InRange(Vector3.Distance(hero.Node.Position, heldAfter == null ? new(4, 0, 2) : default), 0, .4f);
        Run(1);
        // A second later the place must be the same: no late dash once the skill is over, and no
        // sliding back.
        Assert.InRange(Vector3.Distance(hero.Node.Position, heldAfter == null ? new(4, 0, 2) : default), 0, .4f);
    }

    /// <summary>On a poor line, several of its steps arrive together. Its own client hears of the trap a little later.</summary>
    [Fact]
    public void Another_hero_limps_on_steadily_after_a_trap()
    {
        const int trap = 54;
        var hero = Other(change: h => h.position = new(-15, 0, 0));
        Run(.2f);
        // These are the true place on the player's own screen, the place last put into a report,
        // and the number of frames in which the hero stood still.
        var (x, told, stops) = (-15f, -15f, 0);
        for (var frame = 0; frame < 200; frame++)
        {
            // MoveSpeed is in hundredths of a unit per second, and a frame is a thirtieth of a
            // second. The player slows to half speed six frames, or .2 seconds, after the trap is
            // heard here.
            x += hero.Job!.MoveSpeed / 100f / 30 * (frame < trap + 6 ? 1 : .5f);
            if (frame == trap) hero.NetTrapHit(400, 100, 100, null, true, -5000, null);
            if (frame % 6 == 0) told = x;
            // Places are taken every 6 frames but sent every 9, so the way between two reports is
            // uneven: those sent at frames 9, 18 and 27 were taken at 6, 18 and 24.
            if (frame % 9 == 0) hero.NetEventHeroMove(new(told, 0, 0), 90);
            App.Step(1 / 30f);
            // A single idle frame after the trap would be seen as a stutter.
            stops += frame > trap && hero.State == EnState.Idle ? 1 : 0;
        }
        Assert.Equal(0, stops);
    }

    [Fact]
    public void Another_hero_who_gets_off_on_the_way_runs_on()
    {
        var hero = Other();
        Run(.2f);
        hero.NetEventHeroMove(new(8, 0, 0), 90);
        Run(.5f);
        // Getting off makes the hero idle in the middle of its way. It must go on to the place
        // reported before, without a new report.
        hero.ChangeState(EnState.Idle);
        Run(.1f);
        Assert.Equal((EnState.MoveToPos, "Run"), (hero.State, Shown(hero)));
    }

    /// <summary>On his own screen, a trap slows him only until he stops.</summary>
    [Theory, InlineData("a pause in the connection"), InlineData("a trap")]
    public void Another_hero_catches_up_after(string what)
    {
        var hero = Other(change: h => h.position = new(-15, 0, 0));
        Run(.2f);
        var (real, speed) = (-15f, hero.Job!.MoveSpeed / 100f);
        // Moves the true place on for some seconds, ten reports a second, and returns how far the
        // shown hero is behind. Unheard reports still move the true place, as in a broken
        // connection.
        float Behind(float seconds, bool isHeard)
        {
            for (var report = 0; report < seconds * 10; report++)
            {
                real += speed / 10;
                if (isHeard) hero.NetEventHeroMove(new(real, 0, 0), 0);
                Run(.1f);
            }
            return real - hero.Node.Position.X;
        }
        // Some delay is normal, so the later results are compared with this one and not with zero.
        var usual = Behind(1, isHeard: true);
        if (what == "a trap") hero.NetTrapHit(400, 100, 100, null, true, -5000, null);
        else Assert.True(Behind(1, isHeard: false) > usual + 3);
        // Three seconds of reports must be enough to get back to within 1 of the usual delay, and
        // the hero may not run ahead of its player.
        Assert.InRange(Behind(3, isHeard: true), 0, usual + 1);
    }

    /// <summary>The way narrows, and the friend beside him slows down.</summary>
    [Fact]
    public void Another_hero_does_not_queue_where_its_player_has_got_past()
    {
        const float start = -15, corner = -8, wide = 1.6f, narrow = .5f;
        // The box covers x from -8 to 12 and z from 1 to 5. Before the corner the hero may walk at
        // 1.6; beyond it he has to be below 1, close to the friend's line at 0.
        Navigation.Mesh = Yard.Mesh(new BoxSource(new(corner + 10, 0, narrow + 2.5f), new(20, 4, 4)));
        var friend = Other(change: h => h.position = new(start, 0, 0));
        var hero = Other(change: h => h.position = new(start, 0, wide));
        Run(.2f);
        // MoveSpeed / 100 is the way of one second, so this is the way of one report, a tenth of a
        // second.
        var (real, slow, step) = (start, start, hero.Job!.MoveSpeed / 1000f);
        for (var report = 0; report < 40; report++)
        {
            real += step;
            // The friend drops to 70 percent one unit before the corner, just where both need the
            // same narrow strip.
            slow += real > corner - 1 ? step * .7f : step;
            // The reported line leads evenly from 1.6 at the start to .5 at the corner: halfway,
            // at x = -11.5, it is 1.05. Beyond the corner Max keeps it at .5.
            hero.NetEventHeroMove(new(real, 0, float.Lerp(narrow, wide, Math.Max(0, (corner - real) / (corner - start)))), 0);
            friend.NetEventHeroMove(new(slow, 0, 0), 0);
            Run(.1f);
            // Checked after each report, so a short queue behind the friend would be noticed too,
            // even if the hero caught up later.
            Assert.InRange(real - hero.Node.Position.X, 0, 2);
        }
    }

    [Fact]
    public void A_hit_is_shown_when_the_attack_lands()
    {
        var (hero, victim) = (Other(), Other(change: h => h.position = new(2, 0, 0)));
        Run(.2f);
        Cast(hero, 3);
        // The result of 400 is known at once, but must wait for the moment in the animation when
        // the blow lands.
        hero.NetEventHitApprove(Blow(hero, 3, 400), victim.Node);
        Run(.1f);
        Assert.Equal((EnState.Attack, "Skill03", 500), (hero.State, Shown(hero), victim.Hp));
        Run(.5f);
        Assert.Equal(400, victim.Hp);
        hero.NetEventHitApprove(Blow(hero, 3, 390), victim.Node); // its moment has passed
        Assert.Equal(390, victim.Hp);
        Run(1.5f);
        Assert.Equal((EnState.Idle, true), (hero.State, hero.SkillStatus.IsStatusNo));
        hero.NetEventHitApprove(Blow(hero, 3, 380), victim.Node); // there is no cast left that it could belong to
        // Three results were sent and three hits must have been shown: none lost, none shown
        // twice.
        Assert.Equal((380, 3), (victim.Hp, Scene.Of("AttackByHit").Count));
        Assert.Empty(Errors);
    }

    [Theory, InlineData(2, false), InlineData(11, true)]
    public void An_archers_hit_is_shown_when_the_arrow_arrives(float distance, bool waits)
    {
        Effects();
        var (hero, victim) = (Other(Ids.Job.Archer), Other(change: h => h.position = new(distance, 0, 0)));
        Run(.2f);
        Cast(hero, 1, chain: 1, at: victim.Node.Position);
        hero.NetEventHitApprove(Blow(hero, 1, 400, chain: 1), victim.Node);
        // At 2 units the arrow has arrived by now; at 11 it is still flying, and the victim keeps
        // its 500 for up to .2 seconds more.
        Run(.43f); // he has let go of the string
        Assert.Equal(waits ? 500 : 400, victim.Hp);
        Run(.2f);
        Assert.Equal(400, victim.Hp);
    }

    [Fact]
    public void The_steps_of_a_skill_chain_are_played_in_order_with_their_hits()
    {
        var (hero, victim) = (Other(), Other(change: h => h.position = new(2, 0, 0)));
        var shown = new List<string>();
        // Notes each animation as it begins, because the chain is over by the time the test looks
        // again.
        hero.Node.Get<Animator>().Changed.Add(state => shown.Add(state.Name));
        Run(.2f);
        // The steps are cast as 1, 2, 3, 3, with results of 490, 480, 470 and 460, faster than
        // they can be played.
        for (var step = 1; step <= 4; step++) // the fourth doesn't fit into the queue
        {
            Cast(hero, 1, Math.Min(step, 3));
            hero.NetEventHitApprove(Blow(hero, 1, 500 - step * 10, Math.Min(step, 3)), victim.Node);
            Run(.1f);
        }
        Assert.Equal(490, victim.Hp); // the first step has landed
        Run(4);
        // The cast that found no room is not played, but its result still counts, or the victim
        // would be left at 470.
        Assert.Equal(460, victim.Hp);
        Assert.Equal((EnState.Idle, "Idle"), (hero.State, Shown(hero)));
        Assert.Contains("Skill01_03", shown);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_old_hit_does_not_take_away_what_has_healed_another_hero()
    {
        var hero = Other();
        Run(.5f);
        hero.NetEventChangeHp(400);
        // The hit is dated .2 seconds before the healing was heard, so its result of 100 is out of
        // date and must not replace 400.
        hero.AttackByHit(Hit(100), Time.Now - .2f, null, false, false);
        Assert.Equal(400, hero.Hp);
    }

    [Fact]
    public void Another_hero_dies_only_once_and_stays_dead()
    {
        var (hero, victim) = (Other(Ids.Job.Blade), Other(change: h => h.position = new(2, 0, 0)));
        // The dying hero is this player's target, so its death must also release the target, which
        // the last lines check.
        CsIngameData.Instance.TargetTransform = hero.Node;
        Run(.2f);
        Cast(hero, 3);
        // This hit is still waiting for its moment when the hero dies below.
        hero.NetEventHitApprove(Blow(hero, 3, 444), victim.Node);
        hero.AttackByHit(Hit(300), Time.Now, null, false, false);
        // Results are ordered by their time and not by their arrival: 350 is a second older than
        // 300 and is dropped.
        hero.AttackByHit(Hit(350), Time.Now - 1, null, false, false); // an older result
        Assert.Equal((300, 500), (hero.Hp, victim.Hp));
        hero.AttackByHit(Hit(0), Time.Now, null, false, false);
        Assert.Equal((true, EnState.Dead, 444), (hero.Dead, hero.State, victim.Hp)); // the dying hero's last hit still counts
        // A second notice of death, a move and a cast all come too late, and none may bring the
        // hero back to its feet.
        hero.NetEventHeroDead(null);
        hero.NetEventHeroMove(new(9, 0, 0), 0);
        Cast(hero, 3);
        Run(4);
        Assert.Equal(("Dead", false), (Shown(hero), hero.Node.Get<CapsuleCollider>().Enabled));
        // Had the late move been obeyed, the hero would be near 9.
        Assert.InRange(hero.Node.Position.X, -.5f, 1);
        Assert.NotEmpty(Scene.Of("TartgetReset"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Another_hero_fights_on_after_a_stun()
    {
        Effects();
        var hero = Other();
        Run(.2f);
        Cast(hero, 5);
        Run(.2f);
        hero.NetEventHeroAbnormalStateEffectStart((int)CsMoveUnit.EnAbnormalState.Stun, 1, 1, 1, 0, 1, 0, null);
        hero.NetEventHeroAbnormalStateEffectStart(1, 1, 1, 1, 0, 1, 0, null);
        Run(2.5f);
        // The cast that was broken off must leave nothing behind in the skill status, or the next
        // skill could not start.
        Assert.Equal((EnState.Idle, true), (hero.State, hero.SkillStatus.IsStatusNo));
        Cast(hero, 2);
        Run(.1f);
        Assert.Equal("Skill02", Shown(hero));
        // Damage from a lasting state reaches the hero by another way than a blow, and must be
        // able to kill it too.
        hero.NetEventHeroAbnormalStateEffectHit(0, [1], 1, 50, 50, MyHero);
        Run(.5f);
        Assert.True(hero.Dead);
    }

    /// <summary>The model is still coming, and the hero only turns to the work after beginning it.</summary>
    [Theory]
    [InlineData("Interaction")]
    [InlineData("MysteryBoxPick")]
    [InlineData("SecretLetterPick")]
    [InlineData("DimensionRaidInteraction")]
    public void Another_hero_is_seen_at_work_even_if_it_has_only_just_arrived(string work)
    {
        var hero = Other();
        // The event's name is put together from the kind of work and what happens to it. The empty
        // list picks the overload without parameters, and a name that doesn't exist makes the test
        // fail.
        void Hear(string what) => typeof(CsOtherPlayer).GetMethod($"NetEvent{work}{what}", [])!.Invoke(hero, null);
        Run(.2f);
        hero.NetEventHeroMove(new(4, 0, 0), 90);
        Run(.4f);
        Hear("Start");
        Run(.1f);
        // The work has been announced, but the hero has not arrived yet and must run on first.
        Assert.Equal((EnState.MoveToPos, "Run"), (hero.State, Shown(hero)));
        // The same place with a new angle: this must turn the hero without making it forget the
        // work that is waiting.
        hero.NetEventHeroMove(new(4, 0, 0), 180);
        Run(2);
        Assert.Equal((EnState.Interaction, "Interact"), (hero.State, Shown(hero)));
        Assert.Equal((4, 180), (MathF.Round(hero.Node.Position.X), MathF.Round(hero.Node.Angles.Y)));
        // After the cancellation the hero must be free to walk off and come to rest, not fall back
        // into the work.
        Hear("Cancel");
        hero.NetEventHeroMove(new(0, 0, 0), 270);
        Run(3);
        Assert.Equal(EnState.Idle, hero.State);
    }

    [Fact]
    public void Another_hero_changes_to_the_fast_run_step_by_step()
    {
        var hero = Other();
        Run(.2f);
        hero.NetEventHeroMove(new(30, 0, 0), 90);
        Run(.4f);
        hero.NetEventHeroAccelerationStarted();
        for (var step = 1; step <= 9; step++)
        {
            // The value is .1 right after the event and grows by .1 a frame, so it is .5 after
            // four frames and .9 at the last check.
            Assert.Equal(step / 10f, hero.Node.Get<Animator>().GetFloat("acceleration"), .01f);
            App.Step(1 / 30f);
        }
    }

    /// <summary>
    /// The rod is worn as an outfit on the hero's node, so this tells whether it can be seen,
    /// whatever the state says.
    /// </summary>
    static bool HasRod(CsHero hero) => hero.Node.FindAll<Outfit>().Exists(o => o.Part == "weapon:rod");

    [Fact]
    public void Another_hero_walks_to_an_object_before_using_it()
    {
        var hero = Other();
        Run(.2f);
        // The object is 5 away, so the interaction has to wait until the hero has walked there.
        hero.NetEventInteractionStart(new(5, 0, 0), 1.5f);
        Run(.3f);
        Assert.Equal(EnState.MoveToPos, hero.State);
        Run(3);
        Assert.Equal((EnState.Interaction, "Interact"), (hero.State, Shown(hero)));
        hero.NetEventInteractionFinished();
        hero.NetEventFishingStart(null);
        Run(1);
        // News about health during fishing must change the number only, and neither the state nor
        // the rod.
        hero.NetEventEvtHeroHpRestored(420);
        Assert.Equal((EnState.Fishing, true, 420), (hero.State, HasRod(hero), hero.Hp));
        hero.ChangeState(EnState.Idle); // while fishing, idle means fishing
        Assert.Equal(EnState.Fishing, hero.State);
        // Only this event ends the fishing; it must take away the rod as well as the state.
        hero.NetEventFishingStop();
        Run(.5f);
        Assert.Equal((EnState.Idle, true), (hero.State, !HasRod(hero)));
        Assert.Empty(Errors);
    }
}
