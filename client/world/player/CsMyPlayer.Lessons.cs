namespace Mrvn;

// A tutorial stops the hero. Afterwards, the hero resumes the previous activity.
public partial class CsMyPlayer
{
    CsQuestKind? m_csHeldQuest;
    int m_nHeldParam;
    Action? m_takeUpWalk;

    /// <summary>The fight that goes on after the lesson, unless the player turns to something else in the meantime.</summary>
    CsFight? m_heldFight;

    public void PauseAutoPlayForTutorial()
    {
        if (!IsAutoPlaying)
            return;
        (m_csHeldQuest, m_takeUpWalk) = (null, null); // the player may have sent him elsewhere during the lesson
        if (CsQuestKinds.Instance.All.Find(kind => kind.Auto) is { } played)
            (m_csHeldQuest, m_nHeldParam) = (played, played.Running.FirstOrDefault(quest => played.IsPlayed(quest.Param))?.Param ?? 0);
        if (m_itrAutoPlay is CsPlayThemeMoveMove walk)
            m_takeUpWalk = walk.Interrupt();
        else
            SetAutoPlay(null);
    }

    void OnStartTutorial()
    {
        var fight = World.Fight is { IsForQuest: false, Mode: not EnBattleMode.None } ? World.Fight : m_heldFight;
        ResetBattleMode();
        m_heldFight = fight;
        PauseAutoPlayForTutorial();
    }

    void OnTutorialEnd()
    {
        var (quest, nParam, heldFight, takeUpWalk) = (m_csHeldQuest, m_nHeldParam, m_heldFight, m_takeUpWalk);
        (m_csHeldQuest, m_heldFight, m_takeUpWalk) = (null, null, null);
        if (Dead)
            return;
        if (heldFight != null)
            Begin(heldFight);
        if (IsAutoPlaying)
            return; // he is already on his way elsewhere
        if (quest != null && !quest.IsPlayed(nParam))
            quest.Start(nParam);
        else if (IsStateIdle)
            takeUpWalk?.Invoke();
    }
}
