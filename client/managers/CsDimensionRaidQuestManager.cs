/*
 * Follows the hero through the dimension raid by one step number, from which SetStep derives the
 * state, so that the two change together. Login, the answer to accepting and the event for a
 * finished target bring in a new step; completing the quest takes it away. The base class does the
 * work on a target that isn't special to the raid, and its events are offered here under the
 * raid's names. Work counts as begun only when the server answers the start command, and it ends
 * with the server's completed or canceled event or when the hero gives up.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The raid's own form of EnAbroadState. DimensionRaidState translates into it, and whatever is
/// neither None nor Accepted there becomes Completed.
/// </summary>
public enum EnDimensionRaidState { None, Accepted, Completed }

/// <summary>The dimension raid: several targets in a foreign nation to interact with, one after another.</summary>
public class CsDimensionRaidQuestManager : CsAbroadQuestManager
{
    /// <summary>
    /// Real steps count from 1, which leaves these two numbers free as marks. -1 is set here when
    /// there is no quest, while 0 arrives as a step from the server.
    /// </summary>
    const int c_nNoQuest = -1, c_nAllDone = 0;

    public static CsDimensionRaidQuestManager Instance => CsSingleton<CsDimensionRaidQuestManager>.GetInstance();

    /// <summary>
    /// Handlers added here join the base's EventWorkAsked; no list is kept under this name. The
    /// next four events forward in the same way.
    /// </summary>
    public event Delegate? EventMyHeroDimensionRaidInteractionStart { add => EventWorkAsked += value; remove => EventWorkAsked -= value; }
    public event Delegate? EventDimensionRaidInteractionStart { add => EventWorkBegun += value; remove => EventWorkBegun -= value; }
    public event Delegate? EventDimensionRaidInteractionCompleted
    {
        add => EventWorkFinished += value;
        remove => EventWorkFinished -= value;
    }
    public event Delegate? EventDimensionRaidInteractionCanceled
    {
        add => EventWorkCanceled += value;
        remove => EventWorkCanceled -= value;
    }
    public event Delegate? EventMyHeroDimensionRaidInteractionCancel
    {
        add => EventWorkGivenUp += value;
        remove => EventWorkGivenUp -= value;
    }
    public event Delegate? EventDimensionRaidQuestAccept;
    /// <summary>
    /// Carries whether the hero rose a level, the experience acquired and the exploit points
    /// acquired.
    /// </summary>
    public event Delegate<bool, long, int>? EventDimensionRaidQuestComplete;
    public event Delegate<Guid>? EventHeroDimensionRaidInteractionStarted;
    public event Delegate<Guid>? EventHeroDimensionRaidInteractionCompleted;
    public event Delegate<Guid>? EventHeroDimensionRaidInteractionCanceled;

    /// <summary>The current step, counted from 1.</summary>
    public int Step { get; private set; } = c_nNoQuest;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.dimensionRaidQuest, login.dailyDimensionRaidQuestStartCount, login.date);

    public void Init(PDHeroDimensionRaidQuest? quest, int nDailyDimensionRaidQuestStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(quest, nDailyDimensionRaidQuestStartCount, dtDate);
    }

    /// <summary>
    /// A null quest means that none is accepted and becomes step -1. The count and its date are
    /// stored first, because SetStep ends by calling OnUpdateState and they have to be current by
    /// then.
    /// </summary>
    public void SetQuestInfo(PDHeroDimensionRaidQuest? quest, int nDailyDimensionRaidQuestStartCount, DateTime dtDate)
    {
        (m_nDailyStartCount, m_dtDateStartCount) = (nDailyDimensionRaidQuestStartCount, dtDate);
        SetStep(quest?.step ?? c_nNoQuest);
    }

    /// <summary>
    /// With true the quest is dropped. With false the step stays, but the state is derived again
    /// and OnUpdateState runs.
    /// </summary>
    public void UpdateDimensionRaidState(bool bReset) => SetStep(bReset ? c_nNoQuest : Step);

    void SetStep(int nStep)
    {
        Step = nStep;
        // -1 gives None and 0 gives Completed; every other number, such as 3, gives Accepted.
        m_enState = nStep switch { c_nNoQuest => EnAbroadState.None, c_nAllDone => EnAbroadState.Completed, _ => EnAbroadState.Accepted };
        // Comes last, so that Step and m_enState already agree when the change is announced.
        OnUpdateState();
    }

    public static CsDimensionRaidQuest DimensionRaidQuest => CsGameData.Instance.DimensionRaidQuest;

    public EnDimensionRaidState DimensionRaidState =>
        m_enState switch
        {
            EnAbroadState.None => EnDimensionRaidState.None,
            EnAbroadState.Accepted => EnDimensionRaidState.Accepted,
            _ => EnDimensionRaidState.Completed,
        };
    public bool Interaction => m_bWorking;
    /// <summary>
    /// The setter changes the count alone; its date has a setter of its own below.
    /// </summary>
    public int DailyDimensionRaidQuestStartCount { get => m_nDailyStartCount; set => m_nDailyStartCount = value; }
    public DateTime DimensionRaidQuestStartCountDate { get => m_dtDateStartCount; set => m_dtDateStartCount = value; }

    /// <summary>Whether this NPC gives the raid quest. The name was taken over from the mystery box quest.</summary>
    public bool IsMysteryBoxQuestNpc(int nNpcId) => IsQuestNpc(DimensionRaidQuest?.QuestNpcInfo, nNpcId);

    /// <summary>
    /// With -1 or 0 there is no target, so no step is looked up. The result is also null if the
    /// game data lacks the step or its NPC.
    /// </summary>
    public override CsNpcInfo? TargetNpc => Step > 0 ? DimensionRaidQuest?.GetDimensionRaidQuestStep(Step)?.TargetNpcInfo : null;

    /// <summary>
    /// Built anew at each access, because the title, goal and rewards depend on the step and the
    /// hero's level at that moment. Without a quest the title is that of step 1, since Math.Max(1,
    /// -1) is 1, whereas the goal uses the real step and is empty when that isn't found. A level
    /// without a reward entry gives empty rewards, and a missing experience or exploit part counts
    /// as 0.
    /// </summary>
    public override CsAbroadQuest Quest =>
        new(DimensionRaidQuest.RequiredHeroLevel, DimensionRaidQuest.LimitCount, DimensionRaidQuest.QuestNpcInfo)
        {
            Title = DimensionRaidQuest.GetDimensionRaidQuestStep(Math.Max(1, Step))?.TargetTitle ?? "",
            Goal = string.Format(DimensionRaidQuest.GetDimensionRaidQuestStep(Step)?.TargetContent ?? "", TargetNpc?.Name),
            Description = DimensionRaidQuest.Content,
            StartDialogue = DimensionRaidQuest.StartDialogue,
            CompletionDialogue = DimensionRaidQuest.CompletionDialogue,
            CompletionText = DimensionRaidQuest.CompletionText,
            Rewards = DimensionRaidQuest.GetDimensionRaidQuestReward(MyHero.Level) is not { } reward ? new()
            : new(
                (EnQuestReward.Exp, reward.ExpReward?.Value ?? 0),
                (EnQuestReward.ExploitPoint, reward.ExploitPointReward?.Value ?? 0)
            )
            {
                Things = reward.ItemRewardId is { } item ? [CsQuestRewards.Item(item)] : [],
            },
        };

    // Quest giver

    public override void Accept() => SendDimensionRaidQuestAccept();
    public void SendDimensionRaidQuestAccept() => Command(new DimensionRaidQuestAcceptCommandBody());

    void OnEventResDimensionRaidQuestAccept(int nReturnCode, DimensionRaidQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A52_ERROR_001", 1))
            return;
        // The answer carries the quest, the count and the date, so accepting takes the same path
        // as login.
        SetQuestInfo(responseBody.quest, responseBody.dailyStartCount, responseBody.date);
        EventDimensionRaidQuestAccept?.Invoke();
    }

    public override void Complete() => SendDimensionRaidQuestComplete();
    public void SendDimensionRaidQuestComplete() => Command(new DimensionRaidQuestCompleteCommandBody());

    void OnEventResDimensionRaidQuestComplete(int nReturnCode, DimensionRaidQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        MergeSlots(responseBody.changedInventorySlots);
        // Kept for the event below, whose listeners are told about the new level.
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        // Takes the step back to -1 before the event, so listeners already see that there is no
        // quest.
        UpdateDimensionRaidState(true);
        EventDimensionRaidQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.acquiredExploitPoint);
        StopAutoPlay(this);
    }

    // Abroad

    /// <summary>Called when the player presses the button.</summary>
    public void StartDimensionRaidInteractionStart() => Ask();

    /// <summary>
    /// Only sends the request. The work begins in the handler of the answer.
    /// </summary>
    public override void InteractionStart() => SendDimensionRaidInteractionStart();
    public void SendDimensionRaidInteractionStart() => Command(new DimensionRaidInteractionStartCommandBody());

    void OnEventResDimensionRaidInteractionStart(int nReturnCode, DimensionRaidInteractionStartResponseBody responseBody)
    {
        // A refusal is passed on too, instead of just returning, so that the base learns that the
        // work it asked for won't begin.
        if (Succeeded(nReturnCode, "A52_ERROR_00301", "", "A52_ERROR_00303", "A52_ERROR_00304"))
            OnWorkBegun();
        else
            OnWorkRefused();
    }

    /// <summary>
    /// Goes through GiveUp rather than Command, and no method here waits for an answer.
    /// </summary>
    public void SendDimensionRaidInteractionCancel() => GiveUp(new CEBDimensionRaidInteractionCancelEventBody());

    void OnEventEvtDimensionRaidInteractionCompleted(SEBDimensionRaidInteractionCompletedEventBody eventBody)
    {
        // Moves on before the work is reported as finished, so listeners see the next target. A
        // nextStep of 2 makes the second target due; 0 means that all are done.
        SetStep(eventBody.nextStep);
        OnWorkFinished();
    }

    /// <summary>
    /// The step isn't touched, so the same target stays due and can be tried again.
    /// </summary>
    void OnEventEvtDimensionRaidInteractionCanceled(SEBDimensionRaidInteractionCanceledEventBody eventBody) => OnWorkCanceled();

    // Other heroes

    void OnEventEvtHeroDimensionRaidInteractionStarted(SEBHeroDimensionRaidInteractionStartedEventBody eventBody) =>
        EventHeroDimensionRaidInteractionStarted?.Invoke(eventBody.heroId);
    /// <summary>
    /// Like the events on either side, this one only passes on the other hero's id; the player's
    /// own step and state don't change.
    /// </summary>
    void OnEventEvtHeroDimensionRaidInteractionCompleted(SEBHeroDimensionRaidInteractionCompletedEventBody eventBody) =>
        EventHeroDimensionRaidInteractionCompleted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroDimensionRaidInteractionCanceled(SEBHeroDimensionRaidInteractionCanceledEventBody eventBody) =>
        EventHeroDimensionRaidInteractionCanceled?.Invoke(eventBody.heroId);
}
