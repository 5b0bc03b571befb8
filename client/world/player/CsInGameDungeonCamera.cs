namespace Mrvn;

/// <summary>
/// The camera for dungeons with staged fights. Each mode moves the orbit's values in its own way: towards the dungeon's default view, close
/// to a hero who comes running in, or around a victorious hero. Between these, the tomb and the ship use the same view as the open world,
/// while the story dungeons and Zivezo's room have a fixed one.
/// </summary>
public class CsInGameDungeonCamera : CsInGameCamera
{
    /// <summary>The direction of the path through a dungeon, unless specified otherwise: a quarter turn to the right.</summary>
    const float c_flRight = 1.57079f;
    const float c_flBlendTime = 2, c_flClearTime = 3;
    const float c_flTameNearClipPlane = 2;

    // Metres around the hero and around a boss that stay in focus.
    const float c_flSharpHero = 2, c_flSharpBoss = 5;

    // The bone of a tamed monster that the camera looks at while the hero rides it.
    const string c_strSaddle = "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 R Thigh";

    static readonly CsCameraValue s_still = new(
        Duration: c_flBlendTime,
        HeightOffset: 1,
        ForwardOffset: 0,
        Height: 5.5f,
        ScreenYHeight: 0.1f,
        RightAndLeft: c_flRight,
        FieldOfView: 40
    );

    CsCameraValue m_default = s_still;
    CsCameraValue m_startAction = s_still;
    CsDungeonKind? m_kind;
    float m_flTransitionTime;

    /// <summary>When the camera starts moving in for an entrance. Until then it stands still.</summary>
    float m_flStartTime;

    /// <summary>The object in focus while everything else is blurred; null for the hero.</summary>
    Node? m_trFocus;

    /// <summary>Whether the hero is riding a tamed monster.</summary>
    bool m_bTaming;

    /// <summary>The direction in which the camera ends up after the victory scene.</summary>
    float m_flClearYaw;

    bool IsStory => m_kind is { View: EnDungeonView.Directed };

    /// <summary>These use the open-world view; only the entrance and the end are staged.</summary>
    bool IsOpen => m_kind is { View: EnDungeonView.Staged };

    bool IsStaged => m_kind is { View: not EnDungeonView.Road };

    protected override void Created()
    {
        base.Created();
        CsIngameData.Instance.InGameDungeonCamera = this;
    }

    protected override void Started()
    {
        m_kind = CsDungeonKind.Now;
        if (IsOpen)
        {
            base.Started();
            m_default = s_still with { HeightOffset = 0 };
        }
        else if (IsStaged)
        {
            // These dungeons are viewed along the path that leads through them.
            m_default = s_still with { RightAndLeft = YawOf(m_kind!.StartYaw) };
            SetCameraValue(m_default);
            (m_flRightAndLeftValue, m_flHeightPlayerCenter, m_trCameraTarget) = (m_default.RightAndLeft, 0, Hero);
        }
        if (IsStaged)
            ChangeDungeonCameraState(EnCameraPlay.Normal);
    }

    static float YawOf(float flDegrees) => float.DegreesToRadians((flDegrees % 360 + 360) % 360);

    protected override void Destroyed()
    {
        if (CsIngameData.Instance.InGameDungeonCamera == this)
            CsIngameData.Instance.InGameDungeonCamera = null;
        base.Destroyed();
    }

    // Modes

    /// <param name="bHangOn">in a story dungeon: the hero is on a tamed monster or about to mount it</param>
    public void ChangeDungeonCameraState(EnCameraPlay enCameraPlay, bool bHangOn = false)
    {
        if (!IsStaged || (IsStory && (enCameraPlay, bHangOn) == (m_enDungeonCameraPlay, m_bTaming)))
            return;
        m_flTransitionTime = 0;
        if (IsStory)
            LeavePlay();
        m_trCameraTarget = Hero;
        if (IsStory)
            EnterPlayOfTale(enCameraPlay);
        else
            m_flHeightPlayerCenter = IsOpen ? CsIngameData.Instance.HeroCenter : 0;
        if (IsStory || IsOpen)
            BeginEntrance(enCameraPlay);
        Sharpen(enCameraPlay);
        if (enCameraPlay == EnCameraPlay.Clear && Hero != null)
            m_flClearYaw = YawOf(Hero.Angles.Y + 180);
        (m_enDungeonCameraPlay, m_bTaming) = (enCameraPlay, bHangOn);
    }

