/*
 * Shows the first creature of a list and removes it when the player confirms, until the list is
 * empty and the popup closes. DisplayCreatures supplies the list and triggers the drawing.
 */
namespace Mrvn;

/// <summary>Shows new creatures one after another.</summary>
public class CsPopupGetCreature : Popup
{
    List<CsHeroCreature> m_listCsHeroCreature = [];

    public void DisplayCreatures(List<CsHeroCreature> listCsHeroCreature)
    {
        // The list is kept, not copied, so confirming also removes entries from the caller's list.
        m_listCsHeroCreature = listCsHeroCreature;
        Redraw();
    }

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A146_TXT_00016");
        Bind("ImageBackground/ButtonOK", "PUBLIC_BTN_YES", OnClickButtonOK);
    }

    protected override void Draw()
    {
        // The list is empty until DisplayCreatures is called, and a draw before that leaves the
        // popup as it is.
        if (m_listCsHeroCreature is not [var creature, ..])
            return;
        GetLabel("ImageBackground/TextName").Text = CreatureView.NameOf(creature.Creature);
        GetLabel("ImageBackground/TextGrade").Text = Text("A146_TXT_00030", creature.GetCreatureGrade().ToString("#,##0"));
        CreatureView.ShowModel(Get<Node>("3DCreature"), creature.Creature);
    }

    void OnClickButtonOK()
    {
        m_listCsHeroCreature.RemoveAt(0);
        if (m_listCsHeroCreature.Count == 0)
            Close();
        else
            Redraw();
    }
}
