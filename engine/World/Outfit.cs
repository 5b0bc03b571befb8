namespace Engine;

/// <summary>A part of a figure's outfit, such as "armor:101". The figure above wears it as long as this node is shown.</summary>
public sealed class Outfit : Component
{
    Figure? _figure;

    public string Part { get; set; } = "";

    internal string Kind => Part.Split(':')[0];

    protected internal override void Shown()
    {
        _figure = Node.Parent?.FindAbove<Figure>();
        if (_figure != null) _figure.Wear(this);
    }

    protected internal override void Hidden()
    {
        if (_figure != null) _figure.TakeOff(this);
    }
}
