/*
 * Supplies the sound names and effect tables of one job, from which the base class builds its
 * event lookups. Voices aren't paired with other sounds, so each answers to its own event. Heroes
 * of this job have a scale of 0.9 instead of the default 1.
 */
using static Mrvn.EnSkillEffectPlace;

namespace Mrvn;

/// <summary>Fire and steel, with a great sword.</summary>
public sealed class CsEffectHeroGaia() : CsEffectHero<CsEffectHeroGaia.EnSound>("Sound/Hero/Sound_PC_01_")
{
    public enum EnSound
    {
        /// <summary>
        /// Keep Die01 and Walk last, as loading for other heroes starts at Die01.
        /// </summary>
        Skill01_01,
        Skill01_02,
        Skill01_03,
        Skill01_04,
        Skill02,
        Skill02_Cast,
        Skill02_Move,
        Skill02_Voice,
        Skill03,
        Skill04,
        Skill04_Voice,
        Skill05,
        Skill05_Cast, Skill05_Voice, Run_Left, Run_Right, HIT, Die01, Walk,
    }

    public static CsEffectHeroGaia Instance => CsSingleton<CsEffectHeroGaia>.GetInstance();

    public override float Scale => 0.9f;

    /// <summary>
    /// OnAnimAttackSkillEffect02 with number 1 plays only Gaia_Skill_01_02.
    /// </summary>
    protected override Dictionary<string, CsSkillEffect[]> Effects { get; } = new()
    {
        ["01_01"] = [new("Gaia_Attack_01", AtHero, .8f)],
        ["01_02"] = [new("Gaia_Attack_02", AtHero, .8f)],
        ["01_03"] = [new("Gaia_Attack_03_01", AtHero, 1, 0), new("Gaia_Attack_03_02", AtHero, 1, 1)],
        ["02"] =
        [
            new("Gaia_Skill_01_01", OnHero, 1.5f, 0),
            new("Gaia_Skill_01_02", OnHero, 1.5f, 1),
            new("Gaia_Skill_01_03", AtHero, 1.5f, 2),
        ],
        ["03"] = [new("Gaia_Skill_02", OnHero, 2.7f)],
        ["04_Cast"] = [new("Gaia_Skill_03_Casting", OnHero, 2.7f)],
        ["04"] = [new("Gaia_Skill_03", OnHero, 5)],
        ["05"] = [new("Gaia_Skill_04", OnHero, 3)],
    };
}
