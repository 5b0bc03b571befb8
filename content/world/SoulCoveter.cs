/*
 * Adds the soul coveter to the game data: its monsters, its floor, the rewards on show and a row
 * for each wave at both difficulties. OpenSoulCoveter writes these rows, while
 * Dungeons.SoulCoveter says which monsters stand where in each wave and Prizes.SoulCoveter holds
 * the rewards with their counts. Only numbers tie these parts together: the monster ids, the
 * difficulties 1 and 2 and the waves 1 to 3. Whoever changes one of them has to change it in each
 * part that uses it.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The soul coveter: three waves on a round floor at night.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenSoulCoveter()
    {
        // The number of waves has to equal the highest wave number in Dungeons.SoulCoveter, or
        // there are waves without monsters or monsters without a wave row.
        const int partyDungeons = 1005, level = 19, waves = 3;
        const float floor = .5f;
        Monster(Dungeons.JarWisp, "wisp-grave", level: 18, scale: 1, height: 2, radius: .6f, Spark, alert: 5);
        Monster(Dungeons.JarToad, "toad-night", level: 19, scale: 1.1f, height: 1, radius: .7f, Splash, alert: 5);
        Monster(
            Dungeons.Coveter,
            "wisp-soul",
            level: 20,
            scale: 1.9f,
            height: 2,
            radius: 1.4f,
            [Magic + Slam, Magic + Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
        _data.soulCoveter = ForCompany(level, new WPDSoulCoveter
        {
            nameKey = "SOULS_NAME",
            descriptionKey = "SOULS_DESC",
            sceneName = "Dun13_Soulseeker",
            requiredStamina = 10,
            limitTime = 480,
            waveIntervalTime = 3,
            startYPosition = floor,
            startZPosition = -19,
            startRadius = 2,
            locationId = DungeonAt(Dungeons.Jars),
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
        });
        _data.soulCoveterObstacles += [new() { obstacleId = 1, yPosition = floor, zPosition = -13, scale = 1 }];
        // Only the item ids of the first difficulty are listed, without counts. That is enough
        // while both difficulties give the same items in different amounts; an item added to the
        // second alone would not be shown.
        _data.soulCoveterAvailableRewards +=
        [
            .. Prizes.SoulCoveter[0].Select((prize, i) => new WPDSoulCoveterAvailableReward { rewardNo = i + 1, itemId = prize.ItemId }),
        ];
        _data.soulCoveterDifficulties +=
        [
            new() { difficulty = 1, nameKey = "SOULS_LEVEL_1" },
            new() { difficulty = 2, nameKey = "SOULS_LEVEL_2" },
        ];
        // Two difficulties with three waves make six rows. The text keys depend on the wave alone,
        // so both difficulties share their texts.
        _data.soulCoveterDifficultyWaves +=
        [
            .. from difficulty in new[] { 1, 2 }
            from wave in Enumerable.Range(1, waves)
            select new WPDSoulCoveterDifficultyWave
        {
            difficulty = difficulty,
            waveNo = wave,
            targetTitleKey = "SOULS_NAME",
            targetContentKey = $"SOULS_WAVE_{wave}",
            guideImageName = "frm_guide_npc01",
            guideTitleKey = "SOULS_NAME",
            guideContentKey = $"SOULS_GUIDE_{wave}",
        }];
        OpenContent(partyDungeons, level);
    }
}

static partial class Dungeons
{
    public const int Jars = 121;

    public const int JarWisp = 621, JarToad = 622, Coveter = 623;

    /// <summary>
    /// Each difficulty gets four entries for three waves, because the third has two: the coveter
    /// himself and a ring of wisps around the middle.
    /// </summary>
    static Wave[] SoulCoveter() =>
    [
        .. from difficulty in new[] { 1, 2 }
           from wave in new[]
           {
               Wave("SoulCoveter", difficulty, 1, JarWisp, Ring(7, 12)),
               Wave("SoulCoveter", difficulty, 2, JarToad, Ring(8, 14, turn: 20)),
               Wave("SoulCoveter", difficulty, 3, Coveter, new Spot(0, .5f, 12, 180)),
               Wave("SoulCoveter", difficulty, 3, JarWisp, Ring(4, 8, turn: 45)),
           }
           select wave,
    ];
}

public static partial class Prizes
{
    /// <summary>For each difficulty.</summary>
    public static readonly (int ItemId, int Count)[][] SoulCoveter =
    [
        [(Ids.Item.ExpPotion, 3), (Ids.Item.GoldPouch, 7), (Ids.Item.SupplyBox, 2)],
        [(Ids.Item.ExpPotion, 4), (Ids.Item.GoldPouch, 9), (Ids.Item.SupplyBox, 3)],
    ];
}
