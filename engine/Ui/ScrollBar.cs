namespace Engine;

/// <summary>The position of a list: 1 is the top, 0 the end. A horizontal bar counts from the left, 0 to 1.</summary>
public sealed class ScrollBar : Control, IDrag
{
    float _value = 1, _size = 1;

    public Listeners<float> Changed { get; } = new();

    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_value == value) return;
            Set(ref _value, value);
            Changed.Raise(value);
        }
    }

    /// <summary>The visible part of the list, 0 to 1. The bar takes no space while all of it is visible.</summary>
    public float Size { get => _size; set => Set(ref _size, Math.Clamp(value, 0, 1), size: _size >= 1 != value >= 1); }

    /// <summary>Whether it is horizontal.</summary>
    public bool Across => Rect.Size is var s && s.X > s.Y;

    // A press beside the handle moves it there.
    private protected override void Press(Pointer pointer)
    {
        var (across, place) = (Across, Place(pointer));
        var start = (across ? _value : 1 - _value) * (1 - _size);
        if (place < start || place > start + _size) MoveTo((place - _size / 2) / Math.Max(1e-3f, 1 - _size), across);
    }

    void IDrag.Drag(Pointer pointer)
    {
        if (!Reacts || _size >= 1) return;
        var across = Across;
        var way = (across ? pointer.Delta.X : -pointer.Delta.Y) / App.Screen.Scale / Math.Max(1, across ? Rect.Width : Rect.Height);
        MoveTo((across ? _value : 1 - _value) + way / (1 - _size), across);
    }

    // 0 to 1 from the left or from the top.
    float Place(Pointer pointer)
    {
        var ((from, to), at) = (Rect.Local, Rect.FromScreen(pointer.Position));
        return Across ? (at.X - from.X) / Math.Max(1, to.X - from.X) : (to.Y - at.Y) / Math.Max(1, to.Y - from.Y);
    }

    void MoveTo(float place, bool across) => Value = across ? place : 1 - place;
}
