/*
 * Fills two lists from CsFriendManager with one shared row template, and shows a text in place of
 * a list that is empty. Draw rebuilds both whenever a record or entry changes or a hero's job
 * does. DrawHero sets what the two kinds of row have in common and picks the frame to show, after
 * which the caller fills in that frame. Ago turns the seconds since a kill into a short text.
 */
namespace Mrvn;

/// <summary>Two lists: players who have killed the hero, and players he has blocked.</summary>
public class CsPopupBlackList : CsPopupSub
{
    Template m_goBlackListItem;

    static CsFriendManager Friends => CsFriendManager.Instance;

    /// <summary>
    /// Covers the managers whose events Draw hears; the job change manager is here for the job
    /// emblems in the rows.
    /// </summary>
    protected override object[] Sources => [Hub, Friends, CsJobChangeManager.Instance];

    protected override void InitializeUI()
    {
        GetLabel("ImageDeadRecord/Text").Text = Text("A108_TXT_00011");
        GetLabel("ImageBlackList/Text").Text = Text("A108_TXT_00012");
        GetLabel("DeadRecordList/Text").Text = Text("A108_TXT_00013");
        GetLabel("BlackList/Text").Text = Text("A108_TXT_00014");
    }

    [Hears("EventDeadRecordAdded", "EventBlacklistEntryAdd", "EventBlacklistEntryDelete", "EventHeroJobChanged")]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("DeadRecordList/Viewport/Content"), m_goBlackListItem, Friends.DeadRecordList, DrawDeadRecord);
        Get<Node>("DeadRecordList/Text").Active = Friends.DeadRecordList.Count == 0;
        Rows.Fill(Get<Node>("BlackList/Viewport/Content"), m_goBlackListItem, Friends.BlacklistEntryList, DrawBlackListEntry);
        Get<Node>("BlackList/Text").Active = Friends.BlacklistEntryList.Count == 0;
    }

    static void DrawDeadRecord(Node row, CsDeadRecord record)
    {
        DrawHero(row, record.Job, record.Level, record.Name, bDead: true);
        GetLabel(row, "DeadRecordFrame/TextTimer").Text = Ago(record.RegElapsedTime);
    }

    static void DrawBlackListEntry(Node row, CsBlacklistEntry entry)
    {
        DrawHero(row, entry.Job, entry.Level, entry.Name, bDead: false);
        GetLabel(row, "BlackListFrame/ButtonDelete/Text").Text = Text("A108_BTN_00033");
        Bind(row.Get<Button>("BlackListFrame/ButtonDelete"), () => Friends.SendBlacklistEntryDelete(entry.HeroId));
    }

    /// <summary>
    /// The template holds both frames, so bDead must set the two of them: one on, the other off.
    /// </summary>
    static void DrawHero(Node row, CsJob csJob, int nLevel, string strName, bool bDead)
    {
        UI.SetImage(row.Get("ImageJob"), $"GUI/Common/ico_small_emblem_off_{csJob.JobId}");
        GetLabel(row, "TextLevelName").Text = Text("A108_TXT_01024", nLevel, strName);
        row.Get("DeadRecordFrame").Active = bDead;
        row.Get("BlackListFrame").Active = !bDead;
    }

    /// <summary>
    /// A negative time is raised to 0, which keeps the moment of the kill from lying in the future.
    /// </summary>
    static string Ago(float flSeconds) => Ago(MyHero.CurrentDateTime, TimeSpan.FromSeconds(Math.Max(0, flSeconds)));

    /// <summary>The elapsed time in its largest full unit. Months and years are calendar months and years.</summary>
    public static string Ago(DateTime dtNow, TimeSpan elapsed)
    {
        // Months differ in length, so they are counted on the calendar from the earlier date. On
        // 15 March of a common year, 40 days ago is 3 February: one step reaches 3 March, the next
        // passes today, and the text says 1 month. With no full month the days, hours and minutes
        // of the span decide, and less than a minute shows as 0 minutes.
        var dtThen = dtNow - elapsed;
        var (nMonths, nYears) = (Steps(dtThen, dtNow, date => date.AddMonths(1)), Steps(dtThen, dtNow, date => date.AddYears(1)));
        return nMonths > 12 ? Text("PUBLIC_TIME_5", nYears)
            : nMonths > 0 ? Text("PUBLIC_TIME_4", nMonths)
            : elapsed.Days > 0 ? Text("PUBLIC_TIME_3", elapsed.Days)
            : elapsed.Hours > 0 ? Text("PUBLIC_TIME_2", elapsed.Hours)
            : Text("PUBLIC_TIME_1", elapsed.Minutes);
    }

    static int Steps(DateTime dtFrom, DateTime dtTo, Func<DateTime, DateTime> step)
    {
        var nSteps = 0;
        // A step that lands exactly on dtTo still counts. The step has to move the date forward,
        // or the loop wouldn't end.
        for (var date = step(dtFrom); date <= dtTo; date = step(date))
            nSteps++;
        return nSteps;
    }
}
