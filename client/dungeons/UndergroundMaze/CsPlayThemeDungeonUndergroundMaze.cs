namespace Mrvn;

/// <summary>
/// Hunts wherever the hero is in the maze, until it changes floors. A guide begins to talk when the player has walked up to one.
/// </summary>
public class CsPlayThemeDungeonUndergroundMaze : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.UndergroundMaze;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
        csPlayer.EventArrivalMoveByTouch += OnEventArrivalMoveByTouch;
    }

    public override void Uninit()
    {
        if (m_csPlayer != null)
            m_csPlayer.EventArrivalMoveByTouch -= OnEventArrivalMoveByTouch;
        base.Uninit();
    }

    /// <summary>On the next floor, the player has to turn automatic play on again.</summary>
    [Hears("EventUndergroundMazePortalEnter", "EventUndergroundMazeTransmission")]
    void OnFloorChanges() => ExitDungeon();

    CsUndergroundMazeNpc? GetUndergroundMazeNpc(int nNpcId) => Manager.UndergroundMazeFloor?.GetUndergroundMazeNpc(nNpcId);

    void OnEventArrivalMoveByTouch(bool bMoveByTouchTarget)
    {
        if (
            !bMoveByTouchTarget
            || CsIngameData.Instance.IngameManagement is not { } scene
            || GetUndergroundMazeNpc(scene.GetNpcId(m_csPlayer!.Target)) is not { } npc
            || !m_csPlayer.IsTargetInDistance(npc.Position, npc.InteractionMaxRange))
            return;
        m_csPlayer.IsQuestDialog = true;
        Manager.UndergroundMazeTransmissionReadyOK(npc.NpcId);
    }
}
