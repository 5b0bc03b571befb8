using ClientCommon;

namespace Mrvn;

/// <summary>Fishing: bait on the hook is good for some casts, wherever the fish bite. Each of them teaches the hero something.</summary>
[Properties]
public partial class CsFishingQuestManager : CsManager
{
    /// <summary>From plain to legendary.</summary>
    public static readonly IReadOnlyList<int> Baits = [1401, 1402, 1403, 1404, 1405];

    /// <summary>The hero's line is in the water.</summary>
    bool m_bFishing;

    /// <summary>The fishing spot that the hero stands at; 0 for none.</summary>
    int m_nFinshingBoxNo;

    /// <summary>The bait on the hook; 0 for none.</summary>
    int m_nBaitItemId;

    int m_nCastingCount;
    [Daily, As("FishingQuestStartCountDate")] DateTime m_dtDateFishingQuestStartCount;
    [Daily] int m_nFishingQuestDailyStartCount;

    public static CsFishingQuestManager Instance => CsSingleton<CsFishingQuestManager>.GetInstance();

    /// <summary>Those of the place, which come and go by themselves.</summary>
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

    /// <summary>What the login brings, or bait that was just put on the hook.</summary>
    public void SetQuestInfo(PDHeroFishingQuest? quest, int nFishingQuestDailyStartCount, DateTime dtDate)
    {
        (m_nBaitItemId, m_nCastingCount) = (quest?.baitItemId ?? 0, quest?.castingCount ?? 0);
        (m_nFishingQuestDailyStartCount, m_dtDateFishingQuestStartCount) = (nFishingQuestDailyStartCount, dtDate);
    }

    static CsFishingQuest? Quest => CsGameData.Instance.FishingQuest;

    /// <summary>The fish bite today as well.</summary>
    public bool IsBaitAllowed => m_nFishingQuestDailyStartCount < Quest?.LimitCount;

    /// <summary>The best bait that the hero has; 0 for none.</summary>
    public int BestBait => Baits.LastOrDefault(nItemId => MyHero.GetItemCount(nItemId) > 0);

    // The way to the water

    /// <summary>Leads the hero to whoever knows where the fish bite.</summary>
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

    // By the water

    /// <summary>The hero takes its rod, and then asks by <see cref="SendFishingStart"/>.</summary>
    public void HeroFishingStart()
    {
        var zone = FishingZones.Find(area => area.FishingBoxNo == m_nFinshingBoxNo);
        EventMyHeroFishingStart?.Invoke(zone == null ? null : zone.Node);
    }

    public void SendFishingStart() => Command(new FishingStartCommandBody { spotId = 1 });

    void OnEventResFishingStart(int nReturnCode, FishingStartResponseBody responseBody)
    {
        if (m_bFishing = Succeeded(nReturnCode, "A46_ERROR_00201", "", "A46_ERROR_00203", "A46_ERROR_00204"))
            EventFishingStart?.Invoke();
        else
            EventFishingCanceled?.Invoke();         // the hero stands there with its rod
    }

    void OnEventEvtFishingCastingCompleted(SEBFishingCastingCompletedEventBody eventBody)
    {
        m_nCastingCount = eventBody.castingCount;
        m_bFishing = m_nCastingCount < Quest?.CastingCount;
        if (!m_bFishing)
            m_nBaitItemId = 0;
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        EventFishingCastingCompleted?.Invoke(bLevelUp, eventBody.acquiredExp, m_bFishing);
    }

    void OnEventEvtFishingCanceled(SEBFishingCanceledEventBody eventBody)
    {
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

    // Others

    void OnEventEvtHeroFishingStarted(SEBHeroFishingStartedEventBody eventBody) => EventHeroFishingStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroFishingCompleted(SEBHeroFishingCompletedEventBody eventBody) => EventHeroFishingCompleted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroFishingCanceled(SEBHeroFishingCanceledEventBody eventBody) => EventHeroFishingCanceled?.Invoke(eventBody.heroId);

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);
}
