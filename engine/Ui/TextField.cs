using System.Globalization;

namespace Engine;

/// <summary>
/// A text that the player types. It is shown by the first label below the node, where pages may also read it, or by the node's own label. A
/// label in the style "hint", or whose name ends in "Placeholder", is visible while the field is empty. The field is being edited while it
/// is <see cref="Ui.Selected"/>.
/// </summary>
public sealed class TextField : Control, IPointerClick, IDrag, ITyping
{
    const char Dot = '•';

    /// <summary>Seconds between two presses that select a word.</summary>
    const double DoubleClick = .4;

    string _text = "";
    int _cursor, _anchor;

    /// <summary>The text and the cursor before each run of typing or deleting, for a player who wants them back.</summary>
    readonly Stack<(string Text, int Cursor)> _past = [];

    /// <summary>
    /// The number of letters that the last change inserted, 0 if it deleted something, and the position of the cursor after it. A change of
    /// the same kind at this position continues the run.
    /// </summary>
    (int Letters, int Cursor) _last;
    float _scrolled;
    double _moved;
    (double Time, Vector2 At) _pressed = (double.NegativeInfinity, default);
    bool _blinked, _wasEdited;

    /// <summary>Raised by every change, even one made by code.</summary>
    public Listeners<string> Changed { get; } = new();

    /// <summary>Enter was pressed.</summary>
    public Listeners<string> Submitted { get; } = new();

    /// <summary>So much can be typed or pasted where there is no <see cref="Limit"/>: a whole book would stop the game.</summary>
    const int Most = 1000;

    /// <summary>The maximum length in 16-bit units; below 1, there is none for texts that code sets.</summary>
    public int Limit { get; set; }

    /// <summary>
    /// A name in the text that acts like a single letter: the cursor can't be inside it, and one key press deletes all of it.
    /// </summary>
    public string? Whole { get; set; }

    /// <summary>The player can type as soon as it appears, without clicking it first.</summary>
    public bool Ready { get; set; }

    /// <summary>Shows dots and copies nothing to the clipboard.</summary>
    public bool Secret { get; set; }

    public string Text
    {
        get => _text;
        set
        {
            _past.Clear();
            SetText(Cut(value ?? "", Limit > 0 ? Limit : int.MaxValue), int.MaxValue);
        }
    }

    /// <summary>The player is typing here.</summary>
    public bool IsEditing => ReferenceEquals(App.Input.Selected, Node) && Node.Live;

    /// <summary>The label that shows the text. It should not be cut short with "…" while it is edited.</summary>
    public Label? Label => Node.FindAll<Label>().Find(l => l.Node != Node && !IsHint(l.Node)) ?? Node.Own<Label>();

    /// <summary>Position of the cursor in the label's text. It is drawn while <see cref="CursorIsSeen"/>, which makes it blink.</summary>
    public int Cursor => _cursor;

    public bool CursorIsSeen => IsEditing && (App.Real - _moved) % 1 < .5;

    /// <summary>The selected part of the label's text: its first letter and the one after the last.</summary>
    public (int Start, int End) Selection => (Math.Min(_cursor, _anchor), Math.Max(_cursor, _anchor));

    /// <summary>Units by which the text is moved to keep the cursor visible: to the left, or up if it may have several lines.</summary>
    public float Scrolled
    {
        get
        {
            if (Label is not { } label || !IsEditing) return 0;
            var (start, end, length, room) = label.Lines == 1 ? Across(label) : Down(label);
            if (room <= end - start) return 0; // shown only since this frame, so it has no place yet
            var most = length - room; // the text may have been longer before
            return _scrolled = Math.Max(0, Math.Clamp(Math.Min(_scrolled, most), end - room, start));
        }
    }

    // Where the cursor starts and ends, how long the text is, and how much of it can be seen.
    (float Start, float End, float Length, float Room) Across(Label label)
    {
        var at = label.Measure(label.Text[..Math.Min(Cursor, label.Text.Length)]);
        return (at, at, label.Measure(label.Text), label.Rect.Width - label.Rect.Pad.Width - 2);
    }

    (float Start, float End, float Length, float Room) Down(Label label)
    {
        var (at, half) = (label.CursorAt(Cursor).Y, label.CursorAt(0).Y);
        return (at - half, at + half, label.CursorAt(label.Text.Length).Y + half, label.Rect.Height - label.Rect.Pad.Height);
    }

    /// <summary>Selects a part of the text, or just moves the cursor.</summary>
    public void Select(int start, int end)
    {
        (_anchor, _cursor) = (Math.Clamp(start, 0, _text.Length), Math.Clamp(end, 0, _text.Length));
        _moved = App.Real;
        Rect.Redraw();
    }

