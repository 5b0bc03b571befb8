namespace Mrvn;

/// <summary>Walks where a step requires it, and fights in the rooms.</summary>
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

    protected override void Act()
    {
        if (
            Manager.DragonNestStep is { } step
            && (m_csPlayer!.IsTargetEnemy || MovePlayer(TargetOf(step), step.TargetRadius))
            && step.Type != c_nMove
        )
            DugeonBattle(TargetOf(step));
    }

    void SetDisplayPath()
    {
        if (Manager.DragonNestStep is not { } step || m_csPlayer!.DisplayPath == null)
            return;
        m_csPlayer.SetWayPoint(TargetOf(step), step.Type == c_nMove ? EnWayPointType.Move : EnWayPointType.Battle, step.TargetRadius);
        m_csPlayer.DisplayPath.SetPath(TargetOf(step));
    }
}