    /// <summary>Blurs the background during an entrance, a charge or a boss's appearance.</summary>
    void Sharpen(EnCameraPlay enCameraPlay)
    {
        m_trFocus = enCameraPlay == EnCameraPlay.BossAppear ? CsIngameData.Instance.TargetTransform : null;
        if (m_camera != null)
            m_camera.Lens = enCameraPlay switch
            {
                EnCameraPlay.EnterAction1 or EnCameraPlay.EnterAction2 when IsStory || IsOpen => c_flSharpHero,
                EnCameraPlay.Acceleartion when IsStory => c_flSharpHero,
                EnCameraPlay.BossAppear when IsStory => c_flSharpBoss,
                _ => 0,
            };
    }

    void LeavePlay()
    {
        if (m_enDungeonCameraPlay == EnCameraPlay.BossDead)
            Time.Scale = 1;
        if (m_enDungeonCameraPlay != EnCameraPlay.Domination)
            return;
        ResetNearClipPlane();
        if (!m_bTaming)
            CsGameEventToUI.Instance.OnEventHideMainUI(false);
    }

    void EnterPlayOfTale(EnCameraPlay enCameraPlay)
    {
        switch (enCameraPlay)
        {
            case EnCameraPlay.None or EnCameraPlay.Normal:
                Time.Scale = 1;
                if (m_bTaming)
                    LookAtSaddle();
                break;
            case EnCameraPlay.Acceleartion:
                LookAhead();
                break;
            case EnCameraPlay.BossAppear:
                // Over the hero's shoulder: the hero has just been placed in front of the boss.
                (
                    m_flZoom,
                    m_flScreenYHeight,
                    m_flUpAndDownValue,
                    m_flForwardOffset,
                    m_flLength,
                    m_flHeight,
                    m_flPivot2D_X,
                    m_flPivot2D_Y
                ) = (1, 1.8f, 0, 7, 3.5f, 0, 0, 0.9f);
                (m_flFieldOfView, m_flRightAndLeftValue) = (
                    m_default.FieldOfView,
                    Hero == null ? m_flRightAndLeftValue : YawOf(Hero.Angles.Y)
                );
                break;
            case EnCameraPlay.BossDead:
                Time.Scale = 0.5f;
                break;
            case EnCameraPlay.Domination:
                CsGameEventToUI.Instance.OnEventHideMainUI(true);
                if (m_camera != null)
                    m_camera.Near = c_flTameNearClipPlane;
                m_flScreenYHeight = 0.1f;
                break;
        }
    }

    /// <summary>A model can define where the camera looks while it runs.</summary>
    void LookAhead()
    {
        var pivot = Hero == null || Hero.Find<CsHero>() is not CsHero hero ? null : hero.HeroPivot;
        var target = pivot == null ? null : pivot.Find("RunTarget");
        if (target != null)
            m_trCameraTarget = target;
    }

    void LookAtSaddle()
    {
        var monster = CsIngameData.Instance.TameMonster;
        var saddle = monster == null ? null : monster.Node.Find(c_strSaddle);
        if (saddle == null || Hero == null)
            return;
        m_trCameraTarget = saddle;
        m_flScreenYHeight = m_flHeightPlayerCenter - (saddle.Position.Y - Hero.Position.Y);
    }

    void BeginEntrance(EnCameraPlay enCameraPlay)
    {
        const float c_flFirstDelay = 1.3f, c_flSecondDelay = 0.2f;
        if (enCameraPlay == EnCameraPlay.EnterAction1)
            (m_flHeight, m_flLength, m_flZoom, m_flScreenYHeight) = (1, 2.5f, 1.25f, 0.6f);
        if (enCameraPlay is not (EnCameraPlay.EnterAction1 or EnCameraPlay.EnterAction2))
            return;
        m_startAction = s_still with { Length = m_flLength, Height = m_flHeight, ScreenYHeight = m_flScreenYHeight, Zoom = m_flZoom };
        m_flStartTime = Time.Now + (enCameraPlay == EnCameraPlay.EnterAction1 ? c_flFirstDelay : c_flSecondDelay);
    }

