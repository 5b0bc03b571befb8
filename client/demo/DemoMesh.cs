namespace Morvane.Demo;

/// <summary>Vertices and triangles before any shader has processed them.</summary>
public sealed class DemoMesh(string name)
{
    public readonly string Name = name;
    public Vector3[] Vertices = [], Normals = [];
    public Vector2[] Uvs = [];
    public int[] Indices = [];
    public DemoBounds Bounds;
}
