/*
 * Turns the daily hours of each event kind into notices and raises them through
 * Hub.OnEventScheduleNotice. CheckScheduleNotices walks the kinds, CheckScheduleNotice picks one
 * time span from HoursOf, and Announce decides whether a moment has come and whether it was
 * already announced today. The checks must be repeated more often than c_nNoticeWindow, because a
 * moment that passes unnoticed between two checks isn't made up for. m_dicScheduleNotice carries
 * what was announced from one check to the next.
 */
namespace Mrvn;

// Announces the day's events shortly before they start, when they start and when they end. Also handles midnight for this scene.
public partial class CsSceneMainUI
{
    const int c_nNoticeWindow = 2; // in seconds; longer than the interval between two checks

    /// <summary>
    /// Read once, because Enum.GetValues builds a new array on every call and the checks run again
    /// and again.
    /// </summary>
    static readonly EnScheduleNotice[] s_aenScheduleNotice = Enum.GetValues<EnScheduleNotice>();

    /// <summary>The day on which each event was last announced.</summary>
    readonly Dictionary<string, DateTime> m_dicScheduleNotice = [];

    void OnEventDateChanged()
    {
        // Weeks start on Monday, so no other change of day can begin a new one. FishingPartyReset
        // still compares the stored date itself and keeps a choice made today.
        if (MyHero.CurrentDateTime.DayOfWeek == DayOfWeek.Monday)
            FishingPartyReset();
    }

    void CheckScheduleNotices()
    {
        foreach (var enKind in s_aenScheduleNotice)
            CheckScheduleNotice(enKind);
    }

    void CheckScheduleNotice(EnScheduleNotice enKind)
    {
        // A kind without notice data is skipped before its hours are read.
        if (CsGameData.Instance.GetScheduleNotice((int)enKind) is not { } notice)
            return;
        (int Start, int End)[] aHours = [.. HoursOf(enKind)];
        // With no spans, the Math.Max below would still give index 0 and read outside the array.
        if (aHours.Length == 0)
            return;
        // Seconds since midnight, the unit in which the spans and the notice times are compared.
        var nNow = (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;
        // The current time span or the next one today; in the evening the first one again
        var (nStart, nEnd) = aHours[Math.Max(0, Array.FindIndex(aHours, hours => hours.End > nNow))];
        // With a start at 72000 and a BeforeStartNoticeTime of 600, this notice is due at 71400.
        Announce(enKind, nNow, nStart - notice.BeforeStartNoticeTime, notice.BeforeStartNotice);
        Announce(enKind, nNow, nStart, notice.StartNotice);
        Announce(enKind, nNow, nEnd, notice.EndNotice);
    }

    /// <summary>Each kind announces only one thing at a time.</summary>
    void Announce(EnScheduleNotice enKind, int nNow, int nTime, string strText)
    {
        // The key joins kind and second, such as SafeTime72000, so two kinds due at the same
        // second don't suppress each other. If the notice before the start falls on the start
        // itself, both share a key and the first call wins.
        var (strKey, dtToday) = ($"{enKind}{nTime}", MyHero.CurrentDateTime.Date);
        // The window excludes its end: a notice due at 71400 passes at 71400 and 71401, but not at
        // 71402. A key not seen before yields the default date, which never equals today.
        if (nNow < nTime || nNow >= nTime + c_nNoticeWindow || m_dicScheduleNotice.GetValueOrDefault(strKey) == dtToday)
            return;
        // Storing the date instead of a flag lets the same key announce again tomorrow without any
        // cleanup.
        m_dicScheduleNotice[strKey] = dtToday;
        Hub.OnEventScheduleNotice(strText);
    }

    /// <summary>
    /// Missing data and kinds not listed here yield an empty sequence, never null, so the caller
    /// only has to check the length.
    /// </summary>
    static IEnumerable<(int Start, int End)> HoursOf(EnScheduleNotice enKind)
    {
        var data = CsGameData.Instance;
        return enKind switch
        {
            EnScheduleNotice.DimensionInfiltration => One(data.DimensionInfiltrationEvent, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.BattleFieldSupport => One(data.BattlefieldSupportEvent, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.GuildFram => One(data.GuildFarmQuest, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.NationWar => One(data.NationWar, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.SafeTime => One(data.SafeTimeEvent, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.RuinsReclaim => All(data.RuinsReclaim?.RuinsReclaimOpenScheduleList, hours =>
                (hours.StartTime, hours.EndTime)
            ),
            EnScheduleNotice.FieldBoss => All(data.FieldBossEvent?.FieldBossEventScheduleList, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.WarMemory => All(data.WarMemory?.WarMemoryScheduleList, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.InfiniteWar => All(data.InfiniteWar?.InfiniteWarOpenScheduleList, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.AnkouTomb => All(data.AnkouTomb?.AnkouTombScheduleList, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.TrandeShip => All(data.TradeShip?.TradeShipScheduleList, hours => (hours.StartTime, hours.EndTime)),
            EnScheduleNotice.HolyWar => All(data.HolyWarQuest?.HolyWarQuestScheduleList, hours => (hours.StartTime, hours.EndTime)),
            _ => [],
        };

        static IEnumerable<(int, int)> One<T>(T? thing, Func<T, (int, int)> hoursOf)
            where T : class => thing == null ? [] : [hoursOf(thing)];
        // Keeps the order of the list. CheckScheduleNotice takes the first span that hasn't ended,
        // so that order decides which one counts.
        static IEnumerable<(int, int)> All<T>(IEnumerable<T>? things, Func<T, (int, int)> hoursOf) => (things ?? []).Select(hoursOf);
    }
}
