using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine.Window;

/// <summary>Goes through a panel and divides it into parts. It only reads and paints nothing, so it may run in every frame.</summary>
sealed class Survey(Theme theme, Painter painter)
{
    readonly List<Part> _parts = [];
    int _count, _index, _frame;
    Area _corner;

    public bool FoundMoving { get; private set; }

    /// <summary>The current parts; the next call reuses the list.</summary>
    public ReadOnlySpan<Part> Read(Node panel, int frame)
    {
        (_count, _index, _frame, _corner, FoundMoving) = (0, 0, frame, panel.Rect.Area, false);
        Open(moves: false);
        Walk(panel, new(-1e6f, -1e6f, 1e6f, 1e6f), Matrix3x2.Identity, (ulong)panel.App.Screen.Scale.GetHashCode(), root: true);
        Current.To = _index;
        return System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_parts)[.._count];
    }

    Part Current => _parts[_count - 1];

    void Open(bool moves)
    {
        if (_count > 0) Current.To = _index;
        if (_count == _parts.Count) _parts.Add(new());
        _count++;
        Current.Begin(_index);
        Current.Moves = moves;
    }

    /// <param name="clip">The part of the panel that is visible at all.</param>
    /// <param name="place">From the node's units to the panel.</param>
    /// <param name="above">The state of the button or tab around, which decides how texts look.</param>
    void Walk(Node node, SKRect clip, Matrix3x2 place, ulong above, bool root = false)
    {
        var r = node.Rect;
        if (!r.Visible || !root && r.Alpha <= 0) return;
        var (seen, moving) = (Seen.Of(node), Current.Moves);
        var look = Mix(Mix(above, (ulong)r.Version), (ulong)RuntimeHelpers.GetHashCode(node));
        look = Mix(
            Mix(look, Bits(Grain(r.Area.Left - _corner.Left), Grain(r.Area.Top - _corner.Top))),
            Bits(Grain(r.Area.Width), Grain(r.Area.Height))
        );
        if (!root)
        {
            look = Mix(Mix(look, Bits(r.Turn, r.Scale)), Bits(r.Alpha, 0));
            if (r.Turn != 0 || r.Scale != 1) place = r.Bend * place;
        }
        // Models may start to move at any time.
        FoundMoving |= r.Kind == "stage" && painter.Stage is not null;
        seen.Note(look, r.Kind == "stage" && painter.Stage?.Invoke(node) is not null, _frame);
        if (seen.Moves && !moving) Open(moves: FoundMoving = true);
        seen.Start = _index++;

        if (Bounds(node, place) is { IsEmpty: false } bounds && bounds.IntersectsWith(clip))
        {
            var part = Current;
            part.Stamp = Mix(part.Stamp, look);
            bounds.Intersect(clip);
            part.Bounds = part.Bounds.IsEmpty ? bounds : SKRect.Union(part.Bounds, bounds);
            if (seen.Change(look, bounds) is { IsEmpty: false } dirty)
                part.Dirty = part.Dirty.IsEmpty ? dirty : SKRect.Union(part.Dirty, dirty);
            part.Frame = Mix(Mix(part.Frame, (ulong)RuntimeHelpers.GetHashCode(node)), Bits(r.Alpha, r.Turn + r.Scale * 1000));
            if (r.Clip is not null) part.Frame = Mix(part.Frame, look);
        }
        else if (r.Alpha < 1 || r.Turn != 0 || r.Scale != 1 || r.Clip is not null)
            (Current.Stamp, Current.Frame) = (Mix(Current.Stamp, look), Mix(Current.Frame, look));

        if (r.Clip is not null) clip = SKRect.Intersect(clip, Placed(r.Area.ToSkia(), place));
        if (node.Own<Control>() is not null) above = Mix(above, (ulong)r.Version);
        foreach (var child in new InOrder(node)) Walk(child, clip, place, above);

        seen.End = _index;
        if (seen.Moves && !moving) Open(moves: false);
    }

    // With room for shadows and soft edges; empty if the node only arranges others.
    SKRect Bounds(Node node, Matrix3x2 place)
    {
        var r = node.Rect;
        if (!theme.IsSeen(node)) return SKRect.Empty;
        var margin = 10 + 2 * (theme.SurfaceOf(node)?.Shadow ?? 0);
        var area = r.Area.ToSkia();
        return Placed(SKRect.Inflate(r.Kind == "stage" ? StageViews.Reach(area) : area, margin, margin), place);
    }

    SKRect Placed(SKRect r, Matrix3x2 place)
    {
        if (!place.IsIdentity)
        {
            var (a, b) = (Vector2.Transform(new(r.Left, r.Top), place), Vector2.Transform(new(r.Right, r.Top), place));
            var (c, d) = (Vector2.Transform(new(r.Right, r.Bottom), place), Vector2.Transform(new(r.Left, r.Bottom), place));
            var (min, max) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
            r = new(min.X, min.Y, max.X, max.Y);
        }
        r.Offset(-_corner.Left, -_corner.Top);
        return r;
    }

    // When a panel moves, rounding errors shift its content a little; those are no change.
    static float Grain(float units) => MathF.Round(units * 64);

    static ulong Bits(float a, float b) => (ulong)BitConverter.SingleToUInt32Bits(a) << 32 | BitConverter.SingleToUInt32Bits(b);

    static ulong Mix(ulong a, ulong b) => (ulong.RotateLeft(a, 23) ^ b) * 0x9E3779B97F4A7C15;
}
