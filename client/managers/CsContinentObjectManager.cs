/*
 * Follows the single continent object that the hero can use or is using.
 * ContinentObjectInteractionAble offers or withdraws the button, ContinentObjectInteractionStart
 * only raises an event, and Interaction stores the object and sends the start command. The state
 * becomes interacting when the server accepts, and falls back to None on a cancel or a finish. The
 * stored ids describe the current object only, and going to None clears them, so the order of
 * state changes and events matters. Server events about other heroes are passed on without
 * touching the state.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The usual round is None, ViewButton, interacting and back to None. An ended interaction does not
/// return to ViewButton by itself; that takes another call of ContinentObjectInteractionAble.
/// </summary>
public enum EnInteractionState { None, ViewButton, interacting }

/// <summary>The kind of quest an object belongs to.</summary>
public enum EnInteractionQuestType { None, Main, Daily, Weekly, GuildMission, GuildHunting, Sub, Biography, CreatureFarm }

/// <summary>Objects on a continent that the hero uses by standing next to them for a while.</summary>
public class CsContinentObjectManager : CsManager
{
    int m_nObjectId;
    long m_lInstanceId;
    /// <summary>
    /// Set by Interaction and not cleared along with the ids, so it means something only while an
    /// interaction is being started or is running.
    /// </summary>
    CsContinentObject? m_csContinentObject;
    EnInteractionState m_enInteractionState;
    EnInteractionQuestType m_enInteractionQuestType;

    /// <summary>Stays subscribed for as long as the client runs.</summary>
    public CsContinentObjectManager() => Subscribe();

    public static CsContinentObjectManager Instance => CsSingleton<CsContinentObjectManager>.GetInstance();

    public int InteractionObjectId => m_nObjectId;
    public long InteractionInstanceId => m_lInstanceId;
    public bool IsInteractionStateNone => m_enInteractionState == EnInteractionState.None;
    public bool IsInteractionStateViewButton => m_enInteractionState == EnInteractionState.ViewButton;
    public bool Isinteracting => m_enInteractionState == EnInteractionState.interacting;

    /// <summary>
    /// Falls back to the empty Guid while there is no hero info; an event with a real hero id then
    /// counts as another hero's.
    /// </summary>
    public static Guid MyPlayerGuid => CsGameData.Instance.MyHeroInfo?.HeroId ?? default;

    public event Delegate<EnInteractionState>? EventChangeInteractionState;
    public event Delegate? EventContinentObjectInteractionStart;
    public event Delegate<int, long>? EventCreateInteractionObject;
    public event Delegate<long, EnInteractionQuestType, CsContinentObject?>? EventMyHeroContinentObjectInteractionStarted;
    public event Delegate? EventMyHeroContinentObjectInteractionCancel;
    public event Delegate<long>? EventMyHeroContinentObjectInteractionFinished;
    public event Delegate? EventSendContinentObjectInteractionCancel;
    public event Delegate<Guid, long>? EventHeroContinentObjectInteractionStart;
    public event Delegate<Guid, long>? EventHeroContinentObjectInteractionFinished;
    public event Delegate<Guid>? EventHeroContinentObjectInteractionCancel;

    protected override void Handlers()
    {
        Event<SEBContinentObjectCreatedEventBody>(body =>
            EventCreateInteractionObject?.Invoke(body.arrangeNo, body.continentObjectInstanceId)
        );
        Event<SEBHeroContinentObjectInteractionStartEventBody>(body =>
            EventHeroContinentObjectInteractionStart?.Invoke(body.heroId, body.continentObjectInstanceId)
        );
    }

    public override void Login(HeroLoginResponseBody login) => Init();

    public void Init()
    {
        // Runs at each login, whereas subscribing happens once in the constructor. The state is
        // set directly and not through ChangeInteractionState, so listeners get no event for it.
        ForgetCommand();
        (m_lInstanceId, m_enInteractionState) = (0, EnInteractionState.None);
    }

    public void ChangeInteractionState(EnInteractionState enNewState)
    {
        // Cleared before the event goes out, so listeners to None already see ids of 0. Code that
        // still needs the instance id must get it elsewhere, as TellFinished does from the event
        // body.
        if (enNewState == EnInteractionState.None)
            (m_lInstanceId, m_nObjectId, m_enInteractionQuestType) = (0, 0, EnInteractionQuestType.None);
        m_enInteractionState = enNewState;
        EventChangeInteractionState?.Invoke(enNewState);
    }

    /// <summary>Called when an object comes within the hero's reach or leaves it.</summary>
    public void ContinentObjectInteractionAble(bool bAble, int nObjectId, long lInstanceId)
    {
        // During an interaction, other objects coming into or out of reach must not overwrite the
        // ids of the one in use.
        if (Isinteracting)
            return;
        // The newest object wins. If instance 7 comes into reach and then 8, the ids point to 8:
        // leaving 7 changes nothing, and leaving 8 hides the button.
        if (bAble)
        {
            (m_nObjectId, m_lInstanceId) = (nObjectId, lInstanceId);
            // With the button already showing, only the ids move to the new object and no second
            // state event is raised.
            if (IsInteractionStateNone)
                ChangeInteractionState(EnInteractionState.ViewButton);
        }
        else if (IsInteractionStateViewButton && lInstanceId == m_lInstanceId)
            ChangeInteractionState(EnInteractionState.None);
    }

    /// <summary>Called when the player presses the button.</summary>
    public void ContinentObjectInteractionStart() => EventContinentObjectInteractionStart?.Invoke();

    /// <summary>Called when the hero has reached the object and begins.</summary>
    public void Interaction(long lInstanceId, EnInteractionQuestType enInteractionQuestType, CsContinentObject csContinentObject)
    {
        (m_nObjectId, m_csContinentObject) = (csContinentObject.ObjectId, csContinentObject);
        (m_lInstanceId, m_enInteractionQuestType) = (lInstanceId, enInteractionQuestType);
        // Sent only after the fields are filled, because the reply handler passes them on to
        // listeners.
        SendContinentObjectInteractionStart(lInstanceId);
    }

    public void SendContinentObjectInteractionStart(long lInstanceId) =>
        Command(new ContinentObjectInteractionStartCommandBody { instanceId = lInstanceId });

    /// <summary>
    /// Another hero may have been quicker. On automatic play, the hero then goes on to the next object without bothering the player.
    /// </summary>
    void OnEventResContinentObjectInteractionStart(int nReturnCode, ContinentObjectInteractionStartResponseBody body)
    {
        const int nGone = 101, nBusy = 103;
        // The pattern takes in both codes before && applies: the code is 101 or 103, and some
        // quest kind is on Auto. When this is true, the || below skips Succeeded and so any
        // message from it.
        var bLate = nReturnCode is nGone or nBusy && CsQuestKinds.Instance.All.Exists(kind => kind.Auto);
        if (bLate || !Succeeded(nReturnCode, "INTER_ERROR_001", 4))
        {
            // The interaction never began, so the state is left as it is and listeners are only
            // told that the attempt is over.
            EventMyHeroContinentObjectInteractionCancel?.Invoke();
            return;
        }
        // Changing the state first lets listeners of the started event find Isinteracting true.
        // The ids survive, since only None clears them.
        ChangeInteractionState(EnInteractionState.interacting);
        EventMyHeroContinentObjectInteractionStarted?.Invoke(m_lInstanceId, m_enInteractionQuestType, m_csContinentObject);
    }

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);

    /// <summary>Called when the hero walks away before the interaction is finished.</summary>
    public void TryContinentObjectInteractionCancel()
    {
        // The state drops at once, without waiting for the server. If the server then reports this
        // hero's cancel, its handler sees that nothing is running and stays quiet. No state is
        // checked here, so the caller decides when a cancel makes sense.
        ChangeInteractionState(EnInteractionState.None);
        SendContinentObjectInteractionCancel();
        EventSendContinentObjectInteractionCancel?.Invoke();
    }

    public void SendContinentObjectInteractionCancel() => Tell(new CEBContinentObjectInteractionCancelEventBody());

    void OnEventEvtHeroContinentObjectInteractionCancel(SEBHeroContinentObjectInteractionCancelEventBody body)
    {
        if (body.heroId != MyPlayerGuid)
        {
            EventHeroContinentObjectInteractionCancel?.Invoke(body.heroId);
            return;
        }
        if (!Isinteracting)
            return; // the hero has stopped by itself, and may already be using the next object
        // Here the server broke off the interaction, so nothing is sent back and listeners get the
        // cancel event instead of the send event.
        ChangeInteractionState(EnInteractionState.None);
        EventMyHeroContinentObjectInteractionCancel?.Invoke();
    }

    void OnEventEvtHeroContinentObjectInteractionFinished(SEBHeroContinentObjectInteractionFinishedEventBody body)
    {
        if (body.heroId != MyPlayerGuid)
        {
            EventHeroContinentObjectInteractionFinished?.Invoke(body.heroId, body.continentObjectInstanceId);
            return;
        }
        ChangeInteractionState(EnInteractionState.None);
        // The id comes from the event body because the change to None has just set m_lInstanceId
        // to 0.
        TellFinished(body.continentObjectInstanceId);
    }

    /// <summary>The object that was used has often been destroyed by now. Skip dead listeners so that the others still hear.</summary>
    void TellFinished(long lInstanceId)
    {
        // GetInvocationList returns a separate array, so removing a listener does not disturb the
        // loop, and an event without listeners gives an empty one. The type pattern already rules
        // out a null reference; the comparison with null after it relies on EngineObject's own ==
        // to recognise a destroyed object. Listeners whose target is no EngineObject are simply
        // called.
        foreach (var listener in EventMyHeroContinentObjectInteractionFinished?.GetInvocationList().Cast<Delegate<long>>() ?? [])
            if (listener.Target is EngineObject target && target == null)
            {
                Log.Warning("[ContinentObject] 交互完成事件订阅者已销毁，自动移除: " + listener.Target.GetType().Name);
                EventMyHeroContinentObjectInteractionFinished -= listener;
            }
            else
                listener(lInstanceId);
    }
}
