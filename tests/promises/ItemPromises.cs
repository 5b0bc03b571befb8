/*
 * Checks that using an item brings the amount that its description names. Prepare puts one of each
 * listed item in the bag; the test reads name and text on the client, uses the item there and has
 * Brings compare the server's belongings before and after.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>Items that hold an amount of something say how much.</summary>
public sealed class ItemPromises : PromiseTable
{
    /// <summary>
    /// What has to be a name that Belongings counts by; under another name, a gain that did come
    /// would look like a broken promise.
    /// </summary>
    static readonly (int Item, string What)[] s_items =
    [
        (Ids.Item.GoldPouch, "Gold"), (Ids.Item.DiaPouch, "Gems"), (Ids.Item.HonourMedal, "Honour"),
        (Ids.Item.SpiritPebble, "Spirit stones"), (Ids.Item.MeritRibbon, Amounts.Merit),
        (Ids.Item.SmallExpPotion, Amounts.Experience), (Ids.Item.ExpPotion, Amounts.Experience),
    ];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (15, 20);
        foreach (var (item, _) in s_items)
            Game.The<Inventory>().Give(hero, item, 1, owned: true, 0);
    }

    [Fact]
    public void They_hold_what_they_say()
    {
        foreach (var (id, what) in s_items)
        {
            var (name, text) = Me.Do(() => CsGameData.Instance.GetItem(id) is var item ? (item!.Name, item.Description) : default);
            Brings(text, new() { [name] = -1, [what] = Number(text) }, () =>
            {
                Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(id)!.Index, 1));
                Settle(9);
            });
        }
        AllKept();
    }
}
