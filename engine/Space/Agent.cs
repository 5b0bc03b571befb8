using Engine.Space;

namespace Engine;

/// <summary>
/// Walks its node over the mesh of <see cref="Navigation"/>. While enabled, it sets the position, but only in steps in which it really
/// moves; a position set by other code is taken over. To teleport, switch it off, move the node and switch it on again, or use <see
/// cref="Warp"/>.
/// </summary>
public sealed partial class Agent : Component
{
    public float Speed = 3.5f, AngularSpeed = 120, Acceleration = 8, StoppingDistance;
    public float Radius = .5f, Height = 2;
    /// <summary>Slows down before the goal instead of overshooting it.</summary>
    public bool AutoBrake = true;
    /// <summary>Plans again when the mesh has changed.</summary>
    public bool AutoRepath = true;
    /// <summary>Turns the node in its walking direction.</summary>
    public bool TurnsModel = true;
    public AvoidanceQuality Avoidance = AvoidanceQuality.High;
    /// <summary>Others don't walk around it: a pet must not be in its own master's way.</summary>
    public bool Ignored;
    /// <summary>0 to 99. Moving agents give way to those with a lower number.</summary>
    public int Priority = 50;
    public int Areas = NavArea.All;
    /// <summary>Stands still and keeps its path.</summary>
    public bool Stopped;

    readonly List<Vector3> _corners = [];
    NavWorld? _world;
    NavMesh? _mesh;
    Vector3 _known, _destination, _aside;
    int _next;
    bool _on, _here, _hasPath, _arrived, _velocityWritten;
    float _baseOffset, _lift, _strayed;

    internal NavPoint At = NavPoint.None;
    internal Vector2 Going, Wish;
    internal int Side;
    internal float Blocked;

    /// <summary>True while it is enabled and its node is shown. Only then does it walk and answer.</summary>
    internal bool IsOn => _on;

    protected internal override void Created()
    {
        _world = App.Single<NavWorld>();
        _world.Add(this);
    }

    protected internal override void Shown() => Turn(here: true);
    protected internal override void Hidden() => Turn(here: false);
    private protected override void EnabledChanged() => Turn(_here);
    protected internal override void Destroyed() => _world?.Remove(this);

    void Turn(bool here)
    {
        _here = here;
        if (_on == (here && Enabled)) return;
        _on = !_on;
        ResetPath();
        Going = default;
        _velocityWritten = false;
        if (_on) Adopt();
    }

    /// <summary>
    /// Height of the object above the mesh. While idle, an agent is only lifted by the change, so it never snaps to the ground.
    /// </summary>
    public float BaseOffset { get => _baseOffset; set { if (_on) _lift += value - _baseOffset; _baseOffset = value; } }

    public bool OnMesh { get { if (_on) Follow(); return _on && At.Exists; } }
    /// <summary>True from the step that found the path until the path is reset, even after the arrival.</summary>
    public bool HasPath => _hasPath && !PathPending;
    public bool PathPending { get; internal set; }
    public PathStatus PathStatus { get; private set; }
    public Vector3 Destination { get => _destination; set => SetDestination(value); }
    /// <summary>From where the path was planned to where it ends. Valid until the next step.</summary>
    public IReadOnlyList<Vector3> Corners => _corners;

    /// <summary>Setting it moves the agent in the next step; the velocity then decays with the acceleration.</summary>
    public Vector3 Velocity
    {
        get => new(Going.X, 0, Going.Y);
        set { Going = new(value.X, value.Z); _velocityWritten = true; }
    }

    public float RemainingDistance
    {
        get
        {
            if (!HasPath || _arrived) return 0;
            float far = Flat(_corners[_next] - At.Position).Length();
            for (int i = _next + 1; i < _corners.Count; i++) far += Flat(_corners[i] - _corners[i - 1]).Length();
            return far;
        }
    }

    /// <summary>The path is found in the next step. False when the agent is disabled or has no ground.</summary>
    public bool SetDestination(Vector3 to)
    {
        if (!OnMesh) return false;
        _destination = to;
        _world!.Ask(this);
        return true;
    }

    public void ResetPath()
    {
        _hasPath = _arrived = PathPending = false;
        PathStatus = PathStatus.None;
        _corners.Clear();
    }

    /// <summary>Puts the object on the mesh near a point. If there is no ground, returns false and does nothing.</summary>
    public bool Warp(Vector3 to)
    {
        if (!_on || _world!.Mesh is not { } mesh) return false;
        var at = Ground(mesh, to);
        if (!at.Exists) return false;
        ResetPath();
        Going = default;
        Node.Position = at.Position + new Vector3(0, _baseOffset, 0);
        Adopt();
        return true;
    }

    /// <summary>Writes the corners of a path without walking it; 2 corners are a straight line.</summary>
    public PathStatus CalculatePath(Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        return OnMesh ? _world!.Finder.Find(_mesh!, At, to, corners, Areas) : PathStatus.None;
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Z);

    NavPoint Ground(NavMesh mesh, Vector3 at)
    {
        var ground = mesh.Nearest(at, MathF.Max(Height, 2), Areas);
        return ground.Exists && Flat(ground.Position - at).Length() <= MathF.Max(Radius, 1) ? ground : NavPoint.None;
    }

    /// <summary>Takes over the position of the object. It may be a little off the mesh; it comes closer while it walks.</summary>
    void Adopt()
    {
        _known = Node.Position;
        _lift = 0;
        _mesh = _world!.Mesh;
        var foot = _known - new Vector3(0, _baseOffset, 0);
        At = _mesh == null ? NavPoint.None : Ground(_mesh, foot);
        _aside = At.Exists ? foot - At.Position : default;
    }

