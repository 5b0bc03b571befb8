/*
 * Puts a hero in the test yard and lets a listening peer collect what he sends. The constructor
 * registers the answers to questions asked of the scene by name, fills in the hero's data, and
 * only then has Enter create him. A test moves him with Stick and Press, lets time pass with Until
 * and reads the outcome from Sent, while Approve plays the server's part. Hero and
 * Data.MyHeroTransform are shared state, and Enter replaces both.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>The player's hero in the test yard, created in the same way as by the scenes, with a server that only listens.</summary>
public abstract class PlayerTest : UnitsTest
{
    protected PlayerTest()
    {
        Scene.Answers["IsContinent"] = Scene.Answers["IsDungeonStart"] = _ => true;
        Scene.Answers["GetInstanceId"] = a => ((Node)a[0]!).Find<CsMoveUnit>() is { } unit ? unit.InstanceId : 0L;
        Scene.Answers["GetCsMoveUnit"] = a => ((Node)a[0]!).Find<CsMoveUnit>();
        Scene.Answers["GetName"] = a => a[0] is Node node && node != null ? node.Name : null;
        // Hero is read when the question is asked, not here, so after another Enter the answers
        // are about the new hero.
        Scene.Answers["IsHeroStateIdle"] = _ => Hero!.IsStateIdle;
        Scene.Answers["IsHeroStateAttack"] = _ => Hero!.IsStateAttack;
        Scene.Answers["IsHeroStateNoJoyOfMove"] = _ => Hero!.IsStateNoJoyOfMove();
        Scene.Answers["AttackByHit"] = a =>
        {
            ((Node)a[0]!).Find<CsMoveUnit>()?.AttackByHit((PDHitResult)a[1]!, (float)a[2]!, (PDHitResult?)a[3], (bool)a[4]!, (bool)a[5]!);
            return null;
        };
        MyHero.DestroyNow();
        Data.MyHeroInfo!.AddHeroSkills([.. Enumerable.Range(1, 5).Select(id => new PDHeroSkill { skillId = id, level = 1 })]);
        (Data.MyHeroInfo.LocationId, Data.MyHeroInfo.InitEntranceLocationParam) = (1, 1);
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Manual;
        CsIngameData.Instance.ActiveScene = true;
        Hero = Enter();
        Run(.1f);
        // Throws away what entering has sent, so that a test's first call of Sent returns only
        // what the test itself caused.
        Sent();
    }

    protected CsMyPlayer Hero { get; private set; } = null!;

    protected static Vector3 Place => Data.MyHeroTransform!.Position;

    protected CsMyPlayer Enter(bool first = false, EnJob job = EnJob.Gaia)
    {
        var node = Assets.Get<Template>("Prefab/Player/My/" + job).Create();
        Data.MyHeroTransform = node;
        // Hero must be set before Init, because the scene's answers about his state read it and
        // would meet null if asked during the first Init.
        Hero = node.Get<CsMyPlayer>();
        Hero.Init(default, 0, new(5, 5, 5, new byte[8]), first);
        return Hero;
    }

    /// <summary>Everything sent to the server since the last call.</summary>
    protected List<CEBClientEventBody> Sent() =>
        [
            .. _peer
                .Take()
                .OfType<C2S_MrvnCommand>()
                .Where(c => c.operationCode == 1)
                .Select(c => Read((ClientEventName)c.commandName, c.body))
                .OfType<CEBClientEventBody>(),
        ];

    /// <summary>
    /// Empties the whole queue, not only events of type T. Asking for moves and then for skill
    /// casts loses the casts that were sent before the first call.
    /// </summary>
    protected List<T> Sent<T>() where T : CEBClientEventBody => [.. Sent().OfType<T>()];

    /// <summary>
    /// A name without an arm here gives null, which Sent drops silently. A test for another kind of
    /// event needs an arm first.
    /// </summary>
    static CEBClientEventBody? Read(ClientEventName name, byte[] body) => name switch
    {
        ClientEventName.MoveStart => Body.DeserializeRaw<CEBMoveStartEventBody>(body),
        ClientEventName.Move => Body.DeserializeRaw<CEBMoveEventBody>(body),
        ClientEventName.MoveEnd => Body.DeserializeRaw<CEBMoveEndEventBody>(body),
        ClientEventName.MoveModeChanged => Body.DeserializeRaw<CEBMoveModeChangedEventBody>(body),
        ClientEventName.SkillCast => Body.DeserializeRaw<CEBSkillCastEventBody>(body),
        ClientEventName.SkillHit => Body.DeserializeRaw<CEBSkillHitEventBody>(body),
        ClientEventName.MainQuestTransformationMonsterSkillHit =>
            Body.DeserializeRaw<CEBMainQuestTransformationMonsterSkillHitEventBody>(body),
        ClientEventName.JobCommonSkillCast => Body.DeserializeRaw<CEBJobCommonSkillCastEventBody>(body),
        _ => null,
    };

    /// <summary>Runs at 60 frames per second until the condition is true.</summary>
    protected int Until(Func<bool> so, float seconds = 5)
    {
        // The condition is checked before each step, so one that is already true returns 0 without
        // any time passing. The default of 5 seconds allows 300 checks.
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            if (so()) return frame;
            App.Step(1 / 60f);
        }
        Assert.Fail("it never came");
        return 0;
    }

    protected static void Stick(float? angle)
    {
        (Data.JoystickDragging, Data.JoystickDown) = (angle != null, angle != null);
        // Letting go keeps the last angle; only the two flags say that the stick is free.
        Data.JoystickAngle = angle ?? Data.JoystickAngle;
    }

    protected static CsHeroSkill Skill(int number) => Data.MyHeroInfo!.HeroSkillList.First(skill => skill.JobSkill.SkillId == number);

    protected static bool Press(int number) => CsGameEventToIngame.Instance.OnEventUseSkill(Skill(number));

    /// <summary>The server approves a proposed hit.</summary>
    protected PDHitResult Approve(CEBSkillHitEventBody hit, CsMonster monster, int hp)
    {
        // The ids are copied from the proposal so that the approval belongs to that blow. The
        // remaining hp comes from the test and isn't calculated from the damage of 10.
        var result = new PDHitResult
        {
            attacker = new PDHeroAttacker { heroId = Hero.HeroId },
            skillId = hit.skillId,
            chainSkillId = hit.chainSkillId,
            hitId = hit.hitId,
            hp = hp,
            damage = 10,
            hpDamage = 10,
        };
        Hero.NetEventHitApprove(result, monster.Node);
        return result;
    }
}
