/*
 * Sets up three elite monsters, one to a land, and the lair where a hero can fight them alone.
 * EliteMonsterFacts holds ids, strengths and loot as plain values, and OpenEliteMonsters writes
 * the rows. It adds the monsters first, because Beast looks up their levels in _data.monsters;
 * Beast then writes the category, the master row, the timetable and the rewards for kills.
 * OpenLairs adds the single dungeon row that serves them all.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The elite monsters: one in each land, in three strengths. Each appears once an hour.</summary>
public static class EliteMonsterFacts
{
    /// <summary>
    /// These are other monsters than the Drake and Jarl in Dungeons, which have their own ids,
    /// though they share the models "drake" and "jarl".
    /// </summary>
    public const int Drake = 321, Oak = 421, Jarl = 521;

    /// <summary>The strengths: a factor for its row's values, and how many times out of ten it comes.</summary>
    public static readonly (float Strength, int Weight)[] Grades = [(1, 6), (1.4f, 3), (1.9f, 1)];

    /// <summary>
    /// A hero is alone in its lair, so it has less health there. But it hits harder, and its ring costs a hero who stays in it two thirds
    /// of the health.
    /// </summary>
    public const float HealthAtHome = .6f, BlowsAtHome = 2;

    /// <summary>Loot for everybody who helped.</summary>
    public static readonly Drop[] Drops =
    [
        new(Drake, Ids.Item.GoldPouch, 2, 10_000), new(Drake, Ids.Item.GradeThread, 2, 5000),
        new(Oak, Ids.Item.GoldPouch, 3, 10_000), new(Oak, Ids.Item.FeatherDust, 4, 5000),
        new(Jarl, Ids.Item.GoldPouch, 4, 10_000), new(Jarl, Ids.Item.Whetstone, 2, 5000),
    ];
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenEliteMonsters()
    {
        const int book = 2204, content = 2021, tough = 9;
        Monster(EliteMonsterFacts.Drake, "drake", level: 15, scale: .65f, height: 6, radius: 2.2f, [Magic + Bite, Quake], tough: tough, alert: 9);
        Monster(
            EliteMonsterFacts.Oak,
            "oldwood",
            level: 20,
            scale: .58f,
            height: 7,
            radius: 1.3f,
            [Slam, Quake],
            tough: tough,
            alert: 9,
            slow: true
        );
        Monster(
            EliteMonsterFacts.Jarl,
            "jarl",
            level: 27,
            scale: .75f,
            height: 5,
            radius: 1.8f,
            [Slam, Quake],
            tough: tough,
            alert: 9,
            slow: true
        );
        Beast(1, EliteMonsterFacts.Drake, Ids.Continent.CandleBay, (12, 16), new(-30, 6.48f, 62, 160));
        Beast(2, EliteMonsterFacts.Oak, Ids.Continent.GilderWood, (17, 22), new(14, .63f, 40, 206));
        Beast(3, EliteMonsterFacts.Jarl, Ids.Continent.LanternfallPass, (23, 30), new(42, -.06f, 84, 230));

        Content(8, "achievement", (content, 12, 0));
        // First throws if the tab is not in the table yet, so the sub menus have to be filled
        // before this feature runs.
        _data.subMenus.First(tab => tab.subMenuId == book).contentId = content;
        OpenLairs();
    }

    /// <summary>One entry at midnight, and another every six hours.</summary>
    void OpenLairs()
    {
        const float floor = .5f;
        _data.eliteDungeon = new()
        {
            nameKey = "LAIR_NAME",
            descriptionKey = "LAIR_DESC",
            targetTitleKey = "LAIR_NAME",
            targetContentKey = "LAIR_TARGET",
            baseEnterCount = 1,
            enterCountAddInterval = 6 * 3600,
            requiredStamina = 10,
            sceneName = "Dun19_Rondo",
            startDelayTime = 5,
            limitTime = 300,
            exitDelayTime = 30,
            safeRevivalWaitingTime = 5,
            startYPosition = floor,
            startZPosition = -10,
            monsterYPosition = floor,
            monsterZPosition = 8,
            monsterYRotation = 180,
            locationId = DungeonAt(Dungeons.Lair),
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
        };
    }

    /// <summary>
    /// The id ties all the rows together: it serves as category, as master id and as the tens of
    /// the elite ids, and it also shifts the timetable. It has to count from 1.
    /// </summary>
    void Beast(int id, int monster, int continent, (int From, int To) levels, Spot at)
    {
        _data.eliteMonsterCategories +=
        [
            new()
            {
                categoryId = id,
                nameKey = $"BEAST_LAND_{id}",
                recommendMinHeroLevel = levels.From,
                recommendMaxHeroLevel = levels.To,
                continentId = continent,
            },
        ];
        _data.eliteMonsterMasters += [new()
        {
            eliteMonsterMasterId = id,
            nameKey = $"BEAST_NAME_{id}",
            level = _data.monsters.First(row => row.monsterId == monster).level,
            displayMonsterId = monster,
            categoryId = id,
            xPosition = at.X, yPosition = at.Y, zPosition = at.Z, yRotation = at.Yaw,
        }];
        // The lands take turns, so that there is always one to be found somewhere.
        _data.eliteMonsterSpawnSchedules +=
        [
            .. Enumerable
                .Range(0, 24)
                .Select(hour => new WPDEliteMonsterSpawnSchedule
                {
                    eliteMonsterMasterId = id,
                    scheduleNo = hour + 1,
                    spawnTime = hour * 3600 + (id - 1) * 1200,
                }),
        ];

        (int Attr, double Most)[] gifts =
        [
            (Ids.Attr.MaxHp, Grown(590, levels.To)),
            (Ids.Attr.Attack, Grown(40, levels.To)),
            (Ids.Attr.PhysicalDefense, Grown(20, levels.To)),
        ];
        foreach (var (i, gift) in gifts.Index())
        {
            // Gives 11 to 13 for the first monster, 21 to 23 for the second and 31 to 33 for the
            // third. With more than ten gifts the ids would run into those of the next monster.
            var elite = id * 10 + i + 1;
            _data.eliteMonsters +=
            [
                new()
                {
                    eliteMonsterId = elite,
                    eliteMonsterMasterId = id,
                    starGrade = i + 1,
                    attrId = gift.Attr,
                    monsterArrangeId = monster,
                },
            ];
            // The bonus grows in equal steps up to 2% of the gift's Most at 20 kills: a Most of
            // 1000 gives 4, 8, 12, 16 and 20. Below 250 a step would be worth less than 1, so the
            // step's own number is used instead, and the values 1 to 5 still rise with each goal.
            int[] kills = [1, 3, 7, 12, 20];
            _data.eliteMonsterKillAttrValues +=
            [
                .. kills.Select(
                    (kill, step) =>
                        new WPDEliteMonsterKillAttrValue
                        {
                            eliteMonsterId = elite,
                            killCount = kill,
                            attrValueId = Value(Math.Max(step + 1, .02 * gift.Most * (step + 1) / kills.Length)),
                        }
                ),
            ];
        }
    }
}

static partial class Dungeons
{
    public const int Lair = 119;
}
