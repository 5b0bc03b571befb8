namespace Engine;

/// <summary>Shows a texture, stretched over the whole rectangle.</summary>
public sealed class RawImage : Widget
{
    Texture? _texture;
    Color _color = Color.White;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            Texture.Swap(this, _texture, value);
            Set(ref _texture, value);
        }
    }

    /// <summary>Multiplied with the colours of the texture.</summary>
    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>Whether it blocks presses from what lies behind.</summary>
    public bool TakesInput { get; set; } = true;
}
