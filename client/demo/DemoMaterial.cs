/*
 * Stores a shader's parameters by name, with floats and colours sharing one dictionary.
 */
namespace Morvane.Demo;

/// <summary>The shader parameters of a surface.</summary>
public sealed class DemoMaterial(string shader)
{
    readonly Dictionary<string, Vector4> _values = [];
    readonly Dictionary<string, DemoTexture> _textures = [];

    /// <summary>
    /// Floats are kept in X; an unset name gives 0.
    /// </summary>
    public float GetFloat(string name) => _values.GetValueOrDefault(name).X;
    /// <summary>
    /// An unset colour is all ones, not zero.
    /// </summary>
    public Vector4 GetColor(string name) => _values.GetValueOrDefault(name, Vector4.One);
    /// <summary>
    /// Unlike the other getters, throws if the name was never set.
    /// </summary>
    public DemoTexture GetTexture(string name) => _textures[name];

    public void Set(string name, float value) => _values[name] = new(value, 0, 0, 0);
    public void Set(string name, Vector4 color) => _values[name] = color;
    public void Set(string name, DemoTexture texture) => _textures[name] = texture;

    /// <summary>
    /// Fills new dictionaries, so a later Set on either material leaves the other unchanged.
    /// </summary>
    public DemoMaterial Copy()
    {
        var copy = new DemoMaterial(shader);
        foreach (var (name, value) in _values) copy._values[name] = value;
        foreach (var (name, texture) in _textures) copy._textures[name] = texture;
        return copy;
    }
}
