using ClientCommon;

namespace Mrvn;

// Things that a hero uses in some dungeons: he stands by one, asks to begin, keeps still, and the server says how it ended.
public partial class CsDungeonManager
{
    /// <summary>What the hero can use or is at. None of it is left when he is at nothing.</summary>
    [As(null)] EnInteractionState m_enInteractionState;
    [As("InteractionObjectId")] int m_nObjectId;
    [As("InteractionInstanceId")] long m_lInstanceId;
    int m_nArrangeNo;

    /// <summary>In seconds, for the gauge.</summary>
    float m_flInteractionDuration;

    public bool IsStateNone => m_enInteractionState == EnInteractionState.None;
    public bool IsStateViewButton => m_enInteractionState == EnInteractionState.ViewButton;
    public bool IsStateinteracting => m_enInteractionState == EnInteractionState.interacting;

    /// <summary>Panels and themes follow this state. What else is told of beginning and breaking off, here and by the kinds of dungeons, adds nothing to it.</summary>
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

    /// <summary>Things say when the hero comes into their reach and leaves it. While he is at work, that changes nothing.</summary>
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

    /// <summary>The button was pressed. The theme of the dungeon turns the hero to the thing and begins.</summary>
    public void DugeonObjectInteractionStart()
    {
        Log.Info($"DugeonObjectInteractionStart()  {m_enDungeonPlay}");
        EventDugeonObjectInteractionStart?.Invoke();
    }

    /// <summary>The hero has broken off.</summary>
    public void TryDungeonObjectInteractionCancel()
    {
        Log.Info($"TryDungeonObjectInteractionCancel()  {m_enDungeonPlay}");
        ChangeInteractionState(EnInteractionState.None);
        CsDungeonKind.Now?.StopWork();
        EventDugeonObjectInteractionCancel?.Invoke();
    }

    /// <summary>Asks to begin. While another command waits, nothing comes of it, and what is known of the thing stays as it is.</summary>
    void BeginInteraction(CommandBody body, long lInstanceId, int nObjectId, float flDuration, int nArrangeNo = 0)
    {
        if (Command(body))
            (m_lInstanceId, m_nObjectId, m_flInteractionDuration, m_nArrangeNo) = (lInstanceId, nObjectId, flDuration, nArrangeNo);
        else
            EventDungeonInteractionStartCancel?.Invoke();
    }

    /// <summary>The same with what is known of the last thing.</summary>
    void BeginInteraction(CommandBody body, long lInstanceId) => BeginInteraction(body, lInstanceId, m_nObjectId, m_flInteractionDuration, m_nArrangeNo);

    /// <summary>The answer to that.</summary>
    void InteractionBegun(int nReturnCode, string strKey, int nKnown, Delegate? tell)
    {
        if (Succeeded(nReturnCode, strKey, nKnown))
        {
            ChangeInteractionState(EnInteractionState.interacting);
            tell?.Invoke();
        }
        else
            EventDungeonInteractionStartCancel?.Invoke();
    }

    /// <summary>The server has ended the work. Whoever hears of it is told at which thing it was.</summary>
    void InteractionEnded(Action<long> tell)
    {
        var lInstanceId = m_lInstanceId;
        ChangeInteractionState(EnInteractionState.None);
        tell(lInstanceId);
    }
}
