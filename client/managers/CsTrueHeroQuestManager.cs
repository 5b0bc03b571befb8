/*
 * Keeps the client's copy of the true hero quest and turns server messages into state and events.
 * Login fills the copy through Init and SetQuestInfo; the quest then runs from accepting, through
 * its steps, to turning it in. A step goes from Ask to the start command, the server's answer, a
 * finished interaction and a wait, after which the completed event names the next step. The quest
 * state follows the server's messages and the change of day, while the player's own cancel clears
 * the interaction state at once.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Accepted means a step is still to be done; Executed means no step was found for the next number,
/// so the quest can be turned in.
/// </summary>
public enum EnTrueHeroQuestState { None, Accepted, Executed, Completed }

/// <summary>
/// The true hero quest: at several places abroad, the hero taunts the locals and then waits. Everyone in that territory is told and may
/// come.
/// </summary>
[Properties]
public partial class CsTrueHeroQuestManager : CsAbroadWorkManager
{
    /// <summary>Determines the number of steps.</summary>
    int m_nQuestAcceptVipLevel;
    /// <summary>
    /// Compared by calendar day with the hero's current date, which decides whether a finished
    /// quest still blocks a new one.
    /// </summary>
    DateTime m_dtAcceptedDate;
    /// <summary>
    /// Despite its name this is a point in time on the Time.Real clock, when the wait ends.
    /// Finishing at 100 with a wait of 30 stores 130, and at 110 RemainingWaitingTime gives 20.
    /// </summary>
    float m_flRemainingWaitingTime;

    public static CsTrueHeroQuestManager Instance => CsSingleton<CsTrueHeroQuestManager>.GetInstance();

    /// <summary>
    /// This and the next four events keep their handlers in the base class's work events, so a
    /// handler added here is also one of the base event's handlers.
    /// </summary>
    public event Delegate? EventMyHeroTrueHeroQuestInteractionStart { add => EventWorkAsked += value; remove => EventWorkAsked -= value; }
    public event Delegate? EventTrueHeroQuestStepInteractionStart { add => EventWorkBegun += value; remove => EventWorkBegun -= value; }
    public event Delegate? EventTrueHeroQuestStepInteractionFinished
    {
        add => EventWorkFinished += value;
        remove => EventWorkFinished -= value;
    }
    public event Delegate? EventTrueHeroQuestStepInteractionCanceled
    {
        add => EventWorkCanceled += value;
        remove => EventWorkCanceled -= value;
    }
    public event Delegate? EventTrueHeroQuestStepInteractionCancel
    {
        add => EventWorkGivenUp += value;
        remove => EventWorkGivenUp -= value;
    }
    public event Delegate? EventTrueHeroObjectInteractionCancel;
    public event Delegate<EnInteractionState>? EventChangeInteractionState;
    public event Delegate<int, int, Vector3>? EventTrueHeroQuestAutoMove;
    public event Delegate? EventTrueHeroQuestAccept;
    public event Delegate<bool, long, int>? EventTrueHeroQuestComplete;
    public event Delegate? EventTrueHeroQuestStepCompleted;
    public event Delegate? EventTrueHeroQuestStepWaitingCanceled;
    public event Delegate<CsChattingMessage>? EventTrueHeroQuestTaunted;
    public event Delegate<Guid>? EventHeroTrueHeroQuestStepInteractionStarted;
    public event Delegate<Guid>? EventHeroTrueHeroQuestStepInteractionCanceled;
    public event Delegate<Guid>? EventHeroTrueHeroQuestStepInteractionFinished;

    public EnTrueHeroQuestState TrueHeroQuestState { get; private set; }
    public bool IsNone => TrueHeroQuestState == EnTrueHeroQuestState.None;
    public bool IsAccepted => TrueHeroQuestState == EnTrueHeroQuestState.Accepted;
    public bool IsExecuted => TrueHeroQuestState == EnTrueHeroQuestState.Executed;
    public bool IsCompleted => TrueHeroQuestState == EnTrueHeroQuestState.Completed;
    public EnInteractionState InteractionState { get; private set; }
    /// <summary>
    /// Null when no quest is running and when the steps are done, so readers must allow for it.
    /// </summary>
    public CsTrueHeroQuestStep? TrueHeroQuestStep { get; private set; }

    /// <summary>Set once all steps are done.</summary>
    public int LastStepNo { get; private set; }

    /// <summary>The hero has called out and is now waiting.</summary>
    public bool Interacted { get; private set; }

    public override void Login(HeroLoginResponseBody login) => Init(login.trueHeroQuest);

    public void Init(PDHeroTrueHeroQuest? quest)
    {
        Subscribe();
        SetQuestInfo(quest);
    }

    public CsTrueHeroQuest? TrueHeroQuest => CsGameData.Instance.TrueHeroQuest;
    public float RemainingWaitingTime => m_flRemainingWaitingTime - Time.Real;
    public bool IsStateinteracting => InteractionState == EnInteractionState.interacting;

    /// <summary>
    /// Replaces the whole quest state, at login and after accepting. The level and date are stored
    /// first because GoTo looks the step up by that level and StateAfterCompletion reads that date.
    /// </summary>
    public void SetQuestInfo(PDHeroTrueHeroQuest? quest)
    {
        Interacted = false;
        (m_nQuestAcceptVipLevel, m_dtAcceptedDate) = (quest?.vipLevel ?? 0, quest?.acceptedDate ?? default);
        if (quest is { completed: false })
            GoTo(quest.stepNo);
        else
            (TrueHeroQuestStep, TrueHeroQuestState) = (null, quest == null ? EnTrueHeroQuestState.None : StateAfterCompletion);
    }

    /// <summary>A quest accepted yesterday doesn't prevent a new one today.</summary>
    EnTrueHeroQuestState StateAfterCompletion =>
        m_dtAcceptedDate.Date < MyHero.CurrentDateTime.Date ? EnTrueHeroQuestState.None : EnTrueHeroQuestState.Completed;

    /// <summary>
    /// Moves to a step by number. A lookup that returns null marks the end: with three steps, going
    /// to 4 finds nothing, so the state becomes Executed and LastStepNo 3.
    /// </summary>
    void GoTo(int nStepNo)
    {
        TrueHeroQuestStep = TrueHeroQuest?.GetTrueHeroStep(nStepNo, m_nQuestAcceptVipLevel);
        TrueHeroQuestState = TrueHeroQuestStep != null ? EnTrueHeroQuestState.Accepted : EnTrueHeroQuestState.Executed;
        // One behind the current step on every move, not just at the end: going to step 2 sets 1.
        LastStepNo = nStepNo - 1;
    }

    public override void NewDay(DateTime dtDate)
    {
        // A completed quest is cleared at the change of day; an accepted or executed one carries
        // over.
        if (TrueHeroQuestState == EnTrueHeroQuestState.Completed)
            TrueHeroQuestState = EnTrueHeroQuestState.None;
        Heard();
    }

    // Quest giver

    public void Accept()
    {
        if (TrueHeroQuestState != EnTrueHeroQuestState.Accepted)
            SendTrueHeroQuestAccept();
    }

    public void SendTrueHeroQuestAccept() => Command(new TrueHeroQuestAcceptCommandBody());

    void OnEventResTrueHeroQuestAccept(int nReturnCode, TrueHeroQuestAcceptResponseBody responseBody)
    {
        // A refused request leaves the quest as it was, and no event is raised.
        if (!Succeeded(nReturnCode, "A111_ERROR_001", 5))
            return;
        SetQuestInfo(responseBody.trueHeroQuest);
        EventTrueHeroQuestAccept?.Invoke();
    }

    public void Complete()
    {
        if (TrueHeroQuestState == EnTrueHeroQuestState.Executed)
            SendTrueHeroQuestComplete();
    }

    public void SendTrueHeroQuestComplete() => Command(new TrueHeroQuestCompleteCommandBody());

    void OnEventResTrueHeroQuestComplete(int nReturnCode, TrueHeroQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A111_ERROR_002", 3))
            return;
        // A quest accepted yesterday and turned in after midnight goes straight to None, so
        // today's can be accepted; one accepted today becomes Completed.
        TrueHeroQuestState = StateAfterCompletion;
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventTrueHeroQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.acquiredExploitPoint);
        StopAutoPlay(this);
    }

    // Abroad

    public void ChangeTrueHeroInteractionState(EnInteractionState enInteractionState)
    {
        // Setting the same state again raises no event, so callers needn't check first.
        if (enInteractionState == InteractionState)
            return;
        InteractionState = enInteractionState;
        EventChangeInteractionState?.Invoke(enInteractionState);
    }

    /// <summary>Called when the player presses the button.</summary>
    public void MyHeroTrueHeroQuestInteractionStart() => Ask();

    public override void InteractionStart() => SendTrueHeroQuestStepInteractionStart();
    public void SendTrueHeroQuestStepInteractionStart() => Command(new TrueHeroQuestStepInteractionStartCommandBody());

    void OnEventResTrueHeroQuestStepInteractionStart(int nReturnCode, TrueHeroQuestStepInteractionStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A111_ERROR_003", 5))
            OnWorkBegun();
        else
            OnWorkRefused();
    }

    protected override void OnWorkBegun()
    {
        // Set before the base method runs, so that code reached from there already finds
        // IsStateinteracting true.
        ChangeTrueHeroInteractionState(EnInteractionState.interacting);
        base.OnWorkBegun();
    }

    public void TryTrueHeroObjectInteractionCancel()
    {
        // Doesn't wait for the server: the state is cleared first, then the cancel is sent and
        // listeners are told.
        ChangeTrueHeroInteractionState(EnInteractionState.None);
        SendTrueHeroQuestStepInteractionCancel();
        EventTrueHeroObjectInteractionCancel?.Invoke();
    }

    public void SendTrueHeroQuestStepInteractionCancel() => GiveUp(new CEBTrueHeroQuestStepInteractionCancelEventBody());

    void OnEventEvtTrueHeroQuestStepInteractionCanceled(SEBTrueHeroQuestStepInteractionCanceledEventBody eventBody)
    {
        // When no work is running, the interaction state is left alone, but OnWorkCanceled still
        // runs.
        if (m_bWorking)
            ChangeTrueHeroInteractionState(EnInteractionState.None);
        OnWorkCanceled();
    }

    void OnEventEvtTrueHeroQuestStepInteractionFinished(SEBTrueHeroQuestStepInteractionFinishedEventBody eventBody)
    {
        (Interacted, m_flRemainingWaitingTime) = (true, Time.Real + (TrueHeroQuestStep?.ObjectiveWaitingTime ?? 0));
        // By now Interacted and the end of the wait are set, so listeners to the state change can
        // already show it.
        ChangeTrueHeroInteractionState(EnInteractionState.None);
        OnWorkFinished();
        // The hero's own call is announced with continent 0 and a default position; calls that
        // arrive through the taunted event carry the ones sent by the server.
        Announce(new(MyHero.HeroId, MyHero.Name, MyHero.Nation?.NationId ?? 0, 0, default));
    }

    /// <summary>
    /// The step stays current, so the hero has to call out again for the same step.
    /// </summary>
    void OnEventEvtTrueHeroQuestStepWaitingCanceled(SEBTrueHeroQuestStepWaitingCanceledEventBody eventBody)
    {
        (Interacted, m_flRemainingWaitingTime) = (false, 0);
        EventTrueHeroQuestStepWaitingCanceled?.Invoke();
    }

    void OnEventEvtTrueHeroQuestStepCompleted(SEBTrueHeroQuestStepCompletedEventBody eventBody)
    {
        Interacted = false;
        // The next step and the rewards are in place before the event, so listeners read the new
        // state.
        GoTo(eventBody.nextStepNo);
        MergeRewards(eventBody.changedInventorySlots);
        EventTrueHeroQuestStepCompleted?.Invoke();
    }

    // Other heroes

    void OnEventEvtTrueHeroQuestTaunted(SEBTrueHeroQuestTauntedEventBody eventBody) =>
        Announce(
            new(
                eventBody.heroId,
                eventBody.heroName,
                eventBody.nationId,
                eventBody.continentId,
                CsMrvnSession.Translate(eventBody.position)
            )
        );

    void Announce(CsChattingMessage message)
    {
        CsUIData.Instance.AddChattingMessage(message);
        EventTrueHeroQuestTaunted?.Invoke(message);
    }

    /// <summary>Called when the player wants to go to the hero who called out.</summary>
    public void OnEventTrueHeroQuestAutoMove(int nContinentId, int nNationId, Vector3 vtPosition) =>
        EventTrueHeroQuestAutoMove?.Invoke(nContinentId, nNationId, vtPosition);

    void OnEventEvtHeroTrueHeroQuestStepInteractionStarted(SEBHeroTrueHeroQuestStepInteractionStartedEventBody eventBody) =>
        EventHeroTrueHeroQuestStepInteractionStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroTrueHeroQuestStepInteractionCanceled(SEBHeroTrueHeroQuestStepInteractionCanceledEventBody eventBody) =>
        EventHeroTrueHeroQuestStepInteractionCanceled?.Invoke(eventBody.heroId);
    void OnEventEvtHeroTrueHeroQuestStepInteractionFinished(SEBHeroTrueHeroQuestStepInteractionFinishedEventBody eventBody) =>
        EventHeroTrueHeroQuestStepInteractionFinished?.Invoke(eventBody.heroId);

    /// <summary>
    /// None, Accepted and Executed allow auto-play; a completed quest blocks it until NewDay resets
    /// the state.
    /// </summary>
    protected override bool IsPlayable => TrueHeroQuestState != EnTrueHeroQuestState.Completed;
}
