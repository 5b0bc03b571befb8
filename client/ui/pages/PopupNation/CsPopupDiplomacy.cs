/*
 * Shows on which weekdays there is war, a map of the wars under way, and a list of either those
 * wars or past ones. Clicks store a weekday or a category in a field and call Redraw, and Draw
 * derives everything visible from these fields, the clock and the war manager. Past wars have to
 * be requested first and arrive in m_aHistory through OnEventNationWarHistory. InitializeUI and
 * Draw also set up and update the window for declaring war, which uses the same map code and the
 * same selected nation.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The weekly war calendar, current wars and past ones. Heroes whose office allows it can declare war here.</summary>
public partial class CsPopupDiplomacy : CsPopupSub
{
    public enum EnNationWarCartegoryType { NationWarNotice, NationWarHistory }

    /// <summary>From this many days before the first war, the page shows more than the date when it starts.</summary>
    const int c_nLeadDays = 2;

    /// <summary>
    /// Text keys indexed by weekday as .NET counts them, 0 for Sunday to 6 for Saturday, so the
    /// order must stay. The length also decides how many toggles UpdateWarCalendar expects.
    /// </summary>
    static readonly string[] s_astrDay =
    [
        "A61_TXT_00038",
        "A61_TXT_00032",
        "A61_TXT_00033",
        "A61_TXT_00034",
        "A61_TXT_00035",
        "A61_TXT_00036",
        "A61_TXT_00037",
    ];

    Template m_goImageArrow;
    Template m_goNationWarDate;
    Template m_goImageNationWarItem;
    EnNationWarCartegoryType m_enCartegory;

    /// <summary>Null until the server has answered.</summary>
    PDNationWarHistory[]? m_aHistory;

    /// <summary>The selected weekday; null for today.</summary>
    int? m_nDay;

    static CsNationWarManager War => CsNationWarManager.Instance;
    /// <summary>
    /// Read without a null check throughout the page, so the war rules have to be loaded before it
    /// is drawn.
    /// </summary>
    static CsNationWar Rules => Data.NationWar!;

    /// <summary>Days until war can be declared for the first time.</summary>
    static int DaysLeft => Rules.DeclarationAvailableServerOpenDayCount - (MyHero.CurrentDateTime.Date - MyHero.ServerOpenDate.Date).Days;

    /// <summary>
    /// If war needs 7 days, DaysLeft is 7 on the opening date and 2 five dates later, which is when
    /// this turns false. DaysLeft counts calendar dates, not hours, and goes below zero later on.
    /// </summary>
    static bool IsClosed => DaysLeft > c_nLeadDays;

    static bool IsDayOfWar(int nDay) => Rules.NationWarAvailableDayOfWeekList.Exists(day => day.DayOfWeek == nDay);

    protected override object[] Sources => [Hub, War, CsNationAllianceManager.Instance];

    protected override void InitializeUI()
    {
        GetLabel("NationWarFrame/TextNoNationWarNotice").Text = Text("A61_TXT_00021");
        GetLabel("NationWarFrame/TextNoNationWarHistory").Text = Text("A61_TXT_00022");
        GetLabel("ImageNationWarRest/TextRest").Text = Text("A61_TXT_00023");
        Bind("NationWarFrame/ButtonDeclaration", "A61_BTN_00006", OnClickOpenPopupNationWarDeclaration);
        InitializeCartegory("ToggleNotice", "A61_BTN_00004", EnNationWarCartegoryType.NationWarNotice);
        InitializeCartegory("ToggleHistory", "A61_BTN_00005", EnNationWarCartegoryType.NationWarHistory);
        InitializePopupDeclaration();
    }

    /// <summary>
    /// Runs once per toggle. The one matching m_enCartegory starts selected, which is the notice at
    /// first, as that is the enum's default value.
    /// </summary>
    void InitializeCartegory(string strToggle, string strKey, EnNationWarCartegoryType enCartegory)
    {
        var toggle = Get<Toggle>("NationWarFrame/" + strToggle);
        GetLabel(toggle.Node, "Label").Text = Text(strKey);
        Rows.Offer(toggle, enCartegory, enCartegory == m_enCartegory, OnValueChangedToggleCartegory);
    }

    void OnValueChangedToggleCartegory(EnNationWarCartegoryType enCartegory)
    {
        // RequestHistory reads the category, so it has to be stored first.
        m_enCartegory = enCartegory;
        RequestHistory();
        Redraw();
    }

    void RequestHistory()
    {
        // Both a change of category and the end of a war lead here. Nothing is sent while the
        // notice is showing, because switching to the history asks for it anyway.
        if (m_enCartegory == EnNationWarCartegoryType.NationWarHistory && !IsClosed)
            War.SendNationWarHistory();
    }

    /// <summary>
    /// The result isn't added to m_aHistory here; the whole list is requested again.
    /// </summary>
    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId) => RequestHistory();
    void OnEventNationWarHistory(PDNationWarHistory[] aHistory) => m_aHistory = aHistory;
    /// <summary>
    /// Closing here and not on the click keeps the window and its selection in place until the
    /// declaration has gone through.
    /// </summary>
    void OnEventMyNationWarDeclaration() => OnClickClosePopupNationWarDeclaration();

    protected override void Hidden()
    {
        base.Hidden();
        // The next visit starts without the window and with today selected. The category is kept.
        OnClickClosePopupNationWarDeclaration();
        m_nDay = null;
    }

    [Hears(
        "EventNationWarDeclaration",
        "EventNationWarStart",
        "EventNationAllianceApplicationAccept",
        "EventNationAllianceApplicationAccepted",
        "EventNationAllianceBreak",
        "EventNationAllianceBroken",
        "EventNationAllianceConcluded",
        "EventNationFundChanged",
        "EventNationNoblesseAppointed",
        "EventNationNoblesseDismissed",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        var nToday = (int)MyHero.CurrentDateTime.DayOfWeek;
        // On a day of rest the page shows nothing else. Before the first war there are none: it shows when war can be declared.
        var bRest = DaysLeft <= 0 && !IsDayOfWar(nToday);
        // Before the first war and with no weekday chosen, the frame shows whatever day it is.
        // Otherwise the chosen weekday decides, or today if none is chosen. With DaysLeft at 3,
        // the page opens on the frame, but choosing a weekday without war switches to the picture
        // for rest.
        var bWar = !bRest && (m_nDay == null && DaysLeft > 0 || IsDayOfWar(m_nDay ?? nToday));
        Get<Node>("WarCalendar").Active = !bRest;
        UpdateWarCalendar(nToday);
        Get<Node>("NationWarFrame").Active = bWar;
        Get<Node>("ImageNationWarRest").Active = !bWar;
        // Goes by today, not by the chosen weekday, since a declaration is made now. The button
        // sits inside the frame, so choosing a day of rest still hides it.
        Get<Node>("NationWarFrame/ButtonDeclaration").Active = DaysLeft <= 0 && IsDayOfWar(nToday) && MayDeclare;
        UpdateImageNationWar(Get<Node>("NationWarFrame/ImageNationWar"));
        UpdateList();
        UpdatePopupNationWarDeclaration();
    }

    /// <summary>
    /// A hero without an office yields null somewhere in the chain, and null == true is false.
    /// </summary>
    static bool MayDeclare => MyHero.GetMyNationNoblesseInstance(MyHero.HeroId)?.NationNoblesse?.NationWarDeclarationEnabled == true;

    /// <summary>
    /// The mark for today and the selection are separate: on a Tuesday with Thursday chosen, toggle
    /// 2 has the mark and toggle 4 is selected. Without a choice both fall on today.
    /// </summary>
    void UpdateWarCalendar(int nToday)
    {
        for (var nDay = 0; nDay < s_astrDay.Length; nDay++)
        {
            var (toggle, nChosen) = (Get<Toggle>("WarCalendar/Toggle" + nDay), nDay);
            GetLabel(toggle.Node, "TextDay").Text = Text(s_astrDay[nDay]);
            GetLabel(toggle.Node, "TextWar").Text = Text(IsDayOfWar(nDay) ? "A61_TXT_00040" : "A61_TXT_00039");
            toggle.Get<Node>("ImageToday").Active = nDay == nToday;
            Rows.Offer(toggle, nChosen, nDay == (m_nDay ?? nToday), OnValueChangedWarCalendar);
        }
    }

    void OnValueChangedWarCalendar(int nDay)
    {
        m_nDay = nDay;
        Redraw();
    }

    // The map: the nations' coats of arms, and an arrow for each war

    void UpdateImageNationWar(Node chart)
    {
        // The page and the window for declaring war each pass their own chart, and both show the
        // one selection in m_nSelectNationId.
        var nAllyId = CsNationAllianceManager.Instance.GetNationAllianceId(MyHero.Nation!.NationId);
        Rows.Fill(chart, "ToggleNation", Data.NationList, nation => nation.NationId, (sign, nation) =>
        {
            GetLabel(sign, "TextNation").Text = nation.Name;
            ShowImage(
                sign.Get("ImageMark"),
                nation == MyHero.Nation ? "GUI/PopupNation/ico_world_home"
                    : nation.NationId == nAllyId ? "GUI/PopupNation/ico_world_alliance"
                    : null
            );
            var toggle = sign.Get<Toggle>();
            // The own nation stays visible but can't be picked as a target.
            toggle.Interactable = nation != MyHero.Nation;
            Rows.Offer(toggle, nation.NationId, nation.NationId == m_nSelectNationId, OnValueChangedToggleNation);
        });
        // The arrows look up the nations' signs by name and id, so the signs have to be filled in
        // first.
        Rows.Fill(chart, m_goImageArrow, Engaged, (arrow, war) =>
            DrawArrow(arrow, chart.Find("ToggleNation" + war.NationId), chart.Find("ToggleNation" + war.TargetNationId))
        );
    }

    /// <summary>
    /// Whatever hasn't ended counts, so the arrows and the list of wars to come always show the
    /// same wars.
    /// </summary>
    static List<CsNationWarDeclaration> Engaged =>
        War.NationWarDeclarationList.FindAll(war => war.Status != (int)EnNationWarDeclaration.End);

    /// <summary>Draws an arrow between two coats of arms, as long as the space between them allows.</summary>
    static void DrawArrow(Node arrow, Node? from, Node? to)
    {
        // A nation without a sign on this chart leaves nothing to point at, so the arrow is
        // hidden.
        arrow.Active = from != null && to != null;
        if (!arrow.Active)
            return;
        var vtWay = to!.Rect.Position - from!.Rect.Position;
        var vtDirection = Vector2.Normalize(vtWay);
        // How much of the line between the centres the signs cover: half a sign at each end, so
        // one full crossing, taking both to be as large as the first. Signs of 100 by 100 that lie
        // (300, 400) apart give the direction (.6, .8) and min(166.7, 125) = 125. The .01 prevents
        // a division by zero on level or upright lines.
        var flSigns = Math.Min(
            from.Rect.Width / Math.Max(.01f, Math.Abs(vtDirection.X)),
            from.Rect.Height / Math.Max(.01f, Math.Abs(vtDirection.Y))
        );
        arrow.Rect.Position = (from.Rect.Position + to.Rect.Position) / 2;
        // In the same example the way is 500 long, so the arrow gets 500 - 125 - 12 = 363, centred
        // between the signs. Signs close together would leave little or even a negative length,
        // hence the minimum of 60.
        arrow.Rect.Size = new(Math.Max(60, vtWay.Length() - flSigns - 12), 50);
        // Atan2 gives radians, turned into degrees here with the sign reversed: the way (300, 400)
        // becomes about -53.
        arrow.Rect.Turn = -MathF.Atan2(vtWay.Y, vtWay.X) * 180 / MathF.PI;
    }

    // The list

    void UpdateList()
    {
        var (bClosed, bHistory) = (IsClosed, m_enCartegory == EnNationWarCartegoryType.NationWarHistory);
        // Empty while the page is closed, which also clears rows drawn earlier.
        var days = bClosed ? [] : bHistory ? HistoryByDay : WarsToCome;
        Rows.Fill(Get<Node>("NationWarFrame/Scroll View/Viewport/Content"), m_goNationWarDate, days, DrawDay);
        // Counts down to the day the page opens, not to the first war: with 5 days left and 2 lead
        // days it says 3.
        var closed = GetLabel("NationWarFrame/TextNoNationWar");
        (closed.Node.Active, closed.Text) = (bClosed, Text("A61_TXT_01001", DaysLeft - c_nLeadDays));
        Get<Node>("NationWarFrame/TextNoNationWarNotice").Active = !bClosed && !bHistory && days.Count == 0;
        // The pattern matches an empty array but not null, so "no history" doesn't appear while
        // the answer is still outstanding.
        Get<Node>("NationWarFrame/TextNoNationWarHistory").Active = !bClosed && bHistory && m_aHistory is [];
    }

    /// <summary>
    /// A Winner of 0 means the war is undecided, and OutcomeOf then gives no picture.
    /// </summary>
    sealed record Day(string Date, List<(int Offense, int Defense, int Winner)> Wars);

    /// <summary>
    /// Each war gets a row of its own, even if two fall on one date. The time of day in war.Time is
    /// dropped and replaced by StartTime, in seconds after midnight: 72000 shows as 20:00.
    /// </summary>
    static List<Day> WarsToCome =>
        [
            .. Engaged.Select(war => new Day(
                $"{war.Time.Date.AddSeconds(Rules.StartTime):yyyy/MM/dd HH:mm}",
                [(war.NationId, war.TargetNationId, 0)]
            )),
        ];

    /// <summary>
    /// GroupBy keeps the order in which dates first occur, so the days appear as the server sent
    /// them. Before the answer the list is empty.
    /// </summary>
    List<Day> HistoryByDay =>
        [
            .. (m_aHistory ?? [])
                .GroupBy(war => war.date.Date)
                .Select(day => new Day(
                    $"{day.Key:yyyy/MM/dd}",
                    [.. day.Select(war => (war.offenseNationId, war.defenseNationId, war.winNationId))]
                )),
        ];

    void DrawDay(Node row, Day day)
    {
        GetLabel(row, "TextDate").Text = day.Date;
        // Wars with an unknown nation are left out, because DrawWar reads both names without a
        // null check.
        Rows.Fill(
            row,
            m_goImageNationWarItem,
            day.Wars.Where(war => Data.GetNation(war.Offense) != null && Data.GetNation(war.Defense) != null),
            DrawWar
        );
    }

    static void DrawWar(Node row, (int Offense, int Defense, int Winner) war)
    {
        GetLabel(row, "TextOffense").Text = Data.GetNation(war.Offense)!.Name;
        GetLabel(row, "TextDefense").Text = Data.GetNation(war.Defense)!.Name;
        ShowImage(row.Get("ImageOffense"), OutcomeOf(war.Offense, war.Winner));
        ShowImage(row.Get("ImageDefense"), OutcomeOf(war.Defense, war.Winner));
    }

    /// <summary>
    /// Called once for each side, so a decided war shows one win and one loss: with winner 2,
    /// nation 2 gets the first picture and its opponent the second.
    /// </summary>
    static string? OutcomeOf(int nNationId, int nWinnerId) =>
        nWinnerId == 0 ? null : "GUI/PopupNation/" + (nNationId == nWinnerId ? "ico_world_win" : "ico_world_lose");
}
