/*
 * Lets the player pick a nation on a map and declare war on it. Opening checks the time of day,
 * clears the selection and shows the window; a toggle on the map stores its nation in
 * m_nSelectNationId and redraws. The page's Draw calls UpdatePopupNationWarDeclaration, which
 * fills the window from that id. The button only sends the declaration: the window closes when
 * OnEventMyNationWarDeclaration runs.
 */
namespace Mrvn;

// The window for declaring war, with its own map to select a nation.
public partial class CsPopupDiplomacy
{
    const string c_strDeclaration = "PopupDeclaration/ImageBackground/";

    /// <summary>0 for none.</summary>
    int m_nSelectNationId;

    /// <summary>
    /// Recomputed at each read, so the count and the button follow the manager. With a maximum of 3
    /// and 1 declaration this week, 2 are left.
    /// </summary>
    static int DeclarationsLeft => Rules.WeeklyDeclarationMaxCount - War.WeeklyNationWarDeclarationCount;

    void InitializePopupDeclaration()
    {
        GetLabel(c_strDeclaration + "TextName").Text = Text("A61_TXT_00024");
        GetLabel(c_strDeclaration + "TextNationFund").Text = Text("A61_TXT_00025");
        GetLabel(c_strDeclaration + "TextNoSelect").Text = Text("A61_TXT_00030");
        var target = c_strDeclaration + "FrameNation/";
        GetLabel(target + "TextDescription").Text = Text("A61_TXT_00029");
        GetLabel(target + "DeclarationInfo/RequiredFund/Text").Text = Text("A61_TXT_00026");
        GetLabel(target + "DeclarationInfo/DeclarationCount/Text").Text = Text("A61_TXT_00027");
        GetLabel(target + "DeclarationInfo/TextNote").Text = Text("A61_TXT_00031");
        Bind(target + "DeclarationInfo/ButtonNationWarDeclaration", "A61_BTN_00006", OnClickNationWarDeclaration);
        Bind(Get<Button>(c_strDeclaration + "ButtonClose"), OnClickClosePopupNationWarDeclaration);
        EscapeKey.Closes(Get<Node>("PopupDeclaration"), OnClickClosePopupNationWarDeclaration);
    }

    void OnClickOpenPopupNationWarDeclaration()
    {
        // Seconds since midnight, with both ends included: for 36000 to 72000, 10:00:00 and
        // 20:00:00 sharp still pass. The start must not be later than the end, or no time of day
        // would pass.
        var dSecond = MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;
        if (dSecond < Rules.DeclarationStartTime || dSecond > Rules.DeclarationEndTime)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A61_TXT_02004"));
            return;
        }
        // The page's own map sets the same field, so a nation picked there would otherwise be
        // preselected here.
        m_nSelectNationId = 0;
        Get<Node>("PopupDeclaration").Active = true;
        Redraw();
    }

    void OnClickClosePopupNationWarDeclaration()
    {
        m_nSelectNationId = 0;
        Get<Node>("PopupDeclaration").Active = false;
    }

    void OnValueChangedToggleNation(int nNationId)
    {
        m_nSelectNationId = nNationId;
        Redraw();
    }

    void UpdatePopupNationWarDeclaration()
    {
        // The page calls this on every redraw, and a closed window needs no work. That is why
        // opening sets Active before it calls Redraw.
        if (!Get<Node>("PopupDeclaration").Active)
            return;
        UpdateImageNationWar(Get<Node>(c_strDeclaration + "ImageNationWar"));
        GetLabel(c_strDeclaration + "TextNationFundValue").Text = $"{MyHero.NationFund:#,##0}";
        // With no nation found for the id, the hint to select one takes the place of the nation's
        // frame.
        var (target, nation) = (Get<Node>(c_strDeclaration + "FrameNation"), Data.GetNation(m_nSelectNationId));
        Get<Node>(c_strDeclaration + "TextNoSelect").Active = nation == null;
        target.Active = nation != null;
        if (nation == null)
            return;
        UI.SetImage(target.Get("ImageNation"), "GUI/Common/ico_nation" + nation.NationId);
        GetLabel(target, "TextNationName").Text = nation.Name;
        // A nation already at war shows the description in place of the costs and the button, so
        // it can't be chosen as a target.
        target.Get("TextDescription").Active = War.IsEngaged(nation.NationId);
        target.Get("DeclarationInfo").Active = !War.IsEngaged(nation.NationId);
        UpdateDeclarationInfo(target.Get("DeclarationInfo"), nation.NationId);
    }

    static void UpdateDeclarationInfo(Node info, int nNationId)
    {
        var (fund, count, bRich) = (
            GetLabel(info, "RequiredFund/TextValue"),
            GetLabel(info, "DeclarationCount/TextValue"),
            MyHero.NationFund >= Rules.DeclarationRequiredNationFund
        );
        (fund.Text, fund.Color) = ($"{Rules.DeclarationRequiredNationFund:#,##0}", bRich ? UI.ColorWhite : UI.ColorRed);
        (count.Text, count.Color) = (
            Text("INPUT_SLASH", DeclarationsLeft, Rules.WeeklyDeclarationMaxCount),
            DeclarationsLeft > 0 ? UI.ColorWhite : UI.ColorRed
        );
        // Three conditions have to hold: a declaration left this week, enough in the fund (the
        // exact price will do), and a target that isn't the own nation's ally.
        UI.DisplayButtonInteractable(info.Get<Button>("ButtonNationWarDeclaration"),
            DeclarationsLeft > 0 && bRich && CsNationAllianceManager.Instance.GetNationAllianceId(MyHero.Nation!.NationId) != nNationId);
    }

    void OnClickNationWarDeclaration()
    {
        // This checks the own nation; the target was checked when the window was drawn.
        if (War.IsEngaged(MyHero.Nation!.NationId))
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A61_TXT_02003"));
        else
            War.SendNationWarDeclaration(m_nSelectNationId);
    }
}
