/*
 * Turns touches, state changes, dashes and the hero's movement into the values of an orbit, and
 * those into the camera's place. AfterUpdate sets the order for each frame: touch first, then
 * automatic changes, then the position, and the shake last. These steps share the orbit's fields,
 * mostly written through ChangeCameraValue and Turn and read by Orbit. While a script or a shake
 * holds the camera, ChangeCameraValue and ChangeRightandLeftValue do nothing. ChangeCamera starts
 * coroutines that work on the same fields over several frames.
 */
namespace Mrvn;

// How the orbit changes from frame to frame, and the resulting camera position.
public partial class CsInGameCamera
{
    const float c_flCameraDragSpeed = 0.002f;
    const float c_flZoomPixels = 1000;
    /// <summary>
    /// Limits in radians for dragging m_flUpAndDownValue. Orbit subtracts that value from the
    /// pitch, so a higher one means a smaller pitch.
    /// </summary>
    const float c_flLowestPitch = -0.6f;
    const float c_flHighestPitch = 0.3f;

    // Delays and speeds in auto mode
    const float c_flAutoDelay = 3;
    /// <summary>
    /// Used twice by LevelPitch: as the wait after the hero becomes idle, and as the time over
    /// which the levelling speeds up.
    /// </summary>
    const float c_flPitchDelay = 1.5f;
    /// <summary>
    /// Growth of m_flDashTime per second. It runs from 0 to 1, so a dash takes 4 seconds to reach
    /// its full effect.
    /// </summary>
    const float c_flDashPace = 0.25f;

    const float c_flFollowPace = 10;

    float m_flDelayWatingTime;
    float m_flDashTime;
    EnDashState m_enDashState;
    float m_flAutoDelayTime;
    /// <summary>
    /// Share of the remaining way turned per second. FollowHero and TurnTo both set it just before
    /// they turn.
    /// </summary>
    float m_flAutoCameraSpeed = 4;
    /// <summary>
    /// The last time LevelPitch saw the hero busy.
    /// </summary>
    float m_flAutoUpDownStartTime;
    /// <summary>
    /// Not a delay but the seconds for which the pitch has been levelling; 0 starts again gently.
    /// </summary>
    float m_flAutoUpDownDelayTime;

    static CsTouchInfo Touch => CsTouchInfo.Instance;

    /// <summary>A script or a shake controls the camera, so it doesn't move automatically.</summary>
    bool IsHeld => m_bZoom || m_bShaking;

    // Runs after everything else has moved; otherwise the picture would jitter.
    protected override void AfterUpdate()
    {
        if (Hero == null)
            return;
        if (m_trCameraTarget == null)
        {
            m_trCameraTarget = Hero;
            return;
        }
        // A frame that zooms doesn't also turn the camera.
        if (!ZoomByTouch())
            DragByTouch();
        if (!m_bFirstEnter)
            MoveByItself();
        // The shake adds to the position set here, so it must come afterwards.
        UpdateCameraPos();
        Shake();
    }

    void MoveByItself()
    {
        // Until the new state is reached, dashing and following wait, because they would pull at
        // the same values.
        if (m_bChangeNewState)
        {
            ApproachState(m_enCameraMode == EnCameraMode.Camera2D ? m_QuarterViewState : m_AutoState);
            return;
        }
        Dash();
        if (m_enCameraMode == EnCameraMode.CameraAuto)
            FollowHero();
    }

    void ApproachState(CsCameraValue to)
    {
        // The rate grows from 0 to 1 over the duration. A duration of 0 gives 1 at once, which
        // also avoids dividing by zero.
        var flRate = to.Duration == 0 ? 1 : m_flDelayWatingTime / to.Duration;
        foreach (var (enType, flTo) in (ReadOnlySpan<(EnCameraValueType, float)>)
        [
            (EnCameraValueType.HeightOffset, to.HeightOffset),
            (EnCameraValueType.ForwardOffset, to.ForwardOffset),
            (EnCameraValueType.WidthOffset, to.WidthOffset),
            (EnCameraValueType.Pivot2D_X, to.Pivot2D_X), (EnCameraValueType.Pivot2D_Y, to.Pivot2D_Y), (EnCameraValueType.Length, to.Length),
            (EnCameraValueType.Height, to.Height),
            (EnCameraValueType.ScreenYHeight, to.ScreenYHeight),
            (EnCameraValueType.UpAndDown, to.UpAndDown),
            (EnCameraValueType.Zoom, to.Zoom), (EnCameraValueType.FieldOfView, to.FieldOfView),
        ])
            ChangeCameraValue(enType, flTo, flRate);
        // The time runs on even while the camera is held and ChangeCameraValue refuses to move
        // anything.
        m_flDelayWatingTime += Time.Delta;
        if (m_flDelayWatingTime < to.Duration)
            return;
        (m_bChangeNewState, m_flDelayWatingTime) = (false, 0);
        SetCameraValue(to);
    }

