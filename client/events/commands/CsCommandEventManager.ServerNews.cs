/*
 * Turns a server message into a CsSystemMessage for the views; a missing body, or one for which Of
 * gives null, is only logged as a warning.
 */
using ClientCommon;

namespace Mrvn;

// Announcements to all players.
public partial class CsCommandEventManager
{
    void OnEventEvtSystemMessage(SEBSystemMessageEventBody eventBody)
    {
        if (eventBody.systemMessage is not { } message)
            s_Log.W("[SystemMessage] 事件体缺失，跳过 UI 派发");
        else if (CsSystemMessage.Of(message) is { } csSystemMessage)
            Hub.OnEventSystemMessage(csSystemMessage);
        else
            s_Log.W($"[SystemMessage] 未处理的 systemMessage.id={message.id}，跳过 UI 派发");
    }
}
