using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Engine.Art;

/// <summary>32 bytes: position, normal, colour with contact shadow in alpha, surface, bones and their weights.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct MeshVertex
{
    public Vector3 Position;
    public uint Normal;
    public byte R, G, B, Shade;
    /// <summary>Slot in the low four bits, layer (how far a painted feature is lifted off its ground) in the high ones.</summary>
    public byte Slot, Gloss, Glow, Sway;
    public uint Bones, Weights;

    public static uint PackNormal(Vector3 n)
    {
        static uint P(float f) => (uint)(int)MathF.Round(Math.Clamp(f, -1, 1) * 511) & 1023;
        return P(n.X) | P(n.Y) << 10 | P(n.Z) << 20;
    }

    public static Vector3 UnpackNormal(uint packed)
    {
        static float U(uint bits) => ((int)(bits << 22) >> 22) / 511f;
        return new(U(packed), U(packed >> 10), U(packed >> 20));
    }
}

public record struct AttachPoint(int Bone, Vector3 Offset);

/// <summary>What a model looks like: one skinned mesh. Nothing but drawing needs it, so it is worked out when it is first asked for.</summary>
public sealed record Mesh(MeshVertex[] Vertices, ushort[] Indices)
{
    public Vector3 Low { get; init; }
    public Vector3 High { get; init; }
    public float Radius => MathF.Max(Low.Length(), High.Length());
}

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
    /// <summary>For things in a place: radius that nobody walks through, radius of the darker ground, distance at which they vanish.</summary>
    public float Block, Shade = 1, Far = 9999;
    /// <summary>For things in a place: an effect that always plays there.</summary>
    public string Effect = "";
    /// <summary>People walk over or through it, so its whole shape counts for their ways, not a round foot.</summary>
    public bool Through;
    /// <summary>Radius of the dark spot under a creature.</summary>
    public float Shadow = .55f;

    public float Height { get => _height > 0 ? _height : Mesh.High.Y; internal set => _height = value; }

    /// <summary>Waits until the mesh is worked out, some milliseconds the first time.</summary>
    public Mesh Mesh => _mesh.Value;

    /// <summary>The mesh if it is there; if not, another thread starts on it.</summary>
    public Mesh? MeshIfReady()
    {
        if (_mesh.IsValueCreated) return _mesh.Value;
        if (_building is null) Interlocked.CompareExchange(ref _building, Task.Run(() => _mesh.Value), null);
        return _building.IsFaulted ? throw _building.Exception!.GetBaseException() : null;
    }

    public ClipSet Clips => _clips.Value;

    /// <summary>A clip as this skeleton moves in it.</summary>
    public Movement Move(Clip clip) => _moves.TryGetValue(clip, out var known) ? known : _moves.GetOrAdd(clip, new Movement(clip, Rig));

    internal void Promise(Func<Mesh> mesh) => _mesh = new(mesh);
    internal void Promise(Func<ClipSet> clips) => _clips = new(clips);
}
