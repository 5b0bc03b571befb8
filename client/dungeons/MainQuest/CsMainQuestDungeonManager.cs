using ClientCommon;
using ClientCommon.Shapes;

namespace Mrvn;

/// <summary>The dungeon of a main quest: the way in, its steps, and the ways out.</summary>
[Properties]
public partial class CsMainQuestDungeonManager : CsQuestManager
{
    public static CsMainQuestDungeonManager Instance => CsSingleton<CsMainQuestDungeonManager>.GetInstance();

    /// <summary>Time for the screen to go dark and the server to respond.</summary>
    const float c_flExitTime = 5;

    CsMainQuestDungeonStep? m_csMainQuestDungeonStep;
    [As(null)] float m_flExitTime = -c_flExitTime;

    /// <summary>Cleared during this visit.</summary>
    bool m_bMainQuestDungeonClear;

    /// <summary>Listens to the server for as long as the program runs.</summary>
    public CsMainQuestDungeonManager() => Subscribe();

    protected override void Handlers()
    {
        Event<SEBMainQuestDungeonFailEventBody>(_ => EventMainQuestDungeonFail?.Invoke());
        Event<SEBMainQuestDungeonMonsterSummonEventBody>(body =>
            EventMainQuestDungeonMonsterSummon?.Invoke(body.summonerInstanceId, body.summonMonsterInsts)
        );
    }

    public CsMainQuestDungeon? MainQuestDungeon => CsMainQuestManager.Instance.MainQuest?.MainQuestDungeonTarget;

    protected override bool IsPlayable => true; // a hero who is inside can always continue

    protected override void Heard()
    {
        base.Heard();
        CsDungeonManager.Instance.HeardElsewhere();
    }

    public event Delegate? EventMainQuestDungeonStartAutoPlay { add => EventStartAutoPlay += value; remove => EventStartAutoPlay -= value; }
    public event Delegate<object>? EventMainQuestDungeonStopAutoPlay
    {
        add => EventStopAutoPlay += value;
        remove => EventStopAutoPlay -= value;
    }

    public event Delegate? EventAutoPlayResumed;

    /// <summary>Continues after a staged scene if the hero was playing automatically.</summary>
    public void ResumeAutoPlay()
    {
        if (Auto)
            EventAutoPlayResumed?.Invoke();
    }

    // Entering

    /// <summary>The argument is to be run as soon as the screen is dark.</summary>
    public event Delegate<Action>? EventContinentExit;
    public event Delegate<bool>? EventContinentExitForMainQuestDungeonEnter;
    public event Delegate? EventContinentExitForMainQuestDungeonReEnter;
    public event Delegate<PDVector3, float, Guid>? EventMainQuestDungeonEnter;

    public void ContinentExit()
    {
        m_flExitTime = Time.Now;
        EventContinentExit?.Invoke(() =>
        {
            // While the screen went dark, the hero may have been called elsewhere. It may also be on its way already, because the player's
            // consent and automatic play both lead here.
            if (CsIngameData.Instance.ActiveScene && CsDungeonManager.Instance.DungeonPlay != EnDungeonPlay.MainQuest)
                SendContinentExitForMainQuestDungeonEnter();
        });
    }

    /// <summary>Offers the way back in, unless the hero is already on it.</summary>
    public void OnEventContinentExitForMainQuestDungeonReEnter()
    {
        if (Time.Now > m_flExitTime + c_flExitTime)
            EventContinentExitForMainQuestDungeonReEnter?.Invoke();
    }

    public void SendContinentExitForMainQuestDungeonEnter() => Command(new ContinentExitForMainQuestDungeonEnterCommandBody());

    /// <summary>Does nothing if the hero has turned back while the screen was dark.</summary>
    public void SendMainQuestDungeonEnter() => Enter(() =>
    {
        if (CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.MainQuest)
            Command(new MainQuestDungeonEnterCommandBody());
    });

    void OnEventResContinentExitForMainQuestDungeonEnter(int nReturnCode, ContinentExitForMainQuestDungeonEnterResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A12_ERROR_003", 2))
        {
            CsGameEventToUI.Instance.OnEventFade(bFadeStart: false, bFast: false);
            return;
        }
        // Until the first step begins, automatic play mustn't follow the last one of the previous dungeon.
        (m_bMainQuestDungeonClear, m_csMainQuestDungeonStep) = (false, null);
        CsMainQuestManager.Instance.ConsumeDungeonJustAccepted(); // on a return visit, the player is asked first
        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.MainQuest;
        EventContinentExitForMainQuestDungeonEnter?.Invoke(IsElsewhere(Scenes.Active.Name));
    }

