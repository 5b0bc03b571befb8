/*
 * Sends a guild call by using an item, announces calls that arrive, and takes the hero to the
 * caller. Following a call takes two commands: the transmission names the target, and once the
 * listener has reacted to it, the continent enter command completes the journey.
 */
using ClientCommon;

namespace Mrvn;

// Calling the guild together, and following such a call.
public partial class CsGuildManager
{
    // Nothing needs to listen to the first one: the inventory shows that the call item is used up.
    public event Delegate? EventGuildCall;
    public event Delegate<CsGuildCall>? EventGuildCalled;
    public event Delegate<int>? EventGuildCallTransmission;
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForGuildCallTransmission;

    public void SendGuildCall(int nSlotIndex) => Command(new GuildCallCommandBody { slotIndex = nSlotIndex });
    /// <summary>
    /// Goes through WhenFree, unlike the call itself, so that a pending command doesn't swallow the
    /// player's decision to follow.
    /// </summary>
    public void SendGuildCallTransmission(long lCallId) =>
        WhenFree(() => Command(new GuildCallTransmissionCommandBody { callId = lCallId }));
    public void SendContinentEnterForGuildCallTransmission() =>
        Enter(() => Command(new ContinentEnterForGuildCallTransmissionCommandBody()));

    void OnEventResGuildCall(int nReturnCode, GuildCallResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0028", 4))
            return;
        // The response brings the slot from which the item was taken, so the inventory is right
        // before the event is raised.
        MergeSlots(responseBody.changedInventorySlot);
        EventGuildCall?.Invoke();
    }

    void OnEventEvtGuildCall(SEBGuildCallEventBody eventBody) => EventGuildCalled?.Invoke(new(eventBody.call));

    void OnEventResGuildCallTransmission(int nReturnCode, GuildCallTransmissionResponseBody responseBody)
    {
        if (!SucceededOrToast(nReturnCode, "A58_ERROR_0029", 6, 105))
            return;
        // The enter type and the nation must be set before the event. The event carries only the
        // continent, so whoever handles the journey has to find the rest here.
        MyHero.MyHeroEnterType = EnMyHeroEnterType.GuildCallTransmission;
        MyHero.InitEntranceLocationParam = responseBody.targetNationId;
        EventGuildCallTransmission?.Invoke(responseBody.targetContinentId);
    }

    void OnEventResContinentEnterForGuildCallTransmission(int nReturnCode, ContinentEnterForGuildCallTransmissionResponseBody responseBody)
    {
        // If the arrival failed, listeners hear nothing from this handler.
        if (HasArrived(nReturnCode))
            EventContinentEnterForGuildCallTransmission?.Invoke(responseBody.entranceInfo);
    }
}
