namespace Engine;

/// <summary>Angles in degrees and directions.</summary>
public static class Pose
{
    const float Degrees = 180 / MathF.PI;

    /// <summary>True if the points are less than a hundredth of a millimetre apart. <c>==</c> compares every bit.</summary>
    public static bool Near(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    public static Quaternion Rotation(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y / Degrees, angles.X / Degrees, angles.Z / Degrees);

    public static Quaternion Yaw(float degrees) => Rotation(new(0, degrees, 0));

    public static Quaternion Look(Vector3 direction) =>
        Rotation(
            new(
                -MathF.Atan2(direction.Y, new Vector2(direction.X, direction.Z).Length()) * Degrees,
                MathF.Atan2(direction.X, direction.Z) * Degrees,
                0
            )
        );

    public static Vector3 Angles(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        var right = Vector3.Transform(Vector3.UnitX, rotation);
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));

        // When looking straight up or down, yaw and roll are the same turn.
        var steep = MathF.Abs(forward.Y) > .99999f;
        var yaw = steep ? MathF.Atan2(-right.Z, right.X) : MathF.Atan2(forward.X, forward.Z);
        var roll = steep ? 0 : MathF.Atan2(right.Y, up.Y);
        return new(Circle(pitch * Degrees), Circle(yaw * Degrees), Circle(roll * Degrees));
    }

    /// <summary>Brings an angle into the range from 0 to below 360.</summary>
    public static float Circle(float degrees)
    {
        degrees %= 360;
        if (degrees < 0) degrees += 360;
        return degrees is >= 359.9999f or < .0001f ? 0 : degrees;
    }

    /// <summary>The shortest turn from one angle to another: -180 to 180.</summary>
    public static float Between(float from, float to) => Circle(to - from) is var d && d > 180 ? d - 360 : d;
}
