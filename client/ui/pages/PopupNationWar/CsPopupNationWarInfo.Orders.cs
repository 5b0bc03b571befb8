/*
 * Handles the two orders of office holders, call and converging attack, and the transmission of
 * the hero to a post. InitializeOrders binds the buttons, and UpdateNationWarButton refreshes them
 * every second and at the end of Draw. The converging attack is a mode: its button only sets
 * m_bConvergingAttack, and the next click on a post sends the order instead of moving the hero.
 * Transmission uses up the free journeys first and then asks for payment in a dialog, with the
 * post remembered in m_nSelectMonsterArrangeId.
 */
namespace Mrvn;

// Orders that office holders can give, and travel to the posts.
public partial class CsPopupNationWarInfo
{
    const string c_strPaid = "PopupPaidNationWarTransmission";

    int m_nSelectMonsterArrangeId;

    /// <summary>The next post that is clicked becomes the common target.</summary>
    bool m_bConvergingAttack;

    /// <summary>
    /// Clamped at zero, since this number is shown on the map and also decides between a free and a
    /// paid journey.
    /// </summary>
    static int FreeTransmissions => Math.Max(0, Rules.FreeTransmissionCount - War.DailyNationWarFreeTransmissionCount);

    void InitializeOrders()
    {
        Bind("NationButtons/ButtonNationCall", "A70_BTN_CALL", OnClickNationWarCall);
        Bind("NationButtons/ButtonNationConvergingAttack", "A70_BTN_ATTACK", OnClickNationWarConvergingAttack);
        GetLabel(c_strPaid + "/ImageBackground/Text").Text = Text("A70_TXT_02005");
        Bind(c_strPaid + "/ImageBackground/ButtonCancel", "PUBLIC_BTN_NO", OnClickPopupCancel);
        Bind(c_strPaid + "/ImageBackground/ButtonConfirm", "PUBLIC_BTN_YES", OnClickPopupConfirm);
        EscapeKey.Closes(Get<Node>(c_strPaid), OnClickPopupCancel);
    }

    protected override void EverySecond() => UpdateNationWarButton();

    void UpdateNationWarButton()
    {
        var office = MyHero.GetMyNationNoblesseInstance(MyHero.HeroId)?.NationNoblesse;
        // A hero without an office gives null, which matches neither pattern, so the whole button
        // group is hidden before the method returns.
        Get<Node>("NationButtons").Active = office is { NationWarCallEnabled: true } or { NationWarConvergingAttackEnabled: true };
        if (office == null)
            return;
        UpdateOrder(
            "NationCall",
            office.NationWarCallEnabled,
            Rules.NationCallCount - War.DailyNationWarCallCount,
            War.NationWarCallRemainingCoolTime,
            "A70_BTN_00003",
            "A70_BTN_00005"
        );
        UpdateOrder(
            "NationConvergingAttack",
            office.NationWarConvergingAttackEnabled,
            Rules.ConvergingAttackCount - War.DailyNationWarConvergingAttackCount,
            War.NationWarConvergingAttackRemainingCoolTime,
            "A70_BTN_00004",
            "A70_BTN_00006"
        );
    }

    /// <summary>
    /// Shows one order in one of three states. With 2 left and 12.7 seconds to wait, the label is
    /// red and reads 12, and the button is off. With 2 left and no wait, it is white, reads 2 and
    /// the button is on. With none left it reads 0 and the button is off, whatever the wait.
    /// </summary>
    void UpdateOrder(string strOrder, bool bAllowed, int nLeft, float flWait, string strLeftKey, string strWaitKey)
    {
        var (button, label) = (Get<Button>("NationButtons/Button" + strOrder), GetLabel("NationButtons/Text" + strOrder));
        button.Node.Active = label.Node.Active = bAllowed;
        var bWaits = nLeft > 0 && flWait > 0;
        label.Text = bWaits ? Text(strWaitKey, (int)flWait) : Text(strLeftKey, Math.Max(0, nLeft));
        label.Color = bWaits ? UI.ColorRed : UI.ColorWhite;
        UI.DisplayButtonInteractable(button, nLeft > 0 && !bWaits);
    }

