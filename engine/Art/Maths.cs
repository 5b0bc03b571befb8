/*
 * Stateless helpers for easing, angles, colours and repeatable noise. Noise blends Hash values at
 * the corners of a unit cell, and Fractal sums several octaves of Noise; Cloudy has a hash of its
 * own.
 */
namespace Engine.Art;

public static class Maths
{
    public const float Rad = MathF.PI / 180;
    public static float Clamp01(float t) => Math.Clamp(t, 0, 1);
    public static float Smooth(float t) { t = Clamp01(t); return t * t * (3 - 2 * t); }
    /// <summary>
    /// Also falls if a is greater than b: from 10 to 5, x = 10 gives 0 and x = 5 gives 1. The two
    /// must differ, or it divides by zero.
    /// </summary>
    public static float Step(float a, float b, float x) => Smooth((x - a) / (b - a));
    public static float Lerp(float a, float b, float t) => a + (b - a) * t;

    /// <summary>Degrees, applied roll, then pitch, then yaw. Yaw 0 looks along +z, yaw 90 along +x.</summary>
    public static Quaternion Turn(Vector3 deg) => Quaternion.CreateFromYawPitchRoll(deg.Y * Rad, deg.X * Rad, deg.Z * Rad);

    /// <summary>
    /// Takes hex digits without "#": "ff8000" becomes (1, .502, 0).
    /// </summary>
    public static Vector3 Hex(string s)
    {
        int v = Convert.ToInt32(s, 16);
        return new Vector3((v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f);
    }

    /// <summary>A colour as one float that keeps all 24 bits; the shaders unpack it.</summary>
    public static float Pack(Vector3 c)
    {
        // Adding .5 rounds to the nearest step, so .5 becomes 128.
        int B(float f) => (int)(Clamp01(f) * 255 + .5f);
        return B(c.X) * 65536 + B(c.Y) * 256 + B(c.Z);
    }

    public static float Hash(int x, int y, int seed = 0)
    {
        // Relies on integer overflow wrapping around. The low 24 bits become a fraction from 0 to
        // 1, both included.
        uint h = (uint)(x * 374761393 + y * 668265263 + seed * 974634777);
        h = (h ^ h >> 13) * 1274126177;
        return ((h ^ h >> 16) & 0xffffff) / 16777215f;
    }

    /// <summary>Smooth value noise in 0..1.</summary>
    public static float Noise(float x, float y, int seed = 0)
    {
        // Floor, unlike a plain cast, also rounds negative coordinates down, so the cells continue
        // evenly across zero.
        int ix = (int)MathF.Floor(x), iy = (int)MathF.Floor(y);
        float fx = Smooth(x - ix), fy = Smooth(y - iy);
        return Lerp(Lerp(Hash(ix, iy, seed), Hash(ix + 1, iy, seed), fx), Lerp(Hash(ix, iy + 1, seed), Hash(ix + 1, iy + 1, seed), fx), fy);
    }

    /// <summary>The same noise as in the shaders.</summary>
    public static float Cloudy(Vector2 p)
    {
        static float Fract(float f) => f - MathF.Floor(f);
        static float H(Vector2 p)
        {
            p = new(Fract(p.X * 123.34f), Fract(p.Y * 345.45f));
            p += new Vector2(Vector2.Dot(p, p + new Vector2(34.345f)));
            return Fract(p.X * p.Y);
        }
        static float N(Vector2 p)
        {
            var i = new Vector2(MathF.Floor(p.X), MathF.Floor(p.Y));
            float fx = Smooth(p.X - i.X), fy = Smooth(p.Y - i.Y);
            return Lerp(Lerp(H(i), H(i + Vector2.UnitX), fx), Lerp(H(i + Vector2.UnitY), H(i + Vector2.One), fx), fy);
        }
        // The weights add up to 1, which keeps the sum in 0..1.
        return N(p) * .55f + N(p * 2.1f + new Vector2(7)) * .3f + N(p * 4.3f + new Vector2(3)) * .15f;
    }

    public static float Fractal(float x, float y, int octaves, int seed = 0)
    {
        // Dividing by the sum of the sizes, 1.75 for three octaves, keeps the result in 0..1. It
        // needs at least one octave.
        float sum = 0, size = 1, all = 0;
        for (int i = 0; i < octaves; i++, size *= .5f) { sum += size * Noise(x, y, seed + i * 7); all += size; x *= 2.03f; y *= 2.03f; }
        return sum / all;
    }
}
