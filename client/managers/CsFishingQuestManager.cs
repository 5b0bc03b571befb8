using ClientCommon;

namespace Mrvn;

/// <summary>Fishing.</summary>
public partial class CsFishingQuestManager : CsManager
{
    public static CsFishingQuestManager Instance => CsSingleton<CsFishingQuestManager>.GetInstance();

    public void Init(PDHeroFishingQuest? fishingQuest, int nFishingQuestDailyStartCount, DateTime dtDate)
    {
        Subscribe();
        SetQuestInfo(fishingQuest, nFishingQuestDailyStartCount, dtDate);
    }

    /// <summary>The bait in use; 0 for none.</summary>
    public int BaitItemId { get; private set; }

    DateTime m_dtDate;
    int m_nFishingQuestDailyStartCount;

    public int FishingQuestDailyStartCount => m_dtDate.Date == CsGameData.Instance.MyHeroInfo!.CurrentDateTime.Date ? m_nFishingQuestDailyStartCount : 0;

    public void SetQuestInfo(PDHeroFishingQuest? quest, int nFishingQuestDailyStartCount, DateTime dtDate) =>
        (BaitItemId, m_nFishingQuestDailyStartCount, m_dtDate) = (quest?.baitItemId ?? 0, nFishingQuestDailyStartCount, dtDate);

    public event Delegate<CsNpcInfo>? EventFishingNpcAutoMove;
    public void OnEventFishingNpcAutoMove(CsNpcInfo csNpcInfo) => EventFishingNpcAutoMove?.Invoke(csNpcInfo);
    public event Delegate? EventArrivalNpcDialog;
    public void ArrivalNpcDialog() => EventArrivalNpcDialog?.Invoke();

    /// <summary>The hero's line is in the water.</summary>
    public bool Fishing { get; private set; }

    public void SendFishingStart() => Command(new FishingStartCommandBody { spotId = 1 });

    public void FishingCancel()
    {
        Fishing = false;
        Tell(new CEBFishingCancelEventBody());
    }

    public List<CsFishingArea> FishingZones { get; } = [];

    /// <summary>The fishing spot that the hero stands at; 0 for none.</summary>
    public int FinshingBoxNo { get; private set; }

    public event Delegate<bool, int>? EventFishingZone;

    public void FishingZone(bool bEnter, int nSpotId, int nFishingBoxNo)
    {
        Log.Info($"CsFishingQuestManager.FishingZone()  {bEnter} {FinshingBoxNo} {nFishingBoxNo}");
        FinshingBoxNo = bEnter ? nFishingBoxNo : 0;
        EventFishingZone?.Invoke(bEnter, nSpotId);
    }
}
