namespace Mrvn;

// In auto mode the camera stays behind the hero, who would hide his enemy. During a fight it therefore looks past him.
public partial class CsInGameCamera
{
    /// <summary>The angle next to the hero at which an enemy is in view.</summary>
    const float c_flPastHero = 0.45f;

    /// <summary>The widest angle beside the hero at which an enemy nearby is well in the picture.</summary>
    const float c_flBesideHero = 0.9f;

    /// <summary>How far the view turns per second while the player fights by hand.</summary>
    const float c_flCalmPace = 0.7f;
    const float c_flFightRange = 8, c_flPastHeroPace = 2;

    /// <summary>Metres on each side of the hero that are kept in view while an enemy is near.</summary>
    const float c_flClearing = 2.5f, c_flClearingRange = 14;

    float m_flPastHero;

    /// <summary>
    /// Seconds for which the view is kept clear after a fight: another enemy may come, and the one who fell would hide the hero. The view
    /// is also kept clear around a dead hero.
    /// </summary>
    const float c_flAfterFight = 4;

    float m_flFoughtAt = float.MinValue;

    protected float Clearing
    {
        get
        {
            if (
                World.MyHeroDead
                || (
                    World.TargetTransform is var trTarget
                    && trTarget != null
                    && trTarget.Tag is "Monster" or "EnemyHero"
                    && Vector3.Distance(trTarget.Position, Hero!.Position) < c_flClearingRange
                )
            )
                m_flFoughtAt = Time.Now;
            return Time.Now < m_flFoughtAt + c_flAfterFight ? c_flClearing : 0;
        }
    }

    /// <summary>
    /// When the player turns from one enemy to the next, the view stays, or turns slowly until the next one is well in the picture. If it
    /// swung round each time, he would lose his bearings. Returns false if he isn't fighting by hand.
    /// </summary>
    bool FollowFightByHand()
    {
        if (
            World.Fight.Starter != EnFightStarter.Hand
            || CsGameData.Instance.JoystickDragging
            || Hero!.Find<CsMyPlayer>() is not { State: CsHero.EnState.Attack or CsHero.EnState.MoveForSkill }
            || EnemyAside is not { } flAside
        )
            return false;
        var flHidden = MathF.Abs(flAside) - c_flBesideHero;
        if (flHidden > 0)
            ChangeRightandLeftValue(c_flCalmPace * Math.Min(2 * flHidden, 1) * Time.Delta, flAside > 0);
        return true;
    }

    void LookPastHero()
    {
        // While steering, the player wants to go straight on.
        if (!CsGameData.Instance.JoystickDragging)
            m_flPastHero += (ChooseWayPastHero() - m_flPastHero) * Math.Clamp(c_flPastHeroPace * Time.Delta, 0, 1);
    }

    float ChooseWayPastHero()
    {
        if (m_enCameraMode != EnCameraMode.CameraAuto || EnemyAside is not { } flAside || MathF.Abs(flAside) > c_flPastHero)
            return 0;
        return flAside - (m_flPastHero > 0 ? -c_flPastHero : c_flPastHero);
    }

    /// <summary>The angle between the view and the way from the hero to his enemy; null if nobody is near.</summary>
    float? EnemyAside
    {
        get
        {
            if (Hero!.Find<CsMyPlayer>() is not { IsTargetEnemy: true } player || !player.IsTargetInDistance(c_flFightRange))
                return null;
            var vtWay = player.Target!.Position - Hero.Position;
            return MathF.IEEERemainder(MathF.Atan2(vtWay.X, vtWay.Z) - m_flRightAndLeftValue, MathF.Tau);
        }
    }
}
