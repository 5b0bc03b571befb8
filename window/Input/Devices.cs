using System.Numerics;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Passes the input of mouse, fingers and keys to the app, once per frame before its step. Mouse and fingers share one list of
/// touches: a pressed mouse is touch 0, and so is the first finger. Needs the open window.
/// </summary>
sealed class Devices : IDisposable
{
    readonly App _app;
    readonly ButtonWatch _watch = new();
    readonly ButtonReader[] _buttons;
    readonly WheelWatch _wheel = new();
    readonly List<int> _fingers = []; // the system's number for each of our fingers; -1 is free
    readonly List<Vector2> _at = [];
    readonly List<int> _letters = [];
    readonly List<(KeyboardKey Key, bool HasLetter)> _hits = [];
    Vector2 _mouse = new(-1);

    public Devices(App app) =>
        (_app, _buttons) = (app, [.. Enum.GetValues<PointerButton>().Select(b => new ButtonReader(b, _watch.Buttons[(int)b], app.Input))]);

    InputFeed Feed => _app.Input;

    /// <summary>To be called before the library collects its events: what happens later belongs to the next frame.</summary>
    public void Collect()
    {
        if (!_watch.IsExact) CollectButtons();
    }

    void CollectButtons()
    {
        foreach (var button in _buttons) button.Collect();
    }

    public void Read()
    {
        if (_watch.IsExact) CollectButtons();
        Feed.IsMouse = Raylib.GetTouchPointCount() == 0 && !_fingers.Exists(f => f >= 0);
        if (Feed.IsMouse) ReadMouse();
        else ReadFingers();
        if (_wheel.Take() is not 0 and var steps) Feed.Wheel(steps);
        ReadKeys();
    }

    // The system counts points of the window from the upper left, the app pixels from the lower left.
    internal static Vector2 ToPixels(Vector2 point)
    {
        var ratio = new Vector2(
            (float)Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth()),
            (float)Raylib.GetRenderHeight() / Math.Max(1, Raylib.GetScreenHeight())
        );
        return new(point.X * ratio.X, Raylib.GetRenderHeight() - point.Y * ratio.Y);
    }

    void ReadMouse()
    {
        var at = ToPixels(Raylib.GetMousePosition());
        foreach (var button in _buttons) button.Read(_mouse, at);
        if (at != _mouse) Feed.Move(at.X, at.Y);
        _mouse = at;
    }

    void ReadFingers()
    {
        var count = Raylib.GetTouchPointCount();
        var down = Enumerable.Range(0, count).ToDictionary(Raylib.GetTouchPointId, i => ToPixels(Raylib.GetTouchPosition(i)));
        for (var i = 0; i < _fingers.Count; i++)
            if (_fingers[i] < 0) continue;
            else if (!down.Remove(_fingers[i], out var at))
            {
                Feed.Release(_at[i].X, _at[i].Y, i);
                _fingers[i] = -1;
            }
            else if (at != _at[i])
            {
                Feed.Move(at.X, at.Y, i);
                _at[i] = at;
            }
        foreach (var (id, at) in down) PutDown(id, at);
    }

    void PutDown(int id, Vector2 at)
    {
        var place = _fingers.IndexOf(-1);
        if (place < 0)
        {
            place = _fingers.Count;
            _fingers.Add(id);
            _at.Add(at);
        }
        (_fingers[place], _at[place]) = (id, at);
        Feed.Press(at.X, at.Y, place);
    }

    void ReadKeys()
    {
        _letters.Clear();
        _hits.Clear();
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) _letters.Add(letter);
        for (var hit = Raylib.GetKeyPressed(); hit != 0; hit = Raylib.GetKeyPressed())
            _hits.Add(((KeyboardKey)hit, GivesLetter((KeyboardKey)hit)));
        // Keys and letters arrive separately. If each key gave its letter, their order is known, and letters after a Tab belong to the next
        // field. An input method sends whole words without such keys.
        var (inTurn, typed) = (_hits.Count(hit => hit.HasLetter) == _letters.Count, 0);
        if (!inTurn) Type(_letters);
        foreach (var (hit, hasLetter) in _hits)
        {
            if (inTurn && hasLetter) Type([_letters[typed++]]);
            if (Keys.Of(hit) is not { } key)
            {
                TellLetter(hit);
                continue;
            }
            // Enter may open or close a text field, which decides what the keys before and after it mean. So it has a frame of its own.
            if (key == Key.Enter && _hits.Count > 1) Feed.WaitForFrame();
            Feed.KeyDown(key);
            TellLetter(hit);
            if (key == Key.Enter) Feed.WaitForFrame();
            if (key is not (Key.Shift or Key.Control or Key.Alt)) LetGo(); // those apply to the next key
        }
        LetGo();
        foreach (var (from, key) in Keys.All)
        {
            // Whoever has let go of the key within a long frame isn't repeating it any more.
            if (!Raylib.IsKeyPressedRepeat(from) || !Raylib.IsKeyDown(from)) continue;
            Feed.KeyDown(key);
            TellLetter(from);
        }
        ReadReleases(); // a long frame may contain both
    }

    /// <summary>Reports the keys that are no longer held. Also for when Windows keeps the library from collecting events.</summary>
    public void ReadReleases()
    {
        foreach (var (from, key) in Keys.All)
            if (Raylib.IsKeyReleased(from)) Feed.KeyUp(key);
    }

    void TellLetter(KeyboardKey key)
    {
        if (Letters.On(key) is { } letter) Feed.Letter(letter);
    }

    // Releases keys that were pressed and released within one long frame; only the queue knows them.
    void LetGo()
    {
        foreach (var (hit, _) in _hits)
            if (!Raylib.IsKeyDown(hit) && Keys.Of(hit) is { } key) Feed.KeyUp(key);
    }

    // With Control, it is a command instead.
    bool GivesLetter(KeyboardKey key) =>
        key is >= KeyboardKey.Space and <= KeyboardKey.Grave or >= KeyboardKey.Kp0 and <= KeyboardKey.KpAdd
        && !(_hits.Count > 0 && IsControl(_hits[^1].Key))
        && !Raylib.IsKeyDown(KeyboardKey.LeftControl)
        && !Raylib.IsKeyDown(KeyboardKey.RightControl);

    static bool IsControl(KeyboardKey key) => key is KeyboardKey.LeftControl or KeyboardKey.RightControl;

    void Type(IEnumerable<int> letters)
    {
        var typed = string.Concat(letters.Where(System.Text.Rune.IsValid).Select(letter => new System.Text.Rune(letter)));
        if (typed != "") Feed.Type(typed);
    }

    public void Dispose()
    {
        _wheel.Dispose();
        _watch.Dispose();
    }
}
