/*
 * Tracks the hero's biographies and moves their quests along, by request and by itself. Each entry
 * holds only its latest quest, and the next one is found by adding 1 to that quest's number.
 * Commands go out through Send, which notes the ids that the response handlers need. When a
 * biography starts, a quest is completed or progress arrives, GoOnByThemselves gives each
 * biography a turn to accept or complete a quest that needs no NPC. Those requests lead to further
 * responses, so a chain of such quests can run without the player.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Biographies: life stories that are unlocked by an item and played quest by quest. Several can be active at a time.</summary>
[Properties]
public partial class CsBiographyManager : CsQuestManager<int>
{
    /// <summary>
    /// Values of a quest's Type. They have to be constants, because the patterns in
    /// IsInteractionQuest and in the accept handler match against them.
    /// </summary>
    public const int Move = 1, Hunt = 2, Interaction = 3, Conversation = 4, Dungeon = 5;

    /// <summary>
    /// Init leaves out entries whose Biography is null, since GetAcceptableQuest and
    /// GetNextBiographyQuest use it without a check. Completed biographies stay in the list, so
    /// code that wants active ones has to test Completed.
    /// </summary>
    readonly List<CsHeroBiography> m_listCsHeroBiography = [];

    /// <summary>The biography that was opened last.</summary>
    int m_nOpenedBiographyId;

    /// <summary>Arguments of the last command.</summary>
    [As(null)] int m_nBiographyId;
    /// <summary>
    /// Stays 0 for commands that concern a whole biography, because Send resets it each time.
    /// </summary>
    [As(null)] int m_nQuestNo;

    public static CsBiographyManager Instance => CsSingleton<CsBiographyManager>.GetInstance();

    public event Delegate<CsBiography>? EventBiographyStart;
    public event Delegate<int>? EventBiographyComplete;
    /// <summary>
    /// Carries the biography's id, not the quest's number. Listeners get the quest from
    /// GetHeroBiographyQuest.
    /// </summary>
    public event Delegate<int>? EventBiographyQuestAccept;
    /// <summary>
    /// Arguments are whether the hero levelled up, the experience gained and the biography's id.
    /// </summary>
    public event Delegate<bool, long, int>? EventBiographyQuestComplete;
    public event Delegate<int>? EventBiographyQuestMoveObjectiveComplete;
    public event Delegate<int>? EventBiographyQuestNpcConversationComplete;
    public event Delegate<int>? EventBiographyQuestProgressCountsUpdated;

    public override void Login(HeroLoginResponseBody login) => Init(login.biographies);

    public void Init(PDHeroBiography[]? biographies)
    {
        Subscribe();
        // A null array counts as empty, so the list is cleared even if the login brings no
        // biographies.
        m_listCsHeroBiography.Refill(
            (biographies ?? []).Select(biography => new CsHeroBiography(biography)).Where(held => held.Biography != null)
        );
        // Needs the filled list. It picks up quests that were left ready to accept or complete
        // when the hero last played.
        GoOnByThemselves();
    }

    // Looking up

    public CsHeroBiography? GetHeroBiography(int nBiographyId) =>
        m_listCsHeroBiography.Find(nBiographyId, biography => biography.BiographyId);

    /// <summary>
    /// Null has two meanings here: the hero doesn't hold the biography, or holds it but hasn't
    /// accepted a quest yet.
    /// </summary>
    public CsHeroBiographyQuest? GetHeroBiographyQuest(int nBiographyId) => GetHeroBiography(nBiographyId)?.HeroBiograhyQuest;

    /// <summary>
    /// Gives 0 while auto play is off, so a single comparison with a biography's id tells both that
    /// auto play is on and that it plays this one.
    /// </summary>
    public int AutoBiographyId => m_bAuto ? m_autoKey : 0;

    /// <summary>The quest that the hero can accept now: the first one, or the one after a completed quest.</summary>
    public CsBiographyQuest? GetAcceptableQuest(int nBiographyId) => GetHeroBiography(nBiographyId) is not { Completed: false } held ? null
        : held.HeroBiograhyQuest is not { } quest ? held.Biography!.GetBiographyQuest(1)
        : quest.Completed ? GetNextBiographyQuest(nBiographyId) : null;

    /// <summary>
    /// Looks one number ahead: after quest 2 it asks for quest 3, and null means there is none. It
    /// doesn't check whether the current quest is completed, so callers that care must do so.
    /// </summary>
    public CsBiographyQuest? GetNextBiographyQuest(int nBiographyId) =>
        GetHeroBiography(nBiographyId) is { HeroBiograhyQuest: { } quest } held
            ? held.Biography!.GetBiographyQuest(quest.QuestNo + 1)
            : null;

    /// <summary>The latest quest of each biography, completed or not.</summary>
    public List<CsHeroBiographyQuest> GetAcceptionQuests() =>
        [.. m_listCsHeroBiography.Select(held => held.HeroBiograhyQuest).OfType<CsHeroBiographyQuest>()];

    /// <summary>The quests in progress.</summary>
    public IEnumerable<CsHeroBiographyQuest> RunningQuests =>
        m_listCsHeroBiography
            .Where(held => !held.Completed)
            .Select(held => held.HeroBiograhyQuest)
            .OfType<CsHeroBiographyQuest>()
        .Where(quest => quest is { Completed: false, BiographyQuest: not null });

    /// <summary>
    /// An object stops counting once the quest's task is done, even though the quest is still in
    /// RunningQuests until it is completed.
    /// </summary>
    public bool IsInteractionQuest(int nObjectId) =>
        RunningQuests.Any(quest =>
            !quest.Excuted && quest.BiographyQuest is { Type: Interaction } row && row.TargetContinentObject?.ObjectId == nObjectId
        );

    /// <summary>
    /// True between two quests: the last one is completed and another follows. A biography without
    /// any accepted quest gives no notice, nor does one whose final quest is done.
    /// </summary>
    public static bool CheckBiographyNotice(CsHeroBiography held) =>
        held is { Completed: false, HeroBiograhyQuest: { Completed: true } quest }
        && held.Biography?.GetBiographyQuest(quest.QuestNo + 1) != null;

    public bool CheckBiographyNotices() =>
        CsUIData.Instance.MenuContentOpen((int)EnMenuContentId.Biography) && m_listCsHeroBiography.Exists(CheckBiographyNotice);

    /// <summary>
    /// Depends on the biography and not on a quest, so auto play stays possible in the gap between
    /// two quests.
    /// </summary>
    protected override bool IsPlayable => GetHeroBiography(m_autoKey) is { Completed: false };

    // Biographies

    public void SendBiographyStart(int nBiographyId) => Send(new BiographyStartCommandBody { biographyId = nBiographyId }, nBiographyId);

    /// <summary>
    /// Notes both ids together, so that a quest number from an earlier command can't be paired with
    /// a new biography.
    /// </summary>
    void Send(CommandBody body, int nBiographyId, int nQuestNo = 0) =>
        Command(body, () => (m_nBiographyId, m_nQuestNo) = (nBiographyId, nQuestNo));

    void OnEventResBiographyStart(int nReturnCode, BiographyStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A122_ERROR_001", 2))
            return;
        m_nOpenedBiographyId = m_nBiographyId;
        // Must come before the event and GoOnByThemselves, which both expect to find the new
        // biography in the list.
        m_listCsHeroBiography.Add(new(m_nBiographyId));
        MergeSlots(responseBody.changedInventorySlot);
        EventBiographyStart?.Invoke(CsGameData.Instance.GetBiography(m_nBiographyId)!);
        GoOnByThemselves();
    }

    public void SendBiographyComplete(int nBiographyId) =>
        Send(new BiographyCompleteCommandBody { biographyId = nBiographyId }, nBiographyId);

    void OnEventResBiographyComplete(int nReturnCode, BiographyCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A122_ERROR_002", 2))
            return;
        // Only marks the entry. From then on GetAcceptableQuest offers nothing for it and
        // RunningQuests leaves it out.
        if (GetHeroBiography(m_nBiographyId) is { } held)
            held.Completed = true;
        MergeSlots(responseBody.changedInventorySlots);
        if (AutoBiographyId == m_nBiographyId)
            StopAutoPlay(this);
        EventBiographyComplete?.Invoke(m_nBiographyId);
    }

    // Quests

    public void SendBiographyQuestAccept(int nBiographyId, int nQuestNo) =>
        Send(new BiographyQuestAcceptCommandBody { biographyId = nBiographyId, questNo = nQuestNo }, nBiographyId, nQuestNo);

    void OnEventResBiographyQuestAccept(int nReturnCode, BiographyQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A122_ERROR_003", 3) || GetHeroBiography(m_nBiographyId) is not { } held)
            return;
        // Replaces the previous quest, which is why the list knows only the latest one and earlier
        // ones count as completed by their number.
        held.HeroBiograhyQuest = new(held.Biography, m_nQuestNo);
        // A dungeon quest leads straight out of the continent to its dungeon as soon as it is
        // accepted.
        if (held.HeroBiograhyQuest.BiographyQuest is { Type: Dungeon } quest)
            CsDungeonManager.Instance.ContinentExitForBiographyQuest(quest.TargetDungeonId);
        EventBiographyQuestAccept?.Invoke(m_nBiographyId);
    }

    public void SendBiographyQuestComplete(int nBiographyId, int nQuestNo) =>
        Send(new BiographyQuestCompleteCommandBody { biographyId = nBiographyId, questNo = nQuestNo }, nBiographyId, nQuestNo);

    void OnEventResBiographyQuestComplete(int nReturnCode, BiographyQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A122_ERROR_004", 3))
            return;
        // Copied because the field belongs to the last command, and a listener called below may
        // send another before this method ends.
        var nBiographyId = m_nBiographyId;
        // Has to be set before GoOnByThemselves runs, as GetAcceptableQuest offers the next quest
        // only after a completed one.
        if (GetHeroBiographyQuest(nBiographyId) is { } quest)
            quest.Completed = true;
        // No further quest means the story is over. The biography itself isn't completed yet: the
        // panel is opened for that, and SendBiographyComplete does it later.
        if (GetNextBiographyQuest(nBiographyId) == null)
        {
            if (AutoBiographyId == nBiographyId)
                StopAutoPlay(this);
            CsGameEventUIToUI.Instance.OnEventOpenPanelBiographyComplete(nBiographyId);
        }
        // Runs before the event, which reports whether the experience raised the hero's level.
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventBiographyQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, nBiographyId);
        GoOnByThemselves();
    }

    /// <summary>Accepts quests without a quest giver, and completes those that don't have to be turned in to anyone.</summary>
    void GoOnByThemselves()
    {
        // One turn per biography, because the noted ids have room for one command only. The loop
        // variable is new in each round, so every callback keeps its own biography.
        foreach (var held in m_listCsHeroBiography)
            WhenFree(() => GoOnByItself(held));
    }

    /// <summary>Checks the state only when its turn comes, because an earlier response may have changed it.</summary>
    void GoOnByItself(CsHeroBiography held)
    {
        // Accepting goes first. For example, when quest 1 is completed and quest 2 has no
        // StartNpc, quest 2 is requested here and the completion below is skipped.
        if (GetAcceptableQuest(held.BiographyId) is { StartNpc: null } next)
            SendBiographyQuestAccept(held.BiographyId, next.QuestNo);
        else if (held.HeroBiograhyQuest is { Excuted: true, BiographyQuest.CompletionNpc: null } done)
            SendBiographyQuestComplete(held.BiographyId, done.QuestNo);
    }

    // Progress

    /// <summary>The target area calls this once, when the hero enters it.</summary>
    public void BiographyQuestMoveObjectiveComplete() => WhenFree(SendBiographyQuestMoveObjectiveComplete);
    /// <summary>
    /// Names no biography; the progress counts in the response tell which ones moved on.
    /// </summary>
    public void SendBiographyQuestMoveObjectiveComplete() => Command(new BiographyQuestMoveObjectiveCompleteCommandBody());

    void OnEventResBiographyQuestMoveObjectiveComplete(int nReturnCode, BiographyQuestMoveObjectiveCompleteResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            Update(responseBody.progressCounts, EventBiographyQuestMoveObjectiveComplete);
    }

    public void SendBiographyQuestNpcConversationComplete() => Command(new BiographyQuestNpcConversationCompleteCommandBody());

    void OnEventResBiographyQuestNpcConversationComplete(int nReturnCode, BiographyQuestNpcConversationCompleteResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            Update(responseBody.progressCounts, EventBiographyQuestNpcConversationComplete);
    }

    void OnEventEvtBiographyQuestProgressCountsUpdated(SEBBiographyQuestProgressCountsUpdatedEventBody eventBody) =>
        Update(eventBody.progressCounts, EventBiographyQuestProgressCountsUpdated);

    /// <summary>
    /// Shared by the two objective responses and the server's own progress event, which differ only
    /// in the event they raise. Listeners are told once per updated biography, not once per call.
    /// </summary>
    void Update(PDHeroBiographyQuestProgressCount[] counts, Delegate<int>? tell)
    {
        foreach (var count in counts)
        {
            // Counts for a biography that isn't held, or that has no quest, are passed over
            // without stopping the rest.
            if (GetHeroBiographyQuest(count.biographyId) is not { } quest)
                continue;
            quest.ProgressCount = count.progressCount;
            tell?.Invoke(count.biographyId);
        }
        // Waits until all counts are stored, so that each biography is judged by its new progress.
        GoOnByThemselves();
    }

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
