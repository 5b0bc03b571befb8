/*
 * Adds three titles in one new category, each with an item that carries it. OpenTitles writes the
 * category and its two types first, then goes through a small table and gives every title its row,
 * one active and one passive bonus, and its item. Two of the items are also sold for gold. Title
 * and item are linked by adding the title's number to TitleFacts.TitleItem.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Titles that come from items, not from accomplishments.</summary>
public static class TitleFacts
{
    public const int Racer = 7, Guest = 8, Keeper = 9;
    public const int TitleItem = 2500;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenTitles()
    {
        // The first three are keys: festivals is the category, fair and lamps are types within it.
        // A week is 604,800 seconds.
        const int festivals = 2, fair = 3, lamps = 4, week = 7 * 24 * 60 * 60;
        Type(25, Treasures, 9);
        _data.titleCategories += [new() { categoryId = festivals, nameKey = $"TITLE_GROUP_{festivals}" }];
        _data.titleTypes +=
        [
            new()
            {
                type = fair,
                categoryId = festivals,
                nameKey = $"TITLE_SORT_{fair}",
            },
            new()
            {
                type = lamps,
                categoryId = festivals,
                nameKey = $"TITLE_SORT_{lamps}",
            },
        ];
        (int Id, int Sort, int Grade, int Lifetime)[] titles =
        [
            (TitleFacts.Racer, fair, 2, week),
            (TitleFacts.Guest, fair, 3, 0),
            (TitleFacts.Keeper, lamps, 5, 0),
        ];
        foreach (var (id, sort, grade, lifetime) in titles)
        {
            _data.titles += [new()
            {
                titleId = id,
                nameKey = $"TITLE_NAME_{id}",
                type = sort,
                grade = grade,
                acquisitionTextKey = $"TITLE_FROM_{id}",
                backgroundImageName = $"frm_title_{grade}",
                lifetime = lifetime,
            }];
            // Both bonuses grow with the grade alone: grade 2 gives 12 attack when active and 32
            // health when passive, grade 5 gives 30 and 80.
            _data.titleActiveAttrs += [new() { titleId = id, attrId = Ids.Attr.Attack, attrValueId = Value(6 * grade) }];
            _data.titlePassiveAttrs += [new() { titleId = id, attrId = Ids.Attr.MaxHp, attrValueId = Value(16 * grade) }];
            // Title 7 becomes item 2507. The title's number travels in v1, so it has to change
            // along with the item's.
            Item(TitleFacts.TitleItem + id, 25, grade: grade, price: 100, use: 1, v1: id, tip: true);
        }
        (int Title, int Gold)[] forGold = [(TitleFacts.Racer, 1500), (TitleFacts.Guest, 8000)];
        // Products 250 and 251 are items 2507 and 2508. The Keeper's item is not among them.
        _data.simpleShopProducts +=
        [
            .. forGold.Select(
                (product, i) =>
                    new WPDSimpleShopProduct
                    {
                        productId = 250 + i,
                        itemId = TitleFacts.TitleItem + product.Title,
                        itemOwned = true,
                        saleGold = product.Gold,
                        sortNo = 250 + i,
                    }
            ),
        ];
    }
}
