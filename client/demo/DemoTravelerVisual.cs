/*
 * Animates walking and breathing by turning named joints away from the rest pose recorded in
 * Created. A caller drives it through SetMotion, which advances a shared phase and a blend between
 * standing and walking, turns the limbs from both, and then lets Breathe move chest and head.
 * Without calls to SetMotion nothing moves, not even the breath.
 */
namespace Morvane.Demo;

/// <summary>Moves the traveller's limbs according to its speed. If a model lacks some of them, the others still move.</summary>
public sealed class DemoTravelerVisual : Component
{
    // The scene says how the model's joints are oriented.
    public Vector3 m_swingAxis = Vector3.UnitX, m_kneeAxis = Vector3.UnitX, m_bendAxis = Vector3.UnitX, m_turnAxis = Vector3.UnitY;

    /// <summary>
    /// Node is null if the model lacks the joint; Rotate then does nothing.
    /// </summary>
    readonly record struct Limb(Node? Node, Quaternion Rest);

    Limb m_thighLeft, m_thighRight, m_shinLeft, m_shinRight, m_armLeft, m_armRight, m_chest, m_head;
    Vector3 m_chestPosition;
    float m_phase, m_blend;

    protected override void Created()
    {
        (m_thighLeft, m_thighRight) = (Take("Node_Thigh_L"), Take("Node_Thigh_R"));
        (m_shinLeft, m_shinRight) = (Take("Node_Shin_L"), Take("Node_Shin_R"));
        (m_armLeft, m_armRight) = (Take("Node_UpperArm_L"), Take("Node_UpperArm_R"));
        (m_chest, m_head) = (Take("Node_Chest"), Take("Node_Head"));
        if (m_chest.Node != null) m_chestPosition = m_chest.Node.LocalPosition;
    }

    Limb Take(string name)
    {
        var node = FindNode(Node, name);
        return new(node, node == null ? Quaternion.Identity : node.LocalRotation);
    }

    /// <summary>
    /// Searches depth first, the node itself included, and returns the first match if names repeat.
    /// </summary>
    static Node? FindNode(Node node, string name)
    {
        if (node.Name == name) return node;
        foreach (var child in node.Children)
            if (FindNode(child, name) is var found && found != null) return found;
        return null;
    }

    public void SetMotion(float planarSpeed, float deltaTime)
    {
        if (deltaTime <= 0) return;
        // The phase is in radians. At speed 3.2 it grows by 5.5 + 4 = 9.5 a second, about one and
        // a half full swings.
        m_phase += (5.5f + 1.25f * planarSpeed) * deltaTime;
        var wanted = Math.Clamp(planarSpeed / 3.2f, 0, 1);
        // The blend moves by at most 7 a second, so going from standing to full stride takes about
        // .14 seconds and the limbs don't jump.
        m_blend += Math.Clamp(wanted - m_blend, -7 * deltaTime, 7 * deltaTime);
        var s = MathF.Sin(m_phase);
        var swing = .62f * s * m_blend;
        Rotate(m_thighLeft, swing, m_swingAxis);
        Rotate(m_thighRight, -swing, m_swingAxis);
        // Each knee bends during only one half of the cycle, the left while the sine is positive
        // and the right while it is negative.
        Rotate(m_shinLeft, -.72f * MathF.Max(s, 0) * m_blend, m_kneeAxis);
        Rotate(m_shinRight, -.72f * MathF.Max(-s, 0) * m_blend, m_kneeAxis);
        Rotate(m_armLeft, -.72f * swing, m_swingAxis);
        Rotate(m_armRight, .72f * swing, m_swingAxis);
        Breathe();
    }

    void Breathe()
    {
        const float degree = MathF.PI / 180;
        // At full stride the breath shrinks to 35 percent.
        var breath = MathF.Sin(Time.Now * 2.1f) * (1 - .65f * m_blend);
        Rotate(m_chest, (1.8f * m_blend + .7f * breath) * degree, m_bendAxis);
        if (m_chest.Node != null) m_chest.Node.LocalPosition = m_chestPosition + new Vector3(0, .006f * breath, 0);
        Rotate(m_head, 1.1f * MathF.Sin(Time.Now * .73f) * degree, m_turnAxis);
    }

    /// <summary>
    /// Starts from the rest rotation each time, so angles never add up from frame to frame.
    /// </summary>
    static void Rotate(Limb limb, float angle, Vector3 axis)
    {
        if (limb.Node != null) limb.Node.LocalRotation = limb.Rest * Quaternion.CreateFromAxisAngle(axis, angle);
    }
}
