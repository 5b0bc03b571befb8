/*
 * Builds the item tables in _data: grades, categories, types, the items themselves and the recipes
 * that turn one into another. Items does this in one run and must be called only once, since each
 * call adds its rows again. It leaves the single rows to Type and Item, while Stone makes three
 * related items through Item. Type numbers tie the two together: an item's type needs a matching
 * Type call, though not necessarily an earlier one. Rarities uses the same helpers.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>The colours of the five grades, from plain to legendary.</summary>
    static readonly string[] s_gradeColors = ["DEDEDE", "398E3D", "2879FF", "AB82FF", "FE9400"];

    /// <summary>
    /// These are the sub category ids. Items creates the rows from 1 to Jades, so the numbers must
    /// stay without a gap, and a new last one has to replace Jades as the end of that range.
    /// </summary>
    const int Potions = 1, Scrolls = 2, Chests = 3, Goods = 4, Stones = 5, Treasures = 6, Rubies = 7, Ambers = 8, Jades = 9;

    public void Items()
    {
        // The position of a colour decides its grade: the first is grade 1 and the fifth grade 5.
        _data.itemGrades +=
        [
            .. s_gradeColors.Select(
                (color, i) =>
                    new WPDItemGrade
                    {
                        grade = i + 1,
                        nameKey = $"IGRADE_NAME_{i + 1}",
                        colorCode = color,
                    }
            ),
        ];
        // The three rows cover the results of MainCategory, which are 1, 2 and 3.
        _data.itemMainCategories +=
        [
            .. Enumerable.Range(1, 3).Select(id => new WPDItemMainCategory { mainCategoryId = id, nameKey = $"ITEM_KIND_{id}" }),
        ];
        // The main category comes from the same function that Type uses, so the pair in an item
        // type matches a row here, as Inspection.Links demands.
        _data.itemSubCategories += [.. Enumerable.Range(1, Jades).Select(id => new WPDItemSubCategory
        {
            mainCategoryId = MainCategory(id), subCategoryId = id, nameKey = $"ITEM_SORT_{id}",
        })];

        // The arguments are the type number, its sub category and the most that fit in one slot.
        Type(1, Potions, 999); Type(2, Scrolls, 99); Type(3, Chests, 99); Type(4, Chests, 99); Type(5, Scrolls, 999);
        Type(6, Potions, 99); Type(7, Goods, 999); Type(8, Goods, 999); Type(9, Goods, 999); Type(11, Scrolls, 99);
        Type(12, Goods, 999); Type(13, Scrolls, 99); Type(14, Potions, 999); Type(15, Stones, 999); Type(16, Scrolls, 99);
        Type(18, Treasures, 999); Type(19, Treasures, 999); Type(52, Goods, 999);
        Type(32, Goods, 999); Type(33, Goods, 999); Type(34, Goods, 999); Type(35, Goods, 999); Type(36, Goods, 999);
        Type(61, Rubies, 99); Type(62, Ambers, 99); Type(63, Jades, 99); Type(71, Stones, 99); Type(72, Stones, 99);

        // Potions: the seconds until the next one, and the share of the full health that they restore, in hundredths of a percent.
        Item(Ids.Item.SmallPotion, 1, grade: 1, price: 5, use: 1, v1: 10, v2: 2500);
        // Here 3300 means 33 percent of full health, with 10 seconds until the next potion.
        Item(Ids.Item.Potion, 1, grade: 2, price: 20, use: 1, v1: 10, v2: 3300, level: 10);
        Item(Ids.Item.LargePotion, 1, grade: 3, price: 60, use: 1, v1: 10, v2: 4500, level: 20);
        Item(Ids.Item.ReturnScroll, 2, grade: 1, price: 10, use: 1, v1: 30, v2: 4);
        Item(Ids.Item.WeaponBox, 3, grade: 3, price: 0, use: 1, tip: true);
        Item(Ids.Item.SupplyBox, 4, grade: 2, price: 0, use: 1, tip: true);
        Item(Ids.Item.Speaker, 5, grade: 2, price: 15);
        Item(Ids.Item.SmallExpPotion, 6, grade: 2, price: 25, use: 2, v1: 1600, tip: true);
        Item(Ids.Item.ExpPotion, 6, grade: 3, price: 80, use: 2, v1: 5000, level: 10, tip: true);
        Item(Ids.Item.MountFeed, 7, grade: 1, price: 4, v1: 10);
        Item(Ids.Item.Horseshoe, 8, grade: 2, price: 12);
        Item(Ids.Item.SaddleStrap, 9, grade: 2, price: 12);
        Item(Ids.Item.ExpScroll, 11, grade: 3, price: 30, use: 1, v1: 1800, v2: 5000);
        Item(Ids.Item.BrightCandle, 11, grade: 4, price: 30, use: 1, v1: 600, v2: 10000);
        Item(Ids.Item.FeatherDust, 12, grade: 3, price: 20);
        Item(Ids.Item.BountyNotice, 13, grade: 2, price: 20, use: 1, level: 10);
        // Takes five ids in a row from Bait on, so the four after it must stay free. Grade and v1
        // run from 1 to 5, and the prices are 3, 7, 11, 15 and 19.
        for (var kind = 0; kind < 5; kind++)
            Item(Ids.Item.Bait + kind, 14, grade: kind + 1, price: 3 + 4 * kind, use: 1, v1: kind + 1, level: 5);
        Item(Ids.Item.RunePiece, 15, grade: 2, price: 10);
        Item(Ids.Item.MistScroll, 16, grade: 3, price: 30, use: 1, v1: 60);
        Item(Ids.Item.GoldPouch, 18, grade: 3, price: 0, use: 2, v1: 500, tip: true);
        Item(Ids.Item.DiaPouch, 19, grade: 4, price: 0, use: 2, v1: 10, tip: true);
        Item(Ids.Item.MountHeart, 52, grade: 4, price: 50, use: 1, v1: 10, level: 15);
        Item(Ids.Item.SkillPage, 32, grade: 2, price: 15);
        Item(Ids.Item.WhetstoneShard, 33, grade: 1, price: 5);
        Item(Ids.Item.Whetstone, 33, grade: 3, price: 25);
        Item(Ids.Item.MendingOil, 34, grade: 3, price: 40);
        Item(Ids.Item.RefiningSalt, 35, grade: 2, price: 12);
        Item(Ids.Item.RefiningSeal, 35, grade: 4, price: 50);
        Item(Ids.Item.PolishingCloth, 36, grade: 1, price: 5);
        Item(Ids.Item.GradeThread, 36, grade: 3, price: 30);
        Item(Ids.Item.SweepTicket, 36, grade: 2, price: 10);
        Item(Ids.Item.CampToken, 36, grade: 2, price: 8);

        // Each call takes three ids in a row from the one given. The recipes below count on the
        // same spacing.
        Stone(Ids.Item.RubySoulstone, 61, Ids.Attr.MaxHp, 120);
        Stone(Ids.Item.AmberSoulstone, 62, Ids.Attr.Attack, 8);
        Stone(Ids.Item.JadeSoulstone, 63, Ids.Attr.PhysicalDefense, 6);
        Stone(Ids.Item.FireRune, 71, Ids.Attr.ProtectFire, 15);
        Stone(Ids.Item.LightRune, 72, Ids.Attr.ProtectLight, 15);

        // Recipes must follow those that make their material, because Inspection.Prices reads them
        // once from top to bottom. FireRune is therefore made from RunePiece before its larger
        // sizes. For each stone, three of the first size and 200 gold make the second, and three
        // of the second and 400 gold make the third.
        _data.itemCompositionRecipes +=
        [
            new() { itemId = Ids.Item.Whetstone, materialItemId = Ids.Item.WhetstoneShard, materialItemCount = 5, gold = 100 },
            new() { itemId = Ids.Item.FireRune, materialItemId = Ids.Item.RunePiece, materialItemCount = 5, gold = 100 },
            .. new[]
            {
                Ids.Item.RubySoulstone, Ids.Item.AmberSoulstone, Ids.Item.JadeSoulstone, Ids.Item.FireRune, Ids.Item.LightRune,
            }.SelectMany(stone =>
                Enumerable
                    .Range(0, 2)
                    .Select(level => new WPDItemCompositionRecipe
                    {
                        itemId = stone + level + 1,
                        materialItemId = stone + level,
                        materialItemCount = 3,
                        gold = 200 * (level + 1),
                    })
            ),
        ];
    }

    /// <summary>
    /// Sub categories 1 and 2 give 1, Chests and Treasures give 3, and the others give 2. A new
    /// constant falls into 2 unless it is named here.
    /// </summary>
    static int MainCategory(int sort) => sort <= Scrolls ? 1 : sort is Chests or Treasures ? 3 : 2;

    /// <summary>
    /// Adds one item type. The main category is derived and not passed, so it can't disagree with
    /// the sub category.
    /// </summary>
    void Type(int type, int sort, int stack) =>
        _data.itemTypes += [
            new()
            {
                itemType = type,
                maxCountPerInventorySlot = stack,
                mainCategoryId = MainCategory(sort),
                subCategoryId = sort,
            },
        ];

    /// <param name="use">0 not at all, 1 one at a time, 2 as many as the player likes</param>
    /// <param name="tip">whether the game suggests using it as soon as it is found</param>
    void Item(
        int id,
        int type,
        int grade,
        int price,
        int use = 0,
        int v1 = 0,
        int v2 = 0,
        long long1 = 0,
        int level = 0,
        bool tip = false,
        int stage = 1
    ) =>
        _data.items += [new()
        {
            // The parameter level is the hero level needed to use the item, while the row's own
            // level comes from stage. Both text keys are built from the id, so a new item needs a
            // name and a description text, or Inspection.Keys reports it. The price also decides
            // whether the item can be sold: 0 means it can't.
            itemId = id, itemType = type, nameKey = $"ITEM_NAME_{id}", descriptionKey = $"ITEM_DESC_{id}", grade = grade, level = stage,
            requiredMinHeroLevel = level, requiredMaxHeroLevel = LastLevel, usingType = use, usingRecommendationEnabled = tip,
            saleable = price > 0, saleGold = price, value1 = v1, value2 = v2, longValue1 = long1,
        }];

    /// <summary>Three sizes of a stone for a socket. Each is worth a little more than two of the size below.</summary>
    void Stone(int id, int type, int attr, int amount)
    {
        // The grades are 2, 3 and 4, the shift doubles the price to 20, 40 and 80, and the amount
        // grows by 2.2 each time. For RubySoulstone the amounts passed to Value are 120, 264 and
        // about 581. The attribute goes into value1 and the result of Value into longValue1, with
        // value2 left at 0.
        for (var size = 0; size < 3; size++)
            Item(
                id + size,
                type,
                grade: size + 2,
                price: 20 << size,
                v1: attr,
                long1: Value(amount * Math.Pow(2.2, size)),
                stage: size + 1
            );
    }
}
