/*
 * Lists the nations with their ally, fund and power, and offers what can be done with the selected
 * one. Draw fills the rows and then lets UpdateButton choose between breaking, cancelling and
 * applying; EverySecond repeats only that choice, as it depends on the clock. Proposals from other
 * nations are answered on their own row instead. Each action looks up the alliance or application
 * it concerns, asks the player through Ask, and sends its command only after the answer.
 */
namespace Mrvn;

/// <summary>
/// The alliances between nations. Heroes whose office allows it can propose, accept and end them; a nation with an open proposal has to
/// wait for the answer.
/// </summary>
public class CsPopupNationAlliance : CsPopupSub
{
    /// <summary>0 for none.</summary>
    int m_nSelectNationId;

    static CsNationAllianceManager Alliances => CsNationAllianceManager.Instance;

    /// <summary>
    /// The hero must belong to a nation before this page is used.
    /// </summary>
    static int OwnNationId => MyHero.Nation!.NationId;

    protected override object[] Sources => [Hub, Alliances];

    protected override void InitializeUI()
    {
        Bind("ButtonCancel", "A156_TXT_00006", OnClickAllianceCancel);
        Bind("ButtonApply", "A156_TXT_00007", OnClickAliianceApply);
        Bind("ButtonBreak", "A156_TXT_00008", OnClickAllianceBreak);
        // This panel belongs to the page and only shows how long an alliance can't be broken yet.
        // Questions go through Ask.
        Bind("PanelModal/ImageBackground/ButtonOK", "PUBLIC_BTN_YES", OnClickAlert);
        EscapeKey.Closes(Get<Node>("PanelModal"), OnClickAlert);
        GetLabel("TextDescription").Text = Text("A156_TXT_00005", $"{Config.NationAllianceRequiredFund:#,##0}",
            HourOf(Config.NationAllianceUnavailableStartTime), HourOf(Config.NationAllianceUnavailableEndTime));
    }

    /// <summary>
    /// Minutes are dropped, and the remainder turns the end of the day into 0: 79200 gives 22,
    /// while 86400 gives 24 and so 0.
    /// </summary>
    static int HourOf(int nSecondOfDay) => nSecondOfDay / 3600 % 24;

    [Hears(
        "EventNationAllianceApply",
        "EventNationAllianceApplicationAccept",
        "EventNationAllianceApplicationCancel",
        "EventNationAllianceApplicationReject",
        "EventNationAllianceBreak",
        "EventNationAllianceApplied",
        "EventNationAllianceConcluded",
        "EventNationAllianceApplicationAccepted",
        "EventNationAllianceApplicationCanceled",
        "EventNationAllianceApplicationRejected",
        "EventNationAllianceBroken",
        "EventDailyServerNationPowerRankingUpdated",
        "EventNationFundChanged",
        "EventNationNoblesseAppointed",
        "EventNationNoblesseDismissed"
    )]
    protected override void Draw()
    {
        // Drawing a row can clear the selection, so the buttons have to come after the rows.
        Rows.Fill(Get<Node>("NationList"), "ToggleNation", Data.NationList, nation => nation.NationId, DrawNation);
        UpdateButton();
    }

    void DrawNation(Node row, CsNation nation)
    {
        // The direction counts: the applicant comes first and the target second. Here the other
        // nation asks; the call for ImageSuggest below swaps the two to find the own proposal.
        var (bOwn, bAsks) = (nation.NationId == OwnNationId, Alliances.GetNationAllianceApplication(nation.NationId, OwnNationId) != null);
        GetLabel(row, "TextNationName").Text = nation.Name;
        GetLabel(row, "TextAlliance").Text = Data.GetNation(Alliances.GetNationAllianceId(nation.NationId)) is { } ally
            ? Text("A156_TXT_00001", ally.Name)
            : Text("A156_TXT_00002");
        GetLabel(row, "NationFund/Text").Text = Text("A156_TXT_00003");
        // Without an instance for the nation the value is null, which formats as empty text and
        // not as 0.
        GetLabel(row, "NationFund/TextValue").Text = $"{MyHero.GetNationInstance(nation.NationId)?.Fund:#,##0}";
        GetLabel(row, "NationPower/Text").Text = Text("A156_TXT_00004");
        GetLabel(row, "NationPower/TextValue").Text = $"{CsPopupNationInfo.NationPowerOf(nation.NationId):#,##0}";
        ShowMark(row, "ImageMyNation", "A156_TXT_00016", bOwn);
        ShowMark(row, "ImageSuggest", "A156_TXT_00009", Alliances.GetNationAllianceApplication(OwnNationId, nation.NationId) != null);
        row.Get("ImageNotice").Active = bAsks;
        var accept = row.Get<Button>("ButtonAccept");
        accept.Node.Active = bAsks && MayDecide;
        GetLabel(accept.Node, "Text").Text = Text("A156_TXT_ANSWER");
        Bind(accept, () => OnClickNationAllianceAccept(nation));
        var toggle = row.Get<Toggle>();
        // A nation that has proposed is answered with its accept button, so it can't also be
        // selected for a proposal the other way.
        toggle.Interactable = MayDecide && !bOwn && !bAsks;
        // The row may have become unavailable since it was selected, for instance because that
        // nation has just proposed or the hero has lost the office. Keeping the selection would
        // leave the buttons acting on it.
        if (!toggle.Interactable && m_nSelectNationId == nation.NationId)
            m_nSelectNationId = 0;
        // Drawing isn't a click: raising the change here would play the sound and run the handler
        // for every row.
        toggle.SetSilently(m_nSelectNationId == nation.NationId);
        toggle.Changed.Set(bOn => OnValueChangedToggleNation(bOn, nation.NationId));
    }

