using Engine.Space;

namespace Engine;

/// <summary>
/// Blocks the way while it is shown: nobody can walk through the box of its node. The ground there is rebuilt in the background when it
/// appears and when it disappears.
/// </summary>
public sealed class Barrier : Component
{
    bool _stands;

    // By now, its node has been put into place, and the ground may have been loaded after it.
    protected internal override void Update()
    {
        if (_stands || Navigation.Mesh is null) return;
        _stands = true;
        MakeGround();
    }

    protected internal override void Hidden()
    {
        if (_stands && Navigation.Mesh is not null) MakeGround();
        _stands = false;
    }

    void MakeGround()
    {
        var box = Get<BoxCollider>();
        var (low, high) = Upright.Bounds(Node.ToWorld(box.Center), box.Size * Vector3.Abs(Node.Scale), Node.Angles.Y);
        Navigation.Rebuild(low, high);
    }
}
