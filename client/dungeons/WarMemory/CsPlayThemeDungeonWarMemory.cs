/*
 * Drives the player's hero through war memory: the hero fights around the centre while a wave is
 * on and uses transformation objects through the manager. An interaction ends when it is cancelled
 * or when its object expires.
 */
namespace Mrvn;

public class CsPlayThemeDungeonWarMemory : CsPlayThemeDungeonObjects<CsWarMemoryObject>
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.WarMemory;
    protected override bool IsStepOn => Manager.WarMemoryWave != null;

    protected override bool Use(CsWarMemoryObject csObject)
    {
        Manager.WarMemoryTransformationObjectInteraction(csObject);
        return true;
    }

    /// <summary>The hero may arrive in the middle of a wave.</summary>
    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        if (IsStepOn)
            Begin();
    }

    void OnEventWarMemoryTransformationObjectInteractionCancel() => EndInteraction();

    /// <summary>The object has disappeared while the hero was using it.</summary>
    void OnEventWarMemoryTransformationObjectLifetimeEnded(long lInstanceId)
    {
        // Other objects expire too, so both the instance and the hero's state must match before
        // the interaction is broken off.
        if (lInstanceId == Manager.InteractionInstanceId && m_csPlayer!.State == CsHero.EnState.Interaction)
            EndInteraction();
    }

    protected override void Act()
    {
        if (IsStepOn)
            DugeonBattle(Centre);
    }
}
