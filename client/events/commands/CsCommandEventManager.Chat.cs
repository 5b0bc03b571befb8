using ClientCommon;

namespace Mrvn;

// The chat. The player's own messages come back from the server like everybody else's, and only then enter the history.
public partial class CsCommandEventManager
{
    /// <summary>Returns the text to the player if the message is refused.</summary>
    Action? m_refuseChat;

    /// <summary>
    /// The input field has already been cleared, so a message is never dropped: it is sent when no other command is pending.
    /// </summary>
    public void SendChattingMessageSend(
        int nType,
        string[] asMessage,
        PDChattingLink? pDChattingLink,
        Guid guidTargetHeroId,
        Action? refuse = null
    ) =>
        WhenFree(() =>
    {
        if (
            Command(
                new ChattingMessageSendCommandBody
                {
                    type = nType,
                    messages = asMessage,
                    link = pDChattingLink,
                    targetHeroId = guidTargetHeroId,
                }
            )
        )
            m_refuseChat = refuse;
    });

    void OnEventResChattingMessageSend(int nReturnCode, ChattingMessageSendResponseBody responseBody)
    {
        const int nBlocked = 105;
        if (nReturnCode != 0)
            m_refuseChat?.Invoke();
        if (nReturnCode == nBlocked)
            Toast("A15_TXT_02001");
        else if (Succeeded(nReturnCode, "A34_ERROR_001", 6))
        {
            if (responseBody.changedInventorySlot != null)
                MergeSlots(responseBody.changedInventorySlot);
            Hub.OnEventChattingMessageSend();
        }
    }

    void OnEventEvtChattingMessageReceived(SEBChattingMessageReceivedEventBody eventBody)
    {
        if (CsFriendManager.Instance.GetBlacklistEntry(eventBody.sender.id) != null)
            return;
        var message = new CsChattingMessage(eventBody.type, eventBody.messages, eventBody.link, eventBody.sender, eventBody.target);
        CsUIData.Instance.AddChattingMessage(message);
        if (message.Partner != null)
            UpdateConversation(eventBody);
        Hub.OnEventChattingMessageReceived(message);
    }

    /// <summary>Keeps the latest message of each private conversation, listed under the partner's name.</summary>
    static void UpdateConversation(SEBChattingMessageReceivedEventBody eventBody)
    {
        var partner = eventBody.sender.id == MyHero.HeroId && eventBody.target != null ? eventBody.target : eventBody.sender;
        var conversations = CsUIData.Instance.OneToOneList;
        if (conversations.Find(one => one.Sender?.HeroId == partner.id) is { } conversation)
            conversation.Update(eventBody.messages, eventBody.link);
        else
            conversations.Add(new(eventBody.type, eventBody.messages, eventBody.link, partner, null));
        conversations.Sort();
    }
}
