using Engine.Art;

namespace Engine.Space;

/// <summary>A place as a space for walking and ray casts: its ground, the things on it, bridges and water. It never changes.</summary>
public sealed class PlaceSpace
{
    /// <summary>The deepest water in which people can wade, in metres.</summary>
    const float Wading = .35f;

    readonly Place _place;

    public Terrain Terrain { get; }
    public NavMesh Mesh { get; }

    /// <summary>Everything that stands on the ground.</summary>
    internal IReadOnlyList<NavSource> Things { get; }

    public PlaceSpace(Place place)
    {
        _place = place;
        var half = new Vector3(place.Size / 2f);
        Terrain = new(place.Height, place.Size + 1, 1, new(-half.X));
        Things = [.. On(place)];
        Mesh = NavMesh.Build([new GroundSource(Terrain), .. Things], new() { Radius = .45f, Slope = 44 }, -half, half);
    }

    /// <summary>The ground at a mark, which may be on a pier. Null if there is no room to stand.</summary>
    public Vector3? Foot(Mark mark)
    {
        var at = _place.On(mark.At.X, mark.At.Y);
        var ground = Mesh.Nearest(at with { Y = MathF.Max(at.Y, _place.WaterLevel) }, 2);
        return ground.Exists && Vector2.Distance(mark.At, new(ground.Position.X, ground.Position.Z)) < .3f ? ground.Position : null;
    }

    static IEnumerable<NavSource> On(Place place)
    {
        foreach (var (at, radius) in place.Blocks) yield return new CylinderSource(place.On(at.X, at.Y, -.5f), radius, 3);
        foreach (var (from, to) in place.Walls) yield return Wall(place.On(from.X, from.Y), place.On(to.X, to.Y));
        foreach (var thing in place.Things)
            if (thing.Model.Through) yield return Whole(thing.Model.Mesh, thing.At, thing.Yaw, thing.Scale);
        if (place.WaterLevel > -900)
            yield return new AreaSource(new(0, place.WaterLevel - Wading - 50, 0), new(place.Size, 100, place.Size), NavArea.Nothing);
    }

    static BoxSource Wall(Vector3 from, Vector3 to)
    {
        var way = to - from;
        return new(
            (from + to) / 2,
            new(.1f, 3 + MathF.Abs(way.Y), new Vector2(way.X, way.Z).Length()),
            MathF.Atan2(way.X, way.Z) * 180 / MathF.PI
        );
    }

    // Things that people walk over or through keep their exact shape.
    static MeshSource Whole(Mesh mesh, Vector3 at, float yaw, float scale)
    {
        var turn = Engine.Pose.Yaw(yaw);
        return new([.. mesh.Vertices.Select(v => at + Vector3.Transform(v.Position * scale, turn))], [.. mesh.Indices.Select(i => (int)i)]);
    }
}
