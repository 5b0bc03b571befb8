namespace Engine.Art;

/// <summary>Where an actor stands.</summary>
public record struct Stand(Vector3 Position, Quaternion Turn, float Scale = 1);

/// <summary>
/// Turns a pose into one matrix per bone, in world space. Needs no window.
/// Joint 0 is the root: it jumps and spins with feet and all. What hangs on it comes down as far as the feet need to reach the ground.
/// </summary>
public sealed class Skeleton(Rig rig)
{
    readonly Quaternion[] _turn = new Quaternion[rig.Bones.Count];
    readonly Vector3[] _at = new Vector3[rig.Bones.Count], _size = new Vector3[rig.Bones.Count], _handed = new Vector3[rig.Bones.Count];
    readonly Quaternion[] _forced = new Quaternion[rig.Bones.Count];
    readonly bool[] _isForced = new bool[rig.Bones.Count];

    public Rig Rig => rig;
    /// <summary>Joint position in model space after the last <see cref="Solve"/>.</summary>
    public Vector3 Joint(int bone) => _at[bone];
    public Quaternion Turn(int bone) => _turn[bone];

    /// <param name="ground">Height of the ground under a point of the model, relative to where the actor stands; flat if missing.</param>
    public void Solve(Posture pose, Look? look, Func<Vector3, float>? ground = null)
    {
        Array.Clear(_isForced);
        Place(0, pose, look, default);
        var sink = pose.Planted > 0 ? new Vector3(0, -Reach(pose, look, ground) * pose.Planted, 0) : default;
        for (int i = 0; i < rig.Bones.Count; i++)
        {
            Place(i, pose, look, sink);
            if (pose.Planted > 0) foreach (var limb in rig.Limbs) if (limb.Foot && limb.Upper == i) Stand(limb, pose, look, ground);
        }
        if (pose.Grip > 0) Hold(pose, look, sink);
    }

    void Place(int i, Posture pose, Look? look, Vector3 sink)
    {
        var b = rig.Bones[i];
        var own = pose.Size[i] * (look?.Size[i] ?? Vector3.One);
        var local = _isForced[i] ? default : Maths.Turn(look == null ? pose.Turn[i] : pose.Turn[i] + look.Turn[i]);
        var offset = b.Offset + (b.Foot && pose.Planted > 0 ? default : pose.Move[i]) + (look?.Move[i] ?? default) + (b.Parent == 0 ? sink : default);
        if (b.Parent < 0)
        {
            var middle = rig.Bones.Count > 1 ? new Vector3(0, rig.Bones[1].Rest.Y, 0) : default;   // a somersault turns around the hips
            _turn[i] = local; _at[i] = offset + middle - Vector3.Transform(middle, local); _size[i] = own;
        }
        else
        {
            _turn[i] = _turn[b.Parent] * local;
            _at[i] = _at[b.Parent] + Vector3.Transform(offset * _size[b.Parent], _turn[b.Parent]);
            _size[i] = own * _handed[b.Parent];
        }
        if (_isForced[i]) _turn[i] = _forced[i];
        _handed[i] = b.Carry ? _size[i] : b.Parent < 0 ? Vector3.One : _handed[b.Parent];
    }

    (float Upper, float Lower) Lengths(Limb l, Look? look)
    {
        Vector3 S(int i) => look?.Size[i] ?? Vector3.One;
        return ((rig.Bones[l.Lower].Offset * S(l.Upper)).Length(), (rig.Bones[l.End].Offset * S(l.Lower)).Length());
    }

    Vector3 Target(Limb l, Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        var (u, d) = Lengths(l, look);
        float stride = (u + d) / .66f;   // clips are written for legs of this length
        var move = pose.Move[l.End];
        var p = rig.Bones[l.End].Rest + move * new Vector3(1, stride, stride);
        if (ground != null) p.Y += ground(p);
        return _at[0] + Vector3.Transform(p, _turn[0]);
    }

    /// <summary>How far the body must come down so that both feet reach the ground.</summary>
    float Reach(Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        float sink = 0;
        int placed = 0;
        foreach (var l in rig.Limbs)
        {
            if (!l.Foot) continue;
            int root = rig.Bones[l.Upper].Parent;
            while (placed < root) Place(++placed, pose, look, default);
            var hip = _at[root] + Vector3.Transform(rig.Bones[l.Upper].Offset * _size[root], _turn[root]);
            var foot = Target(l, pose, look, ground);
            var (u, d) = Lengths(l, look);
            float reach = (u + d) * .992f, flat = new Vector2(hip.X - foot.X, hip.Z - foot.Z).Length();
            float high = MathF.Sqrt(MathF.Max(reach * reach - flat * flat, .01f));
            // A foot in the air may be out of reach; one on the ground may not.
            float weight = 1 - Maths.Clamp01(pose.Move[l.End].Y / .12f);
            sink = MathF.Max(sink, (hip.Y - foot.Y - high) * weight);
        }
        return sink;
    }

