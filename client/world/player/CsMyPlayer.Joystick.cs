namespace Mrvn;

// Joystick control. Dragging it sets the direction; holding it still makes the hero follow the displayed path.
public partial class CsMyPlayer
{
    const string c_strDashEffect = "Gaia_Skill_01_02";
    const float c_flDashEffectTime = 0.5f;
    const float c_flDashInterval = 1.5f;
    const int c_nDashesToMotion = 3;

    /// <summary>How much less than the server this client may have measured for the same run, in seconds.</summary>
    const float c_flClockTolerance = 0.5f;

    /// <summary>The fraction of a turn towards a new direction that the hero makes per second.</summary>
    const float c_flTurnFactor = 4;

    /// <summary>Frames without progress after which the speed is set again.</summary>
    const int c_nJoystickStuckCount = 4;

    /// <summary>Frames in which a hero following the displayed path reaches full speed.</summary>
    const int c_nJoyAutoRamp = 5;
    const float c_flJoyAutoRange = 1;

    /// <summary>The step between paces, where 0 is walking and 1 is running at full speed.</summary>
    const float c_flPaceStep = 0.1f;

    float m_flDashTime;
    int m_nDashMotionCount;
    int m_nJoyAutoWaitCount;
    bool m_bJoyAutoMove;
    bool m_bJoysticDraggingOld;
    CsDisplayPlayerPath? m_csDisplayPath;

    public CsDisplayPlayerPath? DisplayPath { get => m_csDisplayPath; set => m_csDisplayPath = value; }

    static bool IsStoryDungeon => CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.Story;

    /// <summary>Returns true when the joystick no longer controls the hero.</summary>
    bool UpdateMoveByJoystick(float flAngle)
    {
        if (m_bAcceleration && !IsStoryDungeon)
            ShowDash();
        if (!Data.JoystickDragging && Data.JoystickDown)
            return !JoystickAutoMove();
        if (Data.JoystickDragging)
            Steer(flAngle);
        else
            LetGo();
        m_bJoysticDraggingOld = Data.JoystickDragging;
        return !Data.JoystickDragging;
    }