    static void OnClickNationWarCall()
    {
        // Without a known continent or a war, or below the PvP level, the click does nothing. The
        // toast is for a hero who passes these checks but stands outside the war's target
        // territory.
        if (
            Data.GetContinent(MyHero.LocationId) is not { } continent
            || War.MyNationWarDeclaration is not { } war
            || MyHero.Level < Config.PvpMinHeroLevel
        )
            return;
        if (continent.IsNationWarTarget && MyHero.InitEntranceLocationParam == war.TargetNationId)
            War.SendNationWarCall();
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A70_TXT_02010"));
    }

    void OnClickNationWarConvergingAttack() => LetChoose(true);

    /// <summary>
    /// Changes the mode and the meaning of the ways to the posts together. Setting
    /// m_bConvergingAttack elsewhere would let the two differ.
    /// </summary>
    void LetChoose(bool bTarget)
    {
        m_bConvergingAttack = bTarget;
        foreach (var post in Rules.NationWarMonsterArrangeList)
            if (Node.Find("ImageBgNationWar/ImagePosition" + post.ArrangeId) is { } sign)
                foreach (var way in WaysTo(sign))
                    way.Meaning = bTarget; // a double click on the target must not send the hero there
    }

    /// <summary>A player who looks at something else first comes back to travel.</summary>
    protected override void Hidden()
    {
        base.Hidden();
        if (m_bConvergingAttack)
            LetChoose(false);
    }

    /// <summary>Another office holder has set the target first.</summary>
    void OnEventNationWarConvergingAttack(int nArrangeId) => LetChoose(false);

    void OnClickMoveToNationWarMonster(int nArrangeId)
    {
        if (m_bConvergingAttack)
        {
            if (War.SendNationWarConvergingAttack(nArrangeId))
                LetChoose(false);
            return;
        }
        War.MoveToNationWarMonster(nArrangeId);
        Hub.OnEventPopupClose();
    }

    // Travel

    void OnClickNationWarTransmission(int nArrangeId)
    {
        // The holder is checked again at the click, because the post may have changed hands since
        // the button was drawn. On a mismatch the state is requested anew, and Draw listens for
        // EventNationWarInfo.
        if (War.HolderOf(nArrangeId) == MyHero.Nation!.NationId)
            NationWarTransmission(nArrangeId);
        else
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A70_TXT_02001"));
            War.SendNationWarInfo();
        }
    }

    void NationWarTransmission(int nArrangeId)
    {
        if (FreeTransmissions > 0)
        {
            War.SendNationWarTransmission(nArrangeId);
            return;
        }
        m_nSelectMonsterArrangeId = nArrangeId;
        // With prices of 10, 20 and 30 and five paid journeys made, Price takes index Min(5, 2) =
        // 2 and shows 30.
        GetLabel(c_strPaid + "/ImageBackground/TextDia").Text = $"{Price:#,##0}";
        Get<Node>(c_strPaid).Active = true;
    }

    /// <summary>Once the price list is exhausted, its last price applies.</summary>
    static int Price =>
        Rules.NationWarPaidTransmissionList is { Count: > 0 } prices
            ? prices[Math.Min(War.DailyNationWarPaidTransmissionCount, prices.Count - 1)].RequiredDia
            : 0;

    void OnClickPopupConfirm()
    {
        // Too little dia gives an alert and also closes the dialog, while a request that could not
        // be sent leaves it open for another try.
        if (MyHero.Dia < Price)
            Hub.OnEventAlert(Text("A70_TXT_02006"));
        else if (!War.SendNationWarTransmission(m_nSelectMonsterArrangeId))
            return;
        OnClickPopupCancel();
    }

    void OnClickPopupCancel() => Get<Node>(c_strPaid).Active = false;
}
