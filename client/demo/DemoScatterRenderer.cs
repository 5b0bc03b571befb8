using Engine.Art;

namespace Morvane.Demo;

/// <summary>
/// The plants and stones of one chunk. The window draws copies of a mesh from a list of positions. These are computed here once per
/// binding, because they follow from the samples and never change.
/// </summary>
public sealed class DemoScatterRenderer
{
    sealed record Layer(string KernelName, int Capacity, Sowing Sowing);

    /// <summary>Where a plant or stone grows. The hash of a cell decides whether anything is there, and how large it is.</summary>
    readonly record struct Rule(
        bool OnRock,
        float Least,
        float Amount,
        float Flattest,
        float Steepest,
        int Add,
        int Z,
        int X,
        int Seed,
        float Lift,
        Vector2 Width,
        Vector2 Height
    );

    static readonly Rule[] s_rules =
    [
        new(false, .40f, .72f, 0, .84f, 0, 9277, 1973, 26699, 0, new(.80f, .85f), new(1.5f, 1.5f)),
        new(true, .25f, .64f, .22f, 1, 700, 29791, 6151, 89173, .05f, new(.6f, 1.25f), new(.5f, 1.1f)),
        new(false, .30f, .22f, 0, .58f, 911, 18773, 3571, 51349, 0, new(.72f, .48f), new(.78f, .42f)),
    ];

    readonly Patch m_patch;
    readonly int m_seed;
    readonly List<Layer> m_layers = new(3);
    DemoFieldRequest? m_request;
    Vector3 m_origin;
    bool m_placed, m_disposed;

    public DemoScatterRenderer(DemoWorld world, Patch patch, DemoFieldRequest request, Vector3 origin)
    {
        (m_patch, m_seed, m_request, m_origin) = (patch, world.Seed, request, origin);
        AddLayer("ScatterVegetation", world.VegetationMesh, world.VegetationCpuMaterial, 1400, far: 75);
        AddLayer("ScatterRock", world.RockMesh, world.RockCpuMaterial, 500);
        AddLayer("ScatterPine", world.PineMesh, world.PineMaterials.FirstOrDefault(), 220, shadow: true);
    }

    /// <summary>Whether the graphics card places the copies itself. Our window has no compute shaders.</summary>
    public bool IsGpuAvailable => false;

    public int InstanceCapacity => m_layers.Sum(layer => layer.Capacity);

    public int BufferCount => 0; // only copies placed by the graphics card have buffers and counts
    public int GpuInstanceCount => 0; // see above

    void AddLayer(string kernelName, Mesh? mesh, DemoMaterial? material, int capacity, float far = 9999, bool shadow = false)
    {
        if (mesh == null || material == null) return;
        var tint = material.GetColor("_Tint");
        m_layers.Add(
            new(
                kernelName,
                capacity,
                new(mesh, capacity)
                {
                    Far = far,
                    Shadow = shadow,
                    Tint = new Vector3(tint.X, tint.Y, tint.Z) / 2,
                }
            )
        );
    }

    /// <summary>The chunk has been reused for another square.</summary>
    public void Rebind(DemoFieldRequest request, Vector3 origin)
    {
        if (m_disposed) return;
        (m_request, m_origin, m_placed) = (request, origin, false);
    }

    /// <summary>Returns true if the graphics card was given work, which never happens here.</summary>
    public bool Render(Camera? camera, bool allowDispatch)
    {
        if (!m_disposed && camera != null) DrawFallback();
        return false;
    }

    void DrawFallback()
    {
        if (m_placed || m_request is not { IsValid: true }) return;
        m_placed = true;
        for (var kind = 0; kind < m_layers.Count; kind++) DrawFallbackLayer(m_layers[kind], s_rules[kind]);
        m_patch.Plant([.. m_layers.Select(layer => layer.Sowing)]);
    }

    void DrawFallbackLayer(Layer layer, in Rule rule)
    {
        layer.Sowing.Clear();
        var density = rule.OnRock ? m_request!.Rock! : m_request!.Vegetation!;
        int firstX = Nearest(m_origin.X * .5f), firstZ = Nearest(m_origin.Z * .5f);
        for (var j = 0; j < DemoField.CoreSegments; j++)
            for (var i = 0; i < DemoField.CoreSegments; i++)
            {
                var cell = (DemoField.Halo + j) * DemoField.DataSide + DemoField.Halo + i;
                if (density[cell] < rule.Least) continue;
                var input = unchecked(rule.Add + rule.Z * (firstZ + j) + rule.X * (firstX + i) + rule.Seed * m_seed);
                var u = (ScatterHash((uint)input) & 0xFFFFFF) / 16777215f;
                if (u > rule.Amount * density[cell] || m_request.Slope![cell] < rule.Flattest || m_request.Slope[cell] > rule.Steepest)
                    continue;
                var at = m_origin + new Vector3(i * DemoField.SampleSpacing, m_request.Heights![cell] + rule.Lift, j * DemoField.SampleSpacing);
                layer.Sowing.Add(at, -MathF.Tau * u, rule.Width.X + rule.Width.Y * u, rule.Height.X + rule.Height.Y * u);
                if (layer.Sowing.Count == layer.Capacity) return;
            }
    }

    static int Nearest(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);

    public static uint ScatterHash(uint v)
    {
        v ^= v >> 16;
        v = unchecked(v * 0x7FEB352D);
        v ^= v >> 15;
        v = unchecked(v * 0x846CA68B);
        return v ^ v >> 16;
    }

    public void Dispose()
    {
        m_disposed = true;
        m_layers.Clear();
    }
}
