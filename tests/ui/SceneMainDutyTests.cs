using ClientCommon;
using Mrvn;

namespace Tests.Views;

/// <summary>What the main scene looks after once a second.</summary>
public sealed class SceneMainDutyTests : UiTest
{
    [Fact]
    public void The_device_tells_its_battery_and_network_every_second()
    {
        var (batteries, networks) = (0, 0);
        App.Do(() =>
        {
            Hub.EventBatteryStatus += (_, _) => batteries++;
            Hub.EventNetworkStatus += (_, _) => networks++;
        });
        Steps(45);
        Assert.Equal((4, 4), (batteries, networks));
    }

    [Fact]
    public void Boxes_to_choose_from_are_found_in_the_bag()
    {
        Hero.AddInventorySlots([Slot(3, SampleWorld.Ids.Item.Potion), Slot(5, SampleWorld.Treats.TackBox)], true, false, false, false);
        var box = Assert.IsType<CsHeroItem>(Assert.Single(CsSceneMainUI.PickBoxes()));
        Assert.Equal((SampleWorld.Treats.TackBox, true, 2, 5), (box.Item!.ItemId, box.Owned, box.Count, box.InventorySlotIndex));
    }

    static PDInventorySlot Slot(int index, int item) => new() { index = index, inventoryObject = new PDItemInventoryObject { itemId = item, owned = true, count = 2 } };
}
