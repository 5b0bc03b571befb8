/*
 * Plays out the hero's fights: choosing targets, casting and chaining skills, moving during them,
 * dying, reviving, auto-battle and fighting in a monster's body. A typical course is to place a
 * monster with Foe(), press a skill, step frames with Run or Until, and look at the messages the
 * client has sent. The tests also play the server: Approve answers a reported hit, and the
 * NetEvent methods bring its notices. Sent() hands out the messages since the last call and so
 * empties the list, which makes the order of these calls matter. StrikeAsMonster prepares the
 * tests in which the hero has another shape.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Tests.Space;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class PlayerFightTests : PlayerTest
{
    /// <summary>
    /// Any monster will do for most fights. Its id is kept because auto-battle has to be told which
    /// kind to hunt.
    /// </summary>
    static readonly int s_beast = World.Build().monsters[0].monsterId;

    CsMonster Foe(Vector3 at)
    {
        var monster = Monster(s_beast, at);
        Run(1.2f); // a new monster can't be attacked yet
        // Throws away what was sent so far, so that a test finds just the messages of its own
        // fight.
        Sent();
        return monster;
    }

    [Fact]
    public void A_target_that_is_gone_is_no_longer_shown()
    {
        // Goes up when the target's display opens and down when it closes. Zero at the end means
        // that it was closed exactly as often as opened.
        var shown = 0;
        CsGameEventToUI.Instance.EventSelectMonsterInfo += (_, _) => shown++;
        CsGameEventToUI.Instance.EventSelectMonsterInfoStop += () => shown--;
        var foe = Foe(new(0, 0, 2));
        Assert.Equal(1, shown);
        foe.Node.Destroy();
        Run(2);
        Assert.Equal((0, null), (shown, Hero.Target));
    }

    /// <summary>He stays on the screen.</summary>
    [Fact]
    public void Players_see_that_the_boss_of_a_story_dungeon_has_recovered_though_he_is_not_the_target()
    {
        var foe = Foe(new(0, 0, 2));
        foe.NetEventSetStoryDungeonMoneter(CsMonster.EnStoryMonsterType.Boss);
        // With the target gone, the redraw can't come from the usual display of a target. It must
        // come from the monster being the boss.
        Hero.ResetTarget();
        foe.Hp = 1;
        var redrawn = false;
        CsGameEventToUI.Instance.EventSelectInfoUpdate += () => redrawn = true;
        foe.NetEventMonsterHpRestored(foe.MaxHp);
        Assert.True(redrawn);
    }

    [Fact]
    public void A_key_press_starts_the_attack_in_the_same_frame()
    {
        var foe = Foe(new(0, 0, 2));
        Assert.Equal(foe.Node, Hero.Target);
        // The nearest monster is preselected as Target without being a confirmed enemy. The key
        // press turns it into one.
        Assert.False(Hero.IsTargetEnemy);
        Assert.True(Press(2));
        App.Step(1 / 60f);
        Assert.Equal((EnState.Attack, "Skill02"), (Hero.State, Hero.GetAnimStateName(true)));
        Assert.True(Hero.IsTargetEnemy);
        Assert.Equal(2, Sent<CEBSkillCastEventBody>().Single().skillId);
    }

    /// <summary>The player keeps steering while pressing a skill, first too early and then next to the monster.</summary>
    [Fact]
    public void A_hero_who_is_steered_strikes_whoever_is_in_reach_and_runs_on()
    {
        var foe = Foe(new(0, 0, 12));
        // π/2 steers along positive Z, towards the monster, and 0 along positive X.
        Stick(MathF.PI / 2);
        Run(.2f);
        var at = Place;
        // Refused, because the monster is out of reach and a steered hero isn't walked to it. The
        // running must go on undisturbed.
        Assert.False(Press(2));
        Run(.2f);
        Assert.InRange(Place.Z, at.Z + .5f, foe.Node.Position.Z);
        Assert.Equal(EnState.MoveByJoystic, Hero.State);
        // Presses again and again until the skill is accepted, which happens as soon as the hero
        // has come near enough.
        Until(() => Press(2));
        App.Step(1 / 60f);
        Assert.Equal(EnState.Attack, Hero.State);
        // The stick is still held, so running has to resume by itself after the blow.
        Until(() => Hero.State == EnState.MoveByJoystic);
        Assert.Equal(2, Sent<CEBSkillCastEventBody>().Single().skillId);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_skill_whose_target_is_out_of_reach_when_its_turn_comes_does_not_wait_on()
    {
        var foe = Foe(new(0, 0, 2));
        Press(2);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        // Accepted while skill 2 plays, so it is now stored as the next one. Moving the monster
        // away afterwards makes its turn come with nobody in reach.
        Assert.True(Press(3));
        foe.Node.Position = new(0, 0, 15);
        // Steering keeps the hero from walking after the monster to carry out the stored skill.
        Stick(0);
        Until(() => Hero.SkillStatus.IsStatusNo);
        Stick(null);
        Run(.1f);
        Assert.False(Hero.SkillStatus.IsNextSkill); // auto-battle would wait for it
        Assert.NotEqual(EnState.Attack, Hero.State);
    }

    [Fact]
    public void A_chain_continues_with_each_press_and_shows_its_hits_when_they_land()
    {
        var foe = Foe(new(0, 0, 8));
        var combos = 0;
        CsGameEventToUI.Instance.EventHitCombo += () => combos++;
        Assert.True(Press(1));
        // Eight metres are too far for the first blow, so the hero walks up to the monster by
        // himself.
        Assert.Equal(EnState.MoveForSkill, Hero.State);

        var (steps, hp) = (new List<int>(), foe.Hp);
        // Ten seconds at most. Being idle ends the loop only after a first hit, since the hero
        // might also be idle before it.
        for (var frame = 0; frame < 600 && !(Hero.IsStateIdle && steps.Count > 0); frame++)
        {
            App.Step(1 / 60f);
            foreach (var hit in Sent<CEBSkillHitEventBody>())
            {
                steps.Add(hit.chainSkillId);
                Assert.Equal(foe.InstanceId, Assert.IsType<PDMonsterHitTarget>(Assert.Single(hit.targets)).monsterInstanceId);
                // Answers as the server would, with the health after this hit. If it was 100, the
                // first answer says 90 while the monster still shows 100; when the second hit is
                // sent, 90 must be shown, and 80 is announced.
                Approve(hit, foe, hp - 10 * steps.Count);
                Assert.Equal(hp - 10 * (steps.Count - 1), foe.Hp); // not before the attack lands
                Press(1);
            }
        }
        // Later presses may start the chain anew, so just the first three steps are compared.
        Assert.Equal([1, 2, 3], steps.Take(3));
        Assert.Equal((hp - 10 * steps.Count, steps.Count), (foe.Hp, combos));
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_approved_hit_is_lost()
    {
        var foe = Foe(new(0, 0, 2));
        Press(2);
        CEBSkillHitEventBody? hit = null;
        Until(() => (hit = Sent<CEBSkillHitEventBody>().FirstOrDefault()) != null);
        Run(.4f); // the animation's hit event has already passed
        Assert.Equal(EnState.Attack, Hero.State);
        Approve(hit!, foe, 30);
        // The moment for showing the hit is over, so a late answer has to take effect at once
        // instead of waiting for an event that won't come again.
        Assert.Equal(30, foe.Hp);
        hit!.hitId = 9; // the animation has no such moment
        Approve(hit, foe, 20);
        Assert.Equal(30, foe.Hp);
        // A hit with no matching moment in the animation is held back until the attack ends, and
        // is then applied at the latest.
        Until(() => Hero.IsStateIdle);
        Assert.Equal(20, foe.Hp);
    }

    /// <summary>Friends see him dash at once in any case.</summary>
    [Fact]
    public void A_hero_dashes_past_a_monster_that_blocks_his_way()
    {
        // Ground more than two metres to either side lies nine metres high, which leaves a lane
        // four metres wide with the monster in its middle.
        Navigation.Mesh = Yard.Mesh(Yard.Ground((x, _) => MathF.Abs(x) > 2 ? 9 : 0));
        Foe(new(0, 0, 2));
        Press(4);
        Until(() => Hero.State == EnState.Attack);
        Run(.5f);
        // The monster stands at 2, so a hero stopped by it could not reach 3.
        Assert.InRange(Place.Z, 3, 6);
    }

    /// <summary>
    /// Close by, on the way, and far along it: the dash must report its target wherever on the path
    /// it meets it.
    /// </summary>
    [Theory, InlineData(1.5f), InlineData(4), InlineData(7)]
    public void A_dash_hits_whoever_stands_in_its_way(float distance)
    {
        var foe = Foe(new(0, 0, distance));
        Press(4);
        CEBSkillHitEventBody? hit = null;
        Until(() => (hit = Sent<CEBSkillHitEventBody>().FirstOrDefault()) != null);
        Assert.Equal(foe.InstanceId, Assert.IsType<PDMonsterHitTarget>(Assert.Single(hit!.targets)).monsterInstanceId);
    }

    [Fact]
    public void The_mill_wheel_also_hits_whoever_stands_behind_the_hero()
    {
        Foe(new(0, 0, 2));
        Foe(new(0, 0, -2));
        Press(2);
        CEBSkillHitEventBody? hit = null;
        Until(() => (hit = Sent<CEBSkillHitEventBody>().FirstOrDefault()) != null);
        // One monster stands before him and one behind, at equal distance. A hit that covers just
        // the front would report one.
        Assert.Equal(2, hit!.targets.Length);
    }

    /// <summary>
    /// He stops at the greatest distance, and a peaceful monster doesn't come nearer. It may stand a little uphill, or have a giant's round
    /// body.
    /// </summary>
    [Theory, InlineData(EnJob.Gaia), InlineData(EnJob.Asura), InlineData(EnJob.Deva), InlineData(EnJob.Witch)]
    public void Every_skill_hits_the_monster_to_which_the_hero_has_walked(EnJob job)
    {
        Data.MyHeroInfo!.ChangeJob((int)job);
        // The special skill needs its full charge, and skill 5 is tried along with the others.
        Data.MyHeroInfo.Lak = CsGameConfig.Instance.SpecialSkillMaxLak;
        var missed = new List<(int, int)>();
        // The slope of .14 raises the first monster by 2.24 metres over its 16 metres of distance.
        // The second stands on level ground.
        foreach (var (id, slope) in new[] { (Ids.Monster.IceHulk, .14f), (WarMemoryFacts.Leader, 0) })
        {
            Navigation.Mesh = Yard.Mesh(Yard.Ground((_, z) => slope * z));
            for (var skill = 1; skill <= 5; skill++)
            {
                // A new hero starts at the beginning for each skill, so no cooldown, position or
                // target carries over from the last one.
                Hero.Node.DestroyNow();
                Enter(job: job);
                var foe = Monster(id, new(0, slope * 16, 16));
                Run(1.2f);
                Sent();
                Press(skill);
                CEBSkillHitEventBody? hit = null;
                Until(() => (hit = Sent<CEBSkillHitEventBody>().FirstOrDefault()) != null);
                // A hit message with no targets means that he stopped too far away or aimed past
                // the monster. Such cases are collected, so one run shows them all.
                if (hit!.targets.Length == 0) missed.Add((id, skill));
                foe.Node.DestroyNow();
            }
        }
        Assert.Empty(missed);
    }

    /// <summary>His hits are shown when the arrow arrives, but he must know before the next shot.</summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void An_archer_does_not_shoot_at_a_distant_enemy_who_has_fallen(int framesLate)
    {
        Data.MyHeroInfo!.ChangeJob((int)EnJob.Deva);
        CsIngameData.Instance.Effect = (int)EnOptionEffect.All;
        Effects();
        Hero.Node.DestroyNow();
        Enter(job: EnJob.Deva);
        // The scene asks for the target to be reset by this name, and the answer passes it on to
        // the hero.
        Scene.Answers["TartgetReset"] = _ => { Hero.ResetTarget(); return null; };
        var foe = Foe(new(0, 0, 12));
        Press(1);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        // Stores the next step of the chain, which is the shot that must not happen if the first
        // one kills.
        Press(1);
        // Starts at one for the first shot. Below, just the later steps of the chain are added, so
        // the message of the first one isn't counted twice.
        var casts = 1;
        for (var frame = 0; frame < 60; frame++)
        {
            // Longer steps make the server's answer arrive later: with 4 the hits are approved
            // after a fifteenth of a second instead of a sixtieth.
            App.Step(framesLate / 60f);
            foreach (var told in Sent())
                if (told is CEBSkillHitEventBody hit) Approve(hit, foe, hp: 0);
                else if (told is CEBSkillCastEventBody { chainSkillId: > 1 }) casts++;
        }
        Assert.Equal((0, 1), (foe.Hp, casts));
    }

    /// <summary>Nor when it begins.</summary>
    [Fact]
    public void A_hero_dashes_on_when_the_light_of_a_healing_goes_out()
    {
        const int healing = 13;
        var start = Place;
        Press(4);
        Until(() => Vector3.Distance(start, Place) > 1);
        Hero.NetEventHeroAbnormalStateEffectStart(1, healing, 0, 0, 0, 2, 0, null);
        // The effect begins and ends in the middle of the dash, which must carry the hero on
        // beyond four metres regardless.
        Hero.NetEventHeroAbnormalStateEffectFinished(1);
        Assert.InRange(Until(() => Vector3.Distance(start, Place) > 4), 0, 15);
        Until(() => Hero.IsStateIdle);
        // The dash has its own speed. Once it is over, the agent must be back at the hero's
        // ordinary one.
        Assert.Equal(Hero.GetHeroMoveSpeed(), Hero.MyHeroNavMeshAgent!.Speed);
    }

    /// <summary>Otherwise, the server would tell him some seconds later that he runs faster now.</summary>
    [Fact]
    public void A_hero_who_falls_during_a_dash_does_not_run_on()
    {
        Press(4);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        Run(.3f);
        // The result leaves hp at its default of 0, so this hit kills him while he is still
        // dashing.
        Hero.AttackByHit(new() { damage = 900 }, Time.Now, null, false, false);
        Run(1);
        var sent = Sent();
        // Without this check, a dash that reported no movement at all would pass with zero starts
        // and zero ends.
        Assert.NotEmpty(sent.OfType<CEBMoveStartEventBody>());
        Assert.Equal(sent.OfType<CEBMoveStartEventBody>().Count(), sent.OfType<CEBMoveEndEventBody>().Count());
    }

    [Fact]
    public void A_hero_revived_during_his_fall_can_fight_on()
    {
        Foe(new(0, 0, 2));
        Hero.DeadSetting(bDead: true, bEffect: false);
        // Short enough that the fall has begun but not finished when the revival arrives.
        Run(.05f);
        Hero.NetEventRevive(0);
        var fallen = 0;
        CsGameEventToUI.Instance.EventHeroDead += _ => fallen++;
        Press(2);
        Until(() => Hero.State == EnState.Attack);
        // Called by hand in the middle of the new attack, as a late event of the old clip. It must
        // not be announced as another death.
        Hero.OnAnimDeadStart(); // the clip of the fall may play on for a moment
        Until(() => Hero.IsStateIdle);
        Assert.Equal(0, fallen);
    }

    [Theory, InlineData("InteractionObject", 1.5f), InlineData("Npc", 2.5f)]
    public void Input_during_a_skill_is_carried_out_afterwards(string tag, float stopRange)
    {
        var foe = Foe(new(0, 0, 2));
        Press(2);
        Run(.2f);
        Assert.True(Press(3));
        // Skill 3 has been accepted but must not be sent before skill 2 is over.
        Assert.Equal(2, Sent<CEBSkillCastEventBody>().Single().skillId);
        Until(() => Sent<CEBSkillCastEventBody>().Any(cast => cast.skillId == 3));
        var goal = new Node("goal") { Tag = tag, Position = new(9, 0, 0) };
        // The tap falls into the running skill: the hero stays in Attack and sets off when it
        // ends.
        CsTouchInfo.Instance.OnEventClickByTouch(default, goal, false);
        Assert.Equal(EnState.Attack, Hero.State);
        Until(() => Hero.State == EnState.MoveByTouch);
        Until(() => Hero.IsStateIdle);
        // He stops short of the goal by a distance that depends on its tag. For an Npc that is
        // between 2 and 2.6 metres.
        Assert.InRange(Vector3.Distance(Place, goal.Position), stopRange - .5f, stopRange + .1f);
        Assert.True(foe != null);
    }

    [Fact]
    public void A_tap_during_a_skill_counts_even_if_the_skill_is_cut_short_but_not_in_the_next_life()
    {
        Foe(new(0, 0, 2));
        Press(1);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        Press(1);
        Tap(new(6, 0, 0));
        // Without a target the stored step of the chain is dropped. The tap must not be dropped
        // with it.
        Hero.ResetTarget(); // the next step of the chain would miss
        Until(() => Hero.State == EnState.MoveByTouch);
        Until(() => Hero.IsStateIdle);

        Press(2);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        Tap(new(-9, 0, 0));
        // Death clears the stored tap. If it survived, the hero would walk off after the first
        // skill of his new life instead of standing idle.
        Hero.DeadSetting(bDead: true, bEffect: false);
        Run(1);
        Hero.NetEventRevive(0);
        Press(2);
        Until(() => Hero.State == EnState.Attack);
        Until(() => Hero.State != EnState.Attack);
        Assert.Equal(EnState.Idle, Hero.State);

        static void Tap(Vector3 at) =>
            CsTouchInfo.Instance.OnEventClickByTouch(default, new Node("thing") { Tag = "InteractionObject", Position = at }, false);
    }

    [Fact]
    public void While_a_skill_is_about_to_start_only_one_without_an_animation_can_be_chosen_to_follow()
    {
        Press(2);
        // The skill is accepted but its animation hasn't begun. In this phase a second animated
        // skill is refused, while a common skill is taken and carried out.
        Assert.True(Hero.SkillStatus.IsStatusPlay);
        Assert.False(Press(3));
        Assert.True(CsGameEventToIngame.Instance.OnEventUseCommonSkill(Data.GetJobCommonSkill(1)!));
        Until(() => Sent<CEBJobCommonSkillCastEventBody>().Count > 0);
    }

    /// <summary>Either of the current skill, or at once if the hero is still on his way to the enemy.</summary>
    [Theory, InlineData(2, "4,2"), InlineData(16, "2")]
    public void Of_several_skills_the_one_pressed_last_follows(float distance, string used)
    {
        Foe(new(0, 0, distance));
        // At 2 metres, skill 4 starts at once, 3 is stored and 2 replaces it, which gives "4,2".
        // At 16 metres the hero is still walking, so each press replaces the one before and just 2
        // is used.
        foreach (var skill in (int[])[4, 3, 2])
        {
            Assert.True(Press(skill));
            Run(.1f);
        }
        // Messages from the time of the presses are fetched first, and the later ones are added
        // while waiting, since each call empties the list.
        var casts = Sent<CEBSkillCastEventBody>();
        Until(() =>
        {
            casts.AddRange(Sent<CEBSkillCastEventBody>());
            return Hero.IsStateIdle;
        });
        Assert.Equal(used, string.Join(',', casts.Select(cast => cast.skillId)));
    }

    [Fact]
    public void A_skill_without_an_animation_does_not_block_the_hero()
    {
        Foe(new(0, 0, 2));
        // With the animator switched off, no animation event can tell that the skill is over. The
        // hero must get free without it and obey the stick.
        Hero.Node.Get<Animator>().Enabled = false;
        Hero.Node.Get<Animator>().Location = "";
        Press(2);
        Run(1);
        Stick(0);
        Run(1.5f);
        Assert.True(Place.X > .5f, $"{Hero.State} {Place}");
    }

    [Fact]
    public void A_new_hero_can_attack_before_the_first_frame()
    {
        Run(3);
        Hero.Node.DestroyNow();
        Enter();
        // No frame has passed since Enter(), so the attack has to be accepted before the hero's
        // parts have been updated for the first time.
        Assert.True(Press(2));
        Until(() => Sent<CEBSkillCastEventBody>().Count > 0);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Targets_are_selected_kept_and_dropped()
    {
        var (near, far) = (Foe(new(0, 0, 5)), Foe(new(0, 0, -9)));
        Assert.Equal(near.Node, Hero.Target);
        // The first press confirms the monster that is already preselected, the second goes on to
        // the other one, and the third comes round again.
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(near.Node, Hero.TargetEnemy);
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(far.Node, Hero.TargetEnemy);
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(near.Node, Hero.TargetEnemy);

        near.Node.DestroyNow();
        Run(.5f);
        Assert.Equal(far.Node, Hero.Target);
        // The target is kept in two places, which must agree after the hero has switched by
        // himself.
        Assert.Equal(CsIngameData.Instance.TargetTransform, Hero.Target);

        // A friendly hero standing closer doesn't hide the monster.
        var friend = new Node("friend") { Tag = "Hero", Layer = App.Layer("Hero"), Position = new(0, 0, -2) };
        friend.Add<CapsuleCollider>();
        // Forces a new choice while the friend is the nearest body around, at 2 metres against 9.
        Hero.ResetTarget();
        Run(.5f);
        Assert.Equal(far.Node, Hero.Target);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_key_for_the_next_target_begins_with_the_nearest()
    {
        // Created out of order, so that the sequence 3, 9, 15 can only come from sorting by
        // distance.
        var foes = Array.ConvertAll([3, 15, 9], (int distance) => Foe(new(0, 0, -distance)).Node);
        Assert.Equal([3, 9, 15, 3, 9], Enumerable.Range(0, 5).Select(_ => Tab()));
        // The last key press chose the one at 9 metres. If the key ignored the click it would go
        // on to 15; coming round to 3 shows that it continues from the clicked one.
        Hero.SelectTargetEnemy(foes[1], true); // the player has clicked on the farthest
        Assert.Equal(3, Tab());

        // Presses the key and returns the distance of the chosen monster, rounded to whole metres
        // so that it can serve as its name.
        int Tab()
        {
            CsGameEventToIngame.Instance.OnEventTab();
            var distance = Vector3.Distance(Place, foes.First(foe => foe == Hero.TargetEnemy).Position);
            Run(4); // however slowly the player presses it
            return (int)MathF.Round(distance);
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_distant_enemy_stays_marked_only_in_dungeons(bool isDungeon)
    {
        // Makes the scene pass for a dungeon or for open land, which decides whether an enemy 26
        // metres away is given up within a second.
        Scene.Answers["IsContinent"] = _ => !isDungeon;
        var foe = Foe(new(0, 0, 26)).Node;
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(foe, Hero.TargetEnemy);
        Run(1);
        Assert.Equal(isDungeon ? foe : null, Hero.TargetEnemy);
    }

    [Fact]
    public void The_player_can_target_an_enemy_that_cannot_be_reached()
    {
        var foe = Foe(new(0, 0, 28)); // the walkable area ends before it
        // The search used by auto-battle must leave him out, or the hero would try to walk to him.
        // The player's key may choose him all the same.
        Assert.Null(Hero.FindBestPrey(Place, Place, 50));
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(foe.Node, Hero.TargetEnemy);
    }

    [Theory]
    [InlineData(15, 15, "EnemyHero", 9, true)]
    [InlineData(14, 15, "EnemyHero", 9, false)]
    [InlineData(15, 14, "EnemyHero", 9, false)]
    [InlineData(15, 14, "EnemyCart", 9, false)]
    [InlineData(15, 15, "EnemyHero", 28, false)] // the walkable area ends before it
    [InlineData(15, 15, "EnemyHero", 9, false, EnTransformationState.Monster)] // a monster's skills only hurt other monsters
    public void Rivals_are_picked_before_monsters_unless_they_cannot_be_attacked_or_reached(
        int level,
        int rivalsLevel,
        string tag,
        float distance,
        bool isPicked,
        EnTransformationState form = EnTransformationState.None
    )
    {
        (Hero.Level, var beast, var rival) = (level, Foe(new(0, 0, 5)), Foe(new(0, 0, distance)));
        (rival.Level, rival.Node.Tag, rival.Node.Layer) = (rivalsLevel, tag, App.Layer("Hero"));
        // The rival is an ordinary monster with another tag, layer and level. With both levels at
        // 15 he is attackable; with one of them at 14, the nearer beast must be chosen.
        App.Do(() => Hero.ChangeTransformationState(form, false, beast.MonsterInfo));
        var best = isPicked ? rival.Node : beast.Node;
        // The same answer is expected in three ways: from the automatic selection, from the search
        // for prey and from the key.
        Hero.ResetTarget();
        Run(.5f);
        Assert.Equal(best, Hero.Target);
        Assert.Equal(best, Hero.FindBestPrey(Place, Place, 50));
        CsGameEventToIngame.Instance.OnEventTab();
        Assert.Equal(best, Hero.TargetEnemy);
    }

    /// <summary>Monsters strike at the same moment, but one of them swings longer.</summary>
    [Fact]
    public void The_last_of_several_simultaneous_hits_counts_in_whatever_order_they_are_shown()
    {
        foreach (var unit in (CsMoveUnit[])[Hero, Foe(new(0, 0, 2))])
        {
            // All three results bear the same time, so time can't order them. The lowest health
            // must belong to the last hit: 20 replaces 30, and 40 is then ignored.
            foreach (var hp in (int[])[30, 20, 40]) unit.AttackByHit(Hit(hp), Time.Now, null, false, false);
            Assert.Equal(20, unit.Hp);
        }
    }

    [Fact]
    public void An_old_hit_doesnt_bring_back_the_health_of_a_monsters_body()
    {
        Hero.NetEventTransformationMonsterFinish(500, 300, []);
        // The hit is a second older than the change back, and its 20,000 belong to the other body.
        // It must not overwrite the 300 just received.
        Hero.AttackByHit(new() { hp = 20_000, damage = 1 }, Time.Now - 1, null, false, false);
        Assert.Equal((500, 300), (Hero.MaxHp, Hero.Hp));
    }

    /// <summary>The monster had to walk up to its enemy first.</summary>
    [Fact]
    public void A_hero_who_becomes_himself_again_in_the_middle_of_a_monsters_blow_can_move()
    {
        StrikeAsMonster(Foe(new(0, 0, 12)));
        // Ends the shape while the blow is still running, so the event that would have ended the
        // attack may no longer reach the hero.
        App.Do(() => Hero.NetEventTransformationMonsterFinish(500, 500, []));
        Run(.5f);
        var from = Place;
        // If he were still held by the blow, a second of steering would not bring him two metres
        // further.
        Stick(0);
        Run(1);
        Assert.InRange(Vector3.Distance(from, Place), 2, 20);
    }

    [Fact]
    public void The_blow_of_a_monsters_body_may_outlast_its_place()
    {
        StrikeAsMonster(Foe(new(0, 0, 3)));
        // The scene's management is gone while the blow goes on, so whatever its animation still
        // triggers must cope with null.
        CsIngameData.Instance.IngameManagement = null;
        Run(1);
        Assert.Empty(Errors);
    }

    /// <summary>The second one strikes from afar.</summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Both_skills_of_a_monsters_body_hit_the_enemy_to_whom_the_hero_has_walked(int skill)
    {
        // From 14 metres he has to walk first, and the distance at which he stops must suit the
        // chosen skill.
        StrikeAsMonster(Foe(new(0, 0, 14)), Ids.Monster.Tyrant, skill);
        CEBMainQuestTransformationMonsterSkillHitEventBody? hit = null;
        Until(() => (hit = Sent<CEBMainQuestTransformationMonsterSkillHitEventBody>().FirstOrDefault()) != null);
        Assert.Single(hit!.targets);
    }

    /// <summary>Turns the hero into a monster and begins a blow.</summary>
    void StrikeAsMonster(CsMonster foe, int shape = Ids.Monster.MossHulk, int skill = 0)
    {
        // The body's animation reports start and end of a blow to the scene. These answers pass
        // them on to the hero, and without them his attack state would not follow the animation.
        Scene.Answers["TrasfomationAttackStart"] = _ => { Hero.TrasfomationAttackStart(); return null; };
        Scene.Answers["TrasfomationAttackEnd"] = _ => { Hero.TrasfomationAttackEnd(); return null; };
        App.Do(() => Hero.ChangeTransformationState(EnTransformationState.Monster, false, Data.GetMonsterInfo(shape)));
        Run(1);
        Hero.SelectTargetEnemy(foe.Node, true);
        var body = Assert.IsType<CsTransformationMonster>(Hero.Form);
        var own = body.MonsterInfo!.MonsterOwnSkillList[skill].SkillId;
        Assert.True(CsGameEventToIngame.Instance.OnEventUseTransformationMonsterSkillCast(Data.GetMonsterSkill(own)!));
        // Returns in the middle of the blow, as its callers need. The longer limit leaves time to
        // walk to the enemy.
        Until(() => body.IsAttack, 8);
    }

    [Fact]
    public void A_hero_dies_once_and_stays_alive_after_reviving()
    {
        var deaths = new List<string?>();
        CsGameEventToUI.Instance.EventHeroDead += deaths.Add;
        var foe = Foe(new(0, 0, 2));
        var blow = new PDHitResult { hp = 0, damage = 900 };
        // The notice of death comes before the blow is shown. The hero stays alive until that blow
        // lands, so the older hit in between still counts and sets 500.
        Hero.NetEventHeroDead(foe.Node, blow);
        Hero.AttackByHit(new() { hp = 500, damage = 1 }, Time.Now - 1, null, false, false);
        Assert.Equal(500, Hero.Hp);
        Hero.AttackByHit(blow, Time.Now, null, false, false);
        Assert.True(Hero.Dead && CsIngameData.Instance.MyHeroDead);
        // The name is noted before the monster is destroyed, to compare it with the one reported
        // for the death.
        var killer = foe.Node.Name;
        foe.Node.DestroyNow(); // it has nobody left to fight
        // A dead hero must refuse all three kinds of input: skill, stick and a walk to a point. He
        // must still lie at the origin afterwards.
        Assert.False(Press(1));
        Stick(0);
        Run(1);
        Hero.MoveByTouch(new(8, 0, 0), .3f, false);
        Run(1);
        Assert.Equal((EnState.Dead, "Dead"), (Hero.State, Hero.Node.Get<Animator>().State!.Name));
        Assert.Equal([killer], deaths);
        Assert.Equal(default, Place);

        Stick(null);
        // The revival has to keep this value. Anything that applied the deadly blow again would
        // bring it down to 0.
        Hero.Hp = 900;
        CsGameEventToIngame.Instance.OnEventImmediateRevived();
        Run(4); // the server's notice of the death hasn't arrived yet
        Assert.Equal((false, EnState.Idle, 900), (Hero.Dead, Hero.State, Hero.Hp));
        Assert.True(Press(1));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Auto_battle_fights_for_the_hero()
    {
        var foe = Foe(new(3, 0, 6));
        CsMainQuestManager.Instance.Init(new() { no = 3 });
        CsIngameData.Instance.AutoBattleMode = EnBattleMode.Auto;
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        var casts = new List<int>();
        // Six seconds in which PlayBattle is called ten times a second. The hero has to walk up,
        // attack and continue the chain by himself, without a key press.
        for (var i = 0; i < 60; i++)
        {
            Hero.PlayBattle(s_beast, Place, 20, -1);
            Run(.1f);
            casts.AddRange(Sent<CEBSkillCastEventBody>().Select(cast => cast.chainSkillId));
        }
        // After its third step the chain starts again from the first.
        Assert.Equal([1, 2, 3, 1], casts.Take(4));
        Assert.True(Vector3.Distance(Place, foe.Node.Position) < 5);
    }

    [Fact]
    public void Auto_battle_does_not_wait_until_a_hero_is_where_the_player_has_sent_him()
    {
        Foe(new(0, 0, 3));
        CsMainQuestManager.Instance.Init(new() { no = 3 });
        new CsPlayThemeBattle().Init(Hero);
        // Sends him away from the monster, to a point 18 metres off. Auto-battle must break off
        // this walk.
        Hero.MoveByTouch(new(0, 0, -18), .3f, false);
        Run(.2f);
        Assert.Equal(EnState.MoveByTouch, Hero.State);
        CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Manual);
        // At no more than 8 metres per second the walk alone would take over two seconds, so a
        // cast within 1.5 shows that he has turned round early.
        Until(() => Sent<CEBSkillCastEventBody>().Count > 0, 1.5f);
    }

    [Fact]
    public void Auto_battle_does_not_wait_for_a_skill_that_a_cutscene_has_prevented()
    {
        Foe(new(0, 0, 2));
        Press(2);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        Assert.True(Press(3));
        // The cutscene begins while skill 3 is stored, so its turn comes when skills are not
        // allowed. It must be dropped rather than kept.
        CsIngameData.Instance.Directing = true;
        Until(() => Hero.IsStateIdle);
        CsIngameData.Instance.Directing = false;
        // Clears the casts from before the cutscene, so that the wait below can't be satisfied by
        // them.
        Sent();
        CsMainQuestManager.Instance.Init(new() { no = 3 });
        (CsIngameData.Instance.AutoBattleMode, CsIngameData.Instance.PlayerAutoMode) = (EnBattleMode.Auto, EnPlayerAutoMode.Auto);
        Until(() =>
        {
            Hero.PlayBattle(s_beast, Place, 20, -1);
            return Sent<CEBSkillCastEventBody>().Count > 0;
        });
    }

    [Fact]
    public void Two_skills_without_animations_pressed_at_once_follow_each_other()
    {
        Foe(new(0, 0, 2));
        var used = new List<string>();
        CsGameEventToUI.Instance.EventConfirmUseCommonSkill += (ok, id) => used.Add($"common {id} {ok}");
        CsGameEventToUI.Instance.EventConfirmUseRankActiveSkill += (ok, id) => used.Add($"rank {id} {ok}");
        Assert.True(CsGameEventToIngame.Instance.OnEventUseCommonSkill(Data.GetJobCommonSkill(1)!));
        // Both are accepted before a frame has passed, so the second has to be stored while the
        // first is still waiting to start.
        Assert.True(CsGameEventToIngame.Instance.OnEventUseRankActiveSkill(Data.GetRankActiveSkill(1)!));
        Run(1);
        // Both must be confirmed to their buttons, in the order in which they were pressed.
        Assert.Equal(["common 1 True", "rank 1 True"], used);
        Assert.False(Hero.SkillStatus.IsNextSkill); // auto-battle would wait for it
    }

    // Otherwise its button would wait forever and never work again.
    [Fact]
    public void A_skill_without_animation_counts_as_used_even_if_the_hero_is_stunned_at_once()
    {
        var used = new List<string>();
        CsGameEventToUI.Instance.EventConfirmUseCommonSkill += (ok, id) => used.Add($"common {id} {ok}");
        Assert.True(CsGameEventToIngame.Instance.OnEventUseCommonSkill(Data.GetJobCommonSkill(1)!));
        // The stun arrives before the skill has had a frame to run. The confirmation must still
        // come, once and with a positive result.
        Hero.NetEventHeroAbnormalStateEffectStart(1, (int)CsMoveUnit.EnAbnormalState.Stun, 1, 1, 0, 2, 0, null);
        Run(1);
        Assert.Equal(["common 1 True"], used);
    }
}
