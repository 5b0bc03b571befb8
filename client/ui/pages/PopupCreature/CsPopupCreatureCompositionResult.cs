/*
 * Displays the creature that DisplayResult receives, using the shared drawing code of
 * CreatureView. DisplayResult stores the creature and redraws; Draw depends on it, so whoever
 * opens the popup must pass the creature right away.
 */
namespace Mrvn;

/// <summary>The creature after a merge, with all its skills. A click anywhere closes the popup.</summary>
public class CsPopupCreatureCompositionResult : Popup
{
    Template m_goImageStar;
    CsHeroCreature m_csHeroCreature;

    public void DisplayResult(CsHeroCreature csHeroCreature)
    {
        m_csHeroCreature = csHeroCreature;
        Redraw();
    }

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextName").Text = Text("A146_TXT_00048");
        GetLabel("ImageBackground/TextDescription").Text = Text("A146_TXT_00049");
        // The button sits on the root node of the popup, so its whole area reacts.
        Bind(Node.Get<Button>(), Close);
    }

    protected override void Draw()
    {
        GetLabel("ImageBackground/TextValueLevelName").Text = CreatureView.TitleOf(m_csHeroCreature);
        CreatureView.DrawStars(Get<Node>("ImageBackground/LayoutLevel"), m_goImageStar, m_csHeroCreature);
        CreatureView.ShowModel(Get<Node>("3DCreature"), m_csHeroCreature.Creature);
        // Turns off the buttons of the slots, so that they don't take clicks meant to close the
        // popup.
        CreatureView.DrawSkills(Get<Node>("ImageBackground/ImageFrameSkill"), m_csHeroCreature, (slot, _) =>
            slot.Get<Button>().Enabled = false
        );
    }
}
