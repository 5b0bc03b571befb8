/*
 * Plays fights with a hero and monsters in the client alone, and compares the target he shows with
 * the position that his casts report. Sent hands over the messages to the server, AimOf takes the
 * aim out of them, and LooksAt checks where the hero faces. Use strikes in one of three ways, so
 * that the same rule is tested for a key, a common skill and the auto fight. Other tests cover who
 * may become a target at all: soldiers of a war, the prey of a quest, friends.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;

namespace Tests.Ingame;

/// <summary>Whoever is shown as the target is struck, or isn't shown any longer.</summary>
public sealed class AimTests : PlayerTest
{
    /// <summary>
    /// How the target comes about before the first blow. Near has no case in FaultOf: the hero
    /// keeps whatever he has picked by himself.
    /// </summary>
    public enum Mark { None, Near, Struck, Chosen, Friend }

    public enum Hand { Skill, Mental, Automatic }

    /// <summary>
    /// Offsets from the origin, where the hero stands at the start of each round, facing along z.
    /// The last place lies behind the camera, which is at z = -8.
    /// </summary>
    static readonly (string Name, Vector3 At)[] s_places =
    [
        ("beside him", new(1.5f, 0, 1)), ("ahead", new(0, 0, 9)), ("behind him", new(0, 0, -4)), ("out of the picture", new(0, 0, -13)),
    ];

    [Fact]
    public void Whoever_is_shown_as_the_target_is_struck()
    {
        new Node("camera") { Position = new(0, 3, -8) }.Add<Camera>();
        new CsPlayThemeBattle().Init(Hero);
        CsMainQuestManager.Instance.Init(new() { no = 30 });
        // Runs 5 marks, 4 places and 3 hands, 60 rounds in all, and lists the faults together. The
        // rounds share one hero, so FaultOf has to leave him as it found him.
        Assert.Empty(
            from mark in Enum.GetValues<Mark>()
            from place in s_places
            from hand in Enum.GetValues<Hand>()
            let fault = FaultOf(mark, place.At, hand)
            where fault != null
            select $"{mark}, {place.Name}, {hand}: {fault}"
        );
    }

    string? FaultOf(Mark mark, Vector3 at, Hand hand)
    {
        var foe = Monster(Ids.Monster.DewSlime, at);
        Run(1.2f); // a new monster can't be attacked yet
        switch (mark)
        {
            case Mark.None: Hero.ResetTarget(); break;
            case Mark.Struck: Hero.SelectTargetEnemy(foe.Node, true); break;
            case Mark.Chosen: CsGameEventToIngame.Instance.OnEventTab(); break;
            case Mark.Friend: Hero.SelectTarget(new Node("friend") { Tag = "Hero" }, true); break;
        }
        // Drops what was sent before, so that only blows from the loop are judged.
        Sent();
        string? fault = null;
        // Three seconds at 60 frames each, with a press every third of a second. The loop ends at
        // the first fault.
        for (var frame = 0; frame < 180 && fault == null; frame++)
        {
            if (frame % 20 == 0)
                Use(hand);
            App.Step(1 / 60f);
            var aims = Sent().Select(AimOf).OfType<Vector3>().ToArray();
            // Judged in the very frame in which the cast is sent, as the target may change later.
            // A frame without a cast or without a target says nothing.
            if (aims.Length > 0 && Hero.Target is var shown && shown != null)
                fault = aims.Any(aim => Vector3.Distance(aim, shown.Position) > .5f) ? $"strikes {aims[0]}, not {shown.Name}"
                    : LooksAt(shown) ? null : "looks elsewhere";
        }
        // The auto fight ends first, or it would go on choosing targets during the clean-up. The
        // hero is moved back only when he is idle, since the places count from the origin.
        CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None);
        foe.Node.DestroyNow();
        Until(() => Hero.IsStateIdle);
        Hero.ResetTarget();
        (Hero.Node.Position, Hero.Node.Rotation) = (default, Quaternion.Identity);
        return fault;
    }

    /// <summary>
    /// The enemies stand on opposite sides, so the second blow passes only if the hero picks the
    /// other one and turns round. The second Sent drops the first blow's message; otherwise the
    /// wait for a cast could end with that one.
    /// </summary>
    [Fact]
    public void The_next_blow_of_a_series_is_meant_for_the_next_enemy()
    {
        var (first, next) = (Monster(Ids.Monster.DewSlime, new(0, 0, 2)), Monster(Ids.Monster.DewSlime, new(0, 0, -2.5f)));
        Run(1.2f);
        Hero.SelectTargetEnemy(first.Node, true);
        Press(1);
        Until(() => Hero.SkillStatus.IsStatusAnim);
        first.Node.DestroyNow();
        Run(.3f);
        Sent();
        Assert.True(Press(1) && Hero.SkillStatus.Chained);
        Assert.Equal(next.Node, Hero.Target);
        Until(() => Sent<CEBSkillCastEventBody>().Count > 0);
        Assert.True(LooksAt(next.Node));
    }

    /// <summary>
    /// The tap on the npc sends the hero off, and the tap on the enemy marks it without stopping
    /// him. At x = 8 he is 26 away from where he started: the mark must be gone, but he must still
    /// be on his way.
    /// </summary>
    [Fact]
    public void An_enemy_does_not_stay_marked_if_the_player_has_sent_the_hero_far_away_to_somebody_else()
    {
        Hero.Node.Position = new(-18, 0, 0);
        var foe = Monster(Ids.Monster.DewSlime, new(-18, 0, 3)).Node;
        var npc = new Node("npc") { Tag = "Npc", Layer = App.Layer("Npc"), Position = new(18, 0, 0) };
        foreach (var tapped in (Node[])[npc, foe])
        {
            CsTouchInfo.Instance.OnEventClickByTouch(default, tapped, false);
            Run(.3f);
        }
        Assert.Equal((foe, true), (Hero.TargetEnemy, Hero.IsSent));
        Until(() => Place.X > 8);
        Assert.Equal((null, true), (Hero.TargetEnemy, Hero.IsSent));
    }

    [Fact]
    public void A_friend_does_not_become_a_target_because_no_monster_is_near()
    {
        Hero.SelectTarget(new Node("friend") { Tag = "Hero", Position = new(0, 0, 3) }, true);
        Use(Hand.Mental);
        Run(.5f);
        Assert.False(Hero.IsTargetEnemy);
        Assert.Empty(Sent<CEBJobCommonSkillCastEventBody>());
    }

    /// <summary>The hero belongs to nation 1. Soldiers take up their posts before the war begins.</summary>
    [Theory]
    [InlineData(1, 2, 2, 15, true)]
    [InlineData(2, 1, 2, 15, true)]
    [InlineData(1, 2, 2, 14, false)]
    [InlineData(1, 2, 1, 15, false)]
    [InlineData(2, 3, 3, 15, false)]
    public void Only_soldiers_of_a_war_whom_the_hero_can_hurt_are_targets(int attacker, int defender, int nation, int level, bool isTarget)
    {
        // The first two rows have his nation attack and defend against nation 2. The others each
        // break one condition: he is level 14 instead of 15, the soldier is from his own nation,
        // or the war is between nations 2 and 3.
        Declare(attacker, defender, EnNationWarDeclaration.Before);
        Data.MyHeroInfo!.Level = level;
        var soldier = Monster(Ids.Monster.DewSlime, new(0, 0, 4), type: MonsterInstanceType.NationWarMonster, nationId: nation);
        Run(1.2f);
        // No key has been pressed yet, so this checks the target that the hero picks by himself.
        Assert.Equal(isTarget, Hero.Target == soldier.Node);
        foreach (var aim in new Action[] { CsGameEventToIngame.Instance.OnEventTab, () => Press(1), () => Use(Hand.Mental) })
        {
            Hero.ResetTarget();
            aim();
            Assert.Equal(isTarget, Hero.TargetEnemy == soldier.Node);
            // A skill still running would reach into the next way of aiming.
            Until(() => Hero.SkillStatus.IsStatusNo);
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void No_key_and_no_auto_fight_picks_a_monster_that_a_quest_has_released_for_somebody_else(bool isMine)
    {
        var hunter = isMine ? Hero.HeroId : Guid.NewGuid();
        var prey = Monster(Ids.Monster.DewSlime, new(0, 0, 4), preyOf: hunter);
        Run(1.2f);
        // Until the release, only the hunter's client has the collider switched on. Afterwards it
        // is on for others too, so the collider alone can't keep them from aiming at the prey.
        Assert.Equal(isMine, prey.Node.Get<CapsuleCollider>().Enabled);
        App.Do(() => prey.NetEventChangeOwnership(hunter, CsMonster.EnOwnership.Target));
        Run(.5f);
        Assert.True(prey.Node.Get<CapsuleCollider>().Enabled);
        Assert.Equal(isMine, Hero.Target == prey.Node);
        new CsPlayThemeBattle().Init(Hero);
        // The auto fight comes last because it stays on, and would choose targets during the other
        // ways.
        foreach (var aim in new Action[]
        {
            CsGameEventToIngame.Instance.OnEventTab, () => Press(1), () => Use(Hand.Mental),
            () => Hero.PlayBattle(prey.MonsterId, default, 20, -1), () => Use(Hand.Automatic),
        })
        {
            Hero.ResetTarget();
            aim();
            Run(.2f);
            Assert.Equal(isMine, Hero.TargetEnemy == prey.Node);
            Until(() => Hero.SkillStatus.IsStatusNo);
        }
    }

    [Fact]
    public void A_hero_who_comes_of_age_in_the_war_of_his_nation_can_fight_its_soldiers()
    {
        Declare(1, 2, EnNationWarDeclaration.Current);
        Data.MyHeroInfo!.Level = 14;
        var soldier = Monster(Ids.Monster.DewSlime, new(0, 0, 4), type: MonsterInstanceType.NationWarMonster, nationId: 2);
        Run(1.2f);
        Assert.Null(Hero.Target);
        Data.MyHeroInfo.Level = 15;
        // The soldier isn't created again, so the level-up has to make the hero look anew at
        // monsters that are already there.
        CsGameEventToIngame.Instance.OnEventMyHeroLevelUp();
        Until(() => Hero.Target == soldier.Node);
    }

    static void Declare(int attacker, int defender, EnNationWarDeclaration status) => CsNationWarManager.Instance.Login(new()
    {
        nationWarDeclarations =
            [new() { declarationId = Guid.NewGuid(), nationId = attacker, targetNationId = defender, status = (int)status }],
    });

    /// <summary>
    /// A product above .9 allows about 25 degrees to either side. If both stand on the same spot,
    /// the direction is not a number and the answer is false.
    /// </summary>
    static bool LooksAt(Node foe) =>
        Vector3.Dot(Data.MyHeroTransform!.Forward, Vector3.Normalize(foe.Position - Place)) > .9f;

    static void Use(Hand hand)
    {
        var hub = CsGameEventToIngame.Instance;
        switch (hand)
        {
            case Hand.Skill: Press(1); break;
            case Hand.Mental: hub.OnEventUseCommonSkill(Data.GetJobCommonSkill(2)!); break;
            // Starts the auto fight only if none is running. Otherwise no case applies, so FaultOf
            // can call this every 20 frames without starting it again.
            case Hand.Automatic when CsIngameData.Instance.AutoBattleMode == EnBattleMode.None:
                hub.OnEventAutoBattleStart(EnBattleMode.Manual);
                break;
        }
    }

    /// <summary>
    /// Casts carry the server's coordinates, which are translated to compare them with nodes. Other
    /// messages give null, which OfType drops in FaultOf.
    /// </summary>
    static Vector3? AimOf(CEBClientEventBody told) => told switch
    {
        CEBSkillCastEventBody cast => CsMrvnSession.Translate(cast.skillTargetPosition),
        CEBJobCommonSkillCastEventBody cast => CsMrvnSession.Translate(cast.skillTargetPosition),
        _ => null,
    };
}
