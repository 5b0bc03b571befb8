using Engine.Art;

namespace Engine.Window;

/// <summary>The patches of a scene on the graphics card. Only what has changed is sent there.</summary>
sealed class Patchwork
{
    const int Most = 128, Rows = Patch.MostCopies * 2 / DataTexture.Width;

    sealed class Piece(int slot)
    {
        public readonly int Slot = slot;
        public int Shaped = -1, Planted = -1;
        public GpuMesh? Ground;
        public Vector3 Middle;
        public float Radius;

        public void Free()
        {
            Ground?.Free();
            Ground = null;
        }
    }

    readonly Dictionary<Patch, Piece> _pieces = [];
    readonly Dictionary<Mesh, GpuMesh> _meshes = [];
    readonly Stack<int> _slots = new(Enumerable.Range(0, Most).Reverse());
    readonly List<Patch> _gone = [];
    readonly Scenery _scenery;

    public Patchwork(Place place) => _scenery = new(new DataTexture(Most * Rows)) { Place = place };

    public Place Place => _scenery.Place;

    public Scenery Update(List<Patch> patches)
    {
        var changed = Drop(patches);
        foreach (var patch in patches)
        {
            if (!_pieces.TryGetValue(patch, out var piece))
                if (_slots.TryPop(out var slot)) _pieces[patch] = piece = new(slot);
                else continue;
            changed |= Take(patch, piece);
        }
        if (changed) Gather();
        _scenery.Plain = patches.Exists(p => p.Plain);
        return _scenery;
    }

    public void Free()
    {
        Drop([]);
        Gather();
        foreach (var mesh in _meshes.Values) mesh.Free();
        _scenery.Free();
    }

    bool Drop(List<Patch> patches)
    {
        _gone.Clear();
        foreach (var patch in _pieces.Keys)
            if (!patches.Contains(patch)) _gone.Add(patch);
        foreach (var patch in _gone)
        {
            _pieces.Remove(patch, out var piece);
            piece!.Free();
            _slots.Push(piece.Slot);
        }
        return _gone.Count > 0;
    }

    bool Take(Patch patch, Piece piece)
    {
        if (piece.Shaped == patch.Shaped && piece.Planted == patch.Planted) return false;
        if (piece.Shaped != patch.Shaped)
        {
            piece.Free();
            if (patch.Ground is { } ground)
            {
                piece.Ground = new(ground.Vertices, ground.Indices);
                (piece.Middle, piece.Radius) = ((ground.Low + ground.High) / 2, (ground.High - ground.Low).Length() / 2);
            }
        }
        if (piece.Planted != patch.Planted) Plant(patch, piece.Slot);
        if (patch.Ground is null) (piece.Middle, piece.Radius) = Around(patch.Sown);
        (piece.Shaped, piece.Planted) = (patch.Shaped, patch.Planted);
        return true;
    }

    // Without ground, a patch is where its plants are.
    static (Vector3 Middle, float Radius) Around(IEnumerable<Sowing> sown)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var sowing in sown)
            for (var i = 0; i < sowing.Count; i++)
            {
                var place = sowing.Rows[i * 2].AsVector3();
                (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
            }
        return low.X > high.X ? default : ((low + high) / 2, (high - low).Length() / 2);
    }

    void Plant(Patch patch, int slot)
    {
        var at = slot * Rows * DataTexture.Width;
        foreach (var sowing in patch.Sown)
        {
            sowing.Rows.AsSpan(0, sowing.Count * 2).CopyTo(_scenery.Places.Values.AsSpan(at));
            at += sowing.Count * 2;
        }
        _scenery.Places.Upload(slot * Rows, Rows);
    }

    void Gather()
    {
        _scenery.Ground.Clear();
        _scenery.Props.Clear();
        _scenery.Standing.Clear();
        _scenery.Version++;
        foreach (var (patch, piece) in _pieces)
        {
            if (piece.Ground is { } ground) _scenery.Ground.Add(new(ground, 0, 1, piece.Middle, piece.Radius, 9999, true));
            var at = piece.Slot * Rows * DataTexture.Width;
            foreach (var sowing in patch.Sown)
            {
                if (sowing.Count > 0)
                    _scenery.Props.Add(
                        new(Of(sowing.Mesh), at, sowing.Count, piece.Middle, piece.Radius + sowing.Mesh.Radius, sowing.Far, sowing.Shadow)
                    );
                if (sowing.Shadow) Stand(sowing, at);
                at += sowing.Count * 2;
            }
        }
    }

    // Anything that casts a shadow is high enough to hide somebody.
    void Stand(Sowing sowing, int at)
    {
        var (mesh, foot, top) = (Of(sowing.Mesh), sowing.Mesh.Low, sowing.Mesh.High);
        for (var i = 0; i < sowing.Count; i++)
        {
            var (place, form) = (sowing.Rows[i * 2], sowing.Rows[i * 2 + 1]);
            var size = new Vector3(place.W, place.W * form.Z, place.W);
            _scenery.Standing.Add(
                new(mesh, at + i * 2, sowing.Far, new(place.X, place.Y, place.Z), form.X / Maths.Rad, foot * size, top * size)
            );
        }
    }

    GpuMesh Of(Mesh mesh) => _meshes.TryGetValue(mesh, out var known) ? known : _meshes[mesh] = new(mesh.Vertices, mesh.Indices);
}
