namespace Mrvn;

/// <summary>The targets that a skill hits: in a sector around the attacker or the target, or in a box in front of the attacker.</summary>
static class CsHitArea
{
    const float c_flBoxHeight = 4;

    /// <summary>Returns null for an unknown kind of area.</summary>
    /// <param name="flBodyRange">Targets this close are hit in any direction.</param>
    public static Node[]? Find(
        Node from,
        int nType,
        float flValue1,
        float flValue2,
        int nOffsetType,
        float flOffset,
        Vector3 vtTarget,
        int nLayers,
        float flBodyRange = 0.00001f
    )
    {
        switch ((EnHitAreaType)nType)
        {
            case EnHitAreaType.Circle:
                var vtCenter = (EnHitAreaOffsetType)nOffsetType == EnHitAreaOffsetType.Person ? from.Position : vtTarget;
                return
                [
                    .. Nodes(Physics.OverlapSphere(vtCenter + from.Forward * flOffset, flValue1, nLayers))
                        .Where(tr => IsInSector(from, tr.Position, flValue2, flBodyRange)),
                ];
            case EnHitAreaType.Rectangle:
                vtCenter = from.Position + from.Forward * (flValue2 / 2);
                return [.. Nodes(Physics.OverlapBox(vtCenter, new(flValue1, c_flBoxHeight, flValue2), Pose.Look(from.Forward), nLayers))];
            default:
                return null;
        }
    }

    static IEnumerable<Node> Nodes(Collider[] acol) => acol.Select(col => col.Node).Distinct();

    static bool IsInSector(Node from, Vector3 vtPos, float flSector, float flBodyRange)
    {
        var vtWay = vtPos - from.Position;
        if (vtWay.Length() <= flBodyRange)
            return true;
        vtWay.Y = 0;
        if (vtWay.Length() <= 0.00001f)
            return true;
        var flCosine = Vector3.Dot(from.Forward, Vector3.Normalize(vtWay));
        return float.RadiansToDegrees(MathF.Acos(Math.Clamp(flCosine, -1, 1))) <= flSector / 2;
    }
}
