using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Tests.LongestFirst", "Tests")]

namespace Tests;

/// <summary>
/// Test classes run in parallel, the tests of one class one after another. The longest classes start first; otherwise all others would wait
/// for them at the end.
/// </summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    static readonly Type[] s_long =
    [
        typeof(Managers.StoryRoadTests),
        typeof(Ingame.DungeonTests),
        typeof(Managers.NationErrandRoadTests),
        typeof(Ingame.DungeonOfferTests), typeof(Promises.DungeonPromises),
        typeof(Managers.ErrandRoadTests),
        typeof(Managers.JobChangeTests), typeof(DemoSceneTests), typeof(Space.DungeonGroundTests),
    ];

    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections) =>
        collections.OrderBy(collection =>
            Array.FindIndex(s_long, type => collection.DisplayName.EndsWith(type.FullName!)) is >= 0 and var place ? place : s_long.Length
        );
}
