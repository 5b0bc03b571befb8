/*
 * Lists the hero's creatures and keeps one of them selected. Choose stores the selection in
 * UI.CreatureId and raises the toggle event, on which Draw marks the new row; the selection is
 * read back through UI.ChosenCreature. ChooseFirst replaces the selection when a page beside the
 * list appears or a creature is released.
 */
namespace Mrvn;

/// <summary>The hero's creatures. The pages beside the list work with the selected one.</summary>
public class CsPopupCreatureList : CsPopupSub
{
    Template m_goCreatureItem;

    static CsCreatureManager Manager => CsCreatureManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("FrameNoCreature/TextNoCreature").Text = Text("A146_TXT_NOBODY");
        Bind("FrameNoCreature/ButtonBook", "A146_BTN_00001", () =>
            Popup.Open<CsPopupCreatureBook>("GUI/PopupCreature/PopupCreatureBook", this)
        );
    }

    /// <summary>Whenever a page is shown beside the list, and after a release, the first creature is selected.</summary>
    [Hears("EventCreatureSubMenuChanged", "EventCreatureRelease")]
    void ChooseFirst()
    {
        // With the id cleared, UI.ChosenCreature yields the first creature, or null when the hero
        // has none; in that case no selection event is raised.
        UI.CreatureId = default;
        if (UI.ChosenCreature is { } first)
            Choose(first);
        Get<ScrollView>("Scroll View").ToStart();
    }

    [Hears(
        "EventSelectCreatureToggle",
        "EventCreatureParticipate",
        "EventCreatureParticipationCancel",
        "EventCreatureCheer",
        "EventCreatureCheerCancel",
        "EventCreatureRear",
        "EventCreatureRelease", "EventCreatureEggUse", "EventCreatureCompose")]
    protected override void Draw()
    {
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goCreatureItem,
            Manager.HeroCreatureList,
            UpdateCreatureInfo,
            UI.ChosenCreature,
            Choose
        );
        Get<Node>("FrameNoCreature").Active = Manager.HeroCreatureList.Count == 0;
    }

    static void UpdateCreatureInfo(Node row, CsHeroCreature creature)
    {
        UI.DisplayCreature(row.Get("ItemSlot"), creature.Creature);
        GetLabel(row, "TextLevel").Text = Text("A146_TXT_01001", creature.Level);
        GetLabel(row, "TextName").Text = CreatureView.NameOf(creature.Creature);
        // Taking part is tested before cheering, so it decides the text if both apply. A creature
        // doing neither gets an empty label.
        GetLabel(row, "TextState").Text =
            creature.InstanceId == Manager.ParticipatedCreatureId ? Text("A146_TXT_01003")
            : creature.Cheered ? Text("A146_TXT_01004")
            : "";
    }

    /// <summary>
    /// The id is stored before the event goes out, so listeners that read UI.ChosenCreature already
    /// get the new creature.
    /// </summary>
    static void Choose(CsHeroCreature creature) => Hub.OnEventSelectCreatureToggle(UI.CreatureId = creature.InstanceId);
}
