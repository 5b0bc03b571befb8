namespace Mrvn;

/// <summary>
/// Plays a dungeon with objects to use. It also handles the object's button under manual control: it turns the hero to the nearest object,
/// and keeps it there until the server reports how it ended.
/// </summary>
public abstract class CsPlayThemeDungeonObjects<T> : CsPlayThemeDungeonKind where T : CsDungeonObject
{
    const float c_flReach = 5;

    /// <summary>The object that the hero is using.</summary>
    protected T? m_csObject;

    /// <summary>
    /// The object that the player has chosen while the hero was striking automatically. He uses it after that blow, and then goes on.
    /// </summary>
    T? m_csChosen;

    /// <summary>There is a step or wave that such objects belong to.</summary>
    protected abstract bool IsStepOn { get; }

    /// <summary>Asks the manager to begin. Returns false if this object can't be used now.</summary>
    protected abstract bool Use(T csObject);

    void OnEventDugeonObjectInteractionStart()
    {
        var (player, thing) = (m_csPlayer!, FindInteractionObject());
        if (!IsStepOn || thing == null || player.State == CsHero.EnState.Interaction)
            return;
        if (IsThisAutoPlaying && player.IsStateKindOfMove())
            player.ChangeState(CsHero.EnState.Idle);
        if (player.IsStateIdle)
            WorkAt(thing);
        else if (IsThisAutoPlaying)
        {
            m_csChosen = thing;
            player.ResetBattleMode(); // or he would first deal with everybody who attacks him
        }
        else
            player.GoAndUse(thing);
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        m_csChosen = null;
    }

    protected override void UpdateAutoPlay()
    {
        if (m_csChosen == null)
            base.UpdateAutoPlay();
        else if (MovePlayer(m_csChosen.Node.Position, m_csChosen.Reach) && m_csPlayer!.IsStateIdle)
            WorkAt(m_csChosen);
    }

    void WorkAt(T csObject)
    {
        var player = m_csPlayer!;
        (m_csObject, m_csChosen) = (csObject, null);
        player.SelectTarget(csObject.Node, true);
        player.LookAtPosition(csObject.Node.Position);
        player.ChangeState(CsHero.EnState.Idle);
        player.ChangeState(CsHero.EnState.Interaction);
        player.ForceSyncMoveDataWithServer(false);
        if (!Use(csObject))
            EndInteraction();
    }

    /// <summary>
    /// One step of automatic play: goes to the nearest free object and uses it. Returns false if there is none. The server would refuse a
    /// hero who is about to fall.
    /// </summary>
    protected bool GoAndUse()
    {
        var player = m_csPlayer!;
        if (player.State == CsHero.EnState.Interaction || player.IsFalling)
            return true;
        var vtHero = player.Node.Position;
        var tr = CsMyPlayer.FindTarget(vtHero, vtHero, "Object", c_flSearchRange, static tr =>
            tr.Tag == "InteractionObject" && tr.Find<T>() is { IsTaken: false }
        );
        if (tr == null)
            return false;
        var thing = tr.Get<T>();
        if (MovePlayer(tr.Position, thing.Reach) && player.IsStateIdle)
            WorkAt(thing);
        return true;
    }

    T? FindInteractionObject()
    {
        var vtHero = m_csPlayer!.Node.Position;
        var tr = CsMyPlayer.FindTarget(vtHero, vtHero, "Object", "InteractionObject", c_flReach, -1, -1);
        return tr == null ? null : tr.Find<T>();
    }

    protected void ResetInteractionData()
    {
        if (m_csObject != null && m_csPlayer!.Target == m_csObject.Node)
            m_csPlayer.ResetTarget();
        m_csObject = null;
    }

    protected void EndInteraction()
    {
        ResetInteractionData();
        m_csPlayer!.EndInteraction();
    }

    void OnEventDungeonInteractionStartCancel() => EndInteraction();

    /// <summary>A hero who moved on before the server's approval arrived is no longer at the object.</summary>
    void OnEventChangeDungeonInteractionState(EnInteractionState enInteractionState)
    {
        if (enInteractionState == EnInteractionState.interacting && m_csPlayer!.State != CsHero.EnState.Interaction)
            Manager.TryDungeonObjectInteractionCancel();
    }
}
