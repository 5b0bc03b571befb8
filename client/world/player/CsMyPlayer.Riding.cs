using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Mounts, carts and other rides, the distortion that hides the hero from others, and stealing from a stunned monster.
public partial class CsMyPlayer
{
    /// <summary>Frames of walking after which the hero mounts automatically, and the minimum distance left to go.</summary>
    const int c_nAutoRidingWait = 31;
    const float c_flAutoRidingRange = 20;

    /// <summary>How far beside the cart the hero gets off, and how near to its middle it would hide him.</summary>
    const float c_flBesideCart = 1.4f, c_flInCart = 0.7f;

    /// <summary>A difference in room that doesn't decide on which side.</summary>
    const float c_flNearlyEqual = 0.1f;

    int m_nAutoRidingWaitCount;
    bool m_bGroggyMonsterItemSteal;

    /// <summary>Raised when the hero has got on or off a cart.</summary>
    public event Delegate? EventChangeCartRiding;
    void OnChangeCartRiding() => EventChangeCartRiding?.Invoke();

    /// <summary>Kept when the hero moves to the next place.</summary>
    public override bool IsRidingMount { get => m_csMyHeroInfo!.IsRiding; set => m_csMyHeroInfo!.IsRiding = m_bRidingMount = value; }

    void OnEventMountGetOn()
    {
        EndHunt();
        ChangeTransformationState(EnTransformationState.Mount, false, null);
    }

    void OnEventMountGetOff()
    {
        // Not out of a monster's shape, but also if he is still about to mount.
        if (IsTransformationStateNone() || IsTransformationStateMount())
            ChangeTransformationState(EnTransformationState.None, true, null);
    }

    void OnEventHeroMountEquipped(CsHeroMount csHeroMount)
    {
        (m_nMountId, m_nMountLevel) = (csHeroMount.Mount.MountId, csHeroMount.Level);
        ChangeMount();
    }

