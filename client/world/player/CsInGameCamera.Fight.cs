namespace Mrvn;

// In auto mode the camera stays behind the hero, who would hide his enemy. During a fight it therefore looks past him.
public partial class CsInGameCamera
{
    /// <summary>The angle next to the hero at which an enemy is in view.</summary>
    const float c_flPastHero = 0.45f;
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

    void LookPastHero()
    {
        // While steering, the player wants to go straight on.
        if (!CsGameData.Instance.JoystickDragging)
            m_flPastHero += (ChooseWayPastHero() - m_flPastHero) * Math.Clamp(c_flPastHeroPace * Time.Delta, 0, 1);
    }

    float ChooseWayPastHero()
    {
        if (
            m_enCameraMode != EnCameraMode.CameraAuto
            || Hero!.Find<CsMyPlayer>() is not { IsTargetEnemy: true } player
            || !player.IsTargetInDistance(c_flFightRange)
        )
            return 0;
        var vtWay = player.Target!.Position - Hero.Position;
        var flAside = MathF.IEEERemainder(MathF.Atan2(vtWay.X, vtWay.Z) - m_flRightAndLeftValue, MathF.Tau);
        return MathF.Abs(flAside) > c_flPastHero ? 0 : flAside - (m_flPastHero > 0 ? -c_flPastHero : c_flPastHero);
    }
}
