namespace Engine;

/// <summary>
/// A window onto larger content: the node "Viewport/Content" below it, with optional bars "Scrollbar Vertical" and "Scrollbar Horizontal".
/// Without a "Viewport", it is a window onto its only child, which may have any name. The content is moved by dragging or with the wheel,
/// and coasts for a while when it is released.
/// </summary>
public sealed class ScrollView : Widget, IDragStart, IDrag, IDragEnd, IWheel
{
    const float WheelStep = 60;

    // The fraction of the speed that is left after a second.
    const float Slowing = .135f;

    Rect? _content, _viewport;
    ScrollBar? _bar, _barAcross;
    Vector2 _speed, _before;
    bool _moving, _dragging;

    /// <summary>1 is the top, 0 the end.</summary>
    public float Vertical
    {
        get => Range.Y <= 0 ? 1 : 1 - Math.Clamp(_content!.Position.Y / Range.Y, 0, 1);
        set { if (_content is not null) Jump(new(_content.Position.X, (1 - value) * Math.Max(0, Range.Y))); }
    }

    /// <summary>0 is the left end.</summary>
    public float Horizontal
    {
        get => Range.X <= 0 ? 0 : Math.Clamp(-_content!.Position.X / Range.X, 0, 1);
        set { if (_content is not null) Jump(new(-value * Math.Max(0, Range.X), _content.Position.Y)); }
    }

    /// <summary>Scrolls to the first row, and to the left.</summary>
    public void ToStart()
    {
        if (_content is not null) Jump(default);
    }

    /// <summary>Scrolls up or down just far enough to show a row.</summary>
    public void Reveal(Node row)
    {
        if (_content is null || _viewport is null) return;
        var (window, place) = (_viewport.Arranged, row.Rect.Arranged);
        Jump(_content.Position + new Vector2(0, Math.Max(0, place.Bottom - window.Bottom) + Math.Min(0, place.Top - window.Top)));
    }

    /// <summary>What is scrolled.</summary>
    public Node? Content => _content?.Node;

    /// <summary>The speed at which it coasts, in units per second.</summary>
    public Vector2 Speed => _speed;

    /// <summary>Whether there is anything at this point. Where a short list ends, presses mean what is behind it.</summary>
    internal bool IsOn(Vector2 p) => _content is null || Range.X > 0 || Range.Y > 0 || _content.Area.Contains(p);

    // How much larger the content is than the viewport. With a rounding error, it would seem to scroll where it just fits.
    Vector2 Range => _content is null || _viewport is null ? default : Vector2.Round((_content.Size - _viewport.Size) * 64) / 64;

    protected internal override void Created()
    {
        _viewport = Node.Walk("Viewport")?.UiOrNull ?? Rect;
        _content = _viewport != Rect ? Node.Walk("Viewport/Content")?.UiOrNull : Node.InnerCount == 1 ? Node.InnerAt(0).UiOrNull : null;
        if (_content is not null) _content.Boundless = true;
        _content?.Touch();
        _bar = Node.Walk("Scrollbar Vertical")?.Own<ScrollBar>();
        _barAcross = Node.Walk("Scrollbar Horizontal")?.Own<ScrollBar>();
        if (_bar != null) _bar.Changed.Add(value => { if (!_moving) Vertical = value; });
        if (_barAcross != null) _barAcross.Changed.Add(value => { if (!_moving) Horizontal = value; });
    }

    // The content may have grown or shrunk since the last frame.
    protected internal override void AfterUpdate()
    {
        if (_content is null || _viewport is null) return;
        if (_dragging) _speed = Vector2.Lerp(_speed, (_content.Position - _before) / App.RealDelta, Math.Min(1, App.RealDelta * 10));
        else if (_speed != default) RunOn();
        else MoveTo(_content.Position);
        _before = _content.Position;
        _moving = true;
        Show(_bar, _viewport.Height / Math.Max(1, _content.Height), Vertical);
        Show(_barAcross, _viewport.Width / Math.Max(1, _content.Width), Horizontal);
        _moving = false;
    }

    static void Show(ScrollBar? bar, float size, float value)
    {
        if (bar == null) return;
        bar.Size = Math.Min(1, size);
        bar.Value = value;
    }

    void RunOn()
    {
        App.Input.Sight.Expect(); // the player follows the rows with his eyes
        _speed *= MathF.Pow(Slowing, App.RealDelta);
        var before = _content!.Position;
        MoveTo(before + _speed * App.RealDelta);
        if (_speed.Length() < 5 || _content.Position == before) _speed = default;
    }

    void Jump(Vector2 position)
    {
        _speed = default;
        MoveTo(position);
    }

    void MoveTo(Vector2 position)
    {
        var range = Vector2.Max(Range, default);
        _content!.Position = new(Math.Clamp(position.X, -range.X, 0), Math.Clamp(position.Y, 0, range.Y));
    }

    /// <summary>Stops coasting because a finger holds it.</summary>
    internal void Halt() => _speed = default;

    void IDragStart.DragStart(Pointer pointer) => (_dragging, _before) = (true, _content?.Position ?? default);

    void IDrag.Drag(Pointer pointer)
    {
        if (_content is not null) MoveTo(_content.Position + pointer.Delta / App.Screen.Scale);
    }

    void IDragEnd.DragEnd(Pointer pointer) => _dragging = false;

    void IWheel.Wheel(Pointer pointer, float steps)
    {
        if (_content is null) return;
        // Content that can only move sideways does so.
        var way = steps * WheelStep;
        Jump(_content.Position + (Range.Y > 0 ? new Vector2(0, -way) : new(way, 0)));
    }

    protected internal override void Hidden() => (_dragging, _speed) = (false, default);
}
