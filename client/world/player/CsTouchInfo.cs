namespace Mrvn;

/// <summary>
/// Touches on the world, outside of any page: a tap on something, one finger to turn the camera, two to zoom. The panel behind all others
/// passes them on and updates this object each frame.
/// </summary>
public class CsTouchInfo
{
    public enum EnTouchStatus { None, Zoom, Drag }

    const float c_flDragDistance = 5;

    /// <summary>A hand that clicks quickly isn't still: for so many seconds, only a way of so many centimetres is a drag.</summary>
    const float c_flClickTime = 0.25f, c_flSlip = 0.4f;
    const float c_flDoubleClickTime = 0.4f;
    const float c_flRayLength = 50;

    /// <summary>So close beside a monster, in units of the screen, a click still means him. Small ones hop about.</summary>
    const float c_flBeside = 20;

    /// <summary>How far wings and tails reach from a monster's feet, as a multiple of his height.</summary>
    const float c_flBodyReach = 2;
    const float c_flInside = 0.01f;

    /// <summary>One step of the mouse wheel counts as this many pixels between two fingers.</summary>
    const float c_flWheelPixels = 60;
    const int c_nNoFinger = -1;

    public static CsTouchInfo Instance => CsSingleton<CsTouchInfo>.GetInstance();

    readonly int m_nLayerMask = ~Physics.Layers("1D_G", "2D_G", "3D_G", "FreeD_G", "ShadowCaster", "Ignore Raycast");
    bool m_bTouching;
    bool m_bTurning;
    int m_nTouchFingerId = c_nNoFinger;
    int m_nTouchUpdateCount;
    float m_flZoomDelta;
    float m_flZoomSpan;
    float m_flWheel;
    float m_flTimePreviousFirstTouched = Time.Now;
    float m_flTimeCurrentFirstTouched = Time.Now;
    Node? m_goTouchedObject;
    Vector3 m_vtTouchPosition;
    Vector3 m_vtLastTouchedPosition;
    Vector3 m_vtDragWay;
    EnTouchStatus m_enTouchStatus;

    /// <summary>A tap: its position on the ground, the object that was tapped, and whether it was the second tap of a double tap.</summary>
    public event Delegate<Vector3, Node?, bool>? EventClickByTouch;
    public void OnEventClickByTouch(Vector3 vtTouchPos, Node? goTouchObject, bool bDoubleClick) =>
        EventClickByTouch?.Invoke(vtTouchPos, goTouchObject, bDoubleClick);

    /// <summary>Whether a finger is on the world.</summary>
    public bool Touching => m_bTouching;

    /// <summary>How many pixels the fingers have moved apart since the last frame.</summary>
    public float ZoomDelta => m_flZoomDelta;
    public Vector3 TouchedScreenPosition => m_vtLastTouchedPosition;
    public bool ZoomByTouch => m_enTouchStatus == EnTouchStatus.Zoom && m_flZoomSpan > 0;
    public bool DragByTouch => m_enTouchStatus == EnTouchStatus.Drag;
    public bool IsDoubleClick => m_flTimeCurrentFirstTouched - m_flTimePreviousFirstTouched is > 0 and < c_flDoubleClickTime;

    static IReadOnlyList<Pointer> Touches => Input.Touches;
    static float Span => Vector2.Distance(Touches[0].Position, Touches[1].Position);

    /// <summary>The wheel was turned over the world.</summary>
    public void OnWheel(float flSteps) => m_flWheel += flSteps;

    public void OnPointerDown()
    {
        (m_flTimePreviousFirstTouched, m_flTimeCurrentFirstTouched) = (m_flTimeCurrentFirstTouched, Time.Now);
        switch (Touches.Count)
        {
            case 1:
                TouchStart(Touches[0].Id);
                EndZoom();
                break;
            case 2 when !m_bTouching || CsGameData.Instance.JoystickDragging:
                TouchStart(Touches[1].Id);
                EndZoom();
                break;
            case 2:
                TouchEnd();
                m_flZoomSpan = Span;
                break;
            default:
                TouchEnd();
                m_flZoomSpan = 0;
                break;
        }
    }

    void EndZoom()
    {
        m_flZoomSpan = 0;
        if (m_enTouchStatus == EnTouchStatus.Zoom)
            m_enTouchStatus = EnTouchStatus.None;
    }

