namespace Mrvn;

/// <summary>
/// Tells a unit when its animator enters or leaves a state that has a key: 0 is idle, all others are attacks. Entering idle is reported
/// before the animator looks for its next state, so the unit can still request one.
/// </summary>
public sealed class CsAnimStateBehaviour
{
    readonly Animator _animator;

    public CsAnimStateBehaviour(Animator animator)
    {
        _animator = animator;
        animator.Entered.Add(OnStateEnter);
        animator.Left.Add(OnStateExit);
    }

    public event Delegate<AnimatorState, int>? EventStateEnter;
    /// <summary>Unused by units, which only need EventStateEnter: one state ends when the next begins.</summary>
    public event Delegate<AnimatorState, int>? EventStateExit;

    void OnStateEnter(int nKey) => EventStateEnter?.Invoke(_animator.State!, nKey);
    void OnStateExit(int nKey) => EventStateExit?.Invoke(_animator.State!, nKey);

    public void End()
    {
        _animator.Entered.Remove(OnStateEnter);
        _animator.Left.Remove(OnStateExit);
    }
}
