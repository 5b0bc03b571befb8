namespace Morvane;

/// <summary>Walks a little, rests a little.</summary>
public sealed class Grazer : Component
{
    protected override void Started()
    {
        var agent = Get<Agent>();
        (agent.Speed, agent.AngularSpeed) = (1.2f, 240);
        Run(Graze(agent, Node.Position));
    }

    protected override void Update() => Get<Animator>().Set("walk", Get<Agent>().Velocity.LengthSquared() > .01f);

    IEnumerator<Wait> Graze(Agent agent, Vector3 home)
    {
        yield return Wait.Until(() => agent.Warp(home)); // the ground may be loaded after the animal
        while (true)
        {
            yield return Wait.Seconds(Rand.Range(2f, 6f));
            agent.SetDestination(home + Rand.InSphere() with { Y = 0 } * 5);
        }
    }
}
