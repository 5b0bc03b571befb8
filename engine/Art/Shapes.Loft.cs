namespace Engine.Art;

public static partial class Shapes
{
    /// <summary>
    /// loft: rows "y width depth z q x" are rings that a skin is stretched over: bodies, heads, boots, skirts, pots.
    /// axis=z or x lays it down; arc=from,to leaves it open (0 is the front); thick=t makes a shell with open ends;
    /// folds=count,depth lets cloth fall in waves that grow towards the first row.
    /// </summary>
    static Solid Loft(Statement n, Ramp ramp, Func<string, Ramp> paint, float detail) => new Loftwork(n, ramp, paint, detail).Make();

    sealed class Loftwork
    {
        const float RimLight = 1.12f; // edges catch the light, so they are painted a little lighter

        readonly Statement _n;
        readonly List<float[]> _rows = [], _rings;
        readonly List<Ramp> _bands = [];
        readonly List<int> _source;
        readonly float[] _arc;
        readonly string _axis;
        readonly float _q;
        readonly Solid _solid = new();

        public Loftwork(Statement n, Ramp ramp, Func<string, Ramp> paint, float detail)
        {
            (_n, _arc, _axis, _q) = (n, n.List("arc"), n.Text("axis", "y"), n.Num("q", 2));
            foreach (var row in n.Rows) Read(row, ramp, paint);
            (_rings, _source) = Resample(_rows, n.Int("smooth", 1) == 0 ? 9 : Slack(detail), true);
            Outer = Rings(detail);
        }

        List<Vector3[]> Outer { get; }

        /// <summary>True if it goes all the way around; otherwise it has a gap with two more edges.</summary>
        bool IsClosed => _arc.Length == 0;

        public Solid Make()
        {
            var skin = Cover(Outer, 1);
            if (_n.Num("thick") is var thick && thick == 0) Close(skin);
            else Line(skin, thick);
            return _solid;
        }

        void Read(Statement row, Ramp ramp, Func<string, Ramp> paint)
        {
            var v = row.Numbers();
            if (v.Length < 2) throw row.Fault("a ring needs at least a position and a width");
            _rows.Add([v[0], v[1], v.Length > 2 ? v[2] : v[1], v.Length > 3 ? v[3] : 0, v.Length > 4 ? v[4] : _q, v.Length > 5 ? v[5] : 0]);
            _bands.Add(row.Has("color") ? paint(row.Text("color")) : _bands.Count > 0 ? _bands[^1] : ramp);
        }

        List<Vector3[]> Rings(float detail)
        {
            int sides = Sides(_n, _rows.Max(r => MathF.Max(r[1], r[2])) / 2, detail);
            float turn = _n.Num("spin") * Maths.Rad, top = _rows.Max(r => r[0]), bottom = _rows.Min(r => r[0]);
            var folds = _n.Has("folds") ? _n.List("folds") : [0, 0];
            if (folds[0] > 0)
                sides = Math.Max(sides, (int)(folds[0] * (detail > 1.5f ? 6 : 4) * (IsClosed ? 1 : (_arc[1] - _arc[0]) / 360)));
            return _rings.Select(r => Enumerable.Range(0, IsClosed ? sides : sides + 1).Select(k =>
            {
                float angle = turn + (IsClosed ? 2 * MathF.PI * k / sides : Maths.Lerp(_arc[0], _arc[1], (float)k / sides) * Maths.Rad);
                var (x, z) = Outline(angle, r[4]);
                float wave = folds[0] > 0 ? 1 + folds[1] * MathF.Cos(angle * folds[0]) * (top - r[0]) / (top - bottom) : 1;
                return Place(r[0], r[5] + x * wave * r[1] / 2, r[3] + z * wave * r[2] / 2);
            }).ToArray()).ToList();
        }

        Vector3 Place(float along, float side, float depth) =>
            _axis switch
            {
                "z" => new(side, depth, along),
                "x" => new(along, depth, side),
                _ => new(side, along, depth),
            };

