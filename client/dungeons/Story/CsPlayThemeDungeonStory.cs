/*
 * Drives the hero through a story dungeon according to the type of the current step. Each step
 * start begins the play, redraws the path and calls Act, which walks, approaches the tameable
 * monster or fights. Taming and the ridden monster's skill can also be triggered by the player,
 * and these handlers work without automatic play. All of them read the monster from the shared
 * game data through Ride, which is null while there is none, so each checks it again.
 */
namespace Mrvn;

/// <summary>Plays an old tale: goes where each step requires, and fights there.</summary>
public class CsPlayThemeDungeonStory : CsPlayThemeDungeonKind
{
    /// <summary>
    /// The numbers are those of step.Type, which is cast to this enum: 1 is Move, 2 Battle, 3 Boss
    /// and 4 Tame. Changing the order would change what the steps do.
    /// </summary>
    enum EnStroyDugeonType { Move = 1, Battle, Boss, Tame }

    const float c_flSearch = 50;

    protected override EnDungeonPlay Kind => EnDungeonPlay.Story;

    /// <summary>The dazed monster waiting for a rider, or the one being ridden.</summary>
    static CsTameMonster? Ride => CsIngameData.Instance.TameMonster;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        CsGameEventToIngame.Instance.EventTameMonsterUseSkill += OnEventTameMonsterUseSkill;
    }

    public override void Uninit()
    {
        // The event belongs to a shared instance that doesn't end with this object, so the
        // subscription made in Init must be taken back here, or the handler would go on being
        // called.
        CsGameEventToIngame.Instance.EventTameMonsterUseSkill -= OnEventTameMonsterUseSkill;
        base.Uninit();
    }

    void OnEventStoryDungeonStepStart()
    {
        Begin();
        // Begin runs for manual play too. Only the path and the first action need automatic play.
        if (!IsThisAutoPlaying)
            return;
        SetDisplayPath();
        Act();
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        SetDisplayPath();
    }

    protected override void Act()
    {
        var ride = Ride;
        // Nothing is ordered while the ridden monster is attacking or the mounting camera is
        // playing, so a new movement can't cut into either.
        if (
            CsIngameData.Instance.PlayerAutoMode != EnPlayerAutoMode.Auto
            || Manager.StoryDungeonStep is not { } step
            || (ride != null && ride.IsAttack)
            || IsGettingOn
        )
            return;
        switch ((EnStroyDugeonType)step.Type)
        {
            case EnStroyDugeonType.Move:
                // A new order is given only to an idle hero, so a walk already under way isn't
                // restarted.
                if (m_csPlayer!.IsStateIdle)
                    MovePlayer(step.TargetPosition, step.TargetRadius);
                break;
            case EnStroyDugeonType.Tame:
                // Once the hero rides, this step has nothing left to do. Before that, the hero
                // only walks up to the monster; mounting is requested through GetOn.
                if (ride != null && m_csPlayer!.IsStateIdle && !m_csPlayer.IsTransformationStateTame())
                    MovePlayer(ride.Node.Position, ride.TameRadius);
                break;
            // An existing enemy target short-circuits the condition, so MovePlayer is called only
            // without one, and the fight then starts only if it returns true.
            case EnStroyDugeonType.Battle or EnStroyDugeonType.Boss:
                // The hero doesn't run back to the starting point in the middle of a fight.
                if (m_csPlayer!.IsTargetEnemy || MovePlayer(step.TargetPosition, step.TargetRadius))
                    DugeonBattle(step.TargetPosition, c_flSearch);
                break;
        }
    }

    static bool IsGettingOn =>
        CsIngameData.Instance.InGameDungeonCamera is var camera && camera != null && camera.CameraPlay == EnCameraPlay.Domination;

    // Manual control, even while automatic play is off

    /// <summary>Mounts the monster. If it is too far away, the hero goes there first.</summary>
    void OnEventStoryDungeonHeroStartTame()
    {
        var ride = Ride;
        // GetOn is tried first and sends the request at once when the hero is in range. The walk
        // below is needed only when it returns false.
        if (ride == null || m_csPlayer!.SkillStatus.IsStatusPlayAnim || GetOn())
            return;
        m_csPlayer.MoveToPos(ride.Node.Position, ride.TameRadius, false);
        RunOnPlayer(GetOnThere());
    }

    /// <summary>
    /// Returns true only if the request was sent. It fails without a monster, when already riding,
    /// or outside the monster's TameRadius.
    /// </summary>
    bool GetOn()
    {
        var ride = Ride;
        if (ride == null || m_csPlayer!.IsTransformationStateTame() || !m_csPlayer.IsTargetInDistance(ride.Node.Position, ride.TameRadius))
            return false;
        Manager.SendStoryDungeonMonsterTame(ride.InstanceId);
        return true;
    }

    /// <summary>A hero who has stopped elsewhere no longer wants to.</summary>
    IEnumerator<Wait> GetOnThere()
    {
        // Waits a frame before looking at the state, because the hero may still count as idle
        // right after the order to move.
        yield return Wait.Frame;
        yield return Wait.Until(() => m_csPlayer == null || m_csPlayer.IsStateIdle);
        // The player may be gone after the wait. GetOn measures the distance again, so a hero who
        // stopped halfway sends nothing.
        if (m_csPlayer != null)
            GetOn();
    }

    /// <summary>The monster attacks the nearest enemy. Without one, it strikes at the air.</summary>
    bool OnEventTameMonsterUseSkill()
    {
        var (player, ride) = (m_csPlayer!, Ride);
        if (ride == null || ride.IsAttack)
            return false;
        // The wider search within 50 around the hero is used only if the automatic change of
        // target finds nobody.
        if (!player.ChangeTargetAutoToEnemy())
            player.SelectTargetEnemy(player.FindBestTarget(player.Node.Position, player.Node.Position, c_flSearch), true);
        if (player.TargetEnemy is not Node target || target == null)
        {
            ride.PlayBattle(null);
            return true;
        }
        // Out of range no skill is used: an idle hero is sent closer, the result is false, and the
        // skill has to be triggered again after arriving.
        if (!player.IsTargetInDistance(target.Position, ride.GetCastRange()))
        {
            if (player.IsStateIdle)
                player.MoveToPos(target.Position, ride.GetCastRange(), false);
            return false;
        }
        player.LookAtPosition(target.Position);
        DugeonBattle(player.Node.Position, c_flSearch);
        return true;
    }

    void SetDisplayPath()
    {
        // A type outside the enum draws no path: 0 or 5 ends here, while 1 to 4 go on.
        if (Manager.StoryDungeonStep is not { } step || m_csPlayer!.DisplayPath == null || !Enum.IsDefined((EnStroyDugeonType)step.Type))
            return;
        // Counts as no monster once the hero is riding it, so the path of a Tame step then leads
        // to the step's own target instead of to the hero's own mount.
        var ride = m_csPlayer.IsTransformationStateTame() ? null : Ride;
        var (enType, vtTarget, flRadius) = (EnStroyDugeonType)step.Type switch
        {
            EnStroyDugeonType.Move => (EnWayPointType.Move, step.TargetPosition, step.TargetRadius),
            EnStroyDugeonType.Tame when ride != null => (EnWayPointType.Interaction, ride.Node.Position, ride.TameRadius),
            EnStroyDugeonType.Tame => (EnWayPointType.Interaction, step.TargetPosition, step.TargetRadius),
            _ => (EnWayPointType.Battle, step.TargetPosition, step.TargetRadius),
        };
        m_csPlayer.SetWayPoint(vtTarget, enType, flRadius);
        m_csPlayer.DisplayPath.SetPath(vtTarget);
    }
}
