/*
 * Turns a short price list of items and honour points into the product rows of the honour shop.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>What the honour shop sells.</summary>
    [Feature]
    void HonorShop()
    {
        (int Item, int Honour)[] shelf =
        [
            (Ids.Item.SpiritPebble, 30),
            (Ids.Item.LifeTonic, 80),
            (Ids.Item.MightTonic, 80),
            (Ids.Item.ShellTonic, 60),
            (Ids.Item.WardTonic, 60),
            (Ids.Item.CloverMash, 40),
            (Ids.Item.FeatherDust, 20),
            (Ids.Item.PaleMemory, 40),
            (Ids.Item.NationHorn, 50),
            (Ids.Item.HeronWing, 1200),
            (Ids.Item.StagWhistle, 1500),
            (Ids.Item.SkillPage, 10),
            (Ids.Item.BrightMemory, 70),
        ];
        // The position on the shelf gives both the product id and the sort order: SpiritPebble is
        // 1, BrightMemory 13. A product put in the middle renumbers those after it, while one
        // added at the end leaves the other ids alone.
        _data.honorShopProducts +=
        [
            .. shelf.Select(
                (product, i) =>
                    new WPDHonorShopProduct
                    {
                        productId = i + 1,
                        itemId = product.Item,
                        itemOwned = true,
                        requiredHonorPoint = product.Honour,
                        sortNo = i + 1,
                    }
            ),
        ];
    }
}
