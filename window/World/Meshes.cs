using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Meshes on the graphics card, one for each model that has been seen.</summary>
sealed class Meshes
{
    readonly Dictionary<Art.Model, GpuMesh?> _known = [];

    public readonly GpuMesh Screen = new(
        [
            new MeshVertex { Position = new(-1, -1, 0) },
            new MeshVertex { Position = new(3, -1, 0) },
            new MeshVertex { Position = new(-1, 3, 0) },
        ],
        [0, 2, 1]
    );

    /// <summary>For pictures: waits for a model instead of leaving it out until it is ready.</summary>
    public bool Wait { get; set; }

    public long Bytes => _known.Values.Sum(m => (long)(m?.Bytes ?? 0));

    /// <summary>The mesh of a figure, or null while another thread still works on it.</summary>
    public GpuMesh? Of(Figure figure)
    {
        var model = figure.Model!;
        if (_known.TryGetValue(model, out var known)) return known;
        try { return (Wait ? model.Mesh : model.MeshIfReady()) is { } mesh ? _known[model] = Upload(mesh) : null; }
        catch (Exception e)
        {
            Log.Failure(e, figure);
            return _known[model] = null;
        }
    }

    public GpuMesh Of(Art.Model model) =>
        _known.TryGetValue(model, out var known) && known is not null ? known : (_known[model] = Upload(model.Mesh)!);

    static GpuMesh? Upload(Art.Mesh mesh) => mesh.Indices.Length == 0 ? null : new GpuMesh(mesh.Vertices, mesh.Indices);
}
