using System.Globalization;

namespace Mrvn;

public enum EnDashState { None, Dash, DashEnd }
public enum EnCameraPlay { None, Normal, Acceleartion, AttackRush, EnterAction1, EnterAction2, BossAppear, BossDead, Domination, Clear }

/// <summary>
/// Follows the hero on an orbit described by a few values. The mode decides what changes them: in auto mode the camera turns to stay behind
/// the hero, in free mode the player drags it, and the quarter view looks down at an angle. Angles are in radians.
/// </summary>
public partial class CsInGameCamera : Component
{
    /// <summary>The values that can be animated by name.</summary>
    public enum EnCameraValueType
    {
        HeightOffset,
        WidthOffset,
        ForwardOffset,
        ZoomOffset,
        Length,
        Height,
        ScreenYHeight,
        Pivot2D_X,
        Pivot2D_Y,
        UpAndDown,
        RightAndLeft,
        Zoom,
        FieldOfView,
    }

    /// <summary>One set of values for the orbit.</summary>
    public record CsCameraValue(
        float Duration = 3, float HeightOffset = 0, float WidthOffset = 0, float ForwardOffset = 0.15f, float Length = 7, float Height = 5,
        float ScreenYHeight = 0,
        float Pivot2D_X = 0,
        float Pivot2D_Y = 0,
        float UpAndDown = 0,
        float RightAndLeft = 1.57079f,
        float Zoom = 1.15f,
        float FieldOfView = 45);

    /// <summary>A full turn. The camera's angles wrap around here.</summary>
    protected const float c_flTurn = 6.28f;
    const float c_flRadians = 0.017453292f;
    const float c_flNearClipPlane = 0.5f;
    const float c_flCloseUpNearClipPlane = 0.8f;
    const float c_flCloseUpFieldOfView = 40;
    const float c_flUnitDistance = 30;

    protected Camera? m_camera;
    protected Node? m_trCameraTarget;
    protected Vector3 m_vtCenter;
    float m_flDefaultFarClipPlane;
    int m_nLayerMask;

    // How far the player may zoom: larger is closer
    float m_flMinZoom = 1.4f;
    float m_flMaxZoom = 0.9f;

    protected float m_flUpAndDownOffest;
    protected float m_flWidthOffset = 0.05f;
    protected float m_flZoomOffset;
    protected float m_flForwardOffset = 0.15f;
    protected float m_flScreenYHeight;
    protected float m_flHeightOffset;
    protected float m_flHeightPlayerCenter = 1;
    protected float m_flFieldOfView = 45;
    protected float m_flLength = 5.5f;
    protected float m_flHeight = 4.5f;
    protected float m_flPivot2D_X;
    protected float m_flPivot2D_Y = 0.5f;
    protected float m_flUpAndDownValue = 0.2f;
    protected float m_flRightAndLeftValue = 0.7853f;
    protected float m_flZoom = 1.05f;

    // In the order of the record: time, offsets, orbit, pivot, angles, zoom, field of view
    readonly CsCameraValue m_FirstEnterState = new(
        0,
        -0.4f,
        0.05f,
        0.15f,
        2.3f,
        3.2f,
        0.3f,
        0.3f,
        0.43f,
        0.25f,
        0,
        1.5f,
        c_flCloseUpFieldOfView
    );
    readonly CsCameraValue m_FlightState = new(1, 0, 0.05f, 0.15f, 5.5f, 4.5f, 0.2f, 0, 0.5f, -0.038f, 0.9512911f, 1.1f);
    CsCameraValue m_AutoState = new(0.5f, 0, 0.05f, 0.15f, 5.5f, 4.5f, 0.2f, 0, 0.5f, 0.2f, 0.7853f, 1.05f);
    CsCameraValue m_QuarterViewState = new(0.5f, 0, 0, 0.15f, 6.5f, 8, -0.35f, 0, 0.5f, 0.2f, 0.7853f, 0.9f);

    bool m_bFirstEnter;
    bool m_bChangeNewState;
    bool m_bSetSleepMode;

    /// <summary>Whether a script controls the camera.</summary>
    bool m_bZoom;
    EnCameraMode m_enCameraMode = EnCameraMode.CameraAuto;
    protected EnCameraPlay m_enDungeonCameraPlay = EnCameraPlay.Normal;

    static CsIngameData World => CsIngameData.Instance;
    protected static Node? Hero => CsGameData.Instance.MyHeroTransform;

