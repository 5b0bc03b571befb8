using ClientCommon;

namespace Mrvn;

// What a wandering giant leaves to those who brought it down.
public partial class CsCommandEventManager
{
    void OnEventEvtFieldBossRewardLooted(SEBFieldBossRewardLootedEventBody eventBody)
    {
        MergeSlots(eventBody.changedInventorySlots);
        var booty = eventBody.booty;
        ToUI.OnEventDropObjectLooted([new CsDropObjectItem((int)EnDropObjectType.Item, booty.id, booty.owned, booty.count)], []);
    }
}
