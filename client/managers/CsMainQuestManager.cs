/*
 * Keeps the hero's place in the main quest chain: the current quest, its state and the progress
 * count. Login restores them from the server's record; after that, accepting, progress and
 * completion each arrive as a server message that changes the state first and then raises an
 * event. A quest runs from None through Accepted to Executed, and its completion moves on to the
 * next quest in state None. Quests without a start or completion NPC are accepted or completed by
 * the manager itself, which is where auto-play joins in.
 */
using System.Globalization;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The main quest: a chain of quests, played one at a time. After the last one, the manager keeps it with the state Completed, and the
/// chain counts as one quest further.
/// </summary>
[Properties]
public partial class CsMainQuestManager : CsQuestManager
{
    public static CsMainQuestManager Instance => CsSingleton<CsMainQuestManager>.GetInstance();

    /// <summary>
    /// Null if the game data holds no quests, so the members below have to cope with a missing
    /// quest.
    /// </summary>
    CsMainQuest? m_csMainQuest;
    /// <summary>
    /// Belongs to m_csMainQuest and changes together with it: Executed means that the target count
    /// is reached but the completion isn't confirmed yet.
    /// </summary>
    EnMainQuestState m_enMainQuestState;
    int m_nProgressCount;

    /// <summary>The quest was finished in a dungeon and is completed once the hero is back on a continent.</summary>
    bool m_bWaitMainQuestComplete;
    [As(null)] bool m_bDungeonJustAccepted;

    // Where the hero left the quest's cart
    int m_nCartContinentId;
    long m_lCartInstanceId;
    Vector3 m_vtCartPosition;
    float m_flCartRotationY;

    public event Delegate? EventNextAutoPlay;
    public event Delegate<int, long[]>? EventAccepted;
    public event Delegate<int>? EventExecuteDataUpdated;
    public event Delegate<CsMainQuest, bool, long>? EventCompleted;

    /// <summary>Stays subscribed for as long as the program runs, no matter who is logged in.</summary>
    public CsMainQuestManager() => Subscribe();

    public override void Login(HeroLoginResponseBody login) => Init(login.currentMainQuest);

    /// <summary>
    /// UnInit runs before the record is looked at. Without a record only the quest is set here, so
    /// state and progress are what UnInit left. A completed record moves on to the following quest,
    /// and an open one is resumed. An unknown number is only logged.
    /// </summary>
    public void Init(PDHeroMainQuest? currentMainQuest)
    {
        UnInit();
        if (currentMainQuest == null)
            m_csMainQuest = CsGameData.Instance.MainQuestList.FirstOrDefault();
        else if (currentMainQuest.completed)
            MoveOn(currentMainQuest.no);
        else if (Quest(currentMainQuest.no) is { } quest)
            Resume(quest, currentMainQuest);
        else
            Log.Error($"CsMainQuestManager: there is no main quest {currentMainQuest.no}");
    }

    void Resume(CsMainQuest quest, PDHeroMainQuest record)
    {
        (m_csMainQuest, m_nProgressCount) = (quest, record.progressCount);
        // The state isn't in the record but follows from the count: with a target of 5, a progress
        // of 4 gives Accepted and 5 gives Executed. A target of 0 gives Executed at once, as it
        // does when accepting.
        m_enMainQuestState = record.progressCount < quest.TargetCount ? EnMainQuestState.Accepted : EnMainQuestState.Executed;
        SaveMainQuestCart(
            record.cartContinentId,
            record.cartInstanceId,
            CsMrvnSession.Translate(record.cartPosition),
            record.cartRotationY
        );
    }

    /// <summary>
    /// Relies on consecutive quest numbers. If the last quest is 10, moving on from 9 selects quest
    /// 10 with None; moving on from 10 finds no quest 11, so quest 10 stays with Completed.
    /// </summary>
    void MoveOn(int nFromNo)
    {
        m_nProgressCount = 0;
        (m_csMainQuest, m_enMainQuestState) = Quest(nFromNo + 1) is { } next
            ? (next, EnMainQuestState.None)
            : (Quest(nFromNo), EnMainQuestState.Completed);
    }

