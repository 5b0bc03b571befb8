namespace Mrvn;

// Notifications from a unit's animator.
public partial class CsMoveUnit
{
    CsAnimStateBehaviour? m_csAnimStateBehaviour;

    protected void HearAnimator()
    {
        if (m_animator == null)
            return;
        m_csAnimStateBehaviour = new(m_animator);
        m_csAnimStateBehaviour.EventStateEnter += (state, nKey) =>
        {
            if (nKey == 0)
                OnEventAnimStartIdle(state, nKey);
            else
                OnEventAnimStartAttack(state, nKey);
        };
    }

    /// <summary>The model has become idle. An action requested here follows immediately.</summary>
    protected virtual void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) { }

    /// <summary>The model has started a skill animation.</summary>
    protected virtual void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) { }
}