    /// <summary>The right mouse button doesn't tap anything: it turns the camera while held.</summary>
    public void Turn(bool bHeld)
    {
        if (bHeld)
        {
            if (!m_bTurning || Input.WasHit(PointerButton.Right))
                m_vtLastTouchedPosition = new(Input.PressedAt(PointerButton.Right), 0);
            (m_bTurning, m_bTouching) = (true, true);
            DragTo(new(Input.Position, 0));
        }
        else if (m_bTurning)
        {
            m_bTurning = false;
            OnPointerUp();
        }
    }

    public void TouchStart(int nFingerId) => (m_nTouchFingerId, m_bTouching, m_nTouchUpdateCount) = (nFingerId, true, 0);
    public void TouchEnd() => (m_nTouchFingerId, m_bTouching, m_nTouchUpdateCount) = (c_nNoFinger, false, -1);

    public void Update()
    {
        if (m_bTouching)
        {
            if (Touches.FirstOrDefault(touch => touch.Id == m_nTouchFingerId) is { } finger)
            {
                if (m_nTouchUpdateCount++ == 0)
                    Aim(finger.PressedAt);
                Follow(new(finger.Position, 0));
            }
            if (m_enTouchStatus == EnTouchStatus.Drag && m_flWheel != 0)
                ZoomByWheel(); // the next step of the mouse turns on
        }
        else if (m_flZoomSpan > 0 && Touches.Count >= 2)
            Zoom(Span);
        else
            ZoomByWheel();
    }

    void Zoom(float flSpan) => (m_enTouchStatus, m_flZoomDelta, m_flZoomSpan) = (EnTouchStatus.Zoom, flSpan - m_flZoomSpan, flSpan);

    // The wheel acts as a pinch that lasts one frame.
    void ZoomByWheel()
    {
        if (m_flWheel == 0)
            EndZoom();
        else
            (m_enTouchStatus, m_flZoomDelta, m_flZoomSpan, m_flWheel) = (EnTouchStatus.Zoom, m_flWheel * c_flWheelPixels, 1, 0);
    }

    // Measured from where the finger came down; otherwise a slow finger would never start to drag.
    void Follow(Vector3 vtScreen)
    {
        var flSlip = Time.Now < m_flTimeCurrentFirstTouched + c_flClickTime ? DragThreshold.Pixels(c_flSlip) : c_flDragDistance;
        if (m_enTouchStatus != EnTouchStatus.None || Vector3.Distance(vtScreen, m_vtLastTouchedPosition) > flSlip)
            DragTo(vtScreen);
    }

    void DragTo(Vector3 vtScreen)
    {
        m_vtDragWay += vtScreen - m_vtLastTouchedPosition;
        (m_enTouchStatus, m_vtLastTouchedPosition) = (EnTouchStatus.Drag, vtScreen);
    }

    /// <summary>
    /// How many pixels the finger or the mouse has dragged since the last call. That may be all of a quick drag if the frame was long.
    /// </summary>
    public Vector3 TakeDragWay()
    {
        var vtWay = m_vtDragWay;
        m_vtDragWay = default;
        return vtWay;
    }

    void Aim(Vector2 vt2Screen)
    {
        m_vtLastTouchedPosition = new(vt2Screen, 0);
        if (Camera.Main == null)
            return;
        var ray = Camera.Main.ToRay(vt2Screen);
        if (!Cast(ray.Origin, ray.Direction, out var hit))
            return;
        m_goTouchedObject =
            hit.Node.Parent != null && hit.Node.Parent.Tag is "InteractionObject" or "Cart" or "EnemyCart" ? hit.Node.Parent : hit.Node;
        if (hit.Node.Tag == "NavMesh")
            m_vtTouchPosition = hit.Point;
    }

    /// <summary>
    /// What is hit first. For a mouse, the hero's own body, ride and cart cover nothing: a rider hides much of the way ahead.
    /// </summary>
    bool Cast(Vector3 vtStart, Vector3 vtWay, out RayHit hit)
    {
        while (CastAtSeen(vtStart, vtWay, out hit))
        {
            if (!Input.IsMouse || !IsMyHero(hit.Node))
                return true;
            vtStart = hit.Point + vtWay * c_flInside;
        }
        return false;
    }

