/*
 * Describes a job whose effects mostly appear at the target or fly to it. The base class builds
 * its event lookups from these tables. There is no voice table, so each voice here is played by an
 * event of its own, such as OnAnimSkill02_VoiceSound.
 */
using static Mrvn.EnSkillEffectPlace;

namespace Mrvn;

/// <summary>Leaves and light, with a bow.</summary>
public sealed class CsEffectHeroDeva() : CsEffectHero<CsEffectHeroDeva.EnSound>("Sound/Hero/Sound_PC_03_")
{
    public enum EnSound
    {
        /// <summary>
        /// Members from Die01 on are also loaded for other heroes, so keep Die01 and Walk last.
        /// </summary>
        Skill01_01, Skill01_02, Skill01_03, Skill01_04, Skill02, Skill02_hit, Skill02_Voice, Skill03_1, Skill03_2, Skill03_Voice, Skill04,
        Skill04_Voice, Skill05, Skill05_Cast, Skill05_Voice, Run_Left, Run_Right, HIT, Die01, Walk,
    }

    public static CsEffectHeroDeva Instance => CsSingleton<CsEffectHeroDeva>.GetInstance();

    public override float Scale => 0.95f;

    /// <summary>
    /// The empty entries still count as handled: Hear returns true and shows nothing.
    /// </summary>
    protected override Dictionary<string, CsSkillEffect[]> Effects { get; } = new()
    {
        ["00_Aura"] = [new("Deva_Attack_00", OnHero, 3)],
        ["01_Arrow"] = [new("Deva_Attack_01", Shot)],
        ["01_03"] = [new("Deva_Attack_03_01", AtTarget, 2, 0), new("Deva_Attack_03_02", AtTarget, 2, 1)],
        ["02"] = [new("Deva_Skill_01", AtTarget, 3)],
        ["03"] = [new("Deva_Skill_02", AtTarget, 10)],
        ["04_Cast"] = [new("Deva_Skill_03_Casting", OnHero, 2.7f)],
        ["04"] = [new("Deva_Skill_03", OnHero, 10)],
        ["05"] = [new("Deva_Skill_04_Hand", InHand, 10, 0), new("Deva_Skill_04_01", AtHero, 10, 1)],
        ["01_01"] = [],
        ["01_02"] = [],
    };
}
