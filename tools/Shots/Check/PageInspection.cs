/*
 * Builds the shots, and the GUI templates that none of them shows, in several variants of text and
 * window size and looks for faults in their layout. For a variant, Look sets the text scale,
 * builds the tree and hands it to a new Inspection. Its Walk goes from the outside in and compares
 * a node with the texts, buttons and boards collected before it, so the order of the nodes
 * matters. Contrast is measured last, on a bitmap that PaintGround fills. The lists are not
 * emptied after Run, so a further tree needs a new Inspection.
 */
using Engine.Window;
using SkiaSharp;

namespace Shots.Check;

/// <summary>
/// Inspects every screen, also with longer words and in the smallest window. Reports texts that are cut, overlap or are hard to read,
/// buttons on top of buttons, and nodes that leave the screen or the box around them.
/// </summary>
sealed class PageInspection : IDataCheck
{
    static readonly Vector2 Usual = new(1280, 720), Smallest = new(1024, 720);

    public string Name => "pages";

    public void Run(Report report)
    {
        using var studio = new Studio(report.Home) { Faults = report.Add };
        var vocabulary = new Vocabulary(studio.Pages, []);
        var shots = studio.Shots();
        // Compared without regard to case, so that a template isn't inspected twice because a shot
        // spells it differently.
        var shown = shots.SelectMany(s => Named(s.Line)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        // Templates that no screen shows are inspected on their own.
        shots.AddRange(Templates.Files(report.Home).Select(f => Path.ChangeExtension(f, null))
            .Where(f => f.StartsWith("GUI/") && !TemplateReader.IsPart(f) && !shown.Contains(f)).Select(f => Studio.Alone(f, Usual)));
        foreach (var shot in shots)
        {
            Templates.Read(studio.Build(shot), vocabulary, report);
            Look(studio, shot, report, "");
            Look(studio, shot, report, " with longer words", longer: true);
            Look(studio, shot, report, " with texts at 130 %", texts: 1.3f);
            // A shot with a size of its own gets three looks; one of the usual size gets five, two
            // of them in the smallest window.
            if (shot.Size != Usual) continue;
            Look(studio, shot with { Size = Smallest }, report, " at 1024 x 720");
            Look(studio, shot with { Size = Smallest }, report, " at 1024 x 720 with texts at 130 %", texts: 1.3f);
        }
    }

    static void Look(Studio studio, Shot shot, Report report, string how, bool longer = false, float texts = 1)
    {
        // Set for every look and before building, so that the 1.3 of one look doesn't carry over
        // into the next.
        studio.App.Screen.TextScale = texts;
        var root = studio.Build(shot with { Zoom = 1 });
        if (longer) Lengthen(root);
        // The variant is part of the shot's name and not of the message. Report therefore counts a
        // fault seen in several variants once, under the first, unless the message itself differs,
        // as with a lengthened text.
        new Inspection(studio.App, studio.Pages, shot.Name + how, report).Run(root);
    }

    /// <summary>
    /// Gives the kinds of a line and of all lines below it, with "GUI/" in front where it is
    /// missing, so that they compare with the paths of templates.
    /// </summary>
    static IEnumerable<string> Named(Line line) =>
        line.Children.SelectMany(Named).Append(line.Kind.StartsWith("GUI/") ? line.Kind : "GUI/" + line.Kind);

    // Makes texts a third longer, as a translation may be; numbers stay the same.
    static void Lengthen(Node node)
    {
        // Appends the first third, rounded up: "A new day" has 9 characters, so "A n" becomes
        // "ann" and the text "A new dayann". Without a space, the addition offers no new place to
        // break the line. Texts with "<" are left alone, since a part of a tag could be repeated.
        if (
            node.UiOrNull?.Label is { Text: { Length: > 2 } text } label
            && text.Any(char.IsLetter)
            && !text.Any(char.IsDigit)
            && !text.Contains('<')
        )
            label.Text = text + text[..((text.Length + 2) / 3)].ToLowerInvariant().Replace(' ', 'n');
        foreach (var child in node.Inner) Lengthen(child);
    }
}

sealed class Inspection(App app, Pages pages, string shot, Report report)
{
    /// <summary>
    /// Stands for "no limit": Walk compares with it to tell whether a surface may narrow the room
    /// again.
    /// </summary>
    static readonly SKRect Endless = new(-99999, -99999, 99999, 99999);

    readonly Theme _theme = pages.Theme;
    /// <summary>
    /// What was met so far and isn't covered; a newcomer is tested against these before it is
    /// added.
    /// </summary>
    readonly List<(Node Node, SKRect Rect)> _texts = [], _buttons = [], _boards = [];
    readonly List<(Label Label, TextStyle Style, TextBlock Block, SKRect Rect)> _lit = [];