    /// <summary>For a mouse, a monster is where he is seen. Giants also need less room than they fill.</summary>
    bool CastAtSeen(Vector3 vtStart, Vector3 vtWay, out RayHit hit)
    {
        var bHit = CastAtRoom(vtStart, vtWay, out hit);
        if (!Input.IsMouse || bHit && hit.Node.Tag == "Monster")
            return bHit;
        var goBody = FindBody(new(vtStart, vtWay), bHit ? Vector3.Distance(vtStart, hit.Point) : c_flRayLength);
        if (goBody == null)
            return bHit;
        hit = new(goBody.Get<Collider>(), goBody.Position, Vector3.Distance(vtStart, goBody.Position));
        return true;
    }

    /// <summary>The nearest monster whose body is hit within this distance.</summary>
    static Node? FindBody(Ray ray, float flDistance) => CsGameData.Instance.ListMonsterObjectInfo
        .Where(EngineObject.Exists)
        .Select(monster => monster.GetTransform())
        .Where(go => go != null && go.ActiveInTree && go.Tag == "Monster" && go.Find<Collider>() is { Enabled: true })
        .OrderBy(go => Vector3.Distance(ray.Origin, go.Position))
        .FirstOrDefault(go => go.Find<Figure>() is { } figure && IsBodyHit(figure, ray, flDistance));

    /// <summary>Posing a figure takes a while, so most are ruled out by their distance from the ray.</summary>
    static bool IsBodyHit(Figure figure, Ray ray, float flDistance) =>
        Vector3.Cross(figure.Node.Position - ray.Origin, ray.Direction).Length() < c_flBodyReach * figure.Height
        && figure.Prepare()
        && figure.IsHit([ray], flDistance);

    /// <summary>
    /// Monsters need more room than they fill. A click there means the ground behind them, to which the hero may have to escape.
    /// </summary>
    bool CastAtRoom(Vector3 vtStart, Vector3 vtWay, out RayHit hit)
    {
        while (Physics.Raycast(vtStart, vtWay, c_flRayLength, out hit, m_nLayerMask))
        {
            if (!Input.IsMouse || hit.Node.Tag != "Monster" || hit.Node.Find<Figure>() is not { } figure || IsAtMouse(figure))
                return true;
            vtStart = hit.Point + vtWay * c_flInside;
        }
        return false;
    }

    bool IsAtMouse(Figure figure)
    {
        var (vt2At, flBeside) = (new Vector2(m_vtLastTouchedPosition.X, m_vtLastTouchedPosition.Y), c_flBeside * App.Current.Screen.Scale);
        var rays = new Ray[9];
        rays[0] = Camera.Main!.ToRay(vt2At);
        for (var i = 1; i < rays.Length; i++)
        {
            var (flSin, flCos) = MathF.SinCos(i * MathF.Tau / (rays.Length - 1));
            rays[i] = Camera.Main.ToRay(vt2At + new Vector2(flCos, flSin) * flBeside);
        }
        return figure.IsHit(rays, c_flRayLength);
    }

    static bool IsMyHero(Node go) => CsGameData.Instance.MyHeroTransform is var hero && hero != null && (go == hero || go.Parent == hero);

    /// <summary>The player has clicked with one button while the other turns the view.</summary>
    bool IsClickInTurn => m_bTurning && Time.Now < m_flTimeCurrentFirstTouched + c_flClickTime;

    public void OnPointerUp()
    {
        if (m_bTouching && (m_enTouchStatus == EnTouchStatus.None || IsClickInTurn))
            Click();
        TouchEnd();
        (m_flZoomSpan, m_goTouchedObject, m_vtDragWay, m_enTouchStatus) = (0, null, default, EnTouchStatus.None);
        if (!m_bTurning) // or the camera would leap when the next step of the mouse is measured
            m_vtLastTouchedPosition = default;
    }

    void Click()
    {
        if (m_goTouchedObject == null && m_nTouchUpdateCount == 0) // pressed and released within one frame
            Aim(Input.Position);
        if (m_goTouchedObject != null)
            OnEventClickByTouch(m_vtTouchPosition, m_goTouchedObject, IsDoubleClick);
    }
}
