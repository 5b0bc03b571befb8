/*
 * Shows the nation's alliance, power, fund and offices, and opens two windows, one for donations
 * and one for appointments. InitializeUI sets the fixed texts, the click handlers and the donation
 * rows once; Draw refreshes the changing values on the page and in both windows, open or not.
 * Donations are checked against the hero's money here and then sent as a command, and the events
 * listed at Draw bring the new totals onto the page.
 */
namespace Mrvn;

/// <summary>The hero's nation: its resources, its office holders, and donations.</summary>
public partial class CsPopupNationInfo : CsPopupSub
{
    /// <summary>
    /// The values of MoneyType that a donation can be paid in.
    /// </summary>
    const int c_nGold = 1, c_nDia = 2;

    protected override void InitializeUI()
    {
        GetLabel("NationNotice/Text").Text = Text("A61_TXT_00001");
        GetLabel("NationInfo/NationAlliance/Text").Text = Text("A61_TXT_00002");
        GetLabel("NationInfo/NationPower/Text").Text = Text("A61_TXT_00003");
        GetLabel("NationInfo/NationFund/Text").Text = Text("A61_TXT_00004");
        Bind("NationInfo/ButtonDonate", "A61_BTN_00001", () => Open("PopupNationDonation"));
        InitializePopupDonation();
        InitializePopupAppoint();
    }

    protected override object[] Sources => [Hub, CsNationAllianceManager.Instance];

    [Hears(
        "EventNationDonate",
        "EventNationFundChanged",
        "EventNationNoblesseAppointed",
        "EventNationNoblesseDismissed",
        "EventBagChanged",
        "EventDateChanged",
        "EventDailyServerNationPowerRankingUpdated",
        "EventNationAllianceConcluded", "EventNationAllianceApplicationAccept", "EventNationAllianceBreak", "EventNationAllianceBroken")]
    protected override void Draw()
    {
        // The hero must belong to a nation when the page is drawn.
        var nation = MyHero.Nation!;
        UI.SetImage(Get<Node>("ImageLand"), "GUI/Intro/img_nation_" + nation.NationId);
        UI.SetImage(Get<Node>("NationInfo/ImageNation"), "GUI/Common/ico_nation" + nation.NationId);
        GetLabel("NationInfo/TextNationName").Text = nation.Name;
        // Without an alliance no nation is found, and the text for "none" takes the place of the
        // name.
        GetLabel("NationInfo/NationAlliance/TextValue").Text = Data.GetNation(
            CsNationAllianceManager.Instance.GetNationAllianceId(nation.NationId)
        )?.Name
            ?? Text("A156_TXT_00002");
        GetLabel("NationInfo/NationPower/TextValue").Text = $"{NationPowerOf(nation.NationId):#,##0}";
        GetLabel("NationInfo/NationFund/TextValue").Text = $"{MyHero.NationFund:#,##0}";
        var donate = Get<Node>("NationInfo/ButtonDonate");
        donate.Active = UI.MenuContentOpen((int)EnMenuContentId.NationDonation);
        donate.Get("Image").Active = MyHero.CheckNation();
        // Also runs while the window is closed, so it already has current values when the donate
        // button merely makes it visible.
        UpdatePopupDonation();
        UpdateNationNoblessList();
        UpdatePopupAppoint();
    }

    /// <summary>Nations that haven't been ranked yet have the base power.</summary>
    internal static int NationPowerOf(int nNationId) =>
        MyHero.NationPowerRankingList.Find(row => row.NationId == nNationId) is { Ranking: not 0 } ranked
            ? ranked.NationPower
            : Config.NationBasePower;

    /// <summary>
    /// Doesn't redraw. A caller that changes what the window shows, such as
    /// OnClickOpenPopupAppoint, has to call Redraw itself.
    /// </summary>
    void Open(string strWindow) => Get<Node>(strWindow).Active = true;

    /// <summary>Windows in front of the page close with their close button or Escape, and whenever the page is shown again.</summary>
    void BindWindow(string strWindow)
    {
        // The window must have its close button at ImageBackground/ButtonClose.
        var window = Get<Node>(strWindow);
        Bind(window.Get<Button>("ImageBackground/ButtonClose"), () => window.Active = false);
        EscapeKey.Closes(window, () => window.Active = false);
    }

