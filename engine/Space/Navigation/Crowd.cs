namespace Engine.Space;

/// <summary>
/// Finds ways around other agents. Only walking agents give way: nobody is ever pushed, and an agent that stands still stays where it is.
/// An agent passes another along the tangent of the circle that both need, on the side where the way is shorter.
/// </summary>
sealed class Crowd
{
    const float Cell = 4, Foresight = 1.2f, Elbow = .05f;
    /// <summary>After this long without progress, an agent walks through whatever is in its way.</summary>
    const float Patience = .4f;

    /// <summary>What others have to know about an agent, in contiguous memory with its neighbours.</summary>
    record struct Body(Agent Agent, Vector2 At, Vector2 Going, float Height, float Radius, int Priority, bool Moves, bool Avoids);
    record struct Other(Vector2 At, Vector2 Going, float Reach, float Far);

    readonly int[] _first = new int[4097];
    Body[] _bodies = [];
    readonly Other[] _near = new Other[12];
    int _nearCount;

    static int Bucket(int x, int z) => (x * 73856093 ^ z * 19349663) & 4095;
    static int Index(float at) => (int)MathF.Floor(at / Cell);
    static Vector2 Flat(Vector3 v) => new(v.X, v.Z);

    static int BucketOf(Agent a) => Bucket(Index(a.At.Position.X), Index(a.At.Position.Z));

    public void Place(List<Agent> agents)
    {
        if (_bodies.Length < agents.Count) _bodies = new Body[agents.Capacity];
        Array.Clear(_first);
        foreach (var a in agents) if (a is { IsOn: true, At.Exists: true, Ignored: false }) _first[BucketOf(a)]++;
        // First the end of each bucket; filling from the back turns it into its start.
        for (int i = 1; i <= 4096; i++) _first[i] += _first[i - 1];
        for (int i = agents.Count - 1; i >= 0; i--)
            if (agents[i] is { IsOn: true, At.Exists: true, Ignored: false } a)
                _bodies[--_first[BucketOf(a)]] = new(
                    a,
                    Flat(a.At.Position),
                    a.Going,
                    a.At.Position.Y,
                    a.Radius,
                    a.Priority,
                    a.Going.LengthSquared() > .01f,
                    a.Avoidance != AvoidanceQuality.None
                );
    }

    public Vector2 Avoid(Agent a, NavMesh mesh, float seconds)
    {
        var wish = a.Wish;
        float speed = wish.Length();
        Look(a, speed);
        if (_nearCount == 0 || Clear(wish) >= Foresight) { a.Side = 0; a.Blocked = MathF.Max(0, a.Blocked - seconds); return wish; }
        if (a.Blocked > Patience) { a.Blocked += seconds; if (a.Blocked > 2 * Patience) a.Blocked = 0; return wish; }

        var best = Vector2.Zero;
        float least = 1.45f; // standing still is better than a worse way
        int side = a.Side;
        Try(wish, 0);
        Try(wish * .7f, 0);
        Try(wish * .4f, 0);
        for (int i = 0; i < _nearCount; i++) { Tangent(_near[i], 1); Tangent(_near[i], -1); }
        a.Side = side;
        a.Blocked = best.Length() < speed * .3f ? a.Blocked + seconds : MathF.Max(0, a.Blocked - seconds);
        return best;

        void Tangent(in Other o, int way)
        {
            float far = MathF.Max(o.Far, .01f), sin = MathF.Min(1, (o.Reach + Elbow) / far), cos = MathF.Sqrt(1 - sin * sin);
            Vector2 to = (o.At - Flat(a.At.Position)) / far, along = new(to.X * cos - way * to.Y * sin, to.Y * cos + way * to.X * sin);
            // Relative to a moving neighbour the tangent starts at its velocity.
            float back = Vector2.Dot(o.Going, along), root = back * back - o.Going.LengthSquared() + speed * speed;
            if (root <= 0) return;
            float k = MathF.Sqrt(root) - back;
            if (k > 0) Try(o.Going + along * k, way);
        }

        void Try(Vector2 v, int way)
        {
            float cost =
                ((v - wish).Length() + .3f * (v - a.Going).Length()) / speed
                + (way != 0 && side != 0 && way != side ? .3f : 0)
                + (way > 0 ? .02f : 0);
            if (cost >= least) return;
            float clear = Clear(v);
            if (clear < Foresight) cost += 2 * (1 - clear / Foresight);
            if (cost >= least) return;
            if (way != 0 && mesh.Raycast(a.At, a.At.Position + new Vector3(v.X, 0, v.Y) * .4f, out _, a.Areas)) return;
            (best, least, a.Side) = (v, cost, way);
            side = way != 0 ? way : side;
        }

        // Seconds until the first touch.
        float Clear(Vector2 v)
        {
            float first = float.MaxValue;
            for (int i = 0; i < _nearCount; i++)
            {
                ref var o = ref _near[i];
                Vector2 to = o.At - Flat(a.At.Position), closing = v - o.Going;
                float nearing = Vector2.Dot(to, closing), apart = o.Far * o.Far - o.Reach * o.Reach, pace = closing.LengthSquared();
                if (nearing <= 0 || pace < 1e-6f) continue;
                if (apart <= 0) { first = MathF.Min(first, nearing < .2f * o.Far * MathF.Sqrt(pace) ? first : 0); continue; }
                float root = nearing * nearing - pace * apart;
                if (root > 0) first = MathF.Min(first, (nearing - MathF.Sqrt(root)) / pace);
            }
            return first;
        }
    }

    /// <summary>Collects the nearest agents that this one has to avoid.</summary>
    void Look(Agent a, float speed)
    {
        _nearCount = 0;
        int most = 2 + 2 * (int)a.Avoidance;
        var at = Flat(a.At.Position);
        float range = MathF.Min(speed * Foresight + 2 * a.Radius, 6), left = a.RemainingDistance;
        var goal = Flat(a.Corners[^1]);
        int x0 = Index(at.X - range), x1 = Index(at.X + range), z0 = Index(at.Y - range), z1 = Index(at.Y + range);
        for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
        {
            int bucket = Bucket(x, z);
            for (int i = _first[bucket]; i < _first[bucket + 1]; i++)
            {
                ref readonly var b = ref _bodies[i];
                float far = (b.At - at).Length(), reach = a.Radius + b.Radius;
                if (
                    far > range
                    || b.Agent == a
                    || Index(b.At.X) != x
                    || Index(b.At.Y) != z
                    || MathF.Abs(b.Height - a.At.Position.Y) > a.Height
                )
                    continue;
                // Agents of higher priority don't avoid the others, and nobody walks around an agent that stands on their goal.
                if (b.Moves && b.Avoids && b.Priority > a.Priority) continue;
                if (left < 4 && (b.At - goal).Length() < reach + a.StoppingDistance) continue;
                bool shares = b.Moves && b.Avoids && b.Priority == a.Priority;
                Insert(new(b.At, shares ? (a.Going + b.Going) / 2 : b.Moves ? b.Going : default, reach, far), most);
            }
        }
    }

    void Insert(in Other o, int most)
    {
        if (_nearCount == most && _near[most - 1].Far <= o.Far) return;
        int i = _nearCount < most ? _nearCount++ : most - 1;
        for (; i > 0 && _near[i - 1].Far > o.Far; i--) _near[i] = _near[i - 1];
        _near[i] = o;
    }
}
