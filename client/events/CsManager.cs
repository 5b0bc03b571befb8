using System.Reflection;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A feature's talk with the game server. It sends its commands, of which one at a time waits for its answer, and hears
/// answers and server events by methods that are named after them. A refusal becomes a text for the player.
/// </summary>
public abstract class CsManager
{
    readonly List<Action> m_listUnsubscribe = [];
    readonly Queue<Action> m_queueWaiting = [];

    /// <summary>What the manager knew when it was made.</summary>
    readonly object?[] m_aFirst;
    bool m_bWaitResponse;
    Action? m_stopHearing;

    /// <summary>
    /// Whatever was asked over a lost connection will never be answered. A connection that the client itself ends says
    /// nothing, so the next one counts as well.
    /// </summary>
    protected CsManager()
    {
        CsMrvnSession.Instance.EventDisconnected += ForgetCommand;
        CsMrvnSession.Instance.EventConnected += ForgetCommand;
        m_aFirst = CsNewHero.Look(this);
    }

    /// <summary>Another hero comes, or the same one anew: the manager knows and awaits nothing. What outlasts that is marked with <see cref="LastsAttribute"/>.</summary>
    public void UnInit(EnUntil enOver = EnUntil.Login)
    {
        ForgetCommand();
        m_queueWaiting.Clear();
        CsNewHero.Forget(this, enOver, m_aFirst);
    }

    /// <summary>A command is on its way; until its answer is here, others are dropped.</summary>
    public bool WaitResponse => m_bWaitResponse;

    /// <summary>As long as the hero isn't in the game again after a lost connection, nobody can ask for him.</summary>
    protected bool CanSend => !m_bWaitResponse && CsMrvnSession.Instance.IsConnected && !CsCommandEventManager.Instance.IsLoggingIn;

    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>What is heard without a method of its name: by <see cref="Response"/>, <see cref="ForeignResponse"/> and <see cref="Event"/>.</summary>
    protected virtual void Handlers() { }

    /// <summary>Begins to hear the server, and forgets what was still waiting. May be called again at every login.</summary>
    protected void Subscribe()
    {
        Unsubscribe();
        HearByName();
        Handlers();
    }