    static CsMainQuest? Quest(int nNo) => CsGameData.Instance.GetMainQuest(nNo);

    public CsMainQuest? PrevMainQuest => m_csMainQuest == null ? null : Quest(m_csMainQuest.MainQuestNo - 1);

    /// <summary>A response is pending.</summary>
    public bool ResponseReady => WaitResponse;
    public bool IsAccepted => m_enMainQuestState is EnMainQuestState.Accepted or EnMainQuestState.Executed;
    public bool IsExecuted => m_enMainQuestState == EnMainQuestState.Executed;
    public bool IsKillAccepted =>
        m_enMainQuestState == EnMainQuestState.Accepted && m_csMainQuest is { MainQuestType: EnMainQuestType.Kill };

    /// <summary>
    /// A missing quest or hero counts as available, so only a known hero below the required level
    /// is held back.
    /// </summary>
    public bool IsMainQuestLevelAvailable =>
        m_csMainQuest == null || CsGameData.Instance.MyHeroInfo is not { } hero || hero.Level >= m_csMainQuest.RequiredHeroLevel;

    /// <summary>
    /// The NPC depends on the state, so the same NPC can match before accepting and no longer match
    /// afterwards.
    /// </summary>
    public bool IsMainQuestNpc(int nNpcId) => IsMainQuestLevelAvailable && CurrentNpc is { } npc && npc.NpcId == nNpcId;

    /// <summary>The NPC that the quest currently leads to.</summary>
    public CsNpcInfo? CurrentNpc => m_enMainQuestState switch
    {
        EnMainQuestState.None => m_csMainQuest?.StartNpc,
        EnMainQuestState.Accepted => m_csMainQuest?.TargetNpc,
        EnMainQuestState.Executed => m_csMainQuest?.CompletionNpc,
        _ => null,
    };

    /// <summary>
    /// Only true while Accepted: once the count is reached, the object no longer belongs to the
    /// running quest.
    /// </summary>
    public bool IsInteractionQuest(int nObjectId) => m_enMainQuestState == EnMainQuestState.Accepted
        && m_csMainQuest is { MainQuestType: EnMainQuestType.Interaction, TargetContinentObject: { } target }
        && target.ObjectId == nObjectId;

    /// <summary>Whether the hero has already used such an object for the main quest.</summary>
    public bool HasUsed(int nObjectId) =>
        CsGameData.Instance.MainQuestList.Exists(quest => quest.TargetContinentObject?.ObjectId == nObjectId && HasDone(quest.MainQuestNo));

    /// <summary>Whether the hero has done what the quest asked for, even if nobody has said thank you yet.</summary>
    public bool HasDone(int nQuestNo) => HasCompleted(nQuestNo) || IsExecuted && nQuestNo == m_csMainQuest?.MainQuestNo;

    /// <summary>
    /// Compares numbers only: during quest 5, quest 4 gives true and quest 5 gives false. Without a
    /// current quest the comparison with null gives false.
    /// </summary>
    public bool HasCompleted(int nQuestNo) => nQuestNo < m_csMainQuest?.MainQuestNo;

    /// <summary>Returns whether the hero has just accepted a quest that leads into a dungeon, and clears the flag.</summary>
    public bool ConsumeDungeonJustAccepted()
    {
        (var bJustAccepted, m_bDungeonJustAccepted) = (m_bDungeonJustAccepted, false);
        // The tuple above reads the flag before clearing it, so a second call returns false until
        // another dungeon quest is accepted.
        return bJustAccepted;
    }

    public void SaveMainQuestCart(int nContinentId, long lInstanceId, Vector3 vtPosition, float flRotationY) =>
        (m_nCartContinentId, m_lCartInstanceId, m_vtCartPosition, m_flCartRotationY) = (nContinentId, lInstanceId, vtPosition, flRotationY);

