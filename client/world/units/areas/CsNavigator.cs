using System.Globalization;

namespace Mrvn;

/// <summary>A light that runs ahead of someone to show the way. It waits until the player's hero has caught up.</summary>
public class CsNavigator : Component
{
    const float c_flAhead = 7, c_flNear = 8, c_flFaster = 1, c_flPassed = 2;

    Agent m_navMeshAgent;
    Node m_trNavi;
    Routine? m_routineMove;
    Vector3 m_vtMovePos;
    Node? m_trFollower;
    Agent? m_navMeshAgentFollower;

    public bool Activity => m_routineMove != null;

    /// <summary>The next corner on the way.</summary>
    public Vector3 NavigatorMovePos => m_vtMovePos;

    public static CsNavigator Create(Node trParent) =>
        CsRes.Load<Template>("Prefab/Navigator")!.Create(trParent, "Navigator").Get<CsNavigator>();

    protected override void Created()
    {
        (m_navMeshAgent, m_trNavi) = (Get<Agent>(), Get<Node>("Navi"));
        m_trNavi.Active = false;
    }

    /// <summary>Guides someone along their current path, wherever it leads.</summary>
    public void Play(Node trFollower, Agent navMeshAgent, Vector3 vtEndPos)
    {
        Stop();
        (m_trFollower, m_navMeshAgentFollower) = (trFollower, navMeshAgent);
        m_routineMove = Run(Guide(navMeshAgent));
    }

    public void Stop()
    {
        if (m_routineMove == null)
            return;
        m_routineMove.Stop();
        m_routineMove = null;
        if (m_trFollower != null)
            Node.Position = m_trFollower.Position;
        m_trNavi.Active = false;
        (m_trFollower, m_navMeshAgentFollower) = (null, null);
    }

    public void ChangeSpeed(float flSpeed)
    {
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"CsNavigator.ChangeSpeed    flSpeed = {flSpeed}"));
        m_navMeshAgent.Speed = flSpeed + c_flFaster;
    }

    /// <summary>The position a number of metres ahead of the follower; the light's own position if there is none.</summary>
    public Vector3 FollowerForward(int nDistance) =>
        m_trFollower == null ? Node.Position : m_trFollower.Position + m_trFollower.Forward * nDistance;

    /// <summary>Updates the next corner on the follower's path.</summary>
    public void SetMovePos()
    {
        if (m_navMeshAgentFollower == null || m_navMeshAgentFollower.Corners is not { Count: >= 4 } corners)
            return;
        if (!m_vtMovePos.Near(corners[2]))
            m_vtMovePos = corners[2];
        else if (Vector3.Distance(Node.Position, m_vtMovePos) < c_flPassed)
            m_vtMovePos = corners[3];
    }

    IEnumerator<Wait> Guide(Agent follower)
    {
        yield return Wait.Seconds(0.1f);
        yield return Wait.Until(() => follower == null || follower.HasPath);
        if (follower == null || follower.Corners.Count < 2)
            yield break;
        m_navMeshAgent.Enabled = false;
        Node.Position = Beginning(follower.Corners[0], follower.Corners[1]);
        m_navMeshAgent.Enabled = true;
        ChangeSpeed(follower.Speed);
        m_trNavi.Active = true;
        yield return Wait.Until(() => follower == null || HeroDistance(Node.Position) < c_flNear);
        if (follower != null)
            m_navMeshAgent.SetDestination(follower.Destination);
    }

    /// <summary>Starts at the next corner, or part of the way there if it is far.</summary>
    static Vector3 Beginning(Vector3 vtFrom, Vector3 vtNext)
    {
        var vtWay = (vtNext - vtFrom) with { Y = 0 };
        return HeroDistance(vtNext) <= c_flNear ? vtNext
            : vtWay.Length() < 0.00001f ? vtFrom
            : vtFrom + Vector3.Normalize(vtWay) * c_flAhead;
    }

    static float HeroDistance(Vector3 vtPos) =>
        CsGameData.Instance.MyHeroTransform is var tr && tr != null ? Vector3.Distance(tr.Position, vtPos) : float.MaxValue;
}