    /// <summary>OnEventResMailDelete hears the answer to MailDelete, OnEventEvtNewMail the server event NewMail.</summary>
    void HearByName()
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = GetType(); type != typeof(CsManager); type = type.BaseType!)
            foreach (var method in type.GetMethods(Own))
            {
                Type[] taken = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
                if (taken is [_, var body] && body.IsSubclassOf(typeof(ResponseBody)) && method.Name.StartsWith("OnEventRes", StringComparison.Ordinal))
                    Hear(nameof(HearResponse), body, Enum.Parse<ClientCommandName>(method.Name[10..]), method.CreateDelegate(typeof(Delegate<,>).MakeGenericType(typeof(int), body), this));
                else if (taken is [var news] && method.Name.StartsWith("OnEventEvt", StringComparison.Ordinal))
                    Hear(nameof(HearEvent), news, method.CreateDelegate(typeof(Delegate<>).MakeGenericType(news), this));
            }
    }

    void Hear(string strHow, Type body, params object[] aArguments) =>
        typeof(CsManager).GetMethod(strHow, BindingFlags.Instance | BindingFlags.NonPublic)!.MakeGenericMethod(body).Invoke(this, aArguments);

    void HearResponse<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody => Response(enName, handler);
    void HearEvent<T>(Delegate<T> handler) where T : SEBServerEventBody => Event(handler);

    protected void Unsubscribe()
    {
        m_listUnsubscribe.ForEach(unsubscribe => unsubscribe());
        m_listUnsubscribe.Clear();
        m_queueWaiting.Clear();
        ForgetCommand();
    }

    /// <summary>Waits no longer for the answer to the last command.</summary>
    protected void ForgetCommand()
    {
        m_bWaitResponse = false;
        m_stopHearing?.Invoke();
        m_stopHearing = null;
    }

    /// <summary>The answer to a command of this manager: the next command may go out, from the handler already.</summary>
    protected void Response<T>(Delegate<int, T> handler) where T : ResponseBody => Response(NameOf<T>(), handler);

    protected void Response<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody =>
        ForeignResponse<T>(enName, (nReturnCode, body) => Hear(handler, nReturnCode, body));

    void Hear<T>(Delegate<int, T> handler, int nReturnCode, T body) where T : ResponseBody
    {
        ForgetCommand();
        try
        {
            handler(nReturnCode, body);
            Heard();
        }
        finally
        {
            SendWaiting();
        }
    }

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
        var enName = MessageNames.ServerEventOf(typeof(T));
        session.AddDelegate<T>(enName, Take);
        m_listUnsubscribe.Add(() => session.DelDelegate<T>(enName, Take));

        void Take(T body)
        {
            handler(body);
            Heard();
        }
    }

    /// <summary>A hero has come into the game. The manager takes from the answer what it needs; its fields are as new.</summary>
    public virtual void Login(HeroLoginResponseBody login) { }

    /// <summary>A day has begun. What is marked as daily or weekly has been renewed by then.</summary>
    public virtual void NewDay(DateTime dtDate) { }

    /// <summary>An answer or event has been taken in.</summary>
    protected virtual void Heard() { }

    /// <summary>Sends a command and returns true; drops it while another one waits for its answer or nobody is there.</summary>
    protected bool Command(CommandBody body)
    {
        if (!CanSend)
            return false;
        m_bWaitResponse = true;
        var enName = MessageNames.CommandOf(body.GetType());
        CsMrvnSession.Instance.Send(enName, body);
        return true;
    }

    /// <summary>
    /// Sends a command and hears its answer this once. For commands that others send too, whose answers are none of this
    /// manager's business.
    /// </summary>
    protected void Command<T>(CommandBody body, Delegate<int, T> handler) where T : ResponseBody
    {
        if (!Command(body))
            return;
        CsMrvnSession.Instance.AddDelegate<T>(NameOf<T>(), HearOnce);
        m_stopHearing = () => CsMrvnSession.Instance.DelDelegate<T>(NameOf<T>(), HearOnce);

        void HearOnce(int nReturnCode, T body) => Hear(handler, nReturnCode, body);
    }

    /// <summary>Tells the server something that it never answers.</summary>
    protected static void Tell(CEBClientEventBody body) =>
        CsMrvnSession.Instance.Send(MessageNames.ClientEventOf(body.GetType()), body);

    /// <summary>Runs a command that must not be dropped: now, or as soon as nothing else waits for its answer.</summary>
    protected void WhenFree(Action send)
    {
        m_queueWaiting.Enqueue(send);
        SendWaiting();
    }

    void SendWaiting()
    {
        while (CanSend && m_queueWaiting.TryDequeue(out var send))
            send();
    }

    /// <summary>
    /// Whether a command was carried out. If not, the player reads why: the first <paramref name="nKnown"/> refusals,
    /// from 101 on, have texts of their own, with the key <paramref name="strKey"/> and two digits.
    /// </summary>
    protected bool Succeeded(int nReturnCode, string strKey, int nKnown) => Succeeded(FailureText(nReturnCode, strKey, nKnown));

    /// <summary>The same with the keys of the refusals 101, 102 and so on.</summary>
    protected bool Succeeded(int nReturnCode, params string[] astrKeys) =>
        Succeeded(FailureText(nReturnCode, astrKeys.ElementAtOrDefault(nReturnCode - 101)));

    /// <summary>
    /// The same for the answer with which a journey ends. Whom a place doesn't let in goes back to the continent where he was, before he reads why:
    /// the loading screen would stay otherwise.
    /// </summary>
    protected bool HasArrived(int nReturnCode, string strKey = "", int nKnown = 0)
    {
        if (nReturnCode != 0)
            CsDungeonManager.Instance.ContinentEnterFail();
        return Succeeded(nReturnCode, strKey, nKnown);
    }

    bool Succeeded(string? strFailure)
    {
        if (strFailure != null)
            Alert(strFailure);
        return strFailure == null;
    }

    /// <summary>What to tell the player of a command's failure; null for none.</summary>
    protected static string? FailureText(int nReturnCode, string strKey, int nKnown) =>
        FailureText(nReturnCode, nReturnCode > 100 && nReturnCode <= 100 + nKnown ? $"{strKey}{nReturnCode - 100:00}" : null);

    static string? FailureText(int nReturnCode, string? strKey) =>
        nReturnCode == 0 ? null : string.IsNullOrEmpty(strKey) ? string.Format(Text("PUBLIC_ERROR_00101"), nReturnCode) : Text(strKey);

    /// <summary>The way on which this manager's failures reach the player.</summary>
    protected virtual void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);

    protected static void Toast(string strKey, EnToastType enType = EnToastType.Normal) =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(enType, Text(strKey));

    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    /// <summary>Takes over the inventory slots that the server reports as changed.</summary>
    protected static void MergeSlots(params PDInventorySlot?[]? slots) => MyHero.AddInventorySlots(slots, bClearAll: false, bEvent: true, bRemove: true, bShowRewardAcquire: false);

    /// <summary>The same, and shows the player what has become more.</summary>
    protected static void MergeRewards(PDInventorySlot[]? slots) => MyHero.AddInventorySlots(slots, bClearAll: false, bEvent: true, bRemove: true, bShowRewardAcquire: true);

    /// <summary>Takes over what comes with experience, and says whether the hero's level changed.</summary>
    protected static bool ApplyExp(int nLevel, long lExp, int nMaxHp, int nHp)
    {
        var nOldLevel = MyHero.Level;
        (MyHero.Level, MyHero.Exp) = (nLevel, lExp);
        ApplyStrength(nMaxHp, nHp);
        return MyHero.Level != nOldLevel;
    }

    /// <summary>Takes over the nation's thanks.</summary>
    protected static void ApplyMerit(int nExploitPoint, int nDailyExploitPoint, DateTime dtDate) =>
        (MyHero.ExploitPoint, MyHero.DailyExploitPoint, MyHero.ExploitPointDate) = (nExploitPoint, nDailyExploitPoint, dtDate);

    /// <summary>After anything that makes the hero stronger or weaker: new hit points, and the battle power counted anew.</summary>
    protected static void ApplyStrength(int nMaxHp, int? nHp = null)
    {
        (MyHero.MaxHp, MyHero.Hp) = (nMaxHp, nHp ?? MyHero.Hp);
        MyHero.UpdateBattlePower(false);
    }

    static ClientCommandName NameOf<T>() => MessageNames.CommandOf(typeof(T));
}
