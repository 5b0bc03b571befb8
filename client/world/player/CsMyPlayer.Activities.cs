using System.Globalization;

namespace Mrvn;

// Activities that take a while: using objects, fishing, the return scroll, portals and staged movement.
public partial class CsMyPlayer
{
    const float c_flInteractionSearch = 10;
    const float c_flInteractionDelay = 0.2f;

    /// <summary>How long a thing waits for the hero's last blows, in seconds. A player who strikes on has forgotten it.</summary>
    const float c_flLastBlows = 3;

    /// <summary>
    /// The button of an object may already appear when the hero is slightly too far away to use it. He then goes this far into its reach.
    /// </summary>
    const float c_flWithinReach = 0.3f;

    /// <summary>The longest time for a few steps to an object.</summary>
    const float c_flLongestStep = 6;
    const float c_flDirectedRunSpeed = 6;
    const float c_flDirectedWalkSpeed = 4;

    CsInteractionObject? m_csInteractionObject;
    int m_nInteractionObjectId = -1;
    Routine? m_corPlayInteraction;

    /// <summary>The dungeon is cleared, and the hero is cheering.</summary>
    bool m_bDungeonClear;

    /// <summary>The hero uses an object, or is about to: the server may still have to agree.</summary>
    public bool IsInteracting => m_corPlayInteraction is { IsDone: false } || m_enState == EnState.Interaction;

    /// <summary>An impatient press on the same object doesn't interrupt the work.</summary>
    bool IsUsing(Node trThing) => trThing == m_trTarget && IsInteracting;

    /// <summary>
    /// The player has pressed the button of the nearest object, which means the same as a click on it, whatever the hero is doing. But if he
    /// is near enough, he stays where he is, and if he is there for a quest, or almost, he goes on with that afterwards.
    /// </summary>
    public void UseNearest()
    {
        if (IsAutoPlaying && IsStateIdle)
            ContinentObjectInteractionStart(-1);
        else if (
            FindTarget(Node.Position, Node.Position, "Object", "InteractionObject", c_flInteractionSearch, -1, -1) is var tr
            && tr != null
            && !IsUsing(tr)
            && tr.Find<CsInteractionObject>() is { ContinentObject: { } record }
            && !IsAboutToUse(record)
        )
            GoToTarget(new(tr.Position, record.InteractionMaxRange - c_flWithinReach, Target: tr));
    }

    /// <summary>A quest leads the hero to such an object, perhaps to another one close by, and he will be there in a moment.</summary>
    bool IsAboutToUse(CsContinentObject record) =>
        m_enState == EnState.MoveToPos
        && IsTargetInDistance(MovePos, c_flInteractionSearch)
        && m_itrAutoPlay is CsPlayThemeQuest quest
        && quest.IsToUse(record.ObjectId);

    /// <summary>The player has sent the hero to an object.</summary>
    void Use(Node trThing)
    {
        if (CsOffers.RefusesRider())
            return;
        if (trThing.Find<CsInteractionObject>() is { } thing)
            ContinentObjectInteractionStart(thing.ObjectId);
        else
            CsOfferDungeon.Use();
    }

    /// <summary>Uses the nearest object of this kind. The server would refuse a hero who is about to fall.</summary>
    public void ContinentObjectInteractionStart(int nObjectId)
    {
        if (m_corPlayInteraction is { IsDone: false } || IsFalling)
            return;
        m_nInteractionObjectId = nObjectId;
        m_corPlayInteraction = Run(PlayInteraction());
    }

    IEnumerator<Wait> PlayInteraction()
    {
        Log.Info("PlayInteraction");
        ResetTarget();
        m_csInteractionObject = null;
        if (!IsTransformationStateMonster())
            ChangeTransformationState(EnTransformationState.None, true, null);
        yield return Wait.Seconds(c_flInteractionDelay);
        if (m_csSkillStatus.IsStatusPlayAnim) // his last blow isn't over yet
        {
            var (fight, flEnd) = (World.Fight, Time.Now + c_flLastBlows);
            yield return Wait.Until(() => !m_csSkillStatus.IsStatusPlayAnim || Time.Now > flEnd);
            if (Dead || World.AutoBattleMode != EnBattleMode.None && World.Fight != fight)
                yield break; // he has fallen, or the player would rather fight
        }
        if (!IsStateIdle)
            yield break;
        var tr = FindTarget(Node.Position, Node.Position, "Object", "InteractionObject", c_flInteractionSearch, m_nInteractionObjectId, -1);
        if (tr != null && tr.Find<CsInteractionObject>() is { ContinentObject.InteractionMaxRange: var flReach }
            && !IsTargetInDistance(tr.Position, flReach))
            yield return Wait.For(StepTo(tr.Position, flReach - c_flWithinReach));
        if (IsStateIdle)
            Interact(tr);
    }

    /// <summary>Walks a few steps. They end early if the hero does something else.</summary>
    IEnumerator<Wait> StepTo(Vector3 vtPos, float flStopRange)
    {
        MoveToPosNear(vtPos, flStopRange);
        var flEnd = Time.Now + c_flLongestStep;
        yield return Wait.Until(() => m_enState != EnState.MoveToPos || Time.Now > flEnd);
    }

