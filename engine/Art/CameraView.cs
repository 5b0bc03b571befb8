namespace Engine.Art;

/// <summary>Left-handed like the rest of the world: x right, y up, z away from a viewer who looks north.</summary>
public record struct CameraView(Vector3 Eye, Vector3 Target, float Fov = 45, float Near = .2f, float Far = 420)
{
    /// <summary>The subject of the picture, usually the player's hero.</summary>
    public Vector3 Focus { readonly get => _focus ?? Target; set => _focus = value; }

    Vector3? _focus;

    /// <summary>Moves the whole picture up, by this part of half its height, without looking at anything from another angle.</summary>
    public float Shift { get; init; }

    public readonly Vector3 Forward => Vector3.Normalize(Target - Eye);
    public readonly Vector3 Right => Vector3.Normalize(Vector3.Cross(Vector3.UnitY, Forward));
    public readonly Vector3 Up => Vector3.Cross(Forward, Right);

    public readonly Matrix4x4 Matrix(float aspect)
    {
        float y = 1 / MathF.Tan(Fov * Maths.Rad / 2), x = y / aspect;
        return ViewOf(Eye, Right, Up, Forward)
            * new Matrix4x4(x, 0, 0, 0, 0, y, 0, 0, 0, Shift, (Far + Near) / (Far - Near), 1, 0, 0, -2 * Far * Near / (Far - Near), 0);
    }

    /// <summary>
    /// Whether any part of a sphere may be visible. Testing against a cone is enough: drawing a few things in vain costs less than an exact
    /// test.
    /// </summary>
    public readonly bool Sees(Vector3 centre, float radius, float far)
    {
        var d = centre - Eye;
        float ahead = Vector3.Dot(d, Forward);
        if (ahead < -radius || d.LengthSquared() > (far + radius) * (far + radius)) return false;
        return MathF.Sqrt(MathF.Max(d.LengthSquared() - ahead * ahead, 0))
            < MathF.Max(ahead, 0) * MathF.Tan(Fov * Maths.Rad * .5f) * 2.2f + radius * 1.3f;
    }

    public static Matrix4x4 ViewOf(Vector3 at, Vector3 r, Vector3 u, Vector3 f) =>
        new(r.X, u.X, f.X, 0, r.Y, u.Y, f.Y, 0, r.Z, u.Z, f.Z, 0, -Vector3.Dot(r, at), -Vector3.Dot(u, at), -Vector3.Dot(f, at), 1);

    /// <summary>The camera behind a hero: yaw around it, pitch down to it, distance.</summary>
    public static CameraView Follow(Vector3 hero, float yaw, float pitch, float distance, float fov = 45)
    {
        var back = Vector3.Transform(-Vector3.UnitZ, Maths.Turn(new(pitch, yaw, 0)));
        var target = hero + new Vector3(0, 1.1f, 0);
        return new CameraView(target + back * distance, target, fov);
    }
}
