using Engine.Space;

namespace Engine;

/// <summary>
/// Closes a way as long as it is shown: nobody walks through the box of its node. The ground there is made anew in the background when it comes
/// and when it goes.
/// </summary>
public sealed class Barrier : Component
{
    bool _stands;

    // By now its node has been put into place, and the ground may have come after it.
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
