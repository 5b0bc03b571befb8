using System.Globalization;

namespace Mrvn;

/// <summary>Marks the theme of the main quest for its states.</summary>
public interface IPlayThemeQuestMain;

/// <summary>
/// Plays the main quest: walks to who gives it, does what it asks for, and brings the news home. What to do now is in a state
/// object, chosen anew after each word of the manager. It also answers the player's own taps on the quest's people.
/// </summary>
public partial class CsPlayThemeQuestMain : CsPlayThemeQuest, IPlayThemeQuestMain
{
    /// <summary>A skill has to end before the next step.</summary>
    bool m_bPlayDelayedBySkill;

    /// <summary>The hero has just arrived and acted on it; its rest right after that is none.</summary>
    bool m_bArrival;
    CsState? m_csState = new();
    Routine? m_corReStartRoutine;

    static CsMainQuestManager Manager => CsMainQuestManager.Instance;
    static bool IsContinent => Ingame.IngameManagement?.IsContinent() == true;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Manager.EventStartAutoPlay += MainQuestStart;
        Manager.EventStopAutoPlay += OnEventStopAutoPlay;
        Manager.EventAccepted += OnEventAccepted;
        Manager.EventCompleted += OnEventCompleted;
        Manager.EventNextAutoPlay += SyncAndPlay;
        Manager.EventExecuteDataUpdated += OnEventExecuteDataUpdated;
        csPlayer.EventArrivalMoveByTouch += OnEventArrivalMoveByTouch;
        csPlayer.EventAttackEnd += OnEventAttackEnd;
        csPlayer.EventChangeCartRiding += OnEventChangeCartRiding;
        SyncState();
        ReStartAutoPlay();
    }

    public override void Uninit()
    {
        Manager.EventStartAutoPlay -= MainQuestStart;
        Manager.EventStopAutoPlay -= OnEventStopAutoPlay;
        Manager.EventAccepted -= OnEventAccepted;
        Manager.EventCompleted -= OnEventCompleted;
        Manager.EventNextAutoPlay -= SyncAndPlay;
        Manager.EventExecuteDataUpdated -= OnEventExecuteDataUpdated;
        if (m_csPlayer != null)
        {
            m_csPlayer.EventArrivalMoveByTouch -= OnEventArrivalMoveByTouch;
            m_csPlayer.EventAttackEnd -= OnEventAttackEnd;
            m_csPlayer.EventChangeCartRiding -= OnEventChangeCartRiding;
        }
        SetState(null);
        base.Uninit();
    }

    // As a theme

    public override bool IsRequiredLoakAtTarget() => true;

    protected override void StartAutoPlay()
    {
        m_bPlayDelayedBySkill = false;
        m_timer.Init(c_flInterval);
        m_corReStartRoutine?.Stop();
        m_corReStartRoutine = null;
        SyncState();
        PlayContinue();
    }

    protected override void StopAutoPlay(bool bNotify)
    {
        if (!IsThisAutoPlaying)
            return;
        Log.Info($"CsPlayThemeQuestMain.StopAutoPlay()  {bNotify}");
        if (bNotify)
            Manager.StopAutoPlay(this);
    }

    protected override void UpdateAutoPlay()
    {
        if (Manager.MainQuest == null)
            m_csPlayer!.SetAutoPlay(null, true, true);
        else
            m_csState?.Update();
    }

    public override void ArrivalMoveToPos()
    {
        if (!IsInOwnTerritory && CsGameData.Instance.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission) is { } npc
            && m_csPlayer!.IsTargetInDistance(npc.Position, npc.InteractionMaxRange))
        {
            NpcDialog(npc);
            Manager.NationTransmissionReadyOK();
            return;
        }
        m_bArrival = true;
        PlayContinue();
    }

    public override void StateChangedToIdle()
    {
        if (IsThisAutoPlaying && m_csState != null)
            RunOnPlayer(RoutineStateChangedToIdle());
    }

    /// <summary>Whatever ended, the step is taken up again, unless something else has begun in the meantime.</summary>
    IEnumerator<Wait> RoutineStateChangedToIdle()
    {
        yield return Wait.Seconds(0.2f);
        if (m_csPlayer == null || !m_csPlayer.IsStateIdle || !IsThisAutoPlaying)
            yield break;
        if (m_bArrival)
            m_bArrival = false;
        else
            m_csState?.StateChangedToIdle();
    }

    // Steps

    void MainQuestStart()
    {
        if (m_csPlayer!.Dead || Manager.MainQuest == null || !IsContinent)
        {
            Manager.StopAutoPlay(this);
            return;
        }
        SyncState();
        m_csPlayer.SetAutoPlay(this, true, true);
        PlayContinue();
    }

    void ReStartAutoPlay()
    {
        if (Manager.Auto)
            m_corReStartRoutine = RunOnPlayer(DelayStart());
    }

    IEnumerator<Wait> DelayStart()
    {
        yield return Wait.Until(() => Ingame.ActiveScene);
        m_corReStartRoutine = null;
        MainQuestStart();
    }

    void SyncState()
    {
        if (Manager.MainQuest is { } quest && StateFor(Manager.MainQuestState, quest.MainQuestType) is { } state)
            SetState(state);
    }

    static CsState? StateFor(EnMainQuestState enState, EnMainQuestType enType) => (enState, enType) switch
    {
        (EnMainQuestState.None, _) => new CsStateAccept(),
        (EnMainQuestState.Executed, _) => new CsStateComplete(),
        (EnMainQuestState.Completed, _) => new CsState(),
        (_, EnMainQuestType.Move) => new CsStateExecuteMove(),
        (_, EnMainQuestType.Kill or EnMainQuestType.Collect) => new CsStateExecuteBattle(),
        (_, EnMainQuestType.Interaction) => new CsStateExecuteInteraction(),
        (_, EnMainQuestType.Dungeon) => new CsStateExecuteDungeon(),
        (_, EnMainQuestType.Cart) => new CsStateExecuteCart(),
        _ => null,
    };

    void SetState(CsState? csStateNew)
    {
        m_csState?.Uninit();
        csStateNew?.Init(this);
        m_csState = csStateNew;
    }

    void PlayContinue()
    {
        m_csState?.SetDisplayPath();
        m_bPlayDelayedBySkill = m_csPlayer!.SkillStatus.IsStatusPlayAnim;
        if (!m_bPlayDelayedBySkill)
            m_csState?.Play();
    }

    void SyncAndPlay()
    {
        SyncState();
        if (IsThisAutoPlaying)
            PlayContinue();
    }

    // What the manager and the hero tell

    void OnEventStopAutoPlay(object objCaller)
    {
        if (objCaller != this && IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(null, false, true);
    }

    void OnEventAccepted(int nTransformationMonsterId, long[] alRemovedAbnormalStateEffects) => SyncAndPlay();
    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lAcquiredExp) => SyncAndPlay();

    /// <summary>Each monster of a hunt counts, but the hunt simply goes on.</summary>
    void OnEventExecuteDataUpdated(int nProgressCount)
    {
        if (Manager.IsExecuted || Manager.MainQuest is { MainQuestType: EnMainQuestType.Move or EnMainQuestType.Cart })
            SyncAndPlay();
        else
            SyncState();
    }

    void OnEventArrivalMoveByTouch(bool bMoveByTouchTarget)
    {
        if (IsContinent && Manager.IsMainQuestLevelAvailable)
            m_csState?.ArrivalMoveByTouchByManual(bMoveByTouchTarget);
    }

    void OnEventAttackEnd()
    {
        if (!m_bPlayDelayedBySkill)
            return;
        m_bPlayDelayedBySkill = false;
        PlayContinue();
    }

    void OnEventChangeCartRiding()
    {
        if (IsThisAutoPlaying)
            m_csState?.OnEventChangeCartRiding();
        else
            m_csPlayer!.SetAutoPlay(null, true, true);
    }
}
