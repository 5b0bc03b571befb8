namespace Mrvn;

/// <summary>
/// The on-screen joystick. It jumps to where the finger goes down, and its handle follows the finger. The hero reads its state from the
/// game data once a frame.
/// </summary>
public class CsUIJoyStick : Component, IHitFilter, IPointerDown, IPointerUp, IDrag, IDragEnd
{
    // Drag thresholds in centimetres: while the stick is held, and while the hero is walking automatically.
    const float c_flHeldThreshold = .1f, c_flAutoMoveThreshold = .5f;

    Rect m_rtfJoystick;
    Rect m_rtfHandle;
    Rect m_rtfLine;
    Node? m_trJoystickEffect;
    Node? m_trHold;
    Vector2 m_vtJoystickStart;
    Vector2 m_vtPointerDown;
    bool m_bJoystic;
    bool m_bJoysticEvent;
    bool m_bDisplayJoystickEffect;
    bool m_bPushedByKeys;
    int m_nDefaultDragThreshold;
    float m_flAlphaAtRest;
    Pointer? m_pointer;

    static CsGameData State => CsGameData.Instance;

    // Up to half the handle's range the hero walks, beyond that he runs.
    float WalkRange => m_rtfHandle.Width * .5f;

    protected override void Created()
    {
        (m_rtfJoystick, m_rtfHandle, m_rtfLine) = (Get<Node>("Joystick").Rect, Get<Node>("Joystick/Handle").Rect, Get<Node>("Line").Rect);
        m_trJoystickEffect = Find<Node>("Joystick/JoystickEffect");
        m_trHold = Find<Node>("Joystick/JoystickEffect/TextHold");
        (m_vtJoystickStart, m_flAlphaAtRest) = (m_rtfJoystick.Position, m_rtfJoystick.Alpha);
        m_nDefaultDragThreshold = (int)Ui.DragThreshold;
        CsGameEventToUI.Instance.EventJoystickReset += OnEventJoystickReset;
        CsGameEventToUI.Instance.EventJoystickStartAutoMove += OnEventJoystickStartAutoMove;
        CsGameEventUIToUI.Instance.EventDisplayJoystickEffect += OnEventDisplayJoystickEffect;
    }

    protected override void Destroyed()
    {
        CsGameEventToUI.Instance.EventJoystickReset -= OnEventJoystickReset;
        CsGameEventToUI.Instance.EventJoystickStartAutoMove -= OnEventJoystickStartAutoMove;
        CsGameEventUIToUI.Instance.EventDisplayJoystickEffect -= OnEventDisplayJoystickEffect;
    }

    // A finger may go down anywhere. A mouse has to point at the stick; next to it, it turns the camera.
    bool IHitFilter.Takes(Vector2 pixel) => !Input.IsMouse || m_pointer is { IsDown: true } || m_rtfJoystick.Contains(pixel);

    // A second finger turns the camera.
    bool IsOther(Pointer pointer) => m_pointer is { IsDown: true } && m_pointer != pointer;

    void IPointerDown.PointerDown(Pointer pointer)
    {
        if (IsOther(pointer))
            return;
        m_pointer = pointer;
        m_vtPointerDown = pointer.Position;
        m_rtfJoystick.Node.Position = new(pointer.Position, 0);
        m_rtfLine.Node.Active = true;
        m_rtfJoystick.Alpha = 1;
        State.JoystickDown = true;
        Ui.DragThreshold = DragThreshold.Pixels(c_flHeldThreshold);
        RefreshEffect();
    }

    void IDrag.Drag(Pointer pointer)
    {
        if (IsOther(pointer))
            return;
        if (!m_bJoysticEvent)
        {
            Push(m_rtfJoystick.FromScreen(pointer.Position));
            DrawLine(pointer.Position);
        }
        RefreshEffect();
    }

    void Push(Vector2 way)
    {
        if (!m_bJoystic)
            (State.JoystickDown, m_bJoystic, State.JoystickDragging) = (false, true, true);
        m_rtfHandle.Position = way;
        State.JoysticWalk = way.Length() < WalkRange;
        State.JoystickAngle = MathF.Atan2(way.Y, way.X);
    }

    // Keys also move the stick, whenever it could be touched.
    protected override void Update()
    {
        if (m_trHold != null)
            m_trHold.Active = m_bDisplayJoystickEffect && CsMyPlayer.Is(hero => hero.AutoPlay is CsPlayThemeQuest { WaitsForPlayer: true });
        if (m_pointer is { IsDown: true })
            return;
        var way = new Vector2(Input.Axis("Horizontal"), Input.Axis("Vertical"));
        if (way != default && Ui.CanBePressed(m_rtfJoystick.Node))
        {
            m_bPushedByKeys = true;
            if (!m_bJoysticEvent)
                Push(way / Math.Max(1, way.Length()) * m_rtfJoystick.Width * .5f);
        }
        else if (m_bPushedByKeys)
        {
            m_bPushedByKeys = m_bJoysticEvent = false;
            Reset();
            App.Input.TellPressedByKey(m_rtfJoystick.Node);
        }
    }

    void DrawLine(Vector2 vtPixel)
    {
        var way = (vtPixel - m_vtPointerDown) / App.Screen.Scale;
        m_rtfLine.Pivot = new(0, .5f);
        m_rtfLine.Size = new(way.Length(), 2);
        m_rtfLine.Node.Position = new(m_vtPointerDown, 0);
        m_rtfLine.Turn = -MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
    }

    void IDragEnd.DragEnd(Pointer pointer) => LetGo(pointer);
    void IPointerUp.PointerUp(Pointer pointer) => LetGo(pointer);

    void LetGo(Pointer pointer)
    {
        if (IsOther(pointer))
            return;
        (m_pointer, m_bJoysticEvent) = (null, false); // the mouse may be held elsewhere next, while keys push the stick
        Reset();
    }

    /// <summary>Puts the stick back to its resting state.</summary>
    public void Reset()
    {
        (State.JoystickDown, State.JoystickDragging, State.JoysticWalk, m_bJoystic) = (false, false, false, false);
        m_vtPointerDown = default;
        (m_rtfJoystick.Position, m_rtfJoystick.Alpha) = (m_vtJoystickStart, m_flAlphaAtRest);
        m_rtfHandle.Position = default;
        m_rtfLine.Size = default;
        m_rtfLine.Node.Active = false;
        Ui.DragThreshold = m_nDefaultDragThreshold;
        RefreshEffect();
    }

    // The game has taken control of the hero, so ignore the rest of this touch.
    void OnEventJoystickReset()
    {
        m_bJoysticEvent |= m_bJoystic;
        Reset();
    }

    // While the hero walks automatically, only a clear movement of the finger takes back control.
    void OnEventJoystickStartAutoMove() => Ui.DragThreshold = DragThreshold.Pixels(c_flAutoMoveThreshold);

    void OnEventDisplayJoystickEffect(bool bEnable)
    {
        m_bDisplayJoystickEffect = bEnable;
        RefreshEffect();
    }

    void RefreshEffect()
    {
        if (m_trJoystickEffect != null)
            m_trJoystickEffect.Active = m_bDisplayJoystickEffect && !State.JoystickDown && !State.JoystickDragging;
    }
}
