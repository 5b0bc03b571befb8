using System.Globalization;

namespace Mrvn;

/// <summary>
/// When each hero's skills have cooled down. The server keeps counting while a hero is offline, but doesn't report the remaining time at
/// login. So it is kept here, by the server's clock, even if the program is restarted.
/// </summary>
sealed class CsSkillRests
{
    /// <summary>Shorter cool-downs are over by the time a hero is back after a restart.</summary>
    const float c_flLong = 15;

    readonly Dictionary<string, DateTime> m_dicReadyAt = [];

    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static string KeyOf(ICoolingSkill skill) => $"{MyHero.HeroId}{(skill is CsJobCommonSkill ? "CommonSkill" : "Skill")}{skill.SkillId}";

    /// <summary>The skill has just begun to cool down.</summary>
    public static void Begin(ICoolingSkill skill)
    {
        var (strKey, dtReady) = (KeyOf(skill), MyHero.CurrentDateTime.AddSeconds(skill.RemainCoolTime));
        App.Single<CsSkillRests>().m_dicReadyAt[strKey] = dtReady;
        if (skill.RemainCoolTime >= c_flLong)
            Settings.Set(strKey, dtReady.ToString("o", CultureInfo.InvariantCulture));
    }

    /// <summary>The cool-down, in seconds, that a skill still has left when its hero logs in.</summary>
    public static float LeftOf(ICoolingSkill skill)
    {
        var strKey = KeyOf(skill);
        if (!App.Single<CsSkillRests>().m_dicReadyAt.TryGetValue(strKey, out var dtReady))
            DateTime.TryParse(Settings.GetString(strKey), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out dtReady);
        return Math.Clamp((float)(dtReady - MyHero.CurrentDateTime).TotalSeconds, 0, skill.CoolTime);
    }
}
