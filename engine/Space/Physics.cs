using Engine.Space;

namespace Engine;

public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance)
{
    public Node Node => Collider.Node;
}

/// <summary>
/// Finds colliders, including triggers. Results are in the order in which the colliders were made, and changes in the middle of a frame
/// count at once. Layers are a mask: <c>Physics.Layers("Monster", "Object")</c>.
/// </summary>
public static class Physics
{
    public const int AllLayers = -1;

    static BodyWorld World => App.Single<BodyWorld>();

    public static int Layers(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names) mask |= 1 << App.Current.Layer(name);
        return mask;
    }

    public static Collider[] OverlapSphere(Vector3 center, float radius, int layers = AllLayers) =>
        Overlap(Solid.Ball(center, radius), layers);

    /// <summary>Size is the full width, height and length.</summary>
    public static Collider[] OverlapBox(Vector3 center, Vector3 size, Quaternion rotation, int layers = AllLayers) =>
        Overlap(Solid.Box(center, size / 2, rotation), layers);

    /// <summary>The nearest collider on a straight line. One that contains the start is not hit.</summary>
    public static bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers) =>
        World.Raycast(from, direction, distance, layers, out hit);

    static Collider[] Overlap(in Solid volume, int layers) => World.Overlap(volume, layers);
}
