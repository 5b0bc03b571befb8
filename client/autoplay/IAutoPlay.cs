namespace Mrvn;

/// <summary>What a hero that plays by itself is busy with.</summary>
public enum EnAutoMode { None, Move, Quest }

/// <summary>
/// One thing that a hero can do by itself: hunt, walk somewhere, play a kind of quest or dungeon. The hero has one active
/// theme and, beside it, one that fights.
/// </summary>
public interface IAutoPlay
{
    void Start();

    /// <param name="bNotify">Tells whoever started it.</param>
    void Stop(bool bNotify);

    /// <summary>Each frame.</summary>
    /// <param name="bMoveState">The hero is on its way somewhere.</param>
    void Update(bool bMoveState);

    /// <summary>Type and sub type in one number.</summary>
    int GetTypeKey();

    /// <summary>The hero has come to where it was sent.</summary>
    void ArrivalMoveToPos();

    /// <summary>An <see cref="EnAutoMode"/>.</summary>
    int GetType();
    int GetTypeSub();

    /// <summary>Goes on in the next place.</summary>
    bool IsSavable();
    /// <summary>The hero should face its target. Nobody has to ask yet: who fights or talks turns anyway.</summary>
    bool IsRequiredLoakAtTarget();
    float GetTargetRange();
    void StateChangedToIdle();
    void EnterPortal(int nPortalId);
}
