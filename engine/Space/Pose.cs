namespace Engine.Space;

/// <summary>Where an object stands in the world. The engine's transform implements it; <see cref="Pose"/> does for tests and tools.</summary>
public interface IPose
{
    Vector3 Position { get; set; }
    Quaternion Rotation { get; set; }
    /// <summary>World scale. Only colliders read it.</summary>
    Vector3 Scale { get; }
}

public sealed class Pose : IPose
{
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public Vector3 Scale { get; set; } = Vector3.One;
}
