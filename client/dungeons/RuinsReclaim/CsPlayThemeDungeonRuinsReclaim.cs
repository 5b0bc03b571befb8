/*
 * Leads the hero through the ruins and, in auto play, walks and fights for them. Handlers for the
 * manager's events note a passed portal or a new step and call ActNow. Goal then works out the
 * destination from the current step and m_bPortalEnter, SetDisplayPath shows the way, and Act
 * moves or fights. Goal is computed at each use, so a change of step takes effect without anything
 * to refresh.
 */
namespace Mrvn;

public class CsPlayThemeDungeonRuinsReclaim : CsPlayThemeDungeonObjects<CsRuinsReclaimObject>
{
    /// <summary>
    /// A step's Type is cast to this enum, so the numbers must agree with the game data.
    /// </summary>
    enum EnDugeonType { Move = 1, Interaction, Wave }

    const float c_flPortalRadius = 4;

    /// <summary>The hero has gone through the portal. After dying, it may start in front of the portal again.</summary>
    bool m_bPortalEnter;

    protected override EnDungeonPlay Kind => EnDungeonPlay.RuinsReclaim;
    protected override bool IsStepOn => Manager.RuinsReclaimStep != null;

    protected override bool Use(CsRuinsReclaimObject csObject)
    {
        Manager.RuinsReclaimObjectInteractionStart(csObject);
        return true;
    }

    [Hears(
        "EventRuinsReclaimRewardObjectInteractionCancel",
        "EventRuinsReclaimRewardObjectInteractionFinished",
        "EventRuinsReclaimMonsterTransformationCancelObjectInteractionCancel"
    )]
    void OnInteractionEnded() => EndInteraction();

    void OnEventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished()
    {
        EndInteraction();
        m_csPlayer!.ChangeTransformationState(CsHero.EnTransformationState.None, false, null);
    }

    void OnEventRuinsReclaimRevive() => m_bPortalEnter = false;

    void OnEventRuinsReclaimPortalEnter()
    {
        m_bPortalEnter = true;
        ActNow();
    }

    /// <summary>A hero who joins a run in progress finds its step already active.</summary>
    void OnEventRuinsReclaimEnter()
    {
        // While time remains before the start, the step isn't begun here; that is left to the step
        // start event.
        if (Manager is { RuinsReclaimStep: not null, MultiDungeonRemainingStartTime: <= 0 })
            OnEventRuinsReclaimStepStart();
    }

    void OnEventRuinsReclaimStepStart()
    {
        Begin();
        ActNow();
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        SetDisplayPath();
    }

    void ActNow()
    {
        if (IsThisAutoPlaying)
            Act();
    }

    /// <summary>The portal opened last. A hero who arrives late needs one that was opened before.</summary>
    static CsRuinsReclaimPortal? PortalTo(CsRuinsReclaimStep csStep) => CsDungeonManager.RuinsReclaim?.RuinsReclaimStepList
        .Where(step => step.StepNo <= csStep.StepNo)
        .Select(step => CsDungeonManager.RuinsReclaim.GetRuinsReclaimPortal(step.ActivationPortalId))
        .LastOrDefault(portal => portal != null);

    (Vector3 At, float Radius, EnWayPointType Type)? Goal
    {
        get
        {
            if (Manager.RuinsReclaimStep is not { } step)
                return null;
            // The portal is the goal only while the hero hasn't used one and can't get near the
            // target without it. If steps 1 and 3 open portals, a hero joining at step 4 is sent
            // to the one from step 3.
            if (!m_bPortalEnter && PortalTo(step) is { } portal && !m_csPlayer!.CanComeNear(step.TargetPosition))
                return (new(portal.XPosition, portal.YPosition, portal.ZPosition), c_flPortalRadius, EnWayPointType.Move);
            // A step type outside the enum is treated as plain movement.
            return (step.TargetPosition, step.TargetRadius, (EnDugeonType)step.Type switch
            {
                EnDugeonType.Move or EnDugeonType.Interaction => EnWayPointType.Interaction,
                EnDugeonType.Wave => EnWayPointType.Battle,
                _ => EnWayPointType.Move,
            });
        }
    }

    void SetDisplayPath()
    {
        // Only a path already on display is replaced, and only if it leads elsewhere; Act calls
        // this repeatedly and would otherwise set the same path again.
        if (m_csPlayer!.DisplayPath == null || Goal is not var (vtAt, flRadius, enType) || m_csPlayer.DisplayPath.MoveTarget.Near(vtAt))
            return;
        m_csPlayer.SetWayPoint(vtAt, enType, flRadius);
        m_csPlayer.DisplayPath.SetPath(vtAt);
    }

    protected override void Act()
    {
        // Comes before the check for auto mode, so the displayed path is also corrected when that
        // check ends the method.
        SetDisplayPath();
        if (CsIngameData.Instance.PlayerAutoMode != EnPlayerAutoMode.Auto || Goal is not var (vtAt, flRadius, enType))
            return;
        // Portals are entered at their centre. The hero doesn't run back to the starting point in the middle of a fight.
        var bPortal = enType == EnWayPointType.Move;
        // The order of the two conditions matters: with an enemy targeted, MovePlayer isn't called
        // at all and the hero stays in the fight. Without one, the battle begins once MovePlayer
        // returns true. For other goals, a hero still moving at that point is set to Idle.
        if (enType == EnWayPointType.Battle && (m_csPlayer!.IsTargetEnemy || MovePlayer(vtAt, flRadius)))
            DugeonBattle(Centre);
        else if (enType != EnWayPointType.Battle && MovePlayer(vtAt, bPortal ? 0.5f : flRadius) && m_csPlayer!.IsStateKindOfMove())
            m_csPlayer.ChangeState(CsHero.EnState.Idle);
    }
}
