namespace Mrvn;

/// <summary>Goes to the room that has just opened, and fights there.</summary>
public class CsPlayThemeDungeonAncientRelic : CsPlayThemeDungeonKind
{
    Vector3 m_vtTargetPosition;
    float m_flTargetRadius;

    protected override EnDungeonPlay Kind => EnDungeonPlay.AncientRelic;

    void OnEventAncientRelicStepStart(int nRemoveObstacleId, Vector3 vtTargetPosition, float flTargetRadius)
    {
        (m_vtTargetPosition, m_flTargetRadius) = (vtTargetPosition, flTargetRadius);
        Begin();
        ShowWay();
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        ShowWay();
    }

    void ShowWay()
    {
        if (m_bDungeonStart && IsThisAutoPlaying && m_csPlayer!.DisplayPath != null)
            m_csPlayer.DisplayPath.SetPath(m_vtTargetPosition);
    }

    /// <summary>The hero doesn't run back to the starting point in the middle of a fight.</summary>
    protected override void Act()
    {
        if (!m_bDungeonStart)
            base.Act();
        else if (m_csPlayer!.IsTargetEnemy || MovePlayer(m_vtTargetPosition, m_flTargetRadius))
            DugeonBattle(m_vtTargetPosition);
    }
}
