namespace Mrvn;

// Over people's heads: who has a quest to give, and who waits for news of one. The story's marks are golden.
public partial class CsPanelHUD
{
    /// <summary>Some call only who holds what they ask for. The bag changes many times a frame.</summary>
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

        void ShowMark(string strMark, EnQuestRole enMarked, bool bOfKind) => trPlate.Get("QuestMark/" + strMark).Active = bOfKind && enRole == enMarked;
    }

    [Hears("EventQuestChanged")]
    void QuestMarkQuestAllCheck()
    {
        m_bBagChanged = false;
        foreach (var plate in m_trNpc.Children)
            QuestMarkQuestCheck(plate);
    }
}
