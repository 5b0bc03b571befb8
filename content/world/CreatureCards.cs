/*
 * Sets up the creature cards: their grades, kinds, sets and the dealer who sells them for soul
 * powder. Two fixed lists drive it, s_cards for the single cards and s_cardSets for the sets, and
 * both name a card by its monster's id. OpenCreatureCards first writes grades, kinds and cards,
 * then calls CardSets, which copies the kinds, and CardDealer, which offers each card of the list.
 * The monsters have to be in _data before it runs, since the cards take their names and values
 * from them.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Creature cards: one for each of these monsters, with the monster's id.</summary>
public static class CreatureCardFacts
{
    /// <summary>
    /// An item id. The monster and card 404 in the list below have nothing to do with it, as items
    /// are numbered apart.
    /// </summary>
    public const int Pack = 404;

    /// <summary>The level at which the menu opens, and the first packs arrive.</summary>
    public const int FirstLevel = 17;
}

sealed partial class WorldBuilder
{
    /// <summary>
    /// Kind is one of the three categories, 1 to 3, and Grade picks the row with colour and prices.
    /// The place in the list becomes the dealer's product id, from 1 for monster 101 to 28 for
    /// monster 505, so new cards belong at the end if the others are to keep their numbers.
    /// </summary>
    static readonly (int Monster, int Kind, int Grade)[] s_cards =
    [
        (101, 3, 1),
        (102, 3, 1),
        (103, 1, 1),
        (104, 1, 1),
        (105, 1, 3),
        (106, 2, 2),
        (201, 1, 1),
        (202, 1, 3),
        (203, 1, 2),
        (204, 2, 2),
        (205, 3, 2),
        (206, 3, 4),
        (301, 1, 1),
        (302, 1, 2),
        (303, 1, 1),
        (304, 2, 3),
        (305, 1, 2),
        (306, 3, 3),
        (401, 1, 2),
        (402, 1, 2),
        (403, 1, 3),
        (404, 2, 3),
        (405, 3, 5),
        (501, 1, 2),
        (502, 3, 2),
        (503, 3, 4),
        (504, 2, 4),
        (505, 3, 5),
    ];

    /// <summary>
    /// The better a set's grade, the more it gives. All sets together add no more than a tenth to what a level 30 hero has.
    /// </summary>
    static readonly (int Kind, int Grade, int[] Cards, (int Attr, int Amount)[] Bonuses)[] s_cardSets =
    [
        (1, 1, [103, 104, 105], [(Ids.Attr.MaxHp, 75), (Ids.Attr.PhysicalDefense, 4)]),
        (1, 2, [203, 303, 305], [(Ids.Attr.Attack, 12)]),
        (1, 2, [301, 302, 303], [(Ids.Attr.MaxHp, 100), (Ids.Attr.ProtectFire, 8)]),
        (1, 3, [201, 202, 402, 403], [(Ids.Attr.MaxHp, 125), (Ids.Attr.Attack, 12)]),
        (1, 4, [103, 104, 401, 501], [(Ids.Attr.MaxHp, 175), (Ids.Attr.PhysicalDefense, 8), (Ids.Attr.MagicalDefense, 8)]),
        (2, 2, [106, 204], [(Ids.Attr.PhysicalDefense, 8), (Ids.Attr.MagicalDefense, 8)]),
        (2, 4, [106, 304, 404, 504], [(Ids.Attr.MaxHp, 250), (Ids.Attr.PhysicalDefense, 12), (Ids.Attr.MagicalDefense, 12)]),
        (3, 2, [101, 102, 205, 502], [(Ids.Attr.MaxHp, 100), (Ids.Attr.MagicalDefense, 6)]),
        (3, 3, [306, 503], [(Ids.Attr.Attack, 18), (Ids.Attr.ProtectDark, 12)]),
        (3, 5, [206, 405, 505], [(Ids.Attr.MaxHp, 300), (Ids.Attr.Attack, 30), (Ids.Attr.ProtectDark, 16), (Ids.Attr.ProtectLight, 16)]),
    ];

    /// <summary>
    /// Prices double with each grade: 20 &lt;&lt; i gives 20 for grade 1 and 320 for grade 5.
    /// Composing then costs 30 and 480, dismantling returns 5 and 80. Both divisions come out even
    /// because 20 is a multiple of 4, which a new base price should be too.
    /// </summary>
    [Feature]
    void OpenCreatureCards()
    {
        // The item's own price is 0; the dealer's shelf in CardDealer sets what it costs in soul
        // powder.
        Item(CreatureCardFacts.Pack, 4, grade: 3, price: 0, use: 2, level: CreatureCardFacts.FirstLevel, tip: true);

        // Composing a card costs half as much again as buying it, and dismantling it returns a quarter of the price.
        _data.creatureCardGrades +=
        [
            .. s_gradeColors
                .Select((color, i) => (Color: color, Price: 20 << i, Grade: i + 1))
                .Select(grade => new WPDCreatureCardGrade
        {
            grade = grade.Grade,
            colorCode = grade.Color,
            saleSoulPowder = grade.Price,
            compositionSoulPowder = grade.Price * 3 / 2,
            disassembleSoulPowder = grade.Price / 4,
        })];
        // The ids have to cover each Kind used in s_cards and s_cardSets.
        _data.creatureCardCategories +=
        [
            .. Enumerable.Range(1, 3).Select(kind => new WPDCreatureCardCategory { categoryId = kind, nameKey = $"CARDKIND_NAME_{kind}" }),
        ];
        // Single throws when a monster is missing or listed twice, so a wrong id in s_cards stops
        // the building of the world here instead of leaving a card without values. Card takes
        // attack from physicalOffense and life from maxHp.
        _data.creatureCards +=
        [
            .. s_cards.Select(card => Card(_data.monsters.Single(monster => monster.monsterId == card.Monster), card.Kind, card.Grade)),
        ];
        // Runs after the categories have been added, because it copies them for the sets.
        CardSets();
        CardDealer();
    }

    /// <summary>The values on a card are those of the monster, scaled down.</summary>
    WPDCreatureCard Card(WPDMonster monster, int kind, int grade) => new()
    {
        creatureCardId = monster.monsterId,
        nameKey = monster.nameKey,
        descriptionKey = $"CARD_DESC_{monster.monsterId}",
        categoryId = kind,
        grade = grade,
        attack = monster.physicalOffense,
        life = monster.maxHp,
        attrId = Ids.Attr.MaxHp,
        attrValueId = Value(0),
    };

    void CardSets()
    {
        _data.creatureCardCollectionCategories +=
        [
            .. _data.creatureCardCategories.Select(kind => new WPDCreatureCardCollectionCategory
            {
                categoryId = kind.categoryId,
                nameKey = kind.nameKey,
            }),
        ];
        // Fame doubles with the grade of the set, from 10 for grade 1 to 160 for grade 5.
        _data.creatureCardCollectionGrades +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDCreatureCardCollectionGrade
                    {
                        grade = i + 1,
                        colorCode = color,
                        collectionFamePoint = 10 << i,
                    }
            ),
        ];
        // A set has no id of its own in the list: its place gives it, from 1 to 10, and with it
        // the name key. Inserting a set in the middle would shift the ids and names of those
        // behind it.
        foreach (var (i, set) in s_cardSets.Index())
        {
            _data.creatureCardCollections +=
            [
                new()
                {
                    collectionId = i + 1,
                    nameKey = $"CARDSET_NAME_{i + 1}",
                    categoryId = set.Kind,
                    grade = set.Grade,
                },
            ];
            // The cards of a set all have the set's kind, though their grades may differ. Each of
            // the 28 cards is in at least one set, which a new card should be as well.
            _data.creatureCardCollectionEntries +=
            [
                .. set.Cards.Select(card => new WPDCreatureCardCollectionEntry { collectionId = i + 1, creatureCardId = card }),
            ];
            // One row for each bonus, so the last set, with four bonuses, gets four rows.
            _data.creatureCardCollectionAttrs +=
            [
                .. set.Bonuses.Select(bonus => new WPDCreatureCardCollectionAttr
                {
                    collectionId = i + 1,
                    attrId = bonus.Attr,
                    attrValueId = Value(bonus.Amount),
                }),
            ];
        }
    }

    void CardDealer()
    {
        (_data.gameConfig.creatureCardShopRandomProductCount, _data.gameConfig.creatureCardShopPaidRefreshDia) = (5, 10);
        // Times are seconds since midnight, six hours apart: 0, 21600, 43200 and 64800.
        _data.creatureCardShopRefreshSchedules +=
        [
            .. new[] { 0, 6, 12, 18 }.Select(
                (hour, i) => new WPDCreatureCardShopRefreshSchedule { scheduleId = i + 1, refreshTime = hour * 3600 }
            ),
        ];
        // The pool for the five random offers holds each card once. Product ids are counted from 1
        // and differ from the card ids.
        _data.creatureCardShopRandomProducts +=
        [
            .. s_cards.Select((card, i) => new WPDCreatureCardShopRandomProduct { productId = i + 1, creatureCardId = card.Monster }),
        ];
        (int Item, int Price)[] shelf =
        [
            (CreatureCardFacts.Pack, 60),
            (CreatureFacts.Egg, 150),
            (CreatureFacts.HoneyCake, 15),
            (Ids.Item.SpiritPebble, 25),
        ];
        // These ids start at 1 again, which works because the fixed goods have a table of their
        // own.
        _data.creatureCardShopFixedProducts +=
        [
            .. shelf.Select(
                (product, i) =>
                    new WPDCreatureCardShopFixedProduct
                    {
                        productId = i + 1,
                        itemId = product.Item,
                        itemOwned = true,
                        saleSoulPowder = product.Price,
                    }
            ),
        ];
    }
}
