namespace Mrvn;

// Marks above NPCs who have a quest to give or are waiting for one to be completed. Marks of the main quest are golden.
public partial class CsPanelHUD
{
    /// <summary>Some marks depend on items the hero carries. The bag may change many times a frame, so they are updated once.</summary>
    bool m_bBagChanged;

    void OnEventBagChanged() => m_bBagChanged = true;

    static void QuestMarkQuestCheck(Node trPlate)
    {
        var (kind, enRole) = CsQuestKinds.Instance.MarkOf(int.Parse(trPlate.Name));
        var bMain = kind?.Type == EnQuestType.MainQuest;
        ShowMark("RFX_npcExclamationMark1", EnQuestRole.Gives, bMain);
        ShowMark("RFX_npcQuestionMark1", EnQuestRole.TakesBack, bMain);
        ShowMark("RFX_npcExclamationMark2", EnQuestRole.Gives, !bMain);
        ShowMark("RFX_npcQuestionMark2", EnQuestRole.TakesBack, !bMain);

        void ShowMark(string strMark, EnQuestRole enMarked, bool bOfKind) =>
            trPlate.Get("QuestMark/" + strMark).Active = bOfKind && enRole == enMarked;
    }

    [Hears("EventQuestChanged")]
    void QuestMarkQuestAllCheck()
    {
        m_bBagChanged = false;
        foreach (var plate in m_trNpc.Children)
            QuestMarkQuestCheck(plate);
    }
}
