using ClientCommon;

namespace Mrvn;

// What a wandering giant leaves to those who brought it down.
public partial class CsCommandEventManager
{
    void OnEventEvtFieldBossRewardLooted(SEBFieldBossRewardLootedEventBody eventBody)
    {
        MergeSlots(eventBody.changedInventorySlots);
        if (eventBody.booty is { } booty)
            Hub.OnEventDropObjectLooted([new CsDropObjectItem((int)EnDropObjectType.Item, booty.id, booty.owned, booty.count)], []);
    }
}
