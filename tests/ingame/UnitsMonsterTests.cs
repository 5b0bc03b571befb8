/*
 * Plays the server's and other clients' messages to monsters and checks what a player would see:
 * where they walk, when they strike, when hits are shown and how they die. A test creates a
 * monster with an owner and an ownership type, sends NetEvent calls, lets time pass with Run and
 * examines the monster or the calls recorded by Scene. A cast normally comes before the approval
 * of its hit, and the monster holds that hit back until its animation or ring reaches the right
 * moment. Scene.Answers replaces what the scene returns for a call, and also serves to note the
 * moment at which a hit is shown.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using static Mrvn.CsMonster;
using static Tests.Space.Yard;

namespace Tests.Ingame;

public class UnitsMonsterTests : UnitsTest
{
    /// <summary>
    /// Takes the first skill in the monster's list, which must not be empty. In these tests it
    /// serves as the ordinary attack.
    /// </summary>
    static int SkillOf(CsMonster monster) => monster.MonsterInfo!.MonsterOwnSkillList[0].SkillId;

    [Fact]
    public void A_monster_patrols_around_its_place_and_the_owner_reports_it()
    {
        // The hero is about 21 units away, so the monster has no one to chase and stays on patrol.
        MyHero.Position = At(15, 15);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Controller);
        Run(4);
        Assert.Equal((EnState.Idle, 0), (monster.State, TakeReports()));
        // The distance is sampled once per second for 40 s. The lower limit proves that the
        // monster leaves its place at all, the upper one that it doesn't stray.
        float farthest = 0;
        for (var i = 0; i < 40; i++)
        {
            Run(1);
            farthest = Math.Max(farthest, monster.Node.Position.Length());
        }
        Assert.InRange(farthest, 2, 5.5f);
        Assert.InRange(TakeReports(), 5, 200);

        monster.NetEventChangeOwnership(Guid.NewGuid(), EnOwnership.Controller);
        Run(.5f);
        // TakeReports counts what was sent since its last call. This call discards reports from
        // before the change of owner, so that the next 20 s are counted alone.
        TakeReports();
        Run(20);
        Assert.Equal(0, TakeReports());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_boss_has_a_frost_effect_on_its_hand_for_a_while()
    {
        var boss = Assert.IsType<CsMonsterBossOsiris>(Monster(SampleWorld.Dungeons.Jarl, At(0, 0)));
        Run(1);
        var hand = boss.Node.Get(
            "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 Neck/Bip001 L Clavicle/Bip001 L UpperArm/Bip001 L Forearm/Bip001 L Hand"
        );
        // The method is called directly, without waiting for an attack animation to trigger it.
        // The effect becomes a child of the left hand and has to be gone about 3 s later.
        boss.OnAnimEffect_Attack02_L();
        Run(.2f);
        Assert.Single(hand.Children);
        Run(3);
        Assert.Empty(hand.Children);
    }

    [Fact]
    public void Other_clients_follow_the_owners_reports()
    {
        var monster = Monster(Ids.Monster.Boar, At(0, 0), Guid.NewGuid(), EnOwnership.Target);
        // A report with an invalid number must be ignored. If it were adopted, the position would
        // stay NaN and the following comparisons would fail.
        monster.NetEventMonsterMove(new(float.NaN, 0, 0), 90);
        monster.NetEventMonsterMove(At(6, 0), 90);
        Run(.2f);
        Assert.Equal(EnState.Run, monster.State);
        Run(4);
        Assert.Equal(EnState.Idle, monster.State);
        // An onlooker's monster may stop somewhat short of the reported place, hence the wide
        // range.
        Assert.InRange(monster.Node.Position.X, 3.5f, 6.1f);
        // The monster is already near this place, so there is nothing to walk, and its new
        // direction applies at once without a frame in between.
        monster.NetEventMonsterMove(At(6, 0), 180);
        Assert.Equal(180, monster.Node.Angles.Y, .01f);
    }

    [Fact]
    public void Onlookers_who_arrive_during_a_hunt_see_the_monster_run()
    {
        var monster = Monster(Ids.Monster.LampWisp, At(0, 0), Guid.NewGuid(), EnOwnership.Target);
        monster.NetEventMonsterMove(At(5, 0), 90); // nearer than it shoots
        Run(.5f);
        // A monster that chose its own movement could stop here, since the goal is within its
        // shooting range. For onlookers the report decides, and it runs the whole way.
        Assert.Equal((EnState.Run, EnAnimStatus.Run), (monster.State, monster.GetAnimStatus()));
        Run(4);
        Assert.Equal(EnState.Idle, monster.State);
        Assert.Equal(5, monster.Node.Position.X, .5f);
    }

    /// <summary>Its owner's client is ahead, and reports nothing more once the monster has reached its enemy.</summary>
    [Theory, InlineData(0), InlineData(.3f)]
    public void Onlookers_see_a_monster_strike_at_once_and_then_come_to_where_it_stands(float secondsLater)
    {
        var monster = Monster(Ids.Monster.Boar, At(0, 0), Guid.NewGuid(), EnOwnership.Target);
        // The cast names 5 as the place of the victim, while the owner later reports the monster
        // at 4. The blow has to start without waiting for that, and the monster must end at 4.
        monster.NetEventMonsterSkillCast(At(5, 0), SkillOf(monster));
        Run(secondsLater);
        monster.NetEventMonsterMove(At(4, 0), 90);
        Run(.2f);
        Assert.Equal((EnState.Attack, true), (monster.State, monster.IsTagSkill()));
        Run(6);
        // Rounding to 4 allows positions from about 3.5 to 4.5.
        Assert.Equal((EnState.Idle, 4), (monster.State, MathF.Round(monster.Node.Position.X)));
    }

    /// <summary>Its blow has felled the last hero. On his screen, it had gone on after him.</summary>
    [Fact]
    public void A_monster_without_enemies_comes_to_where_its_new_leader_sees_it()
    {
        MyHero.Position = At(0, 9);
        var monster = Monster(SampleWorld.Dungeons.Jarl, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        monster.NetEventMonsterSkillCast(At(2, 0), SkillOf(monster));
        Run(.5f);
        // The monster first loses its owner and then gets another client as its leader, while its
        // blow is still under way.
        monster.NetEventChangeOwnership(default, EnOwnership.None);
        monster.NetEventChangeOwnership(Guid.NewGuid(), EnOwnership.Controller);
        // The goal is measured from where the monster is now, because it may have moved during the
        // half second of its attack.
        var goal = monster.Node.Position + At(4, 0);
        monster.NetEventMonsterMove(goal, 90);
        Run(4);
        Assert.Equal(goal.X, monster.Node.Position.X, .5f);
        // Older reports are discarded, so the single one counted below comes from taking over the
        // monster.
        TakeReports();
        monster.NetEventChangeOwnership(MyHeroId, EnOwnership.Controller);
        Run(.5f);
        Assert.Equal(1, TakeReports()); // wherever others have seen it last
    }

    /// <summary>The server controls this monster itself and reports its destination only once.</summary>
    [Fact]
    public void A_monster_moved_by_the_server_walks_on_after_an_attack_on_the_way()
    {
        // An empty owner id together with Target stands for a monster that the server leads
        // itself.
        var monster = Monster(Ids.Monster.Boar, At(0, 0), default, EnOwnership.Target);
        monster.NetEventMonsterMove(At(6, 0), 90);
        Run(.5f);
        monster.NetEventMonsterSkillCast(At(6, 0), SkillOf(monster));
        Run(.3f);
        Assert.Equal(EnState.Attack, monster.State);
        Run(6);
        // No second move message is sent. The monster gets beyond 3.5 only if it still knows its
        // destination of 6 after the blow.
        Assert.Equal((EnState.Idle, true), (monster.State, monster.Node.Position.X > 3.5f));
    }

    /// <summary>Others push a monster about on its owner's screen, also while it can't walk. It may also have set out late here.</summary>
    [Theory, InlineData("strikes", 6), InlineData("is stunned", 8), InlineData("is behind", 15)]
    public void Onlookers_see_a_monster_where_it_stands(string what, int reports)
    {
        var monster = Monster(SampleWorld.Dungeons.Jarl, At(0, 0), Guid.NewGuid(), EnOwnership.Target);
        Run(1.2f);
        if (what == "strikes") monster.NetEventMonsterSkillCast(At(9, 0), SkillOf(monster));
        // The stun lasts 9 s, far longer than the eight reports, which take 1.6 s. The monster
        // therefore has to be moved although it can't walk.
        if (what == "is stunned") monster.NetEventMonsterAbnormalStateEffectStart(1, (int)CsMoveUnit.EnAbnormalState.Stun, 1, 1, 0, 9, null);
        Run(.2f);
        // Speeds are stored in hundredths of a unit per second: 500 would mean 5 units per second
        // and 1 unit per report. In the other two cases the speed is 0 and each report names x =
        // 3.
        var (x, speed) = (3f, what == "is behind" ? monster.MonsterInfo!.BattleMoveSpeed / 100 : 0);
        for (; reports > 0; reports--)
        {
            monster.NetEventMonsterMove(At(x += speed * .2f, 0), 90);
            Run(.2f);
        }
        // In the case "is behind", the goal has a lead of 3 units and keeps moving at battle speed
        // for 3 s. To come within 1 unit, the monster must run faster than that.
        Assert.Equal(x, monster.Node.Position.X, 1f);
        // Being moved must not break off the attack: the monster is still striking after 1.2 s.
        Assert.Equal(what == "strikes", monster.IsTagSkill());
    }

    [Fact]
    public void A_monster_chases_attacks_and_dies()
    {
        MyHero.Position = At(8, 0);
        // The scene is asked whom the monster should fight; without this answer there would be no
        // hero to chase.
        Scene.Answers["GetAttacker"] = _ => MyHero;
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(4);
        Assert.InRange(monster.GetDistanceFormTarget(MyHero.Position), 1, monster.MonsterInfo!.AttackStopRange + .3f);

        // The server's cast and hit arrive together; the hit is only shown when the boar bites.
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        monster.NetEventHitApprove(Hit(90, SkillOf(monster)), MyHero);
        Run(.2f);
        Assert.True(monster.IsTagSkill());
        Assert.Empty(Scene.Of("AttackByHit"));
        Run(1);
        // Recorded calls keep their arguments in order: for AttackByHit, the target is at 0, the
        // hit at 1 and a hit combined with it at 3.
        Assert.Equal(MyHero, Assert.Single(Scene.Of("AttackByHit"))[0]);
        Run(1);
        Assert.False(monster.IsTagSkill());

        monster.AttackByHit(Hit(5), Time.Now, null, true, false);
        monster.AttackByHit(Hit(50), Time.Now - 1, null, true, false); // an older result
        Assert.Equal(5, monster.Hp);
        monster.AttackByHit(Hit(0), Time.Now, null, true, false);
        // The monster counts as dead and loses its collider soon after this, so it can't be tapped
        // any more. The scene hears of it later, and the test allows up to 6 s for that.
        monster.NetEventMonsterDead();
        Run(.2f);
        Assert.Equal((true, EnState.Dead, false), (monster.Dead, monster.State, monster.Node.Get<CapsuleCollider>().Enabled));
        Assert.Empty(Scene.Of("MonsterDead"));
        Run(6);
        Assert.All(Scene.Of("MonsterDead"), call => Assert.Equal(monster.InstanceId, call[0]));
        // Assert.All also accepts an empty list, so this makes sure that there was a call. More
        // than one is allowed.
        Assert.NotEmpty(Scene.Of("MonsterDead"));
        Assert.Empty(Data.ListMonsterObjectInfo);
        Assert.Empty(Errors);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_stunned_monster_is_deselected_only_if_it_was_the_target(bool isMine)
    {
        var (dazed, other) = (Monster(Ids.Monster.Boar, At(0, 0)), Monster(Ids.Monster.OldTusker, At(3, 0)));
        // Either the stunned monster or its neighbour is selected. The target may be reset in the
        // first case only.
        CsIngameData.Instance.TargetTransform = (isMine ? dazed : other).Node;
        dazed.NetEventMonsterMentalHit(Guid.NewGuid(), 0, 10, null);
        Assert.Equal(isMine ? 1 : 0, Scene.Of("TartgetReset").Count);
    }

    [Theory]
    [InlineData(Ids.Monster.Tyrant, "Monster_15_Skill01")]
    [InlineData(Ids.Monster.MossHulk, "Monster_19_Skill01")] // like most monsters, it has no effect of its own
    [InlineData(Ids.Monster.LampWisp, "Monster_67_Skill01")]
    public void Ground_and_projectile_skills_show_their_effects(int id, string effect)
    {
        var pool = Effects();
        CsIngameData.Instance.Effect = (int)EnOptionEffect.All;
        MyHero.Position = At(5, 0);
        var monster = Monster(id, At(0, 0), MyHeroId, EnOwnership.Target);
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        Assert.True(Shows(pool, effect));
    }

    /// <summary>
    /// Looks for an effect frame by frame for up to 2 s (60 frames of 1/30 s), because a short one
    /// could be over before a single look at the end. Inactive children of the pool don't count,
    /// and comparing only the start of the name allows for suffixes.
    /// </summary>
    bool Shows(CsEffectPoolManager pool, string effect)
    {
        var seen = false;
        for (var frame = 0; frame < 60 && !seen; frame++)
        {
            App.Step(1 / 30f);
            seen = pool.Node.Children.Any(child => child.Active && child.Name!.StartsWith(effect, StringComparison.Ordinal));
        }
        return seen;
    }

    [Fact]
    public void A_monster_moved_by_the_server_shoots_at_its_victim_and_not_at_an_onlooker()
    {
        var pool = Effects();
        CsIngameData.Instance.Effect = (int)EnOptionEffect.All;
        MyHero.Position = At(5, 0);
        var monster = Monster(Ids.Monster.LampWisp, At(0, 0), default, EnOwnership.Target);
        // The victim is at +Z and the player's hero at +X. An angle of 0 therefore means that the
        // monster faces its victim; turned to the hero, it would be 90.
        monster.NetEventMonsterSkillCast(At(0, 6), SkillOf(monster));
        Assert.True(Shows(pool, "Monster_67_Skill01"));
        Assert.Equal(0, monster.Node.Angles.Y, .1f);
    }

    [Fact]
    public void Damage_is_shown_only_for_monsters_in_front_of_the_camera()
    {
        List<int> shown = [];
        CsGameEventToUI.Instance.EventCreatDamageText += (_, damage, _, _) => shown.Add(damage);
        // The camera isn't rotated and looks along +Z. The monster is first 8 units in front of it
        // and then 8 units behind, so the damage of 7 is shown and the 9 is not.
        new Node("Eye") { Position = At(0, 0) + Vector3.UnitY }.Add<Camera>();
        var monster = Monster(Ids.Monster.Boar, At(0, 8));
        monster.NetEventMonsterAbnormalStateEffectHit(90, null, 1, 7, 7, null);
        monster.Node.Position = At(0, -8);
        monster.NetEventMonsterAbnormalStateEffectHit(80, null, 1, 9, 9, null);
        Assert.Equal([7], shown);
    }

    [Theory]
    [InlineData("late", 90)] // after the bite: shown at once
    [InlineData("other moment", 90)] // the animation never reaches it: shown when the animation ends
    [InlineData("death", 90)] // the boar dies in the middle of its attack: shown at its death
    [InlineData("other skill", 90)] // nothing to wait for: shown at once
    public void No_hit_on_a_hero_is_lost(string how, int hp)
    {
        MyHero.Position = At(1, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        // The boar bites somewhere between these two times: after .7 s the hit comes too late for
        // the bite, after .2 s it still precedes it.
        Run(how == "late" ? .7f : .2f);
        // Adding 77 makes an id that wasn't cast. The last argument selects the moment within the
        // animation; 5 is one that the animation doesn't reach.
        monster.NetEventHitApprove(Hit(hp, SkillOf(monster) + (how == "other skill" ? 77 : 0), how == "other moment" ? 5 : 1), MyHero);
        if (how == "death") monster.AttackByHit(Hit(0), Time.Now, null, true, false);
        if (how == "other moment") Assert.Empty(Scene.Of("AttackByHit"));
        // After the bite or a death, .1 s must be enough, while a hit that waits for the end of
        // the animation gets 2 s. Assert.Single also catches a hit that is shown twice.
        Run(how is "late" or "death" ? .1f : 2);
        var call = Assert.Single(Scene.Of("AttackByHit"));
        Assert.Equal(hp, ((PDHitResult)call[1]!).hp);
    }

    /// <summary>The server has let it strike at the last moment. Here it is still flinching.</summary>
    [Fact]
    public void A_blow_is_seen_even_if_the_monster_is_stunned_before_it_begins()
    {
        MyHero.Position = At(1, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        // The lost health makes the boar flinch, so the cast that follows .1 s later meets a
        // monster that is still busy.
        monster.AttackByHit(Hit(50), Time.Now, null, true, false);
        Run(.1f);
        MyHero.Position = At(5, 0); // he is already leaving
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        monster.NetEventHitApprove(Hit(90, SkillOf(monster)), MyHero);
        monster.NetEventMonsterAbnormalStateEffectStart(1, (int)CsMoveUnit.EnAbnormalState.Stun, 1, 1, 0, 3, null);
        // The stun lasts 3 s, so the blow has to show its hit while the monster is still stunned,
        // not after it has recovered.
        Run(1.5f);
        Assert.Single(Scene.Of("AttackByHit"));
    }

    [Fact]
    public void A_hit_waits_for_its_own_blow_while_the_last_one_is_ending()
    {
        MyHero.Position = At(1, 0);
        var giant = Monster(SampleWorld.Dungeons.Jarl, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        // The second round starts 1.2 s after the first cast, while that animation may still be
        // running. Its hit must not be shown by the old blow, which is why the list is checked
        // again before time passes.
        foreach (var hp in new[] { 90, 80 })
        {
            Scene.Calls.Clear();
            giant.NetEventMonsterSkillCast(MyHero.Position, SkillOf(giant));
            giant.NetEventHitApprove(Hit(hp, SkillOf(giant)), MyHero);
            Assert.Empty(Scene.Of("AttackByHit"));
            Run(1.2f);
            Assert.Single(Scene.Of("AttackByHit"));
        }
    }

    /// <summary>On some lines, its hit arrives a moment before the ring has closed here.</summary>
    [Theory, InlineData(0), InlineData(.1f)]
    public void A_great_blow_hurts_when_its_ring_closes_even_if_the_boss_runs_after_the_hero(float early)
    {
        MyHero.Position = At(12, 0);
        var boss = Monster(SampleWorld.Dungeons.Jarl, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        var great = boss.MonsterInfo!.MonsterOwnSkillList[1].SkillId;
        boss.NetEventMonsterSkillCast(MyHero.Position, SkillOf(boss));
        // The great blow is queued behind an ordinary one, and the hero is out of reach. Its delay
        // still counts from this call and not from the moment its turn comes.
        boss.NetEventMonsterSkillCast(MyHero.Position, great);
        Run(Data.GetMonsterSkill(great)!.SsStartDelay - early);
        Assert.Equal(EnState.Run, boss.State);
        boss.NetEventHitApprove(Hit(0, great), MyHero);
        // With early = 0, no time passes here and the hit must be shown at once. Otherwise it has
        // .1 s, just until the ring closes.
        Run(early);
        Assert.Single(Scene.Of("AttackByHit"));
    }

    [Fact]
    public void Every_monster_can_attack_and_die_and_makes_sounds()
    {
        var ears = new SoundTests.Ears();
        (Audio.Output, CsIngameData.Instance.EffectSound) = (ears, true);
        MyHero.Position = At(1, 0);
        foreach (var info in Data.MonsterInfoList)
        {
            var monster = Monster(info.MonsterId, At(0, 0), MyHeroId, EnOwnership.Target);
            Run(1.2f);
            foreach (var skill in info.MonsterOwnSkillList)
            {
                Scene.Calls.Clear();
                ears.Voices.Clear();
                var struck = false;
                // Notes whether the monster is in its attack at the moment the hit is shown. A hit
                // that is merely delivered late, after the animation, leaves this false.
                Scene.Answers["AttackByHit"] = _ => struck = monster.IsTagSkill();
                monster.NetEventMonsterSkillCast(MyHero.Position, skill.SkillId);
                monster.NetEventHitApprove(Hit(90, skill.SkillId), MyHero);
                // A skill with a delay takes that much longer before its animation can end, so the
                // delay is added to the waiting time.
                Run(3.5f + Data.GetMonsterSkill(skill.SkillId)!.SsStartDelay);
                Assert.True(struck && Scene.Of("AttackByHit").Count == 1, $"{info.Name} with skill {skill.SkillId}");
                Assert.False(monster.IsTagSkill(), $"{info.Name} never ends skill {skill.SkillId}");
                // A skill with a delay has to play "danger" and then "quake", once each and in
                // this order; other skills play neither.
                string[] great = Data.GetMonsterSkill(skill.SkillId)!.SsStartDelay > 0 ? ["danger", "quake"] : [];
                Assert.Equal(great, ears.Heard.Where(sound => sound is "danger" or "quake"));
                // Another sound is needed besides these: at least three for a great blow, at least
                // one for an ordinary attack.
                Assert.True(ears.Heard.Count() > great.Length, $"{info.Name} is not heard before it strikes with skill {skill.SkillId}");
            }
            ears.Voices.Clear();
            monster.NetEventMonsterDead();
            Run(5);
            Assert.True(ears.Heard.Any(), $"{info.Name} dies without a sound");
            Assert.DoesNotContain(monster, Data.ListMonsterObjectInfo); // at the latest when its animation ends
            // The monster is removed immediately, so that it can't take part in the next one's
            // test.
            monster.Node.DestroyNow();
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_great_blow_falls_when_its_ring_closes()
    {
        MyHero.Position = At(1, 0);
        foreach (var info in Data.MonsterInfoList)
        {
            var skills = info.MonsterOwnSkillList.ConvertAll(own => Data.GetMonsterSkill(own.SkillId)!);
            // Monsters without a delayed skill are skipped; of the others, the first such skill is
            // tested.
            if (skills.Find(skill => skill.SsStartDelay > 0) is not { } great) continue;
            var monster = Monster(info.MonsterId, At(0, 0), MyHeroId, EnOwnership.Target);
            Run(1.2f);
            // The landing time is fixed before the cast. If no hit is shown, struck stays 0 and is
            // far from it, so the check below fails.
            var (lands, struck) = (Time.Now + great.SsStartDelay, 0f);
            Scene.Answers["AttackByHit"] = _ => { struck = Time.Now; return null; };
            monster.NetEventMonsterSkillCast(MyHero.Position, great.SkillId);
            // The hit arrives .4 s before the ring closes and must wait. The following second
            // leaves .6 s after the closing, enough to notice a late blow.
            Run(great.SsStartDelay - .4f);
            monster.NetEventHitApprove(Hit(90, great.SkillId), MyHero);
            Run(1);
            Assert.True(Math.Abs(struck - lands) < .1f, $"Monster {info.MonsterId} strikes {struck - lands} s after the ring has closed");
            monster.Node.DestroyNow();
        }
    }

    /// <summary>
    /// A monster with longer attack clips would fall behind the server, blow by blow: its victims would lose health before it strikes, or
    /// die long after they have left its red ring. Bosses draw back far, which is only of use before a great blow.
    /// </summary>
    [Fact]
    public void Every_monster_strikes_as_often_as_the_server_lets_it_attack()
    {
        MyHero.Position = At(1, 0);
        foreach (var row in World.Build().monsters)
        {
            var monster = Monster(row.monsterId, At(0, 0), MyHeroId, EnOwnership.Target);
            Run(1.2f);
            var cast = 0f;
            foreach (var skill in monster.MonsterInfo!.MonsterOwnSkillList.ConvertAll(own => Data.GetMonsterSkill(own.SkillId)!))
            {
                List<float> waits = [];
                // The function reads cast when it is called, so each hit is measured from the
                // latest order and not from the first.
                Scene.Answers["AttackByHit"] = _ => { waits.Add(Time.Now - cast); return null; };
                // The condition on the delay excludes great blows: their loop doesn't run, the
                // list stays empty and the check below passes without reading waits[0].
                for (var i = 0; i < 5 && skill.SsStartDelay == 0; i++)
                {
                    cast = Time.Now;
                    monster.NetEventMonsterSkillCast(MyHero.Position, skill.SkillId);
                    monster.NetEventHitApprove(Hit(90, skill.SkillId), MyHero);
                    // The next order follows after exactly the interval the server uses, so an
                    // animation that takes too long delays each blow more than the last.
                    Run(row.skillCastingInterval);
                }
                // A wait may be at most .75 s and at most .1 s longer than the first: if the first
                // is .4 s, the limit is .5 s; if it is .7 s, the limit is .75 s.
                Assert.True(
                    waits.TrueForAll(wait => wait <= Math.Min(.75f, waits[0] + .1f)),
                    $"Monster {row.monsterId} strikes after {string.Join(", ", waits)} s with skill {skill.SkillId}"
                );
            }
            monster.Node.DestroyNow();
        }
    }

    /// <summary>
    /// The hero would fight on, though he has fallen for the server. By the end of the blow, the monster has turned to somebody else, or has
    /// nobody left to fight.
    /// </summary>
    [Theory, InlineData(EnOwnership.None), InlineData(EnOwnership.Controller), InlineData(EnOwnership.Target)]
    public void Every_monster_fells_a_hero_within_half_a_second(EnOwnership next)
    {
        // The victim is another hero, and the player's own is 9 units away. The blow must reach
        // the former even if the monster is then handed to the player.
        var victim = new Node("friend") { Position = At(1, 0) };
        MyHero.Position = At(9, 0);
        foreach (var row in World.Build().monsters.Where(row => row.attackEnabled))
        {
            var monster = Monster(row.monsterId, At(0, 0), Guid.NewGuid(), EnOwnership.Target);
            Run(1.2f);
            monster.NetEventMonsterMove(At(.5f, 0), 90);
            Run(.1f);
            var (told, fallen, swings) = (Time.Now, 0f, false);
            Scene.Answers["AttackByHit"] = _ => { (fallen, swings) = (Time.Now, monster.IsTagSkill()); return null; };
            monster.NetEventMonsterSkillCast(victim.Position, SkillOf(monster));
            monster.NetEventHitApprove(Hit(0, SkillOf(monster)), victim);
            // The new owner is announced before the blow has landed. It must neither cancel the
            // hit nor make it appear at once.
            monster.NetEventChangeOwnership(next == EnOwnership.None ? default : MyHeroId, next);
            Run(1);
            // The lower limit rules out a hit without a visible swing. If none is shown, fallen
            // stays 0 and the difference is negative, so this fails as well.
            Assert.True(swings && fallen - told is > .2f and <= .5f, $"Monster {row.monsterId}: {fallen - told} s, {swings}");
            monster.Node.DestroyNow();
        }
    }

    [Fact]
    public void Three_casts_are_queued_and_a_fourth_joins_the_newest_hit()
    {
        MyHero.Position = At(1, 0);
        var monster = Monster(Ids.Monster.OldTusker, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        var skills = monster.MonsterInfo!.MonsterOwnSkillList.ConvertAll(skill => skill.SkillId);
        // These three casts fill the queue. The hit of 80 belongs to the last of them, so the
        // fourth cast finds no place of its own and its hit of 70 is joined to the 80.
        foreach (var skill in new[] { skills[0], skills[0], skills[1] }) monster.NetEventMonsterSkillCast(MyHero.Position, skill);
        monster.NetEventHitApprove(Hit(80, skills[1]), MyHero);
        monster.NetEventMonsterSkillCast(MyHero.Position, skills[0]);
        monster.NetEventHitApprove(Hit(70, skills[0]), MyHero);
        // This hit goes to a cast of the same skill that is still waiting for one. The hero is now
        // in two attacks: one with 95, one with 80 and 70.
        monster.NetEventHitApprove(Hit(95, skills[0]), MyHero);
        Assert.Equal(2, monster.GetAttackInfoUserTargetCount(MyHero));
        var friend = new Node("friend");
        monster.NetEventMonsterSkillCast(MyHero.Position, skills[0]);
        monster.NetEventHitApprove(Hit(60, skills[0]), friend); // it can't be combined with another target's hit
        Assert.Equal(friend, Assert.Single(Scene.Of("AttackByHit"))[0]);
        // The friend's hit was shown immediately, so it is removed from the list before the queue
        // is played.
        Scene.Calls.Clear();
        Run(8);
        var calls = Scene.Of("AttackByHit");
        // The hits come in the order of the casts and not of their arrival. The second cast
        // received no hit and shows none; 0 stands for the lack of a combined hit.
        Assert.Equal([(95, 0), (80, 70)], calls.Select(c => (((PDHitResult)c[1]!).hp, ((PDHitResult?)c[3])?.hp ?? 0)));
    }

    /// <summary>Otherwise the hero would keep fighting, although already dead on the server.</summary>
    [Fact]
    public void An_approved_hit_is_shown_soon_even_behind_a_long_queue()
    {
        MyHero.Position = At(1, 0);
        var boss = Monster(Ids.Monster.OldTyrant, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        var great = boss.MonsterInfo!.MonsterOwnSkillList.Find(skill => Data.GetMonsterSkill(skill.SkillId)!.SsStartDelay > 0)!.SkillId;
        boss.NetEventMonsterSkillCast(MyHero.Position, SkillOf(boss));
        boss.NetEventMonsterSkillCast(MyHero.Position, great);
        boss.NetEventHitApprove(Hit(90, SkillOf(boss)), MyHero);
        Run(1.5f);
        Assert.Single(Scene.Of("AttackByHit"));
        // This attack is behind the great blow, whose delay would hold it up. Its hit still has to
        // be shown within 2.1 s, and after the first one.
        boss.NetEventMonsterSkillCast(MyHero.Position, SkillOf(boss));
        boss.NetEventHitApprove(Hit(0, SkillOf(boss)), MyHero);
        Run(2.1f);
        Assert.Equal([90, 0], Scene.Of("AttackByHit").Select(call => ((PDHitResult)call[1]!).hp));
    }

    [Fact]
    public void A_change_of_owner_waits_until_queued_attacks_are_played()
    {
        MyHero.Position = At(1, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1.2f);
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        // The new ownership type is kept back while two attacks are queued: after .5 s the old one
        // still applies, and it changes once both are over.
        monster.NetEventChangeOwnership(MyHeroId, EnOwnership.Controller);
        Run(.5f);
        Assert.Equal(EnOwnership.Target, monster.OwnerType);
        Run(5);
        Assert.Equal(EnOwnership.Controller, monster.OwnerType);
    }

    [Fact]
    public void A_returning_monster_cannot_be_attacked()
    {
        MyHero.Position = At(18, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(3);
        Assert.True(monster.Node.Position.X > 4);
        // The monster is made the current target, because its return must also deselect it.
        CsIngameData.Instance.TargetTransform = monster.Node;
        monster.NetEventMonsterReturnToSpawnedPosition(true);
        Run(.5f);
        Assert.False(monster.Node.Get<CapsuleCollider>().Enabled);
        Assert.NotEmpty(Scene.Of("TartgetReset"));
        // A change of ownership on the way home must not stop the monster or make it attackable
        // early. The collider is back once it has arrived.
        monster.NetEventChangeOwnership(MyHeroId, EnOwnership.Controller);
        Run(6);
        Assert.True(monster.Node.Get<CapsuleCollider>().Enabled);
        Assert.InRange(monster.Node.Position.Length(), 0, .4f);
    }

    /// <param name="seconds">from the order to strike until the server sends it home, because nobody is left</param>
    [Theory, InlineData(0), InlineData(.25f)]
    public void A_monster_ends_its_last_blow_before_it_goes_home(float seconds)
    {
        MyHero.Position = At(9, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(4);
        var at = monster.Node.Position;
        Assert.True(at.X > 5);
        monster.NetEventMonsterSkillCast(MyHero.Position, SkillOf(monster));
        monster.NetEventHitApprove(Hit(0, SkillOf(monster)), MyHero);
        Run(seconds);
        monster.NetEventChangeOwnership(default, EnOwnership.None);
        monster.NetEventMonsterReturnToSpawnedPosition(true);
        // Gives the blow time to begin when the order to go home came in the same instant, since
        // the loop below ends as soon as the monster isn't attacking.
        Run(.1f);
        // Checks the position every .03 s until the blow ends. A single look afterwards could miss
        // a monster that slides homewards while it strikes.
        for (; monster.IsTagSkill(); Run(.03f))
            Assert.Equal(at.X, monster.Node.Position.X, .1f);
        Assert.Single(Scene.Of("AttackByHit"));
        Run(4);
        Assert.InRange(monster.Node.Position.Length(), 0, .4f);
    }

    [Fact]
    public void A_stun_immobilizes_a_monster_and_ends_by_itself()
    {
        MyHero.Position = At(12, 0);
        var monster = Monster(Ids.Monster.Boar, At(0, 0), MyHeroId, EnOwnership.Target);
        Run(1);
        monster.NetEventMonsterAbnormalStateEffectStart(5, 1, 1, 1, 0, 2, null);
        // The monster has a moment to come to a stop. From then on its position must be exactly
        // the same, without a tolerance.
        Run(.2f);
        var at = monster.Node.Position;
        Run(1);
        Assert.Equal(at, monster.Node.Position);
        // No message ends the stun. It is over after 2 s, which leaves about 2.2 s to walk more
        // than 2 units.
        Run(3);
        Assert.True(monster.Node.Position.X > at.X + 2);
    }
}
