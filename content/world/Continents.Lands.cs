using WebCommon;

namespace SampleWorld;

/// <summary>
/// The lands behind the second gate, and the town where the nations meet. From Brookhollow the way leads to the coast, the wood and the
/// pass. A portal beside the blossom tree leads to the town.
/// </summary>
sealed partial class WorldBuilder
{
    const string Bay = "Area6_Rondo", Wood = "Area5_Sirag", Pass = "Area7_Valmore", Town = "Area2_Alliance";

    void Lands()
    {
        const int day = Ids.Continent.Brookhollow,
            bay = Ids.Continent.CandleBay,
            wood = Ids.Continent.GilderWood,
            pass = Ids.Continent.LanternfallPass,
            town = Ids.Continent.TallowCross;
        _data.locations +=
        [
            .. new[]
            {
                bay,
                wood,
                pass,
                town,
                Ids.Location.Shore,
                Ids.Location.LampInTheWood,
                Ids.Location.OtherSide,
                Ids.Location.FifthLight,
            }.Select(id => new WPDLocation
            {
                locationId = id,
                minimapMagnification = MapScale,
                accelerationEnabled = id <= town,
            }),
        ];
        _data.continents +=
        [
            Continent(bay, Bay, Ids.Location.CandleBay, level: 12, home: false),
            Continent(wood, Wood, Ids.Location.GilderWood, level: 17, home: false),
            Continent(pass, Pass, Ids.Location.LanternfallPass, level: 23, home: false),
            Continent(town, Town, Ids.Location.TallowCross, level: AbroadLevel, home: true),
        ];
        Gates(
            Ids.Portal.EastRoad,
            day,
            new(64, 1.82f, 3.8f),
            new(56, .69f, 3.2f, 262),
            Ids.Portal.SaltGate,
            bay,
            new(-72, 3.96f, -35),
            new(-62, 1.49f, -31, 66)
        );
        Gates(
            Ids.Portal.BlossomSquare,
            day,
            new(-13, 1.2f, -10),
            new(-7, 1.2f, -11, 40),
            Ids.Portal.GuestGate,
            town,
            new(13, 1, -38),
            new(7, 1, -33, 330)
        );
        Gates(
            Ids.Portal.SouthGate,
            bay,
            new(-16, 10.16f, -82),
            new(-14, 4.8f, -73, 12),
            Ids.Portal.BirchGate,
            wood,
            new(-13, 1.67f, -86),
            new(-12, 1.48f, -76, 347)
        );
        Gates(
            Ids.Portal.MossGate,
            wood,
            new(74, 2, -70),
            new(66, 2.32f, -64, 306),
            Ids.Portal.SnowGate,
            pass,
            new(-18, .6f, -84),
            new(-16, .37f, -75, 14)
        );

        Area(bay, (-2, -10), (46, 54), (-14, 32), (20, 84), (8, -40));
        Area(wood, (-18, -42), (2, 4), (-36, 32), (62, 45), (34, -34));
        Area(pass, (-14, -54), (-4, 34), (54, 2), (6, 62));
        Area(town, (0, 0), (0, 30), (-2, 47), (-16, -16));
        ThingsOfTheLands();
    }

    /// <summary>The level from which on heroes can travel to other nations.</summary>
    const int AbroadLevel = 15;

    /// <summary>Two portals that lead to each other.</summary>
    void Gates(int one, int here, Spot at, Spot exit, int other, int there, Spot atOther, Spot exitOther) =>
        _data.portals += [Portal(one, here, at, exit, other), Portal(other, there, atOther, exitOther, one)];

    void PeopleOfTheLands()
    {
        Person(Ids.Npc.Maud, "baker-keeper", "figure-seer", new(50.5f, 7, 49.6f, 300), Ids.Continent.CandleBay);
        Person(Ids.Npc.Jory, "fisher", "figure-elder", new(11, .99f, -4, 250), Ids.Continent.CandleBay);
        Person(Ids.Npc.Nell, "baker-miller", "figure-seer", new(-2, 1.28f, 6.6f, 170), Ids.Continent.GilderWood);
        Person(Ids.Npc.Osk, "gravedigger", "figure-elder", new(-42, 7.36f, 28, 140), Ids.Continent.GilderWood);
        Person(Ids.Npc.Ivo, "guard-3", "figure-warden", new(-6, 9.47f, 31, 170), Ids.Continent.LanternfallPass);
        Person(Ids.Npc.Greta, "baker-cook", "figure-seer", new(-18.2f, 1, -52.4f, 150), Ids.Continent.LanternfallPass);
        Person(Ids.Npc.Selma, "librarian", "figure-seer", new(4, 1, -29, 330), Ids.Continent.TallowCross);
        _data.npcs[^1].type = Envoy;
        Person(Ids.Npc.Tobb, "smith-coach", "figure-warden", new(15, 1, -30, 315), Ids.Continent.TallowCross);
        _data.npcs[^1].type = Coachman;
        Coach(1, Ids.Continent.CandleBay, new(-62, 1.49f, -31, 66));
        Coach(2, Ids.Continent.GilderWood, new(-12, 1.48f, -76, 347));
        Coach(3, Ids.Continent.LanternfallPass, new(-16, .37f, -75, 14));
    }

    /// <summary>A stop of the coach, where the nearest gate has its exit. The coach doesn't run in the towns of other nations.</summary>
    void Coach(int no, int continent, Spot stop) => _data.continentTransmissionExits += [new()
    {
        npcId = Ids.Npc.Tobb, exitNo = no, nameKey = $"CONTINENT_NAME_{continent}", continentId = continent,
        xPosition = stop.X, yPosition = stop.Y, zPosition = stop.Z, radius = 1, yRotation = stop.Yaw,
    }];

    /// <summary>The types of the NPCs who take travellers to the same town of another nation, and around their own.</summary>
    const int Envoy = 3, Coachman = 2;
}
