/*
 * Moves the hero through a main quest dungeon while automatic play is on. Init subscribes to the
 * manager, whose events start and stop the play and renew the displayed path when a step begins;
 * Uninit removes the same handlers. Stopping works in both directions, so the caller is passed
 * along to keep the theme from reacting to its own request. While playing, UpdateAutoPlay reads
 * the manager's current step and Play decides whether to stand, fight or walk.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Plays the dungeon of a main quest: goes where each step requires, and fights there. The player starts it, even if the hero has come here
/// automatically.
/// </summary>
public class CsPlayThemeDungeonMainQuest : CsPlayThemeDungeon
{
    // The types of steps. While a step only shows something, the hero stands still.
    const int c_nGoThere = 1, c_nFightThere = 2, c_nWatch = 3;

    static CsMainQuestDungeonManager Manager => CsMainQuestDungeonManager.Instance;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Manager.EventMainQuestDungeonStartAutoPlay += OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStopAutoPlay += OnEventStopAutoPlay;
        Manager.EventAutoPlayResumed += OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStepStart += OnEventMainQuestDungeonStepStart;
    }

    public override void Uninit()
    {
        // The manager is a singleton that outlives this theme; a handler left on it would still be
        // called with the old player.
        Manager.EventMainQuestDungeonStartAutoPlay -= OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStopAutoPlay -= OnEventStopAutoPlay;
        Manager.EventAutoPlayResumed -= OnEventStartAutoPlay;
        Manager.EventMainQuestDungeonStepStart -= OnEventMainQuestDungeonStepStart;
        base.Uninit();
    }

    void OnEventStartAutoPlay()
    {
        // A dead hero can't take up play, so the manager is told to stop as well.
        // OnEventStopAutoPlay ignores that request because this theme is its caller.
        if (m_csPlayer!.Dead)
        {
            Manager.StopAutoPlay(this);
            return;
        }
        SetDisplayPath();
        m_csPlayer.SetAutoPlay(this);
    }

    void OnEventStopAutoPlay(object objCaller)
    {
        // With bNotify false, a stop that came from elsewhere isn't reported back to the manager.
        if (objCaller != this && IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(null, bNotify: false);
    }

    void OnEventMainQuestDungeonStepStart(PDMainQuestDungeonMonsterInstance[] apDMonster)
    {
        if (IsThisAutoPlaying)
            SetDisplayPath();
    }

    protected override void StartAutoPlay() => m_timer.Init(c_flInterval);

    protected override void StopAutoPlay(bool bNotify)
    {
        if (bNotify)
            Manager.StopAutoPlay(this);
    }

    protected override void UpdateAutoPlay()
    {
        // The step is null between entering and the first step event, and the hero then waits
        // instead of following an old target.
        if (
            CsIngameData.Instance.PlayerAutoMode == EnPlayerAutoMode.Auto
            && Manager is { MainQuestDungeon: not null, MainQuestDungeonStep: { } step }
        )
            Play(m_csPlayer!, step);
    }

    /// <summary>
    /// With a radius of 5, a step of type 1 makes the hero walk at a distance of 8 and stand at 4.
    /// A step of type 2 fights at any distance while an enemy is targeted, and otherwise walks into
    /// the radius first. Other types except 3 do nothing.
    /// </summary>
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
        // Before the first step there is no target, and without a path display the way point isn't
        // set either.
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