    void Interact(Node? tr)
    {
        if (tr == null || tr.Find<CsInteractionObject>() is not { ContinentObject: { } record } thing)
        {
            ChangeState(EnState.Idle);
            return;
        }
        SelectTarget(tr, true);
        m_csInteractionObject = thing;
        if (!IsTargetInDistance(record.InteractionMaxRange))
            return;
        LookAtPosition(tr.Position);
        ChangeState(EnState.Interaction);
        ForceSyncMoveDataWithServer(false);
        Ingame?.Interaction(thing.InstanceId, thing.QuestType, record);
    }

    public void ContinentObjectInteractionCancel() => ResetContinentObjectInteraction();
    public void ContinentObjectInteractionFinished() => ResetContinentObjectInteraction();

    void ResetContinentObjectInteraction()
    {
        Stop(m_corPlayInteraction);
        ResetTarget();
        (m_corPlayInteraction, m_csInteractionObject, m_nInteractionObjectId) = (null, null, -1);
        EndInteraction();
    }

    public void EndInteraction() => End(EnState.Interaction);

    /// <summary>The server has ended the hero's work. If that is because the hero walks away from it, the hero keeps walking.</summary>
    void End(EnState enWork)
    {
        if (m_enState == enWork)
            ChangeState(EnState.Idle);
    }

    // Fishing

    public void NetEventFishingStart(Node? trTarget)
    {
        Log.Info($"NetEventFishingStart()        trTarget = {trTarget}");
        ResetBattleMode();
        if (m_enState == EnState.Fishing)
            return;
        ChangeTransformationState(EnTransformationState.None, true, null);
        ChangeState(EnState.Fishing);
        if (trTarget != null)
        {
            LookAtPosition(trTarget.Position);
            MyHeroMoveStart(false);
            MyHeroMoveEnd();
        }
        CsFishingQuestManager.Instance.SendFishingStart();
    }

    public void NetEventFishingStop()
    {
        Log.Info("NetEventFishingStop()");
        End(EnState.Fishing);
    }

    public void OnAnimFishingStart()
    {
        if (m_csEquipment != null)
            m_csEquipment.CreateFishStaff(BaseJobId);
    }

    // The return scroll

    bool OnEventReturnScrollUseStart()
    {
        Log.Info("OnEventReturnScrollUseStart()");
        ResetBattleMode();
        SetAutoPlay(null);
        if (m_csSkillStatus.IsStatusPlayAnim || IsTransforming || World.ReturnScroll || Ingame?.IsContinent() != true)
            return false;
        ChangeTransformationState(EnTransformationState.None, true, null);
        World.ReturnScroll = true;
        ChangeState(EnState.ReturnScroll);
        return true;
    }

    void OnEventReturnScrollUseCancel()
    {
        World.ReturnScroll = false;
        if (m_enState == EnState.ReturnScroll)
            ChangeState(EnState.Idle);
    }

    // Portals and staged movement

    public void NetPortalEnter(int nPortarlId)
    {
        Log.Info($"MyPlayer.NetPortalEnter()   nPortarlId = {nPortarlId}");
        ResetBattleMode();
        m_itrAutoPlay.EnterPortal(nPortarlId);
        m_nAutoRidingWaitCount = 0;
        MyHeroMoveEnd();
        ChangeState(EnState.Idle);
    }

    public void NetEventPortalEnter(Vector3 vtPos, float flRotationY)
    {
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"NetEventRuinsReclaimPortalEnter() vtPos = {vtPos}"));
        Run(HeroMoveDirecting(vtPos, flRotationY, false));
    }

    /// <summary>Fades out, and the hero reappears at another position.</summary>
    IEnumerator<Wait> HeroMoveDirecting(Vector3 vtPos, float flRotationY, bool bRevive)
    {
        ToUI.OnEventFade(bFadeStart: true, bFast: false);
        ToUI.OnEventJoystickReset();
        World.Directing = true;
        EnableAgent(false);
        try
        {
            yield return Wait.Seconds(1);
            Node.Position = vtPos;
            ChangeEulerAngles(flRotationY);
            yield return Wait.Seconds(0.2f);
        }
        finally
        {
            EnableAgent(true);
            World.Directing = false; // also if the hero leaves in the meantime
        }
        ToUI.OnEventFade(bFadeStart: false, bFast: false);
        if (bRevive && World.InGameCamera != null)
            World.InGameCamera.ChangeTexture(false);
        ChangeState(EnState.Idle);
    }

    void EnableAgent(bool bEnable)
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Enabled = bEnable;
    }

    /// <summary>The scene moves the hero, and ends the movement.</summary>
    public void MoveByDirecting(Vector3 vtMovePos, float flStopRange, bool bRun)
    {
        if (m_animator != null)
            m_animator.Set(c_strAnimEnterRun, bRun);
        if (bRun)
            Move(EnState.MoveByDirecting, vtMovePos, flStopRange, true);
        ChangeHeroMoveSpeed(bRun ? c_flDirectedRunSpeed : c_flDirectedWalkSpeed);
    }

    public void DungeonClear()
    {
        Log.Info("DungeonClear()");
        m_bDungeonClear = true;
        SetAnimStatus(EnAnimStatus.Clear);
    }
}
