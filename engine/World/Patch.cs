using Engine.Art;

namespace Engine;

/// <summary>
/// A piece of ground with its plants, made by code while the game runs. Patches come and go, so a land may be larger than the part that is
/// in memory. They use the colours and light of the scene's <see cref="Landscape"/>, whose own ground is not drawn then.
/// </summary>
public sealed class Patch : WorldPart
{
    /// <summary>The most plants, stones and other copies that one patch can hold.</summary>
    public const int MostCopies = 2048;

    readonly List<Sowing> _sown = [];

    /// <summary>In world coordinates. The colour of a corner gives the shares of the ground paints 1 to 3.</summary>
    public Mesh? Ground { get; private set; }

    /// <summary>Shows the colours of the corners as they are, for maps and measurements.</summary>
    public bool Plain { get; set; }

    public IReadOnlyList<Sowing> Sown => _sown;

    /// <summary>Increases with each change of the meshes, and <see cref="Planted"/> with each change of the plants.</summary>
    internal int Shaped { get; private set; }
    internal int Planted { get; private set; }

    public void Shape(Mesh? ground)
    {
        Ground = ground;
        Shaped++;
    }

    /// <summary>Replaces everything that grows here. The same objects may be refilled and passed again.</summary>
    public void Plant(params ReadOnlySpan<Sowing> sown)
    {
        _sown.Clear();
        _sown.AddRange(sown);
        Planted++;
    }

    private protected override void Join(WorldParts parts) => parts.All<Patch>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Patch>().Remove(this);
}

/// <summary>Many copies of one mesh, drawn at once.</summary>
public sealed class Sowing(Mesh mesh, int capacity)
{
    internal readonly Vector4[] Rows = new Vector4[capacity * 2];

    public Mesh Mesh => mesh;
    public int Count { get; private set; }

    /// <summary>The distance in metres at which copies have shrunk to nothing.</summary>
    public float Far { get; init; } = 9999;

    public bool Shadow { get; init; }

    /// <summary>sRGB; a half leaves the colours as they are.</summary>
    public Vector3 Tint { get; init; } = new(.5f);

    public void Clear() => Count = 0;

    public void Add(Vector3 at, float yaw, float width, float height)
    {
        Rows[Count * 2] = new(at, width);
        Rows[Count * 2 + 1] = new(yaw * Maths.Rad, Maths.Pack(Tint), height / width, at.X * 3 % 6);
        Count++;
    }
}
