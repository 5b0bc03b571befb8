/*
 * Answers overlap and ray queries by narrowing the colliders down to nearby cells before testing
 * exact volumes. Adding, removing or changing a collider only queues it through Note; SortIn
 * empties that queue at the start of a query, refreshes the volumes and files them in hashed
 * square cells. Very wide colliders go to a separate list, and ground stays out of the grid and is
 * compared by its heights. Queries share the stamp and the scratch lists, so two must not run at
 * once on one world.
 */
using System.Runtime.InteropServices;

namespace Engine.Space;

/// <summary>
/// All colliders of one world. Queries also find triggers and return results in the order in which colliders were made. A grid over x and z
/// finds the candidates; colliders that have moved are sorted in again before the next query.
/// </summary>
sealed partial class BodyWorld
{
    const float Cell = 8;
    /// <summary>
    /// Buckets must stay a power of two, because Bucket masks with Buckets - 1. Wide is counted in
    /// cells: a collider from 0 to 79 on both axes covers 10 x 10 = 100 and stays in the grid, one
    /// reaching 80 covers 11 x 11 = 121 and goes to _wide.
    /// </summary>
    const int Buckets = 4096, Wide = 100;

    /// <summary>Metres from the origin. No place is nearly as large.</summary>
    const float Outside = 1e6f;

    readonly List<Collider>[] _buckets = new List<Collider>[Buckets];
    readonly List<Collider> _all = [], _wide = [], _moved = [], _found = [], _answer = [];
    readonly List<GroundCollider> _grounds = [];
    /// <summary>
    /// _stamp changes with each query; a collider that already bears it has been tested, even if it
    /// turns up again in another bucket.
    /// </summary>
    int _made, _stamp;

    /// <summary>In the order in which they were made.</summary>
    internal IReadOnlyList<Collider> All => _all;

    public BodyWorld() => App.Current.Every(Phase.Physics, Step);

    internal void Add(Collider collider)
    {
        collider.Id = ++_made;
        _all.Add(collider);
        if (collider is GroundCollider ground) _grounds.Add(ground);
        Note(collider);
    }

    internal void Remove(Collider collider)
    {
        if (collider.Removed) return;
        collider.Removed = true;
        _all.Remove(collider);
        if (collider is GroundCollider ground) _grounds.Remove(ground);
        // The buckets may still hold the collider; the queue lets the next SortIn take it out.
        Note(collider);
    }

    internal void Note(Collider collider)
    {
        if (collider.Dirty) return;
        collider.Dirty = true;
        _moved.Add(collider);
    }

    void SortIn()
    {
        foreach (var c in CollectionsMarshal.AsSpan(_moved))
        {
            c.Dirty = false;
            // Cells has one entry per insertion, -1 meaning _wide. Two cells can share a bucket;
            // the collider is then in it twice and is taken out twice.
            foreach (int bucket in CollectionsMarshal.AsSpan(c.Cells)) Take(bucket < 0 ? _wide : _buckets[bucket], c);
            c.Cells.Clear();
            _triggersChanged |= c.IsTrigger || c.Inside != null;
            // Strike relies on this, as it does not check IsOn itself.
            if (c.Removed || !c.IsOn || c is GroundCollider) continue;
            c.Refresh();
            var (x0, z0, x1, z1) = Under(c.Solid);
            if ((x1 - x0 + 1L) * (z1 - z0 + 1L) > Wide) { c.Cells.Add(-1); _wide.Add(c); continue; }
            for (int z = z0; z <= z1; z++) for (int x = x0; x <= x1; x++)
            {
                int bucket = Bucket(x, z);
                c.Cells.Add(bucket);
                (_buckets[bucket] ??= []).Add(c);
            }
        }
        _moved.Clear();
    }

    static void Take(List<Collider> from, Collider c)
    {
        // Filling the hole with the last entry avoids shifting the list but loses its order, so
        // Overlap sorts by Id.
        int i = from.IndexOf(c);
        from[i] = from[^1];
        from.RemoveAt(from.Count - 1);
    }

    /// <summary>
    /// The clamp keeps indices within 125,000 either way, so the cast fits. Floor puts -0.5 in cell
    /// -1, where a bare cast would give 0.
    /// </summary>
    static int Index(float at) => (int)MathF.Floor(Math.Clamp(at, -Outside, Outside) / Cell);
    static int Bucket(int x, int z) => (x * 73856093 ^ z * 19349663) & Buckets - 1;
    static (int X0, int Z0, int X1, int Z1) Under(in Solid s) => (Index(s.Low.X), Index(s.Low.Z), Index(s.High.X), Index(s.High.Z));

    internal Collider[] Overlap(in Solid volume, int layers)
    {
        Overlap(volume, layers, _answer);
        return [.. _answer];
    }

    void Overlap(in Solid volume, int layers, List<Collider> found)
    {
        found.Clear();
        SortIn();
        _stamp++;
        var (x0, z0, x1, z1) = Under(volume);
        // With more cells to visit than colliders, walking the whole list is cheaper.
        if ((x1 - x0 + 1L) * (z1 - z0 + 1L) > Math.Max(Wide, _all.Count)) Pick(_all, volume, layers, found);
        else
        {
            Pick(_wide, volume, layers, found);
            for (int z = z0; z <= z1; z++)
                for (int x = x0; x <= x1; x++)
                    if (_buckets[Bucket(x, z)] is { } bucket)
                        Pick(bucket, volume, layers, found);
        }
        foreach (var c in _grounds) if (c.IsOn && c.IsIn(layers) && c.Terrain is { } ground && Reaches(volume, ground)) found.Add(c);
        if (found.Count > 1) CollectionsMarshal.AsSpan(found).Sort(static (a, b) => a.Id.CompareTo(b.Id));
    }

