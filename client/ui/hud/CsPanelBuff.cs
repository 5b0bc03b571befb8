/*
 * Shows the time left on the experience scroll and, in a detail box, the bonus for trailing the
 * server's highest level. InitializeUI sets the fixed texts once; Draw refreshes the changing ones
 * every second and as soon as a scroll is used. Both parts are computed afresh from the hero's
 * data.
 */
namespace Mrvn;

/// <summary>Temporary experience bonuses: the scroll, and the bonus for heroes whose level is behind the server's top hero.</summary>
public class CsPanelBuff : Page
{
    const string c_strRise = "sign-rise";

    Node m_trImageScrollBuff;
    Node m_trImageBack;
    Button m_buttonClose;

    protected override void InitializeUI()
    {
        m_buttonClose = Get<Button>("ButtonClose");
        m_trImageBack = m_buttonClose.Get<Node>("ImageBack");
        m_trImageScrollBuff = Get<Node>("ImageScrollBuff");
        ButtonTip.Bind(Get<Button>("ButtonBuff"), m_buttonClose);
        GetLabel(m_trImageBack, "ImageBuff/TextName").Text = Text("A73_TXT_00001");
        GetLabel(m_trImageBack, "TextCondition").Text = Text("A73_TXT_00002");
        GetLabel(m_trImageBack, "TextCondition1").Text = Text("A73_TXT_00003", Config.WorldLevelExpBuffMinHeroLevel);
        GetLabel(m_trImageBack, "TextCondition2").Text = Text("A73_TXT_00004");
        GetLabel(m_trImageBack, "TextDescription").Text = Text("A73_TXT_00007");
    }

    /// <summary>
    /// The box with the details is a child of the close button, so hiding the button hides it too.
    /// </summary>
    [Hears("EventCloseAllPopup", "EventPopupOpen")]
    void CloseDetail() => m_buttonClose.Node.Active = false;

    protected override void EverySecond() => Redraw();

    [Hears("EventExpScrollUse")]
    protected override void Draw()
    {
        DrawScroll();
        DrawWorldBonus();
    }

    void DrawScroll()
    {
        // ExpScrollRemainingTime is compared with the running clock, so it acts as an end time:
        // 1000 at clock 940 leaves 60 seconds, shown by Times.Clock as minutes and seconds.
        var flLeft = MyHero.ExpScrollRemainingTime - Time.Real;
        m_trImageScrollBuff.Active = flLeft > 0 && Data.GetItem(MyHero.ExpScrollItemId) != null;
        if (!m_trImageScrollBuff.Active)
            return;
        UI.SetImage(m_trImageScrollBuff, $"GUI/MainUI/ico_exp_buff_{Data.GetItem(MyHero.ExpScrollItemId)!.Level}");
        GetLabel(m_trImageScrollBuff, "Text").Text = Times.Clock(flLeft);
    }

    void DrawWorldBonus()
    {
        var nBest = MyHero.ServerMaxLevel;
        // The factor is looked up by the gap in levels, so level 70 with a best of 80 asks for 10.
        // It stays null while the best level is 0 or the hero is below the minimum level. A factor
        // of 0.125 is shown as 12.5.
        var factor =
            nBest > 0 && MyHero.Level >= Config.WorldLevelExpBuffMinHeroLevel ? Data.GetWorldLevelExpFactor(nBest - MyHero.Level) : null;
        GetLabel(m_trImageBack, "ImageBuff/TextServerMaxLevel").Text = nBest == 0 ? Text("A73_TXT_00005") : Text("A73_TXT_01001", nBest);
        var bonus = GetLabel(m_trImageBack, "ImageBuff/TextBuff");
        (bonus.Text, bonus.Icon) =
            factor == null ? (Text("A73_TXT_00006"), null) : (Text("A73_TXT_01002", (factor.ExpFactor * 100).ToString("0.#")), c_strRise);
    }
}