    // Frame update

    protected override void AfterUpdate()
    {
        if (Hero == null)
            return;
        if (m_trCameraTarget == null)
        {
            m_trCameraTarget = Hero;
            return;
        }
        if (
            IsOpen
            && m_enDungeonCameraPlay
                is not (EnCameraPlay.Normal or EnCameraPlay.EnterAction1 or EnCameraPlay.EnterAction2 or EnCameraPlay.Clear)
        )
        {
            base.AfterUpdate();
            return;
        }
        if (IsStory)
            m_flHeightPlayerCenter = 0;
        if (IsStory && m_enDungeonCameraPlay == EnCameraPlay.AttackRush)
            return;
        Blend();
        PlaceBesideCentre();
        Shake();
    }

    void Blend()
    {
        if (m_enDungeonCameraPlay == EnCameraPlay.Clear && IsStaged)
            DungeonClear();
        else if (!IsStory && !IsOpen)
            return;
        else if (m_enDungeonCameraPlay is EnCameraPlay.EnterAction1 or EnCameraPlay.EnterAction2)
            EnterAction(m_enDungeonCameraPlay);
        else if (m_enDungeonCameraPlay == EnCameraPlay.Normal)
            CameraDefault();
        else if (m_enDungeonCameraPlay == EnCameraPlay.Acceleartion)
            Accelerate();
        else if (m_enDungeonCameraPlay == EnCameraPlay.Domination)
            Domination();
    }

    void Approach(float flRate, params ReadOnlySpan<(EnCameraValueType Type, float To)> values)
    {
        foreach (var (enType, flTo) in values)
            ChangeCameraValue(enType, flTo, flRate);
    }

    void CameraDefault()
    {
        if (IsStory && !m_bTaming)
            m_trCameraTarget = Hero;
        var flRate = m_flTransitionTime / c_flBlendTime;
        Approach(flRate,
            (EnCameraValueType.HeightOffset, m_default.HeightOffset),
            (EnCameraValueType.ForwardOffset, m_default.ForwardOffset),
            (EnCameraValueType.Pivot2D_X, m_default.Pivot2D_X),
            (EnCameraValueType.Pivot2D_Y, m_default.Pivot2D_Y),
            (EnCameraValueType.WidthOffset, m_default.WidthOffset),
            (EnCameraValueType.Length, m_default.Length),
            (EnCameraValueType.Height, m_default.Height),
            (EnCameraValueType.ScreenYHeight, m_default.ScreenYHeight),
            (EnCameraValueType.UpAndDown, m_default.UpAndDown),
            (EnCameraValueType.Zoom, m_default.Zoom), (EnCameraValueType.FieldOfView, m_default.FieldOfView));
        if (IsStory)
            ChangeCameraValue(EnCameraValueType.RightAndLeft, NearestTurn(m_default.RightAndLeft), flRate);
        m_flTransitionTime += Time.Delta;
        if (m_flTransitionTime < c_flBlendTime)
            return;
        m_flTransitionTime = 0;
        SetCameraValue(m_default);
        if (IsOpen)
            m_enDungeonCameraPlay = EnCameraPlay.None;
    }

    /// <summary>The same direction, expressed so that the camera takes the shorter way.</summary>
    float NearestTurn(float flYaw) => flYaw + MathF.Round((m_flRightAndLeftValue - flYaw) / MathF.Tau) * MathF.Tau;

