using ClientCommon;

namespace Mrvn;

// Scenery quests of the illustrated book: how much longer the hero has to stay, and a comment on the view.
public partial class CsPanelDungeonQuest
{
    const string c_strView = "PopupSceneryQuest";

    protected override object[] Sources => [.. base.Sources, CsIllustratedBookManager.Instance];

    static void ClosePopupSceneryQuest() => Scenes.GetNode("Canvas/Popup").Find(c_strView)?.DestroyNow();

    void Say(string strText) => OpenNpcDungeonGuide(Text("A84_TXT_00011"), strText, "frm_guide_npc01");

    void OnEventSceneryQuestStart(int nQuestId)
    {
        ClosePopupSceneryQuest();
        if (Data.GetSceneryQuest(nQuestId) is not { } view)
            return;
        var popup = Popup.Open("GUI/MainUI/" + c_strView, layer: Scenes.GetNode("Canvas/Popup"))!;
        GetLabel(popup, "TextBookName").Text = view.Name;
        CsCountDown.Start(
            GetLabel(popup, "TextTime"),
            CsIllustratedBookManager.Instance.SceneryQuestRemainingTime,
            nSeconds => Times.Clock(nSeconds),
            ClosePopupSceneryQuest
        );
        Say(view.Description);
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
