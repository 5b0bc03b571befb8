/*
 * Holds the sounds, effects and voices of one job as plain tables. The base constructor turns them
 * into lookups by event name when the shared instance is created. Hear then searches the effects
 * first and the sounds second.
 */
using static Mrvn.EnSkillEffectPlace;

namespace Mrvn;

/// <summary>Wind, with two quick sabres.</summary>
public sealed class CsEffectHeroAsura() : CsEffectHero<CsEffectHeroAsura.EnSound>("Sound/Hero/Sound_PC_02_")
{
    public enum EnSound
    {
        /// <summary>
        /// Order matters: for other players' heroes, loading starts at Die01, so only Die01 and
        /// Walk are loaded.
        /// </summary>
        Skill01_01,
        Skill01_02,
        Skill01_03,
        Skill01_04,
        Skill02,
        Skill02_Cast,
        Skill02_Voice,
        Skill03,
        Skill04,
        Skill04_Voice,
        Skill05,
        Skill05_Cast,
        Skill05_CastVoice, Run_Left, Run_Right, HIT, Die01, Walk,
    }

    public static CsEffectHeroAsura Instance => CsSingleton<CsEffectHeroAsura>.GetInstance();

    protected override Dictionary<string, CsSkillEffect[]> Effects { get; } = new()
    {
        ["01_01"] = [new("Asura_Attack_01", AtHero, .6f)],
        ["01_02"] = [new("Asura_Attack_02", AtHero, .6f)],
        ["01_03"] = [new("Asura_Attack_03", AtHero, .7f)],
        ["02"] = [new("Asura_Skill_01_01", OnHero, 2.7f, 0), new("Asura_Skill_01_02", OnHero, 2, 1)],
        ["03"] = [new("Asura_Skill_02", OnHero, 3)],
        ["04_Cast"] = [new("Asura_Skill_03_Casting", OnHero, 2.7f)],
        ["04"] = [new("Asura_Skill_03", OnHero, 3)],
        ["05_Cast"] = [new("Asura_Skill_04_Casting", OnHero, 3)],
        ["05"] = [new("Asura_Skill_04", OnHero, 5)],
    };

    /// <summary>
    /// OnAnimSkill02_CastSound plays Skill02_Cast on the body and Skill02_Voice on the voice
    /// source.
    /// </summary>
    protected override Dictionary<EnSound, EnSound> Voices { get; } = new()
    {
        [EnSound.Skill02_Cast] = EnSound.Skill02_Voice,
        [EnSound.Skill04] = EnSound.Skill04_Voice,
        [EnSound.Skill05_Cast] = EnSound.Skill05_CastVoice,
    };
}
