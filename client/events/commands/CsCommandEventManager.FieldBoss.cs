using ClientCommon;

namespace Mrvn;

// Loot from a field boss, for the heroes who defeated it.
public partial class CsCommandEventManager
{
    void OnEventEvtFieldBossRewardLooted(SEBFieldBossRewardLootedEventBody eventBody)
    {
        MergeSlots(eventBody.changedInventorySlots);
        if (eventBody.booty is { } booty)
            Hub.OnEventDropObjectLooted([new CsDropObjectItem((int)EnDropObjectType.Item, booty.id, booty.owned, booty.count)], []);
    }
}
