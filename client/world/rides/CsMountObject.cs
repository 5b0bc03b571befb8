/*
 * Shows a hero's mount as a node below the rider's. Init sizes and attaches it, ChangeState drives
 * its animator, and CsHoofs sounds its steps, with a splash when running while bOnWater is set.
 */
namespace Mrvn;

public enum EnMountState { Idle, Walk, Run }

/// <summary>The animal that a hero rides. It moves with the hero.</summary>
public class CsMountObject : CsHoofs
{
    public enum EnMountAnimStatus { Idle, Walk, Run }

    Animator? m_animator;
    Sound? m_aclWaterRun;

    /// <summary>Whether its steps splash.</summary>
    public bool bOnWater;

    protected override float Volume => 0.4f;
    protected override Sound? RunSound => bOnWater ? m_aclWaterRun : base.RunSound;

    protected override void Created()
    {
        base.Created();
        m_animator = Find<Animator>();
    }

    protected override void Started()
    {
        base.Started();
        m_aclWaterRun = LoadSound("SFX_water_foot_twice_02");
    }

    /// <summary>Places it below its rider.</summary>
    public void Init(CsMount csMount, Node trParent, EnJob enJob)
    {
        Log.Info($"CsMountObject.Init() : {enJob}");
        if (CsForms.ScaleOf((int)enJob) is { } flScale)
            Node.LocalScale = new(flScale);
        Node.SetLayerBelow(Node.Layer);
        (Node.Position, Node.Angles) = (trParent.Position, trParent.Angles);
        // The rider's position and angles were copied just before, so keeping the world pose
        // leaves the mount exactly there.
        Node.SetParent(trParent, keepWorldPose: true);
    }

    public void ChangeState(EnMountState enNewMountState)
    {
        // Ignores numbers outside 0 to 2, which a cast can produce. The state's number becomes the
        // animation status as it is, so both enums must keep the same order.
        if (enNewMountState is >= EnMountState.Idle and <= EnMountState.Run)
            m_animator.SetFormStatus((int)enNewMountState);
    }
}