    // The text that the template has put into the label is the initial one.
    protected internal override void Created()
    {
        if (_text == "" && Label is { } label && label.Node != Node) _text = label.Text;
        ShowText();
    }

    protected internal override void Shown()
    {
        if (Ready) Ui.Selected = Node;
    }

    protected internal override void Update()
    {
        _wasEdited = IsEditing;
        if (_blinked == CursorIsSeen) return;
        _blinked = CursorIsSeen;
        Rect.Redraw();
    }

    /// <summary>The player has left the field.</summary>
    internal void Leave()
    {
        _anchor = _cursor;
        ShowText();
    }

    void SetText(string text, int cursor)
    {
        var changed = _text != text;
        _text = text;
        _cursor = _anchor = Math.Min(cursor, text.Length);
        _moved = App.Real;
        ShowText();
        if (changed) Changed.Raise(text);
    }

    void ShowText()
    {
        var (own, label, empty) = (Node.Own<Label>(), Label, _text == "");
        if (own != null && own != label) own.Text = "";
        if (label != null) label.Text = Secret ? new(Dot, _text.Length) : _text;
        // Templates may hide the label at first, so that previews show the hint.
        if (label != null && label != own && !empty) label.Node.Active = true;
        foreach (var hint in Node.FindAll<Label>())
            if (IsHint(hint.Node)) hint.Node.Active = empty;
        Rect.Redraw();
    }

    static bool IsHint(Node node) => node.Name.EndsWith("Placeholder") || node.Rect.Look == "hint";

