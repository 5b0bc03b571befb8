using System.Reflection;
using WebCommon;

namespace SampleWorld;

// What all kinds of dungeons share. Each kind has a file of its own with its rows and monsters.
sealed partial class WorldBuilder
{
    /// <summary>The type of an entry condition: a level or, as type 2, a completed quest.</summary>
    const int FromLevel = 1;

    /// <summary>Adds a location for a dungeon.</summary>
    int DungeonAt(int location, bool runsFaster = false)
    {
        _data.locations +=
        [
            new()
            {
                locationId = location,
                minimapMagnification = MapScale,
                accelerationEnabled = runsFaster,
            },
        ];
        return location;
    }

    /// <summary>Opens a menu content at a level.</summary>
    void OpenContent(int content, int level)
    {
        foreach (var row in _data.menuContents.Where(row => row.contentId == content))
            (row.requiredHeroLevel, row.isDisplay) = (level, true);
    }
}

/// <summary>The monsters of the dungeons. A kind adds a method that returns its waves.</summary>
public static partial class Dungeons
{
    public static IEnumerable<Wave> All() =>
        typeof(Dungeons)
            .GetMethods(BindingFlags.Static | BindingFlags.NonPublic)
            .Where(method => method.ReturnType == typeof(Wave[]) && !method.IsSpecialName && method.GetParameters().Length == 0)
            .OrderBy(method => method.Name)
            .SelectMany(method => (Wave[])method.Invoke(null, null)!);

    static Wave Wave(string kind, int difficulty, int step, int monster, params Spot[] spots) =>
        new(0, step, monster, spots) { Kind = kind, Difficulty = difficulty };

    /// <summary>Evenly spaced spots on a circle, facing its centre.</summary>
    static Spot[] Ring(int count, float radius, float x = 0, float z = 0, float y = .5f, float turn = 0) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(i => (turn + 360f * i / count) * MathF.PI / 180)
                .Select(angle => new Spot(x + radius * MathF.Sin(angle), y, z + radius * MathF.Cos(angle), angle * 180 / MathF.PI + 180)),
        ];
}
