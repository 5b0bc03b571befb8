namespace Engine.Space;

/// <summary>
/// Collects the colliders of a scene as sources for a mesh. Call it inside the app; the result can be used on any thread.
/// </summary>
static class ColliderSources
{
    public static List<NavSource> Gather()
    {
        var layers = App.Current.Options.Layers.IndexOf("Terrain") is >= 0 and var terrain ? 1 << terrain : Physics.AllLayers;
        return [.. App.Single<BodyWorld>().All.Where(c => c is { IsOn: true, IsTrigger: false } && c.IsIn(layers)).SelectMany(SourceOf)];
    }

    static IEnumerable<NavSource> SourceOf(Collider c)
    {
        var (node, walkable) = (c.Node, c.Node.Tag == "NavMesh");
        var at = node.ToWorld(c.Center);
        var scale = Vector3.Abs(node.Scale);
        var wide = MathF.Max(scale.X, scale.Z);
        switch (c)
        {
            case GroundCollider { Terrain: { } terrain } ground:
                yield return new GroundSource(terrain);
                foreach (var thing in ground.Things) yield return thing;
                break;
            // Upright boxes are solid; tilted ones and those that can be walked on consist of their sides.
            case BoxCollider box when walkable || node.Up.Y < .9999f:
                yield return MeshSource.Box(at, box.Size * scale, node.Rotation);
                break;
            case BoxCollider box: yield return new BoxSource(at, box.Size * scale, node.Angles.Y); break;
            case SphereCollider ball: yield return Post(at, ball.Radius * wide, ball.Radius * 2 * scale.Y); break;
            case CapsuleCollider pill: yield return Post(at, pill.Radius * wide, pill.Height * scale.Y); break;
        }
    }

    static CylinderSource Post(Vector3 middle, float radius, float height) => new(middle - new Vector3(0, height / 2, 0), radius, height);
}
