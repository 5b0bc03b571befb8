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
    const float c_flSameTapTime = 1;

    /// <summary>Where somebody has just fallen, taps this close to the last one are still meant for him, in units of the screen.</summary>
    const float c_flAround = 80;
    const float c_flRayLength = 50;

    /// <summary>So close beside a monster, in units of the screen, a click still means him. Small ones hop about.</summary>
    const float c_flBeside = 20;

    /// <summary>How far wings and tails reach from a monster's feet, as a multiple of his height.</summary>
    const float c_flBodyReach = 2;
    const float c_flInside = 0.01f;
    const float c_flThingMiddle = 0.5f;

    /// <summary>Half the width of a portal, with its pillars.</summary>
    const float c_flPortalHalf = 2;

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

    /// <summary>The monster, person or thing that was tapped last, and where on the screen and when.</summary>
    (Node? Node, Vector3 At, float Time) m_tapped = (null, default, float.NegativeInfinity);
    Vector3 m_vtTouchPosition;
    Vector3 m_vtLastTouchedPosition;
    Vector3 m_vtDragWay;
    EnTouchStatus m_enTouchStatus;

    /// <summary>A tap: its position on the ground, the object that was tapped, and whether it was the second tap of a double tap.</summary>
    public event Delegate<Vector3, Node?, bool>? EventClickByTouch;
    public void OnEventClickByTouch(Vector3 vtTouchPos, Node? goTouchObject, bool bDoubleClick) =>
        EventClickByTouch?.Invoke(vtTouchPos, goTouchObject, bDoubleClick);

    /// <summary>Who is named at a point of the screen. A tap on a name means its bearer, not the ground behind it.</summary>
    public Func<Vector2, Node?>? FindNamed { get; set; }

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
        m_goTouchedObject = FindNamed?.Invoke(vt2Screen);
        if (!Cast(ray.Origin, ray.Direction, out var hit))
            return;
        if (PortalOf(hit) is var portal && portal != null && FindBehindPortal(ray.Origin, portal, hit, ray.Direction) is { } behind)
            hit = behind;
        var trMeant = hit.Node.Tag is "InteractionObject" or "Npc" ? FindMeant(hit, ray.Direction)
            : hit.Node.Parent != null && hit.Node.Parent.Tag is "InteractionObject" or "Cart" or "EnemyCart" ? hit.Node.Parent
            : hit.Node;
        if (m_goTouchedObject != null && WeightOf(m_goTouchedObject) >= WeightOf(trMeant))
            return;
        m_goTouchedObject = trMeant;
        if (hit.Node.Tag == "NavMesh")
            m_vtTouchPosition = hit.Point;
    }

    /// <summary>
    /// What is hit first. For a mouse, the hero's own body, ride and cart cover nothing: a rider hides much of the way ahead. A finger can
    /// tap them, unless there is somebody to fight or to talk to behind them, or something to use: attackers come so close that they stand
    /// half behind the hero.
    /// </summary>
    bool Cast(Vector3 vtStart, Vector3 vtWay, out RayHit hit)
    {
        if (!CastAtSeen(vtStart, vtWay, out hit))
            return false;
        var behind = hit;
        while (IsMyHero(behind.Node))
            if (!CastAtSeen(behind.Point + vtWay * c_flInside, vtWay, out behind))
                return !Input.IsMouse;
        if (Input.IsMouse || WeightOf(behind.Node) > 0)
            hit = behind;
        return true;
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

    /// <summary>
    /// Whoever hides the hero doesn't cover the ground around him. Posing a figure takes a while, so most are ruled out by their distance
    /// from the ray.
    /// </summary>
    static bool IsBodyHit(Figure figure, Ray ray, float flDistance) =>
        Vector3.Cross(figure.Node.Position - ray.Origin, ray.Direction).Length() < c_flBodyReach * figure.Height
        && !figure.IsSeenThrough(ray.Direction)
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

    /// <summary>
    /// The colliders of people and of things to use are wider than they look, so they cover their neighbours. Returns an enemy who was hit
    /// behind things, or else whoever or whatever is closest to the ray.
    /// </summary>
    Node FindMeant(RayHit hit, Vector3 vtWay)
    {
        var (goMeant, flNearest, vtStart) = (hit.Node, float.MaxValue, hit.Point);
        do
        {
            if (hit.Node.Tag is not ("InteractionObject" or "Npc"))
                return WeightOf(hit.Node) > WeightOf(goMeant) && goMeant.Tag != "Npc" ? hit.Node : goMeant;
            var flDistance = DistanceTo(hit.Node, vtStart, vtWay);
            if (flDistance < flNearest)
                (goMeant, flNearest) = (hit.Node, flDistance);
        } while (Cast(hit.Point + vtWay * c_flInside, vtWay, out hit));
        return goMeant;
    }

    /// <summary>From the ray to the middle of a thing, or to any part of a person who stands upright.</summary>
    static float DistanceTo(Node go, Vector3 vtStart, Vector3 vtWay)
    {
        var vtMiddle = go.Position + Vector3.UnitY * c_flThingMiddle - vtStart;
        return go.Tag == "Npc"
            ? MathF.Abs(Vector3.Dot(vtMiddle, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, vtWay))))
            : Vector3.Cross(vtMiddle, vtWay).Length();
    }

    /// <summary>
    /// In a crowd, names cover bodies. A friend's name doesn't cover anybody to talk to or anything to use, and only an enemy's name covers
    /// another enemy.
    /// </summary>
    static int WeightOf(Node go) => go.Tag switch
    {
        "Monster" or "EnemyHero" or "EnemyCart" => 2,
        "Npc" or "InteractionObject" => 1,
        _ => 0,
    };

    static CsPortalArea? PortalOf(RayHit hit) => hit.Node.FindAbove<CsPortalArea>();

    /// <summary>
    /// Portals can be seen through. Returns what is behind one if it is more than ground and walls, or if the hero is behind it, too;
    /// otherwise the portal is meant.
    /// </summary>
    RayHit? FindBehindPortal(Vector3 vtEye, CsPortalArea portal, RayHit hit, Vector3 vtWay)
    {
        do
        {
            if (!Cast(hit.Point + vtWay * c_flInside, vtWay, out hit))
                return null;
        } while (PortalOf(hit) != null);
        return hit.Node.Tag is not ("NavMesh" or "Untagged") || IsBetween(vtEye, portal.Node.Position) ? hit : null;
    }

    /// <summary>Whether something stands between the camera and the hero, as seen from above, and not just beside him.</summary>
    static bool IsBetween(Vector3 vtEye, Vector3 vtPos)
    {
        if (CsGameData.Instance.MyHeroTransform is var hero && hero == null)
            return false;
        var (vtHero, vtThing) = ((hero.Position - vtEye) with { Y = 0 }, (vtPos - vtEye) with { Y = 0 });
        var flPart = Vector3.Dot(vtThing, vtHero) / vtHero.LengthSquared();
        return flPart < 1 && Vector3.Distance(vtThing, vtHero * Math.Max(0, flPart)) < c_flPortalHalf;
    }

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
        m_goTouchedObject = ChooseMeant(m_goTouchedObject);
        if (m_goTouchedObject != null)
            OnEventClickByTouch(m_vtTouchPosition, m_goTouchedObject, IsDoubleClick);
    }

    /// <summary>
    /// A finger that goes on tapping at the same place still means the same monster or thing, although that, or the camera, has moved on by
    /// now. If it has just gone, a tap around there is one too many and doesn't mean the ground behind it, nor does one at the same place
    /// mean the next monster.
    /// </summary>
    Node? ChooseMeant(Node? goHit)
    {
        if (Time.Now < m_tapped.Time + c_flSameTapTime)
        {
            var bIsThere = m_tapped.Node != null && m_tapped.Node.Find<Collider>() is { Enabled: true };
            var (flAway, flAround) = (Vector3.Distance(m_tapped.At, m_vtLastTouchedPosition), c_flAround * App.Current.Screen.Scale);
            if (bIsThere && flAway <= c_flDragDistance)
                goHit = m_tapped.Node;
            else if (!bIsThere && flAway <= (goHit == null || WeightOf(goHit) == 0 ? flAround : c_flDragDistance))
                return null;
        }
        // A friend may just be crossing the way of a hero whose player goes on tapping the ground ahead.
        var bLasts = goHit != null && goHit.Tag is not ("NavMesh" or "Hero");
        m_tapped = (goHit, m_vtLastTouchedPosition, bLasts ? Time.Now : float.NegativeInfinity);
        return goHit;
    }
}
