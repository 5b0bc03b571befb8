using System.Numerics;
using ClientCommon;
using Engine;
using Engine.Art;
using Engine.Space;

namespace Server;

/// <summary>
/// The ground that clients walk on, for monsters that the server moves. Each scene's ground is worked out in the background when it is
/// first needed, unless the library knows it already. The library also decides how long it is kept.
/// </summary>
public sealed class Ground(Library library)
{
    /// <summary>How many metres longer than the straight line a way may be: enough to get around a house, but not around a river.</summary>
    const float LongestDetour = 12;

    readonly Dictionary<string, Task<WeakReference<NavMesh>>> _meshes = [];
    readonly PathFinder _finder = new();
    readonly List<Vector3> _corners = [];

    /// <summary>
    /// The next corner of the way to a goal, or null if there is no way or only a long one. In a scene without ground this is the goal, and
    /// while the ground is being worked out it is the start.
    /// </summary>
    /// <param name="step">corners closer than this count as reached</param>
    public PDVector3? Toward(PDVector3 goal, PDVector3 from, string scene, float step)
    {
        if (!_meshes.TryGetValue(scene, out var mesh) || mesh.IsCompletedSuccessfully && !mesh.Result.TryGetTarget(out _))
            _meshes[scene] = mesh = Task.Run(() => new WeakReference<NavMesh>(SpaceOf(scene).Mesh));
        if (!mesh.IsCompleted)
            return from;
        if (!mesh.IsCompletedSuccessfully || !mesh.Result.TryGetTarget(out var ground))
            return goal;
        if (
            _finder.Find(ground, At(from), At(goal), _corners) != PathStatus.Complete
            || Length(_corners) > from.DistanceTo(goal) + LongestDetour
        )
            return null;
        var next = _corners.FindIndex(1, corner => Vector3.Distance(corner, At(from)) > step);
        return next < 0 || next == _corners.Count - 1 ? goal : new(_corners[next].X, _corners[next].Y, _corners[next].Z);
    }

    PlaceSpace SpaceOf(string scene) => library.Space(library.Lines($"Scenes/{scene}.ui")[0].Text("land"));

    static float Length(List<Vector3> corners) => corners.Zip(corners.Skip(1), Vector3.Distance).Sum();
    static Vector3 At(PDVector3 point) => new(point.x, point.y, point.z);
}
