using ClientCommon;

namespace Mrvn;

/// <summary>
/// The sub quests: side quests that people offer once the story has come far enough, and some that come by themselves with a new
/// level. A hero has as many at a time as it likes.
/// </summary>
[Properties]
public partial class CsSubQuestManager : CsQuestManager<int>
{
    /// <summary>What people offer when the story has come so far. The others come by themselves with a level, and nobody could give them back.</summary>
    public const int ByStory = 1;

    readonly List<CsHeroSubQuest> m_listCsHeroSubQuest = [];

    /// <summary>Of the last command.</summary>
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
        CompleteByThemselves();
    }

    // Looking up

    public CsHeroSubQuest? GetHeroSubQuest(int nQuestId) => m_listCsHeroSubQuest.Find(nQuestId, held => held.SubQuest.QuestId);

    public CsHeroSubQuest? AutoHeroSubQuest => m_bAuto ? GetHeroSubQuest(m_autoKey) : null;

    /// <summary>Those that the hero is on.</summary>
    public IEnumerable<CsHeroSubQuest> GetAcceptionSubQuestList() => m_listCsHeroSubQuest.Where(held => held.EnStatus is EnSubQuestStatus.Acception or EnSubQuestStatus.Excuted);

    /// <summary>Those that somebody would give the hero now.</summary>
    public IEnumerable<CsSubQuest> GetAcceptableSubQuestList() => CsGameData.Instance.SubQuestList.Where(quest => quest.StartNpc != null && IsOffered(quest));

    /// <summary>The hero has done it, and whoever waited for it has thanked him.</summary>
    public bool IsThanked(int nQuestId) => GetHeroSubQuest(nQuestId)?.EnStatus == EnSubQuestStatus.Completion;

    /// <summary>What somebody wants back, or else gives.</summary>
    public CsSubQuest? GetSubQuestFromNpc(int nNpcId) =>
        m_listCsHeroSubQuest.Find(held => held.EnStatus == EnSubQuestStatus.Excuted && held.SubQuest.CompletionNpc?.NpcId == nNpcId)?.SubQuest
        ?? GetAcceptableSubQuestList().FirstOrDefault(quest => quest.StartNpc.NpcId == nNpcId);

    /// <summary>Somebody who gives any of them, or takes it back, whether the hero is on it or not.</summary>
    public CsNpcInfo? GetSubQuestNpc(int nNpcId) => CsGameData.Instance.SubQuestList.SelectMany(quest => new[] { quest.StartNpc, quest.CompletionNpc }).FirstOrDefault(npc => npc?.NpcId == nNpcId);

    public bool IsSubQuestObject(int nObjectId) =>
        m_listCsHeroSubQuest.Exists(held => held.EnStatus == EnSubQuestStatus.Acception && held.SubQuest.TargetContinentObject?.ObjectId == nObjectId);

    bool IsOffered(CsSubQuest quest) => IsDue(quest) && (GetHeroSubQuest(quest.QuestId) is not { } held || held.EnStatus == EnSubQuestStatus.Abandon && quest.ReacceptanceEnabled);

    static bool IsDue(CsSubQuest quest) => quest.RequiredConditionType == ByStory
        ? CsMainQuestManager.Instance.MainQuest?.MainQuestNo > quest.RequiredConditionValue
        : MyHero.Level >= quest.RequiredConditionValue;

    // Accepting

    public void SendSubQuestAccept(int nQuestId)
    {
        if (CsGameData.Instance.GetSubQuest(nQuestId)?.StartNpc?.ContinentId != MyHero.LocationId)
            Alert(Text("A119_ERROR_00101"));
        else if (Command(new SubQuestAcceptCommandBody { questId = nQuestId }))
            m_nQuestId = nQuestId;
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

    /// <summary>A quest that was given up and is taken again keeps its place. A server that was renewed meanwhile may know more quests than this client.</summary>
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
            if (!CompletesByItself(held))
                EventSubQuestProgressCountsUpdated?.Invoke(progress.questId);
        }
        CompleteByThemselves();
    }

    /// <summary>Nobody waits for the news of some quests.</summary>
    static bool CompletesByItself(CsHeroSubQuest held) => held.EnStatus == EnSubQuestStatus.Excuted && held.SubQuest.CompletionNpc == null;

    void CompleteByThemselves()
    {
        foreach (var held in m_listCsHeroSubQuest.Where(CompletesByItself))
            WhenFree(() => SendSubQuestComplete(held.SubQuest.QuestId));
    }

    public void SendSubQuestComplete(int nQuestId)
    {
        if (GetHeroSubQuest(nQuestId)?.EnStatus == EnSubQuestStatus.Excuted && Command(new SubQuestCompleteCommandBody { questId = nQuestId }))
            m_nQuestId = nQuestId;
    }

    void OnEventResSubQuestComplete(int nReturnCode, SubQuestCompleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A119_ERROR_002", 5))
            return;
        End(EnSubQuestStatus.Completion);
        (MyHero.Gold, CsAccomplishmentManager.Instance.MaxGold) = (responseBody.gold, responseBody.maxGold);
        if (CsGameData.Instance.GetSubQuest(m_nQuestId)?.CompletionNpc != null)
            MergeSlots(responseBody.changedInventorySlots);      // whoever has thanked the hero has shown them
        else
            MergeRewards(responseBody.changedInventorySlots);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        EventSubQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp, m_nQuestId);
        StopWhenOver();
    }

    // Giving up

    public void SendSubQuestAbandon(int nQuestId)
    {
        if (Command(new SubQuestAbandonCommandBody { questId = nQuestId }))
            m_nQuestId = nQuestId;
    }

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
