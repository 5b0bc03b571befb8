/*
 * Lists the sub quests on offer under a single category row and marks the chosen one; a click
 * stores the quest's id in UI.NewQuestId before telling the hub, and Draw runs again on
 * EventSelectQuest.
 */
namespace Mrvn;

/// <summary>Sub quests that the hero could accept now.</summary>
public class CsSubQuestList : CsPopupSub
{
    Template m_goCartegory;
    Template m_goToggleQuest;

    protected override object[] Sources => [Hub, CsQuestKinds.Instance];

    /// <summary>Always opens with the first one selected.</summary>
    protected override void Shown()
    {
        UI.NewQuestId = 0;
        base.Shown();
    }

    /// <summary>
    /// The whole offer is wrapped as one element, so a category row is made even when nothing is
    /// offered; DrawCategory then hides it.
    /// </summary>
    [Hears("EventQuestChanged", "EventSelectQuest")]
    protected override void Draw() =>
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goCartegory, [CsQuestKindSub.Offered.ToList()], DrawCategory);

    void DrawCategory(Node row, List<CsQuestEntry> quests)
    {
        row.Active = quests.Count > 0;
        GetLabel(row, "ImageBack/TextCartegoryName").Text = Text("A38_BTN_00012");
        row.Get("ImageBack/ToggleAllSelect").Active = row.Get("ImageBack/ToggleCartegoryOpen").Active = false;
        // Without a chosen quest the comparison matches nothing, so no row is marked.
        Rows.Fill(
            row.Get("QuestList"),
            m_goToggleQuest,
            quests,
            DrawQuest,
            quests.Find(quest => quest.Param == UI.ChosenNewQuest?.Param),
            Choose
        );
    }

    static void DrawQuest(Node row, CsQuestEntry quest)
    {
        GetLabel(row, "TextQuestName").Text = quest.Title;
        row.Get("ImageComplete").Active = row.Get("ToggleSwitch").Active = false;
    }

    static void Choose(CsQuestEntry quest)
    {
        UI.NewQuestId = quest.Param;
        Hub.OnEventSelectQuest(EnQuestType.SubQuest, quest.Param, true);
    }
}
