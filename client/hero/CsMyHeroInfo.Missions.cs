/*
 * Looks up and updates the hero's series missions, daily missions and tasks, and works out
 * progress in the seven-day event. Init fills the daily missions through AddHeroTodayMissions and
 * adds the daily tasks to their list directly. Progress in the event is computed at each call, so
 * it follows changes to level, gear and rank without being stored.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Missions and tasks.</summary>
public partial class CsMyHeroInfo
{
    public CsHeroSeriesMission? GetHeroSeriesMission(int nMissionId) =>
        m_listCsHeroSeriesMission.Find(nMissionId, mission => mission.SeriesMission?.MissionId);
    public void RemoveHeroSeriesMission(CsHeroSeriesMission csHeroSeriesMission) => m_listCsHeroSeriesMission.Remove(csHeroSeriesMission);

    /// <summary>The day's missions replace those of the day before.</summary>
    public void AddHeroTodayMissions(PDHeroTodayMission[]? missions, DateTime dtDate)
    {
        // Cleared even when the response has no missions, so a null array leaves an empty list.
        m_listCsHeroTodayMission.Clear();
        m_listCsHeroTodayMission.AddRange((missions ?? []).Select(mission => new CsHeroTodayMission(mission, dtDate)));
    }

    public CsHeroTodayMission? GetHeroTodayMission(int nMissionId) =>
        m_listCsHeroTodayMission.Find(nMissionId, mission => mission.TodayMission?.MissionId);

    public CsHeroTodayTask? GetHeroTodayTask(int nTaskId) => m_listCsHeroTodayTask.Find(nTaskId, task => task.TodayTask?.TaskId);
    /// <summary>
    /// Appends without looking for the same task, so a caller that wants one record per task must
    /// try GetHeroTodayTask first.
    /// </summary>
    public void AddHeroTodayTask(int nTaskId, int nProgressCount, DateTime dtDate) =>
        m_listCsHeroTodayTask.Add(new(nTaskId, nProgressCount, dtDate));

    /// <summary>Some missions of the seven-day event depend on the hero's current state; the server counts the others.</summary>
    public long GetOpen7DayMissionProgressCount(CsOpen7DayEventMission csOpen7DayEventMission) =>
        (EnOpen7DayMissionType)csOpen7DayEventMission.Type switch
        {
            EnOpen7DayMissionType.Level => Level,
            EnOpen7DayMissionType.SubGearLevel => m_listCsHeroSubGear.Select(gear => gear.Level).DefaultIfEmpty().Max(),
            EnOpen7DayMissionType.SoulStoneLevel => SoulstoneLevelSum,
            EnOpen7DayMissionType.BattlePower => m_lBattlePower,
            EnOpen7DayMissionType.MainGearEnchantLevel => m_listCsHeroMainGearEquipped.Max(gear => gear?.EnchantLevel) ?? 0,
            EnOpen7DayMissionType.Rank => RankNo,
            _ => GetHeroOpen7DayEventProgressCount(csOpen7DayEventMission.Type)?.AccProgressCount ?? 0,
        };

    public CsHeroOpen7DayEventProgressCount? GetHeroOpen7DayEventProgressCount(int nType) =>
        m_listCsHeroOpen7DayEventProgressCount.Find(nType, count => count.Type);
    public bool IsReceivedOpenGiftReward(int nDay) => m_listReceivedOpenGiftReward.Contains(nDay);
}