    public void Run(Node root, bool contrasts = true) => app.Do(() =>
    {
        app.Arrange();
        Walk(root, root.Rect.Area.ToSkia(), true);
        if (!contrasts) return;
        var screen = app.Screen.Units;
        // One pixel for each unit of the screen, so Average can use the areas of nodes as pixel
        // coordinates.
        using var ground = new SKBitmap(new SKImageInfo((int)screen.X, (int)screen.Y));
        using var canvas = new SKCanvas(ground);
        pages.PaintGround(app, canvas);
        // Done after the walk, because a surface met later may still cover a text and remove it
        // from _lit.
        foreach (var (label, style, block, rect) in _lit) Contrast(label, style, block, Average(ground, rect));
    });

    // "room" is the area that the node must stay in: the screen, or the next surface below it.
    void Walk(Node node, SKRect room, bool lit)
    {
        var (r, rect) = (node.Rect, node.Rect.Area.ToSkia());
        // A hidden or fully transparent node ends the walk here, so nothing below it is inspected
        // either.
        if (!r.Visible || r.Alpha <= 0) return;
        // Below a disabled control, texts are still checked for size and overlap, but no longer
        // for contrast.
        lit &= node.Own<Control>() is not { Interactable: false };
        // Loose or scaled nodes may leave the surface around them, and so may everything below
        // them, since room then stays Endless.
        if (r.Loose || r.Scale != 1) room = Endless;
        var surface = _theme.SurfaceOf(node);
        var text = r.Label is { Text.Length: > 0 } label ? label : null;
        // Must come before Press, Lay and Read: the surface removes what lies beneath it, but not
        // its own button or text, which are added afterwards.
        if (surface is { Fill: [{ Alpha: > 150 }, ..] }) Cover(rect);
        if ((surface is not null || text is not null) && !SKRect.Inflate(room, 1.5f, 1.5f).Contains(rect))
            Tell(node, $"leaves its surface or the screen by {Outside(room, rect):0} units");
        if (surface is not null && r.Kind is "button" or "toggle" or "input") Press(node, rect);
        if (surface is { Name: "board" or "board-row" or "side" or "toast" or "toast-error" or "toast-news" }) Lay(node, rect);
        if (text is not null) Read(text, rect, lit);
        if (surface is not null && room != Endless) room = rect;
        // What lies below a clipping node may reach beyond it, as in a scrolled list.
        if (r.Clip is not null) room = Endless;
        foreach (var child in node.Inner)
            if (child.IsUi) Walk(child, room, lit);
    }

    // Anything that a solid surface covers is no longer visible, and a text that it covers in part needn't be readable.
    void Cover(SKRect rect)
    {
        // A mere touch is enough here, while texts and buttons are removed from the other lists
        // only if they are covered completely.
        _lit.RemoveAll(t => rect.IntersectsWith(t.Rect));
        _texts.RemoveAll(t => rect.Contains(t.Rect));
        _buttons.RemoveAll(b => rect.Contains(b.Rect));
    }

    // Round buttons may stand closer than their corners.
    void Press(Node node, SKRect full)
    {
        // Takes 12 % off each side: a button of 100 x 50 counts as 76 x 38. The smaller area is
        // also the one kept for later comparisons.
        var rect = SKRect.Inflate(full, -full.Width * .12f, -full.Height * .12f);
        if (Clipped(node, rect)) return;
        // A button inside another one is no fault.
        foreach (var other in _buttons.Where(b => b.Rect.IntersectsWith(rect) && !StandsIn(node, b.Node)))
            Tell(node, $"lies on {PathOf(other.Node)}");
        _buttons.Add((node, rect));
    }

    // On the main screen, nothing may cover anything else.
    void Lay(Node node, SKRect rect)
    {
        if (Clipped(node, rect)) return;
        // The earlier board is made smaller by one unit on each side, so that boards whose edges
        // just meet aren't reported.
        foreach (var other in _boards.Where(b => SKRect.Inflate(b.Rect, -1, -1).IntersectsWith(rect) && !StandsIn(node, b.Node)))
            Tell(node, $"covers a part of {PathOf(other.Node)}");
        _boards.Add((node, rect));
    }

    void Read(Label label, SKRect area, bool lit)
    {
        var (node, pad, style) = (label.Node, label.Rect.Pad, _theme.TextOf(label.Node));
        var icon = label.Icon is null ? 0 : style.IconRoom;
        // The text gets the width that remains after the padding and the icon.
        var block = pages.Type.Block(label, style, area.Width - pad.Width - icon);
        if (block.Cut) Tell(node, $"text is cut off: {label.Text}");
        if (block.Height > area.Height + 6) Tell(node, $"text is taller than its box: {label.Text}");
        var left = Typeset.AlignOf(label) switch
        {
            Side.Center => area.MidX - block.Width / 2,
            Side.End => area.Right - pad.Right - block.Width,
            _ => area.Left + pad.Left + icon,
        };
        // The block is centred on the area's height and loses 4 units at the top and bottom, so
        // that close lines don't count as overlapping: a block from 88 to 112 is compared as 92 to
        // 108.
        var rect = SKRect.Create(left, area.MidY - block.Height / 2 + 4, block.Width, block.Height - 8);
        if (Clipped(node, rect)) return;
        foreach (var other in _texts.Where(t => t.Rect.IntersectsWith(rect)))
            Tell(node, $"'{label.Text}' overlaps '{other.Node.Rect.Label!.Text}'");
        _texts.Add((node, rect));
        if (lit) _lit.Add((label, style, block, rect));
    }

