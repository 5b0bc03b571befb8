namespace Engine;

/// <summary>A picture by its location. Whether a drawing or a placeholder is seen is the business of the drawing side.</summary>
public sealed record Sprite(string Location)
{
    /// <summary>A picture that shows a texture made at run time.</summary>
    public Sprite(Texture texture) : this(texture.Name) => Own = texture;

    public string Name => Path.GetFileName(Location);

    /// <summary>Set on pictures made at run time; the drawing side shows this in place of the location.</summary>
    public Texture? Own { get; }

    /// <summary>Its texels, to be read and copied. Of a drawing this is a fresh copy.</summary>
    public Texture Texture => Own ?? App.Current.Options.Metrics.Read(this);
}
