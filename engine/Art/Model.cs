using System.Collections.Concurrent;

namespace Engine.Art;

public record struct AttachPoint(int Bone, Vector3 Offset);

/// <summary>
/// A model file for one set of choices: skeleton, colours, attach points, variants and clips. It never changes, so all apps
/// and threads share it.
/// </summary>
public sealed class Model
{
    readonly ConcurrentDictionary<Clip, Movement> _moves = [];
    Lazy<Mesh> _mesh = new(() => new([], []));
    Lazy<ClipSet> _clips = new(() => ClipSet.Empty);
    float _height;
    Task? _building;

    public string Name = "";
    public readonly Rig Rig = new();
    public readonly Vector3[] Palette = Enumerable.Repeat(Vector3.One, 8).ToArray();
    public readonly Dictionary<string, AttachPoint> Attach = [];
    public readonly Dictionary<string, (float Scale, Vector3[] Palette)> Variants = [];
    public float Scale = 1;
    /// <summary>
    /// For things in a place: the radius that blocks the way, the radius of the darker ground, and the distance at which they disappear.
    /// </summary>
    public float Block, Shade = 1, Far = 9999;
    /// <summary>For things in a place: lines from above that nobody can cross, such as a fence or the cloth of a tent.</summary>
    public readonly List<(Vector2 From, Vector2 To)> Walls = [];
    /// <summary>For things in a place: an effect that always plays there.</summary>
    public string Effect = "";
    /// <summary>Units walk over or through it, so navigation uses its whole shape instead of a round footprint.</summary>
    public bool Through;
    /// <summary>For buildings in a place: when they fade in front of the hero, their foot stays, to show where their walls are.</summary>
    public bool HasFoot;
    /// <summary>Radius of the dark spot under a creature.</summary>
    public float Shadow = .55f;

    public float Height { get => _height > 0 ? _height : Shape?.High.Y ?? 0; internal set => _height = value; }

    /// <summary>Building the mesh takes some milliseconds the first time.</summary>
    public Mesh Mesh => _mesh.Value;

    /// <summary>The mesh; null if it is broken, which is reported when it is drawn.</summary>
    public Mesh? Shape
    {
        get
        {
            try { return Mesh; }
            catch (Exception) { return null; }
        }
    }

    public bool IsBuilt => _mesh.IsValueCreated;

    /// <summary>The size of its mesh; 0 before it is built.</summary>
    public long Bytes => IsBuilt ? _mesh.Value.Bytes : 0;

    /// <summary>The mesh if it has been built. If not, null, and another thread starts building it.</summary>
    public Mesh? MeshIfReady() => IsReady() ? Mesh : null;

    /// <summary>
    /// Whether the mesh has been built, or never will be because it is broken. If not, another thread starts building it.
    /// </summary>
    public bool IsReady()
    {
        if (IsBuilt) return true;
        if (_building is null) Interlocked.CompareExchange(ref _building, Task.Run(() => _mesh.Value), null);
        return _building.IsFaulted;
    }

    public ClipSet Clips => _clips.Value;

    /// <summary>A clip fitted to this skeleton.</summary>
    public Movement Move(Clip clip) => _moves.TryGetValue(clip, out var known) ? known : _moves.GetOrAdd(clip, new Movement(clip, Rig));

    internal void Promise(Func<Mesh> mesh) => _mesh = new(mesh);
    internal void Promise(Func<ClipSet> clips) => _clips = new(clips);
}
