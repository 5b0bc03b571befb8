namespace Mrvn;

// A tutorial stops the hero. Afterwards, the hero resumes the previous activity.
public partial class CsMyPlayer
{
    CsQuestKind? m_csHeldQuest;
    int m_nHeldParam;
    EnBattleMode m_enHeldBattleMode = EnBattleMode.None;

    public void PauseAutoPlayForTutorial()
    {
        if (!IsAutoPlaying)
            return;
        if (CsQuestKinds.Instance.All.Find(kind => kind.Auto) is { } played)
            (m_csHeldQuest, m_nHeldParam) = (played, played.Running.FirstOrDefault(quest => played.IsPlayed(quest.Param))?.Param ?? 0);
        SetAutoPlay(null);
    }

    void OnStartTutorial()
    {
        if (!m_bAutoBattleByAutoQuest && World.AutoBattleMode != EnBattleMode.None)
            m_enHeldBattleMode = World.AutoBattleMode;
        ResetBattleMode();
        PauseAutoPlayForTutorial();
    }

    void OnTutorialEnd()
    {
        var (quest, nParam, enBattleMode) = (m_csHeldQuest, m_nHeldParam, m_enHeldBattleMode);
        (m_csHeldQuest, m_enHeldBattleMode) = (null, EnBattleMode.None);
        if (Dead)
            return;
        if (enBattleMode != EnBattleMode.None)
            ChangeBattle(enBattleMode);
        if (quest != null && !quest.IsPlayed(nParam))
            quest.Start(nParam);
    }
}
