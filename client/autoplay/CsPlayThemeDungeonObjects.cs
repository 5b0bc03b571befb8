namespace Mrvn;

/// <summary>
/// Plays a dungeon with things to use. It also answers the button of such a thing when the player plays himself: it turns the hero to the nearest
/// one and keeps him at it until the server says how it ended.
/// </summary>
public abstract class CsPlayThemeDungeonObjects<T> : CsPlayThemeDungeonKind where T : CsDungeonObject
{
    const float c_flReach = 5;

    /// <summary>What the hero is at.</summary>
    protected T? m_csObject;

    /// <summary>There is a step or a wave that it could belong to.</summary>
    protected abstract bool IsStepOn { get; }

    /// <summary>Asks the manager to begin. False if this can't be used now.</summary>
    protected abstract bool Use(T csObject);

    void OnEventDugeonObjectInteractionStart()
    {
        var player = m_csPlayer!;
        if (!IsStepOn || !player.IsStateIdle || !FindInteractionObject())
            return;
        player.SelectTarget(m_csObject!.Node, true);
        player.LookAtPosition(m_csObject.Node.Position);
        player.ChangeState(CsHero.EnState.Idle);
        player.ChangeState(CsHero.EnState.Interaction);
        player.ForceSyncMoveDataWithServer(false);
        if (!Use(m_csObject))
            EndInteraction();
    }

    protected bool FindInteractionObject()
    {
        var vtHero = m_csPlayer!.Node.Position;
        var tr = CsMyPlayer.FindTarget(vtHero, vtHero, "Object", "InteractionObject", c_flReach, -1, -1);
        if (tr == null || tr.Find<T>() is not { } found)
            return false;
        m_csObject = found;
        return true;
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
        m_csPlayer!.ChangeState(CsHero.EnState.Idle);
    }

    void OnEventDungeonInteractionStartCancel() => EndInteraction();

    /// <summary>Who went on before the server's yes was there isn't at it any more.</summary>
    void OnEventChangeDungeonInteractionState(EnInteractionState enInteractionState)
    {
        if (enInteractionState == EnInteractionState.interacting && m_csPlayer!.State != CsHero.EnState.Interaction)
            Manager.TryDungeonObjectInteractionCancel();
    }
}

public class CsPlayThemeDungeonWisdomTemple : CsPlayThemeDungeonObjects<CsWisdomTempleObject>
{
    enum WisdomTempleType { None, ColorMatching, FindTreasureBox, Quiz }

    WisdomTempleType m_enWisdomTempleType;

    protected override EnDungeonPlay Kind => EnDungeonPlay.WisdomTemple;
    protected override bool IsStepOn => Manager.WisdomTempleStep != null;

    protected override bool Use(CsWisdomTempleObject csObject)
    {
        switch (Manager.WisdomTempleType)
        {
            case EnWisdomTempleType.ColorMatching: Manager.ColorMatchingObjectInteraction(csObject.InstanceId, csObject.ObjectId, csObject.InteractionDuration); return true;
            case EnWisdomTempleType.PuzzleReward: Manager.PuzzleRewardObjectInteraction(csObject.InstanceId, csObject.InteractionDuration); return true;
            default: return false;
        }
    }

    [Hears("EventWisdomTemplePuzzleRewardObjectInteractionFinished", "EventWisdomTemplePuzzleRewardObjectInteractionCancel",
        "EventWisdomTempleColorMatchingObjectInteractionFinished", "EventWisdomTempleColorMatchingObjectInteractionCancel", "EventWisdomTempleColorMatchingMonsterKill")]
    void OnInteractionEnded()
    {
        if (m_csPlayer!.State == CsHero.EnState.Interaction || m_csObject != null)
            EndInteraction();
    }

    void OnEventWisdomTempleStepStart()
    {
        Begin();
        Follow();
    }

    void OnEventWisdomTemplePuzzleCompleted() => Follow();

    void Follow() => m_enWisdomTempleType = Manager.WisdomTempleType switch
    {
        EnWisdomTempleType.ColorMatching => WisdomTempleType.ColorMatching,
        EnWisdomTempleType.FindTreasureBox => WisdomTempleType.FindTreasureBox,
        EnWisdomTempleType.Quiz => WisdomTempleType.Quiz,
        _ => WisdomTempleType.None,
    };

    /// <summary>After the last riddle comes the boss, whichever riddle it was.</summary>
    void OnEventWisdomTempleBossMonsterCreated() => m_enWisdomTempleType = WisdomTempleType.Quiz;

    /// <summary>Colours are the player's own.</summary>
    protected override void Act()
    {
        if (m_enWisdomTempleType is WisdomTempleType.FindTreasureBox or WisdomTempleType.Quiz)
            DugeonBattle(Centre);
    }
}