    void Stand(Limb l, Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        var foot = Target(l, pose, look, ground);
        var outwards = Maths.Turn(new Vector3(0, pose.Turn[l.End].Y, 0));
        var knee = Vector3.Transform(Vector3.Transform(l.Knee, outwards), _turn[rig.Bones[l.Upper].Parent]);
        // Feet keep their own angle to the ground, whatever the leg does.
        Bend(l, foot, knee, _turn[0] * Maths.Turn(pose.Turn[l.End]), pose, pose.Planted, look);
    }

    /// <summary>Turns the three joints of a limb so that its end gets to the target; weight mixes this with the angles of the pose.</summary>
    void Bend(Limb l, Vector3 target, Vector3 knee, Quaternion end, Posture pose, float weight, Look? look)
    {
        var (u, d) = Lengths(l, look);
        var way = target - _at[l.Upper];
        float far = Math.Clamp(way.Length(), MathF.Abs(u - d) + .01f, (u + d) * .999f);
        way = Vector3.Normalize(way);
        var side = Vector3.Normalize(knee - way * Vector3.Dot(knee, way));
        float cos = Math.Clamp((u * u + far * far - d * d) / (2 * u * far), -1, 1), sin = MathF.Sqrt(1 - cos * cos);
        var joint = way * cos * u + side * sin * u;
        var lower = way * far - joint;
        Quaternion Aim(int bone, Vector3 to)
        {
            var (a, b) = (Frame(rig.Bones[bone].Offset, l.Knee), Frame(to, side));
            return b * Quaternion.Inverse(a);
        }
        _turn[l.Upper] = _forced[l.Upper] = Mix(_turn[l.Upper], Aim(l.Lower, joint), weight);
        _forced[l.Lower] = Mix(_forced[l.Upper] * Maths.Turn(pose.Turn[l.Lower]), Aim(l.End, lower), weight);
        _forced[l.End] = Mix(_forced[l.Lower] * Maths.Turn(pose.Turn[l.End]), end, weight);
        _isForced[l.Upper] = _isForced[l.Lower] = _isForced[l.End] = true;
    }

    // Mostly all of it is wanted, and finding the middle is dear.
    static Quaternion Mix(Quaternion a, Quaternion b, float t) => t >= 1 ? b : Quaternion.Slerp(a, b, t);

    static Quaternion Frame(Vector3 along, Vector3 side)
    {
        var y = Vector3.Normalize(along);
        var z = Vector3.Normalize(side - y * Vector3.Dot(side, y));
        var x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    void Hold(Posture pose, Look? look, Vector3 sink)
    {
        int weapon = rig.Find("R_Weapon");
        foreach (var l in rig.Limbs)
        {
            if (l.Foot || !rig.Bones[l.Upper].Name.StartsWith("L_") || weapon < 0) continue;
            var target = _at[weapon] + Vector3.Transform(pose.GripAt, _turn[weapon]);
            Bend(l, target, Vector3.Transform(l.Knee, _turn[rig.Bones[l.Upper].Parent]), _turn[weapon] * Maths.Turn(pose.Turn[l.End]), pose, pose.Grip, look);
            for (int i = l.Upper; i < rig.Bones.Count; i++)
                for (int p = i; p >= 0; p = rig.Bones[p].Parent) if (p == l.Upper) { Place(i, pose, look, sink); break; }
        }
    }

    /// <summary>Writes three rows of four numbers per bone, as the shaders read them.</summary>
    public void Write(Stand stand, Span<Vector4> rows)
    {
        for (int i = 0; i < rig.Bones.Count; i++)
        {
            var m = Matrix4x4.CreateFromQuaternion(stand.Turn * _turn[i]);
            var s = _size[i] * stand.Scale;
            var at = stand.Position + Vector3.Transform(_at[i] * stand.Scale, stand.Turn);
            var x = new Vector3(m.M11 * s.X, m.M21 * s.Y, m.M31 * s.Z);
            var y = new Vector3(m.M12 * s.X, m.M22 * s.Y, m.M32 * s.Z);
            var z = new Vector3(m.M13 * s.X, m.M23 * s.Y, m.M33 * s.Z);
            var rest = rig.Bones[i].Rest;
            rows[i * 3] = new Vector4(x, at.X - Vector3.Dot(x, rest));
            rows[i * 3 + 1] = new Vector4(y, at.Y - Vector3.Dot(y, rest));
            rows[i * 3 + 2] = new Vector4(z, at.Z - Vector3.Dot(z, rest));
        }
    }

    /// <summary>A point that hangs on a bone, in world space: weapon tips, effects, name plates.</summary>
    public Vector3 Point(Stand stand, int bone, Vector3 offset) =>
        stand.Position + Vector3.Transform((_at[bone] + Vector3.Transform(offset * _size[bone], _turn[bone])) * stand.Scale, stand.Turn);
}