    ref float ValueOf(EnCameraValueType enType)
    {
        switch (enType)
        {
            case EnCameraValueType.HeightOffset: return ref m_flHeightOffset;
            case EnCameraValueType.WidthOffset: return ref m_flWidthOffset;
            case EnCameraValueType.ForwardOffset: return ref m_flForwardOffset;
            case EnCameraValueType.ZoomOffset: return ref m_flZoomOffset;
            case EnCameraValueType.Length: return ref m_flLength;
            case EnCameraValueType.Height: return ref m_flHeight;
            case EnCameraValueType.ScreenYHeight: return ref m_flScreenYHeight;
            case EnCameraValueType.Pivot2D_X: return ref m_flPivot2D_X;
            case EnCameraValueType.Pivot2D_Y: return ref m_flPivot2D_Y;
            case EnCameraValueType.UpAndDown: return ref m_flUpAndDownValue;
            case EnCameraValueType.RightAndLeft: return ref m_flRightAndLeftValue;
            case EnCameraValueType.Zoom: return ref m_flZoom;
            default: return ref m_flFieldOfView;
        }
    }

    /// <summary>
    /// Moves a value part of the way to a target, once per frame. Returns false if it is already there or the camera is held.
    /// </summary>
    public bool ChangeCameraValue(EnCameraValueType enType, float flTo, float flRate)
    {
        // An undefined type must stop here, since ValueOf would hand out the field of view for it.
        if (IsHeld || !Enum.IsDefined(enType))
            return false;
        ref var flValue = ref ValueOf(enType);
        if (flValue == flTo)
            return false;
        // The arguments are swapped: the power is the share of the way that remains. From 0 to 1
        // at rate 0.25, a BeatShare of 1 leaves 0.75 and gives 0.25; a BeatShare of 2 leaves
        // 0.5625, just like two steps of 1.
        flValue = float.Lerp(flTo, flValue, MathF.Pow(1 - Math.Clamp(flRate, 0, 1), Time.BeatShare));
        return true;
    }

    // Touch input

    bool ZoomByTouch()
    {
        if (m_bZoom || !Touch.ZoomByTouch)
            return false;
        // The first touch only ends the entry view; its zoom isn't applied.
        if (m_bFirstEnter)
            FirstEnterCamera(false);
        else
            m_flZoom = Math.Clamp(m_flZoom + Touch.ZoomDelta / c_flZoomPixels, m_flMaxZoom, m_flMinZoom);
        return true;
    }

    void DragByTouch()
    {
        if (!Touch.DragByTouch)
            return;
        // While m_bZoom is set, the way is taken but dropped.
        var vtWay = Touch.TakeDragWay();
        if (m_bZoom)
            return;
        if (m_bFirstEnter)
            FirstEnterCamera(false);
        Turn(vtWay.X * c_flCameraDragSpeed * 2);
        // A value already outside the limits widens them, so the view doesn't jump. At 0.5 the
        // upper limit is 0.5; after dragging to 0.4 it is 0.4, until the normal range is reached.
        if (m_enCameraMode != EnCameraMode.Camera2D)
            m_flUpAndDownValue = Math.Clamp(
                m_flUpAndDownValue + vtWay.Y * c_flCameraDragSpeed,
                Math.Min(c_flLowestPitch, m_flUpAndDownValue),
                Math.Max(c_flHighestPitch, m_flUpAndDownValue)
            );
    }

    void Turn(float flAngle)
    {
        // Floor, unlike a remainder, also brings negative angles into the turn: -0.1 becomes
        // c_flTurn - 0.1.
        var flTurned = m_flRightAndLeftValue + flAngle;
        m_flRightAndLeftValue = flTurned - MathF.Floor(flTurned / c_flTurn) * c_flTurn;
    }

