/*
 * Draws the costs of a triple roll and its offers for the piece given to Show, and sends the
 * commands to roll and to save. Draw reads m_gear, so Show has to be called before the first Draw.
 * m_nTurn holds the Turn of the selected offer: a click on a row sets it, Draw derives the ticks
 * and the save button from it, and a new roll or an applied offer resets it to 0.
 */
namespace Mrvn;

/// <summary>Rolls three sets of bonuses at once. The player selects the one to keep.</summary>
public class CsPopupMultiRefine : Popup
{
    const string c_strBack = "ImageBackground/";
    const int c_nTries = 3;

    Refinement m_refinement;
    CsHeroMainGear m_gear;
    int m_nTurn; // 0 if none is selected

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        m_refinement = new(Get<Node>("ImageBackground"), c_nTries, Redraw);
        GetLabel(c_strBack + "TextPopupName").Text = Text("A07_NAME_00001");
        Bind(c_strBack + "ButtonMultiInherit", "A07_BTN_00004", OnClickMultiMainGearRefine);
        Bind(c_strBack + "ButtonSave", "A07_BTN_00005", OnClickRefinementApply);
    }

    public void Show(CsHeroMainGear gear) => m_gear = gear;

    [Hears("EventBagChanged", "EventDateChanged")]
    protected override void Draw()
    {
        // The hero may have lost the piece while the popup was open; there is nothing left to work
        // on then.
        if (MyHero.GetHeroMainGear(m_gear.Id) == null)
        {
            Close();
            return;
        }
        m_refinement.Draw(m_gear);
        DrawNeed("TextInheritStone", m_refinement.Salt, true);
        DrawNeed("TextLockScroll", m_refinement.Protection, m_refinement.IsProtected);
        var listOffer = m_gear.HeroMainGearRefinementList;
        // Offers are shown only if there are exactly as many as this popup rolls. If the list
        // holds a single offer, each row gets null and shows its empty text.
        foreach (var (i, row) in Get<Node>(c_strBack + "ChangeInheritList").Children.Index())
            DrawOffer(row, listOffer.Count == c_nTries ? listOffer[i] : null);
        UI.DisplayButtonInteractable(Get<Button>(c_strBack + "ButtonMultiInherit"), m_refinement.IsReady);
        // While m_nTurn is 0 the button isn't interactable, as there is no offer to save.
        UI.DisplayButtonInteractable(Get<Button>(c_strBack + "ButtonSave"), m_nTurn != 0);
    }

    void DrawNeed(string strLabel, Cost cost, bool bWanted)
    {
        var need = GetLabel($"{c_strBack}ImageFrameMaterial/{strLabel}");
        (need.Text, need.Color) = (Text("INPUT_RECIPE_ITEM", cost.Item?.Name), bWanted ? UI.ColorWhite : UI.ColorGray);
        UI.SetImage(need.Node.Get("Image"), cost.Icon);
        // Whether the item is wanted is checked before whether it is covered: 2 of 3 is red if
        // wanted, but grey if not.
        var count = GetLabel(need.Node, "TextCount");
        (count.Text, count.Color) = (
            Text("INPUT_SLASH", cost.Have, cost.Need),
            !bWanted ? UI.ColorGray
            : cost.IsCovered ? UI.ColorWhite
            : UI.ColorRed
        );
    }

    void DrawOffer(Node row, CsHeroMainGearRefinement? offer)
    {
        row.Get("ChangeAttr").Active = offer != null;
        row.Get("TextNoAttr").Active = offer == null;
        GetLabel(row, "TextNoAttr").Text = Text("A07_TXT_00003");
        var toggle = row.Get<Toggle>();
        toggle.Interactable = offer != null;
        toggle.SetSilently(offer != null && offer.Turn == m_nTurn);
        if (offer == null)
            return;
        GearBonus.Draw(row.Get("ChangeAttr"), m_gear, offer);
        // Set on each draw, because the handler captures the turn of the offer now shown in this
        // row.
        toggle.Changed.Set(bOn => OnValueChangedMultiRefine(bOn, offer.Turn));
    }

    void OnValueChangedMultiRefine(bool bOn, int nTurn)
    {
        // A row that is switched off leaves m_nTurn alone; only the row switched on decides the
        // selection.
        if (!bOn)
            return;
        m_nTurn = nTurn;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        Redraw();
    }

    void OnClickMultiMainGearRefine() => m_refinement.Send();
    /// <summary>
    /// Identifies the offer by its Turn, not by its row.
    /// </summary>
    void OnClickRefinementApply() => Commands.SendMainGearRefinementApply(m_gear.Id, m_nTurn);

    // The selection referred to the previous sets.
    void OnEventMainGearRefine() => m_nTurn = 0;
    void OnEventMainGearRefinementApply() => m_nTurn = 0;
}
