using WebCommon;

namespace SampleWorld;

/// <summary>What has its hours. Kinds without hours get no notice.</summary>
sealed partial class WorldBuilder
{
    const int SafeTimeNotice = 11, HolyWarNotice = 12;

    /// <summary>At night nobody attacks heroes that hunt by themselves.</summary>
    [Feature]
    void OpenSafeTime()
    {
        (_data.safeTimeEvent.requiredAutoDuration, _data.safeTimeEvent.startTime, _data.safeTimeEvent.endTime) = (60, 1 * 3600, 7 * 3600);
        _data.scheduleNotices += [Notice(SafeTimeNotice, "CALENDAR_SAFE", minutesBefore: 5)];
    }

    /// <summary>Announced before its start, at its start and at its end, by the texts KEY_SOON, KEY_START and KEY_END.</summary>
    static WPDScheduleNotice Notice(int id, string key, int minutesBefore) => new()
    {
        noticeId = id,
        beforeStartNoticeTime = minutesBefore * 60,
        beforeStartNoticeKey = $"{key}_SOON",
        startNoticeKey = $"{key}_START",
        endNoticeKey = $"{key}_END",
    };
}