    static void ShowMark(Node row, string strMark, string strTextKey, bool bShown)
    {
        row.Get(strMark).Active = bShown;
        GetLabel(row, strMark + "/Text").Text = Text(strTextKey);
    }

    void OnValueChangedToggleNation(bool bOn, int nNationId)
    {
        if (bOn)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        // Switching from nation 2 to 3 raises two changes, in either order. If "on" for 3 comes
        // first, the later "off" for 2 no longer matches the selection and is ignored; if "off"
        // comes first, the selection is 0 until 3 is set. Both ways end with 3.
        if (bOn || m_nSelectNationId == nNationId)
            m_nSelectNationId = bOn ? nNationId : 0;
        UpdateButton();
    }

    // Actions for the selected nation, which also depend on the time of day

    protected override void EverySecond() => UpdateButton();

    /// <summary>
    /// False for a hero without an office, as null == true is false.
    /// </summary>
    static bool MayDecide => MyHero.GetMyNationNoblesseInstance(MyHero.HeroId)?.NationNoblesse?.NationAllianceEnabled == true;

    /// <summary>
    /// Both limits are exclusive: with 79200 and 86400, deals are still possible at 22:00:00 sharp
    /// but not a second later. The pattern always matches and only gives the time a name.
    /// </summary>
    static bool IsCouncilAwake => MyHero.CurrentDateTime.TimeOfDay.TotalSeconds is var dSecond
        && !(Config.NationAllianceUnavailableStartTime < dSecond && dSecond < Config.NationAllianceUnavailableEndTime);

    /// <summary>
    /// Counts calendar dates since the server opened, so a limit of 7 is reached at midnight and
    /// not at the hour of opening. Without war data the limit is 0.
    /// </summary>
    static bool HaveNationsSettled =>
        (MyHero.CurrentDateTime.Date - MyHero.ServerOpenDate.Date).Days >= (Data.NationWar?.DeclarationAvailableServerOpenDayCount ?? 0);

    /// <summary>The strongest nation can't have an ally, and there are no alliances until the nations have been ranked.</summary>
    bool MayDeal => m_nSelectNationId != 0 && MayDecide && IsCouncilAwake && HaveNationsSettled
        && MyHero.NationPowerRankingList.Count > 0
        && MyHero.NationPowerRankingList.TrueForAll(row => row.Ranking != 0 && (row.Ranking != 1 || row.NationId != m_nSelectNationId));

    /// <summary>
    /// At most one of the three buttons shows. With nation 3 as ally, selecting 3 offers the break
    /// and selecting 2 offers nothing; without an ally, nation 2 offers either to cancel the open
    /// proposal or to make one.
    /// </summary>
    void UpdateButton()
    {
        var nAlly = Alliances.GetNationAllianceId(OwnNationId);
        var bAsked = Alliances.GetNationAllianceApplication(OwnNationId, m_nSelectNationId) != null;
        Get<Node>("ButtonBreak").Active = MayDeal && nAlly != 0 && nAlly == m_nSelectNationId;
        Get<Node>("ButtonCancel").Active = MayDeal && nAlly == 0 && bAsked;
        Get<Node>("ButtonApply").Active = MayDeal && nAlly == 0 && !bAsked;
        // Too small a fund disables the button but leaves it visible.
        UI.DisplayButtonInteractable(Get<Button>("ButtonApply"), MyHero.NationFund >= Config.NationAllianceRequiredFund);
    }

