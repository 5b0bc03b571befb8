using System.Reflection;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A feature's communication with the game server. It sends its commands, one at a time, and handles responses and server events in methods
/// that are named after them. Refusals are turned into texts for the player.
/// </summary>
public abstract class CsManager
{
    readonly List<Action> m_listUnsubscribe = [];
    readonly Queue<Action> m_queueWaiting = [];

    /// <summary>The manager's initial state.</summary>
    readonly object?[] m_aFirst;
    bool m_bWaitResponse;

    /// <summary>The player has clicked something to send the command.</summary>
    bool m_bClicked;

    /// <summary>When the command was sent, the hero was still alive, or the player couldn't know better.</summary>
    bool m_bSentAlive;
    Action? m_stopHearing;

    /// <summary>
    /// Commands sent over a lost connection will never be answered. A connection closed by the client itself raises no event, so a new
    /// connection resets the state too.
    /// </summary>
    protected CsManager()
    {
        App.Single<All>().Managers.Add(this);
        CsMrvnSession.Instance.EventDisconnected += ForgetCommand;
        CsMrvnSession.Instance.EventConnected += ForgetCommand;
        m_aFirst = CsNewHero.Look(this);
    }

    /// <summary>
    /// Resets the manager for a new login, with another hero or the same one. State that must survive this is marked with <see
    /// cref="LastsAttribute"/>.
    /// </summary>
    public void UnInit(EnUntil enOver = EnUntil.Login)
    {
        ForgetCommand();
        m_queueWaiting.Clear();
        CsNewHero.Forget(this, enOver, m_aFirst);
    }

    /// <summary>A command is awaiting its response; until then, others are dropped.</summary>
    public bool WaitResponse => m_bWaitResponse;

    /// <summary>The same for any manager.</summary>
    public static bool IsAnyWaiting =>
        CsMrvnSession.Instance.IsConnected && App.Single<All>().Managers.Exists(manager => manager.m_bWaitResponse);

    internal sealed class All
    {
        public readonly List<CsManager> Managers = [];
    }

    /// <summary>After a lost connection, nothing can be sent until the hero is back in the game.</summary>
    protected bool CanSend => !m_bWaitResponse && CsMrvnSession.Instance.IsConnected && !CsCommandEventManager.Instance.IsLoggingIn;

    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>
    /// Subscriptions that don't follow from a method's name, made with <see cref="Response"/>, <see cref="ForeignResponse"/> and <see
    /// cref="Event"/>.
    /// </summary>
    protected virtual void Handlers() { }

    /// <summary>Subscribes to the server's messages and forgets all waiting commands. May be called again at every login.</summary>
    protected void Subscribe()
    {
        Unsubscribe();
        HearByName();
        Handlers();
    }

