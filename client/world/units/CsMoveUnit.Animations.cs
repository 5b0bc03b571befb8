namespace Mrvn;

// What a unit's animator tells it.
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

    /// <summary>The model rests. What is ordered here is what it does next.</summary>
    protected virtual void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) { }

    /// <summary>The model has begun a skill.</summary>
    protected virtual void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) { }
}