public class CsPlayThemeDungeonWarMemory : CsPlayThemeDungeonObjects<CsWarMemoryObject>
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.WarMemory;
    protected override bool IsStepOn => Manager.WarMemoryWave != null;

    protected override bool Use(CsWarMemoryObject csObject)
    {
        Manager.WarMemoryTransformationObjectInteraction(csObject);
        return true;
    }

    /// <summary>The hero may have come in the middle of a wave.</summary>
    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        if (IsStepOn)
            Begin();
    }

    void OnEventWarMemoryWaveStart() => Begin();
    void OnEventWarMemoryTransformationObjectInteractionCancel() => EndInteraction();

    /// <summary>The thing has gone while the hero was still at it.</summary>
    void OnEventWarMemoryTransformationObjectLifetimeEnded(long lInstanceId)
    {
        if (lInstanceId == Manager.InteractionInstanceId && m_csPlayer!.State == CsHero.EnState.Interaction)
            EndInteraction();
    }

    protected override void Act()
    {
        if (IsStepOn)
            DugeonBattle(Centre);
    }
}

public class CsPlayThemeDungeonRuinsReclaim : CsPlayThemeDungeonObjects<CsRuinsReclaimObject>
{
    enum EnDugeonType { Move = 1, Interaction, Wave }

    const float c_flPortalRadius = 4;

    /// <summary>The hero has gone through the portal that the step opened. Who falls begins before it again.</summary>
    bool m_bPortalEnter;
    CsRuinsReclaimPortal? m_csRuinsReclaimPortal;

    protected override EnDungeonPlay Kind => EnDungeonPlay.RuinsReclaim;
    protected override bool IsStepOn => Manager.RuinsReclaimStep != null;

    protected override bool Use(CsRuinsReclaimObject csObject)
    {
        Manager.RuinsReclaimObjectInteractionStart(csObject);
        return true;
    }

    [Hears("EventRuinsReclaimRewardObjectInteractionCancel", "EventRuinsReclaimRewardObjectInteractionFinished", "EventRuinsReclaimMonsterTransformationCancelObjectInteractionCancel")]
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

    /// <summary>Whoever comes into a run that is going on finds its step already there.</summary>
    void OnEventRuinsReclaimEnter()
    {
        if (Manager is { RuinsReclaimStep: not null, MultiDungeonRemainingStartTime: <= 0 })
            OnEventRuinsReclaimStepStart();
    }

    void OnEventRuinsReclaimStepStart()
    {
        Begin();
        if (Manager.RuinsReclaimStep is { } step && CsDungeonManager.RuinsReclaim?.GetRuinsReclaimPortal(step.ActivationPortalId) is { } portal)
            m_csRuinsReclaimPortal = portal;
        ActNow();
    }

    void ActNow()
    {
        if (IsThisAutoPlaying)
            Act();
    }

    (Vector3 At, float Radius, EnWayPointType Type)? Goal
    {
        get
        {
            if (m_csRuinsReclaimPortal is { } portal && !m_bPortalEnter)
                return (new(portal.XPosition, portal.YPosition, portal.ZPosition), c_flPortalRadius, EnWayPointType.Move);
            return Manager.RuinsReclaimStep is not { } step ? null : (step.TargetPosition, step.TargetRadius, (EnDugeonType)step.Type switch
            {
                EnDugeonType.Move or EnDugeonType.Interaction => EnWayPointType.Interaction,
                EnDugeonType.Wave => EnWayPointType.Battle,
                _ => EnWayPointType.Move,
            });
        }
    }

    void SetDisplayPath()
    {
        if (m_csPlayer!.DisplayPath == null || Goal is not var (vtAt, flRadius, enType))
            return;
        m_csPlayer.SetWayPoint(vtAt, enType, flRadius);
        m_csPlayer.DisplayPath.SetPath(vtAt);
    }

    protected override void Act()
    {
        if (CsIngameData.Instance.PlayerAutoMode != EnPlayerAutoMode.Auto || Goal is not var (vtAt, flRadius, enType))
            return;
        SetDisplayPath();
        // A portal is entered at its middle. In the middle of a fight nobody runs back to where it began.
        var bPortal = enType == EnWayPointType.Move;
        if (enType == EnWayPointType.Battle && (m_csPlayer!.IsTargetEnemy || MovePlayer(vtAt, flRadius)))
            DugeonBattle(Centre);
        else if (enType != EnWayPointType.Battle && MovePlayer(vtAt, bPortal ? 0.5f : flRadius) && m_csPlayer!.IsStateKindOfMove())
            m_csPlayer.ChangeState(CsHero.EnState.Idle);
    }
}
