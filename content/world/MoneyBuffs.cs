/*
 * Fills the tables for two blessings, one paid in gold and one in gems, each as a buff row with
 * price and duration plus a row for each attribute that it raises.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>What heroes can buy inside Zivezo's room, the tomb and the ship to be stronger for a while.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenMoneyBuffs()
    {
        const int gold = 1, gems = 2;
        Blessing(1, gold, price: 800, seconds: 120, factor: 1.2f);
        Blessing(2, gems, price: 10, seconds: 180, factor: 1.4f);
    }

    /// <summary>
    /// One factor serves all four attributes: with 1.2, physical and magical offence and defence
    /// each get a row with 1.2. Name and description share one text.
    /// </summary>
    void Blessing(int id, int money, int price, int seconds, float factor)
    {
        int[] attrs = [Ids.Attr.PhysicalOffense, Ids.Attr.MagicalOffense, Ids.Attr.PhysicalDefense, Ids.Attr.MagicalDefense];
        _data.moneyBuffs +=
        [
            new()
            {
                buffId = id,
                nameKey = $"RUN_BLESSING_{id}",
                descriptionKey = $"RUN_BLESSING_{id}",
                lifetime = seconds,
                moneyType = money,
                moneyAmount = price,
            },
        ];
        _data.moneyBuffAttrs += [.. attrs.Select(attr => new WPDMoneyBuffAttr { buffId = id, attrId = attr, attrFactor = factor })];
    }
}