    /// <summary>
    /// Only bIncrease decides the direction; the sign of flStep is ignored.
    /// </summary>
    public void ChangeRightandLeftValue(float flStep, bool bIncrease)
    {
        if (!IsHeld)
            Turn(bIncrease ? MathF.Abs(flStep) : -MathF.Abs(flStep));
    }

    /// <summary>Turns a little towards a direction, taking the shorter way.</summary>
    void ChangeRightAndLeft(float flTo)
    {
        var flWay = flTo - m_flRightAndLeftValue;
        if (MathF.Abs(flWay) <= 0.01f)
            return;
        // A way of 0.9 turns becomes -0.1. One correction is enough only if both angles lie within
        // the same turn.
        if (MathF.Abs(flWay) > c_flTurn / 2)
            flWay -= MathF.CopySign(c_flTurn, flWay);
        var flStep = flWay * Math.Clamp(m_flAutoCameraSpeed * Time.Delta, 0, 1);
        ChangeRightandLeftValue(flStep, flStep > 0);
    }

    // Following the hero automatically

    void FollowHero()
    {
        // A touch restarts the wait of c_flAutoDelay, so the camera doesn't work against the
        // player's fingers.
        if (Touch.Touching || Touch.ZoomByTouch)
            (m_flAutoUpDownDelayTime, m_flAutoDelayTime) = (0, Time.Now);
        if (IsHeld || Time.Now <= m_flAutoDelayTime + c_flAutoDelay || World.IngameManagement is not { } scene)
            return;
        LevelPitch(scene.IsHeroStateIdle());
        if (!scene.IsHeroStateIdle() && ChooseTurnSpeed(scene) is { } flSpeed)
        {
            m_flAutoCameraSpeed = flSpeed;
            ChangeRightAndLeft(HeroYaw);
        }
    }

    void LevelPitch(bool bIdle)
    {
        if (!bIdle)
            (m_flAutoUpDownDelayTime, m_flAutoUpDownStartTime) = (0, Time.Now);
        else if (Time.Now > m_flAutoUpDownStartTime + c_flPitchDelay)
        {
            // The rate reaches 1 after c_flPitchDelay, so the pitch then lands exactly on 0.2.
            ChangeCameraValue(EnCameraValueType.UpAndDown, 0.2f, m_flAutoUpDownDelayTime / c_flPitchDelay);
            m_flAutoUpDownDelayTime = m_flAutoUpDownDelayTime >= c_flPitchDelay ? 0 : m_flAutoUpDownDelayTime + Time.Delta;
        }
    }

    // Null means no turn: the camera shouldn't swing round when the hero runs towards it or away from it.
    static float? ChooseTurnSpeed(IIngameManagement scene)
    {
        // The order matters: an attack outranks the joystick's angle. Without one, an angle of
        // -1.2 gives null, while 0.3 gives 0.5 when dragging and otherwise 4, unless the second
        // case applies.
        var data = CsGameData.Instance;
        if (scene.IsHeroStateAttack())
            return data.JoystickDragging ? null : 13;
        if (scene.IsHeroStateNoJoyOfMove() || (data.JoystickDown && !data.JoystickDragging))
            return 2;
        return MathF.Abs(data.JoystickAngle) is > 0.5f and < 2.5f ? null : data.JoystickDragging ? 0.5f : 4;
    }

    // Zooming out while the hero dashes

    public void ChangeDashState(EnDashState enDashState) => (m_enDashState, m_flDashTime) = (enDashState, 0);

    void Dash()
    {
        if (m_enDashState == EnDashState.None || IsHeld)
            return;
        var bEnd = m_enDashState == EnDashState.DashEnd;
        var b2D = m_enCameraMode == EnCameraMode.Camera2D;
        if (m_flDashTime <= 1)
        {
            // Orbit subtracts the offset from its distance factor, so 2D moves away, while the
            // other mode moves closer but widens the field of view by 15 degrees.
            ChangeCameraValue(EnCameraValueType.ZoomOffset, bEnd ? 0 : b2D ? -0.2f : 0.2f, m_flDashTime);
            if (bEnd || !b2D)
                ChangeCameraValue(EnCameraValueType.FieldOfView, m_AutoState.FieldOfView + (bEnd ? 0 : 15), m_flDashTime);
            m_flDashTime += Time.Delta * c_flDashPace;
        }
        else if (bEnd)
            (m_enDashState, m_flZoomOffset, m_flFieldOfView) = (EnDashState.None, 0, m_AutoState.FieldOfView);
    }

    // Position