    void Contrast(Label label, TextStyle style, TextBlock block, SKColor back)
    {
        // A halo darkens or tints what is right behind the letters, so the background is moved 60
        // % towards "night" before comparing.
        if (style.Halo > 0) back = Mix(back, _theme.Color("night"), .6f);
        // The label's own colour comes first, then the tint of its node, then the style. A run
        // with a colour of its own overrides all three.
        var own = label.Color is { } c ? _theme.Readable(c) : label.Rect.Tint is { } tint ? _theme.Color(tint) : style.Color;
        // Distinct reports a colour once per label, however many runs use it. Sizes from 24 count
        // as large text.
        foreach (var color in block.Lines.SelectMany(l => l.Runs).Select(r => r.Color is { } o ? _theme.Readable(o) : own).Distinct())
            if (Ratio(color, back) is var ratio && ratio < (style.Size >= 24 ? 3 : 4.5))
                Tell(label.Node, $"'{label.Text}' is hard to read: contrast {ratio:0.0}, text {color}, background {back}");
    }

    /// <summary>
    /// True also if both are the same node, since the search begins with the node itself.
    /// </summary>
    static bool StandsIn(Node? node, Node other)
    {
        for (; node is not null; node = node.Outer)
            if (ReferenceEquals(node, other)) return true;
        return false;
    }

    /// <summary>
    /// The nearest clipping node around this one decides: true if the area isn't completely inside
    /// it. Press, Lay and Read then skip the node, as it is at least partly out of sight. A clip on
    /// the node itself doesn't count.
    /// </summary>
    static bool Clipped(Node node, SKRect rect)
    {
        for (var at = node.Outer; at is { IsUi: true }; at = at.Outer)
            if (at.Rect.Clip is not null) return !at.Rect.Area.ToSkia().Contains(rect);
        return false;
    }

    /// <summary>
    /// The largest overhang of the four sides: a width from -5 to 108 in a room from 0 to 100 gives
    /// 8. Sides that lie inside are negative.
    /// </summary>
    static float Outside(SKRect room, SKRect rect) =>
        new[] { room.Left - rect.Left, room.Top - rect.Top, rect.Right - room.Right, rect.Bottom - room.Bottom }.Max();

    void Tell(Node node, string message) =>
        report.Add(node.Source?.Place ?? "?", $"{node.Name} {message}".TrimStart(), $"{shot}: {PathOf(node)}");

    /// <summary>
    /// A node without a name is described by the path of its parent, or by nothing if it has none.
    /// </summary>
    static string PathOf(Node node) => node.IsNamed ? node.Path : node.Parent?.Path ?? "";

    static SKColor Average(SKBitmap bitmap, SKRect rect)
    {
        int r = 0, g = 0, b = 0, n = 0;
        // Takes every second pixel of every second row, which is enough for an average, and stays
        // within the bitmap.
        for (var y = Math.Max(0, (int)rect.Top); y < Math.Min(bitmap.Height, rect.Bottom); y += 2)
            for (var x = Math.Max(0, (int)rect.Left); x < Math.Min(bitmap.Width, rect.Right); x += 2, n++)
            {
                var c = bitmap.GetPixel(x, y);
                (r, g, b) = (r + c.Red, g + c.Green, b + c.Blue);
            }
        // An area outside the bitmap has no samples; black then avoids a division by zero.
        return n == 0 ? SKColors.Black : new((byte)(r / n), (byte)(g / n), (byte)(b / n));
    }

    /// <summary>
    /// Goes from a at t = 0 to b at t = 1: 100 and 200 at .5 give 150. Fractions are cut off.
    /// </summary>
    static SKColor Mix(SKColor a, SKColor b, float t) =>
        new((byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t), (byte)(a.Blue + (b.Blue - a.Blue) * t));

    /// <summary>Contrast as defined by the accessibility rules of the web: 4.5 is enough for texts, 3 for large ones.</summary>
    static double Ratio(SKColor a, SKColor b)
    {
        // The lighter colour is always on top, so the order of arguments doesn't matter. Equal
        // colours give 1, black and white (1 + .05) / .05 = 21.
        var (x, y) = (Light(a), Light(b));
        return (Math.Max(x, y) + .05) / (Math.Min(x, y) + .05);
    }

    /// <summary>
    /// Relative luminance, from 0 for black to 1 for white. The channels are made linear first and
    /// then weighted; the three weights add up to 1.
    /// </summary>
    static double Light(SKColor c)
    {
        static double Line(byte v) => v / 255.0 is var s && s <= .03928 ? s / 12.92 : Math.Pow((s + .055) / 1.055, 2.4);
        return .2126 * Line(c.Red) + .7152 * Line(c.Green) + .0722 * Line(c.Blue);
    }
}
