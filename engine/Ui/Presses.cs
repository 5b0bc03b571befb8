namespace Engine;

// What a press is meant for, and what it does.
public sealed partial class InputFeed
{
    internal readonly Sight Sight;

    /// <summary>A player who clicks again and again at the same place stays this close to it, in units.</summary>
    const float SamePlace = 25;

    /// <summary>A hand that comes from farther away was on its way to something there.</summary>
    const float Around = 100;

    Rhythm _keys = Rhythm.None;
    Key _lastKey;

    /// <summary>What a key has pressed last.</summary>
    internal Shortcut? PressedLast;

    Rhythm _last = Rhythm.None;

    /// <summary>The presses of this frame have come since then: on a slow machine, they had to wait until a picture was finished.</summary>
    internal double CameSince;

    double _asked;

    /// <summary>Since when the player has gone on pressing the same key, or at the same place, without looking up.</summary>
    public float PressesSince => (float)(_app.Real < _last.Last + Sight.Noticed ? _last.Since : _app.Real);

    /// <summary>Finds out what the player means with a press. False if he can't mean anything that is there now.</summary>
    bool IsMeant(Pointer pointer)
    {
        var isSamePlace = Vector2.Distance(pointer.Position, pointer.LastPressed) <= SamePlace * _app.Screen.Scale;
        (pointer.LastPressed, pointer.Rhythm) = (pointer.Position, pointer.Rhythm.Next(_app.Real, CameSince, isSamePlace));
        _last = pointer.Rhythm;
        if (_app.Real < _finished.Until && _finished.Place.Contains(_app.Screen.ToUnits(pointer.Position))) return false;
        if (_app.Real < _covered.Until && Pressable(pointer.Target) is null
            && _covered.Place.Contains(_app.Screen.ToUnits(pointer.Position)))
            return false;
        pointer.Meant = pointer.Target;
        pointer.HasMoved = !Sight.IsMeant(Pressable(pointer.Target) ?? pointer.Target, pointer.Position, pointer.Rhythm, out var moved);
        if (pointer.HasMoved) pointer.Meant = moved;
        else pointer.Rhythm = pointer.Rhythm with { Meant = _app.Real };
        return (!pointer.HasMoved || moved is not null)
            && !(Pressable(pointer.Meant) is { } node && (node == _done.Node || isSamePlace) && IsDone(node));
    }

    bool IsMeant(Key key)
    {
        _keys = _keys.Next(_app.Real, CameSince, key == _lastKey || PressedLast?.Has(key) == true);
        (_last, _lastKey) = (_keys, key);
        if (_app.Real < _finished.Until && _finished.Keys.Contains(key) || !Sight.IsMeant(key, _keys)) return false;
        _keys = _keys with { Meant = _app.Real };
        return true;
    }

    /// <summary>
    /// The player moves something and follows it with his eyes. So he means what he presses next, even at the same place as before.
    /// </summary>
    void Follow(Pointer pointer)
    {
        Sight.Expect();
        pointer.Rhythm = pointer.Rhythm with { Last = double.NegativeInfinity };
    }

    (Area Place, Key[] Keys, double Until) _finished = (default, [], 0);

    /// <summary>
    /// To be called when a page closes by itself, because nothing is left to do there: for a second, the player may still be reaching for
    /// what closes it.
    /// </summary>
    public void Finish(Node close, params Key[] keys) => _finished = (close.Rect.Area, keys, _app.Real + Sight.Noticed);

    /// <summary>So long after an offer has gone, a player who isn't in a hurry may still press it, in seconds.</summary>
    const float Unhurried = 2;

    (Area Place, double Until) _covered;

    /// <summary>
    /// To be called when an offer or a notice closes by itself. For a while, its place still takes presses that would hit the world behind
    /// it and send the hero there.
    /// </summary>
    public void Cover(Node offer)
    {
        if (_clicked is null) _covered = (offer.Rect.Area, _app.Real + Unhurried);
    }

    /// <summary>What is being clicked right now.</summary>
    Node? _clicked;

    public Control? Clicked => _clicked?.Own<Control>();

    (Toggle? Toggle, int Frame) _switched;

    /// <summary>The tab, filter or row that the player has tapped in this frame.</summary>
    public Toggle? Switched => _switched.Frame == _app.Frame ? _switched.Toggle : null;

    internal void Click(Node node, Action click)
    {
        Sight.Expect();
        _clicked = node;
        if (node.Own<Toggle>() is { } toggle) _switched = (toggle, _app.Frame);
        try { click(); }
        finally { _clicked = null; }
    }

    /// <summary>The last click with a lasting effect, and how long the player needs to see it.</summary>
    (Node? Node, string? Name, int? Meaning, double Until) _done;

    /// <summary>The same button, or the next of its kind, would do it again before the player has seen the result.</summary>
    internal bool IsDone(Node node) =>
        _app.Real < _done.Until && (NameOf(node), node.UiOrNull?.FullMeaning) == (_done.Name, _done.Meaning)
        && node.Own<Control>() is not { Repeats: true };

    /// <summary>
    /// To be called when a click does something that lasts, such as paying: a double click must not do it twice. Returns false if nothing
    /// is being clicked.
    /// </summary>
    public bool Commit()
    {
        if (_clicked is null) return false;
        _done = (_clicked, NameOf(_clicked), _clicked.UiOrNull?.FullMeaning, _app.Real + Sight.Reaction);
        return true;
    }

    /// <summary>The result of the last <see cref="Commit"/> has only arrived now.</summary>
    public void ShowResult()
    {
        _done.Until = _app.Real + Sight.Reaction;
        Sight.ExpectAnswer();
    }
}
