using ClientCommon;

namespace Mrvn;

/// <summary>
/// Sub quests: side quests offered by NPCs once the story has come far enough, and some that start automatically at a certain level. There
/// is no limit to how many a hero can have at a time.
/// </summary>
[Properties]
public partial class CsSubQuestManager : CsQuestManager<int>
{
    /// <summary>
    /// Quests that NPCs offer at a certain point of the story. The others start automatically at a certain level and can't be abandoned.
    /// </summary>
    public const int ByStory = 1;

    readonly List<CsHeroSubQuest> m_listCsHeroSubQuest = [];

    /// <summary>Argument of the last command.</summary>
    [As(null)] int m_nQuestId;

    public static CsSubQuestManager Instance => CsSingleton<CsSubQuestManager>.GetInstance();

    public event Delegate<int>? EventSubQuestAccept;
    public event Delegate<bool, long, int>? EventSubQuestComplete;
    public event Delegate<int>? EventSubQuestAbandon;
    public event Delegate<int>? EventSubQuestsAccepted;
    public event Delegate<int>? EventSubQuestProgressCountsUpdated;

    public override void Login(HeroLoginResponseBody login) => Init(login.subQuests);

    public void Init(PDHeroSubQuest[]? subQuests)
    {
        Subscribe();
        m_listCsHeroSubQuest.Refill((subQuests ?? []).Select(quest => new CsHeroSubQuest(quest)).Where(held => held.SubQuest != null));
        foreach (var held in m_listCsHeroSubQuest.Where(CompletesByItself))
            Complete(held);
    }

    // Looking up

    public CsHeroSubQuest? GetHeroSubQuest(int nQuestId) => m_listCsHeroSubQuest.Find(nQuestId, held => held.SubQuest.QuestId);

    public CsHeroSubQuest? AutoHeroSubQuest => m_bAuto ? GetHeroSubQuest(m_autoKey) : null;

    /// <summary>The quests in progress.</summary>
    public IEnumerable<CsHeroSubQuest> GetAcceptionSubQuestList() =>
        m_listCsHeroSubQuest.Where(held => held.EnStatus is EnSubQuestStatus.Acception or EnSubQuestStatus.Excuted);

    /// <summary>The quests that an NPC would offer the hero now.</summary>
    public IEnumerable<CsSubQuest> GetAcceptableSubQuestList() =>
        CsGameData.Instance.SubQuestList.Where(quest => quest.StartNpc != null && IsOffered(quest));

    /// <summary>
    /// The quest that this NPC takes back now, otherwise the one it offers, beginning with the one that the player has chosen. A hero sent
    /// here to turn in one quest would otherwise turn in another, and wait.
    /// </summary>
    public CsSubQuest? GetSubQuestFromNpc(int nNpcId) =>
        m_listCsHeroSubQuest
            .Where(held => held.EnStatus == EnSubQuestStatus.Excuted && held.SubQuest.CompletionNpc?.NpcId == nNpcId)
            .MaxBy(held => held == AutoHeroSubQuest)
            ?.SubQuest
        ?? GetAcceptableSubQuestList()
            .Where(quest => quest.StartNpc.NpcId == nNpcId)
            .MaxBy(quest => quest.QuestId == ChosenQuestId);

    /// <summary>The quest whose giver the player was last led to. It may be accepted by now.</summary>
    public int ChosenQuestId { get; set; }

    /// <summary>The NPC if it gives or takes back any sub quest, whether the hero has that quest or not.</summary>
    public CsNpcInfo? GetSubQuestNpc(int nNpcId) =>
        CsGameData
            .Instance.SubQuestList.SelectMany(quest => new[] { quest.StartNpc, quest.CompletionNpc })
            .FirstOrDefault(npc => npc?.NpcId == nNpcId);

    public bool IsSubQuestObject(int nObjectId) =>
        m_listCsHeroSubQuest.Exists(held =>
            held.EnStatus == EnSubQuestStatus.Acception && held.SubQuest.TargetContinentObject?.ObjectId == nObjectId
        );

    bool IsOffered(CsSubQuest quest) =>
        IsDue(quest)
        && (GetHeroSubQuest(quest.QuestId) is not { } held || held.EnStatus == EnSubQuestStatus.Abandon && quest.ReacceptanceEnabled);

    static bool IsDue(CsSubQuest quest) => quest.RequiredConditionType == ByStory
        ? CsMainQuestManager.Instance.MainQuest?.MainQuestNo > quest.RequiredConditionValue
        : MyHero.Level >= quest.RequiredConditionValue;

