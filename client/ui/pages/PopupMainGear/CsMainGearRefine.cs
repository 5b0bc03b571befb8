/*
 * Draws the costs and the current offer for the chosen gear, and sends the commands to roll and to
 * accept. The costs, the protection state and the sending of a roll live in a Refinement, which
 * CsPopupMultiRefine uses as well. Draw shows the first entry of HeroMainGearRefinementList as the
 * offer, and OnClickRefinementApply accepts that same entry.
 */
namespace Mrvn;

/// <summary>Rerolls the bonuses of the selected gear. The new ones only apply if the player accepts them.</summary>
public class CsMainGearRefine : CsPopupSub
{
    const string c_strMultiRefine = "GUI/PopupMainGear/PopupMultiRefine";

    Refinement m_refinement;

    protected override void InitializeUI()
    {
        // The number is the count of tries per roll; CsPopupMultiRefine passes 3 here.
        m_refinement = new(Node, 1, Redraw);
        GetLabel("Scroll View/Viewport/Content/Text").Text = Text("A07_TXT_00001");
        Bind("ButtonInherit", "A07_BTN_00003", OnClickMainGearRefine);
        Bind("ButtonInheritMulti", "A07_BTN_00001", OnClickOpenMultiMainGearRefine);
        Bind("ButtonInheritSave", "A07_BTN_00002", OnClickRefinementApply);
    }

    [Hears("EventMainGearSelected", "EventBagChanged", "EventMainGearRefine", "EventMainGearRefinementApply", "EventDateChanged")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenMainGear != null))
            return;
        var gear = UI.ChosenMainGear!;
        UI.DisplayItemSlot(Get<Node>("ItemGrid/ItemSlotMain"), gear);
        GetLabel("ItemGrid/ItemSlotMain/TextName").Text = gear.MainGear.Name;
        // This is what hands the piece to the Refinement: Send is later called without naming one.
        m_refinement.Draw(gear);
        m_refinement.Salt.Draw(Get<Node>("ItemGrid/ItemSlotMaterial"));
        m_refinement.Protection.Draw(Get<Node>("ItemGrid/ItemSlotProtect"), m_refinement.IsProtected);
        if (!m_refinement.IsProtected)
            GetLabel("ItemGrid/ItemSlotProtect/Item/TextCount").Color = UI.ColorGray; // nothing is missing
        UI.DisplayButtonInteractable(Get<Button>("ButtonInherit"), m_refinement.IsReady);

        // ChangeAttr and the scroll view with the help text take each other's place, depending on
        // whether there is an offer.
        var offer = gear.HeroMainGearRefinementList.FirstOrDefault();
        Get<Node>("ChangeAttr").Active = offer != null;
        Get<Node>("Scroll View").Active = offer == null;
        UI.DisplayButtonInteractable(Get<Button>("ButtonInheritSave"), offer != null);
        if (offer != null)
            GearBonus.Draw(Get<Node>("ChangeAttr"), gear, offer);
    }

    void OnClickMainGearRefine() => m_refinement.Send();

    void OnClickOpenMultiMainGearRefine() => Popup.Open<CsPopupMultiRefine>(c_strMultiRefine, this)!.Show(UI.ChosenMainGear!);

    static void OnClickRefinementApply()
    {
        // Matches only if a piece is chosen and it has at least one offer; otherwise nothing is
        // sent.
        if (UI.ChosenMainGear is { HeroMainGearRefinementList: [var offer, ..] } gear)
            CsCommandEventManager.Instance.SendMainGearRefinementApply(gear.Id, offer.Turn);
    }
}
