/*
 * Holds one job's sounds, effects and voices for the base class, which indexes them by event name.
 * Most skill sounds here have a voice that plays along with them. An effect event may also pass a
 * number that selects which of its effects play.
 */
using static Mrvn.EnSkillEffectPlace;

namespace Mrvn;

/// <summary>Stars and ice, with a staff.</summary>
public sealed class CsEffectHeroWitch() : CsEffectHero<CsEffectHeroWitch.EnSound>("Sound/Hero/Sound_PC_04_")
{
    public enum EnSound
    {
        /// <summary>
        /// The names complete the asset paths, so renaming a member changes both its file and its
        /// event. Die01 and Walk stay last, since other heroes load from Die01 on.
        /// </summary>
        Skill01_01,
        Skill01_02,
        Skill01_03,
        Skill01_04,
        Skill02,
        Skill02_Voice,
        Skill03,
        Skill03_Cast,
        Skill03_Voice,
        Skill03_CastVoice,
        Skill04,
        Skill04_Voice, Skill05, Skill05_Cast, Skill05_Voice, Skill05_CastVoice, Run_Left, Run_Right, HIT, Die01, Walk,
    }

    public static CsEffectHeroWitch Instance => CsSingleton<CsEffectHeroWitch>.GetInstance();

    /// <summary>
    /// The base constructor reads this table, so it must be filled by an initializer, which runs
    /// earlier, and not in a constructor body. Under 03, number 1 plays two effects at the target.
    /// </summary>
    protected override Dictionary<string, CsSkillEffect[]> Effects { get; } = new()
    {
        ["01_01"] = [new("Witch_Attack_01", OnHero, 1)],
        ["01_02"] = [new("Witch_Attack_02", OnHero, 1)],
        ["01_03"] = [new("Witch_Attack_03_01", AtHero, 1, 0), new("Witch_Attack_03_02", OnHero, 3, 1)],
        ["02"] = [new("Witch_Skill_01_01", AtHero, 5, 0), new("Witch_Skill_01_02", AtHero, 3, 1)],
        ["03"] =
        [
            new("Witch_Skill_02_01", AtHero, 3, 0),
            new("Witch_Skill_02_02", AtTarget, 5, 1),
            new("Witch_Skill_02_03", AtTarget, 5, 1),
        ],
        ["04_Cast"] = [new("Witch_Skill_03_Casting", OnHero, 2.7f)],
        ["04"] = [new("Witch_Skill_03", OnHero, 10)],
        ["05"] = [new("Witch_Skill_04_01", OnHero, 10, 0), new("Witch_Skill_04_02", AtHero, 10, 1)],
        ["05_Ball"] = [new("Witch_Skill_04_01_Ball", FromSky)],
    };

    /// <summary>
    /// Voices listed as values lose their own events.
    /// </summary>
    protected override Dictionary<EnSound, EnSound> Voices { get; } = new()
    {
        [EnSound.Skill02] = EnSound.Skill02_Voice,
        [EnSound.Skill03_Cast] = EnSound.Skill03_CastVoice,
        [EnSound.Skill03] = EnSound.Skill03_Voice,
        [EnSound.Skill04] = EnSound.Skill04_Voice,
        [EnSound.Skill05_Cast] = EnSound.Skill05_CastVoice,
        [EnSound.Skill05] = EnSound.Skill05_Voice,
    };
}
