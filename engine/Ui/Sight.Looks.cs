using System.Runtime.InteropServices;

namespace Engine;

// Remembers the pages. Nothing happens in a frame in which nothing has changed.
sealed partial class Sight
{
    const float BetweenLooks = .05f;

    /// <summary>Something that takes presses; by default, nothing.</summary>
    /// <param name="Node">The button around a picture, for example, or the surface itself if nothing there reacts.</param>
    /// <param name="Place">On the screen, in units.</param>
    /// <param name="Since">When it was last shown.</param>
    record struct Thing(Node? Node, bool Reacts, Area Place, double Since, int Meaning, IHitFilter? Filter)
    {
        /// <summary>What a button says, without numbers: a countdown or another price doesn't make it another button.</summary>
        public int Words;
        public bool Careful, HasEnter;

        /// <summary>Buttons of the same name do the same, so a quick player can close one page after the other.</summary>
        public readonly bool IsLike(in Thing other) =>
            Reacts && other.Reacts && Meaning == other.Meaning && SaysTheSame(other);

        /// <summary>It may still be for another row, for example.</summary>
        public readonly bool SaysTheSame(in Thing other) =>
            Words == other.Words && InputFeed.NameOf(Node) == InputFeed.NameOf(other.Node);

        public readonly bool Has(Key key) => HasEnter && key == Key.Enter || Node?.Own<Shortcut>() is { } keys && keys.Has(key);

        /// <summary>
        /// Whether a page has opened with it. A button that appears alone belongs to an older one, and what the main screen offers on the way
        /// has other keys than these.
        /// </summary>
        public readonly bool HasOpenedSince(double time) => (Has(Key.Enter) || Has(Key.Escape)) && Node?.Outer?.LiveSince > time;

        public readonly bool Covers(Vector2 unit, Vector2 pixel) =>
            Place.Contains(unit) && Filter is not Component { Gone: true } && Filter?.Takes(pixel) != false;
    }

    /// <summary>All pages at one moment.</summary>
    sealed class Look(App app)
    {
        public double Time;
        public int Version, Picture;

        /// <summary>In drawing order.</summary>
        public readonly List<Thing> Things = [];

        public Thing At(Vector2 unit, Vector2 pixel) => Things.FindLast(thing => thing.Covers(unit, pixel));

        /// <summary>What the key presses: the foremost thing that has it and isn't covered.</summary>
        public Thing With(Key key) => Things.FindLast(thing => thing.Reacts && thing.Has(key) && TopOf(thing).Node == thing.Node);

        Thing TopOf(in Thing thing)
        {
            var middle = new Vector2(thing.Place.MidX, thing.Place.MidY);
            return At(middle, app.Screen.ToPixels(middle));
        }

        /// <summary>Where a thing from an earlier look is now, if it can be pressed.</summary>
        public Node? Find(Thing meant, Node? except) =>
            Things.Find(thing => thing.Node != except
                && thing.IsLike(meant)
                && (thing.Node == meant.Node || meant.Meaning != 0)
                && Ui.CanBePressed(thing.Node!)).Node;
    }

    /// <summary>The oldest first.</summary>
    readonly List<Look> _looks = [];

    int _pictures;

    /// <summary>When the pages first differed from the last look, and how many pictures the player had seen by then.</summary>
    (double Time, int Picture)? _changed;

    /// <summary>To be called when a picture has been drawn.</summary>
    public void Follow()
    {
        _pictures++;
        if (_pictures <= _expectsUntil) _expects = Math.Max(_expects, app.Real);
        if (_pictures <= _isAnsweredUntil) _isAnswered = Math.Max(_isAnswered, app.Real);
        if (_looks.Count > 0 && _looks[^1].Version == app.Screen.Version) return;
        _changed ??= (app.Real, _pictures);
        if (_looks.Count == 0 || app.Real <= _expects || app.Real >= _looks[^1].Time + BetweenLooks) TakeLook();
    }

    /// <summary>The player knows what there is now.</summary>
    public void Forget() => _looks.Clear();

    Look TakeLook()
    {
        app.Arrange();
        if (_looks.Count > 0 && _looks[^1].Version == app.Screen.Version) return _looks[^1];
        // The last one that is older than a second still shows what was there a second ago.
        var look = _looks.Count > 1 && _looks[1].Time < app.Input.CameSince - Noticed ? _looks[0] : new(app);
        _looks.Remove(look);
        look.Things.Clear();
        (look.Version, (look.Time, look.Picture)) = (app.Screen.Version, _changed ?? (app.Real, _pictures));
        _changed = null;
        var pages = app.Rent();
        app.Pages(pages);
        foreach (var page in pages) See(page, new(look.Things, new(0, 0, app.Screen.Units.X, app.Screen.Units.Y), Matrix3x2.Identity));
        app.Return(pages);
        _looks.Add(look);
        return look;
    }

    /// <summary>What a node has from those around it.</summary>
    record struct Frame(List<Thing> Things, Area Clip, Matrix3x2 Bend)
    {
        public Node? Control, Clicks;
        public IHitFilter? Filter;
        public int Meaning;

        /// <summary>The button to which the texts belong: its number in the list, from 1.</summary>
        public int Button;

        /// <summary>Enter presses the buttons of this style.</summary>
        public string? Enter;
    }

    // Follows the same rules as InputFeed.Hit.
    static void See(Node node, Frame at)
    {
        if (node.UiOrNull is not { Visible: true, InWorld: false } r) return;
        var (isTarget, button) = (false, (Button?)null);
        foreach (var c in node.Components)
        {
            if (!c.Enabled) continue;
            if (c is Canvas { TakesInput: false } or CanvasGroup { TakesInput: false }) return;
            if (c is Label label && at.Button > 0)
                CollectionsMarshal.AsSpan(at.Things)[at.Button - 1].Words += HashOfLetters(label.Text);
            else if (c is EnterKey key) at.Enter = key.Look;
            else if (c is ScrollView) at.Button = 0; // a list isn't a caption
            else if (c is Control control) (at.Control, button) = (node, control as Button);
            if (c is IHitFilter filter) at.Filter = filter;
            if (c is IPointerClick) at.Clicks = node;
            isTarget |= InputFeed.IsTarget(c, r);
        }
        if (r.IsBent) at.Bend = r.Bend * at.Bend;
        if (r.Meaning is { } meaning) at.Meaning = HashCode.Combine(at.Meaning, meaning);
        var place = r.Area.Through(at.Bend).And(at.Clip);
        if (r.Clip is not null) at.Clip = place;
        if (isTarget && place is { Width: > 0, Height: > 0 })
        {
            var pressed = at.Control ?? at.Clicks;
            at.Things.Add(new(pressed ?? node, pressed is not null, place, (pressed ?? node).LiveSince, at.Meaning, at.Filter)
            {
                Careful = pressed?.Own<Control>() is { Careful: true },
                HasEnter = button is not null && at.Enter is not null && at.Enter == r.Look,
            });
            if (button is not null) at.Button = at.Things.Count;
        }
        for (var i = 0; i < node.InnerCount; i++) See(node.InnerAt(i), at);
    }

    static int HashOfLetters(string text)
    {
        var hash = 0;
        foreach (var c in text)
            if (char.IsLetter(c)) hash = hash * 31 + c;
        return hash;
    }
}