    protected void UpdateCameraPos()
    {
        if (m_trCameraTarget == null || m_camera == null)
            return;
        // Orbit also sets m_vtCenter, which LookAt needs below. It advances m_flLift through
        // OverGround too, so an extra call in a frame speeds up the lift.
        var vtTo = Orbit(m_trCameraTarget, out _);
        Node.Position = m_bHeightMapPlay && !m_bFirstEnter ? AboveGround(vtTo) : vtTo;
        m_camera.FieldOfView = m_flFieldOfView;
        Node.LookAt(m_vtCenter);
    }

    /// <param name="vtShift">how far the picture is shifted; already included in the centre</param>
    protected Vector3 Orbit(Node trTarget, out Vector3 vtShift)
    {
        m_vtCenter = trTarget.Position + trTarget.Forward * m_flForwardOffset + trTarget.Up * m_flScreenYHeight
            + new Vector3(0, m_flHeightOffset + m_flHeightPlayerCenter, m_flWidthOffset);
        // The camera's basic offset is m_flLength along both ground axes and m_flHeight up. Length
        // 2 and height 1 give a radius of 3 and a pitch of asin(1/3), about 19.5 degrees. They
        // must not both be 0, or the division gives NaN.
        var flRadius = MathF.Sqrt(2 * m_flLength * m_flLength + m_flHeight * m_flHeight);
        var flPitch = MathF.Asin(m_flHeight / flRadius) - (m_flUpAndDownValue + m_flUpAndDownOffest);
        var vtOffset = Vector3.Transform(
            new(0, 0, -flRadius),
            Pose.Rotation(new(float.RadiansToDegrees(flPitch), float.RadiansToDegrees(m_flRightAndLeftValue), 0))
        );
        var vtView = new Vector3(-vtOffset.X, 0, -vtOffset.Z);
        // Directly above the centre there is no horizontal view direction, and normalizing zero
        // would give NaN; the picture then isn't shifted.
        vtView = vtView.Length() > 0.00001f ? Vector3.Normalize(vtView) : default;
        vtShift = vtView * m_flPivot2D_Y + new Vector3(vtView.Z, 0, -vtView.X) * m_flPivot2D_X;
        m_vtCenter += vtShift;
        // A zoom sum of 1 keeps the radius, 1.5 halves it and 0.8 makes it 1.2 times as long.
        // OverGround reads m_vtCenter, so the shift must already be in it.
        return OverGround(vtOffset * (2 - (m_flZoom + m_flZoomOffset)));
    }

    /// <summary>Moves the camera smoothly on behalf of a script. A touch by the player cancels it.</summary>
    public void ChangeCamera(bool bUpDown, bool bRightLeft, bool bZoom, float flUpDown, float flRightLeft, float flZoom, float flSeconds)
    {
        if (bUpDown)
        {
            m_flAutoUpDownDelayTime = 0;
            Run(Approach(EnCameraValueType.UpAndDown, flUpDown, flSeconds));
        }
        if (bRightLeft)
        {
            // Keeps FollowHero from turning the camera back behind the hero for c_flAutoDelay. The
            // turn takes one second at most, whatever flSeconds says.
            m_flAutoDelayTime = Time.Now;
            Run(TurnTo(flRightLeft));
        }
        if (bZoom)
            Run(Approach(EnCameraValueType.Zoom, flZoom, flSeconds));
    }

    static bool IsTouched => Touch.Touching || Touch.ZoomByTouch;

    IEnumerator<Wait> Approach(EnCameraValueType enType, float flTo, float flSeconds)
    {
        // During a shake ChangeCameraValue would refuse each step, and the time would pass unused.
        yield return Wait.Until(() => !m_bShaking);
        for (var flTime = 0f; flTime <= flSeconds; flTime += Time.Delta)
        {
            yield return Wait.EndOfFrame;
            // With 0 seconds the loop runs once at rate 1 and so jumps to the target.
            ChangeCameraValue(enType, flTo, flSeconds == 0 ? 1 : flTime / flSeconds);
            if (IsTouched)
                yield break;
        }
    }

    IEnumerator<Wait> TurnTo(float flTo)
    {
        for (var flTime = 0f; flTime < 1; flTime += Time.Delta)
        {
            yield return Wait.EndOfFrame;
            m_flAutoCameraSpeed = 4;
            ChangeRightAndLeft(flTo);
            if (IsTouched)
                yield break;
        }
    }
}
