/*
 * Runs the hero's letter quest from acceptance through the picks abroad to the reward. Login and
 * acceptance load it through SetQuestInfo, each finished pick goes through the inherited Picked,
 * and completion clears it; all of these end in SetPicks, which derives the state from the pick
 * count and grade. Starting a pick takes two messages: the response only says that it has begun,
 * and a later server event brings its result or its cancellation. What other heroes do is only
 * passed on to listeners.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// SecretLetterState casts EnAbroadState to this enum by number, so the members have to keep the
/// same order and values as there.
/// </summary>
public enum EnSecretLetterState { None, Accepted, Executed, Completed }

/// <summary>Secret letters: an NPC in one particular foreign nation has pockets full of them.</summary>
public class CsSecretLetterQuestManager : CsPickQuestManager
{
    /// <summary>The nation where this hero's letter can be found; 0 without a quest.</summary>
    public int TargetNationId { get; private set; }

    /// <summary>The nation that a quest accepted today would lead to.</summary>
    public int SecretLetterQuestTargetNationId { get; set; }

    public static CsSecretLetterQuestManager Instance => CsSingleton<CsSecretLetterQuestManager>.GetInstance();

    /// <summary>
    /// These five events store no listeners of their own. They hand them to the inherited work
    /// events, so the shared code raises them and a listener of either name hears the same moment.
    /// </summary>
    public event Delegate? EventMyHeroSecretLetterPickStart { add => EventWorkAsked += value; remove => EventWorkAsked -= value; }
    public event Delegate? EventSecretLetterPickStart { add => EventWorkBegun += value; remove => EventWorkBegun -= value; }
    public event Delegate? EventSecretLetterPickCompleted { add => EventWorkFinished += value; remove => EventWorkFinished -= value; }
    public event Delegate? EventSecretLetterPickCanceled { add => EventWorkCanceled += value; remove => EventWorkCanceled -= value; }
    public event Delegate? EventMyHeroSecretLetterPickCanceled { add => EventWorkGivenUp += value; remove => EventWorkGivenUp -= value; }
    public event Delegate? EventSecretLetterQuestAccept;
    public event Delegate<bool, long, int>? EventSecretLetterQuestComplete;
    public event Delegate<Guid>? EventHeroSecretLetterPickStarted;
    public event Delegate<Guid, int>? EventHeroSecretLetterPickCompleted;
    public event Delegate<Guid>? EventHeroSecretLetterPickCanceled;
    public event Delegate<Guid>? EventHeroSecretLetterQuestCompleted;

    public override void Login(HeroLoginResponseBody login)
    {
        Init(login.secretLetterQuest, login.dailySecretLetterQuestStartCount, login.date);
        SecretLetterQuestTargetNationId = login.secretLetterQuestTargetNationId;
    }

    public void Init(PDHeroSecretLetterQuest? quest, int nDailySecretLetterQuestStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(quest, nDailySecretLetterQuestStartCount, dtDate);
    }

    /// <summary>
    /// The nation is set before SetPicks, which announces the new state. A null pick count means no
    /// quest, while 0 means accepted but nothing picked, so the two must not be merged. For
    /// example, no quest gives None, 0 picks give Accepted, 2 picks with grade 3 give Executed, and
    /// 2 picks with grade 5, the best, give Completed.
    /// </summary>
    public void SetQuestInfo(PDHeroSecretLetterQuest? quest, int nDailySecretLetterQuestStartCount, DateTime dtDate)
    {
        (m_nDailyStartCount, m_dtDateStartCount, TargetNationId) = (nDailySecretLetterQuestStartCount, dtDate, quest?.targetNationId ?? 0);
        SetPicks(quest?.pickCount, quest?.pickedLetterGrade ?? 0);
    }

    /// <summary>
    /// With true, ends the quest: the null count makes SetPicks clear the count, the grade and
    /// LowPickComplete. With false, derives the state again from the current count and grade and
    /// announces it.
    /// </summary>
    public void UpdateSecretLetterState(bool bReset)
    {
        if (bReset)
            TargetNationId = 0;
        SetPicks(bReset ? null : PickCount, m_nPickedGrade);
    }

    public static CsSecretLetterQuest SecretLetterQuest => CsGameData.Instance.SecretLetterQuest;

    public EnSecretLetterState SecretLetterState => (EnSecretLetterState)m_enState;
    public int PickedLetterGrade => m_nPickedGrade;
    public bool SecretLetterPick => m_bWorking;
    public int DailySecretLetterQuestStartCount { get => m_nDailyStartCount; set => m_nDailyStartCount = value; }
    public DateTime SecretLetterQuestStartCountDate { get => m_dtDateStartCount; set => m_dtDateStartCount = value; }

    public bool IsSecretLetterQuestNpc(int nNpcId) => IsQuestNpc(SecretLetterQuest?.QuestNpcInfo, nNpcId);

    public override CsNpcInfo? TargetNpc => SecretLetterQuest?.TargetNpcInfo;

    /// <summary>
    /// Built anew on each read, so the texts follow the current nations and grade. The start
    /// dialogue names the nation on offer, as no target is set before acceptance; the goal and
    /// description name the accepted quest's nation. Before the first pick the grade is 0, so the
    /// rewards of grade 1 are shown.
    /// </summary>
    public override CsAbroadQuest Quest =>
        new(SecretLetterQuest.RequiredHeroLevel, SecretLetterQuest.LimitCount, SecretLetterQuest.QuestNpcInfo)
        {
            Title = SecretLetterQuest.TargetTitle,
            Goal = string.Format(SecretLetterQuest.TargetContent, NameOf(TargetNationId)),
            Description = string.Format(SecretLetterQuest.Description, NameOf(TargetNationId)),
            StartDialogue = string.Format(SecretLetterQuest.StartDialogue, NameOf(SecretLetterQuestTargetNationId)),
            CompletionDialogue = SecretLetterQuest.CompletionDialogue,
            CompletionText = SecretLetterQuest.CompletionText,
            Rewards = RewardsOf(Math.Max(1, m_nPickedGrade)),
        };

    /// <summary>
    /// Experience depends on both the hero's level and the grade, exploit points on the grade
    /// alone. A missing entry counts as 0.
    /// </summary>
    static CsQuestRewards RewardsOf(int nGrade) => new(
        (
            EnQuestReward.Exp,
            SecretLetterQuest
                .SecretLetterQuestRewardList.Find(reward => reward.Level == MyHero.Level && reward.SecretLetterGrade?.Grade == nGrade)
                ?.ExpReward?.Value
                ?? 0
        ),
        (EnQuestReward.ExploitPoint, CsGameData.Instance.GetSecretLetterGrade(nGrade)?.ExploitPointReward?.Value ?? 0));

    // Quest giver

    public override void Accept() => SendSecretLetterQuestAccept();
    public void SendSecretLetterQuestAccept() => Command(new SecretLetterQuestAcceptCommandBody());

    void OnEventResSecretLetterQuestAccept(int nReturnCode, SecretLetterQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A51_ERROR_001", 1))
            return;
        SetQuestInfo(responseBody.quest, responseBody.dailyStartCount, responseBody.date);
        EventSecretLetterQuestAccept?.Invoke();
    }

    public override void Complete() => SendSecretLetterQuestComplete();
    public void SendSecretLetterQuestComplete() => Command(new SecretLetterQuestCompleteCommandBody());

    void OnEventResSecretLetterQuestComplete(int nReturnCode, SecretLetterQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The rewards are applied and the quest is cleared before the event, so listeners see the
        // finished state. Auto-play stops only after that, so it is still on while they run.
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        UpdateSecretLetterState(true);
        EventSecretLetterQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, responseBody.acquiredExploitPoint);
        StopAutoPlay(this);
    }

    // Abroad

    /// <summary>Called when the player presses the button.</summary>
    public void StartSecretLetterPickStart() => Ask();

    /// <summary>
    /// Sends the actual request; the button only calls Ask. Both outcomes of the response must be
    /// reported to the base class, hence the else branch below.
    /// </summary>
    public override void InteractionStart() => SendSecretLetterPickStart();
    public void SendSecretLetterPickStart() => Command(new SecretLetterPickStartCommandBody());

    void OnEventResSecretLetterPickStart(int nReturnCode, SecretLetterPickStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A51_ERROR_003", 4))
            OnWorkBegun();
        else
            OnWorkRefused();
    }

    /// <summary>
    /// Sent as an event rather than a command, so no response handler belongs to it.
    /// </summary>
    public void SendSecretLetterPickCancel() => GiveUp(new CEBSecretLetterPickCancelEventBody());

    /// <summary>
    /// The count and grade are stored before the end of the work is announced, as Picked calls
    /// SetPicks first.
    /// </summary>
    void OnEventEvtSecretLetterPickCompleted(SEBSecretLetterPickCompletedEventBody eventBody) =>
        Picked(eventBody.pickCount, eventBody.pickedLetterGrade);
    void OnEventEvtSecretLetterPickCanceled(SEBSecretLetterPickCanceledEventBody eventBody) => OnWorkCanceled();
    /// <summary>
    /// Changes only the nation on offer. A quest already accepted keeps its own TargetNationId.
    /// </summary>
    void OnEventEvtSecretLetterQuestTargetNationChanged(SEBSecretLetterQuestTargetNationChangedEventBody eventBody) =>
        SecretLetterQuestTargetNationId = eventBody.targetNationId;

    /// <summary>
    /// Gives an empty text for an unknown nation, so the quest texts can still be formatted.
    /// </summary>
    static string NameOf(int nNationId) => CsGameData.Instance.GetNation(nNationId)?.Name ?? "";

    /// <summary>
    /// True only until the first pick, which moves the state on to Executed or Completed.
    /// </summary>
    public bool IsAccepted => m_enState == EnAbroadState.Accepted;

    public override int TargetNation => TargetNationId;

    // Other heroes

    void OnEventEvtHeroSecretLetterPickStarted(SEBHeroSecretLetterPickStartedEventBody eventBody) =>
        EventHeroSecretLetterPickStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroSecretLetterPickCompleted(SEBHeroSecretLetterPickCompletedEventBody eventBody) =>
        EventHeroSecretLetterPickCompleted?.Invoke(eventBody.heroId, eventBody.pickedLetterGrade);
    void OnEventEvtHeroSecretLetterPickCanceled(SEBHeroSecretLetterPickCanceledEventBody eventBody) =>
        EventHeroSecretLetterPickCanceled?.Invoke(eventBody.heroId);
    void OnEventEvtHeroSecretLetterQuestCompleted(SEBHeroSecretLetterQuestCompletedEventBody eventBody) =>
        EventHeroSecretLetterQuestCompleted?.Invoke(eventBody.heroId);
}
