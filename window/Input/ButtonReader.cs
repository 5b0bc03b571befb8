using System.Numerics;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Reports what the player does with one mouse button, including what the library misses because it falls between two frames.
/// </summary>
sealed class ButtonReader(PointerButton button, Presses presses, InputFeed feed)
{
    /// <summary>Pixels that the mouse may move in a click. After a longer way, it is a drag.</summary>
    const float Jitter = 5;

    readonly MouseButton _button = (MouseButton)button;
    int _known, _reported;
    double _pressedAt;
    Vector2 _before, _at, _last;

    /// <summary>To be called before the library collects its events: later presses belong to the next frame.</summary>
    public void Collect() => _known = presses.Count;

    /// <param name="before">Where the mouse was in the last frame.</param>
    /// <param name="at">Where it is now.</param>
    public void Read(Vector2 before, Vector2 at)
    {
        (_before, _at, _last) = (before, at, before);
        var (pressed, isDown) = ((bool)Raylib.IsMouseButtonPressed(_button), (bool)Raylib.IsMouseButtonDown(_button));
        if (Raylib.IsMouseButtonReleased(_button)) Release(presses[_reported - 1]);
        if (pressed) (_reported, _pressedAt) = (_reported + 1, Raylib.GetTime());
        // The last press is the one that the library noticed.
        for (; _reported < _known; _reported++) ReportMissed(pressed ? _reported - 1 : _reported, isHeld: isDown && !pressed);
        if (pressed) Press(_reported == _known ? presses[_known - 1] : null);
        // The library and our own counter notice a press at different moments, and on a busy machine one of them may miss it.
        if (!isDown && Raylib.GetTime() > _pressedAt + 1) _reported = _known;
    }

    // Reports a press that began and ended within the frame. Presses outside the window are ignored.
    void ReportMissed(int press, bool isHeld)
    {
        if (!Raylib.IsWindowFocused() || !Raylib.IsCursorOnScreen()) return;
        if (isHeld) Release(presses[press - 1]);
        Press(presses[press]);
        if (!isHeld) Release(presses[press]);
    }

    void Press(Presses.Press? press)
    {
        _last = InWindow(press?.From);
        if (button == PointerButton.Left) feed.Press(_last.X, _last.Y);
        else
        {
            feed.Move(_last.X, _last.Y);
            feed.SetButton(button, true);
        }
    }

    void Release(Presses.Press? press)
    {
        var at = InWindow(press?.To);
        if (Vector2.Distance(_last, at) > Jitter)
        {
            feed.Move(at.X, at.Y);
            feed.WaitForFrame(); // whoever looks once per frame sees the whole way
        }
        if (button == PointerButton.Left) feed.Release(at.X, at.Y);
        else feed.SetButton(button, false);
        _last = at;
    }

    // A mouse that hasn't moved needs no conversion.
    Vector2 InWindow(Vector2? onScreen) =>
        onScreen is { } point && _at != _before ? Devices.ToPixels(point - Raylib.GetWindowPosition()) : _at;
}
