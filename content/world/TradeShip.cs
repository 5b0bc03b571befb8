/*
 * Builds the trade ship as a dungeon of four steps, one for each entry in Dungeons.Decks.
 * OpenTradeShip makes the monsters and the barrels, then the dungeon with its obstacles, steps,
 * rewards and objects, while TradeShip() in Dungeons supplies the waves for the same steps. Deck
 * centres, step numbers and kill counts are shared between the two, so a change to one side
 * usually needs one on the other. Thing is a helper that turns a monster into a fixed target.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The trade ship: four decks side by side, and raiders on each.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenTradeShip()
    {
        // The level sets the recommended power, the lowest hero level and all the rewards, but not
        // the monsters, which have their own.
        const int level = 24, kills = 8;
        // Height of the deck for start, obstacles and barrels. The Wrecker's spot in TradeShip()
        // repeats the .5 by hand.
        const float floor = .5f;
        Monster(Dungeons.DeckCrab, "crab-shore", level: 23, scale: 1, height: 1, radius: .8f, Bite, alert: 6);
        Monster(Dungeons.MastGull, "gull-grey", level: 24, scale: .9f, height: 2, radius: .7f, Peck, alert: 6);
        Monster(
            Dungeons.Wrecker,
            "hermit",
            level: 25,
            scale: .6f,
            height: 7,
            radius: 1.8f,
            [Slam, Havoc],
            tough: Boss,
            alert: 30,
            slow: true
        );
        Thing(Dungeons.Barrel, "barrel", level: 20, height: 1, radius: .6f);
        // The area runs from -100 to 100 in x and z, so it takes in all the decks and the start at
        // -55, which lies on the first deck.
        _data.tradeShip = ForCompany(level, new WPDTradeShip
        {
            nameKey = "SHIP_NAME",
            descriptionKey = "SHIP_DESC",
            sceneName = "Dun24_TradeShip",
            limitTime = 480,
            startYPosition = floor,
            startZPosition = -55, // heroes run up seven metres before it, which must also be on deck
            startRadius = 1.5f,
            clearPointPerRemainTime = 1,
            exp2xRewardRequiredUnOwnDia = 20,
            exp3xRewardRequiredUnOwnDia = 35,
            locationId = DungeonAt(Dungeons.Ship),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        _data.tradeShipSchedules += [new() { scheduleId = 1, endTime = Dungeons.Midnight }];
        // The way to the next deck is closed until the previous one is clear.
        _data.tradeShipObstacles +=
        [
            .. new[] { -37.5f, -12.5f, 12.5f }.Select(
                (z, i) =>
                    new WPDTradeShipObstacle
                    {
                        obstacleId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        scale = 1,
                        removeStepNo = i + 2,
                    }
            ),
        ];
        // Decks 1 to 3 ask for 8 kills and the last for 8 - 3 = 5. That agrees with the waves: 5
        // and 3 in the rings of the early decks, and the Wrecker with a ring of 4 on the last. If
        // a wave gets smaller, lower the count too, or the step can't be finished.
        _data.tradeShipSteps +=
        [
            .. Dungeons.Decks.Select(
                (_, i) =>
                    new WPDTradeShipStep
                    {
                        stepNo = i + 1,
                        targetMonsterKillCount = i == Dungeons.Decks.Length - 1 ? kills - 3 : kills,
                        targetTitleKey = "SHIP_NAME",
                        targetContentKey = $"SHIP_DECK_{i + 1}",
                    }
            ),
        ];
        // Points are paid on top of a fixed sum. The rate per point is a purse or worth divided by
        // UsualPoints, so 600 points bring about as much gold again as the fixed part, and about 8
        // worth of experience beside the fixed 10.
        _data.tradeShipDifficulties += [new()
        {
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
        _data.tradeShipAvailableRewards +=
        [
            .. new[] { Prizes.TradeShip.ItemId, Prizes.Barrel.ItemId, OsirisRoomFacts.Gold }.Select(
                (item, i) => new WPDTradeShipAvailableReward { difficulty = 1, rewardNo = i + 1, itemId = item }
            ),
        ];
        // Two barrels on each deck, left and right. Deck index 0 gets objects 1 and 2 at z -53 and
        // -47, index 3 gets 7 and 8. They become active with the step of their deck.
        _data.tradeShipObjects += [.. from deck in Dungeons.Decks.Index() from side in new[] { -1, 1 } select new WPDTradeShipObject
        {
            difficulty = 1,
            objectId = deck.Index * 2 + (side > 0 ? 2 : 1),
            monsterArrangeId = Dungeons.Barrel,
            xPosition = 8.5f * side,
            yPosition = floor,
            zPosition = deck.Item + 3 * side,
            activationStepNo = deck.Index + 1,
            hitMessageDisplayable = true, hitMessageDisplayInterval = 1, point = 20,
        }];
    }

    /// <summary>A target that doesn't move.</summary>
    void Thing(int id, string template, int level, int height, float radius)
    {
        // Goes through Monster for the common fields, with an empty list of attacks. The next line
        // then changes the last row, so nothing may add a monster in between.
        Monster(id, template, level, scale: 1, height, radius, [], tough: .3f);
        var row = _data.monsters[^1];
        (row.moveEnabled, row.attackEnabled, row.moveSpeed, row.battleMoveSpeed) = (false, false, 100, 100);
    }
}

static partial class Dungeons
{
    public const int Ship = 122;

    public const int DeckCrab = 624, MastGull = 625, Wrecker = 626, Barrel = 627;

    /// <summary>
    /// Midnight is the end of the day in seconds, 86,400. AnyLevel serves as an upper limit above
    /// any hero's level.
    /// </summary>
    public const int Midnight = 24 * 60 * 60, AnyLevel = 999;

    /// <summary>The points that a party wins on a good day.</summary>
    public const int UsualPoints = 600;

    /// <summary>The centres of the decks.</summary>
    public static readonly float[] Decks = [-50, -25, 0, 25];

    /// <summary>
    /// The first three decks share one pattern around their centre, with the gulls as a second wave
    /// of the same step. The last deck is written out: its literal 4 and 25 are the step and centre
    /// of the fourth entry in Decks, and the Wrecker stands a little further on, at 28.
    /// </summary>
    static Wave[] TradeShip() =>
    [
        .. from deck in Decks.Take(3).Index()
           from wave in new[]
           {
               Wave("TradeShip", 1, deck.Index + 1, DeckCrab, Ring(5, 7, z: deck.Item)),
               Wave("TradeShip", 1, deck.Index + 1, MastGull, Ring(3, 9, z: deck.Item, turn: 30)) with { No = 2 },
           }
           select wave,
        Wave("TradeShip", 1, 4, Wrecker, new Spot(0, .5f, 28, 180)),
        Wave("TradeShip", 1, 4, MastGull, Ring(4, 9, z: 25, turn: 45)) with { No = 2 },
    ];
}

public static partial class Prizes
{
    /// <summary>
    /// The item ids here also feed the list of available rewards above, so the display follows when
    /// a prize changes.
    /// </summary>
    public static readonly (int ItemId, int Count) TradeShip = (Ids.Item.SupplyBox, 2), Barrel = (Ids.Item.GoldPouch, 1);
}