    protected override void Hidden()
    {
        base.Hidden();
        // Only hides the windows. The search and the chosen hero are reset when the appointment
        // window is next opened.
        Get<Node>("PopupNationDonation").Active = Get<Node>("PopupNoblessAppoint").Active = false;
    }

    // Donations

    void InitializePopupDonation()
    {
        BindWindow("PopupNationDonation");
        var window = Get<Node>("PopupNationDonation/ImageBackground");
        GetLabel(window, "TextName").Text = Text("A61_TXT_00005");
        GetLabel(window, "TextTodayDonation").Text = Text("A61_TXT_00006");
        GetLabel(window, "TextNationFund").Text = Text("A61_TXT_00007");
        // The rows are built once, as their texts depend only on the entry. Later updates touch
        // only their buttons.
        Rows.Fill(window.Get("DonationList"), Data.NationDonationEntryList, InitializeDonation);
    }

    void InitializeDonation(Node row, CsNationDonationEntry entry)
    {
        GetLabel(row, "Text").Text = entry.Name;
        GetLabel(row, "Exploit/Text").Text = Text("A61_TXT_00011");
        // An entry without this reward shows 0 and not an empty text.
        GetLabel(row, "Exploit/TextValue").Text = $"{entry.ExploitPointReward?.Value ?? 0:#,##0}";
        GetLabel(row, "NationFund/Text").Text = Text("A61_TXT_00012");
        GetLabel(row, "NationFund/TextValue").Text = $"{entry.NationFundReward?.Value ?? 0:#,##0}";
        GetLabel(row, "Button/Text").Text = $"{entry.MoneyAmount:#,##0}";
        // Any type other than gold gets the second picture, while OnClickButtonDonate accepts just
        // the two known types.
        UI.SetImage(row.Get("Button/Image"), entry.MoneyType == c_nGold ? "GUI/Common/ico_goods03" : "GUI/Common/ico_goods01");
        Bind(row.Get<Button>("Button"), () => OnClickButtonDonate(entry));
    }

    void UpdatePopupDonation()
    {
        // The limit belongs to the VIP level, so it is read at each draw.
        var (window, nMost) = (Get<Node>("PopupNationDonation/ImageBackground"), MyHero.VipLevel.NationDonationMaxCount);
        GetLabel(window, "TextTodayDonation/TextValue").Text = Text("INPUT_SLASH", MyHero.DailyNationDonationCount, nMost);
        GetLabel(window, "TextNationFundValue").Text = $"{MyHero.NationFund:#,##0}";
        GetLabel(window, "TextExploit").Text = Text("A61_TXT_00013", MyHero.DailyExploitPoint, MyHero.VipLevel.DailyMaxExploitPoint);
        GetLabel(window, "TextExploitValue").Text = $"{MyHero.ExploitPoint:#,##0}";
        GetLabel(window, "TextGold").Text = $"{MyHero.Gold:#,##0}";
        GetLabel(window, "TextDia").Text = $"{MyHero.Dia:#,##0}";
        // Only the daily count disables the buttons: with 5 of 5 donations made, all are off. Lack
        // of money leaves them on and is reported on the click.
        foreach (var row in window.Get("DonationList").Children)
            UI.DisplayButtonInteractable(row.Get<Button>("Button"), MyHero.DailyNationDonationCount < nMost);
    }

    /// <summary>One donation at a time: while a command is waiting for its answer, the next one is dropped.</summary>
    void OnClickButtonDonate(CsNationDonationEntry entry)
    {
        // Having exactly the amount is enough. Each currency has its own message, and an entry
        // with any other type falls through all branches, so nothing is sent.
        if (entry.MoneyType == c_nGold && MyHero.Gold < entry.MoneyAmount)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A61_TXT_02002"));
        else if (entry.MoneyType == c_nDia && MyHero.Dia < entry.MoneyAmount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DIAERROR"));
        else if (entry.MoneyType is c_nGold or c_nDia)
            CsCommandEventManager.Instance.SendNationDonate(entry.EntryId);
    }
}
