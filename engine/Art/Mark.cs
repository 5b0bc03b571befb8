namespace Engine.Art;

/// <summary>A named spot of a place. With a radius it is room for several, and nothing says where they look.</summary>
public sealed record Mark(string Name, Vector2 At, float Yaw, float Radius);
