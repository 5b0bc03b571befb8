/*
 * Sets up the altar of fear: two stages of three waves, and a collection of sixteen relics.
 * OpenFearAltar adds the monsters, the dungeon row, the stages with their waves, and then the
 * relics and the rewards for collecting them. FearAltar in Dungeons gives the monsters and uses
 * the stage in the place where other dungeons have a difficulty. The relic bearer is in none of
 * those waves: its place is written in the wave rows instead.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The altar of fear: three waves on a round floor, and relics for heroes who are quick.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenFearAltar()
    {
        // These counts are repeated elsewhere: Dungeons.Altars needs an entry for each stage, and
        // FearAltar lists the stages and waves by hand. elements * ofEach is 16, the highest goal
        // in the gifts below.
        const int level = 25, stages = 2, waves = 3, elements = 4, ofEach = 4;
        const float floor = .5f;
        Monster(Dungeons.FrostIdol, "idol-frost", level: 24, scale: 1, height: 2, radius: .8f, Slam, alert: 6);
        Monster(Dungeons.SnowWorm, "worm-snow", level: 25, scale: 1, height: 2, radius: .8f, Bite, alert: 6);
        Monster(Dungeons.Jarl, "jarl", level: 26, scale: .75f, height: 5, radius: 1.8f, [Slam, Havoc], tough: Boss, alert: 30, slow: true);
        Monster(Dungeons.RelicBearer, "sprite", level: 24, scale: 1.2f, height: 2, radius: .7f, [], tough: 2);
        // The bearer has no attacks and is switched to peaceful here. The row is found by being
        // the last, so this must come right after its Monster call.
        _data.monsters[^1].attackEnabled = false;
        _data.fearAltar = ForCompany(level, new WPDFearAltar
        {
            nameKey = "ALTAR_NAME",
            descriptionKey = "ALTAR_DESC",
            requiredStamina = 10,
            limitTime = 480,
            halidomMonsterLifetime = 30,
            halidomMonsterSpawnTextKey = "ALTAR_BEARER",
            halidomDisplayDuration = 8,
            halidomAcquisitionRate = 10000,
        });
        _data.fearAltarRewards +=
        [
            .. Enumerable.Range(1, LastLevel).Select(hero => new WPDFearAltarReward { level = hero, expRewardId = Exp(Worth(hero, 18)) }),
        ];
        // Each stage is a place of its own: DungeonAt adds one location for each turn of the loop,
        // with the id from Altars. Stages count from 1 and the array from 0.
        foreach (var stage in Enumerable.Range(1, stages))
        {
            _data.fearAltarStages += [new()
            {
                stageId = stage,
                nameKey = $"ALTAR_STAGE_{stage}",
                targetTitleKey = "ALTAR_NAME",
                targetContentKey = "ALTAR_TARGET",
                sceneName = stage == 1 ? "Dun21_FearAltar" : "Dun21_FearAltar2",
                startYPosition = floor,
                startZPosition = -16,
                startRadius = 2, locationId = DungeonAt(Dungeons.Altars[stage - 1]), x = -50, z = -50, xSize = 100, zSize = 100,
            }];
            // The bearer moves from left to right with the waves: 10 * (wave - 2) gives x = -10, 0
            // and 10.
            _data.fearAltarStageWaves += [.. Enumerable.Range(1, waves).Select(wave => new WPDFearAltarStageWave
            {
                stageId = stage,
                waveNo = wave,
                guideImageName = "frm_guide_npc01",
                guideTitleKey = "ALTAR_NAME",
                guideContentKey = $"ALTAR_GUIDE_{wave}",
                type = 1,
                halidomMonsterXPosition = 10 * (wave - 2),
                halidomMonsterYPosition = floor,
                halidomMonsterZPosition = 16,
                halidomMonsterYRotation = 180,
            })];
        }
        _data.fearAltarHalidomLevels +=
        [
            .. Enumerable.Range(1, ofEach).Select(step => new WPDFearAltarHalidomLevel { halidomLevel = step }),
        ];
        _data.fearAltarHalidomElementals +=
        [
            .. Enumerable
                .Range(1, elements)
                .Select(element => new WPDFearAltarHalidomElemental
                {
                    halidomElementalId = element,
                    nameKey = $"ALTAR_ELEMENT_{element}",
                    collectionItemRewardId = Reward(Ids.Item.SupplyBox, 2),
                }),
        ];
        _data.fearAltarHalidoms +=
        [
            .. from element in Enumerable.Range(1, elements)
            from step in Enumerable.Range(1, ofEach)
            select new WPDFearAltarHalidom
        {
            // Numbers the relics from 1 to 16 without gaps, four to an element: element 3 at level
            // 2 is (3 - 1) * 4 + 2 = 10.
            halidomId = (element - 1) * ofEach + step, halidomElementalId = element, halidomLevel = step, imageName = $"halidom_{element}",
        }];
        (int Count, int Item, int Gifts)[] gifts =
        [
            (4, Ids.Item.GoldPouch, 5),
            (8, Ids.Item.ExpPotion, 5),
            (12, Ids.Item.SupplyBox, 5),
            (16, Ids.Item.DiaPouch, 5),
        ];
        // The goals rise by four up to 16, which is the whole collection. A change to the number
        // of relics has to change the goals too, or the last one is no longer the full set.
        _data.fearAltarHalidomCollectionRewards +=
        [
            .. gifts.Select(
                (gift, i) =>
                    new WPDFearAltarHalidomCollectionReward
                    {
                        rewardNo = i + 1,
                        collectionCount = gift.Count,
                        itemRewardId = Reward(gift.Item, gift.Gifts),
                    }
            ),
        ];
    }
}

public static partial class Dungeons
{
    public static readonly int[] Altars = [123, 128];

    public const int FrostIdol = 637, SnowWorm = 638, Jarl = 639, RelicBearer = 640;

    /// <summary>
    /// The two stages swap their first two waves: idols then worms in the first, worms then idols
    /// in the second, and the jarl ends both. The second ring has one monster more, stands one
    /// further out and is turned by 20 degrees. All finds this method by its signature, so it must
    /// stay non-public and without parameters.
    /// </summary>
    static Wave[] FearAltar() =>
    [
        .. from stage in new[] { 1, 2 }
           from wave in new[]
           {
               Wave("FearAltar", stage, 1, stage == 1 ? FrostIdol : SnowWorm, Ring(7, 13)),
               Wave("FearAltar", stage, 2, stage == 1 ? SnowWorm : FrostIdol, Ring(8, 14, turn: 20)),
               Wave("FearAltar", stage, 3, Jarl, new Spot(0, .5f, 12, 180)),
           }
           select wave,
    ];
}
