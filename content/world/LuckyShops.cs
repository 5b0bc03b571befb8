using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Three draws a day are free, with a wait in between. A single paid draw costs a little less than its average content is worth.
    /// </summary>
    [Feature]
    void OpenLuckyShops()
    {
        const int luckyShop = 31, fromLevel = 10;
        _data.itemLuckyShop = new()
        {
            nameKey = "FORTUNE_NAME_1",
            freePickCount = 3,
            freePickWaitingTime = 4 * 3600,
            pick1TimeDia = 10,
            pick5TimeDia = 45,
            pick1TimeGoldRewardId = Gold(100),
            pick5TimeGoldRewardId = Gold(600),
        };
        _data.creatureCardLuckyShop = new()
        {
            nameKey = "FORTUNE_NAME_2",
            freePickCount = 2,
            freePickWaitingTime = 8 * 3600,
            pick1TimeDia = 12,
            pick5TimeDia = 55,
            pick1TimeGoldRewardId = Gold(100),
            pick5TimeGoldRewardId = Gold(600),
        };
        _data.menus.First(menu => menu.menuId == luckyShop).requiredHeroLevel = fromLevel;
    }
}
