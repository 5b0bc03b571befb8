using ClientCommon;

namespace Mrvn;

/// <summary>
/// Plays the dungeon of a main quest: goes where each step requires, and fights there. The quest's own entry on the board also starts it.
/// </summary>
public class CsPlayThemeDungeonMainQuest : CsPlayThemeDungeon
{
    /// <summary>At the end, the hero watches what becomes of his last enemy before he looks around.</summary>
    const float c_flWatch = 3, c_flLookAround = 3;

    // The types of steps. While a step only shows something, the hero stands still.
    const int c_nGoThere = 1, c_nFightThere = 2, c_nWatch = 3;

    float m_flWatchesUntil;

    static CsMainQuestDungeonManager Manager => CsMainQuestDungeonManager.Instance;
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Manager.EventMainQuestDungeonStartAutoPlay += OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStopAutoPlay += OnEventStopAutoPlay;
        Manager.EventAutoPlayResumed += OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStepStart += OnEventMainQuestDungeonStepStart;
        Manager.EventMainQuestDungeonClear += OnEventMainQuestDungeonClear;
        Story.EventStartAutoPlay += OnEventStartAutoPlay;
        Story.EventStopAutoPlay += OnEventStopAutoPlay;
        if (Story.Auto)
            RunOnPlayer(DelayStart());
    }

    public override void Uninit()
    {
        Manager.EventMainQuestDungeonStartAutoPlay -= OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStopAutoPlay -= OnEventStopAutoPlay;
        Manager.EventAutoPlayResumed -= OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStepStart -= OnEventMainQuestDungeonStepStart;
        Manager.EventMainQuestDungeonClear -= OnEventMainQuestDungeonClear;
        Story.EventStartAutoPlay -= OnEventStartAutoPlay;
        Story.EventStopAutoPlay -= OnEventStopAutoPlay;
        base.Uninit();
    }

    /// <summary>A hero who came here automatically continues.</summary>
    IEnumerator<Wait> DelayStart()
    {
        yield return Wait.Until(() => CsIngameData.Instance.ActiveScene);
        if (Story.Auto && !IsThisAutoPlaying)
            OnEventStartAutoPlay();
    }

    void OnEventStartAutoPlay()
    {
        if (m_csPlayer!.Dead)
        {
            TellManagers();
            return;
        }
        SetDisplayPath();
        m_csPlayer.SetAutoPlay(this);
    }

    void OnEventStopAutoPlay(object objCaller)
    {
        if (objCaller != this && IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(null, bNotify: false);
    }

    void OnEventMainQuestDungeonStepStart(PDMainQuestDungeonMonsterInstance[] apDMonster)
    {
        if (IsThisAutoPlaying)
            SetDisplayPath();
    }

    void OnEventMainQuestDungeonClear()
    {
        if (!IsThisAutoPlaying)
            return;
        m_flWatchesUntil = Time.Now + c_flWatch;
        RunOnPlayer(GoHome());
    }

    static IEnumerator<Wait> GoHome()
    {
        yield return Wait.Seconds(c_flWatch + c_flLookAround);
        Manager.WhenFree(Manager.SendMainQuestDungeonExit);
    }

    protected override void StartAutoPlay() => m_timer.Init(c_flInterval);

    protected override void StopAutoPlay(bool bNotify)
    {
        if (bNotify)
            TellManagers();
    }

    void TellManagers()
    {
        Manager.StopAutoPlay(this);
        Story.StopAutoPlay(this);
    }

    protected override void UpdateAutoPlay()
    {
        if (
            CsIngameData.Instance.PlayerAutoMode == EnPlayerAutoMode.Auto
            && Time.Now >= m_flWatchesUntil
            && Manager is { MainQuestDungeon: not null, MainQuestDungeonStep: { } step }
        )
            Play(m_csPlayer!, step);
    }

    void Play(CsMyPlayer player, CsMainQuestDungeonStep step)
    {
        if (step.Type == c_nWatch || (step.Type == c_nGoThere && player.IsTargetInDistance(step.TargetPosition, step.TargetRadius)))
        {
            if (!player.IsStateIdle)
                player.ChangeState(CsHero.EnState.Idle);
        }
        else if (step.Type == c_nFightThere && (player.IsTargetEnemy || player.IsTargetInDistance(step.TargetPosition, step.TargetRadius)))
            DugeonBattle(step.TargetPosition);
        else if (step.Type is c_nGoThere or c_nFightThere)
            MovePlayer(step.TargetPosition, step.TargetRadius);
    }

    void SetDisplayPath()
    {
        if (Manager.MainQuestDungeonStep is not { } step || m_csPlayer!.DisplayPath == null)
            return;
        m_csPlayer.SetWayPoint(
            step.TargetPosition,
            step.Type == c_nGoThere ? EnWayPointType.Move : EnWayPointType.Battle,
            step.TargetRadius
        );
        m_csPlayer.DisplayPath.SetPath(step.TargetPosition);
    }
}
