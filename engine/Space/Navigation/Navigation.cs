namespace Engine.Space;

/// <summary>The agents of one world and the mesh they walk on. One thread; the same calls give the same steps.</summary>
public sealed class Navigation
{
    /// <summary>Most work for new paths in one step, in views of <see cref="PathFinder"/>. Paths beyond it stay pending; at least one is found.</summary>
    public int PlanningBudget = 20_000;

    public readonly PathFinder Finder = new();
    readonly List<NavAgent> _agents = [];
    readonly Queue<NavAgent> _asked = new();
    readonly HashSet<NavAgent> _waiting = [];
    readonly Crowd _crowd = new();

    /// <summary>Set between two steps. Agents find their place on a new mesh by themselves.</summary>
    public NavMesh? Mesh { get; set; }

    /// <summary>A new agent is disabled, so that it can be set up first.</summary>
    public NavAgent Add(IPose pose)
    {
        var agent = new NavAgent(this, pose);
        _agents.Add(agent);
        return agent;
    }

    public void Remove(NavAgent agent)
    {
        agent.Enabled = false;
        _agents.Remove(agent);
    }

    internal void Ask(NavAgent agent)
    {
        agent.PathPending = true;
        if (_waiting.Add(agent)) _asked.Enqueue(agent);
    }

    public void Step(float seconds)
    {
        if (Mesh == null || seconds <= 0) return;
        foreach (var a in _agents) if (a.Enabled) a.Follow();
        Plan();
        _crowd.Place(_agents);
        foreach (var a in _agents)
        {
            if (!a.Enabled) continue;
            var wish = a.Wish = a.Steer(seconds);
            if (wish == default || a.Avoidance == AvoidanceQuality.None) continue;
            a.Wish = _crowd.Avoid(a, Mesh, seconds);
            if (a.Wish != wish) a.Stray(seconds);
        }
        foreach (var a in _agents) if (a.Enabled) a.Accelerate(seconds);
        foreach (var a in _agents) if (a.Enabled) a.Move(seconds);
    }

    void Plan()
    {
        for (int work = 0; work < PlanningBudget && _asked.TryDequeue(out var agent);)
        {
            _waiting.Remove(agent);
            if (!agent.Enabled || !agent.PathPending) continue;
            agent.Plan();
            work += 20 + Finder.Effort;
        }
    }
}
