/*
 * Body values and colours take separate paths here. The constructor turns the statements of
 * rigs/human.look into effects on bones, grouped by value name; With stores a value and works out
 * Size, Move and Turn again, which are indexed by bone. Color stores a colour for a slot, and
 * Paint lays these colours over a palette and keeps the result until the palette or a colour
 * changes.
 */
namespace Engine.Art;

/// <summary>
/// The customised look of one character: body and face values 0-200 (100 is neutral) move and scale joints, colours fill slots. Nothing is
/// rebuilt, so moving a slider is cheap and heroes that look different still share a mesh.
/// </summary>
public sealed class Look
{
    record struct Effect(int Bone, Vector3 Size, Vector3 Less, Vector3 Move, Vector3 Turn, bool Rises);

    public readonly Vector3[] Size, Move, Turn;
    readonly Vector3?[] _colors = new Vector3?[8];
    Vector3[] _ground = [], _painted = [];
    readonly Dictionary<string, List<Effect>> _effects = [];
    readonly Dictionary<string, float> _values = [];

    public Look(Model model, Library library)
    {
        Size = Enumerable.Repeat(Vector3.One, model.Rig.Bones.Count).ToArray();
        Move = new Vector3[model.Rig.Bones.Count]; Turn = new Vector3[model.Rig.Bones.Count];
        // A rig without the bone R_Eye gets no values, so Has returns false and With throws.
        foreach (var n in model.Rig.Find("R_Eye") >= 0 ? library.Lines("rigs/human.look") : [])
        {
            // The name is registered before the "only" test, so With accepts it on other models
            // too, where it may move nothing.
            if (!_effects.TryGetValue(n.Verb, out var list)) _effects[n.Verb] = list = [];
            if (n.Text("only", model.Name) != model.Name) continue;
            foreach (var name in n.Words)
                foreach (var b in model.Rig.Find(name) >= 0 ? [name] : new[] { "R_" + name, "L_" + name })
                {
                    bool left = b.StartsWith("L_");
                    list.Add(
                        new(
                            model.Rig.Require(b, n),
                            n.Vec("size"),
                            n.Vec("less", n.Vec("size")),
                            left ? Rig.Flip(n.Vec("move")) : n.Vec("move"),
                            left ? n.Vec("turn") * new Vector3(1, -1, -1) : n.Vec("turn"),
                            n.Has("rises")
                        )
                    );
                }
            n.Done();
        }
    }

    public bool Has(string value) => _effects.ContainsKey(value);

    public Look With(string value, float amount)
    {
        if (!_effects.ContainsKey(value)) throw new ArgumentException($"there is no body or face value \"{value}\"");
        _values[value] = amount;
        // Starting again from neutral keeps repeated calls from adding up. With a size of .002,
        // the value 150 gives 1 + .002 * 50 = 1.1.
        Array.Fill(Size, Vector3.One); Array.Clear(Move); Array.Clear(Turn);
        foreach (var (name, v) in _values)
            foreach (var e in _effects[name])
            {
                Size[e.Bone] += (v < 100 ? e.Less : e.Size) * (v - 100);
                Move[e.Bone] += e.Move * (e.Rises ? MathF.Max(0, v - 100) : v - 100);
                Turn[e.Bone] += e.Turn * (v - 100);
            }
        return this;
    }

    /// <summary>Slots: 1 skin, 2 hair, 3 brows and lips, 4 eyes.</summary>
    public Look Color(int slot, string hex) => Color(slot, Maths.Hex(hex));

    public Look Color(int slot, Vector3 color)
    {
        _colors[slot] = color;
        _ground = [];
        return this;
    }

    /// <summary>Puts the chosen colours over the current palette of the model.</summary>
    internal Vector3[] Paint(Vector3[] palette)
    {
        // Compares the array, not its contents, so a palette changed in place keeps its old
        // painting.
        if (ReferenceEquals(palette, _ground)) return _painted;
        _ground = palette;
        return _painted = palette.Select((color, slot) => _colors[slot] ?? color).ToArray();
    }
}