        Paint At(int ring, int band)
        {
            float first = _rows[0][0], span = _rows[^1][0] - first, t = span == 0 ? 0 : (_rings[ring][0] - first) / span;
            return _bands[Math.Min(band, _bands.Count - 1)](Maths.Clamp01(t));
        }

        int[][] Cover(IReadOnlyList<Vector3[]> rings, float light)
        {
            var id = rings.Select(r => r.Select(_solid.Add).ToArray()).ToArray();
            for (int i = 0; i + 1 < id.Length; i++)
            {
                var (ring, band) = (i, _source[i]);
                _solid.Band(id[i], id[i + 1], IsClosed, _ => At(ring, band).Shade(light), _ => At(ring + 1, band).Shade(light));
            }
            return id;
        }

        void Close(int[][] skin)
        {
            string open = _n.Text("open");
            if (IsClosed && open is not ("both" or "start")) _solid.Fan(skin[0], true, _ => At(0, 0));
            if (IsClosed && open is not ("both" or "end")) _solid.Fan(skin[^1], false, _ => At(_rings.Count - 1, _source[^1]));
        }

        /// <summary>Makes a shell: an inner copy moved in along the surface, joined at every open edge.</summary>
        void Line(int[][] skin, float thick)
        {
            var lining = Cover(Inner(thick), _n.Num("lining", .72f));
            // The lining was covered in the same direction as the skin but must look the other way.
            var corners = _solid.Corners;
            for (int i = corners.Count / 2; i < corners.Count; i += 3) (corners[i + 1], corners[i + 2]) = (corners[i + 2], corners[i + 1]);
            Rim(lining[0], skin[0], 0, 0);
            Rim(skin[^1], lining[^1], _rings.Count - 1, _source[^1]);
            for (int i = 0; !IsClosed && i + 1 < skin.Length; i++)
            {
                int band = _source[i], end = skin[i].Length - 1;
                Paint here = At(i, band).Shade(RimLight), next = At(i + 1, band).Shade(RimLight);
                _solid.Quad(skin[i][0], skin[i + 1][0], lining[i + 1][0], lining[i][0], here, next, next, here);
                _solid.Quad(lining[i][end], lining[i + 1][end], skin[i + 1][end], skin[i][end], here, next, next, here);
            }
        }

        void Rim(int[] a, int[] b, int ring, int band) =>
            _solid.Band(a, b, IsClosed, _ => At(ring, band).Shade(RimLight), _ => At(ring, band).Shade(RimLight));

        List<Vector3[]> Inner(float thick)
        {
            var inner = Outer
                .Select((ring, i) => ring.Select((p, k) => p - NormalAt(i, k) * thick * (_axis == "y" ? -1 : 1)).ToArray())
                .ToList();
            // Rows may run either way, so the copy may have come out on the wrong side.
            if (Spread(inner) > Spread(Outer))
                for (int i = 0; i < inner.Count; i++)
                    for (int k = 0; k < inner[i].Length; k++) inner[i][k] = 2 * Outer[i][k] - inner[i][k];
            return inner;
        }

        Vector3 NormalAt(int i, int k)
        {
            int count = Outer[i].Length,
                left = IsClosed ? (k + count - 1) % count : Math.Max(k - 1, 0),
                right = IsClosed ? (k + 1) % count : Math.Min(k + 1, count - 1);
            var normal = Vector3.Cross(
                Outer[i][right] - Outer[i][left],
                Outer[Math.Min(i + 1, Outer.Count - 1)][k] - Outer[Math.Max(i - 1, 0)][k]
            );
            float length = normal.Length();
            return length > 1e-9f ? normal / length : Vector3.Zero;
        }

        static float Spread(List<Vector3[]> rings) => rings.Sum(ring =>
        {
            var middle = ring.Aggregate(Vector3.Zero, (sum, p) => sum + p) / ring.Length;
            return ring.Sum(p => (p - middle).Length());
        });
    }
}