    void Steer(float flAngle)
    {
        if (m_bJoyAutoMove || m_nJoyAutoWaitCount != 0)
        {
            m_nJoyAutoWaitCount = 0;
            ResetPathOfNavMeshAgent();
        }
        else if (IsAutoPlaying && EndsByDragging())
            TakeOver();
        ReportPace();
        if (!m_csSkillStatus.IsStatusPlayAnim)
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        var vtDirection = AngleRotateDir(flAngle);
        if (m_navMeshAgent != null)
            m_navMeshAgent.Velocity = vtDirection * m_navMeshAgent.Speed;
        m_nSamePosMoveCount = Node.Position.Near(m_vtPrevPos) ? m_nSamePosMoveCount + Time.Beat : 0;
        if (m_nSamePosMoveCount >= c_nJoystickStuckCount)
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    // Other themes continue while the player steers.
    bool EndsByDragging() => World.AutoBattleMode == EnBattleMode.Auto || World.PlayerAutoMode == EnPlayerAutoMode.Auto
        || (m_itrAutoPlay.GetType() == (int)EnAutoMode.Move && m_itrAutoPlay.GetTypeSub() == 1);

    void TakeOver()
    {
        if (m_bMoving)
            SendMoveModeChanged();
        ResetPathOfNavMeshAgent();
        SetAutoPlay(null, bIdle: false);
    }

    /// <summary>The player takes over even if he lets go of the stick before the skill ends.</summary>
    void EndAutoPlayAfterSkill()
    {
        if (World.AutoBattleMode != EnBattleMode.None)
            BreakChain();
        ResetBattleMode();
        if (IsAutoPlaying && EndsByDragging())
            SetAutoPlay(null, bIdle: false);
    }

    void ReportPace()
    {
        if (!m_bMoving)
        {
            MyHeroMoveStart(Data.JoysticWalk);
            return;
        }
        if (m_bWalk != Data.JoysticWalk)
            SendMoveModeChanged();
        if (Data.JoysticWalk && m_bAcceleration)
            ResetAccelerate();
    }

    void LetGo()
    {
        if (m_bJoyAutoMove || m_nJoyAutoWaitCount != 0)
        {
            if (m_bMoving)
                SendMoveModeChanged();
            m_nJoyAutoWaitCount = 0;
            ResetPathOfNavMeshAgent();
        }
        if (!m_bMoving || !m_bJoysticDraggingOld)
            return;
        StandStill();
        MyHeroMoveEnd();
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    /// <summary>The same as GetDirection, but also turns the hero towards it.</summary>
    Vector3 AngleRotateDir(float flAngle)
    {
        var vtDirection = GetDirection(flAngle);
        if (!vtDirection.Near(default))
            Node.Rotation = Quaternion.Slerp(Node.Rotation, Pose.Look(vtDirection), Math.Min(1, c_flTurnFactor * Time.Delta));
        return vtDirection;
    }

    /// <summary>The joystick's direction on the ground, as seen by the camera.</summary>
    static Vector3 GetDirection(float flAngle)
    {
        var vtDirection = CsConfiguration.Instance.GetMoveDirection(flAngle);
        return World.InGameCamera == null ? vtDirection : Flat(Vector3.Transform(vtDirection, World.InGameCamera.Node.Rotation));
    }

    /// <summary>Follows the displayed path. Returns false if there is none or its end is reached.</summary>
    bool JoystickAutoMove()
    {
        if (!IsAutoPlaying || m_enState != EnState.MoveByJoystic || m_csDisplayPath == null)
            return false;
        var vtTo = m_csDisplayPath.MoveTarget;
        if (m_bJoyAutoMove && vtTo.Near(MovePos))
            return StayOnWay();
        if (vtTo.Near(default) || IsTargetInDistance(vtTo, c_flJoyAutoRange))
            return false;
        if (m_nJoyAutoWaitCount == 0)
            SetDestination(new(vtTo, c_flJoyAutoRange));
        ShowPace(Math.Min(m_nJoyAutoWaitCount, c_nJoyAutoRamp) / (float)c_nJoyAutoRamp);
        if (m_nJoyAutoWaitCount >= c_nJoyAutoRamp)
        {
            if (m_bJoyAutoMove)
                SetDestination(new(vtTo, c_flJoyAutoRange)); // the path continues to its next point
            m_bJoyAutoMove = true;
            ToUI.OnEventJoystickStartAutoMove();
        }
        m_nJoyAutoWaitCount = Math.Max(1, m_nJoyAutoWaitCount + Time.Beat);
        return true;
    }

    bool StayOnWay()
    {
        if (IsTargetInDistance(MovePos, c_flJoyAutoRange))
        {
            ResetPathOfNavMeshAgent();
            return false;
        }
        if (m_bAcceleration)
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        return true;
    }

    /// <summary>Changes the pace by one step between walking and running.</summary>
    public void CheckJoystickMove()
    {
        if (IsTransformationStateMonster() && m_csTransformationMonster != null && m_csTransformationMonster.MonsterInfo is { } monster)
            ChangeHeroMoveSpeed((m_bWalk ? monster.MoveSpeed : monster.BattleMoveSpeed) / 100);
        else if (m_bWalk)
        {
            ChangeHeroMoveSpeed(SpeedOfPace);
            if (m_flJoysticWalk == 0)
                return;
            ResetAccelerationLook();
            ShowPace(Math.Max(m_flJoysticWalk - c_flPaceStep, 0));
        }
        else if (m_flJoysticWalk != 1)
        {
            ShowPace(Math.Min(m_flJoysticWalk + c_flPaceStep, 1));
            ChangeHeroMoveSpeed(SpeedOfPace);
        }
    }

    float SpeedOfPace => 2 + 4 * m_flJoysticWalk;

    void ShowPace(float flPace)
    {
        m_flJoysticWalk = flPace;
        if (m_animator != null)
            m_animator.Set(c_strAnimMove, flPace);
    }

    // Dashing

    void ShowDash()
    {
        if (m_flDashTime > c_flDashInterval)
        {
            PlayOnMe(c_strDashEffect, c_flDashEffectTime);
            m_flDashTime = 0;
            if (m_nDashMotionCount++ >= c_nDashesToMotion)
            {
                m_nDashMotionCount = 0;
                if (m_animator != null)
                    m_animator.Trigger(c_strAnimDashMotion);
            }
        }
        m_flDashTime += Time.Delta;
    }

    void PlayOnMe(string strEffect, float flSeconds)
    {
        var pool = CsEffectPoolManager.Instance;
        if (pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.User, Node, Node.Position, strEffect, flSeconds);
    }

    public void NetEventAccelerationStarted()
    {
        if (!HasRunLongEnough)
            return;
        m_bAcceleration = true;
        var camera = World.InGameCamera;
        if (IsStoryDungeon)
        {
            if (m_enState == EnState.MoveByJoystic && camera != null)
                camera.PostProcessingStart(bBlur: true, bMotionBlur: true, 0.5f);
            if (m_enState == EnState.MoveByJoystic)
                ChangeDungeonCamera(EnCameraPlay.Acceleartion);
        }
        else if (IsTransformationStateNone())
            BeginDash(camera);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    /// <summary>
    /// Only such a run gets faster. If this one is shorter, the server was speaking of an earlier run, which ended before the news arrived.
    /// </summary>
    bool HasRunLongEnough => m_bMoving && Time.Real - m_flPaceSince > Config.AccelerationRequiredMoveDuration - c_flClockTolerance;

    void BeginDash(CsInGameCamera? camera)
    {
        if (!Data.JoysticWalk)
            PlayOnMe(c_strDashEffect, c_flDashEffectTime);
        if (camera != null)
        {
            if (!Data.JoysticWalk)
                camera.PostProcessingStart(bBlur: false, bMotionBlur: true, 0.2f);
            camera.ChangeDashState(EnDashState.Dash);
        }
        if (m_animator != null)
            m_animator.ResetTrigger(c_strAnimDashMotion);
        (m_flDashTime, m_flAccelerationValue) = (0, 0);
    }

    static void ChangeDungeonCamera(EnCameraPlay enCameraPlay)
    {
        if (World.InGameDungeonCamera != null)
            World.InGameDungeonCamera.ChangeDungeonCameraState(enCameraPlay);
    }

    public void ResetAccelerate()
    {
        if (m_bAcceleration && IsStoryDungeon)
            ChangeDungeonCamera(EnCameraPlay.Normal);
        else if (m_bAcceleration)
        {
            if (World.InGameCamera != null)
                World.InGameCamera.ChangeDashState(EnDashState.DashEnd);
            (m_flDashTime, m_nDashMotionCount) = (0, 0);
        }
        (m_flTrapMoveSpeed, m_bAcceleration) = (0, false);
        ResetAccelerationLook();
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    void ResetAccelerationLook()
    {
        m_flAccelerationValue = 0;
        if (m_animator != null)
            m_animator.Set(c_strAnimAcceleration, 0f);
    }

    /// <summary>The running animation has started: the hero faces the direction of movement again.</summary>
    public void OnAnimRun() => TurnByAgent(true);
}
