namespace Mrvn;

/// <summary>What a hero in automatic play is doing.</summary>
public enum EnAutoMode { None, Move, Quest }

/// <summary>
/// Something a hero can do automatically: hunt, walk somewhere, play a kind of quest or dungeon. The hero has one active theme and, beside
/// it, one that fights.
/// </summary>
public interface IAutoPlay
{
    void Start();

    /// <param name="bNotify">Notify whoever started it.</param>
    void Stop(bool bNotify);

    /// <summary>Each frame.</summary>
    /// <param name="bMoveState">The hero is on its way somewhere.</param>
    void Update(bool bMoveState);

    /// <summary>Type and sub type in one number.</summary>
    int GetTypeKey();

    /// <summary>The hero has arrived where it was sent.</summary>
    void ArrivalMoveToPos();

    /// <summary>An <see cref="EnAutoMode"/>.</summary>
    int GetType();
    int GetTypeSub();

    /// <summary>Continues in the next place.</summary>
    bool IsSavable();
    /// <summary>
    /// The hero should face its target. Nothing reads this yet, because a hero turns to its target anyway when it fights or talks.
    /// </summary>
    bool IsRequiredLoakAtTarget();
    float GetTargetRange();
    void StateChangedToIdle();
    void EnterPortal(int nPortalId);
}
