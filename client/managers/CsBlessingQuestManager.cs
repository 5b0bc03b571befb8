/*
 * Keeps four lists: blessing quests to answer, blessings received, and prospect quests in which
 * the hero is the owner or the target. Server events add entries and update them, while responses
 * to the hero's own commands remove what has been used up. Because a response doesn't name the
 * entry it concerns, the Send methods note its id through Command and the handler reads it back.
 * Owner and target quests follow the same course, so Take, Complete and Fail are written once and
 * are given the list or quest and the event to raise. State changes before the event in each case.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Blessings sent and received, and prospect quests, which link two heroes until one of them reaches a certain level.</summary>
[Properties]
public partial class CsBlessingQuestManager : CsManager
{
    /// <summary>
    /// Grows with OnEventEvtBlessingQuestStarted. An entry leaves when its blessing has been sent,
    /// or when the whole list is deleted.
    /// </summary>
    readonly List<CsHeroBlessingQuest> m_listCsHeroBlessingQuest = [];
    /// <summary>
    /// Quests the hero began by sending a blessing. Later changes come as events that carry only an
    /// instance id, so this list is where the quest is found again.
    /// </summary>
    [As("HeroProspectQuestOwnerList")] readonly List<CsHeroProspectQuest> m_listCsHeroProspectQuestOwner = [];
    /// <summary>
    /// Quests in which the hero is the one whose level counts. They arrive at login or through
    /// OnEventEvtTargetProspectQuestStarted.
    /// </summary>
    [As("HeroProspectQuestTargetList")] readonly List<CsHeroProspectQuest> m_listCsHeroProspectQuestTarget = [];
    [As("HeroBlessingReceivedList")] readonly List<CsHeroBlessing> m_listCsHeroBlessingReceived = [];

    // Arguments of the last command.
    [As(null)] long m_lQuestId;
    /// <summary>
    /// Id of the received blessing whose reward was requested; the handler removes that blessing
    /// and passes the id to listeners.
    /// </summary>
    [As(null)] long m_lInstanceId;
    /// <summary>
    /// Shared by the owner and the target reward commands. The response handler knows which of the
    /// two lists to search, so the id alone is enough.
    /// </summary>
    [As(null)] Guid m_guidInstanceId;

    public static CsBlessingQuestManager Instance => CsSingleton<CsBlessingQuestManager>.GetInstance();

    /// <summary>
    /// Carries the id of a blessing quest that has already left the list, so GetHeroBlessingQuest
    /// can't be used to look it up.
    /// </summary>
    public event Delegate<long>? EventBlessingQuestBlessingSend;
    public event Delegate? EventBlessingQuestDeleteAll;
    public event Delegate<long>? EventBlessingRewardReceive;
    public event Delegate? EventBlessingDeleteAll;
    public event Delegate? EventOwnerProspectQuestRewardReceive;
    public event Delegate? EventOwnerProspectQuestRewardReceiveAll;
    public event Delegate? EventTargetProspectQuestRewardReceive;
    public event Delegate? EventTargetProspectQuestRewardReceiveAll;
    public event Delegate? EventBlessingQuestStarted;
    public event Delegate? EventBlessingReceived;
    /// <summary>
    /// The quest is still in its list at this point and stays there until its reward is received.
    /// </summary>
    public event Delegate<CsHeroProspectQuest>? EventOwnerProspectQuestCompleted;
    /// <summary>
    /// The quest has already been removed, so the argument is the listener's way to learn which one
    /// failed.
    /// </summary>
    public event Delegate<CsHeroProspectQuest>? EventOwnerProspectQuestFailed;
    public event Delegate<CsHeroProspectQuest>? EventOwnerProspectQuestTargetLevelUpdated;
    public event Delegate<CsHeroProspectQuest>? EventTargetProspectQuestStarted;
    public event Delegate<CsHeroProspectQuest>? EventTargetProspectQuestCompleted;
    public event Delegate<CsHeroProspectQuest>? EventTargetProspectQuestFailed;

    public override void Login(HeroLoginResponseBody login) =>
        Init(ownerProspectQuests: login.ownerProspectQuests, targetProspectQuests: login.targetProspectQuests);

    /// <summary>Only the prospect quests come with the login; the server sends the rest right after it.</summary>
    public void Init(PDHeroProspectQuest[]? ownerProspectQuests, PDHeroProspectQuest[]? targetProspectQuests)
    {
        Subscribe();
        // Null counts as an empty array, here and for the target quests, so old entries are
        // dropped either way.
        m_listCsHeroProspectQuestOwner.Refill((ownerProspectQuests ?? []).Select(quest => new CsHeroProspectQuest(quest)));
        m_listCsHeroProspectQuestTarget.Refill((targetProspectQuests ?? []).Select(quest => new CsHeroProspectQuest(quest)));
    }

    public CsHeroBlessingQuest? GetHeroBlessingQuest(long lId) => m_listCsHeroBlessingQuest.Find(lId, quest => quest.Id);
    public CsHeroBlessing? GetHeroBlessing(long lInstanceId) =>
        m_listCsHeroBlessingReceived.Find(lInstanceId, blessing => blessing.InstanceId);
    /// <summary>
    /// Gives null for an unknown id. The handlers for completion and level changes rely on this to
    /// ignore events about quests that aren't in the list.
    /// </summary>
    public CsHeroProspectQuest? GetHeroProspectQuestOwner(Guid guidId) =>
        m_listCsHeroProspectQuestOwner.Find(guidId, quest => quest.InstanceId);
    public CsHeroProspectQuest? GetHeroProspectQuestTarget(Guid guidId) =>
        m_listCsHeroProspectQuestTarget.Find(guidId, quest => quest.InstanceId);

    /// <summary>Whether a prospect quest is completed and its reward hasn't been claimed.</summary>
    public bool CheckProspectQuest() =>
        m_listCsHeroProspectQuestOwner.Exists(quest => quest.IsCompleted)
        || m_listCsHeroProspectQuestTarget.Exists(quest => quest.IsCompleted);

    // Sending blessings

    public void SendBlessingQuestBlessingSend(long lQuestId, int nBlessingId) =>
        Command(new BlessingQuestBlessingSendCommandBody { questId = lQuestId, blessingId = nBlessingId }, () => m_lQuestId = lQuestId);

    void OnEventResBlessingQuestBlessingSend(int nReturnCode, BlessingQuestBlessingSendResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A141_ERROR_001", 7))
            return;
        (MyHero.Gold, MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.gold, responseBody.ownDia, responseBody.unOwnDia);
        MergeSlots(responseBody.changedInventorySlots);
        // The quest is used up by one blessing. The id comes from the request, which is why it
        // must be noted when sending.
        m_listCsHeroBlessingQuest.RemoveFirst(m_lQuestId, quest => quest.Id);
        // Not every blessing leads to a prospect quest. When one does, the hero is its owner, and
        // it comes with this response and not as a separate event.
        if (responseBody.newProspectQuest != null)
            m_listCsHeroProspectQuestOwner.Add(new(responseBody.newProspectQuest));
        EventBlessingQuestBlessingSend?.Invoke(m_lQuestId);
    }

    public void SendBlessingQuestDeleteAll() => Command(new BlessingQuestDeleteAllCommandBody());

    void OnEventResBlessingQuestDeleteAll(int nReturnCode, BlessingQuestDeleteAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Cleared only after the server has agreed, so a failed request leaves the quests in
        // place.
        m_listCsHeroBlessingQuest.Clear();
        EventBlessingQuestDeleteAll?.Invoke();
    }

    void OnEventEvtBlessingQuestStarted(SEBBlessingQuestStartedEventBody eventBody)
    {
        m_listCsHeroBlessingQuest.Add(new(eventBody.quest));
        EventBlessingQuestStarted?.Invoke();
    }

    /// <summary>
    /// Shows the sender's name in a toast and changes none of the lists.
    /// </summary>
    void OnEventEvtBlessingThanksMessageReceived(SEBBlessingThanksMessageReceivedEventBody eventBody) =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, string.Format(Text("A108_TXT_02014"), eventBody.senderName));

    // Receiving blessings

    public bool SendBlessingRewardReceive(long lInstanceId) =>
        Command(new BlessingRewardReceiveCommandBody { instanceId = lInstanceId }, () => m_lInstanceId = lInstanceId);

    void OnEventResBlessingRewardReceive(int nReturnCode, BlessingRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A142_ERROR_001", 1))
            return;
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (responseBody.gold, responseBody.maxGold);
        // Happens whatever the friend application below results in: the reward has been received,
        // so the blessing goes.
        m_listCsHeroBlessingReceived.RemoveFirst(m_lInstanceId, blessing => blessing.InstanceId);
        // Receiving the reward can also send a friend application. 0 means it was made and is
        // added to the friend list. From 1 to 5 a toast explains why not, with a key that ends 2
        // higher: 1 gives A142_ERROR_00103 and 5 gives A142_ERROR_00107. Other values are passed
        // over in silence.
        if (responseBody.friendApplicationResult == 0)
            CsFriendManager.Instance.FriendApplicationList.Add(new(responseBody.friendAppication));
        else if (responseBody.friendApplicationResult is >= 1 and <= 5)
            Toast($"A142_ERROR_0010{responseBody.friendApplicationResult + 2}");
        // Raised even if the friend application was refused, since that doesn't affect the reward.
        EventBlessingRewardReceive?.Invoke(m_lInstanceId);
    }

    public void SendBlessingDeleteAll() => Command(new BlessingDeleteAllCommandBody());

    void OnEventResBlessingDeleteAll(int nReturnCode, BlessingDeleteAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        m_listCsHeroBlessingReceived.Clear();
        EventBlessingDeleteAll?.Invoke();
    }

    void OnEventEvtBlessingReceived(SEBBlessingReceivedEventBody eventBody)
    {
        m_listCsHeroBlessingReceived.Add(new(eventBody.blessing));
        EventBlessingReceived?.Invoke();
    }

    // Rewards of completed prospect quests

    public void SendOwnerProspectQuestRewardReceive(Guid guidInstanceId) =>
        Send(new OwnerProspectQuestRewardReceiveCommandBody { instanceId = guidInstanceId }, guidInstanceId);
    /// <summary>
    /// Has the same shape as the owner's command, but the body type differs, and with it the
    /// response handler that looks in the target list.
    /// </summary>
    public void SendTargetProspectQuestRewardReceive(Guid guidInstanceId) =>
        Send(new TargetProspectQuestRewardReceiveCommandBody { instanceId = guidInstanceId }, guidInstanceId);
    /// <summary>
    /// Notes no id, because the response lists the quests whose rewards were received.
    /// </summary>
    public bool SendOwnerProspectQuestRewardReceiveAll() => Command(new OwnerProspectQuestRewardReceiveAllCommandBody());
    public bool SendTargetProspectQuestRewardReceiveAll() => Command(new TargetProspectQuestRewardReceiveAllCommandBody());

    void Send(CommandBody body, Guid guidInstanceId) => Command(body, () => m_guidInstanceId = guidInstanceId);

    /// <summary>
    /// Wraps the one noted id in an array, so that Take can serve single rewards and whole batches
    /// alike.
    /// </summary>
    void OnEventResOwnerProspectQuestRewardReceive(int nReturnCode, OwnerProspectQuestRewardReceiveResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A143_ERROR_001", 1))
            Take(
                m_listCsHeroProspectQuestOwner,
                [m_guidInstanceId],
                responseBody.changedInventorySlots,
                EventOwnerProspectQuestRewardReceive
            );
    }

    void OnEventResTargetProspectQuestRewardReceive(int nReturnCode, TargetProspectQuestRewardReceiveResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A143_ERROR_003", 1))
            Take(
                m_listCsHeroProspectQuestTarget,
                [m_guidInstanceId],
                responseBody.changedInventorySlots,
                EventTargetProspectQuestRewardReceive
            );
    }

    /// <summary>
    /// Removes the quests the server names and not all completed ones, so a quest whose reward
    /// wasn't given stays available.
    /// </summary>
    void OnEventResOwnerProspectQuestRewardReceiveAll(int nReturnCode, OwnerProspectQuestRewardReceiveAllResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Take(
                m_listCsHeroProspectQuestOwner,
                responseBody.receivedInstanceIds,
                responseBody.changedInventorySlots,
                EventOwnerProspectQuestRewardReceiveAll
            );
    }

    void OnEventResTargetProspectQuestRewardReceiveAll(int nReturnCode, TargetProspectQuestRewardReceiveAllResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Take(
                m_listCsHeroProspectQuestTarget,
                responseBody.receivedInstanceIds,
                responseBody.changedInventorySlots,
                EventTargetProspectQuestRewardReceiveAll
            );
    }

    /// <summary>
    /// Last step of the four reward responses. The caller picks the list, so an id is never looked
    /// for among the quests of the other role.
    /// </summary>
    static void Take(List<CsHeroProspectQuest> list, Guid[] aguidTaken, PDInventorySlot[] slots, Delegate? tell)
    {
        // The items are merged first, so that listeners see the rewards in the inventory and the
        // quests gone.
        MergeRewards(slots);
        // An empty array removes nothing, and ids that aren't in the list do no harm.
        list.RemoveAll(quest => aguidTaken.Contains(quest.InstanceId));
        tell?.Invoke();
    }

    // Progress of prospect quests

    void OnEventEvtOwnerProspectQuestCompleted(SEBOwnerProspectQuestCompletedEventBody eventBody) =>
        Complete(GetHeroProspectQuestOwner(eventBody.instanceId), EventOwnerProspectQuestCompleted);
    void OnEventEvtTargetProspectQuestCompleted(SEBTargetProspectQuestCompletedEventBody eventBody) =>
        Complete(GetHeroProspectQuestTarget(eventBody.instanceId), EventTargetProspectQuestCompleted);

    /// <summary>
    /// The caller does the lookup and may pass null; then nothing changes and listeners aren't
    /// told.
    /// </summary>
    static void Complete(CsHeroProspectQuest? quest, Delegate<CsHeroProspectQuest>? tell)
    {
        if (quest == null)
            return;
        // Only sets the flag. The quest has to stay in the list, as CheckProspectQuest looks there
        // for rewards to claim and Take removes it later.
        quest.IsCompleted = true;
        tell?.Invoke(quest);
    }

    void OnEventEvtOwnerProspectQuestFailed(SEBOwnerProspectQuestFailedEventBody eventBody) =>
        Fail(m_listCsHeroProspectQuestOwner, eventBody.instanceId, EventOwnerProspectQuestFailed);
    void OnEventEvtTargetProspectQuestFailed(SEBTargetProspectQuestFailedEventBody eventBody) =>
        Fail(m_listCsHeroProspectQuestTarget, eventBody.instanceId, EventTargetProspectQuestFailed);

    /// <summary>
    /// Unlike a completed quest, a failed one leaves at once, because it has no reward to wait for.
    /// </summary>
    static void Fail(List<CsHeroProspectQuest> list, Guid guidId, Delegate<CsHeroProspectQuest>? tell)
    {
        // Listeners are told only if the quest was found and removed, so a repeated event for the
        // same id has no effect.
        if (list.Find(guidId, quest => quest.InstanceId) is { } quest && list.Remove(quest))
            tell?.Invoke(quest);
    }

    void OnEventEvtOwnerProspectQuestTargetLevelUpdated(SEBOwnerProspectQuestTargetLevelUpdatedEventBody eventBody)
    {
        if (GetHeroProspectQuestOwner(eventBody.instanceId) is not { } quest)
            return;
        // Changes the quest in place. It doesn't decide whether the goal is reached: completion
        // comes as an event of its own.
        quest.TargetLevel = eventBody.targetLevel;
        EventOwnerProspectQuestTargetLevelUpdated?.Invoke(quest);
    }

    void OnEventEvtTargetProspectQuestStarted(SEBTargetProspectQuestStartedEventBody eventBody)
    {
        // The same object goes into the list and to the listeners, so one that keeps it will see
        // IsCompleted change later.
        var quest = new CsHeroProspectQuest(eventBody.quest);
        m_listCsHeroProspectQuestTarget.Add(quest);
        EventTargetProspectQuestStarted?.Invoke(quest);
    }
}