    void Pick(List<Collider> from, in Solid volume, int layers, List<Collider> found)
    {
        foreach (var c in CollectionsMarshal.AsSpan(from))
        {
            // _all also holds colliders that are off and ground, which the buckets leave out.
            if (c.Stamp == _stamp || !c.IsIn(layers) || !c.IsOn || c is GroundCollider) continue;
            c.Stamp = _stamp;
            if (Solid.Overlap(c.Solid, volume)) found.Add(c);
        }
    }

    static bool Reaches(in Solid s, Terrain ground)
    {
        if (s.Low.Y > ground.Highest || !ground.Contains(s.At.X, s.At.Z)) return false;
        // Ground counts as solid below its surface, so a sunken centre is enough.
        if (ground.HeightAt(s.At.X, s.At.Z) >= s.At.Y) return true;
        float step = ground.Cell / 2;
        Vector2 low = Vector2.Max(new(s.Low.X, s.Low.Z), ground.Origin), high = Vector2.Min(new(s.High.X, s.High.Z), ground.End);
        for (float z = low.Y; z <= high.Y; z += step) for (float x = low.X; x <= high.X; x += step)
            if (s.Contains(new(x, ground.HeightAt(x, z), z))) return true;
        return false;
    }

    /// <summary>The nearest collider on a straight line. One that contains the start is not hit.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, int layers, out RayHit hit)
    {
        SortIn();
        _stamp++;
        hit = default;
        // Written as a negated range so that NaN is refused too, along with zero and infinite
        // directions.
        if (direction.LengthSquared() is not (>= 1e-12f and < float.PositiveInfinity)) return false;
        // From farther away, rounding would keep the ray in one cell for ever.
        if (from.LengthSquared() is not < Outside * Outside) return false;
        direction = Vector3.Normalize(direction);
        distance = MathF.Min(distance, 10_000);
        Collider? best = null;
        float near = distance;
        Strike(_wide, from, direction, layers, ref best, ref near);
        int x = Index(from.X), z = Index(from.Z), stepX = Math.Sign(direction.X), stepZ = Math.Sign(direction.Z);
        float nextX = Border(from.X, direction.X, x), nextZ = Border(from.Z, direction.Z, z), at = 0;
        // Here at is the distance at which the ray enters the current cell. Once it exceeds the
        // nearest hit, no later cell can hold a nearer one. A vertical ray has two infinite
        // borders and stops after its own cell.
        while (at <= near)
        {
            if (_buckets[Bucket(x, z)] is { } bucket) Strike(bucket, from, direction, layers, ref best, ref near);
            if (nextX < nextZ) { at = nextX; x += stepX; nextX += Cell / MathF.Abs(direction.X); }
            else { at = nextZ; z += stepZ; nextZ += Cell / MathF.Abs(direction.Z); }
        }
        foreach (var c in _grounds)
            if (c.IsOn && c.IsIn(layers) && c.Terrain is { } ground && StrikeGround(ground, from, direction, near, out float far))
                (best, near) = (c, far);
        if (best is null) return false;
        hit = new(best, from + direction * near, near);
        return true;
    }

    /// <summary>
    /// Distance along the ray to the next cell border: from 3 in cell 0, a way of 0.5 gives (8 - 3)
    /// / 0.5 = 10, and -0.5 gives (0 - 3) / -0.5 = 6.
    /// </summary>
    static float Border(float from, float way, int cell) =>
        way == 0 ? float.PositiveInfinity : ((way > 0 ? cell + 1 : cell) * Cell - from) / way;

    void Strike(List<Collider> from, Vector3 start, Vector3 way, int layers, ref Collider? best, ref float near)
    {
        foreach (var c in CollectionsMarshal.AsSpan(from))
        {
            if (c.Stamp == _stamp || !c.IsIn(layers)) continue;
            c.Stamp = _stamp;
            // On equal distance the lower Id wins, so bucket order does not matter. While best is
            // null, a hit exactly at the limit counts.
            if (c.Struck.Ray(start, way, out float far) && (far < near || far == near && (best is null || c.Id < best.Id)))
                (best, near) = (c, far);
        }
    }

    /// <summary>Looks for the first step that ends below the surface, then halves it.</summary>
    static bool StrikeGround(Terrain ground, Vector3 from, Vector3 way, float distance, out float far)
    {
        far = 0;
        // Beside the terrain the result is 1, which counts as above the surface, so the ray passes
        // on.
        float Over(float t) { var p = from + way * t; return ground.Contains(p.X, p.Z) ? p.Y - ground.HeightAt(p.X, p.Z) : 1; }
        if (way.Y < 0 && from.Y > ground.Highest) far = (from.Y - ground.Highest) / -way.Y;
        if (Over(far) < 0) return false;
        // Each step covers at most half a terrain cell horizontally; a steep ray takes longer
        // steps, up to the whole distance.
        float flat = MathF.Sqrt(way.X * way.X + way.Z * way.Z), step = MathF.Min(ground.Cell / 2 / MathF.Max(flat, 1e-6f), distance);
        for (; far < distance; far += step)
        {
            float end = MathF.Min(far + step, distance);
            if (Over(end) >= 0) continue;
            // far stays on or above the surface and end below it; 20 halvings shrink the gap to
            // about a millionth of the step.
            for (int i = 0; i < 20; i++) if (Over((far + end) / 2) >= 0) far = (far + end) / 2; else end = (far + end) / 2;
            return true;
        }
        return false;
    }
}
