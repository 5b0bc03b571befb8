namespace Mrvn;

// What would hide a fight makes way.
public partial class CsInGameCamera
{
    /// <summary>Metres on each side of the hero that are kept in view while an enemy is near.</summary>
    const float c_flClearing = 2.5f, c_flClearingRange = 14;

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
}