    // Accepting

    public void Accept()
    {
        if (m_enMainQuestState is EnMainQuestState.None or EnMainQuestState.Completed)
            SendMainQuestAccept();
    }

    public void SendMainQuestAccept()
    {
        // A second request while a response is pending would ask for the same quest twice.
        if (WaitResponse || m_csMainQuest == null)
            return;
        // Auto-play can't get past a quest that the hero's level doesn't allow, so it stops
        // instead of sending.
        if (IsMainQuestLevelAvailable)
            Command(new MainQuestAcceptCommandBody { mainQuestNo = m_csMainQuest.MainQuestNo });
        else
            StopAutoPlay(this);
    }

    void OnEventResMainQuestAccept(int nReturnCode, MainQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A12_ERROR_001", 3) || m_csMainQuest == null)
            return;
        MyHero.CartInstance = responseBody.cartInst ?? MyHero.CartInstance; // the hero may be driving another quest's cart
        // With nothing to count, no progress message is needed to reach the target, so the quest
        // goes straight to Executed.
        m_enMainQuestState = m_csMainQuest.TargetCount == 0 ? EnMainQuestState.Executed : EnMainQuestState.Accepted;
        m_bDungeonJustAccepted = m_csMainQuest.MainQuestType == EnMainQuestType.Dungeon;
        // Only an id above 0 means a transformation. Otherwise the HP values are simply copied.
        if (responseBody.transformationMonsterId > 0)
            MyHero.TurnIntoMonster(responseBody.maxHP, responseBody.hp);
        else
            (MyHero.MaxHp, MyHero.Hp) = (responseBody.maxHP, responseBody.hp);
        EventAccepted?.Invoke(responseBody.transformationMonsterId, responseBody.removedAbnormalStateEffects);
    }

    // Progress

    void OnEventEvtMainQuestUpdated(SEBMainQuestUpdatedEventBody eventBody)
    {
        // Progress for a quest other than the current one, such as one already left behind, must
        // not overwrite the count.
        if (m_csMainQuest == null || eventBody.mainQuestNo != m_csMainQuest.MainQuestNo)
            return;
        m_nProgressCount = eventBody.progressCount;
        if (m_nProgressCount >= m_csMainQuest.TargetCount)
        {
            // Reports the target only once. With a target of 3, the counts 1, 2 and 3 raise the
            // event, and 3 sets Executed; a further 3 ends here, which also keeps CompleteByItself
            // from running again.
            if (IsExecuted)
                return;
            m_enMainQuestState = EnMainQuestState.Executed;
        }
        EventExecuteDataUpdated?.Invoke(m_nProgressCount);
        if (IsExecuted && m_csMainQuest.CompletionNpc == null)
            CompleteByItself();
    }

    void CompleteByItself()
    {
        // Completion is only sent on a continent. Anywhere else, or with no IngameManagement, the
        // flag keeps it until Complete is called.
        if (CsIngameData.Instance.IngameManagement?.IsContinent() == true)
            SendMainQuestComplete();
        else
            m_bWaitMainQuestComplete = true;
    }

    // Completing

    public void Complete()
    {
        // Callers may call this at any time: it does nothing unless a completion was postponed or
        // the quest is Executed.
        if (!m_bWaitMainQuestComplete && !IsExecuted)
            return;
        m_bWaitMainQuestComplete = false;
        SendMainQuestComplete();
    }

    public void SendMainQuestComplete()
    {
        if (m_csMainQuest != null)
            Command(new MainQuestCompleteCommandBody { mainQuestNo = m_csMainQuest.MainQuestNo });
    }

