namespace Engine.Art;

/// <summary>
/// Sun, air and colour grading of a place at one moment. A place defines them for some hours; in between they are blended.
/// </summary>
public sealed record Light
{
    public Vector3 SunDir = Vector3.Normalize(new(.45f, .75f, -.5f));
    public Vector3 Sun = new(1.5f, 1.32f, 1.08f), SkyLight = new(.36f, .43f, .58f), GroundLight = new(.22f, .19f, .16f);
    public Vector3 Zenith = new(.12f, .3f, .62f), Horizon = new(.55f, .68f, .78f), Glow = new(.5f, .4f, .25f);
    public Vector4 Fog = new(60, 260, 40, .9f), Cloud = new(1, 1, 1, .5f), Rim = new(.9f, .85f, .7f, .5f);
    /// <summary>Colour grading: tint of the highlights with saturation, tint of the shadows with contrast.</summary>
    public Vector4 Gain = new(1, 1, 1, 1f), Lift = new(1, 1, 1, 1.04f);
    public float Vignette = .35f, Bloom = .35f, Hour = 12, Reach = 30;
    /// <summary>0 is no shadow, 1 the full one.</summary>
    public float Shadow = 1;
    /// <summary>
    /// How far shadows are offset from what casts them: towards the sun, as a fraction of the depth, and along the surface normal, in
    /// metres. If it is too small, surfaces become speckled.
    /// </summary>
    public Vector2 ShadowBias = UsualBias;
    public static readonly Vector2 UsualBias = new(.0007f, .05f);
    /// <summary>The wind that moves grass and leaves; see <see cref="Air.Wind"/>.</summary>
    public Vector4 Wind = Air.Breeze;

    /// <summary>light HOUR sun=color,strength from=yaw,height sky= ground= zenith= horizon= glow= fog= ...</summary>
    public static Light Read(Statement n)
    {
        Vector3 Color(string key, Vector3 missing)
        {
            if (!n.Has(key)) return missing;
            var p = n.Text(key).Split(',');
            var c = Maths.Hex(p[0]);
            return new Vector3(MathF.Pow(c.X, 2.2f), MathF.Pow(c.Y, 2.2f), MathF.Pow(c.Z, 2.2f)) * (p.Length > 1 ? n.Number(p[1]) : 1);
        }
        var l = new Light { Hour = n.Number(n.Word(0)) };
        if (n.Has("from")) { var v = n.List("from"); l.SunDir = Vector3.Transform(Vector3.UnitZ, Maths.Turn(new(-v[1], v[0], 0))); }
        l.Sun = Color("sun", l.Sun); l.SkyLight = Color("sky", l.SkyLight); l.GroundLight = Color("ground", l.GroundLight);
        l.Zenith = Color("zenith", l.Zenith); l.Horizon = Color("horizon", l.Horizon); l.Glow = Color("glow", l.Glow);
        if (n.Has("fog")) { var v = n.List("fog"); l.Fog = new(v[0], v[1], v[2], v[3]); }
        if (n.Has("cloud")) l.Cloud = new(Color("cloud", default), l.Cloud.W);
        l.Cloud.W = n.Num("clouds", l.Cloud.W);
        if (n.Has("rim")) { var c = Color("rim", default); l.Rim = new(c, n.Num("edge", .5f)); }
        l.Gain = Tone(n, "gain", l.Gain); l.Lift = Tone(n, "lift", l.Lift);
        l.Vignette = n.Num("vignette", l.Vignette); l.Bloom = n.Num("bloom", l.Bloom);
        n.Done();
        return l;
    }

    static Vector4 Tone(Statement n, string key, Vector4 missing) =>
        n.Has(key) && n.Text(key).Split(',') is [var tint, var strength] ? new(Maths.Hex(tint) * 2, n.Number(strength)) : missing;

    /// <summary>mood NAME gain=tint,saturation lift=tint,contrast</summary>
    internal static Light Mood(Statement n)
    {
        var mood = new Light();
        (mood.Gain, mood.Lift) = (Tone(n, "gain", mood.Gain), Tone(n, "lift", mood.Lift));
        n.Done();
        return mood;
    }

    public static Light At(List<Light> day, float hour)
    {
        if (day.Count == 1) return day[0];
        var order = day.OrderBy(l => l.Hour).ToList();
        int i = order.FindIndex(l => l.Hour > hour);
        var b = order[i < 0 ? 0 : i]; var a = order[(i < 0 ? order.Count : i == 0 ? order.Count : i) - 1];
        float span = (b.Hour - a.Hour + 24) % 24, t = span == 0 ? 0 : Maths.Smooth((hour - a.Hour + 24) % 24 / span);
        Vector3 M(Vector3 x, Vector3 y) => Vector3.Lerp(x, y, t);
        return new Light
        {
            SunDir = Vector3.Normalize(M(a.SunDir, b.SunDir)),
            Sun = M(a.Sun, b.Sun),
            SkyLight = M(a.SkyLight, b.SkyLight),
            GroundLight = M(a.GroundLight, b.GroundLight),
            Zenith = M(a.Zenith, b.Zenith),
            Horizon = M(a.Horizon, b.Horizon),
            Glow = M(a.Glow, b.Glow),
            Fog = Vector4.Lerp(a.Fog, b.Fog, t),
            Cloud = Vector4.Lerp(a.Cloud, b.Cloud, t),
            Rim = Vector4.Lerp(a.Rim, b.Rim, t),
            Gain = Vector4.Lerp(a.Gain, b.Gain, t),
            Lift = Vector4.Lerp(a.Lift, b.Lift, t),
            Vignette = Maths.Lerp(a.Vignette, b.Vignette, t),
            Bloom = Maths.Lerp(a.Bloom, b.Bloom, t),
            Hour = hour,
            Reach = a.Reach,
        };
    }

    /// <summary>
    /// The view from the sun, straight onto a square around the hero. It moves in whole shadow pixels; otherwise the edges of shadows would
    /// crawl.
    /// </summary>
    public Matrix4x4 SunView(CameraView camera, out float reach)
    {
        reach = MathF.Min(Reach, MathF.Max(MathF.Max(6, (Reach - 30) * .4f), (camera.Focus - camera.Eye).Length() * 2.6f));
        var flat = Vector3.Normalize((camera.Forward with { Y = 0 }) + new Vector3(1e-5f, 0, 0));
        return SunView(camera.Focus + flat * reach * .35f, reach);
    }

    public Matrix4x4 SunView(Vector3 mid, float reach)
    {
        var f = -SunDir;
        var r = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, f));
        var u = Vector3.Cross(f, r);
        float texel = reach * 2 / 2048, deep = MathF.Max(90, reach * 1.6f);
        mid =
            r * MathF.Round(Vector3.Dot(mid, r) / texel) * texel
            + u * MathF.Round(Vector3.Dot(mid, u) / texel) * texel
            + f * Vector3.Dot(mid, f);
        return CameraView.ViewOf(mid, r, u, f) * Matrix4x4.CreateScale(1 / reach, 1 / reach, 1 / deep);
    }
}
