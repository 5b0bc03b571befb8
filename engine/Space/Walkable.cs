using Engine.Space;

namespace Engine;

/// <summary>
/// Makes the landscape of its node the ground of the scene: agents walk on it, and rays hit it on the layer of this node. It is computed on
/// another thread.
/// </summary>
public sealed class Walkable : Component
{
    PlaceSpace? _space;

    protected internal override void Shown()
    {
        if (_space is { } known) Use(known);
        else if (Get<Landscape>().Location is var location && App.Library is var library) Loading.Work(() => library.Space(location), Use);
    }

    // The next scene may already have set its own ground.
    protected internal override void Hidden()
    {
        if (_space?.Mesh.IsSameGround(Navigation.Mesh) == true) Navigation.Mesh = null;
    }

    void Use(PlaceSpace space)
    {
        _space = space;
        if (this == null || !Node.ActiveInTree) return;
        Navigation.Mesh = space.Mesh;
        var ground = Node.Own<GroundCollider>() ?? Node.Add<GroundCollider>();
        (ground.Terrain, ground.Things) = (space.Terrain, space.Things);
    }
}
