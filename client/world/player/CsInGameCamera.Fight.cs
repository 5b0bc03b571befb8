namespace Mrvn;

// The camera that follows by itself stands behind the hero, and so does his enemy: in a fight it looks past him.
public partial class CsInGameCamera
{
    /// <summary>So far beside the hero, as an angle, an enemy is in view.</summary>
    const float c_flPastHero = 0.45f;
    const float c_flFightRange = 8, c_flPastHeroPace = 2;

    /// <summary>Metres on each side of the hero that stay in sight while an enemy is near.</summary>
    const float c_flClearing = 2.5f, c_flClearingRange = 14;

    float m_flPastHero;

    /// <summary>So long after his last blow a fight isn't over: another enemy may come, and who has just fallen would hide the hero. Nobody stands over a fallen hero either.</summary>
    const float c_flAfterFight = 4;

    float m_flFoughtAt = float.MinValue;

    protected float Clearing
    {
        get
        {
            if (World.MyHeroDead || (World.TargetTransform is var trTarget && trTarget != null && trTarget.Tag is "Monster" or "EnemyHero" && Vector3.Distance(trTarget.Position, Hero!.Position) < c_flClearingRange))
                m_flFoughtAt = Time.Now;
            return Time.Now < m_flFoughtAt + c_flAfterFight ? c_flClearing : 0;
        }
    }

    void LookPastHero()
    {
        // Whoever steers wants to go straight on.
        if (!CsGameData.Instance.JoystickDragging)
            m_flPastHero += (ChooseWayPastHero() - m_flPastHero) * Math.Clamp(c_flPastHeroPace * Time.Delta, 0, 1);
    }

    float ChooseWayPastHero()
    {
        if (m_enCameraMode != EnCameraMode.CameraAuto || Hero!.Find<CsMyPlayer>() is not { IsTargetEnemy: true } player || !player.IsTargetInDistance(c_flFightRange))
            return 0;
        var vtWay = player.Target!.Position - Hero.Position;
        var flAside = MathF.IEEERemainder(MathF.Atan2(vtWay.X, vtWay.Z) - m_flRightAndLeftValue, MathF.Tau);
        return MathF.Abs(flAside) > c_flPastHero ? 0 : flAside - (m_flPastHero > 0 ? -c_flPastHero : c_flPastHero);
    }
}
