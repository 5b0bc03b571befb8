/*
 * Sets up a wave dungeon for level 30, from its monsters to the rewards shown for it.
 * OpenAnkouTomb registers the three monster kinds and then writes the dungeon, its schedule, its
 * single difficulty and its reward list to _data. Dungeons.Knocks is the shared table: the
 * dungeon's waveCount is its length, and AnkouTomb() turns each of its rows into one spawn wave,
 * so the two cannot disagree in number.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The tomb of Ankou: the last room of the halls, at night.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenAnkouTomb()
    {
        // Drives the entry level, recommended power and rewards below; the monsters carry their
        // own levels (28, 29 and 30) and must be changed by hand.
        const int level = 30;
        // AnkouTomb() writes its own positions, rings at z 43 and the boss at height .5 and z 47,
        // so moving the room here means moving them there too.
        const float floor = .5f, room = 42;
        Monster(Dungeons.GraveLight, "wisp-grave", level: 28, scale: 1.1f, height: 2, radius: .6f, Spark, alert: 6);
        Monster(Dungeons.GraveIdol, "idol-frost", level: 29, scale: 1, height: 2, radius: .8f, Slam, alert: 6);
        Monster(
            Dungeons.Ankou,
            "wisp-grave",
            level: 30,
            scale: 1.9f,
            height: 2,
            radius: 1.2f,
            [Magic + Slam, Magic + Havoc],
            tough: Boss,
            alert: 30,
            slow: true
        );
        // Knocks holds 28 lesser monsters and one boss, so at these point values a full clear
        // comes to 280 + 100 + 100 = 480.
        _data.ankouTomb = ForCompany(level, new WPDAnkouTomb
        {
            nameKey = "TOMB_NAME",
            descriptionKey = "TOMB_DESC",
            targetTitleKey = "TOMB_NAME",
            targetContentKey = "TOMB_TARGET",
            sceneName = "Dun23_AnkouTomb",
            enterCount = 1,
            waveCount = Dungeons.Knocks.Length,
            limitTime = 480,
            startYPosition = floor,
            startZPosition = 30,
            startRadius = 1.5f,
            monsterSpawnYPosition = floor,
            monsterSpawnZPosition = room,
            monsterSpawnRadius = 8,
            monsterPoint = 10,
            bossMonsterPoint = 100,
            clearPoint = 100,
            exp2xRewardRequiredUnOwnDia = 20,
            exp3xRewardRequiredUnOwnDia = 35,
            locationId = DungeonAt(Dungeons.Tomb),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        _data.ankouTombSchedules += [new() { scheduleId = 1, endTime = Dungeons.Midnight }];
        _data.ankouTombDifficulties += [new()
        {
            // Difficulty 1 is also the number used by the reward rows below and by the Wave calls
            // in AnkouTomb(); the three have to match.
            difficulty = 1,
            recommendBattlePower = Power(level),
            minHeroLevel = level,
            maxHeroLevel = Dungeons.AnyLevel,
            goldRewardId = Gold(Purse(level, 6)),
            expRewardId = Exp(Worth(level, 10)),
            pointGoldRewardId = Gold(Purse(level, 6) / Dungeons.UsualPoints),
            pointExpRewardId = Exp(Worth(level, 8) / Dungeons.UsualPoints),
            maxAdditionalExp = Worth(level, 45),
        }];
        // rewardNo follows the order of the array, so the box is 1 and the gold is 2.
        _data.ankouTombAvailableRewards +=
        [
            .. new[] { Prizes.AnkouTomb.ItemId, OsirisRoomFacts.Gold }.Select(
                (item, i) => new WPDAnkouTombAvailableReward { difficulty = 1, rewardNo = i + 1, itemId = item }
            ),
        ];
    }
}

static partial class Dungeons
{
    public const int Tomb = 127;

    public const int GraveLight = 628, GraveIdol = 629, Ankou = 630;

    /// <summary>The monsters of each wave.</summary>
    public static readonly (int MonsterId, int Count)[] Knocks =
    [
        (GraveLight, 6),
        (GraveIdol, 6),
        (GraveLight, 8),
        (GraveIdol, 8),
        (Ankou, 1),
    ];

    /// <summary>
    /// Wave numbers start at 1. A row with a count of 1 stands alone on a fixed spot facing 180;
    /// the others form a ring, turned by 25 more with each wave (0, 25, 50, 75) so that they don't
    /// all stand alike.
    /// </summary>
    static Wave[] AnkouTomb() =>
        [
            .. Knocks.Select(
                (wave, i) =>
                    Wave(
                        "AnkouTomb",
                        1,
                        i + 1,
                        wave.MonsterId,
                        wave.Count == 1 ? [new Spot(0, .5f, 47, 180)] : Ring(wave.Count, 7, z: 43, turn: 25 * i)
                    )
            ),
        ];
}

public static partial class Prizes
{
    /// <summary>
    /// The reward list in OpenAnkouTomb takes only the ItemId, so a new count doesn't change that
    /// list.
    /// </summary>
    public static readonly (int ItemId, int Count) AnkouTomb = (Ids.Item.SupplyBox, 3);
}
