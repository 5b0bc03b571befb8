using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Meshes on the graphics card, one for each model that has been seen in one of the last places.</summary>
sealed class Meshes
{
    /// <summary>There is no mesh if the model is broken or empty.</summary>
    sealed class Known(GpuMesh? mesh)
    {
        public readonly GpuMesh? Mesh = mesh;
        public int Place;
    }

    readonly Dictionary<Art.Model, Known> _known = [];
    int _place;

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

    public int Count => _known.Count;
    public long Bytes => _known.Values.Sum(known => (long)(known.Mesh?.Bytes ?? 0));

    /// <summary>The mesh of a figure. While another thread works on it, the one that the figure had before, or null.</summary>
    public GpuMesh? Of(Figure figure)
    {
        var model = figure.Model!;
        if (Find(model) is { } known) return known.Mesh;
        try
        {
            if ((Wait ? model.Mesh : model.MeshIfReady()) is { } mesh) return Keep(model, Upload(mesh));
            return figure.Before is { } before ? Find(before)?.Mesh : null;
        }
        catch (Exception e)
        {
            Log.Failure(e, figure);
            return Keep(model, null);
        }
    }

    /// <summary>The mesh of a thing in a place; null if it is empty or, with a line in the log, broken.</summary>
    public GpuMesh? Of(Art.Model model)
    {
        if (Find(model) is { } known) return known.Mesh;
        try { return Keep(model, Upload(model.Mesh)); }
        catch (Exception e)
        {
            Log.Failure(e, $"models/{model.Name}");
            return Keep(model, null);
        }
    }

    /// <summary>Call it when the player enters another place. Frees what has not been seen in any of the last ones.</summary>
    /// <param name="things">models that stay because they belong to a place that stays</param>
    public void EnterPlace(IEnumerable<Art.Model> things)
    {
        _place++;
        foreach (var thing in things) Find(thing);
        foreach (var (model, known) in _known)
        {
            if (known.Place > _place - Library.KeptPlaces) continue;
            known.Mesh?.Free();
            _known.Remove(model);
        }
    }

    Known? Find(Art.Model model)
    {
        if (_known.TryGetValue(model, out var known)) known.Place = _place;
        return known;
    }

    GpuMesh? Keep(Art.Model model, GpuMesh? mesh)
    {
        _known[model] = new(mesh) { Place = _place };
        return mesh;
    }

    static GpuMesh? Upload(Art.Mesh mesh) => mesh.Indices.Length == 0 ? null : new GpuMesh(mesh.Vertices, mesh.Indices);
}
