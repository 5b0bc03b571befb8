namespace Engine;

/// <summary>A picture, or the surface of a box or button.</summary>
public sealed class Image : Widget
{
    Sprite? _sprite;
    string? _icon;
    Color? _color;
    float _fill = 1;
    internal string? Fit, Cut;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            // A picture set by code replaces the template's own drawing.
            if (value is not null) Icon = null;
            if (_sprite == value) return;
            Texture.Swap(this, _sprite?.Own, value?.Own);
            Set(ref _sprite, value);
        }
    }

    /// <summary>The name of one of our own drawings, for pictures without a location.</summary>
    public string? Icon { get => _icon; set => Set(ref _icon, value); }

    public Color? Color { get => _color; set => Set(ref _color, value); }

    /// <summary>The visible part, 0 to 1, for cooldowns and levels.</summary>
    public float Fill { get => _fill; set => Set(ref _fill, Math.Clamp(value, 0, 1)); }

    /// <summary>Whether it blocks presses from what lies behind.</summary>
    public bool TakesInput { get; set; } = true;

    internal override void CopyFrom(Component source, Func<object?, object?> own)
    {
        base.CopyFrom(source, own);
        (Fit, Cut) = (((Image)source).Fit, ((Image)source).Cut);
    }
}
