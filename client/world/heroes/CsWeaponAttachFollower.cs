namespace Mrvn;

/// <summary>
/// Sits on a bone that carries a weapon but isn't part of the hand. After each frame's animation, it moves the bone by as much as the size
/// of the upper arm has shifted the hand. With a normal body size it is disabled.
/// </summary>
public class CsWeaponAttachFollower : Component
{
    /// <summary>Squared lengths below this count as zero.</summary>
    const float k_flZeroEpsilon = 1e-6f;

    /// <summary>Squared distance up to which a position counts as the last one written.</summary>
    const float c_flSamePlace = 1e-7f;

    Node? m_trHand;
    Node? m_trForearm;
    Node? m_trUpperArm;

    /// <summary>The shift of the hand, relative to the upper arm.</summary>
    Vector3 m_v3DeltaLocal;
    Vector3 m_v3LastWrittenPos;
    Vector3 m_v3LastDelta;
    bool m_bApplied;
    bool m_bStale = true;

    public Node? HandBone => m_trHand;

    /// <summary>Whether the current weapon no longer needs this follower.</summary>
    public bool IsStale => m_bStale;

    public bool IsCompensating => Enabled && m_v3DeltaLocal.LengthSquared() >= k_flZeroEpsilon;

    bool IsUntouched => Vector3.DistanceSquared(Node.Position, m_v3LastWrittenPos) <= c_flSamePlace;

    public void Configure(Node? trHand)
    {
        m_trHand = trHand;
        m_trForearm = trHand == null ? null : trHand.Parent;
        m_trUpperArm = m_trForearm == null ? null : m_trForearm.Parent;
        m_bStale = false;
        RefreshBodySize();
    }

    public void RefreshBodySize()
    {
        m_v3DeltaLocal = Compensation();
        Enabled = m_v3DeltaLocal.LengthSquared() >= k_flZeroEpsilon;
        if (!Enabled)
            UnwindAppliedOffset();
    }

    Vector3 Compensation()
    {
        if (m_trHand == null || m_trForearm == null || m_trUpperArm == null)
            return default;
        var v3Growth = SizeOf(m_trUpperArm) - Vector3.One;
        return v3Growth.LengthSquared() < k_flZeroEpsilon ? default
            : v3Growth * m_trForearm.LocalPosition + Vector3.Transform(v3Growth * m_trHand.LocalPosition, m_trForearm.LocalRotation);
    }

    // A bone's size combines its node's scale with the body shape chosen by the player.
    static Vector3 SizeOf(Node bone)
    {
        var figure = bone.FindAbove<Figure>();
        if (
            figure == null
            || figure.Look is not { } look
            || figure.Model is not { } model
            || model.Rig.FindFull(bone.Name) is not (>= 0 and var nBone)
        )
            return bone.LocalScale;
        return bone.LocalScale * look.Size[nBone];
    }

    protected override void AfterUpdate()
    {
        if (m_trUpperArm == null)
            return;
        var v3Pos = Node.Position;
        if (m_bApplied && IsUntouched)
            v3Pos -= m_v3LastDelta;
        m_v3LastDelta = Vector3.Transform(m_v3DeltaLocal, m_trUpperArm.Rotation);
        Node.Position = m_v3LastWrittenPos = v3Pos + m_v3LastDelta;
        m_bApplied = true;
    }

    /// <summary>Puts the bone back, unless something else has moved it since.</summary>
    public void UnwindAppliedOffset()
    {
        if (!m_bApplied)
            return;
        m_bApplied = false;
        if (!IsUntouched)
            return;
        Node.Position -= m_v3LastDelta;
        m_v3LastDelta = default;
    }

    public void MarkStale() => m_bStale = true;

    public void Deactivate()
    {
        UnwindAppliedOffset();
        Enabled = false;
        m_v3DeltaLocal = default;
    }
}
