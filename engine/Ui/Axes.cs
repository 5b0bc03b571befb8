namespace Engine;

public enum PointerButton { Left, Right, Middle }

// What the player steers with: the mouse buttons and named axes.
public static partial class Input
{
    /// <summary>
    /// "Horizontal" and "Vertical" are -1, 0 or 1, from W A S D or the arrows. "Mouse X" and "Mouse Y" are the movement since the last
    /// frame, 1 for 20 units of the screen; "Mouse ScrollWheel" is .1 for one notch.
    /// </summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Feed.Steer(Key.D, Key.Right, Key.A, Key.Left),
        "Vertical" => Feed.Steer(Key.W, Key.Up, Key.S, Key.Down),
        "Mouse X" => Delta.X / App.Current.Screen.Scale * .05f,
        "Mouse Y" => Delta.Y / App.Current.Screen.Scale * .05f,
        "Mouse ScrollWheel" => Wheel * .1f,
        _ => throw new ArgumentException($"there is no axis \"{name}\""),
    };

    public static bool IsHeld(PointerButton button) => button == PointerButton.Left ? IsDown : Feed.Button(button).Held;
    public static bool WasHit(PointerButton button) =>
        button == PointerButton.Left ? WasPressed : Feed.Button(button).Down == App.Current.Frame;

    /// <summary>Where the button was last pressed. The mouse may have moved on within the same frame.</summary>
    public static Vector2 PressedAt(PointerButton button) =>
        button == PointerButton.Left ? Feed.Main.PressedAt : Feed.Button(button).At;
}

public sealed partial class InputFeed
{
    readonly (bool Held, int Down, Vector2 At)[] _buttons = new (bool, int, Vector2)[3];

    internal (bool Held, int Down, Vector2 At) Button(PointerButton button) => _buttons[(int)button];

    /// <summary>The other mouse buttons. The first one is touch 0 and is reported with <see cref="Press"/>.</summary>
    public void SetButton(PointerButton button, bool held) => Later(() =>
    {
        ref var b = ref _buttons[(int)button];
        if (b.Held != held) b = held ? (true, _app.Frame, Main.Position) : b with { Held = false };
    });

    /// <summary>Keys that were last pressed in a text field. The player may send his words before he lets go of the last letter.</summary>
    readonly HashSet<Key> _letters = [];

    // Letters typed into a field don't steer.
    internal int Steer(Key plus, Key plusArrow, Key minus, Key minusArrow)
    {
        if (IsWriting) return 0;
        return (IsOn(plus) || IsOn(plusArrow) ? 1 : 0) - (IsOn(minus) || IsOn(minusArrow) ? 1 : 0);

        // A key may be pressed and released within one long frame.
        bool IsOn(Key key) => !_letters.Contains(key) && (Held.Contains(key) || Hits.Contains(key));
    }
}
