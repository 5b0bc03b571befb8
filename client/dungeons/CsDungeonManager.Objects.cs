using ClientCommon;

namespace Mrvn;

// Objects that heroes use in some dungeons: the hero stands beside one, asks to begin and keeps still, and the server reports how it ended.
public partial class CsDungeonManager
{
    /// <summary>The object that the hero can use or is using. All of this is reset when there is none.</summary>
    [As(null)] EnInteractionState m_enInteractionState;
    [As("InteractionObjectId")] int m_nObjectId;
    [As("InteractionInstanceId")] long m_lInstanceId;
    int m_nArrangeNo;

    /// <summary>In seconds, for the gauge.</summary>
    float m_flInteractionDuration;

    /// <summary>
    /// The object that the server last let the hero use. It may report the end when the hero has just turned away and the rest is reset.
    /// </summary>
    [As(null)] (int ObjectId, long InstanceId) m_used;

    public bool IsStateNone => m_enInteractionState == EnInteractionState.None;
    public bool IsStateViewButton => m_enInteractionState == EnInteractionState.ViewButton;
    public bool IsStateinteracting => m_enInteractionState == EnInteractionState.interacting;

    /// <summary>
    /// Panels and themes follow this state. The other events about beginning and stopping, here and in the kinds of dungeons, add nothing
    /// to it.
    /// </summary>
    public event Delegate<EnInteractionState>? EventChangeDungeonInteractionState;
    public event Delegate? EventDugeonObjectInteractionStart;
    public event Delegate? EventDungeonInteractionStartCancel;
    public event Delegate? EventDugeonObjectInteractionCancel;

    public void ChangeInteractionState(EnInteractionState enNewInteractionState)
    {
        if (enNewInteractionState == EnInteractionState.None)
            (m_lInstanceId, m_nArrangeNo, m_nObjectId, m_flInteractionDuration) = (0, 0, 0, 0);
        Log.Info($"ChangeInteractionState()  {m_nObjectId} {m_lInstanceId} {enNewInteractionState}");
        m_enInteractionState = enNewInteractionState;
        EventChangeDungeonInteractionState?.Invoke(enNewInteractionState);
    }

    /// <summary>Called by objects when the hero enters or leaves their range. This changes nothing while the hero is using one.</summary>
    public void DungeonObjectInteractionAble(bool bAble, int nObjectId, long lInstanceId)
    {
        if (IsStateinteracting)
            return;
        if (bAble)
        {
            (m_nObjectId, m_lInstanceId) = (nObjectId, lInstanceId);
            if (IsStateNone)
                ChangeInteractionState(EnInteractionState.ViewButton);
        }
        else if (IsStateViewButton && lInstanceId == m_lInstanceId)
            ChangeInteractionState(EnInteractionState.None);
    }

    /// <summary>The button has been pressed. The dungeon's theme turns the hero to the object and begins.</summary>
    public void DugeonObjectInteractionStart()
    {
        Log.Info($"DugeonObjectInteractionStart()  {m_enDungeonPlay}");
        EventDugeonObjectInteractionStart?.Invoke();
    }

    /// <summary>The hero has stopped using the object.</summary>
    public void TryDungeonObjectInteractionCancel()
    {
        Log.Info($"TryDungeonObjectInteractionCancel()  {m_enDungeonPlay}");
        ChangeInteractionState(EnInteractionState.None);
        CsDungeonKind.Now?.StopWork();
        EventDugeonObjectInteractionCancel?.Invoke();
    }

    /// <summary>
    /// Asks the server to begin. If another command is pending, nothing happens and the data of the current object stays as it is.
    /// </summary>
    void BeginInteraction(CommandBody body, long lInstanceId, int nObjectId, float flDuration, int nArrangeNo = 0)
    {
        if (Command(body))
            (m_lInstanceId, m_nObjectId, m_flInteractionDuration, m_nArrangeNo) = (lInstanceId, nObjectId, flDuration, nArrangeNo);
        else
            EventDungeonInteractionStartCancel?.Invoke();
    }

    /// <summary>The same with the data of the last object.</summary>
    void BeginInteraction(CommandBody body, long lInstanceId) =>
        BeginInteraction(body, lInstanceId, m_nObjectId, m_flInteractionDuration, m_nArrangeNo);

    /// <summary>The response to that.</summary>
    void InteractionBegun(int nReturnCode, string strKey, int nKnown, Delegate? tell)
    {
        if (Succeeded(nReturnCode, strKey, nKnown))
        {
            m_used = (m_nObjectId, m_lInstanceId);
            ChangeInteractionState(EnInteractionState.interacting);
            tell?.Invoke();
        }
        else
            EventDungeonInteractionStartCancel?.Invoke();
    }

    /// <summary>The server has ended the interaction. Listeners are still told which object it was.</summary>
    void InteractionEnded(Action<long> tell)
    {
        ChangeInteractionState(EnInteractionState.None);
        tell(m_used.InstanceId);
    }

    /// <summary>
    /// The server has interrupted the hero. If it had already stopped by itself, this only confirms it, and the next interaction may have
    /// begun.
    /// </summary>
    void InteractionCanceled(Delegate? tell)
    {
        if (IsStateinteracting)
            InteractionEnded(_ => tell?.Invoke());
    }
}
