namespace Mrvn;

// Announces the day's events shortly before they start, when they start and when they end. Also handles midnight for this scene.
public partial class CsSceneMainUI
{
    const int c_nNoticeWindow = 2; // in seconds; longer than the interval between two checks
    const int c_nDay = 24 * 60 * 60;

    static readonly EnScheduleNotice[] s_aenScheduleNotice = Enum.GetValues<EnScheduleNotice>();

    /// <summary>The day on which each event was last announced.</summary>
    readonly Dictionary<string, DateTime> m_dicScheduleNotice = [];

    void OnEventDateChanged()
    {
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
        if (CsGameData.Instance.GetScheduleNotice((int)enKind) is not { } notice)
            return;
        // Events without a schedule have 0 for both times. Others may last past midnight.
        var spans = HoursOf(enKind).Where(hours => hours.End != hours.Start);
        foreach (var (nStart, nEnd) in spans)
        {
            Announce($"{enKind}Before", nStart - notice.BeforeStartNoticeTime, notice.BeforeStartNotice);
            Announce($"{enKind}Start", nStart, notice.StartNotice);
            if (!spans.Any(next => next.Start % c_nDay == nEnd % c_nDay)) // otherwise it continues with the next time span
                Announce($"{enKind}End", nEnd, notice.EndNotice);
        }
    }

    /// <summary>
    /// An event that begins at midnight is announced the evening before. One that ends at 24:00 is announced at the start of the next day.
    /// </summary>
    void Announce(string strWhat, int nTime, string strText)
    {
        nTime = (nTime + c_nDay) % c_nDay;
        var (dtNow, strKey) = (MyHero.CurrentDateTime, strWhat + nTime);
        var nNow = (int)dtNow.TimeOfDay.TotalSeconds;
        if (nNow < nTime || nNow >= nTime + c_nNoticeWindow || m_dicScheduleNotice.GetValueOrDefault(strKey) == dtNow.Date)
            return;
        m_dicScheduleNotice[strKey] = dtNow.Date;
        Hub.OnEventScheduleNotice(strText);
    }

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
        static IEnumerable<(int, int)> All<T>(IEnumerable<T>? things, Func<T, (int, int)> hoursOf) => (things ?? []).Select(hoursOf);
    }
}