    public void NetEventHeroMountGetOff()
    {
        Log.Info("MyHero.NetEventHeroMountGetOff()");
        ChangeTransformationState(EnTransformationState.None, false, null);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    static void SendMountGetOff()
    {
        Log.Info("CsMyPlayer.SendMountGetOff()");
        ToUI.OnEventMountGetOff();
        Tell(ClientEventName.MountGetOff, new CEBMountGetOffEventBody());
    }

    /// <summary>Ends the entrance scene and whatever the hero can only do on foot, because he is about to ride.</summary>
    void SitUp()
    {
        EndEntrance();
        ResetBattleMode();
        Stop(m_corPlayInteraction); // or he would start working in the saddle
        if (IsAtWork)
            ChangeState(EnState.Idle);
    }

    protected override void BreakOffSkill()
    {
        if (!m_csSkillStatus.IsStatusPlayAnim)
            return;
        m_csSkillStatus.ResetNextSkill();
        OnAttackEnd();
        m_vtLastSendPos = m_vtSkillMovePos; // where the others expect him after a dash
        ForceSyncMoveDataWithServer(false);
    }

    void PlayBoardingSound()
    {
        if (World.EffectSound && m_audioSource != null && World.LoadAsset<Sound>("Sound/Etc/SFX_horse_boarding_01") is { } sound)
            m_audioSource.PlayOnce(sound);
    }

    protected override void MountGetOn()
    {
        Log.Info("#####     MyPlayer.MountGetOn()   #####");
        SitUp();
        base.MountGetOn();
        if (!IsTransformationStateMount())
            return;
        IsRidingMount = true;
        PlayBoardingSound();
    }

    protected override void StayOnFoot() => CsCommandEventManager.Instance.RecallMount();

    protected override void MountGetOff(bool bSend)
    {
        Log.Info($"#####     MyPlayer.MountGetOff()   #####   bSend = {bSend}");
        if (bSend)
            SendMountGetOff();
        else
            ToUI.OnEventMountGetOff();
        base.MountGetOff(bSend);
        IsRidingMount = false;
    }

    /// <summary>
    /// Called on each frame of a walk. Mounts automatically if there is still far to go. Returns true when the server has been asked.
    /// </summary>
    bool AutoRidingStart()
    {
        if (
            m_csMyHeroInfo!.EquippedMountId == 0
            || IsHunting
            || m_bBattleMode
            || !IsTransformationStateNone()
            || IsTransforming
            || Ingame?.IsContinent() != true
            || m_enState != EnState.MoveToPos
        )
        {
            m_nAutoRidingWaitCount = 0;
            return false;
        }
        if (m_nAutoRidingWaitCount < c_nAutoRidingWait)
        {
            m_nAutoRidingWaitCount += Time.Beat;
            return false;
        }
        m_nAutoRidingWaitCount = 0;
        return (Data.JoystickDragging || !IsTargetInDistance(MovePos, c_flAutoRidingRange)) && SendMountGetOn();
    }

    // Carts

    protected override void CartGetOn()
    {
        Log.Info("#####     MyPlayer.CartGetOn()     #####");
        SitUp();
        if (m_rtfHUD != null)
        {
            m_rtfHUD = null;
            ToUI.OnEventDeleteHeroHUD(HeroId);
        }
        PlayBoardingSound();
        CsCartManager.Instance.IsMyHeroRidingCart = true;
        base.CartGetOn();
        if (IsAutoPlaying)
            m_itrAutoPlay.StateChangedToIdle();
        OnChangeCartRiding();
    }

    /// <summary>The hero is automatically driving the cart to its destination, and isn't just using it to get somewhere else.</summary>
    bool IsOnCartQuest => m_itrAutoPlay is CsPlayThemeQuestCart { HasCart: true };

    protected override void CartGetOff(bool bSend)
    {
        Log.Info($"#####     MyPlayer.CartGetOff()   #####  bSend = {bSend}");
        MyHeroMoveEnd(); // while the position is still that of the cart
        if (bSend)
        {
            if (IsOnCartQuest)
                SetAutoPlay(null); // or it would make the hero get on again at once
            CsCartManager.Instance.SendCartGetOff();
        }
        if (!m_bIsDestroying)
            CreateMyHeroHUD();
        if (m_csCartObject != null)
            RememberCart(m_csCartObject, Node);
        base.CartGetOff(bSend);
        if (bSend)
            StepOutOf(m_csCartObject);
        CsCartManager.Instance.IsMyHeroRidingCart = false;
        OnChangeCartRiding();
    }

    /// <summary>
    /// The wagon would hide the hero from the player, even in a fight. Next to a wall or on a bridge, he takes the side with more room.
    /// </summary>
    public void StepOutOf(CsCartObject? csCartObject)
    {
        if (Dead || csCartObject == null || !IsTransformationStateNone() || !IsTargetInDistance(csCartObject.Node.Position, c_flInCart))
            return;
        var (vtCart, vtSide) = (csCartObject.Node.Position, csCartObject.Node.Right * c_flBesideCart);
        var (vtRight, vtLeft) = (FarthestOnWay(vtCart + vtSide), FarthestOnWay(vtCart - vtSide));
        var bRight = Vector3.Distance(vtCart, vtRight) >= Vector3.Distance(vtCart, vtLeft) - c_flNearlyEqual;
        if (m_navMeshAgent != null)
            m_navMeshAgent.Warp(bRight ? vtRight : vtLeft);

        Vector3 FarthestOnWay(Vector3 vtTo)
        {
            Navigation.Raycast(vtCart, vtTo, out var vtEnd);
            return vtEnd;
        }
    }

    /// <summary>The server shows where the hero's cart stands. On a bad line, that isn't where he has left it.</summary>
    public void NetEventCartParked(CsCartObject csCartObject)
    {
        if (IsStateIdle)
            StepOutOf(csCartObject); // he was driving when he left the game
        RememberCart(csCartObject, csCartObject.Node);
        if (IsAutoPlaying && IsStateIdle)
            m_itrAutoPlay.StateChangedToIdle(); // he may have tried in vain to get on
    }

    /// <summary>Tells the quest where its cart stands. After a lost connection, the quest may already be over.</summary>
    void RememberCart(CsCartObject csCartObject, Node trPlace)
    {
        var (nContinentId, lInstanceId, vtPosition, flRotationY) = (
            m_csMyHeroInfo!.LocationId,
            csCartObject.InstanceId,
            trPlace.Position,
            trPlace.Angles.Y
        );
        switch (csCartObject.CartQuestType)
        {
            case EnCartQuestType.Main:
                CsMainQuestManager.Instance.SaveMainQuestCart(nContinentId, lInstanceId, vtPosition, flRotationY);
                break;
            case EnCartQuestType.SupplySupport when CsSupplySupportQuestManager.Instance.QuestState != EnSupplySupportState.None:
                CsSupplySupportQuestManager.Instance.SaveCart(nContinentId, lInstanceId, vtPosition, flRotationY);
                break;
            case EnCartQuestType.GuildSupplySupport when CsGuildManager.Instance.GuildSupplySupportQuestPlay is { } play:
                CsGuildManager.Instance.GuildSupplySupportQuestPlay = new(
                    lInstanceId,
                    nContinentId,
                    vtPosition,
                    flRotationY,
                    play.RemainingTime
                );
                break;
        }
    }

    // The eagle, tamed monsters and transformations

    protected override void FlightGetOn()
    {
        Log.Info("#####     MyPlayer.FlightGetOn()     #####");
        SitUp();
        base.FlightGetOn();
    }

    protected override void FlightGetOff()
    {
        base.FlightGetOff();
        if (m_bIsDestroying)
            return;
        var flOffset = m_navMeshAgent == null ? 0 : m_navMeshAgent.BaseOffset;
        ViewMyHero();
        if (m_navMeshAgent != null)
            m_navMeshAgent.BaseOffset = flOffset;
    }

    public void NetEventTameGetOn()
    {
        Log.Info($"NetEventDominateGetOn    m_csSkillStatus.IsStatusPlayAnim() = {m_csSkillStatus.IsStatusPlayAnim}");
        ResetBattleMode();
        if (!IsTransformationStateTame())
            ChangeTransformationState(EnTransformationState.Tame, false, null);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetEventTameGetOff()
    {
        Log.Info("OnEventHeroDominateMonsterOff");
        if (IsTransformationStateTame())
        {
            ChangeDungeonCamera(EnCameraPlay.Domination);
            ChangeTransformationState(EnTransformationState.None, false, null);
            SetAutoPlay(null);
        }
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    protected override void TameGetOff()
    {
        base.TameGetOff();
        if (m_bView)
            return;
        m_bView = true;
        ViewMyHero();
    }

    protected override void TransformationMonsterGetOn(CsMonsterInfo? csMonsterInfo)
    {
        ResetBattleMode();
        ToUI.OnEventJoystickReset();
        base.TransformationMonsterGetOn(csMonsterInfo);
    }

    protected override void TransformationMonsterGetOff()
    {
        DropSkills(); // the end of the monster's blow, which he won't see, would have ended them
        base.TransformationMonsterGetOff();
        if (m_bIsDestroying)
            return;
        if (!Dead)
            ChangeState(EnState.Idle);
        ViewMyHero();
    }

    // Distortion

    public void NetEventDistortionStart()
    {
        Log.Info($"NetEventHeroDistortionStart        m_bDistortion = {m_bDistortion}");
        m_bDistortion = true;
        EndHuntInMist();
        UpdateHUD();
    }

    /// <summary>The next blow would disperse the mist. A quest only goes on if it leads elsewhere than to a hunt nearby.</summary>
    void EndHuntInMist()
    {
        if (m_itrAutoPlay is CsPlayThemeQuest { IsHuntHere: true })
            SetAutoPlay(null);
        EndHunt();
    }

    public void NetEventDistortionFinish()
    {
        Log.Info($"NetEventDistortionFinish          m_bDistortion  = {m_bDistortion}");
        m_bDistortion = false;
        UpdateHUD();
    }

    static void SendDistortionCancel()
    {
        Log.Info("CsMyPlayer.SendDistortionCancel()");
        CsMrvnSession.Instance.Send(ClientCommandName.DistortionCancel, new DistortionCancelCommandBody());
    }

    // Stealing from a stunned monster

    void OnEventGroggyMonsterItemStealStart()
    {
        ResetBattleMode();
        var monster = World.TameMonster;
        if (!m_csSkillStatus.IsStatusNo || monster == null || m_enState == EnState.ItemSteal)
            return;
        LookAtPosition(monster.Node.Position);
        ChangeState(EnState.ItemSteal);
        Log.Info("CsMyPlayer.SendGroggyMonsterItemStealStart()");
        CsMrvnSession.Instance.Send(
            ClientCommandName.GroggyMonsterItemStealStart,
            new GroggyMonsterItemStealStartCommandBody { targetMonsterInstanceId = monster.InstanceId }
        );
    }

    public void NetGroggyMonsterItemStealStart(bool bSuccess)
    {
        Log.Info($"NetGroggyMonsterItemStealStart    bSuccess = {bSuccess}");
        if (!bSuccess)
            End(EnState.ItemSteal);
        else if (m_enState == EnState.ItemSteal)
            m_bGroggyMonsterItemSteal = true;
        else
            ToUI.OnEventGroggyMonsterItemStealCancel(); // the hero has moved on before the response arrived
    }

    public void NetGroggyMonsterItemStealFinished()
    {
        Log.Info("NetGroggyMonsterItemStealFinished");
        m_bGroggyMonsterItemSteal = false;
        End(EnState.ItemSteal);
    }
}
