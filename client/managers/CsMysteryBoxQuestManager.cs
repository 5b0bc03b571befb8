/*
 * Runs the mystery box quest on top of CsPickQuestManager, which keeps the state, the picks and
 * the work in progress. This class supplies the messages: it sends the commands for accepting,
 * picking and completing, and turns the answers into calls such as SetPicks, OnWorkBegun and
 * Picked. Picking takes several steps: the player asks, InteractionStart sends the command, the
 * response begins or refuses the work, and a later server event completes or cancels it. Messages
 * about other heroes are only passed on as events.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// MysteryBoxState casts the base class's m_enState to this type by number, so the order here must
/// stay in step with the base's states.
/// </summary>
public enum EnMysteryBoxState { None, Accepted, Executed, Completed }

/// <summary>Mystery boxes: there is a pile of them in each foreign town.</summary>
public class CsMysteryBoxQuestManager : CsPickQuestManager
{
    public static CsMysteryBoxQuestManager Instance => CsSingleton<CsMysteryBoxQuestManager>.GetInstance();

    /// <summary>
    /// This event and the four below store their subscribers in the base class's events, so the
    /// base raises them and this class never invokes them by these names.
    /// </summary>
    public event Delegate? EventMyHeroMysteryBoxPickStart { add => EventWorkAsked += value; remove => EventWorkAsked -= value; }
    public event Delegate? EventMysteryBoxPickStart { add => EventWorkBegun += value; remove => EventWorkBegun -= value; }
    public event Delegate? EventMysteryBoxPickCompleted { add => EventWorkFinished += value; remove => EventWorkFinished -= value; }
    public event Delegate? EventMysteryBoxPickCanceled { add => EventWorkCanceled += value; remove => EventWorkCanceled -= value; }
    public event Delegate? EventMyHeroMysteryBoxPickCancel { add => EventWorkGivenUp += value; remove => EventWorkGivenUp -= value; }
    public event Delegate? EventMysteryBoxQuestAccept;
    public event Delegate<bool, long, int>? EventMysteryBoxQuestComplete;
    public event Delegate<Guid>? EventHeroMysteryBoxPickStarted;
    public event Delegate<Guid, int>? EventHeroMysteryBoxPickCompleted;
    public event Delegate<Guid>? EventHeroMysteryBoxPickCanceled;
    public event Delegate<Guid>? EventHeroMysteryBoxQuestCompleted;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.mysteryBoxQuest, login.dailyMysteryBoxQuestStartCount, login.date);

    public void Init(PDHeroMysteryBoxQuest? quest, int nDailyMysteryBoxQuestStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(quest, nDailyMysteryBoxQuestStartCount, dtDate);
    }

    /// <summary>
    /// The count is only valid for its date, so both are stored together. Without a quest, the pick
    /// count is passed as null rather than 0, which keeps "no quest" apart from "nothing picked
    /// yet".
    /// </summary>
    public void SetQuestInfo(PDHeroMysteryBoxQuest? quest, int nDailyMysteryBoxQuestStartCount, DateTime dtDate)
    {
        (m_nDailyStartCount, m_dtDateStartCount) = (nDailyMysteryBoxQuestStartCount, dtDate);
        SetPicks(quest?.pickCount, quest?.pickedBoxGrade ?? 0);
    }

    /// <summary>
    /// A reset passes null picks, as if there were no quest; otherwise the current count is put in
    /// again, which works out the state anew. The grade is passed on unchanged in both cases.
    /// </summary>
    public void UpdateMysteryBoxState(bool bReset) => SetPicks(bReset ? null : PickCount, m_nPickedGrade);

    public static CsMysteryBoxQuest MysteryBoxQuest => CsGameData.Instance.MysteryBoxQuest;

    public EnMysteryBoxState MysteryBoxState => (EnMysteryBoxState)m_enState;
    public int PickedBoxGrade => m_nPickedGrade;
    public bool MysteryBoxPick => m_bWorking;
    public int DailyMysteryBoxQuestStartCount { get => m_nDailyStartCount; set => m_nDailyStartCount = value; }
    public DateTime MysteryBoxQuestStartCountDate { get => m_dtDateStartCount; set => m_dtDateStartCount = value; }

    public bool IsMysteryBoxQuestNpc(int nNpcId) => IsQuestNpc(MysteryBoxQuest?.QuestNpcInfo, nNpcId);

    public override CsNpcInfo? TargetNpc => MysteryBoxQuest?.TargetNpcInfo;

    /// <summary>
    /// Built anew on each read, so the rewards follow the hero's present level and the picked
    /// grade. Before a box is picked the grade is 0 and Math.Max shows the rewards of grade 1; with
    /// grade 3 picked, it shows those of grade 3.
    /// </summary>
    public override CsAbroadQuest Quest => new(MysteryBoxQuest.RequiredHeroLevel, MysteryBoxQuest.LimitCount, MysteryBoxQuest.QuestNpcInfo)
    {
        Title = MysteryBoxQuest.TargetTitle,
        Goal = MysteryBoxQuest.TargetContent,
        Description = MysteryBoxQuest.Description,
        StartDialogue = MysteryBoxQuest.StartDialogue,
        CompletionDialogue = MysteryBoxQuest.CompletionDialogue,
        CompletionText = MysteryBoxQuest.CompletionText,
        Rewards = RewardsOf(Math.Max(1, m_nPickedGrade)),
    };

    /// <summary>
    /// Exp depends on the hero's level and the grade, exploit points on the grade alone. A missing
    /// table entry shows as 0.
    /// </summary>
    static CsQuestRewards RewardsOf(int nGrade) => new(
        (
            EnQuestReward.Exp,
            MysteryBoxQuest
                .MysteryBoxQuestRewardList.Find(reward => reward.Level == MyHero.Level && reward.MysteryBoxGrade?.Grade == nGrade)
                ?.ExpReward?.Value
                ?? 0
        ),
        (EnQuestReward.ExploitPoint, CsGameData.Instance.GetMysteryBoxGrade(nGrade)?.ExploitPointReward?.Value ?? 0));

    // Quest giver

    public override void Accept() => SendMysteryBoxQuestAccept();
    public void SendMysteryBoxQuestAccept() => Command(new MysteryBoxQuestAcceptCommandBody());

    void OnEventResMysteryBoxQuestAccept(int nReturnCode, MysteryBoxQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A49_ERROR_001", 1))
            return;
        // The answer carries the quest together with the day's count and date, so all of them are
        // replaced before subscribers are told.
        SetQuestInfo(responseBody.quest, responseBody.dailyStartCount, responseBody.date);
        EventMysteryBoxQuestAccept?.Invoke();
    }

    public override void Complete() => SendMysteryBoxQuestComplete();
    public void SendMysteryBoxQuestComplete() => Command(new MysteryBoxQuestCompleteCommandBody());

    void OnEventResMysteryBoxQuestComplete(int nReturnCode, MysteryBoxQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Points, exp and the cleared quest are all in place before the event, so subscribers see
        // the hero as he is after the reward. Auto-play is stopped last.
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        UpdateMysteryBoxState(true);
        EventMysteryBoxQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.acquiredExploitPoint);
        StopAutoPlay(this);
    }

    // Abroad

    /// <summary>Called when the player presses the button.</summary>
    public void StartMysteryBoxPickStart() => Ask();

    /// <summary>
    /// Pressing the button only asks, through Ask; the server hears of it here, when the
    /// interaction starts.
    /// </summary>
    public override void InteractionStart() => SendMysteryBoxPickStart();
    public void SendMysteryBoxPickStart() => Command(new MysteryBoxPickStartCommandBody());

    void OnEventResMysteryBoxPickStart(int nReturnCode, MysteryBoxPickStartResponseBody responseBody)
    {
        // Unlike the other responses, a failure can't just return here: the base has to learn that
        // the work it asked for won't begin.
        if (Succeeded(nReturnCode, "A49_ERROR_003", 4))
            OnWorkBegun();
        else
            OnWorkRefused();
    }

    /// <summary>
    /// Sent as a client event instead of a command, so no response handler belongs to it.
    /// </summary>
    public void SendMysteryBoxPickCancel() => GiveUp(new CEBMysteryBoxPickCancelEventBody());

    /// <summary>
    /// The start response only begins the work; its outcome comes later in this event, with the
    /// pick count taken from the server instead of being counted up here.
    /// </summary>
    void OnEventEvtMysteryBoxPickCompleted(SEBMysteryBoxPickCompletedEventBody eventBody) =>
        Picked(eventBody.pickCount, eventBody.pickedBoxGrade);
    void OnEventEvtMysteryBoxPickCanceled(SEBMysteryBoxPickCanceledEventBody eventBody) => OnWorkCanceled();

    // Other heroes

    void OnEventEvtHeroMysteryBoxPickStarted(SEBHeroMysteryBoxPickStartedEventBody eventBody) =>
        EventHeroMysteryBoxPickStarted?.Invoke(eventBody.heroId);
    /// <summary>
    /// Carries another hero's grade, so it must not reach Picked, which would change the player's
    /// own quest.
    /// </summary>
    void OnEventEvtHeroMysteryBoxPickCompleted(SEBHeroMysteryBoxPickCompletedEventBody eventBody) =>
        EventHeroMysteryBoxPickCompleted?.Invoke(eventBody.heroId, eventBody.pickedBoxGrade);
    void OnEventEvtHeroMysteryBoxPickCanceled(SEBHeroMysteryBoxPickCanceledEventBody eventBody) =>
        EventHeroMysteryBoxPickCanceled?.Invoke(eventBody.heroId);
    void OnEventEvtHeroMysteryBoxQuestCompleted(SEBHeroMysteryBoxQuestCompletedEventBody eventBody) =>
        EventHeroMysteryBoxQuestCompleted?.Invoke(eventBody.heroId);
}
