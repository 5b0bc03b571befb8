/*
 * Shows or hides the destination ring and keeps its radius, type and place for callers to read.
 * Created finds the nodes, and SetWayPoint does nothing unless they were all found. Each call
 * hides the ring, stores the new values, and shows it again only if the type isn't None.
 */
namespace Mrvn;

/// <summary>
/// The ring on the ground at the hero's destination. Its colour shows what is there, and its size the distance at which it counts as
/// reached.
/// </summary>
public class CsWayPointObject : Component
{
    const float c_flGroundSearch = 5;

    Node? m_trPoint;
    Projector? m_proCircleCenter;
    Projector? m_proCircleLine;
    Projector? m_proCircleUp;
    float m_flRadius = 1;
    EnWayPointType m_enWayPointType;

    public float Radius => m_flRadius;
    public EnWayPointType WayPointType => m_enWayPointType;
    public Vector3 WayPointPos => m_trPoint == null ? default : m_trPoint.Position;

    protected override void Created()
    {
        m_trPoint = Node.Find("Point");
        m_proCircleCenter = Find<Projector>("Point/CircleCenter");
        m_proCircleLine = Find<Projector>("Point/CircleLine");
        m_proCircleUp = Find<Projector>("Point/CircleUp");
    }

    public void SetWayPoint(EnWayPointType enNewWayPointType, Vector3 vtPos, float flRadius)
    {
        if (m_trPoint == null || m_proCircleCenter == null || m_proCircleLine == null || m_proCircleUp == null)
            return;
        // Only the height is taken from the ground; X and Z stay as given. If the search finds
        // nothing, the given height is kept too.
        if (Navigation.Nearest(vtPos, c_flGroundSearch, out var vtGround))
            vtPos.Y = vtGround.Y;
        (m_trPoint.Active, m_trPoint.Position) = (false, vtPos);
        (m_flRadius, m_enWayPointType) = (flRadius, enNewWayPointType);
        if (enNewWayPointType == EnWayPointType.None)
            return;
        var vtColor = GetColor(enNewWayPointType);
        Paint(m_proCircleLine, vtColor);
        Paint(m_proCircleUp, vtColor);
        // The centre has the same colour but an alpha of 0.2, fainter than the 0.235 to 0.294 of
        // the four types.
        Paint(m_proCircleCenter, vtColor with { W = 0.2f });
        m_trPoint.Active = true;
    }

    /// <summary>
    /// Reads m_flRadius, so SetWayPoint has to store the new radius before it paints.
    /// </summary>
    void Paint(Projector projector, Vector4 vtColor) => (projector.Color, projector.Size) = (vtColor, m_flRadius);

    public static Vector4 GetColor(EnWayPointType enWayPointType) => enWayPointType switch
    {
        EnWayPointType.Move => new(0, 0.938f, 1, 0.247f),
        EnWayPointType.Interaction => new(1, 0.702f, 0.052f, 0.294f),
        EnWayPointType.Npc => new(0.352f, 1, 0.222f, 0.235f),
        EnWayPointType.Battle => new(0.921f, 0.254f, 0.335f, 0.25f),
        _ => default,
    };
}
