namespace Engine.Space;

/// <summary>The agents of one app and the mesh they walk on.</summary>
sealed class NavWorld
{
    /// <summary>
    /// The most work for new paths in one step, in views of <see cref="PathFinder"/>. Paths beyond it stay pending; at least one is found.
    /// </summary>
    public int PlanningBudget = 20_000;

    public readonly PathFinder Finder = new();
    readonly List<Agent> _agents = [];
    readonly Queue<Agent> _asked = new();
    readonly HashSet<Agent> _waiting = [];
    readonly Crowd _crowd = new();

    /// <summary>Set between two steps. Agents find their place on a new mesh automatically.</summary>
    public NavMesh? Mesh { get; set; }

    public NavWorld()
    {
        var app = App.Current;
        app.Every(Phase.Navigation, () => Step(app.Delta));
    }

    public void Add(Agent agent) => _agents.Add(agent);
    public void Remove(Agent agent) => _agents.Remove(agent);

    internal void Ask(Agent agent)
    {
        agent.PathPending = true;
        if (_waiting.Add(agent)) _asked.Enqueue(agent);
    }

    public void Step(float seconds)
    {
        if (Mesh == null || seconds <= 0) return;
        foreach (var a in _agents) if (a.IsOn) a.Follow();
        Plan();
        _crowd.Place(_agents);
        foreach (var a in _agents)
        {
            if (!a.IsOn) continue;
            var wish = a.Wish = a.Steer(seconds);
            if (wish == default || a.Avoidance == AvoidanceQuality.None) continue;
            a.Wish = _crowd.Avoid(a, Mesh, seconds);
            if (a.Wish != wish) a.Stray(seconds);
        }
        foreach (var a in _agents) if (a.IsOn) a.Accelerate(seconds);
        foreach (var a in _agents) if (a.IsOn) a.Move(seconds);
    }

    void Plan()
    {
        for (int work = 0; work < PlanningBudget && _asked.TryDequeue(out var agent);)
        {
            _waiting.Remove(agent);
            if (!agent.IsOn || !agent.PathPending) continue;
            agent.Plan();
            work += 20 + Finder.Effort;
        }
    }
}