    /// <summary>Low behind the running hero.</summary>
    void Accelerate()
    {
        const float c_flGoesOnFrom = 0.8f;
        Approach(m_flTransitionTime / c_flBlendTime,
            (EnCameraValueType.HeightOffset, m_default.HeightOffset),
            (EnCameraValueType.ForwardOffset, m_default.ForwardOffset),
            (EnCameraValueType.Pivot2D_X, m_default.Pivot2D_X),
            (EnCameraValueType.Pivot2D_Y, m_default.Pivot2D_Y),
            (EnCameraValueType.WidthOffset, -0.75f),
            (EnCameraValueType.Length, 3.5f),
            (EnCameraValueType.Height, 1.3f),
            (EnCameraValueType.ScreenYHeight, -0.75f),
            (EnCameraValueType.UpAndDown, 0),
            (EnCameraValueType.Zoom, 1.65f),
            (EnCameraValueType.FieldOfView, 80)
        );
        m_flTransitionTime += Time.Delta;
        if (m_flTransitionTime >= c_flBlendTime)
            m_flTransitionTime = c_flGoesOnFrom;
    }

    /// <summary>Moves closer to the hero who has just entered, then back to the player's own view.</summary>
    void EnterAction(EnCameraPlay enCameraPlay)
    {
        if (Time.Now < m_flStartTime)
            return;
        var (flSeconds, flLength, flHeight, flScreenYHeight, flZoom) =
            enCameraPlay == EnCameraPlay.EnterAction1 ? (1.2f, 3.5f, 2.2f, 0.3f, 1.05f) : (0.6f, 7, 5.5f, 0.1f, 1.15f);
        var (from, flRate) = (m_startAction, Math.Clamp(m_flTransitionTime / flSeconds, 0, 1));
        (m_flLength, m_flHeight) = (float.Lerp(from.Length, flLength, flRate), float.Lerp(from.Height, flHeight, flRate));
        (m_flScreenYHeight, m_flZoom) = (float.Lerp(from.ScreenYHeight, flScreenYHeight, flRate), float.Lerp(from.Zoom, flZoom, flRate));
        m_flTransitionTime = Math.Min(flSeconds, m_flTransitionTime + Time.Delta);
    }

    /// <summary>Circles round the victorious hero until the camera faces him.</summary>
    void DungeonClear()
    {
        var flRate = Math.Clamp(m_flTransitionTime / c_flClearTime, 0, 1);
        (m_flForwardOffset, m_flUpAndDownValue, m_flHeight, m_flPivot2D_X) = (0.25f - 0.25f * flRate, 0.2f - 0.2f * flRate, 0, 0);
        (m_flLength, m_flPivot2D_Y, m_flWidthOffset) = (3.5f - 0.5f * flRate, 0.9f + 1.4f * flRate, 0.3f * flRate - 0.3f);
        (m_flZoom, m_flScreenYHeight) = (1.38f - 0.38f * flRate, 0.3f + 0.23f * flRate);
        m_flRightAndLeftValue = m_flClearYaw + (IsStory ? 1.7292099f : 1.6f) * (1 - flRate);
        m_flTransitionTime = Math.Min(c_flClearTime, m_flTransitionTime + Time.Delta);
    }

    void Domination()
    {
        const float c_flSlow = 40;
        Approach(m_flTransitionTime / c_flSlow,
            (EnCameraValueType.ForwardOffset, 2.5f),
            (EnCameraValueType.Length, 8),
            (EnCameraValueType.ScreenYHeight, 0.1f),
            (EnCameraValueType.UpAndDown, 0.1f),
            (EnCameraValueType.RightAndLeft, NearestTurn(m_default.RightAndLeft + 2.7f - c_flRight)), (EnCameraValueType.Zoom, 1.2f));
        m_flTransitionTime = Math.Min(m_default.Duration, m_flTransitionTime + Time.Delta);
    }

    /// <summary>As in the open world, except that shifting the picture moves the camera instead of the point it looks at.</summary>
    void PlaceBesideCentre()
    {
        if (m_camera == null)
            return;
        var vtCamera = Orbit(m_trCameraTarget!, out var vtShift);
        m_vtCenter -= vtShift;
        Node.Position = vtCamera;
        m_camera.FieldOfView = m_flFieldOfView;
        m_camera.Focus = m_trFocus == null ? null : m_trFocus.Position + Vector3.UnitY;
        Node.LookAt(m_vtCenter);
    }
}
