using System.Numerics;
using ClientCommon;
using Engine;
using Engine.Art;
using Engine.Space;

namespace Server;

/// <summary>
/// The ground that clients walk on, for monsters that the server moves and heroes whose reports it checks. Each scene's ground is worked
/// out in the background when it is first needed, unless the library knows it already. The library also decides how long it is kept.
/// </summary>
public sealed class Ground(Library library)
{
    /// <summary>How many metres longer than the straight line a way may be: enough to get around a house, but not around a river.</summary>
    const float LongestDetour = 12;

    /// <summary>
    /// How many metres a client's hero may be beside the ground and above or below it. Half the width of a thin wall would be too much.
    /// </summary>
    const float Aside = .3f, Unevenness = 1;

    /// <summary>Somebody who is farther from the ground doesn't stand there.</summary>
    const float Height = 4;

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
        if (!IsKnown(scene, out var ground))
            return from;
        if (ground == null)
            return goal;
        if (
            _finder.Find(ground, At(from), At(goal), _corners) != PathStatus.Complete
            || Length(_corners) > from.DistanceTo(goal) + LongestDetour
        )
            return null;
        var next = _corners.FindIndex(1, corner => Vector3.Distance(corner, At(from)) > step);
        return next < 0 || next == _corners.Count - 1 ? goal : At(_corners[next]);
    }

    /// <summary>
    /// Where somebody gets who goes towards a point, around walls, for at most so many metres. Null in a scene without ground, and while it
    /// is being worked out.
    /// </summary>
    /// <returns>the point, how long the way there was, and whether it ends there: at the goal, or as near to it as one can get</returns>
    public (PDVector3 At, float Length, bool IsEnd)? Walk(PDVector3 from, PDVector3 to, string scene, float metres)
    {
        if (!IsKnown(scene, out var ground) || ground?.Nearest(At(from), float.MaxValue) is not { Exists: true } start)
            return null;
        var goal = At(to);
        if (!ground.Nearest(goal, Height).Exists)
            goal.Y = start.Position.Y; // up in the air, the nearest ground could be a hill far away
        if (_finder.Find(ground, start, goal, _corners) == PathStatus.None)
            return null;
        var left = metres;
        for (var i = 1; i < _corners.Count; i++)
        {
            var length = Flat(_corners[i - 1], _corners[i]);
            if (length > left)
            {
                var stop = Vector3.Lerp(_corners[i - 1], _corners[i], left / length);
                ground.Raycast(_corners[i - 1], stop, out var foot); // there may be a hill between the corners
                return (At(stop with { Y = foot.Y }), metres, false);
            }
            left -= length;
        }
        // Running against a wall takes as long as running on. Otherwise a client could make the server look for ways all the time.
        var end = _corners[^1];
        var spent = Math.Max(metres - left, Flat(At(from), goal));
        return (Flat(end, goal) < Aside && Math.Abs(end.Y - to.y) < Unevenness ? to : At(end), spent, true);
    }

    /// <summary>Whether the ground of a scene has been worked out. It is null if the scene has none.</summary>
    bool IsKnown(string scene, out NavMesh? ground)
    {
        ground = null;
        if (!_meshes.TryGetValue(scene, out var mesh) || mesh.IsCompletedSuccessfully && !mesh.Result.TryGetTarget(out _))
            _meshes[scene] = mesh = Task.Run(() => new WeakReference<NavMesh>(SpaceOf(scene).Mesh));
        if (mesh.IsCompletedSuccessfully)
            mesh.Result.TryGetTarget(out ground);
        return mesh.IsCompleted;
    }

    PlaceSpace SpaceOf(string scene) => library.Space(library.Lines($"Scenes/{scene}.ui")[0].Text("land"));

    static float Length(List<Vector3> corners) => corners.Zip(corners.Skip(1), Vector3.Distance).Sum();
    static float Flat(Vector3 from, Vector3 to) => new Vector2(to.X - from.X, to.Z - from.Z).Length();
    static Vector3 At(PDVector3 point) => new(point.x, point.y, point.z);
    static PDVector3 At(Vector3 point) => new(point.X, point.Y, point.Z);
}
