namespace Morvane.Demo;

/// <summary>Corners and triangles before a shader has done anything with them.</summary>
public sealed class DemoMesh(string name)
{
    public readonly string Name = name;
    public Vector3[] Vertices = [], Normals = [];
    public Vector2[] Uvs = [];
    public int[] Indices = [];
    public DemoBounds Bounds;
}
