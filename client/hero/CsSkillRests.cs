using System.Globalization;

namespace Mrvn;

/// <summary>
/// Until when the heroes' skills rest. The server goes on counting while a hero is out of play, and says nothing of it when he is back: so it is known here, by the
/// server's clock, also for a program that was started anew.
/// </summary>
sealed class CsSkillRests
{
    /// <summary>Shorter rests are over before a hero is back with a new program.</summary>
    const float c_flLong = 15;

    readonly Dictionary<string, DateTime> m_dicReadyAt = [];

    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static string KeyOf(ICoolingSkill skill) => $"{MyHero.HeroId}{(skill is CsJobCommonSkill ? "CommonSkill" : "Skill")}{skill.SkillId}";

    /// <summary>The skill has just begun to rest.</summary>
    public static void Begin(ICoolingSkill skill)
    {
        var (strKey, dtReady) = (KeyOf(skill), MyHero.CurrentDateTime.AddSeconds(skill.RemainCoolTime));
        App.Single<CsSkillRests>().m_dicReadyAt[strKey] = dtReady;
        if (skill.RemainCoolTime >= c_flLong)
            Settings.Set(strKey, dtReady.ToString("o", CultureInfo.InvariantCulture));
    }

    /// <summary>The seconds that the skill of the hero who has just come still rests.</summary>
    public static float LeftOf(ICoolingSkill skill)
    {
        var strKey = KeyOf(skill);
        if (!App.Single<CsSkillRests>().m_dicReadyAt.TryGetValue(strKey, out var dtReady))
            DateTime.TryParse(Settings.GetString(strKey), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out dtReady);
        return Math.Clamp((float)(dtReady - MyHero.CurrentDateTime).TotalSeconds, 0, skill.CoolTime);
    }
}
