namespace Mrvn;

/// <summary>Colours the text or picture on the same node with a gradient.</summary>
public class CsGradient : MeshModifier
{
    public enum Type { Vertical, Horizontal }

    public Type GradientType = Type.Vertical;

    /// <summary>Shifts the gradient: 0.5 leaves the lower or left half in one colour.</summary>
    public float Offset;

    public Color StartColor = Color.White;
    public Color EndColor = new(0, 0, 0);

    protected override void Modify(UiMesh mesh)
    {
        if (!Node.ActiveInTree)
            return;
        var corners = mesh.GetTriangles();
        ModifyVertices(corners);
        mesh.Clear();
        mesh.AddTriangles(corners);
    }

    /// <summary>The start colour is at the top or at the left.</summary>
    public void ModifyVertices(List<Vertex> vertices)
    {
        if (!Node.ActiveInTree || vertices.Count == 0)
            return;
        if (GradientType == Type.Vertical)
            Paint(vertices, vertex => vertex.Position.Y, EndColor, StartColor);
        else if (GradientType == Type.Horizontal)
            Paint(vertices, vertex => vertex.Position.X, StartColor, EndColor);
    }

    void Paint(List<Vertex> vertices, Func<Vertex, float> place, Color from, Color to)
    {
        var (flLow, flHigh) = (vertices.Min(place), vertices.Max(place));
        for (var i = 0; i < vertices.Count; i++)
        {
            var t = flHigh > flLow ? Math.Clamp((place(vertices[i]) - flLow) / (flHigh - flLow) - Offset, 0, 1) : 0;
            vertices[i] = vertices[i] with { Color = Mix(from, to, t) };
        }
    }

    static Color Mix(Color from, Color to, float t) => new(
        from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
}
