namespace Engine.Art;

/// <summary>Two joints and an end that reach for a point: thigh, calf, foot.</summary>
public record struct Limb(int Upper, int Lower, int End, Vector3 Knee, bool Foot);

public sealed class Rig
{
    public readonly List<Bone> Bones = [new Bone { Name = "Root" }];
    public readonly List<Limb> Limbs = [];
    public string Prefix = "";
    /// <summary>Length of the legs relative to those for which clips are written.</summary>
    public float Stride { get; private set; } = 1;

    public int Find(string name) => Bones.FindIndex(b => b.Name == name);

    /// <summary>A bone by its name in the scene tree, such as "Bip001 R UpperArm", or by its own name.</summary>
    public int FindFull(string name)
    {
        for (int i = 0; i < Bones.Count; i++) if (FullName(i) == name) return i;
        return Find(name);
    }

    public int Require(string name, Statement n) { int i = Find(name); return i >= 0 ? i : throw n.Fault($"there is no bone \"{name}\""); }

    /// <summary>Name for the scene tree: "R_UpperArm" with prefix "Bip001" is "Bip001 R UpperArm".</summary>
    public string FullName(int bone) => bone == 0 ? Prefix : (Prefix + " " + Bones[bone].Name.Replace('_', ' ')).Trim();

    public static string Other(string name) => name.StartsWith("R_") ? "L_" + name[2..] : name.StartsWith("L_") ? "R_" + name[2..] : name;
    public static Vector3 Flip(Vector3 v) => v with { X = -v.X };

    /// <summary>
    /// Reads rig, bone and limb statements. A right-hand bone also creates its left twin; a known name changes that bone.
    /// </summary>
    public bool Take(Statement n, Library library)
    {
        switch (n.Verb)
        {
            case "rig":
                if (n.Words.Count > 0) foreach (var line in library.Lines($"rigs/{n.Word(0)}.rig")) Take(line, library);
                Prefix = n.Text("prefix", Prefix);
                break;
            case "bone":
                Put(n, n.Word(0), false);
                if (n.Word(0).StartsWith("R_")) Put(n, Other(n.Word(0)), true);
                break;
            case "limb":
                foreach (bool left in new[] { false, true })
                {
                    string Side(string s) => left ? Other(s) : s;
                    var knee = n.Vec("knee", Vector3.UnitZ);
                    Limbs.Add(
                        new(
                            Require(Side(n.Word(0)), n),
                            Require(Side(n.Word(1)), n),
                            Require(Side(n.Word(2)), n),
                            left ? Flip(knee) : knee,
                            !n.Has("hand")
                        )
                    );
                }
                break;
            default: return false;
        }
        n.Done();
        return true;
    }

    void Put(Statement n, string name, bool left)
    {
        int i = Find(name);
        var b = i >= 0 ? Bones[i] : new Bone { Name = name, Index = Bones.Count, Parent = 0 };
        if (i < 0) Bones.Add(b);
        if (n.Has("of"))
            b.Parent = Find(left && Find(Other(n.Text("of"))) >= 0 ? Other(n.Text("of")) : n.Text("of")) is var p and >= 0
                ? p
                : throw n.Fault($"there is no bone \"{n.Text("of")}\"");
        Vector3 Side(Vector3 v) => left ? Flip(v) : v;
        if (n.Has("at")) b.Offset = Side(n.Vec("at"));
        if (n.Has("tip")) b.Tip = Side(n.Vec("tip"));
        b.Carry = n.Has("carry") ? n.Int("carry") > 0 : b.Carry;
        b.Drag = n.Num("drag", b.Drag); b.Apart = n.Num("apart", MathF.Abs(b.Apart)) * (left ? -1 : 1);
        if (n.Has("swing")) { var v = n.List("swing"); b.Swing = v[0]; b.Period = v[1]; }
    }

    /// <summary>Computes where the joints are. Call it after the last bone statement.</summary>
    public void Settle()
    {
        foreach (var l in Limbs)
        {
            Bones[l.End].Foot = l.Foot;
            if (l.Foot)
                Stride = (Bones[l.Lower].Offset.Length() + Bones[l.End].Offset.Length()) / .66f;
        }
        foreach (var b in Bones) b.Rest = b.Offset + (b.Parent >= 0 ? Bones[b.Parent].Rest : Vector3.Zero);
        foreach (var b in Bones)
            if (b.Tip == Vector3.Zero)
                b.Tip = Bones.FirstOrDefault(c => c.Parent == b.Index && c.Offset.Length() > .03f)?.Offset ?? Vector3.Zero;
    }

    public float DistanceTo(int bone, Vector3 p)
    {
        var b = Bones[bone];
        float len = b.Tip.LengthSquared(), t = len > 0 ? Maths.Clamp01(Vector3.Dot(p - b.Rest, b.Tip) / len) : 0;
        return (p - b.Rest - b.Tip * t).Length();
    }

    public Vector3 ApartFor(int bone)
    {
        float x = 0;
        for (int b = bone; b >= 0; b = Bones[b].Parent) x += Bones[b].Apart;
        return new Vector3(x, 0, 0);
    }
}
