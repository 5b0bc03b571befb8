/*
 * Plays copies of the effects that the pool has loaded. The overloads taking EnEffectOwner reduce
 * it to a bool, and those taking the bool pick the parent, the unit or the pool's own Node, then
 * end in Play, which shows a copy for a limited time. Projectiles instead run as the routine Fly,
 * which moves its copies frame by frame and destroys them itself. Copy returns null for an effect
 * that isn't loaded, so each path checks for that before touching the result. Fly and FlightTime
 * share ArrivalOf, which keeps the predicted time in line with the flight.
 */
namespace Mrvn;

public partial class CsEffectPoolManager
{
    const float c_flBulletSpeed = 28;
    /// <summary>
    /// In seconds. At speed 28 a projectile covers about 56 units before it is ended, wherever it
    /// is by then.
    /// </summary>
    const float c_flBulletMaxTime = 2;

    /// <summary>Creates the effect of an abnormal state. The caller owns it and must destroy it.</summary>
    public Node? CreateAbnormalEffect(int nAbnormalStateId, Node trOwner, Vector3 vtPos, bool bHero)
    {
        // Only states with an entry in s_astrEffectName can give an effect: 9 finds Abnormal_9,
        // while 3 has no entry and yields null.
        var strName = $"Abnormal_{nAbnormalStateId}";
        var go = Copy(strName, vtPos, trOwner.Rotation, trOwner);
        if (go != null)
            (go.Name, go.Active) = (strName, true);
        return go;
    }

    public void PlayEffect(
        EnEffectOwner enEffectOwner,
        Node trOwner,
        Vector3 vtCreatePos,
        string strEffectName,
        float flSec,
        float flRotationY = 0
    ) => PlayEffect(enEffectOwner == EnEffectOwner.User, trOwner, vtCreatePos, strEffectName, flSec, flRotationY);

    /// <summary>The effect faces the same way as its owner, unless a yaw other than 0 is given.</summary>
    public void PlayEffect(bool bOwner, Node trOwner, Vector3 vtCreatePos, string strEffectName, float flSec, float flRotationY = 0) =>
        Play(bOwner ? trOwner : Node, vtCreatePos, flRotationY == 0 ? trOwner.Rotation : Pose.Yaw(flRotationY), strEffectName, flSec);

    public void PlayBulletEffect(
        EnEffectOwner enEffectOwner,
        Node trOwner,
        Vector3 vtCreatePos,
        Vector3 vtTargetPos,
        string strEffectName,
        float flSec,
        float flRotationY
    ) => PlayBulletEffect(enEffectOwner == EnEffectOwner.User, trOwner, vtCreatePos, vtTargetPos, strEffectName, flSec, flRotationY);

    /// <summary>
    /// A yaw of 0 is taken literally here, whereas PlayEffect reads it as the owner's rotation.
    /// </summary>
    public void PlayBulletEffect(
        bool bOwner,
        Node trOwner,
        Vector3 vtCreatePos,
        Vector3 vtTargetPos,
        string strEffectName,
        float flSec,
        float flRotationY
    ) => Play(bOwner ? trOwner : Node, vtCreatePos, Pose.Yaw(flRotationY), strEffectName, flSec);

    public void PlayHitEffect(
        EnEffectOwner enEffectOwner,
        Node trOwner,
        Vector3 vtPos,
        Quaternion qtnRotation,
        string strEffectName,
        float flSec,
        float flRotationY = 0
    ) => PlayHitEffect(enEffectOwner == EnEffectOwner.User, trOwner, vtPos, qtnRotation, strEffectName, flSec, flRotationY);

    public void PlayHitEffect(
        bool bOwner,
        Node trOwner,
        Vector3 vtPos,
        Quaternion qtnRotation,
        string strEffectName,
        float flSec,
        float flRotationY = 0
    ) => Play(bOwner ? trOwner : Node, vtPos, qtnRotation, strEffectName, flSec);

