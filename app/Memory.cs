/*
 * Builds the lines that report memory use. Each line is a function, so its figures are gathered
 * when a caller invokes it, not when the list is built. Lines picks the sizes to measure, and the
 * two Line methods turn them into text, the first counting and adding up for the second.
 */
using Engine.Art;
using Engine.Space;

namespace Morvane;

/// <summary>What the program keeps in memory.</summary>
static class Memory
{
    /// <summary>Lines for the overlay and for measurements.</summary>
    public static IEnumerable<Func<string>> Lines(Library library, WorldView world, Pages pages, GameWindow window) =>
    [
        () => $"memory: {Environment.WorkingSet >> 20} MB",
        () => $"managed heap: {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} MB",
        () => Line("models", library.Kept<Model>().Select(model => model.Bytes)),
        () => Line("models on the graphics card", world.Meshes),
        () => $"places: {library.Kept<Place>().Count()}",
        () => $"places to walk on: {library.Kept<PlaceSpace>().Count()}",
        () => Line("sounds", library.Sounds.Kept.Select(samples => (long)samples.Length * sizeof(float))),
        () => Line("pictures of pages", pages.Kept),
        () => Line("pictures on the graphics card", window.Textures),
    ];

    /// <summary>
    /// Goes through the sizes twice, once to count and once to add, so the sequence must be
    /// repeatable.
    /// </summary>
    static string Line(string what, IEnumerable<long> sizes) => Line(what, (sizes.Count(), sizes.Sum()));
    /// <summary>
    /// The shift divides by 1,048,576 and drops the rest: three items of 1,000,000 bytes each give
    /// "3, 2 MB".
    /// </summary>
    static string Line(string what, (int Count, long Bytes) kept) => $"{what}: {kept.Count}, {kept.Bytes >> 20} MB";
}
