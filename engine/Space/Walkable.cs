using System.Collections.Concurrent;
using Engine.Art;
using Engine.Space;

namespace Engine;

/// <summary>
/// Makes a place the ground of its scene: agents walk on it, and rays hit it on the layer of this node. It is worked out in the background,
/// and once for all apps of the process.
/// </summary>
public sealed class Walkable : Component
{
    // Made of files alone and never changed, so sharing it joins no two apps.
    static readonly ConcurrentDictionary<string, Lazy<PlaceSpace>> s_known = new(StringComparer.OrdinalIgnoreCase);

    PlaceSpace? _space;

    public string Location { get; set; } = "";

    public bool IsReady => _space is not null;

    protected internal override void Shown()
    {
        if (_space is { } known) Use(known);
        else Loading.Work(() => Of(Location), Use);
    }

    // The next scene may already have brought its own ground.
    protected internal override void Hidden()
    {
        if (_space is { } space && ReferenceEquals(Navigation.Mesh, space.Mesh)) Navigation.Mesh = null;
    }

    void Use(PlaceSpace space)
    {
        _space = space;
        if (this == null || !Node.ActiveInTree) return;
        Navigation.Mesh = space.Mesh;
        (Node.Own<GroundCollider>() ?? Node.Add<GroundCollider>()).Terrain = space.Terrain;
    }

    static PlaceSpace Of(string location) => s_known.GetOrAdd(location, static l => new(() => new PlaceSpace(new Place(Path.GetFileName(l))))).Value;
}