    void Play(Node trParent, Vector3 vtPos, Quaternion qtnRotation, string strEffectName, float flSec)
    {
        var go = Copy(strEffectName, vtPos, qtnRotation, trParent);
        if (go == null)
            return;
        go.Active = true;
        // A duration of zero or less becomes a millisecond, so the delay stays positive.
        go.Destroy(Math.Max(flSec, 0.001f));
    }

    /// <summary>Plays a projectile that flies from a unit to a position, and the effect where it lands.</summary>
    public void PlayMoveHitEffect(Node trHero, Vector3 vtTargetPos, string strArrow, string strHit, float flHeightOffset, bool bSmoke) =>
        Run(Fly(trHero, vtTargetPos, strArrow, strHit, flHeightOffset, bSmoke));

    IEnumerator<Wait> Fly(Node trHero, Vector3 vtTargetPos, string strArrow, string strHit, float flHeightOffset, bool bSmoke)
    {
        var vtStart = trHero.Position + Vector3.UnitY * flHeightOffset;
        var vtWay = vtTargetPos - trHero.Position;
        // Yaw 0 faces +Z, hence X before Z: a way of (5, 0, 0) gives 90 degrees. Height is
        // ignored, so the arrow stays level.
        var qtnYaw = Pose.Yaw(float.RadiansToDegrees(MathF.Atan2(vtWay.X, vtWay.Z)));
        var arrow = Copy(strArrow, vtStart, qtnYaw, Node);
        if (arrow == null)
            yield break;
        arrow.Active = true;
        var flArrival = ArrivalOf(trHero, vtWay);
        // Created hidden at the target, where it stays if the time runs out or the arrow lands
        // exactly there.
        var hit = Copy(strHit, vtTargetPos, trHero.Rotation, Node);
        var smoke = bSmoke && CsIngameData.Instance.Graphic != 0 ? Copy("Monster_Smoke", vtStart, qtnYaw, Node) : null;
        if (smoke != null)
            smoke.Active = true;

        // Near matters on long frames: at 0.1 seconds the step is 2.8, so an arrow 2.5 away lands
        // right on the target.
        for (var flEnd = Time.Now + c_flBulletMaxTime; Time.Now <= flEnd && !arrow.Position.Near(vtTargetPos);)
        {
            if (Vector3.Distance(arrow.Position, vtTargetPos) < flArrival)
            {
                // The impact shows where the arrow stopped, up to 1.5 units short of the target.
                if (hit != null)
                    hit.Position = arrow.Position;
                break;
            }
            arrow.Position = MoveTowards(arrow.Position, vtTargetPos, c_flBulletSpeed * Time.Delta);
            if (smoke != null)
                smoke.Position = arrow.Position;
            yield return Wait.EndOfFrame;
        }

        arrow.Destroy();
        // The smoke outlives the arrow by a second.
        if (smoke != null)
            smoke.Destroy(1);
        if (hit == null)
            yield break;
        hit.Active = true;
        hit.Destroy(1.5f);
    }

    /// <summary>How near to its goal a projectile ends.</summary>
    static float ArrivalOf(Node trHero, Vector3 vtWay) =>
        trHero == CsGameData.Instance.MyHeroTransform && vtWay.Length() > 5 ? 1.5f : 1;

    /// <summary>For how many seconds a projectile will fly.</summary>
    public static float FlightTime(Node trHero, Vector3 vtTargetPos)
    {
        var vtWay = vtTargetPos - trHero.Position;
        // For the player's hero, 15.5 units away: (15.5 - 1.5) / 28 = 0.5 seconds. Targets already
        // within arrival range give 0.
        return Math.Max(0, vtWay.Length() - ArrivalOf(trHero, vtWay)) / c_flBulletSpeed;
    }

    static Vector3 MoveTowards(Vector3 vtFrom, Vector3 vtTo, float flStep)
    {
        var vtWay = vtTo - vtFrom;
        // The comparison also catches a distance of zero, which Normalize would turn into NaN.
        return vtWay.Length() <= flStep ? vtTo : vtFrom + Vector3.Normalize(vtWay) * flStep;
    }
}