    // Accepting

    public void SendSubQuestAccept(int nQuestId)
    {
        if (CsGameData.Instance.GetSubQuest(nQuestId)?.StartNpc?.ContinentId != MyHero.LocationId)
            Alert(Text("A119_ERROR_00101"));
        else
            Command(new SubQuestAcceptCommandBody { questId = nQuestId }, () => m_nQuestId = nQuestId);
    }

    void OnEventResSubQuestAccept(int nReturnCode, SubQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode == 1 ? 101 : nReturnCode, "A119_ERROR_001", 7))
            return;
        Hold(new() { questId = m_nQuestId });
        EventSubQuestAccept?.Invoke(m_nQuestId);
    }

    void OnEventEvtSubQuestsAccepted(SEBSubQuestsAcceptedEventBody eventBody)
    {
        foreach (var quest in eventBody.subQuests)
        {
            Hold(quest);
            EventSubQuestsAccepted?.Invoke(quest.questId);
        }
    }

    /// <summary>
    /// A quest that was abandoned and accepted again keeps its place. A newer server may know more quests than this client; ignore those.
    /// </summary>
    void Hold(PDHeroSubQuest quest)
    {
        if (GetHeroSubQuest(quest.questId) is { } held)
            (held.ProgressCount, held.Status) = (quest.progressCount, quest.status);
        else if (CsGameData.Instance.GetSubQuest(quest.questId) != null)
            m_listCsHeroSubQuest.Add(new(quest));
    }

    // Progress and completion

    void OnEventEvtSubQuestProgressCountsUpdated(SEBSubQuestProgressCountsUpdatedEventBody eventBody)
    {
        foreach (var progress in eventBody.progressCounts)
        {
            if (GetHeroSubQuest(progress.questId) is not { } held)
                continue;
            held.ProgressCount = progress.progressCount;
            if (CompletesByItself(held))
                Complete(held);
            else
                EventSubQuestProgressCountsUpdated?.Invoke(progress.questId);
        }
    }

    /// <summary>Some quests have nobody to report to.</summary>
    static bool CompletesByItself(CsHeroSubQuest held) => held.EnStatus == EnSubQuestStatus.Excuted && held.SubQuest.CompletionNpc == null;

    void Complete(CsHeroSubQuest held) => WhenFree(() => SendSubQuestComplete(held.SubQuest.QuestId));

    /// <summary>If there was no room for the reward, the player makes some and taps the quest.</summary>
    protected override void OnAutoPlayStarting()
    {
        if (AutoHeroSubQuest is { } held && CompletesByItself(held))
            Complete(held);
    }

    public void SendSubQuestComplete(int nQuestId)
    {
        if (GetHeroSubQuest(nQuestId)?.EnStatus == EnSubQuestStatus.Excuted)
            Command(new SubQuestCompleteCommandBody { questId = nQuestId }, () => m_nQuestId = nQuestId);
    }

    void OnEventResSubQuestComplete(int nReturnCode, SubQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A119_ERROR_002", 5))
        {
            if (GetHeroSubQuest(m_nQuestId) is { } held && CompletesByItself(held))
                StopWhenOver(); // nothing is left to play; the player starts it again once there is room
            return;
        }
        End(EnSubQuestStatus.Completion);
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (responseBody.gold, responseBody.maxGold);
        MergeSlots(responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventSubQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, m_nQuestId);
        StopWhenOver();
    }

    // Giving up

    public void SendSubQuestAbandon(int nQuestId) =>
        Command(new SubQuestAbandonCommandBody { questId = nQuestId }, () => m_nQuestId = nQuestId);

    void OnEventResSubQuestAbandon(int nReturnCode, SubQuestAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A119_ERROR_003", 1))
            return;
        End(EnSubQuestStatus.Abandon);
        StopWhenOver();
        EventSubQuestAbandon?.Invoke(m_nQuestId);
    }

    void End(EnSubQuestStatus enStatus)
    {
        if (GetHeroSubQuest(m_nQuestId) is { } held)
            held.Status = (int)enStatus;
    }

    void StopWhenOver()
    {
        if (m_bAuto && m_autoKey == m_nQuestId)
            StopAutoPlay(this);
    }

    protected override bool IsPlayable => GetHeroSubQuest(m_autoKey) != null;

    protected override void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);
}
