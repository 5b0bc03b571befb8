/*
 * Drives the hero's Agent each frame: keys or stick set its velocity directly, and only without
 * them does a click send it along a path. Started fetches the components, then runs Land, which
 * repeats the warp until it succeeds.
 */
namespace Morvane;

/// <summary>The hero of the meadow: steered by keys and stick, sent by a click.</summary>
public sealed class Wanderer : Component
{
    const float Pace = 5.5f;

    Agent _agent = null!;
    Animator _animator = null!;
    Sound? _step;
    int _ground;

    protected override void Started()
    {
        (_agent, _animator, _ground, _step) = (Get<Agent>(), Get<Animator>(), Physics.Layers("Terrain"), Assets.Find<Sound>("step-grass"));
        (_agent.Speed, _agent.Acceleration, _agent.AngularSpeed, _agent.StoppingDistance) = (Pace, 100, 720, .1f);
        Run(Land());
    }

    // The ground may be loaded after the hero.
    IEnumerator<Wait> Land() { yield return Wait.Until(() => _agent.Warp(Node.Position)); }

    protected override void Update()
    {
        var camera = Camera.Main;
        if (camera == null) return;
        var ahead = Vector3.Normalize(camera.Node.Forward with { Y = 0 });
        var way = ahead * Input.Axis("Vertical") + camera.Node.Right * Input.Axis("Horizontal");
        if (way.LengthSquared() > .01f) Steer(way);
        else if (Input.WasPressed && !Input.OverUi) Go(camera.ToRay(Input.Position));
        _animator.Set("run", _agent.Velocity.LengthSquared() > .05f);
    }

    // Events of the running clip.
    public void OnAnimRun() { }
    public void OnAnimLeftRunSound() => Get<SoundSource>().PlayOnce(_step, .5f);
    public void OnAnimRightRunSound() => Get<SoundSource>().PlayOnce(_step, .5f);

    void Steer(Vector3 way)
    {
        // Drops the path of an earlier click, so that it doesn't compete with the steering.
        _agent.ResetPath();
        // Caps diagonals but keeps a half-pushed stick slow: length 1.41 runs at 5.5, length 0.5
        // at 2.75.
        _agent.Velocity = way / MathF.Max(1, way.Length()) * Pace;
    }

    void Go(Ray ray)
    {
        // A click that hits no terrain within 150 units leaves the current path as it is.
        if (Physics.Raycast(ray.Origin, ray.Direction, 150, out var hit, _ground)) _agent.SetDestination(hit.Point);
    }
}
