using Engine.Space;

namespace Engine;

public enum AvoidanceQuality { None, Low, Medium, Good, High }

public enum PathStatus { None, Complete, Partial }

/// <summary>The ground on which agents walk, and queries about it. Without a mesh there is no ground, and every query fails.</summary>
public static class Navigation
{
    static NavWorld World => App.Single<NavWorld>();

    /// <summary>
    /// A mesh never changes: build the next one on another thread and set it here. Agents find their place on it automatically, and those
    /// with <see cref="Agent.AutoRepath"/> plan again.
    /// </summary>
    public static NavMesh? Mesh { get => World.Mesh; set => World.Mesh = value; }

    /// <summary>The point of the ground that is nearest to another, within a radius.</summary>
    public static bool Nearest(Vector3 to, float radius, out Vector3 ground, int areas = NavArea.All)
    {
        var found = Mesh?.Nearest(to, radius, areas) ?? NavPoint.None;
        ground = found.Exists ? found.Position : to;
        return found.Exists;
    }

    /// <summary>Walks straight ahead. Returns true if something was in the way; end is the last point reached.</summary>
    public static bool Raycast(Vector3 from, Vector3 to, out Vector3 end, int areas = NavArea.All)
    {
        end = from;
        return Mesh is not { } mesh || mesh.Raycast(from, to, out end, areas);
    }

    /// <summary>The corners of the way: 2 are a straight line, none means that there is no ground at one of the ends.</summary>
    public static PathStatus Path(Vector3 from, Vector3 to, List<Vector3> corners, int areas = NavArea.All)
    {
        corners.Clear();
        return Mesh is { } mesh ? World.Finder.Find(mesh, from, to, corners, areas) : PathStatus.None;
    }

    /// <summary>
    /// Rebuilds the ground between two corners of a box in the background, from the colliders that are on the layer "Terrain" now: after a
    /// door has opened, or around the player. Colliders with the tag "NavMesh" can be walked on, all others are obstacles. The rest of the
    /// mesh stays the same; with settings, or if there is no mesh yet, the box becomes the whole mesh.
    /// </summary>
    public static Loading<NavMesh> Rebuild(Vector3 low, Vector3 high, NavSettings? settings = null)
    {
        var (world, sources) = (World, ColliderSources.Gather());
        var old = settings is null ? world.Mesh : null;
        return Loading.Work(() => old?.Rebuild(sources, low, high) ?? NavMesh.Build(sources, settings ?? new(), low, high), Take);

        void Take(NavMesh mesh)
        {
            if (old is null || ReferenceEquals(world.Mesh, old)) world.Mesh = mesh;
            // Another change was finished first, so this one is repeated on top of it. If the ground itself is gone, there is nothing left
            // to change.
            else if (world.Mesh is not null) Rebuild(low, high);
        }
    }
}
