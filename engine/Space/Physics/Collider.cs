namespace Engine.Space;

public enum ColliderShape { Sphere, Capsule, Box, Terrain }

/// <summary>
/// A volume on an object. Queries find it while it is enabled. As a trigger it also reports who is inside.
/// Call <see cref="Moved"/> whenever the pose of the object changes; everything else is noticed.
/// </summary>
public sealed class Collider
{
    readonly QueryWorld _world;
    readonly List<int> _cells = [];
    Vector3 _center, _size = Vector3.One;
    float _radius = .5f, _height = 2;
    bool _enabled = true, _trigger;

    internal readonly int Id;
    internal bool Dirty, Removed;
    internal int Stamp;
    internal Solid Solid;
    /// <summary>Grows when the collider is switched on, so that an enter after that is a new one.</summary>
    internal int Life;
    internal readonly Terrain? Ground;
    internal List<(Collider Other, int Life)>? Inside;
    internal int InsideLife;
    internal List<int> Cells => _cells;

    public ColliderShape Shape { get; }
    public IPose Pose { get; }
    /// <summary>The scene object, for whoever asks.</summary>
    public object? Owner { get; }
    public string Tag = "";
    /// <summary>0 to 31.</summary>
    public int Layer;
    /// <summary>Layers whose colliders a trigger reports. Narrow it: a portal only has to mind the player.</summary>
    public int Minds = -1;

    internal Collider(QueryWorld world, int id, ColliderShape shape, IPose pose, object? owner, Terrain? ground) =>
        (_world, Id, Shape, Pose, Owner, Ground) = (world, id, shape, pose, owner, ground);

    public bool Enabled
    {
        get => _enabled;
        set { if (_enabled != value) { _enabled = value; Life++; Moved(); } }
    }

    public bool IsTrigger
    {
        get => _trigger;
        set { if (_trigger != value) { _trigger = value; Life++; Moved(); } }
    }

    public Vector3 Center { get => _center; set { _center = value; Moved(); } }
    /// <summary>Of a box.</summary>
    public Vector3 Size { get => _size; set { _size = value; Moved(); } }
    public float Radius { get => _radius; set { _radius = value; Moved(); } }
    /// <summary>Of a capsule, with both caps.</summary>
    public float Height { get => _height; set { _height = value; Moved(); } }

    public void Moved() => _world.Note(this);

    /// <summary>Works out the volume in the world. A sphere grows with the largest scale, a capsule with its width and its height.</summary>
    internal void Refresh()
    {
        var scale = Vector3.Abs(Pose.Scale);
        var turn = Pose.Rotation;
        var at = Pose.Position + Vector3.Transform(_center * Pose.Scale, turn);
        float wide = MathF.Max(scale.X, scale.Z);
        Solid = Shape switch
        {
            ColliderShape.Sphere => Solid.Ball(at, _radius * MathF.Max(wide, scale.Y)),
            ColliderShape.Capsule => Solid.Capsule(at, Vector3.Transform(Vector3.UnitY, turn) * MathF.Max(_height * scale.Y / 2 - _radius * wide, 0), _radius * wide),
            ColliderShape.Box => Solid.Box(at, _size * scale / 2, turn),
            _ => default,
        };
    }
}

public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance);
