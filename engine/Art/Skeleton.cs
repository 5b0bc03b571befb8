namespace Engine.Art;

/// <summary>Where an actor stands.</summary>
public record struct Stand(Vector3 Position, Quaternion Turn, float Scale = 1);

/// <summary>
/// Turns a pose into one matrix per bone, in world space. Needs no window. Joint 0 is the root: it jumps and spins together with the feet.
/// The joints below it are lowered as far as the feet need to reach the ground. One that carries no legs, such as a cart behind its horse,
/// follows the ground under itself.
/// </summary>
public sealed class Skeleton(Rig rig)
{
    // The parts of the rig that poses need in every frame, in contiguous memory. "Leg" is set for the first joint of a leg, "Legless" for
    // one right below the root that carries no legs.
    readonly record struct Link(int Parent, Vector3 Offset, Vector3 Rest, bool Carry, bool Foot, bool Leg, bool Legless);

    // A limb with its lengths and the inverse rotations of its two parts at rest.
    readonly record struct Lever(Limb Limb, float Upper, float Lower, Quaternion UpperBack, Quaternion LowerBack);

    readonly Link[] _joints =
    [
        .. rig.Bones.Select(b => new Link(
            b.Parent,
            b.Offset,
            b.Rest,
            b.Carry,
            b.Foot,
            rig.Limbs.Exists(l => l.Foot && l.Upper == b.Index),
            b.Parent == 0 && rig.Limbs.Exists(l => l.Foot) && !rig.Limbs.Exists(l => l.Foot && IsBelow(rig, l.Upper, b.Index))
        )),
    ];
    readonly Lever[] _levers = [.. rig.Limbs.Select(l => new Lever(l, rig.Bones[l.Lower].Offset.Length(), rig.Bones[l.End].Offset.Length(),
        Quaternion.Inverse(Frame(rig.Bones[l.Lower].Offset, l.Knee)), Quaternion.Inverse(Frame(rig.Bones[l.End].Offset, l.Knee))))];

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
        for (int i = 0; i < _joints.Length; i++)
        {
            Place(i, pose, look, _joints[i].Legless ? Rise(_joints[i].Rest, pose, ground) : sink);
            if (_joints[i].Leg && pose.Planted > 0)
                foreach (ref readonly var limb in _levers.AsSpan())
                    if (limb.Limb.Foot && limb.Limb.Upper == i)
                        Stand(limb, pose, look, ground);
        }
        if (pose.Grip > 0) Hold(pose, look, sink);
    }

    static bool IsBelow(Rig rig, int bone, int above)
    {
        while (bone > above) bone = rig.Bones[bone].Parent;
        return bone == above;
    }

    static Vector3 Rise(Vector3 rest, Posture pose, Func<Vector3, float>? ground) =>
        ground is null ? default : new(0, ground(rest) * pose.Planted, 0);

    void Place(int i, Posture pose, Look? look, Vector3 sink)
    {
        ref readonly var b = ref _joints[i];
        var (own, angles, offset) = (pose.Size[i], pose.Turn[i], b.Offset);
        if (!b.Foot || pose.Planted <= 0) offset += pose.Move[i];
        if (look != null) (own, angles, offset) = (own * look.Size[i], angles + look.Turn[i], offset + look.Move[i]);
        if (b.Parent < 0)
        {
            var middle = _joints.Length > 1 ? new Vector3(0, _joints[1].Rest.Y, 0) : default; // a somersault turns around the hips
            _turn[i] = Maths.Turn(angles); _at[i] = offset + middle - Vector3.Transform(middle, _turn[i]); _size[i] = own;
            _handed[i] = b.Carry ? own : Vector3.One;
            return;
        }
        if (b.Parent == 0) offset += sink;
        var turn = _turn[b.Parent];
        _at[i] = _at[b.Parent] + Vector3.Transform(offset * _size[b.Parent], turn);
        // Most joints are not turned at all, and sines are expensive.
        _turn[i] = _isForced[i] ? _forced[i] : angles == default ? turn : turn * Maths.Turn(angles);
        _size[i] = own * _handed[b.Parent];
        _handed[i] = b.Carry ? _size[i] : _handed[b.Parent];
    }

    (float Upper, float Lower) Lengths(in Lever l, Look? look)
    {
        if (look == null) return (l.Upper, l.Lower);
        return (
            (_joints[l.Limb.Lower].Offset * look.Size[l.Limb.Upper]).Length(),
            (_joints[l.Limb.End].Offset * look.Size[l.Limb.Lower]).Length()
        );
    }

    Vector3 Target(in Lever lever, Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        var (l, (u, d)) = (lever.Limb, Lengths(lever, look));
        float stride = (u + d) / .66f; // clips are written for legs of this length
        var move = pose.Move[l.End];
        var p = _joints[l.End].Rest + move * new Vector3(1, stride, stride);
        if (ground != null) p.Y += ground(p);
        return _at[0] + Vector3.Transform(p, _turn[0]);
    }

    /// <summary>How far the body must come down so that both feet reach the ground.</summary>
    float Reach(Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        float sink = 0;
        int placed = 0;
        foreach (ref readonly var lever in _levers.AsSpan())
        {
            var l = lever.Limb;
            if (!l.Foot) continue;
            int root = _joints[l.Upper].Parent;
            while (placed < root) Place(++placed, pose, look, default);
            var hip = _at[root] + Vector3.Transform(_joints[l.Upper].Offset * _size[root], _turn[root]);
            var foot = Target(lever, pose, look, ground);
            var (u, d) = Lengths(lever, look);
            float reach = (u + d) * .992f, flat = new Vector2(hip.X - foot.X, hip.Z - foot.Z).Length();
            float high = MathF.Sqrt(MathF.Max(reach * reach - flat * flat, .01f));
            // A foot in the air may be out of reach; one on the ground may not.
            float weight = 1 - Maths.Clamp01(pose.Move[l.End].Y / .12f);
            sink = MathF.Max(sink, (hip.Y - foot.Y - high) * weight);
        }
        return sink;
    }

    void Stand(in Lever lever, Posture pose, Look? look, Func<Vector3, float>? ground)
    {
        var (l, foot) = (lever.Limb, Target(lever, pose, look, ground));
        var outwards = Maths.Turn(new Vector3(0, pose.Turn[l.End].Y, 0));
        var knee = Vector3.Transform(Vector3.Transform(l.Knee, outwards), _turn[_joints[l.Upper].Parent]);
        // Feet keep their own angle to the ground, whatever the leg does.
        Bend(lever, foot, knee, _turn[0] * Maths.Turn(pose.Turn[l.End]), pose, pose.Planted, look);
    }

    /// <summary>
    /// Turns the three joints of a limb so that its end reaches the target; weight mixes this with the angles of the pose.
    /// </summary>
    void Bend(in Lever lever, Vector3 target, Vector3 knee, Quaternion end, Posture pose, float weight, Look? look)
    {
        var (l, (u, d)) = (lever.Limb, Lengths(lever, look));
        var way = target - _at[l.Upper];
        float far = Math.Clamp(way.Length(), MathF.Abs(u - d) + .01f, (u + d) * .999f);
        way = Vector3.Normalize(way);
        var side = Vector3.Normalize(knee - way * Vector3.Dot(knee, way));
        float cos = Math.Clamp((u * u + far * far - d * d) / (2 * u * far), -1, 1), sin = MathF.Sqrt(1 - cos * cos);
        var joint = way * cos * u + side * sin * u;
        var lower = way * far - joint;
        _turn[l.Upper] = _forced[l.Upper] = Mix(_turn[l.Upper], Frame(joint, side) * lever.UpperBack, weight);
        _forced[l.Lower] = Mix(_forced[l.Upper] * Maths.Turn(pose.Turn[l.Lower]), Frame(lower, side) * lever.LowerBack, weight);
        _forced[l.End] = Mix(_forced[l.Lower] * Maths.Turn(pose.Turn[l.End]), end, weight);
        _isForced[l.Upper] = _isForced[l.Lower] = _isForced[l.End] = true;
    }

    // The weight is usually 1, and interpolating is expensive.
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
        foreach (ref readonly var lever in _levers.AsSpan())
        {
            var l = lever.Limb;
            if (l.Foot || !rig.Bones[l.Upper].Name.StartsWith("L_") || weapon < 0) continue;
            var target = _at[weapon] + Vector3.Transform(pose.GripAt, _turn[weapon]);
            Bend(
                lever,
                target,
                Vector3.Transform(l.Knee, _turn[_joints[l.Upper].Parent]),
                _turn[weapon] * Maths.Turn(pose.Turn[l.End]),
                pose,
                pose.Grip,
                look
            );
            for (int i = l.Upper; i < _joints.Length; i++)
                for (int p = i; p >= 0; p = _joints[p].Parent) if (p == l.Upper) { Place(i, pose, look, sink); break; }
        }
    }

    /// <summary>Writes three rows of four numbers per bone, as the shaders read them.</summary>
    public void Write(Stand stand, Span<Vector4> rows)
    {
        var world = Matrix4x4.CreateFromQuaternion(stand.Turn) * stand.Scale;
        var (right, up, ahead) = (
            new Vector4(0, 0, 0, stand.Position.X),
            new Vector4(0, 0, 0, stand.Position.Y),
            new Vector4(0, 0, 0, stand.Position.Z)
        );
        for (int i = 0; i < _joints.Length; i++)
        {
            var (m, s, at, rest) = (Matrix4x4.CreateFromQuaternion(_turn[i]), _size[i], _at[i], _joints[i].Rest);
            var x = new Vector3(m.M11 * s.X, m.M21 * s.Y, m.M31 * s.Z);
            var y = new Vector3(m.M12 * s.X, m.M22 * s.Y, m.M32 * s.Z);
            var z = new Vector3(m.M13 * s.X, m.M23 * s.Y, m.M33 * s.Z);
            // In the model's own space, and from there into the world.
            var (a, b, c) = (
                new Vector4(x, at.X - Vector3.Dot(x, rest)),
                new Vector4(y, at.Y - Vector3.Dot(y, rest)),
                new Vector4(z, at.Z - Vector3.Dot(z, rest))
            );
            rows[i * 3] = a * world.M11 + b * world.M21 + c * world.M31 + right;
            rows[i * 3 + 1] = a * world.M12 + b * world.M22 + c * world.M32 + up;
            rows[i * 3 + 2] = a * world.M13 + b * world.M23 + c * world.M33 + ahead;
        }
    }

    /// <summary>A point that hangs on a bone, in world space: weapon tips, effects, name plates.</summary>
    public Vector3 Point(Stand stand, int bone, Vector3 offset) =>
        stand.Position + Vector3.Transform((_at[bone] + Vector3.Transform(offset * _size[bone], _turn[bone])) * stand.Scale, stand.Turn);
}