    void OnEventResMainQuestComplete(int nReturnCode, MainQuestCompleteResponseBody responseBody)
    {
        // The finished quest is kept in a local variable because MoveOn replaces m_csMainQuest,
        // while the cart, the event and the auto-play check still need the old one.
        if (!WasCompleted(nReturnCode, "A12_ERROR_002", 4) || m_csMainQuest is not { } quest)
            return;
        CsConfiguration.Instance.SendFirebaseLogEvent("mainQuest_complete", quest.MainQuestNo.ToString(CultureInfo.InvariantCulture));
        if (quest.MainQuestType == EnMainQuestType.Cart)
            CsCartManager.Instance.RemoveMyCart();
        MoveOn(quest.GetMainQuestNo());
        // Has to run before TakeRewards, which overwrites MyHero.RankNo; afterwards the step from
        // rank 0 to 1 could no longer be seen.
        if (MyHero.RankNo == 0 && responseBody.rankNo == 1)
            MyHero.UpdateRankSkill(responseBody.rankNo);
        // Comes before the level check below, so that a level gained by this very reward counts
        // for the next quest.
        var bLevelUp = TakeRewards(responseBody);
        EventCompleted?.Invoke(quest, bLevelUp, responseBody.acquiredExp);
        // The type is that of the finished quest, but state and required level are already those
        // of the next one. Auto-play ends after a dungeon, at the end of the chain, or if the
        // hero's level is too low.
        if (
            quest.MainQuestType == EnMainQuestType.Dungeon || m_enMainQuestState == EnMainQuestState.Completed || !IsMainQuestLevelAvailable
        )
            StopAutoPlay(this);
        else
            NextAutoPlay();
    }

    static bool TakeRewards(MainQuestCompleteResponseBody body)
    {
        (MyHero.Gold, MyHero.RankNo) = (body.gold, body.rankNo);
        MyHero.AddHeroMainGears(body.rewardMainGears, bClearAll: false, bEvent: true, bShowRewardAcquire: false);
        MyHero.AddHeroSubGears(body.rewardSubGears, bClearAll: false, bEvent: true);
        MergeSlots(body.changedInventorySlots);
        MyHero.AddHeroMounts(body.rewardMounts, false);
        TakeCards(body.changedCreatureCards);
        (CsAccomplishmentManager.Instance.MaxGold, CsAccomplishmentManager.Instance.MaxAcquisitionMainGearGrade) = (
            body.maxGold,
            body.maxAcquisitionMainGearGrade
        );
        // Only a single rewarded mount is equipped; with none or several, nothing is sent.
        // WhenFree gets the command because this code runs while a response is being handled.
        if (body.rewardMounts is [var mount])
            CsCommandEventManager.Instance.WhenFree(() => CsCommandEventManager.Instance.SendMountEquip(mount.mountId));
        return ApplyExp(body.level, body.exp, body.maxHp, body.hp);
    }

    static void TakeCards(PDHeroCreatureCard[] cards)
    {
        CsCreatureCardManager.Instance.AddHeroCreatureCards(cards);
        CsGameEventUIToUI.Instance.OnEventGetHeroCreatureCard([.. cards.Select(card => new CsHeroCreatureCard(card))]);
    }

    // Auto-play

    protected override bool IsPlayable => m_csMainQuest != null;

    /// <summary>
    /// An executed quest without a completion NPC has nowhere to walk to, so it is completed at
    /// once. The state Executed is only set with a quest present, hence the "!".
    /// </summary>
    protected override void OnAutoPlayStarting()
    {
        if (IsExecuted && m_csMainQuest!.CompletionNpc == null)
            SendMainQuestComplete();
        else
            AcceptWithoutNpc();
    }

    /// <summary>Accepts the next quest if it has no quest giver. This also happens without auto-play.</summary>
    public void NextAutoPlay()
    {
        if (WaitResponse || m_enMainQuestState != EnMainQuestState.None)
            return;
        AcceptWithoutNpc();
        // Raised even if AcceptWithoutNpc sent nothing because the quest has a start NPC:
        // auto-play then has to go there.
        EventNextAutoPlay?.Invoke();
    }

    void AcceptWithoutNpc()
    {
        if (m_enMainQuestState == EnMainQuestState.None && m_csMainQuest is { StartNpc: null })
            SendMainQuestAccept();
    }
}
