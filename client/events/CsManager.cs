using System.Collections.Concurrent;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A feature's talk with the game server. It sends its commands, of which one at a time waits for its answer, and hears
/// answers and server events by the handlers that <see cref="Handlers"/> lists. A refusal becomes a text for the player.
/// </summary>
public abstract class CsManager
{
    static readonly ConcurrentDictionary<Type, ClientCommandName> s_dicCommandName = [];
    static readonly ConcurrentDictionary<Type, ClientEventName> s_dicEventName = [];

    readonly List<Action> m_listUnsubscribe = [];
    readonly Queue<Action> m_queueWaiting = [];
    bool m_bWaitResponse;

    // Whatever was asked over a lost connection will never be answered.
    protected CsManager() => CsMrvnSession.Instance.EventDisconnected += () => m_bWaitResponse = false;

    /// <summary>A command is on its way; until its answer is here, others are dropped.</summary>
    public bool WaitResponse => m_bWaitResponse;

    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>Names every handler once, by <see cref="Response"/> and <see cref="Event"/>.</summary>
    protected abstract void Handlers();

    /// <summary>Begins to hear the server, and forgets what was still waiting. May be called again at every login.</summary>
    protected void Subscribe()
    {
        Unsubscribe();
        Handlers();
    }

    protected void Unsubscribe()
    {
        m_listUnsubscribe.ForEach(unsubscribe => unsubscribe());
        m_listUnsubscribe.Clear();
        m_queueWaiting.Clear();
        m_bWaitResponse = false;
    }

    /// <summary>The answer to a command of this manager: the next command may go out, from the handler already.</summary>
    protected void Response<T>(Delegate<int, T> handler) where T : ResponseBody => Response(NameOf<T>(), handler);

    protected void Response<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody =>
        ForeignResponse<T>(enName, (nReturnCode, body) =>
        {
            m_bWaitResponse = false;
            handler(nReturnCode, body);
            SendWaiting();
        });

    /// <summary>The answer to a command that somebody else sends.</summary>
    protected void ForeignResponse<T>(Delegate<int, T> handler) where T : ResponseBody => ForeignResponse(NameOf<T>(), handler);

    void ForeignResponse<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody
    {
        var session = CsMrvnSession.Instance;
        session.AddDelegate(enName, handler);
        m_listUnsubscribe.Add(() => session.DelDelegate(enName, handler));
    }

    protected void Event<T>(Delegate<T> handler) where T : SEBServerEventBody
    {
        var session = CsMrvnSession.Instance;
        var enName = Enum.Parse<ServerEventName>(typeof(T).Name["SEB".Length..^"EventBody".Length]);
        session.AddDelegate(enName, handler);
        m_listUnsubscribe.Add(() => session.DelDelegate(enName, handler));
    }

    /// <summary>Sends a command and returns true; drops it while another one waits for its answer or nobody is there.</summary>
    protected bool Command(CommandBody body)
    {
        if (m_bWaitResponse || !CsMrvnSession.Instance.IsConnected)
            return false;
        m_bWaitResponse = true;
        var enName = s_dicCommandName.GetOrAdd(body.GetType(), type => Enum.Parse<ClientCommandName>(type.Name[..^"CommandBody".Length]));
        CsMrvnSession.Instance.Send(enName, body, true, false);
        return true;
    }

    /// <summary>Tells the server something that it never answers.</summary>
    protected static void Tell(CEBClientEventBody body) =>
        CsMrvnSession.Instance.Send(s_dicEventName.GetOrAdd(body.GetType(), type => Enum.Parse<ClientEventName>(type.Name["CEB".Length..^"EventBody".Length])), body, true, false);

    /// <summary>Runs a command that must not be dropped: now, or as soon as nothing else waits for its answer.</summary>
    protected void WhenFree(Action send)
    {
        m_queueWaiting.Enqueue(send);
        SendWaiting();
    }

    void SendWaiting()
    {
        while (!m_bWaitResponse && CsMrvnSession.Instance.IsConnected && m_queueWaiting.TryDequeue(out var send))
            send();
    }

    /// <summary>
    /// Whether a command was carried out. If not, the player reads why: the first <paramref name="nKnown"/> refusals,
    /// from 101 on, have texts of their own, with the key <paramref name="strKey"/> and two digits.
    /// </summary>
    protected bool Succeeded(int nReturnCode, string strKey = "", int nKnown = 0)
    {
        if (nReturnCode == 0)
            return true;
        var isKnown = nReturnCode > 100 && nReturnCode <= 100 + nKnown;
        Alert(isKnown ? CsConfiguration.Instance.GetString($"{strKey}{nReturnCode - 100:00}") : FailureText(nReturnCode));
        return false;
    }

    /// <summary>The way on which this manager's failures reach the player.</summary>
    protected virtual void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);

    protected static string FailureText(int nReturnCode) =>
        string.Format(CsConfiguration.Instance.GetString("PUBLIC_ERROR_00101"), nReturnCode);

    /// <summary>Takes over the inventory slots that an answer reports as changed.</summary>
    protected static void MergeSlots(params PDInventorySlot?[]? slots) => MyHero.AddInventorySlots(slots, false, true, true, false);

    /// <summary>The same, and shows the player what is new in them.</summary>
    protected static void MergeRewards(params PDInventorySlot?[]? slots) => MyHero.AddInventorySlots(slots, false, true, true, true);

    /// <summary>Takes over what comes with experience, and says whether the hero's level changed.</summary>
    protected static bool ApplyExp(int nLevel, long lExp, int nMaxHp, int nHp)
    {
        var nOldLevel = MyHero.Level;
        (MyHero.Level, MyHero.Exp, MyHero.MaxHp, MyHero.Hp) = (nLevel, lExp, nMaxHp, nHp);
        return MyHero.Level != nOldLevel;
    }

    static ClientCommandName NameOf<T>() => Enum.Parse<ClientCommandName>(typeof(T).Name[..^"ResponseBody".Length]);
}
