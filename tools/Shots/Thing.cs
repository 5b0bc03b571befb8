/*
 * Flattens several tables of the sample world into one list, so that a sheet can show them alike.
 * Each table has its own rule for the location of a picture, and a name whose key has no text
 * appears as the key itself.
 */
namespace Shots;

/// <summary>Something that a player can own, as lists show it: its kind, its name and the location of its picture.</summary>
sealed record Thing(string Kind, string Name, string Picture, int Grade)
{
    /// <summary>
    /// Values of itemType whose pictures are not named after the item's id.
    /// </summary>
    const int Title = 25, Wing = 29;

    /// <summary>All things of the sample world, kind by kind.</summary>
    public static List<Thing> All(string home)
    {
        var (world, texts) = (SampleWorld.World.Build(), SampleWorld.Texts.Read(home));
        string Text(string key) => texts.GetValueOrDefault(key, key);
        // Orders the items by subcategory. An itemType listed twice throws here, and an item whose
        // type is not listed throws in the sorting below.
        var sorts = world.itemTypes.ToDictionary(type => type.itemType, type => type.subCategoryId);
        // An item of type 29 with value1 3 shows wing_3, those of type 25 share item_25, and any
        // other shows its own id. Gear that shares a nameKey appears once, with the picture and
        // grade of its first row. Kinds that are given no grade of their own get 1.
        return
        [
            .. world
                .items.OrderBy(item => sorts[item.itemType])
                .ThenBy(item => item.itemId)
                .Select(item => new Thing(
                    "items",
                    Text(item.nameKey),
                    "GUI/Items/"
                        + item.itemType switch
            {
                Wing => $"wing_{item.value1}",
                Title => $"item_{Title}",
                _ => $"item_{item.itemId}",
            }, item.grade)),
            .. world
                .mountGears.DistinctBy(gear => gear.nameKey)
                .Select(gear => new Thing("tack", Text(gear.nameKey), "GUI/Items/" + gear.imageName, gear.grade)),
            .. world.artifacts.Select(artifact => new Thing(
                "artifacts",
                Text(artifact.nameKey),
                $"GUI/PopupArtifact/artifact_{artifact.artifactNo}",
                1
            )),
            .. world.presents.Select(present => new Thing("presents", Text(present.nameKey), "GUI/PopupFriend/" + present.imageName, 1)),
            .. world.creatureCharacters.Select(creature => new Thing(
                "creatures",
                Text(creature.nameKey),
                "GUI/Items/" + creature.imageName,
                1
            )),
            .. world
                .mainGears.DistinctBy(gear => gear.nameKey)
                .Select(gear => new Thing(
                    "gear",
                    Text(gear.nameKey),
                    $"GUI/Items/main_{gear.jobId}_{gear.mainGearType}_{gear.tier}",
                    gear.grade
                )),
            .. world.subGearNames.Select(gear => new Thing(
                "accessories",
                Text(gear.nameKey),
                $"GUI/Items/sub_{gear.subGearId}_{gear.grade}",
                gear.grade
            )),
        ];
    }
}
