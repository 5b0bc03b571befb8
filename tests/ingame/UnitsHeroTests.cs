/*
 * Checks a hero made from a bare subclass of CsHero, along with the skill status, the scene data
 * and the weapon follower. A test builds its object, calls it directly or lets game time pass with
 * Run, and then compares states, positions or animator values. PlainHero opens inherited members
 * to the tests and records the keys of started animations. Singletons such as
 * CsIngameData.Instance and CsGameEventToUI.Instance are used directly, so what a test sets there
 * is not confined to its own object.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class UnitsHeroTests : UnitsTest
{
    /// <summary>A hero without any additions.</summary>
    sealed class PlainHero : CsHero
    {
        /// <summary>
        /// Idle and attack animations write to the same list, so it shows the order in which they
        /// started and not just that they did.
        /// </summary>
        public List<int> Keys = [];
        protected override void Created()
        {
            base.Created();
            m_csHeroBase = Data.MyHeroInfo;
            NavMeshSetting();
        }
        protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) => Keys.Add(nKey);
        protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) => Keys.Add(nKey);
        public void Accelerate(bool on) => m_bAcceleration = on;
        public void Walk(bool on) => m_bWalk = on;
        public bool Go(Vector3 to) => Move(EnState.MoveToPos, to, .3f, true);
        public void Strike() => Attack();
        /// <summary>
        /// The mount's id and level are stored first, so that they are in place when the
        /// transformation starts.
        /// </summary>
        public void Ride(int mount)
        {
            (m_nMountId, m_nMountLevel) = (mount, 1);
            ChangeTransformationState(EnTransformationState.Mount, false, null);
        }
        /// <summary>
        /// The id names this one instance of the state: RemoveAbnormalEffect refers to it, and a
        /// second call with the same id renews the state instead of adding one.
        /// </summary>
        public void Suffer(int state, long id, float seconds) => AbnormalSet(state, id, 1, 1, 0, seconds, true);
        public bool Held => IsHeld;
        public bool Tick(int hp, Node? attacker) => HeroAbnormalEffectHit(hp, attacker, 1, 1, null);
        public int Effects => m_dicAbnormalEffect.Count;
    }

    PlainHero Hero()
    {
        var node = Assets.Get<Template>("Prefab/Player/Gaia").Create();
        return node.Add<PlainHero>();
    }

    [Fact]
    public void A_hero_can_be_tapped_from_feet_to_head_even_on_a_mount()
    {
        var hero = Hero();
        hero.Node.Position = new(3, 0, 0);
        Assert.Equal((true, true, false), (Hits(.2f), Hits(1.8f), Hits(2.7f)));
        hero.Ride(Ids.Mount.SnowStag);
        Assert.True(Hits(2.7f));

        // The ray starts at z = -5 and runs 20 units along +Z, so it passes through the hero's
        // place at x = 3, z = 0. Only the height decides whether it hits.
        static bool Hits(float height) => Physics.Raycast(new(3, height, -5), Vector3.UnitZ, 20, out _);
    }

    [Fact]
    public void The_heros_state_controls_the_model()
    {
        var hero = Hero();
        Run(.1f);
        Assert.True(hero.Go(new(5, 0, 0)));
        // State and animation status change within the call to Go. The animator itself needs a few
        // frames, so its state name is read after the next Run.
        Assert.Equal((EnState.MoveToPos, EnAnimStatus.Run), (hero.State, hero.GetAnimStatus()));
        Run(.1f);
        Assert.Equal("Run", hero.GetAnimStateName(true));
        Run(3);
        Assert.InRange(hero.Node.Position.X, 4.8f, 5.1f);

        // The last two digits of the id give the skill's number: an id ending in 03 has to play
        // the animator state "Skill03".
        var skill = Data.JobSkillList.First(s => s.JobId == Ids.Job.Warden && s.SkillId % 100 == 3);
        hero.SkillStatus.Init(skill, true, EnSkillStarter.UI, 0);
        hero.Strike();
        Run(.1f);
        Assert.Equal("Skill03", hero.GetAnimStateName(true));
        hero.ChangeState(EnState.Idle);
        Run(3);
        // The whole list is compared, so an animation that reports its start twice fails the test
        // just like one that doesn't report it.
        Assert.Equal([7, 0], hero.Keys);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_speed_depends_on_the_pace_and_on_wind_walk()
    {
        var hero = Hero();
        var job = hero.Job!;
        // The data holds speeds in hundredths: a MoveSpeed of 450 would have to give 4.5.
        Assert.Equal(job.MoveSpeed / 100f, hero.GetHeroMoveSpeed());
        hero.Walk(true);
        Assert.Equal(job.WalkMoveSpeed / 100f, hero.GetHeroMoveSpeed());
        hero.Accelerate(true);
        // Acceleration takes precedence over walking, which is still on. No time passes in this
        // loop: the calls to GetHeroMoveSpeed themselves move the animator's "acceleration" value,
        // and twelve of them are enough to bring it to 1.
        for (var i = 0; i < 12; i++) Assert.Equal(CsGameConfig.Instance.AccelerationMoveSpeed / 100f, hero.GetHeroMoveSpeed());
        Assert.Equal(1, hero.Node.Get<Animator>().GetFloat("acceleration"));
        hero.Accelerate(false);
        for (var i = 0; i < 12; i++) hero.GetHeroMoveSpeed();
        Assert.Equal(0, hero.Node.Get<Animator>().GetFloat("acceleration"));
    }

    [Fact]
    public void Abnormal_states_end_after_their_time_or_when_the_server_says_so()
    {
        Effects();
        var hero = Hero();
        hero.Suffer((int)CsMoveUnit.EnAbnormalState.Suppression, 1, 1);
        hero.Suffer((int)CsMoveUnit.EnAbnormalState.Suppression, 2, 3); // two at once, each with its own stun effect
        // Each of the two states has two entries, which makes four. After 1.5 s, the state that
        // lasts 1 s has taken its two along, and the one that lasts 3 s still holds the hero.
        Assert.Equal((true, 4), (hero.Held, hero.Effects));
        Run(1.5f);
        Assert.Equal((true, 2), (hero.Held, hero.Effects));
        // State 2 would have lasted another 1.5 s. The id 55 belongs to no state and must not
        // disturb the removal.
        hero.RemoveAbnormalEffect([2, 55]);
        Assert.Equal((false, 0), (hero.Held, hero.Effects));

        hero.Suffer((int)CsMoveUnit.EnAbnormalState.Stun, 3, 1);
        hero.Suffer((int)CsMoveUnit.EnAbnormalState.Stun, 3, 2); // the same state again, lasting longer
        // The first duration of 1 s is over by now, but the second call has extended it to 2 s.
        // There is still one entry, because both calls used id 3.
        Run(1.5f);
        Assert.Equal((true, 1), (hero.Held, hero.Effects));
        Run(1);
        Assert.Equal((false, 0), (hero.Held, hero.Effects));
        // The result is false when no health is left, with or without an attacker, and true while
        // some remains.
        Assert.Equal((false, false, true), (hero.Tick(0, MyHero), hero.Tick(0, null), hero.Tick(5, MyHero)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_skill_button_is_told_what_became_of_its_skill()
    {
        var answers = new List<(bool, int)>();
        CsGameEventToUI.Instance.EventConfirmUseSkill += (done, id) => answers.Add((done, id));
        var chain = Data.JobSkillList.First(s => s.JobId == Ids.Job.Warden && s.JobChainSkillList.Count >= 3);
        var other = Data.JobSkillList.First(s => s.JobId == Ids.Job.Warden && s.JobChainSkillList.Count == 0);
        var status = new CsSkillStatus();

        status.Init(chain, false, EnSkillStarter.UI, 2);
        // The requested chain index 2 isn't adopted here; the skill begins with step 0.
        Assert.Equal((0, true), (status.ChainSkillIndex, status.IsStatusReady));
        status.Init(chain, true, EnSkillStarter.UI, 0); // the first one never started
        status.OnSkillAnimStarted();
        Assert.True(status.IsChainable(chain.SkillId));
        status.Chained = true;
        status.OnSkillAnimStarted();
        Assert.Equal((1, false, true), (status.ChainSkillIndex, status.Chained, status.IsCurrentChainable));
        status.Chained = true;
        status.SetNextJobSkill(other); // replaces the next step
        status.ResetNextSkill();
        status.Reset();
        // The first request is refused when the second replaces it. Both started steps are
        // confirmed. The third step is refused when the other skill takes its place, and that one
        // is refused in turn when the status is reset.
        Assert.Equal(
            [(false, chain.SkillId), (true, chain.SkillId), (true, chain.SkillId), (false, chain.SkillId), (false, other.SkillId)],
            answers
        );

        // A skill from the network starts at the given step, here 2, and sends no answer to the
        // buttons: the count stays at 5.
        status.Init(chain, true, EnSkillStarter.Net, 2);
        status.OnSkillAnimStarted();
        Assert.Equal((2, false, 5), (status.ChainSkillIndex, status.IsCurrentChainable, answers.Count));
    }

    [Fact]
    public void A_new_place_discards_the_scene_but_keeps_the_modes()
    {
        var world = CsIngameData.Instance;
        (world.AutoPlayKey, world.MyHeroDead, world.TargetTransform) = (1001, true, MyHero);
        // Assignments to Directing are counted: two times true and one time false leave one.
        // Clearing the assets drops the remaining one too.
        world.Directing = true;
        world.Directing = true;
        world.Directing = false;
        Assert.True(world.Directing); // one of the two is still running
        CsIngameData.ClearRuntimeAssets(false, "a test");
        Assert.Equal(
            (1001, true, null, null, false),
            (world.AutoPlayKey, world.MyHeroDead, world.TargetTransform, world.IngameManagement, world.Directing)
        );
        Assert.Null(world.LoadAsset<Template>(""));
    }

    [Fact]
    public void A_weapon_that_isnt_in_the_hand_follows_longer_arms()
    {
        var arm = new Node("UpperArm");
        // The hand is .55 from the shoulder at normal length and .77 at a scale of 1.4. The holder
        // isn't part of the arm, so only the follower can move it along.
        var hand = new Node("Hand", new Node("Forearm", arm) { LocalPosition = new(.3f, 0, 0) }) { LocalPosition = new(.25f, 0, 0) };
        var holder = new Node("Holder") { Position = hand.Position };
        var follower = holder.Add<CsWeaponAttachFollower>();
        // The last length is the first one again, which would reveal an offset that adds up from
        // one call of Configure to the next.
        foreach (var length in (float[])[1, 1.2f, 1.4f, 1])
        {
            arm.LocalScale = new(length, 1, 1);
            follower.Configure(hand);
            Run(.1f);
            Assert.True(hand.Position.Near(holder.Position), $"the hand is at {hand.Position}, the weapon at {holder.Position}");
        }
    }
}