    public Camera? Camera => m_camera;
    public float UpAndDown { get => m_flUpAndDownValue; set => m_flUpAndDownValue = value; }
    public float RightAndLeft { get => m_flRightAndLeftValue; set => m_flRightAndLeftValue = value; }
    public float Zoom { get => m_flZoom; set => m_flZoom = value; }
    public bool ZoomPlay { get => m_bZoom; set => m_bZoom = value; }
    public float UpAndDownOffest { get => m_flUpAndDownOffest; set => m_flUpAndDownOffest = value; }
    public float HeightPlayerCenter { get => m_flHeightPlayerCenter; set => m_flHeightPlayerCenter = value; }

    /// <summary>The world isn't drawn because nobody is looking at it.</summary>
    public bool SleepMode { get => m_bSetSleepMode; set => m_bSetSleepMode = value; }
    public EnCameraPlay CameraPlay => m_enDungeonCameraPlay;
    public bool FirstEnter { get => m_bFirstEnter; set => FirstEnterCamera(value); }
    public EnCameraMode CameraMode { get => m_enCameraMode; set => m_enCameraMode = World.CameraMode = value; }

    public bool IsClearCameraPlay() => m_enDungeonCameraPlay == EnCameraPlay.Clear;
    public bool IsAcceleartionCameraPlay() => m_enDungeonCameraPlay == EnCameraPlay.Acceleartion;
    public bool IsActionCameraPlay() => m_enDungeonCameraPlay is EnCameraPlay.EnterAction1 or EnCameraPlay.EnterAction2;

    protected override void Created()
    {
        CsGameEventToIngame.Instance.EventChangeCameraState += OnEventChangeCameraState;
        CsGameEventToIngame.Instance.EventSleepMode += OnEventSleepMode;
        World.InGameCamera = this;
        m_camera = Find<Camera>();
        if (m_camera != null)
        {
            m_camera.Near = c_flNearClipPlane;
            (m_flDefaultFarClipPlane, m_nLayerMask) = (m_camera.Far, m_camera.Mask);
        }
        LoadHeightMap();
        CameraCullDistance(c_flUnitDistance);
    }

    protected override void Started() => ChangeNewState(World.CameraMode);

    protected override void Destroyed()
    {
        CsGameEventToIngame.Instance.EventChangeCameraState -= OnEventChangeCameraState;
        CsGameEventToIngame.Instance.EventSleepMode -= OnEventSleepMode;
        if (World.InGameCamera == this)
            World.InGameCamera = null;
    }

    void OnEventChangeCameraState(EnCameraMode enCameraMode)
    {
        Log.Info($"OnEventChangeCameraState          enCameraMode = {enCameraMode}");
        if (m_bFirstEnter)
            FirstEnterCamera(false);
        ChangeNewState(enCameraMode);
    }

    void OnEventSleepMode(bool bOn)
    {
        m_bSetSleepMode = bOn;
        if (m_camera != null)
            m_camera.Enabled = !bOn;
        if (bOn)
            _ = CsRes.ReclaimUnusedAssets("SleepMode");
    }

    // Modes

    public void ChangeNewState(EnCameraMode enNewCameraState)
    {
        Log.Info($"#####     CsInGameCamera.ChangeState         enNewCameraState = {enNewCameraState}");
        m_flDelayWatingTime = 0;
        SaveStateValue(m_enCameraMode);
        m_bChangeNewState = enNewCameraState != EnCameraMode.Camera3D;
        if (enNewCameraState == EnCameraMode.Camera2D)
            QuarterViewCamera();
        else
            AutoCamera();
        CameraMode = enNewCameraState;
    }

    public void AutoCamera()
    {
        (m_flMaxZoom, m_flMinZoom) = (0.65f, 1.28f);
        (m_flAutoUpDownStartTime, m_flAutoUpDownDelayTime) = (Time.Now, 0);
    }

    public void QuarterViewCamera() => (m_flMaxZoom, m_flMinZoom) = (0.6f, 0.8f);

    /// <summary>Remembers the view, so that the player finds it unchanged when returning to this mode.</summary>
    public void SaveStateValue(EnCameraMode enLeft)
    {
        if (enLeft == EnCameraMode.Camera2D)
            m_QuarterViewState = CurrentValue(-0.35f);
        else if (enLeft == EnCameraMode.Camera3D)
            m_AutoState = CurrentValue(0.2f);
    }

