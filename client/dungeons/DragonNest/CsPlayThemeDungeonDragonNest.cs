/*
 * Supports automatic play in the dragon's nest by showing the path to the current step's target,
 * both when automatic play begins and when a step starts.
 */
namespace Mrvn;

/// <summary>Fights wherever the player has led the hero, and shows the way to the next step.</summary>
public class CsPlayThemeDungeonDragonNest : CsPlayThemeDungeonKind
{
    const int c_nMove = 1;

    protected override EnDungeonPlay Kind => EnDungeonPlay.DragonNest;

    static Vector3 TargetOf(CsDragonNestStep step) => new(step.TargetXPosition, step.TargetYPosition, step.TargetZPosition);

    void OnEventDragonNestStepStart()
    {
        Begin();
        if (IsThisAutoPlaying)
            SetDisplayPath();
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        SetDisplayPath();
    }

    void SetDisplayPath()
    {
        // Without a current step or a path display there is nothing to draw.
        if (Manager.DragonNestStep is not { } step || m_csPlayer!.DisplayPath == null)
            return;
        // Type 1 gives a way point for moving, other types one for battle.
        m_csPlayer.SetWayPoint(TargetOf(step), step.Type == c_nMove ? EnWayPointType.Move : EnWayPointType.Battle, step.TargetRadius);
        m_csPlayer.DisplayPath.SetPath(TargetOf(step));
    }
}
