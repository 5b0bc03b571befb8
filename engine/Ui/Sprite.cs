namespace Engine;

/// <summary>A picture by its location. The drawing side decides whether to show a drawing or a placeholder.</summary>
public sealed record Sprite(string Location)
{
    /// <summary>A picture that shows a texture made at run time.</summary>
    public Sprite(Texture texture) : this(texture.Name) => Own = texture;

    public string Name => Path.GetFileName(Location);

    /// <summary>Set on pictures made at run time; the drawing side shows this instead of the location.</summary>
    public Texture? Own { get; }

    /// <summary>Its texels, for reading and copying. For a drawing, this is a new copy.</summary>
    public Texture Texture => Own ?? App.Current.Options.Metrics.Read(this);
}