    CsCameraValue CurrentValue(float flScreenYHeight) => new(
        0.5f,
        0,
        0,
        m_flForwardOffset,
        m_flLength,
        m_flHeight,
        flScreenYHeight,
        m_flPivot2D_X,
        m_flPivot2D_Y,
        m_flUpAndDownValue,
        m_flRightAndLeftValue,
        m_flZoom
    );

    /// <summary>Sets everything except the direction.</summary>
    public void SetCameraValue(CsCameraValue value)
    {
        SetOrbit(value);
        m_flForwardOffset = value.ForwardOffset;
        (m_flUpAndDownValue, m_flZoom, m_flFieldOfView) = (value.UpAndDown, value.Zoom, value.FieldOfView);
    }

    void SetOrbit(CsCameraValue value)
    {
        (m_flHeightOffset, m_flWidthOffset, m_flScreenYHeight) = (value.HeightOffset, value.WidthOffset, value.ScreenYHeight);
        (m_flLength, m_flHeight, m_flPivot2D_X, m_flPivot2D_Y) = (value.Length, value.Height, value.Pivot2D_X, value.Pivot2D_Y);
    }

    /// <summary>Shows the hero's face when entering the world.</summary>
    public void FirstEnterCamera(bool bOn)
    {
        m_bFirstEnter = bOn;
        if (m_camera == null)
            return;
        var value = bOn ? m_FirstEnterState : m_AutoState;
        SetCameraValue(value);
        if (bOn)
            m_flRightAndLeftValue = (3 + HeroYaw) is var flYaw && flYaw > c_flTurn ? flYaw - c_flTurn : flYaw;
        m_flFieldOfView = c_flCloseUpFieldOfView;
        m_camera.Near = bOn ? c_flCloseUpNearClipPlane : c_flNearClipPlane;
        (m_bChangeNewState, m_flDelayWatingTime) = (false, 0);
    }

    static float HeroYaw => Hero == null ? 0 : Hero.Angles.Y * c_flRadians;

    /// <summary>
    /// The eagle carries the hero several metres above the position that the camera follows. Both should be in the picture.
    /// </summary>
    const float c_flFlightCenter = 7;

    public void SetFlightCamera(EnCameraMode enCameraMode)
    {
        var enChosen = World.CameraMode;
        ChangeNewState(enCameraMode);
        World.CameraMode = enChosen; // for afterwards, even if the flight ends in another place
        m_flHeightPlayerCenter = c_flFlightCenter;
        SetCameraValue(m_FlightState);
        m_flRightAndLeftValue = m_FlightState.RightAndLeft;
    }

    /// <summary>Lets a script control the camera.</summary>
    public void CameraSetValue(float flUpAndDown, float flRightAndLeft, float flZoom, float flPlayerCenter)
    {
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"CameraSetValue     flUpAndDown = {flUpAndDown} // flRightAndLeft = {flRightAndLeft} // flZoom = {flZoom} // PlayerCenter = {flPlayerCenter}"
        )
    );
        m_bZoom = true;
        (m_flUpAndDownValue, m_flRightAndLeftValue, m_flZoom, m_flHeightPlayerCenter) = (
            flUpAndDown,
            flRightAndLeft,
            flZoom,
            flPlayerCenter
        );
    }

    /// <summary>Returns control to the player, with the camera behind the hero.</summary>
    public void ResetCamera()
    {
        m_bZoom = false;
        if (m_camera != null)
            m_camera.Mask = m_nLayerMask;
        (m_flLength, m_flHeight, m_flPivot2D_X, m_flPivot2D_Y, m_flUpAndDownValue, m_flZoom) = (5.5f, 4.5f, 0, 0.5f, 0.2f, 1.05f);
        (m_flRightAndLeftValue, m_flHeightPlayerCenter) = (HeroYaw, World.HeroCenter);
        ReturnToMode();
    }

    /// <summary>Flights have a mode of their own, and every cutscene ends with the view of the other two.</summary>
    void ReturnToMode()
    {
        m_enCameraMode = World.CameraMode;
        if (m_enCameraMode != EnCameraMode.Camera2D)
            return;
        QuarterViewCamera();
        (m_bChangeNewState, m_flDelayWatingTime) = (true, 0);
    }

    public void ResetNearClipPlane()
    {
        if (m_camera != null)
            m_camera.Near = c_flNearClipPlane;
    }

    public void ResetFarClipPlane()
    {
        if (m_camera != null)
            m_camera.Far = m_flDefaultFarClipPlane;
    }
}
