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

    /// <summary>There is a step or wave that such objects belong to.</summary>
    protected abstract bool IsStepOn { get; }

    /// <summary>Asks the manager to begin. Returns false if this object can't be used now.</summary>
    protected abstract bool Use(T csObject);

    void OnEventDugeonObjectInteractionStart()
    {
        var (player, thing) = (m_csPlayer!, FindInteractionObject());
        if (!IsStepOn || !player.IsStateIdle || thing == null)
            return;
        m_csObject = thing;
        player.SelectTarget(thing.Node, true);
        player.LookAtPosition(thing.Node.Position);
        player.ChangeState(CsHero.EnState.Idle);
        player.ChangeState(CsHero.EnState.Interaction);
        player.ForceSyncMoveDataWithServer(false);
        if (!Use(thing))
            EndInteraction();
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
