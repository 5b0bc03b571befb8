using WebCommon;

namespace SampleWorld;

/// <summary>Notices for events with set hours. Kinds without hours get none.</summary>
sealed partial class WorldBuilder
{
    const int StrangersNotice = 1, ReinforcementsNotice = 2, NationWarNotice = 6, SafeTimeNotice = 11, HolyWarNotice = 12;

    /// <summary>At night, heroes who hunt automatically can't be attacked by others.</summary>
    [Feature]
    void OpenSafeTime()
    {
        (_data.safeTimeEvent.requiredAutoDuration, _data.safeTimeEvent.startTime, _data.safeTimeEvent.endTime) = (60, 1 * 3600, 7 * 3600);
        _data.scheduleNotices += [Notice(SafeTimeNotice, "CALENDAR_SAFE", minutesBefore: 5)];
    }

    /// <summary>The hours in which the nation pays twice the merit: for raids abroad, and for the holy war.</summary>
    [Feature]
    void OpenHoursOfThanks()
    {
        (_data.dimensionInfiltrationEvent.startTime, _data.dimensionInfiltrationEvent.endTime) = (17 * 3600, 19 * 3600);
        (_data.battlefieldSupportEvent.startTime, _data.battlefieldSupportEvent.endTime) = (19 * 3600, 21 * 3600);
        _data.scheduleNotices +=
        [
            Notice(StrangersNotice, "CALENDAR_STRANGERS", minutesBefore: 5),
            Notice(ReinforcementsNotice, "CALENDAR_REINFORCEMENTS", minutesBefore: 5),
        ];
    }

    /// <summary>Announced before the start, at the start and at the end, with the texts KEY_SOON, KEY_START and KEY_END.</summary>
    static WPDScheduleNotice Notice(int id, string key, int minutesBefore) => new()
    {
        noticeId = id,
        beforeStartNoticeTime = minutesBefore * 60,
        beforeStartNoticeKey = $"{key}_SOON",
        startNoticeKey = $"{key}_START",
        endNoticeKey = $"{key}_END",
    };
}
