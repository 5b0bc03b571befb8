/*
 * Sets up the holy war in one call: the quest itself, its daily windows, a calendar notice, the
 * steps of glory and the experience for each level. Ids of windows and steps come from their
 * position, starting at 1. The merit and experience rows hold what Merit and Exp return, not the
 * plain amounts.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>A hunt abroad at set hours.</summary>
sealed partial class WorldBuilder
{
    /// <summary>Four time windows a day, so that nobody has to wait for long.</summary>
    void HolyWar()
    {
        const int hour = 3600;
        _data.holyWarQuest = new()
        {
            targetTitleKey = "HOLYWAR_TITLE",
            targetContentKey = "HOLYWAR_GOAL",
            descriptionKey = "HOLYWAR_STORY",
            requiredHeroLevel = HolyWarLevel,
            questNpcId = Ids.Npc.Roan,
            limitTime = 600,
            startDialogueKey = "HOLYWAR_ASK",
            completionDialogueKey = "HOLYWAR_THANKS",
            completionTextKey = "HOLYWAR_DONE",
        };
        // Times are in seconds from the start of the day. The first window runs from 0 to 21600
        // and the last from 64800 to 86400, so each begins where the one before ends.
        _data.holyWarQuestSchedules +=
        [
            .. Enumerable
                .Range(0, 4)
                .Select(i => new WPDHolyWarQuestSchedule
                {
                    scheduleId = i + 1,
                    startTime = i * 6 * hour,
                    endTime = (i + 1) * 6 * hour,
                }),
        ];
        _data.scheduleNotices += [Notice(HolyWarNotice, "CALENDAR_HOLYWAR", minutesBefore: 5)];
        (int Kills, int Merit)[] glory = [(5, 40), (15, 80), (30, 120), (45, 160), (60, 200)];
        // Keep the rows in ascending order of kills, because the position gives the level: 5 kills
        // are level 1, 60 are level 5.
        _data.holyWarQuestGloryLevels +=
        [
            .. glory.Select(
                (row, i) =>
                    new WPDHolyWarQuestGloryLevel
                    {
                        gloryLevel = i + 1,
                        requiredKillCount = row.Kills,
                        exploitPointRewardId = Merit(row.Merit),
                    }
            ),
        ];
        _data.holyWarQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDHolyWarQuestReward { level = level, expRewardId = Exp(Worth(level, 18)) }),
        ];
    }
}
