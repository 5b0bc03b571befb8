namespace Engine.Art;

/// <summary>A named spot of a place. With a radius, it has room for several units, which may face any direction.</summary>
public sealed record Mark(string Name, Vector2 At, float Yaw, float Radius);