    /// <summary>The beginning of a text, up to this length in 16-bit units. Never splits a letter of two units.</summary>
    internal static string Cut(string text, int length) =>
        text.Length <= length ? text : length <= 0 ? "" : text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];

    void Replace(int start, int end, string letters)
    {
        if (start == end && letters == "") // the field is full, or there is nothing to delete
        {
            SetText(_text, start);
            return;
        }
        var goesOn = letters.Length <= 1 && _cursor == _anchor && (letters.Length, _cursor) == _last;
        if (!goesOn || _past.Count == 0) _past.Push((_text, _cursor));
        SetText(_text[..start] + letters + _text[end..], start + letters.Length);
        _last = (letters.Length, _cursor);
    }

    void Insert(string letters)
    {
        var (start, end) = Selection;
        if (Label is { Lines: 1 }) letters = letters.Trim('\r', '\n').Replace('\n', ' ');
        // Texts from web pages have blanks that aren't drawn here, except for the wide one of East Asian scripts.
        letters = string.Concat(
            letters.Where(c => !char.IsControl(c) || c == '\n').Select(c => char.IsWhiteSpace(c) && c is not ('\n' or '\u3000') ? ' ' : c)
        );
        Replace(start, end, Cut(letters, (Limit > 0 ? Limit : Most) - _text.Length + end - start));
    }

    void ITyping.Type(string letters)
    {
        if (Reacts) Insert(letters);
    }

    void ITyping.Key(Key key)
    {
        if (!Reacts) return;
        var (start, end) = Selection;
        var input = App.Input;
        if (!input.Held.Contains(Key.Control) || input.Held.Contains(Key.Alt))
            switch (key)
            {
                case Key.Enter when input.Held.Contains(Key.Alt): break; // the window handles it
                case Key.Enter when Label is { Lines: 1 }: Submit(input); break;
                case Key.Enter: Insert("\n"); break;
                case Key.Backspace when start == end: Replace(Before(start), end, ""); break;
                case Key.Delete when start == end: Replace(start, Behind(end), ""); break;
                case Key.Backspace or Key.Delete: Insert(""); break;
                case Key.Left: GoTo(start != end && !Marks ? start : Before(_cursor)); break;
                case Key.Right: GoTo(start != end && !Marks ? end : Behind(_cursor)); break;
                case Key.Escape: input.EndWriting(); Ui.Selected = null; break;
                case Key.Tab: GoOn(); break;
                case Key.Up or Key.Down when Label is { Lines: > 1 } label: GoTo(NextLine(label, key == Key.Up ? -1 : 1)); break;
                case Key.Home or Key.Up: GoTo(0); break;
                case Key.End or Key.Down: GoTo(_text.Length); break;
            }
    }

    // A key that is held for long submits once. It is removed so that it doesn't also press a button of whatever opens next. Nor do letters
    // that were typed in the same long frame.
    void Submit(InputFeed input)
    {
        if (!input.Hits.Contains(Key.Enter)) return;
        input.Hits.Clear();
        input.EndWriting();
        Submitted.Raise(_text);
    }

    // Goes to the next field of the page, and from the last one to the first.
    void GoOn()
    {
        var top = Node;
        while (top.Parent is { IsUi: true } parent && parent.Own<Canvas>() == null) top = parent;
        var fields = top.FindAll<TextField>(hidden: false).FindAll(f => f is { Enabled: true, Reacts: true });
        var next = fields[(fields.IndexOf(this) + 1) % fields.Count];
        Ui.Selected = next.Node;
        next.Select(0, next.Text.Length);
    }

    void ITyping.Command(Key letter)
    {
        if (!Reacts) return;
        var ((start, end), clipboard) = (Selection, App.Input.Clipboard);
        if (letter == Key.A) Select(0, _text.Length);
        else if (letter == Key.Z) Undo();
        else if (letter == Key.V) Insert(clipboard.Read());
        else if (letter is Key.C or Key.X && start != end && !Secret)
        {
            clipboard.Write(_text[start..end]);
            if (letter == Key.X) Insert("");
        }
    }

    void Undo()
    {
        if (!_past.TryPop(out var past)) return;
        SetText(past.Text, past.Cursor);
        _last = (-1, 0);
    }

    bool Marks => App.Input.Held.Contains(Key.Shift);

    void GoTo(int place) => Select(Marks ? _anchor : place, place);

    int Behind(int place) => place >= _text.Length ? place
        : place
            + (
                Whole is { Length: > 0 } && _text.AsSpan(place).StartsWith(Whole)
                    ? Whole.Length
                    : StringInfo.GetNextTextElementLength(_text.AsSpan(place))
            );

    int Before(int place)
    {
        var at = 0;
        while (Behind(at) < place) at = Behind(at);
        return at;
    }

    IEnumerable<int> Gaps()
    {
        for (var at = 0; at < _text.Length; at = Behind(at)) yield return at;
        yield return _text.Length;
    }

    // At about the same place in the line above or below. Up from the first line leads to the start, and down from the last to the end.
    int NextLine(Label label, int way)
    {
        var from = label.CursorAt(_cursor);
        var gaps = Gaps().Where(at => (label.CursorAt(at).Y - from.Y) * way > 0).ToList();
        return gaps.Count > 0 ? Nearest(label, gaps, from) : way < 0 ? 0 : _text.Length;
    }

    // The nearest line counts first, then the place in it.
    static int Nearest(Label label, IEnumerable<int> gaps, Vector2 place) =>
        gaps.MinBy(at => label.CursorAt(at) is var cursor ? (Math.Abs(cursor.Y - place.Y), Math.Abs(cursor.X - place.X)) : default);

    void IPointerClick.PointerClick(Pointer pointer) { }

    private protected override void Press(Pointer pointer)
    {
        if (!_wasEdited) _scrolled = 0; // until this press, the text was shown from its start
        var place = Under(pointer, _wasEdited);
        var isDouble = App.Real < _pressed.Time + DoubleClick
            && Vector2.Distance(pointer.Position, _pressed.At) < App.Input.DragThreshold;
        _pressed = (isDouble ? double.NegativeInfinity : App.Real, pointer.Position);
        if (isDouble) SelectWord(place);
        else Select(Marks ? _anchor : place, place);
    }

    // Dots don't show where a secret has its blanks.
    void SelectWord(int place)
    {
        var start = 0;
        for (var at = 0; at < _text.Length; at = Behind(at))
            if (!Secret && (char.IsWhiteSpace(_text[at]) || char.IsPunctuation(_text[at])))
                if (at < place) start = Behind(at);
                else
                {
                    Select(start, at);
                    return;
                }
        Select(start, _text.Length);
    }

    void IDrag.Drag(Pointer pointer)
    {
        if (Reacts) Select(_anchor, Under(pointer, wasEdited: true));
    }

    // The gap between two letters that is nearest to the pointer.
    int Under(Pointer pointer, bool wasEdited)
    {
        if (Label is not { } label || _text == "") return _text.Length;
        var (point, local, pad) = (label.Rect.FromScreen(pointer.Position), label.Rect.Local, label.Rect.Pad);
        var (x, y) = (point.X - local.Min.X - pad.Left, local.Max.Y - point.Y - pad.Top);
        if (label.Lines == 1) x = wasEdited ? x + Scrolled : x / label.Tightness;
        else if (wasEdited) y += Scrolled;
        return Nearest(label, Gaps(), new(x, y));
    }
}
