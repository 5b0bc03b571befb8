using ClientCommon;

namespace Mrvn;

// News for all players.
public partial class CsCommandEventManager
{
    void OnEventEvtSystemMessage(SEBSystemMessageEventBody eventBody)
    {
        if (eventBody.systemMessage is { } message)
            Hub.OnEventSystemMessage(CsSystemMessage.Of(message));
        else
            s_Log.W("[SystemMessage] 事件体缺失，跳过 UI 派发");
    }
}
