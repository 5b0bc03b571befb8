namespace Mrvn;

/// <summary>
/// Tells a unit which states with a key its animator enters and leaves: 0 is rest, all others are attacks. The enter of rest
/// comes before the animator looks for its next state, so the unit may still order one.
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
    /// <summary>Units need only the other one: a state ends when the next begins.</summary>
    public event Delegate<AnimatorState, int>? EventStateExit;

    void OnStateEnter(int nKey) => EventStateEnter?.Invoke(_animator.State!, nKey);
    void OnStateExit(int nKey) => EventStateExit?.Invoke(_animator.State!, nKey);

    public void End()
    {
        _animator.Entered.Remove(OnStateEnter);
        _animator.Left.Remove(OnStateExit);
    }
}
