/*
 * Shows the eagle under a hero and controls his height during a flight. Init attaches it and takes
 * the hero's agent, whose BaseOffset is the height. Entering Run measures the distance to the
 * destination, or Update does so as soon as a path exists. From then on Update sets the height by
 * the distance that remains, but only if half the measured distance exceeds c_flMaxBaseOffset, so
 * a flight of 40 or less stays level.
 */
using System.Globalization;

namespace Mrvn;

public enum EnFlightState { Idle, Walk, Run }

/// <summary>
/// The eagle that carries a hero. On a long flight it reaches its full height in the middle and descends towards the end. What is actually
/// raised is the hero's own agent.
/// </summary>
public class CsFlightObject : Component
{
    public enum EnFlightAnimStatus { Idle, Walk, Run }

    const float c_flMaxBaseOffset = 20;
    const float c_flMinBaseOffset = 4;

    Animator? m_animator;
    Agent? m_navMeshAgent;
    /// <summary>
    /// Whether the present path has been measured; losing the path clears it, so that the next one
    /// is measured anew.
    /// </summary>
    bool m_bHasPath;
    float flOrgHalfDistance;
    float m_flStartBaseOffset;
    EnFlightState m_enFlightState;

    protected override void Created() => m_animator = Find<Animator>();

    public void Init(Node trParent, float flHeight)
    {
        Log.Info("CsFlightObject.Init()");
        Node.SetLayerBelow(trParent.Layer);
        (Node.Position, Node.Angles) = (trParent.Position + Vector3.UnitY * flHeight, trParent.Angles);
        // Position and angles are set in the world before this, and keepWorldPose preserves them.
        Node.SetParent(trParent, keepWorldPose: true);
        m_navMeshAgent = trParent.Find<Agent>();
        if (m_navMeshAgent != null)
            m_navMeshAgent.BaseOffset = c_flMinBaseOffset;
    }

    public void ChangeState(EnFlightState enNewFlightState)
    {
        m_enFlightState = enNewFlightState;
        if (m_enFlightState == EnFlightState.Run)
            Measure(1);
        // Walk has no animation of its own here: it shows Run, just as Run does.
        if (m_enFlightState is >= EnFlightState.Idle and <= EnFlightState.Run)
            m_animator.SetFormStatus((int)(m_enFlightState == EnFlightState.Idle ? EnFlightAnimStatus.Idle : EnFlightAnimStatus.Run));
    }

    /// <summary>
    /// A straight line, not the length of the path, less the height of the agent. It needs an
    /// agent, so callers check for one first.
    /// </summary>
    float RemainingDistance => Vector3.Distance(Node.Position, m_navMeshAgent!.Destination) - m_navMeshAgent.BaseOffset;

    void Measure(int nStep)
    {
        m_bHasPath = m_navMeshAgent != null && m_navMeshAgent.HasPath;
        if (!m_bHasPath)
            return;
        (flOrgHalfDistance, m_flStartBaseOffset) = (RemainingDistance / 2, m_navMeshAgent!.BaseOffset);
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{nStep}. flOrgHalfDistance = {flOrgHalfDistance} // m_flStartBaseOffset = {m_flStartBaseOffset}"
            )
        );
    }

    protected override void Update()
    {
        if (m_enFlightState != EnFlightState.Run || m_navMeshAgent == null)
            return;
        if (!m_navMeshAgent.HasPath)
            m_bHasPath = false;
        else if (!m_bHasPath)
            Measure(2);
        else if (flOrgHalfDistance > c_flMaxBaseOffset)
            m_navMeshAgent.BaseOffset = HeightAt(RemainingDistance, m_navMeshAgent.BaseOffset);
    }

    /// <summary>
    /// With 100 measured from a height of 4, half is 50: at 75 remaining the height is 12, at 50 it
    /// is 20, and at 27 it is 12 again. A height that has reached its limit stays there for that
    /// half.
    /// </summary>
    float HeightAt(float flRemaining, float flHeight)
    {
        if (flRemaining < flOrgHalfDistance)
            return flHeight <= c_flMinBaseOffset ? c_flMinBaseOffset
                : c_flMaxBaseOffset - (c_flMaxBaseOffset - c_flMinBaseOffset) * Part(flRemaining, flOrgHalfDistance, c_flMinBaseOffset);
        return flHeight >= c_flMaxBaseOffset ? c_flMaxBaseOffset
            : m_flStartBaseOffset + (c_flMaxBaseOffset - m_flStartBaseOffset) * Part(flRemaining, flOrgHalfDistance * 2, flOrgHalfDistance);
    }

    /// <summary>
    /// The range may run downwards: from 100 to 50, 75 gives 0.5. An empty range gives 0 instead of
    /// dividing by zero.
    /// </summary>
    static float Part(float fl, float flFrom, float flTo) => flFrom == flTo ? 0 : Math.Clamp((fl - flFrom) / (flTo - flFrom), 0, 1);

    /// <summary>The wings flap.</summary>
    public void OnAnimRunEffect(int nNo)
    {
        var (ingame, pool) = (CsIngameData.Instance, CsEffectPoolManager.Instance);
        if (ingame.Directing && ingame.InGameCamera != null && nNo is 1 or 2)
            ingame.InGameCamera!.PostProcessingStart(nNo == 2, nNo == 1, nNo == 2 ? 0.2f : 0.5f);
        if (nNo == 2 && pool != null)
            pool.PlayEffect(true, Node, Node.Position, "Flight_Accelerate", 0.5f);
    }
}