    /// <summary>Notices a new mesh and a position set by other code.</summary>
    internal void Follow()
    {
        bool rebuilt = _mesh != _world!.Mesh;
        if (!rebuilt && Node.Position == _known) return;
        float lift = _lift;
        _baseOffset -= lift;
        Adopt();
        (_baseOffset, _lift) = (_baseOffset + lift, lift);
        if (_hasPath && !_arrived && (!rebuilt || AutoRepath || !At.Exists)) _world!.Ask(this);
    }

    internal void Plan()
    {
        PathPending = false;
        PathStatus = At.Exists ? _world!.Finder.Find(_mesh!, At, _destination, _corners, Areas) : PathStatus.None;
        _hasPath = PathStatus != PathStatus.None;
        _arrived = false;
        _next = 1;
    }

    /// <summary>The velocity that the path requires.</summary>
    internal Vector2 Steer(float seconds)
    {
        if (!HasPath || _arrived || Stopped) return default;
        while (_next < _corners.Count - 1 && HasPassed(_next)) _next++;
        float left = RemainingDistance - StoppingDistance;
        if (left <= 1e-3f)
        {
            _arrived = true;
            if (AutoBrake) Going = default;
            return default;
        }
        var to = Flat(_corners[_next] - At.Position);
        // The speed from which the rest of the way is just enough to stop, counting the step that is made first.
        float change = Acceleration * seconds,
            speed = AutoBrake ? MathF.Min(Speed, MathF.Sqrt(change * change + 2 * Acceleration * left) - change) : Speed;
        return to.Length() is > 1e-6f and var far ? to * (speed / far) : default;
    }

    /// <summary>A corner has been passed as soon as the next one is visible behind it.</summary>
    bool HasPassed(int corner)
    {
        Vector2 come = Flat(_corners[corner] - _corners[corner - 1]),
            go = Flat(_corners[corner + 1] - _corners[corner]),
            at = Flat(At.Position - _corners[corner]);
        if (at.LengthSquared() < 1e-8f) return true;
        float turn = come.X * go.Y - come.Y * go.X, side = go.X * at.Y - go.Y * at.X;
        return at.LengthSquared() < 4 && side * MathF.Sign(turn) < 0;
    }

    /// <summary>An agent that has given way to others may no longer see the next corner; it then plans again.</summary>
    internal void Stray(float seconds)
    {
        _strayed += seconds;
        if (_strayed < .2f) return;
        _strayed = 0;
        if (_mesh!.Raycast(At, _corners[_next], out _, Areas)) Plan();
    }

    internal void Accelerate(float seconds)
    {
        if (_velocityWritten) { _velocityWritten = false; return; }
        var change = Wish - Going;
        float most = Acceleration * seconds, length = change.Length();
        Going = length <= most ? Wish : Going + change * (most / length);
    }

    internal void Move(float seconds)
    {
        if (Going != default && At.Exists) Walk(seconds);
        if (_lift == 0) return;
        Write(Node.Position + new Vector3(0, _lift, 0));
        _lift = 0;
    }

    void Walk(float seconds)
    {
        Vector2 start = Flat(At.Position), step = Going * seconds;
        float length = step.Length();
        var at = At;
        if (TurnsWithin(step, length, out var corner))
        {
            // The rest of the step already leads to the next corner, so the pace stays even.
            at = _mesh!.Slide(at, corner.X, corner.Z, Areas);
            float rest = length - (Flat(at.Position) - start).Length();
            var go = Vector2.Normalize(Flat(_corners[++_next] - corner));
            Going = go * Going.Length();
            at = _mesh.Slide(at, at.Position.X + go.X * rest, at.Position.Z + go.Y * rest, Areas);
        }
        else
        {
            at = _mesh!.Slide(at, start.X + step.X, start.Y + step.Y, Areas);
            var moved = Flat(at.Position) - start;
            if ((moved - step).LengthSquared() > 1e-8f) Going = moved / seconds;
        }
        if ((Flat(at.Position) - start).LengthSquared() < 1e-10f) { Going = default; return; }
        At = at;
        float aside = _aside.Length();
        _aside = aside <= length ? default : _aside * (1 - length / aside);
        _lift = 0;
        Write(at.Position + _aside + new Vector3(0, _baseOffset, 0));
        if (TurnsModel) Turn(seconds);
    }

    bool TurnsWithin(Vector2 step, float length, out Vector3 corner)
    {
        corner = default;
        if (!HasPath || _arrived || _next >= _corners.Count - 1) return false;
        corner = _corners[_next];
        var to = Flat(corner - At.Position);
        float far = to.Length();
        return far < length && Vector2.Dot(to, step) > .999f * far * length;
    }

    void Write(Vector3 position)
    {
        Node.Position = position;
        _known = Node.Position; // read back, because it may have been rounded
    }

    void Turn(float seconds)
    {
        if (Going.LengthSquared() < 1e-4f) return;
        var forward = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
        float yaw = MathF.Atan2(forward.X, forward.Z), turn = MathF.IEEERemainder(MathF.Atan2(Going.X, Going.Y) - yaw, MathF.Tau);
        if (MathF.Abs(turn) < 1e-4f) return;
        float most = AngularSpeed * MathF.PI / 180 * seconds;
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw + Math.Clamp(turn, -most, most));
    }
}
