using Engine.Space;

namespace Engine;

/// <summary>
/// A volume of its node: queries find it while it is enabled and shown. As a trigger, it also tells all components of its node who enters,
/// stays and leaves. Nothing is ever pushed.
/// </summary>
public abstract class Collider : Component
{
    Vector3 _center;
    bool _trigger, _here;
    int? _minds;

    internal BodyWorld? Bodies;
    internal int Id, Stamp, InsideLife;
    internal bool Dirty, Removed;

    /// <summary>The volume in the world, and the part of it that rays hit.</summary>
    internal Solid Solid, Struck;
    /// <summary>Increases when the collider is switched on, so that entering after that counts as new.</summary>
    internal int Life;
    internal List<(Collider Other, int Life)>? Inside;
    internal readonly List<int> Cells = [];

    internal bool IsOn => _here && Enabled;
    internal bool IsIn(int layers) => (layers >> Node.Layer & 1) != 0;

    /// <summary>When off, the volume can only be found by queries.</summary>
    public bool IsTrigger
    {
        get => _trigger;
        set { if (_trigger != value) { _trigger = value; Switched(); } }
    }

    public Vector3 Center { get => _center; set { _center = value; Moved(); } }

    /// <summary>
    /// Layers whose colliders a trigger reports. By default, only the player's hero: the layer "Player", if the app has one.
    /// </summary>
    public int Minds
    {
        get => _minds ??= App.Options.Layers.IndexOf("Player") is >= 0 and var player ? 1 << player : -1;
        set => _minds = value;
    }

    protected internal override void Created()
    {
        Bodies = App.Single<BodyWorld>();
        Bodies.Add(this);
        Node.CarryBodies();
    }

    protected internal override void Shown() => Turn(true);
    protected internal override void Hidden() => Turn(false);
    private protected override void EnabledChanged() => Switched();
    protected internal override void Destroyed() => Bodies?.Remove(this);

    void Turn(bool here)
    {
        _here = here;
        Switched();
    }

    void Switched()
    {
        Life++;
        Moved();
    }

    internal void Moved() => Bodies?.Note(this);

    internal void Refresh()
    {
        var (at, turn, scale) = (
            Node.Position + Vector3.Transform(_center * Node.Scale, Node.Rotation),
            Node.Rotation,
            Vector3.Abs(Node.Scale)
        );
        Solid = Shape(at, turn, scale);
        Struck = Core(at, turn, scale) ?? Solid;
    }

    private protected abstract Solid Shape(Vector3 at, Quaternion turn, Vector3 scale);
    private protected virtual Solid? Core(Vector3 at, Quaternion turn, Vector3 scale) => null;
}

/// <summary>Grows with the largest scale of its node.</summary>
public sealed class SphereCollider : Collider
{
    float _radius = .5f;
    public float Radius { get => _radius; set { _radius = value; Moved(); } }

    private protected override Solid Shape(Vector3 at, Quaternion turn, Vector3 scale) =>
        Solid.Ball(at, _radius * MathF.Max(MathF.Max(scale.X, scale.Z), scale.Y));
}

/// <summary>An upright capsule. Its radius scales with the width of its node, its height with the height.</summary>
public sealed class CapsuleCollider : Collider
{
    float _radius = .5f, _height = 2, _coreRadius;
    public float Radius { get => _radius; set { _radius = value; Moved(); } }

    /// <summary>The radius that a ray must hit, for things that are narrower than the space they need. 0 means the whole radius.</summary>
    public float CoreRadius { get => _coreRadius; set { _coreRadius = value; Moved(); } }

    /// <summary>Including both caps.</summary>
    public float Height { get => _height; set { _height = value; Moved(); } }

    private protected override Solid Shape(Vector3 at, Quaternion turn, Vector3 scale) => Pill(_radius, at, turn, scale);
    private protected override Solid? Core(Vector3 at, Quaternion turn, Vector3 scale) =>
        _coreRadius > 0 ? Pill(_coreRadius, at, turn, scale) : null;

    Solid Pill(float radius, Vector3 at, Quaternion turn, Vector3 scale)
    {
        radius *= MathF.Max(scale.X, scale.Z);
        return Solid.Capsule(at, Vector3.Transform(Vector3.UnitY, turn) * MathF.Max(_height * scale.Y / 2 - radius, 0), radius);
    }
}

public sealed class BoxCollider : Collider
{
    Vector3 _size = Vector3.One;
    public Vector3 Size { get => _size; set { _size = value; Moved(); } }

    private protected override Solid Shape(Vector3 at, Quaternion turn, Vector3 scale) => Solid.Box(at, _size * scale / 2, turn);
}

/// <summary>The ground of a place, solid below its surface. It doesn't move with its node.</summary>
public sealed class GroundCollider : Collider
{
    Terrain? _terrain;
    public Terrain? Terrain { get => _terrain; set { _terrain = value; Moved(); } }

    /// <summary>Things on the ground that block walking, but not rays.</summary>
    internal IReadOnlyList<NavSource> Things = [];

    private protected override Solid Shape(Vector3 at, Quaternion turn, Vector3 scale) => default;
}
