/*
 * Supplies tests with heroes of other players and with the casts and hits they need. Record builds
 * the network record, Other creates the prefab for the job and initializes it with that record,
 * and Cast and Blow then act on the finished hero. The constructor turns effects and their sounds
 * on and answers the scene's AttackByHit call, so that hits reach the units.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>Creates other players' heroes in the same way as the scenes do.</summary>
public abstract class OthersTest : UnitsTest
{
    /// <summary>
    /// Prefab names in the order of the job numbers, which start at 1; job 4 therefore loads
    /// "Witch".
    /// </summary>
    static readonly string[] s_jobs = ["Gaia", "Asura", "Deva", "Witch"];
    /// <summary>
    /// Counts the records made by this test, to give each its own id and name.
    /// </summary>
    int _heroes;

    protected OthersTest()
    {
        CsIngameData.Instance.Effect = (int)EnOptionEffect.All;
        CsIngameData.Instance.EffectSound = true;
        // Passes the hit on to the unit on the given node, with the arguments in the order of the
        // call. A node without a CsMoveUnit is skipped.
        Scene.Answers["AttackByHit"] = a =>
        {
            ((Node)a[0]!).Find<CsMoveUnit>()?.AttackByHit((PDHitResult)a[1]!, (float)a[2]!, (PDHitResult?)a[3], (bool)a[4]!, (bool)a[5]!);
            return null;
        };
    }

    protected PDHero Record(int job = Ids.Job.Warden, Action<PDHero>? change = null)
    {
        var hero = new PDHero
        {
            id = new(++_heroes, 1, 1, new byte[8]),
            name = "Other" + _heroes,
            jobId = job,
            nationId = 1,
            level = 5,
            maxHP = 500,
            hp = 500,
            position = new(0, 0, 0),
        };
        // Sizes of face and body would otherwise stay 0. They are set before the change is
        // applied, so a test can still override them.
        foreach (var field in typeof(PDHero).GetFields().Where(f => f.Name.StartsWith("customFace") || f.Name.StartsWith("customBody")))
            field.SetValue(hero, 100);
        change?.Invoke(hero);
        return hero;
    }

    protected CsOtherPlayer Other(int job = Ids.Job.Warden, Action<PDHero>? change = null, bool revived = false)
    {
        var hero = Assets.Get<Template>("Prefab/Player/Other/" + s_jobs[job - 1]).Create().Get<CsOtherPlayer>();
        App.Do(() => hero.Init(Record(job, change), true, revived, 3)); // loading continues during the app's steps
        return hero;
    }

    /// <summary>A skill by its number, from 1 to 5.</summary>
    protected static CsJobSkill Skill(CsHero hero, int number) =>
        Data.JobSkillList.First(s => s.JobId == hero.Job!.JobId && s.SkillId % 100 == number);

    /// <summary>
    /// Without a given place, the skill aims two units from the hero along the X axis.
    /// </summary>
    protected static void Cast(CsOtherPlayer hero, int number, int chain = 0, Vector3? at = null) =>
        hero.NetEventHeroSkillCast(Skill(hero, number).SkillId, chain, hero.Node.Position, at ?? hero.Node.Position + Vector3.UnitX * 2);

    /// <summary>
    /// The health left to the target is given by the caller and is not worked out from the damage,
    /// which stays 10.
    /// </summary>
    protected static PDHitResult Blow(CsOtherPlayer hero, int number, int hp, int chain = 0, int hit = 1) =>
        new()
        {
            attacker = new PDHeroAttacker { heroId = hero.HeroId },
            skillId = Skill(hero, number).SkillId,
            chainSkillId = chain,
            hitId = hit,
            hp = hp,
            damage = 10,
            hpDamage = 10,
        };

    protected static string Shown(CsHero hero) => hero.Node.Get<Animator>().State!.Name;
}
