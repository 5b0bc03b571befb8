/*
 * Fills the world tables with locations, continents, portals, map labels and objects that heroes
 * can use. Places writes the rows for the first two continents through small helpers, then calls
 * Lands, which adds the other continents with the same helpers. The helpers append to the shared
 * _data, and two of them depend on what is already there: Thing numbers its placements after the
 * existing rows of a continent, and Fixture changes the last object row. The order of the calls
 * therefore decides the numbers. OpenMaps stands apart and turns the herds into map markers.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The positions of people and things. The heights are those of the ground, and the tests compare them.</summary>
public static class Spots
{
    /// <summary>
    /// A fourth number is the yaw, which is left out here.
    /// </summary>
    public static readonly Spot Start = new(0, .8f, -22), BrookhollowRevival = new(2, 1.2f, -7), Abroad = new(0, 1, -20);
    public static readonly Spot BeaconHill = new(50, 3.46f, 47, 222), BeaconHillExit = new(41, 3.61f, 44, 222);
    public static readonly Spot OldGate = new(66, 1.02f, -46, 250), OldGateExit = new(56.6f, 1.02f, -49.4f, 305);

    /// <summary>
    /// The place in the list becomes part of the placement number in Thing, so a spot added in the
    /// middle renumbers those behind it.
    /// </summary>
    public static readonly Spot[] Herbs =
        [
            new(-14, -.21f, -29, 30),
            new(-18, -.18f, -28.5f, 140),
            new(-9, -.24f, -30, 250),
            new(-24, .13f, -27, 80),
            new(8, .7f, -30, 10),
            new(13, .97f, -29, 300),
        ];
    public static readonly Spot Beacon = new(47.6f, 3.71f, 39.4f, 222);
    public static readonly Spot[] Waterholes =
    [
        new(-16, -.07f, 34, 90),
        new(-4, -.04f, 38, 190),
        new(-1, -.14f, 24, 270),
        new(1, .23f, 32, 250),
    ];
    public static readonly Spot[] Crates = [new(8, 1.09f, -62, 20), new(-4, .63f, -70, 80), new(2, .67f, -30, 150)];
}

sealed partial class WorldBuilder
{
    const string Village = "Area1_Zarivoz", Gorge = "Area3_PalmirGorge";

    /// <summary>
    /// MapScale is both the magnification of each location and the factor in Area. The two have to
    /// stay equal, or the labels drift away from the places they name.
    /// </summary>
    const int FixedYaw = 1, MapScale = 3;

    public void Places()
    {
        _data.locations +=
        [
            .. Enumerable
                .Range(1, 4)
                .Select(id => new WPDLocation
                {
                    locationId = id,
                    minimapMagnification = MapScale,
                    accelerationEnabled = id <= Ids.Location.Cinder,
                }),
        ];
        _data.continents +=
        [
            Continent(Ids.Continent.Brookhollow, Village, Ids.Location.Brookhollow, level: 1, home: true),
            Continent(Ids.Continent.Cinder, Gorge, Ids.Location.Cinder, level: 6, home: false),
        ];
        // The two rows name each other as their link, so the way works in both directions.
        _data.portals +=
        [
            Portal(Ids.Portal.BeaconHill, Ids.Continent.Brookhollow, Spots.BeaconHill, Spots.BeaconHillExit, Ids.Portal.OldGate),
            Portal(Ids.Portal.OldGate, Ids.Continent.Cinder, Spots.OldGate, Spots.OldGateExit, Ids.Portal.BeaconHill),
        ];

        // Area names on the map, at their positions in the world.
        Area(Ids.Location.Brookhollow, (0, 2), (-49, 38), (50, 47), (-42, -4), (0, -52));
        Area(Ids.Location.Cinder, (62, -46), (20, 0), (-8, 30), (-16, 70));

        // Placements are numbered per continent in the order of these calls. If Brookhollow has no
        // rows yet, the six herbs take 1 to 6 and the beacon takes 7. In Cinder the four
        // waterholes take 1 to 4 and the crates 5 to 7.
        Thing(Ids.Object.Herb, Ids.Continent.Brookhollow, "herb-river", seconds: 2, again: 20, Spots.Herbs);
        GreatLamp(Ids.Object.Beacon, Ids.Continent.Brookhollow, Spots.Beacon);
        Fixture(Ids.Object.Waterhole, Ids.Continent.Cinder, "well", seconds: 2.5f, again: 10, Spots.Waterholes);
        Thing(Ids.Object.Crate, Ids.Continent.Cinder, "crate", seconds: 2, again: 15, Spots.Crates);
        Lands();
    }

    /// <summary>
    /// The ground is a square from -100 to 100 on both axes. Area adds the same 100 to its
    /// positions, so a continent with another corner would need another offset there.
    /// </summary>
    static WPDContinent Continent(int id, string scene, int location, int level, bool home) => new()
    {
        continentId = id,
        nameKey = $"CONTINENT_NAME_{id}",
        descriptionKey = $"CONTINENT_DESC_{id}",
        isNationTerritory = home,
        requiredHeroLevel = level,
        sceneName = scene,
        locationId = location,
        x = -100,
        z = -100,
        xSize = 200,
        zSize = 200,
    };

    /// <summary>
    /// Both spots lie on the portal's own continent: at is where it stands, exit is where somebody
    /// coming from the linked portal appears. Keep them further apart than both radii together,
    /// 2.8. On BeaconHill they are about 9.5 apart.
    /// </summary>
    static WPDPortal Portal(int id, int continent, Spot at, Spot exit, int to) => new()
    {
        portalId = id,
        nameKey = $"PORTAL_NAME_{id}",
        continentId = continent,
        xPosition = at.X,
        yPosition = at.Y,
        zPosition = at.Z,
        radius = 1.8f,
        exitXPosition = exit.X,
        exitYPosition = exit.Y,
        exitZPosition = exit.Z,
        exitRadius = 1,
        exitYRotationType = FixedYaw,
        exitYRotation = exit.Yaw,
        linkedPortalId = to,
    };

    /// <summary>
    /// Adding 100 moves the origin to the corner of the map, and MapScale turns world units into
    /// map units. The label at (62, -46) lands at (486, 162) on a map of 600 by 600. Area numbers
    /// start at 1 and follow the order of the arguments, as do the name keys.
    /// </summary>
    void Area(int location, params (int X, int Z)[] centers) =>
        _data.locationAreas += [.. centers.Select((at, i) => new WPDLocationArea
        {
            locationId = location,
            areaNo = i + 1,
            nameKey = $"AREA_NAME_{location}_{i + 1}",
            isMinimapDisplay = true,
            minimapX = (at.X + 100) * MapScale,
            minimapY = (at.Z + 100) * MapScale,
            minimapTextColorCode = "F3ECDC",
        })];

    /// <summary>One of the five great lamps. Each hero lights them for itself, and nobody can take them away.</summary>
    void GreatLamp(int id, int continent, Spot spot, string template = "beacon") =>
        Fixture(id, continent, template, seconds: 3, again: 0, spot);

    /// <summary>
    /// Something that stays when it has been used. Each hero has it for himself and can use it again after some seconds, or never during the
    /// same quest.
    /// </summary>
    void Fixture(int id, int continent, string template, float seconds, int again, params Spot[] spots)
    {
        // Thing has to run first, because it appends the row that the next line changes.
        Thing(id, continent, template, seconds, again, spots);
        _data.continentObjects[^1].isPublic = false;
    }

    /// <summary>
    /// Writes one row for the kind of object and one for each spot where it stands. Without spots,
    /// the object exists but is placed nowhere.
    /// </summary>
    void Thing(int id, int continent, string template, float seconds, int again, params Spot[] spots)
    {
        _data.continentObjects += [new()
        {
            objectId = id,
            nameKey = $"OBJECT_NAME_{id}",
            interactionDuration = seconds,
            interactionMaxRange = 2.5f,
            interactionTextKey = $"OBJECT_TEXT_{id}",
            templateName = template,
            scale = 1,
            height = template switch
            {
                "beacon" or "beacon-old" or "beacon-fifth" => 5,
                "well" or "lamp" or "bell" => 3,
                "signpost" => 2,
                _ => 1,
            },
            radius = 1,
            regenTime = again,
            isPublic = true,
            interactionCompletionAnimationEnabled = true,
        }];
        // Counted before the new rows are added, so that numbering goes on where the continent's
        // last call stopped. It stays unique as long as the rows of a continent are numbered from
        // 1 without gaps.
        var first = _data.continentObjectArranges.Count(arrange => arrange.continentId == continent) + 1;
        _data.continentObjectArranges += [.. spots.Select((spot, i) => new WPDContinentObjectArrange
        {
            continentId = continent,
            arrangeNo = first + i,
            objectId = id,
            xPosition = spot.X,
            yPosition = spot.Y,
            zPosition = spot.Z,
            yRotationType = FixedYaw,
            yRotation = spot.Yaw,
        })];
    }

    /// <summary>Shows the herds on the maps.</summary>
    [Feature]
    void OpenMaps() => _data.continentMapMonsters += [.. Wildlife.Herds.Select(herd => new WPDContinentMapMonster
    {
        continentId = herd.ContinentId,
        monsterId = herd.MonsterId,
        xPosition = herd.Center.X,
        yPosition = herd.Center.Y,
        zPosition = herd.Center.Z,
    })];
}