    static string NameOf(int nNationId) => Data.GetNation(nNationId)?.Name ?? "";
    static string Price => $"{Config.NationAllianceRequiredFund:#,##0}";

    /// <summary>Other rulers may settle the matter first.</summary>
    static void Ask(string strMessage, Func<bool> isOpen, Action yes, Action? no = null)
    {
        // The condition applies to the question just put up, so the two calls belong together in
        // this order.
        Hub.OnEventConfirm(strMessage, Text("PUBLIC_BTN_YES"), yes, Text("PUBLIC_BTN_NO"), no, true);
        CsPanelModal.AskOnlyWhile(isOpen);
    }

    /// <summary>
    /// Searches by id again, because the application captured by the question doesn't tell whether
    /// it has been settled since.
    /// </summary>
    static bool IsPending(CsNationAllianceApplication application) => Alliances.GetNationAllianceApplication(application.Id) != null;

    void OnClickAliianceApply()
    {
        // Copied, because the selection can change or be cleared while the question is open, and
        // the answer must concern the nation named in it.
        var nNationId = m_nSelectNationId;
        Ask(
            Text("A156_TXT_00010", NameOf(nNationId), Price),
            () =>
                Alliances.GetNationAlliance(OwnNationId) == null
                && Alliances.GetNationAllianceApplication(OwnNationId, nNationId) == null,
            () => Alliances.SendNationAllianceApply(nNationId)
        );
    }

    void OnClickAllianceCancel()
    {
        // The proposal may have been settled since the buttons were drawn; then there is nothing
        // to ask. From here on the application supplies the ids, not the selection.
        if (Alliances.GetNationAllianceApplication(OwnNationId, m_nSelectNationId) is { } application)
            Ask(
                Text("A156_TXT_00011", NameOf(application.TargetNationId)),
                () => IsPending(application),
                () => Alliances.SendNationAllianceApplicationCancel(application.Id)
            );
    }

    /// <summary>Answering "no" rejects the proposal.</summary>
    static void OnClickNationAllianceAccept(CsNation nation)
    {
        if (Alliances.GetNationAllianceApplication(nation.NationId, OwnNationId) is not { } application)
            return;
        Ask(
            Text("A156_TXT_00015", nation.Name, Price),
            () => IsPending(application),
            () => Alliances.SendNationAllianceApplicationAccept(application.Id),
            () => Alliances.SendNationAllianceApplicationReject(application.Id)
        );
        // "No" sends a rejection here, so Escape must not count as "no": it leaves the proposal
        // open for a later answer.
        CsPanelModal.EscapeOnlyCloses();
    }

    void OnClickAllianceBreak()
    {
        // UpdateButton shows the break only while the own ally is selected, so the alliance found
        // for that nation is the own one.
        if (Alliances.GetNationAlliance(m_nSelectNationId) is not { } alliance)
            return;
        // Despite its name the value is a point on the Time.Real clock, not a duration. While it
        // lies ahead, the panel counts down and no question is asked.
        if (alliance.AllianceRenounceAvailableRemainingTime > Time.Real)
        {
            Get<Node>("PanelModal").Active = true;
            CsCountDown.Start(
                GetLabel("PanelModal/ImageBackground/TextMessage"),
                alliance.AllianceRenounceAvailableRemainingTime,
                TimeToBreak,
                OnClickAlert
            );
        }
        else
            Ask(
                Text("A156_TXT_00013", NameOf(m_nSelectNationId)),
                () => Alliances.GetNationAlliance(alliance.Id) != null,
                () => Alliances.SendNationAllianceBreak(alliance.Id)
            );
    }

    /// <summary>
    /// Hours aren't wrapped into days: 3725 seconds give 01, 02 and 05, and 90000 give 25, 00 and
    /// 00.
    /// </summary>
    static string TimeToBreak(int nSeconds) =>
        Text("A156_TXT_00014", $"{nSeconds / 3600:00}", $"{nSeconds / 60 % 60:00}", $"{nSeconds % 60:00}");

    void OnClickAlert() => Get<Node>("PanelModal").Active = false;

    protected override void Hidden()
    {
        base.Hidden();
        // Otherwise the panel would still be open when the page is shown again.
        OnClickAlert();
    }
}
