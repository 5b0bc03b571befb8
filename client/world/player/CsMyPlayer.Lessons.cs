namespace Mrvn;

// A tutorial stops the hero. Afterwards, the hero resumes the previous activity.
public partial class CsMyPlayer
{
    CsQuestKind? m_csHeldQuest;
    int m_nHeldParam;
    Action? m_takeUpWalk;
    EnBattleMode m_enHeldBattleMode = EnBattleMode.None;

    public void PauseAutoPlayForTutorial()
    {
        if (!IsAutoPlaying)
            return;
        if (CsQuestKinds.Instance.All.Find(kind => kind.Auto) is { } played)
            (m_csHeldQuest, m_nHeldParam) = (played, played.Running.FirstOrDefault(quest => played.IsPlayed(quest.Param))?.Param ?? 0);
        if (m_itrAutoPlay is CsPlayThemeMoveMove walk)
            m_takeUpWalk = walk.Interrupt();
        else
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
        var (quest, nParam, enBattleMode, takeUpWalk) = (m_csHeldQuest, m_nHeldParam, m_enHeldBattleMode, m_takeUpWalk);
        (m_csHeldQuest, m_enHeldBattleMode, m_takeUpWalk) = (null, EnBattleMode.None, null);
        if (Dead)
            return;
        if (enBattleMode != EnBattleMode.None)
            ChangeBattle(enBattleMode);
        if (quest != null && !quest.IsPlayed(nParam))
            quest.Start(nParam);
        else if (IsStateIdle && !IsAutoPlaying) // the player may have sent him elsewhere during the lesson
            takeUpWalk?.Invoke();
    }
}
