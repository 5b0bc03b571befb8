namespace Mrvn;

// Questions about the ways from here to other places. They send the hero nowhere.
public partial class CsHero
{
    const float c_flNearRange = 1;
    const float c_flOutOfWay = 3;

    readonly List<Vector3> m_listCorner = [];

    /// <summary>False if the place is behind an obstacle with no way around it. Enemies there aren't hunted automatically.</summary>
    public bool CanComeNear(Vector3 vtPos) => !IsAgentReady || m_navMeshAgent!.CalculatePath(vtPos, m_listCorner) != PathStatus.Partial
        || Vector3.Distance(m_listCorner[^1], vtPos) <= c_flOutOfWay;

    /// <summary>The number of corners on the path to a position; 0 without a path.</summary>
    public int NavMeshCornerCount(Vector3 vtPos) =>
        IsAgentReady && m_navMeshAgent!.CalculatePath(vtPos, m_listCorner) != PathStatus.None ? m_listCorner.Count : 0;

    /// <summary>Where the way to a position ends. In front of a river or a rock, that is its edge.</summary>
    public Vector3 EndOfWay(Vector3 vtPos) => NavMeshCornerCount(vtPos) > 0 ? m_listCorner[^1] : vtPos;

    public bool IsNavMeshCornerCountIn(Vector3 vtPos, int nCount) => nCount >= NavMeshCornerCount(vtPos);

    /// <summary>Whether the way is straight and free.</summary>
    public bool NavMeshDirect(Vector3 vtPos) => NavMeshCornerCount(vtPos) == 2 || IsTargetInDistance(vtPos, c_flNearRange);
}
