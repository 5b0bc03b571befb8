/*
 * Sets up one timed battle and supplies the herds and prizes that go with it. OpenInfiniteWar
 * writes a single settings record into _data.infiniteWar and then adds the rows for schedule,
 * rewards, buff boxes and monster strength. The reward rows come from Prizes.InfiniteWar, so an
 * edit to that list changes them too. The herds are built apart from this in Dungeons.InfiniteWar,
 * and they share only the position numbers with the settings.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The infinite war: the gorge by day, and everybody against everybody.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenInfiniteWar()
    {
        // Serves twice: as the level handed to ForCompany and as the base of the monster factors
        // below, so changing it shifts both together.
        const int level = 29;
        // The buff box position 60, 1.02, -45 is repeated in Dungeons.InfiniteWar as the centre
        // given to Ring. Change both together, or boxes and herds drift apart.
        _data.infiniteWar = ForCompany(level, new WPDInfiniteWar
        {
            nameKey = "FRAY_NAME",
            descriptionKey = "FRAY_DESC",
            enterCount = 1,
            sceneName = "Dun17_InfiniteWar",
            requiredStamina = 10,
            enterMaxMemberCount = 2 * Dungeons.CompanySize,
            limitTime = 240,
            guideImageName = "frm_guide_npc01",
            startGuideTitleKey = "FRAY_NAME",
            startGuideContentKey = "FRAY_GUIDE_START",
            monsterSpawnDelayTime = 5,
            monsterSpawnGuideTitleKey = "FRAY_NAME",
            monsterSpawnGuideContentKey = "FRAY_GUIDE_HERD",
            heroKillPoint = 50,
            buffBoxCreationInterval = 30,
            buffBoxCreationCount = 3,
            buffBoxXPosition = 60,
            buffBoxYPosition = 1.02f,
            buffBoxZPosition = -45,
            buffBoxRadius = 6,
            buffBoxLifetime = 20,
            buffBoxAcquisitionRange = 2,
            buffDuration = 15,
            buffCreationGuideTitleKey = "FRAY_NAME",
            buffCreationGuideContentKey = "FRAY_GUIDE_BOXES",
            locationId = DungeonAt(Dungeons.Fray),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        _data.infiniteWarOpenSchedules += [new() { scheduleId = 1, endTime = Dungeons.Midnight }];
        // Only the item ids are taken over, not the counts. The numbers follow the list order, so
        // ExpPotion is 1, GoldPouch 2 and SupplyBox 3.
        _data.infiniteWarAvailableRewards +=
        [
            .. Prizes.InfiniteWar.Select((prize, i) => new WPDInfiniteWarAvailableReward { rewardNo = i + 1, itemId = prize.ItemId }),
        ];
        // Each box carries one effect and leaves the other two factors at 0: box 1 has offense .3,
        // box 2 defense .5, box 3 recovery .4.
        _data.infiniteWarBuffBoxs +=
        [
            .. new[] { (.3f, 0f, 0f), (0, .5f, 0), (0, 0, .4f) }.Select(
                (box, i) =>
                    new WPDInfiniteWarBuffBox
                    {
                        buffBoxId = i + 1,
                        templateName = "BuffBox",
                        offenseFactor = box.Item1,
                        defenseFactor = box.Item2,
                        hpRecoveryFactor = box.Item3,
                    }
            ),
        ];
        // One row for each hero level from 1 to 100, as a ratio to the values at level 29. The row
        // for 29 therefore has the factor 1.
        foreach (var heroLevel in Enumerable.Range(1, 100))
            _data.infiniteWarMonsterAttrFactors +=
            [
                new()
                {
                    level = heroLevel,
                    maxHpFactor = (float)(MonsterHp(heroLevel) / MonsterHp(level)),
                    offenseFactor = (float)(MonsterAttack(heroLevel) / MonsterAttack(level)),
                },
            ];
    }
}

public static partial class Dungeons
{
    public const int Fray = 126;

    /// <summary>The herds appear in turn.</summary>
    public const int WarHerds = 3;

    /// <summary>
    /// The three herds stand on the same ring, turned by 0, 20 and 40. The with expression replaces
    /// the number set by Wave, giving 1, 2 and 3. WarHerds holds this count separately and has to
    /// follow the length of the list.
    /// </summary>
    static Wave[] InfiniteWar() =>
        [
            .. new[] { Ids.Monster.NightWolf, Ids.Monster.FrostSlime, Ids.Monster.LampWisp }.Select(
                (monster, i) => Wave("InfiniteWar", 1, 1, monster, Ring(6, 6, x: 60, z: -45, y: 1.02f, turn: 20 * i)) with { No = i + 1 }
            ),
        ];
}

public static partial class Prizes
{
    public static readonly (int ItemId, int Count)[] InfiniteWar =
    [
        (Ids.Item.ExpPotion, 4),
        (Ids.Item.GoldPouch, 8),
        (Ids.Item.SupplyBox, 1),
    ];

    /// <summary>For the first three.</summary>
    public static readonly (int ItemId, int Count)[][] InfiniteWarPlaces =
    [
        [(Ids.Item.SupplyBox, 3)],
        [(Ids.Item.SupplyBox, 2)],
        [(Ids.Item.SupplyBox, 1)],
    ];
}
