using ClientCommon;

namespace Mrvn;

/// <summary>Fishing: one bait lasts for several casts at any fishing spot, and each cast gives experience.</summary>
[Properties]
public partial class CsFishingQuestManager : CsManager
{
    /// <summary>Ordered from common to legendary.</summary>
    public static readonly IReadOnlyList<int> Baits = [1401, 1402, 1403, 1404, 1405];

    /// <summary>Whether the hero is fishing.</summary>
    bool m_bFishing;

    /// <summary>The fishing spot the hero is at; 0 for none.</summary>
    int m_nFinshingBoxNo;

    /// <summary>The bait on the hook; 0 for none.</summary>
    int m_nBaitItemId;

    int m_nCastingCount;
    [Daily, As("FishingQuestStartCountDate")] DateTime m_dtDateFishingQuestStartCount;
    [Daily] int m_nFishingQuestDailyStartCount;

    public static CsFishingQuestManager Instance => CsSingleton<CsFishingQuestManager>.GetInstance();

    /// <summary>The fishing areas of the current place. They register and unregister themselves.</summary>
    public List<CsFishingArea> FishingZones { get; } = [];

    public event Delegate<CsNpcInfo>? EventFishingNpcAutoMove;
    public event Delegate? EventArrivalNpcDialog;
    public event Delegate<bool, int>? EventFishingZone;
    public event Delegate<Node?>? EventMyHeroFishingStart;
    public event Delegate? EventFishingStart;
    public event Delegate<bool, long, bool>? EventFishingCastingCompleted;
    public event Delegate? EventFishingCanceled;
    public event Delegate? EventMyHeroFishingCanceled;
    public event Delegate<Guid>? EventHeroFishingStarted;
    public event Delegate<Guid>? EventHeroFishingCompleted;
    public event Delegate<Guid>? EventHeroFishingCanceled;

    public override void Login(HeroLoginResponseBody login) => Init(login.fishingQuest, login.fishingQuestDailyStartCount, login.date);

    public void Init(PDHeroFishingQuest? fishingQuest, int nFishingQuestDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(fishingQuest, nFishingQuestDailyStartCount, dtDate);
    }

    /// <summary>Sets the quest from the login, or from bait that was just put on the hook.</summary>
    public void SetQuestInfo(PDHeroFishingQuest? quest, int nFishingQuestDailyStartCount, DateTime dtDate)
    {
        (m_nBaitItemId, m_nCastingCount) = (quest?.baitItemId ?? 0, quest?.castingCount ?? 0);
        (m_nFishingQuestDailyStartCount, m_dtDateFishingQuestStartCount) = (nFishingQuestDailyStartCount, dtDate);
    }

    static CsFishingQuest? Quest => CsGameData.Instance.FishingQuest;

    /// <summary>Whether the hero can use another bait today.</summary>
    public bool IsBaitAllowed => m_nFishingQuestDailyStartCount < Quest?.LimitCount;

    /// <summary>The best bait that the hero has; 0 for none.</summary>
    public int BestBait => Baits.LastOrDefault(nItemId => MyHero.GetItemCount(nItemId) > 0);

    // On the way

    /// <summary>Leads the hero to the fishing NPC.</summary>
    public void FishingNpcAutoMove()
    {
        if (Quest?.NpcInfo is { } npc)
            EventFishingNpcAutoMove?.Invoke(npc);
    }

    public void ArrivalNpcDialog() => EventArrivalNpcDialog?.Invoke();

    public void FishingZone(bool bEnter, int nSpotId, int nFishingBoxNo)
    {
        Log.Info($"CsFishingQuestManager.FishingZone()  {bEnter} {m_nFinshingBoxNo} {nFishingBoxNo}");
        m_nFinshingBoxNo = bEnter ? nFishingBoxNo : 0;
        EventFishingZone?.Invoke(bEnter, nSpotId);
    }

    // Fishing

    /// <summary>Makes the hero take out the rod, then send <see cref="SendFishingStart"/>.</summary>
    public void HeroFishingStart()
    {
        var zone = FishingZones.Find(area => area.FishingBoxNo == m_nFinshingBoxNo);
        EventMyHeroFishingStart?.Invoke(zone == null ? null : zone.Node);
    }

    public void SendFishingStart() => Command(new FishingStartCommandBody { spotId = 1 });

    void OnEventResFishingStart(int nReturnCode, FishingStartResponseBody responseBody)
    {
        m_bFishing = Succeeded(nReturnCode, "A46_ERROR_00201", "", "A46_ERROR_00203", "A46_ERROR_00204");
        if (m_bFishing)
            EventFishingStart?.Invoke();
        else
            EventFishingCanceled?.Invoke(); // the hero is already holding the rod
    }

    void OnEventEvtFishingCastingCompleted(SEBFishingCastingCompletedEventBody eventBody)
    {
        m_nCastingCount = eventBody.castingCount;
        var bBaitEnable = m_nCastingCount < Quest?.CastingCount;
        m_bFishing &= bBaitEnable; // the hero may have left just before this catch
        if (!bBaitEnable)
            m_nBaitItemId = 0;
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        EventFishingCastingCompleted?.Invoke(bLevelUp, eventBody.acquiredExp, bBaitEnable);
    }

    void OnEventEvtFishingCanceled(SEBFishingCanceledEventBody eventBody)
    {
        if (!m_bFishing)
            return; // the hero has stopped by itself, and may already be casting again
        m_bFishing = false;
        EventFishingCanceled?.Invoke();
    }

    public void FishingCancel() => SendFishingCancel();

    public void SendFishingCancel()
    {
        m_bFishing = false;
        Tell(new CEBFishingCancelEventBody());
        EventMyHeroFishingCanceled?.Invoke();
    }

    // Other heroes

    void OnEventEvtHeroFishingStarted(SEBHeroFishingStartedEventBody eventBody) => EventHeroFishingStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroFishingCompleted(SEBHeroFishingCompletedEventBody eventBody) => EventHeroFishingCompleted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroFishingCanceled(SEBHeroFishingCanceledEventBody eventBody) => EventHeroFishingCanceled?.Invoke(eventBody.heroId);

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);
}