    void OnEventResMainQuestDungeonEnter(int nReturnCode, MainQuestDungeonEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode, "A12_ERROR_004", 1))
            return;
        MyHero.LocationId = MainQuestDungeon?.LocationId ?? MyHero.LocationId;
        (MyHero.PaidImmediateRevivalDailyCount, MyHero.Hp) = (responseBody.paidImmediateRevivalDailyCount, responseBody.hp);
        EventMainQuestDungeonEnter?.Invoke(responseBody.position, responseBody.rotationY, responseBody.placeInstanceId);
        CsDungeonManager.Instance.OnEventDungeonArrived();
    }

    /// <summary>The dungeon's scene is a different one.</summary>
    bool IsElsewhere(string? strSceneName) => strSceneName != MainQuestDungeon?.SceneName;

    // Steps

    public event Delegate<PDMainQuestDungeonMonsterInstance[]>? EventMainQuestDungeonStepStart;
    public event Delegate<bool, long, long>? EventMainQuestDungeonStepCompleted;
    public event Delegate? EventMainQuestDungeonFail;
    public event Delegate? EventMainQuestDungeonClear;
    public event Delegate<long, PDMainQuestDungeonSummonMonsterInstance[]>? EventMainQuestDungeonMonsterSummon;

    void OnEventEvtMainQuestDungeonStepStart(SEBMainQuestDungeonStepStartEventBody eventBody)
    {
        m_csMainQuestDungeonStep = MainQuestDungeon?.GetMainQuestDungeonStep(eventBody.stepNo);
        EventMainQuestDungeonStepStart?.Invoke(eventBody.monsterInsts);
        CsDungeonManager.Instance.OnEventDungeonStepStarted();
    }

    void OnEventEvtMainQuestDungeonStepCompleted(SEBMainQuestDungeonStepCompletedEventBody eventBody)
    {
        var lGold = Math.Max(0, eventBody.gold - MyHero.Gold);
        MyHero.Gold = eventBody.gold;
        CsAccomplishmentManager.Instance.MaxGold = eventBody.maxGold;
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        EventMainQuestDungeonStepCompleted?.Invoke(bLevelUp, lGold, eventBody.acquiredExp);
    }

    void OnEventEvtMainQuestDungeonClear(SEBMainQuestDungeonClearEventBody eventBody)
    {
        m_bMainQuestDungeonClear = true;
        EventMainQuestDungeonClear?.Invoke();
    }

    // Leaving

    public event Delegate<int, bool>? EventMainQuestDungeonAbandon;
    public event Delegate<int, bool>? EventMainQuestDungeonExit;
    public event Delegate<int, bool>? EventMainQuestDungeonBanished;
    public event Delegate? EventMainQuestDungeonSaftyRevive;

    public void SendMainQuestDungeonAbandon() => Command(new MainQuestDungeonAbandonCommandBody());
    public void SendMainQuestDungeonExit() => Command(new MainQuestDungeonExitCommandBody());
    public void SendMainQuestDungeonSaftyRevive() => Command(new MainQuestDungeonSaftyReviveCommandBody());

    void OnEventResMainQuestDungeonAbandon(int nReturnCode, MainQuestDungeonAbandonResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A12_ERROR_005", 2))
            Leave(responseBody, EventMainQuestDungeonAbandon);
    }

    void OnEventResMainQuestDungeonExit(int nReturnCode, MainQuestDungeonExitResponseBody responseBody)
    {
        if (!CsDungeonManager.Instance.IsOutAnyway(nReturnCode) && Succeeded(nReturnCode, "A12_ERROR_006", 1))
            Leave(responseBody, EventMainQuestDungeonExit);
    }

    void OnEventEvtMainQuestDungeonBanished(SEBMainQuestDungeonBanishedEventBody eventBody) =>
        Leave(eventBody, EventMainQuestDungeonBanished);

    void Leave(IWayHome home, Delegate<int, bool>? tell)
    {
        StopAutoPlay(this);
        (MyHero.Hp, MyHero.InitEntranceLocationParam, MyHero.MyHeroEnterType) = (
            home.hp,
            home.previousNationId,
            EnMyHeroEnterType.PrevContinent
        );
        var bChangeScene = IsElsewhere(CsGameData.Instance.GetContinent(home.previousContinentId)?.SceneName);
        tell?.Invoke(home.previousContinentId, bChangeScene);
        CsDungeonManager.Instance.OnEventDungeonLeft(home.previousContinentId, bChangeScene);
    }

    void OnEventResMainQuestDungeonSaftyRevive(int nReturnCode, MainQuestDungeonSaftyReviveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A12_ERROR_007", 3))
            return;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDate) = (responseBody.hp, responseBody.date);
        MyHero.PaidImmediateRevivalDailyCount = responseBody.paidImmediateRevivalDailyCount;
        EventMainQuestDungeonSaftyRevive?.Invoke();
    }
}
