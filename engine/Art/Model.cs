using System.Runtime.InteropServices;

namespace Engine.Art;

/// <summary>32 bytes: position, normal, colour with contact shadow in alpha, surface, bones and their weights.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct Vertex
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
}

public record struct AttachPoint(int Bone, Vector3 Offset);

/// <summary>A finished model: one mesh on one skeleton, with its colours, attach points and variants.</summary>
public sealed class Model
{
    static int _made;
    public readonly int Id = Interlocked.Increment(ref _made);
    public string Name = "";
    public readonly Rig Rig = new();
    public Vertex[] Vertices = [];
    public ushort[] Indices = [];
    public readonly Vector3[] Palette = Enumerable.Repeat(Vector3.One, 8).ToArray();
    public readonly Dictionary<string, AttachPoint> Attach = [];
    public readonly Dictionary<string, (float Scale, Vector3[] Palette)> Variants = [];
    public float Scale = 1, Height;
    /// <summary>For things in a place: radius that nobody walks through, radius of the darker ground, distance at which they vanish.</summary>
    public float Block, Shade = 1, Far = 9999;
    /// <summary>Radius of the dark spot under a creature.</summary>
    public float Shadow = .55f;
    public string Clips = "";
    Dictionary<string, Clip>? _moves;
    public Dictionary<string, Clip> Moves => _moves ??= Clips == "" ? [] : Clip.Load(Clips, Rig);
    public Vector3 Low, High;

    static readonly Dictionary<string, Model> Known = [];

    /// <summary>Reads a model file. Choices fill in its {placeholders}; detail 1 is world quality, 2 the close-up.</summary>
    public static Model Load(string name, float detail = 1, params (string Key, string Value)[] choices)
    {
        string key = $"{name} {detail} {string.Join(' ', choices)}";
        lock (Known) if (Known.TryGetValue(key, out var known)) return known;
        var model = Build(name, detail, choices);
        lock (Known) return Known[key] = model;
    }

    public static Model Build(string name, float detail, params (string Key, string Value)[] choices) => new ModelReader(detail, choices).Read(name);
}