    /// <summary>OnEventResMailDelete handles the response to MailDelete, OnEventEvtNewMail the server event NewMail.</summary>
    void HearByName()
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = GetType(); type != typeof(CsManager); type = type.BaseType!)
            foreach (var method in type.GetMethods(Own))
            {
                Type[] taken = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
                if (
                    taken is [_, var body]
                    && body.IsSubclassOf(typeof(ResponseBody))
                    && method.Name.StartsWith("OnEventRes", StringComparison.Ordinal)
                )
                    Hear(
                        nameof(HearResponse),
                        body,
                        Enum.Parse<ClientCommandName>(method.Name[10..]),
                        method.CreateDelegate(typeof(Delegate<,>).MakeGenericType(typeof(int), body), this)
                    );
                else if (taken is [var news] && method.Name.StartsWith("OnEventEvt", StringComparison.Ordinal))
                    Hear(nameof(HearEvent), news, method.CreateDelegate(typeof(Delegate<>).MakeGenericType(news), this));
            }
    }

    void Hear(string strHow, Type body, params object[] aArguments) =>
        typeof(CsManager)
            .GetMethod(strHow, BindingFlags.Instance | BindingFlags.NonPublic)!
            .MakeGenericMethod(body)
            .Invoke(this, aArguments);

    void HearResponse<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody => Response(enName, handler);
    void HearEvent<T>(Delegate<T> handler) where T : SEBServerEventBody => Event(handler);

    protected void Unsubscribe()
    {
        m_listUnsubscribe.ForEach(unsubscribe => unsubscribe());
        m_listUnsubscribe.Clear();
        m_queueWaiting.Clear();
        ForgetCommand();
    }

    /// <summary>Stops waiting for the response to the last command.</summary>
    protected void ForgetCommand()
    {
        m_bWaitResponse = false;
        m_stopHearing?.Invoke();
        m_stopHearing = null;
    }

    /// <summary>Subscribes to the response to one of this manager's commands. The handler may already send the next one.</summary>
    protected void Response<T>(ClientCommandName enName, Delegate<int, T> handler) where T : ResponseBody =>
        ForeignResponse<T>(enName, (nReturnCode, body) => Hear(handler, nReturnCode, body));

    void Hear<T>(Delegate<int, T> handler, int nReturnCode, T body) where T : ResponseBody
    {
        ForgetCommand();
        if (m_bClicked)
            App.Current.Input.ShowResult();
        m_bClicked = false;
        try
        {
            handler(nReturnCode, body);
            Heard();
        }
        finally
        {
            m_bSentAlive &= m_bWaitResponse; // the handler may have sent the next one
            SendWaiting();
        }
    }

    /// <summary>Subscribes to the response to a command that is sent elsewhere.</summary>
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

    /// <summary>
    /// A hero has entered the game. The manager takes what it needs from the response; its fields have already been reset.
    /// </summary>
    public virtual void Login(HeroLoginResponseBody login) { }

    /// <summary>A new day has begun. Fields marked as daily or weekly have already been reset.</summary>
    public virtual void NewDay(DateTime dtDate) { }

    /// <summary>Called after each response or event has been handled.</summary>
    protected virtual void Heard() { }

    /// <summary>
    /// Sends a command and returns true. The command is dropped while another one awaits its response or there is no connection.
    /// </summary>
    protected bool Command(CommandBody body)
    {
        if (!CanSend)
            return false;
        (m_bWaitResponse, m_bClicked) = (true, App.Current.Input.Commit());
        m_bSentAlive = !CsIngameData.Instance.MyHeroDead || IsHeroFalling;
        var enName = MessageNames.CommandOf(body.GetType());
        CsMrvnSession.Instance.Send(enName, body);
        return true;
    }

    /// <param name="sent">stores what is needed when the response arrives; not called if the command is dropped</param>
    protected bool Command(CommandBody body, Action sent)
    {
        var bSent = Command(body);
        if (bSent)
            sent();
        return bSent;
    }

    /// <summary>
    /// Sends a command and handles only its own response. For commands that are also sent elsewhere, whose responses don't concern this
    /// manager.
    /// </summary>
    protected internal void Command<T>(CommandBody body, Delegate<int, T> handler) where T : ResponseBody
    {
        if (!Command(body))
            return;
        CsMrvnSession.Instance.AddDelegate<T>(NameOf<T>(), HearOnce);
        m_stopHearing = () => CsMrvnSession.Instance.DelDelegate<T>(NameOf<T>(), HearOnce);

        void HearOnce(int nReturnCode, T body) => Hear(handler, nReturnCode, body);
    }

    /// <summary>Sends the server a message that gets no response.</summary>
    protected static void Tell(CEBClientEventBody body) =>
        CsMrvnSession.Instance.Send(MessageNames.ClientEventOf(body.GetType()), body);

    /// <summary>Runs a command that must not be dropped: now, or as soon as no other command awaits its response.</summary>
    internal void WhenFree(Action send)
    {
        m_queueWaiting.Enqueue(send);
        SendWaiting();
    }

    /// <summary>
    /// Asks for entry to a place. Its scene waits for the response, so this must not be dropped, unless the hero is wanted elsewhere by
    /// then.
    /// </summary>
    internal void Enter(Action send) => WhenFree(() =>
    {
        if (!CsSceneMainUI.IsNextPlaceWanted)
            send();
    });

    void SendWaiting()
    {
        while (CanSend && m_queueWaiting.TryDequeue(out var send))
            send();
    }

    /// <summary>
    /// Returns whether a command succeeded; if not, the player is told why. The first <paramref name="nKnown"/> refusals, starting at 101,
    /// have texts of their own, with the key <paramref name="strKey"/> followed by two digits.
    /// </summary>
    protected bool Succeeded(int nReturnCode, string strKey, int nKnown) => Succeeded(FailureText(nReturnCode, strKey, nKnown));

    /// <summary>The same, with separate keys for the refusals 101, 102 and so on.</summary>
    protected bool Succeeded(int nReturnCode, params string[] astrKeys) =>
        Succeeded(FailureText(nReturnCode, astrKeys.ElementAtOrDefault(nReturnCode - 101)));

    /// <summary>
    /// The same for the response that ends a journey. A hero who isn't let in returns to the previous continent before the player is told
    /// why; otherwise the loading screen would stay.
    /// </summary>
    protected bool HasArrived(int nReturnCode, string strKey = "", int nKnown = 0)
    {
        if (nReturnCode != 0)
            CsDungeonManager.Instance.ContinentEnterFail();
        return Succeeded(nReturnCode, strKey, nKnown);
    }

    /// <summary>
    /// A hero who is about to fall is refused almost everything, and may have fallen before he hears of it. He needn't be told why: his
    /// death explains it.
    /// </summary>
    bool Succeeded(string? strFailure)
    {
        if (strFailure != null && !IsHeroFalling && !(m_bSentAlive && CsIngameData.Instance.MyHeroDead))
            Alert(strFailure);
        return strFailure == null;
    }

    /// <summary>The server has reported a fatal hit that is still to be shown.</summary>
    protected static bool IsHeroFalling =>
        CsGameData.Instance.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>()?.IsFalling == true;

    /// <summary>The text for a command's failure, or null if it succeeded.</summary>
    protected static string? FailureText(int nReturnCode, string strKey, int nKnown) =>
        FailureText(nReturnCode, nReturnCode > 100 && nReturnCode <= 100 + nKnown ? $"{strKey}{nReturnCode - 100:00}" : null);

    static string? FailureText(int nReturnCode, string? strKey) =>
        nReturnCode == 0 ? null : string.IsNullOrEmpty(strKey) ? string.Format(Text("PUBLIC_ERROR_00101"), nReturnCode) : Text(strKey);

    /// <summary>Shows this manager's error texts to the player.</summary>
    protected virtual void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);

    protected static void Toast(string strKey, EnToastType enType = EnToastType.Normal) =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(enType, Text(strKey));

    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    /// <summary>Applies the inventory slots that the server reports as changed.</summary>
    protected static void MergeSlots(params PDInventorySlot?[]? slots) =>
        MyHero.AddInventorySlots(slots, bClearAll: false, bEvent: true, bRemove: true, bShowRewardAcquire: false);

    /// <summary>The same, and shows the player what was gained.</summary>
    protected static void MergeRewards(PDInventorySlot[]? slots) =>
        MyHero.AddInventorySlots(slots, bClearAll: false, bEvent: true, bRemove: true, bShowRewardAcquire: true);

    /// <summary>Applies the values that come with experience, and returns whether the hero's level changed.</summary>
    protected static bool ApplyExp(int nLevel, long lExp, int nMaxHp, int nHp)
    {
        var nOldLevel = MyHero.Level;
        (MyHero.Level, MyHero.Exp) = (nLevel, lExp);
        ApplyStrength(nMaxHp, nHp);
        return MyHero.Level != nOldLevel;
    }

    /// <summary>Applies the exploit points awarded by the nation.</summary>
    protected static void ApplyMerit(int nExploitPoint, int nDailyExploitPoint, DateTime dtDate) =>
        (MyHero.ExploitPoint, MyHero.DailyExploitPoint, MyHero.ExploitPointDate) = (nExploitPoint, nDailyExploitPoint, dtDate);

    /// <summary>For anything that makes the hero stronger or weaker: applies the hit points and recalculates the battle power.</summary>
    protected static void ApplyStrength(int nMaxHp, int? nHp = null)
    {
        (MyHero.MaxHp, MyHero.Hp) = (nMaxHp, nHp ?? MyHero.Hp);
        MyHero.UpdateBattlePower(false);
    }

    static ClientCommandName NameOf<T>() => MessageNames.CommandOf(typeof(T));
}
