/*
 * Runs the popup and the spoken comments of a scenery quest. Starting a quest opens a popup with
 * its name and a countdown, and cancelling or completing it closes the popup and says a closing
 * line. The popup is looked up by its name under Canvas/Popup, so closing also works when none is
 * open.
 */
using ClientCommon;

namespace Mrvn;

// Scenery quests of the illustrated book: how much longer the hero has to stay, and a comment on the view.
public partial class CsPanelDungeonQuest
{
    const string c_strView = "PopupSceneryQuest";

    Node? m_trView;

    protected override object[] Sources => [.. base.Sources, CsIllustratedBookManager.Instance];

    static void ClosePopupSceneryQuest() => Scenes.GetNode("Canvas/Popup").Find(c_strView)?.DestroyNow();

    void Say(string strText) => OpenNpcDungeonGuide(Text("A84_TXT_00011"), strText, "frm_guide_npc01");

    void OnEventSceneryQuestStart(int nQuestId)
    {
        // Closing comes first, so a second start replaces the popup instead of adding another.
        // With an unknown quest id, the old popup is still gone and nothing new opens.
        ClosePopupSceneryQuest();
        if (Data.GetSceneryQuest(nQuestId) is not { } view)
            return;
        m_trView = Popup.Open("GUI/MainUI/" + c_strView, layer: Scenes.GetNode("Canvas/Popup"))!;
        GetLabel(m_trView, "TextBookName").Text = view.Name;
        CsCountDown.Start(
            GetLabel(m_trView, "TextTime"),
            CsIllustratedBookManager.Instance.SceneryQuestRemainingTime,
            nSeconds => Times.Clock(nSeconds),
            ClosePopupSceneryQuest
        );
        Say(view.Description);
    }

    /// <summary>The box would cover the edge of the open chat.</summary>
    protected override void AfterUpdate()
    {
        if (m_trView != null)
            m_trView.Active = !CsPanelChat.IsWindowOpen;
    }

    void OnEventSceneryQuestCanceled()
    {
        ClosePopupSceneryQuest();
        Say(Text("A84_TXT_00014"));
    }

    void OnEventSceneryQuestCompleted(PDItemBooty? booty, int nQuestId)
    {
        ClosePopupSceneryQuest();
        UI.PlayUISound(EnUISoundType.QuestComplete);
        Say(Text("A84_TXT_00013"));
    }
}
