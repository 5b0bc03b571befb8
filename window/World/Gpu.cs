using System.Text;
using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>A mesh on the graphics card, in the 32-byte vertex format.</summary>
public sealed unsafe class GpuMesh
{
    public readonly uint Array;
    public readonly int Count;
    public readonly int Bytes;

    /// <summary>Its colour from far away.</summary>
    public readonly Vector3 Color;
    readonly uint _vertices, _indices;

    /// <summary>The triangles that begin below this height come first, so that they can be drawn alone.</summary>
    const float Low = 1.05f;
    readonly int _lowCount;

    public GpuMesh(MeshVertex[] vertices, ushort[] indices)
    {
        // Seen through the left-handed camera the corners run the other way round.
        var turned = new ushort[indices.Length];
        var next = 0;
        void Add(bool low)
        {
            for (int i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 2], indices[i + 1]);
                var lowest = MathF.Min(vertices[a].Position.Y, MathF.Min(vertices[b].Position.Y, vertices[c].Position.Y));
                if (lowest < Low != low) continue;
                (turned[next++], turned[next++], turned[next++]) = (a, b, c);
            }
        }
        Add(low: true);
        _lowCount = next;
        Add(low: false);
        Count = indices.Length;
        Array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(Array);
        const int Float = 0x1406, Byte = 0x1401, Packed = 0x8D9F, Size = 32;
        fixed (MeshVertex* v = vertices) _vertices = Rlgl.LoadVertexBuffer(v, vertices.Length * Size, false);
        void Attribute(uint i, int count, int type, bool normal, int offset)
        {
            Rlgl.SetVertexAttribute(i, count, type, normal, Size, offset);
            Rlgl.EnableVertexAttribute(i);
        }
        Attribute(0, 3, Float, false, 0); Attribute(1, 4, Packed, true, 12); Attribute(2, 4, Byte, true, 16);
        Attribute(3, 4, Byte, false, 20); Attribute(4, 4, Byte, false, 24); Attribute(5, 4, Byte, true, 28);
        fixed (ushort* p = turned) _indices = Rlgl.LoadVertexBufferElement(p, indices.Length * 2, false);
        Rlgl.DisableVertexArray();
        Bytes = vertices.Length * Size + indices.Length * 2;
        foreach (var v in vertices) Color += new Vector3(v.R, v.G, v.B) / (255 * vertices.Length);
    }

    public void Draw(int copies) { Rlgl.EnableVertexArray(Array); Rlgl.DrawVertexArrayElementsInstanced(0, Count, null, copies); }

    public void DrawLow() { Rlgl.EnableVertexArray(Array); Rlgl.DrawVertexArrayElementsInstanced(0, _lowCount, null, 1); }

    public void Free()
    {
        Rlgl.UnloadVertexArray(Array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
    }
}

/// <summary>A shader program made from files of shaders/, with optional switches.</summary>
public sealed unsafe class GpuProgram
{
    public readonly uint Id;
    readonly Dictionary<string, int> _places = [];

    public GpuProgram(Library library, string vertex, string fragment, params string[] switches)
    {
        string head = "#version 330\n" + string.Concat(switches.Select(s => $"#define {s}\n"));
        string Text(string file) => library.Text("shaders/" + file) + "\n";
        string common = Text("common.glsl");
        var v = Encoding.UTF8.GetBytes(head + common + Text(vertex) + '\0');
        var f = Encoding.UTF8.GetBytes(head + common + Text(fragment) + '\0');
        fixed (byte* pv = v, pf = f) Id = Rlgl.LoadShaderCode((sbyte*)pv, (sbyte*)pf);
        if (Id == Rlgl.GetShaderIdDefault() || Id == 0)
            throw new InvalidOperationException($"shader {vertex} + {fragment} does not compile, see the log");
    }

    public void Use() => Rlgl.EnableShader(Id);

    int At(string name)
    {
        if (_places.TryGetValue(name, out int at)) return at;
        fixed (byte* p = Encoding.UTF8.GetBytes(name + '\0')) at = Rlgl.GetLocationUniform(Id, (sbyte*)p);
        return _places[name] = at;
    }

    public void Set(string name, float v) => Rlgl.SetUniform(At(name), &v, (int)ShaderUniformDataType.Float, 1);
    public void Set(string name, int v) => Rlgl.SetUniform(At(name), &v, (int)ShaderUniformDataType.Int, 1);
    public void Set(string name, Vector2 v) => Rlgl.SetUniform(At(name), &v, (int)ShaderUniformDataType.Vec2, 1);
    public void Set(string name, Vector3 v) => Rlgl.SetUniform(At(name), &v, (int)ShaderUniformDataType.Vec3, 1);
    public void Set(string name, Vector4 v) => Rlgl.SetUniform(At(name), &v, (int)ShaderUniformDataType.Vec4, 1);
    public void Set(string name, Vector4[] v)
    {
        fixed (Vector4* p = v)
            Rlgl.SetUniform(At(name), p, (int)ShaderUniformDataType.Vec4, v.Length);
    }
    public void Set(string name, Matrix4x4 m) => Rlgl.SetUniformMatrix(At(name), Matrix4x4.Transpose(m));
    public void Set(string name, uint texture, int slot) { Rlgl.ActiveTextureSlot(slot); Rlgl.EnableTexture(texture); Set(name, slot); }
}

/// <summary>Numbers that shaders read by index: bone matrices, places of trees and grass.</summary>
public sealed unsafe class DataTexture(int rows)
{
    public const int Width = 1024;
    public readonly uint Id = Rlgl.LoadTexture(null, Width, rows, PixelFormat.UncompressedR32G32B32A32, 1);
    public readonly Vector4[] Values = new Vector4[Width * rows];
    public int Used;

    public bool HasRoom(int count) => Used + count <= Values.Length;

    public int Take(int count)
    {
        if (Used + count > Values.Length) throw new InvalidOperationException("too many instances for one frame");
        Used += count;
        return Used - count;
    }

    /// <summary>Uploads only some rows, if each user has rows of its own.</summary>
    public void Upload(int row, int count)
    {
        fixed (Vector4* p = &Values[row * Width]) Rlgl.UpdateTexture(Id, 0, row, Width, count, PixelFormat.UncompressedR32G32B32A32, p);
    }

    public void Upload()
    {
        if (Used == 0) return;
        fixed (Vector4* p = Values)
            Rlgl.UpdateTexture(Id, 0, 0, Width, (Used + Width - 1) / Width, PixelFormat.UncompressedR32G32B32A32, p);
    }
}
