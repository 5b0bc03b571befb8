using Engine.Art;

namespace Engine.Window;

/// <summary>A sheet of water at one level. Depth is stored per corner, so shores are clear and foamy, deep water is dark.</summary>
public sealed class Water
{
    readonly GpuMesh _sheet;
    readonly Vector3 _color;

    public Water(Place place)
    {
        var color = place.WaterColor;
        _color = new(MathF.Pow(color.X, 2.2f), MathF.Pow(color.Y, 2.2f), MathF.Pow(color.Z, 2.2f));
        const int step = 2, horizon = 400;
        int n = place.Size / step + 1;
        var v = new MeshVertex[n * n];
        var index = new List<ushort>();
        float Depth(int x, int z) => place.WaterLevel - place.At(x * step - place.Size / 2, z * step - place.Size / 2);
        for (int z = 0; z < n; z++) for (int x = 0; x < n; x++)
        {
            // Seas and rivers go on beyond the edge of the place, as the ground does.
            float far = (x == 0 || z == 0 || x == n - 1 || z == n - 1) && Depth(x, z) > 0 ? horizon / (place.Size / 2) : 1;
            v[z * n + x] = new MeshVertex
            {
                Position = new((x * step - place.Size / 2) * far, place.WaterLevel, (z * step - place.Size / 2) * far),
                Normal = MeshVertex.PackNormal(Vector3.UnitY),
                R = (byte)Math.Clamp(Depth(x, z) * 64 + 64, 0, 255),
                Shade = 255,
            };
            if (
                x == n - 1
                || z == n - 1
                || Depth(x, z) < -1.5f && Depth(x + 1, z + 1) < -1.5f && Depth(x + 1, z) < -1.5f && Depth(x, z + 1) < -1.5f
            )
                continue;
            int a = z * n + x;
            foreach (int k in new[] { a, a + n, a + 1, a + 1, a + n, a + n + 1 }) index.Add((ushort)k);
        }
        _sheet = new(v, [.. index]);
    }

    public void Free() => _sheet.Free();

    /// <param name="program">Ready to draw.</param>
    public void Draw(GpuProgram program, Renderer renderer)
    {
        program.Set("uWater", _color);
        Raylib_cs.Rlgl.EnableColorBlend(); Raylib_cs.Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha); Raylib_cs.Rlgl.DisableDepthMask();
        renderer.Put(_sheet);
        Raylib_cs.Rlgl.EnableDepthMask(); Raylib_cs.Rlgl.DisableColorBlend();
    }
}
