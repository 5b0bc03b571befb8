/*
 * Guards and accompanies each change of the hero's state. GoOver first lets a running skill refuse
 * the change, then cleans up after the old state, prepares the new one and leaves the change
 * itself to the base class. Auto play hears of Idle last. Activities that can be cancelled keep a
 * flag while they run, and leaving their state reports a cancellation only if that flag is still
 * set.
 */
namespace Mrvn;

// Changing from one state to another.
public partial class CsMyPlayer
{
    /// <summary>Raised when the hero stops being idle. Themes are told of the opposite, when the hero becomes idle.</summary>
    public event Delegate? EventStateEndOfIdle;

    protected override bool GoOver(EnState enNewState)
    {
        // Attack is exempt, or a running skill would block its own strikes and chain steps.
        if (enNewState != EnState.Attack && IsRefusedBySkill(enNewState))
            return false;
        EndEntrance();
        // Asking for the current state again must not clean up after it; otherwise a second
        // request for Fishing would cancel the fishing.
        if (enNewState == m_enState)
            return base.GoOver(enNewState);
        Leave(m_enState, enNewState);
        BeforeEntering(enNewState);
        if (enNewState is EnState.MoveByTouch or EnState.MoveForSkill or EnState.MoveToPos)
        {
            m_nSamePosMoveCount = 0;
            ShowPace(1);
        }
        var bResult = base.GoOver(enNewState);
        // Comes after the change, so that the theme finds the hero already idle when it chooses
        // what to do next.
        if (enNewState == EnState.Idle && IsAutoPlaying)
            m_itrAutoPlay.StateChangedToIdle();
        return bResult;
    }

    protected override void OnHeldChanged() => StandWhileHeld();

    /// <summary>A skill is always played to its end. What the player wanted in the meantime may follow it.</summary>
    bool IsRefusedBySkill(EnState enNewState)
    {
        // Outside the animation, the change is refused only while IsStatusPlay holds, and the
        // queue stays as it is.
        if (!m_csSkillStatus.IsStatusAnim)
            return m_csSkillStatus.IsStatusPlay;
        // The request is refused but still cancels what was waiting. If skill B is queued during
        // skill A and the hero is then told to walk, A plays on and B is dropped.
        m_followTap = null;
        BreakChain();
        m_csSkillStatus.ResetNextSkill();
        return true;
    }

    void EndEntrance()
    {
        if (World.InGameCamera == null || !World.InGameCamera.FirstEnter)
            return;
        World.InGameCamera.FirstEnter = false;
        ViewHUD(true);
    }

    void Leave(EnState enOld, EnState enNew)
    {
        switch (enOld)
        {
            case EnState.Idle: OnStateEndOfIdle(); break;
            case EnState.MoveByJoystic or EnState.MoveByTouch or EnState.MoveToPos: ResetPathOfNavMeshAgent(); break;
            case EnState.MoveForSkill:
                ResetPathOfNavMeshAgent();
                // Arriving and striking keeps the skill he was walking for; any other state
                // abandons it.
                if (enNew != EnState.Attack)
                    StopSkill();
                break;
            case EnState.Interaction: OnStateEndOfInteraction(); break;
            case EnState.ReturnScroll: OnStateEndOfReturnScroll(); break;
            case EnState.Fishing: OnStateEndOfFishing(); break;
            case EnState.ItemSteal: OnStateEndOfItemSteal(); break;
        }
    }

    void BeforeEntering(EnState enNew)
    {
        if (IsWork(enNew))
            ToUI.OnEventJoystickReset(); // a hero whom the player is still steering stops for it
        switch (enNew)
        {
            case EnState.Idle: ResetAccelerate(); break;
            // Walking by hand and working end battle mode. Idle doesn't, so a pause between two
            // blows keeps it.
            case EnState.MoveByJoystic or EnState.MoveByTouch or EnState.Interaction or EnState.ReturnScroll:
                ResetAccelerate();
                ResetBattleMode();
                break;
            // Only asks the server. m_bDistortion stays set until NetEventDistortionFinish.
            case EnState.Attack when m_bDistortion: SendDistortionCancel(); break;
            case EnState.Dead when !m_bView:
                m_bView = true;
                ViewMyHero();
                break;
        }
    }

    void OnStateEndOfIdle() => EventStateEndOfIdle?.Invoke();

    static void OnStateEndOfInteraction() => Ingame?.StateEndOfInteraction();

    static void OnStateEndOfReturnScroll()
    {
        // The flag is already cleared if the scroll isn't in use any more, and then there is
        // nothing to cancel.
        if (!World.ReturnScroll)
            return;
        Log.Info("OnStateEndOfReturnScroll         CsGameEventToUI.Instance.OnEventReturnScrollUseCancel()");
        World.ReturnScroll = false;
        ToUI.OnEventReturnScrollUseCancel();
    }

    void OnStateEndOfFishing()
    {
        // The staff goes in any case, even when the fishing itself is already over.
        if (m_csEquipment != null)
            m_csEquipment.RemoveFishStaff();
        if (!CsFishingQuestManager.Instance.Fishing)
            return;
        Log.Info("OnStateEndOfFishing            CsFishingQuestManager.Instance.FishingCancel()");
        CsFishingQuestManager.Instance.FishingCancel();
    }

    void OnStateEndOfItemSteal()
    {
        // Set once the server has agreed to the theft and cleared by
        // NetGroggyMonsterItemStealFinished before it leaves the state, so a completed theft isn't
        // reported as cancelled. If the hero leaves before the answer,
        // NetGroggyMonsterItemStealStart reports it instead.
        if (!m_bGroggyMonsterItemSteal)
            return;
        Log.Info("OnStateEndOfItemSteal    CsGameEventToUI.Instance.OnEventGroggyMonsterItemStealCancel()");
        m_bGroggyMonsterItemSteal = false;
        ToUI.OnEventGroggyMonsterItemStealCancel();
    }
}
