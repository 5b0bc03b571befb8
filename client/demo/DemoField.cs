namespace Morvane.Demo;

/// <summary>
/// The land as a pure function: height, plants, rock and moisture at any point, for any seed. Nothing of it is stored. The map is a grid of
/// 8 x 8 chunks around the origin; each chunk is sampled every 2 m, with two extra samples on each side.
/// </summary>
public static partial class DemoField
{
    public const int MapChunks = 8, MapSize = 512, ChunkSize = 64, SampleSpacing = 2, Halo = 2;
    public const int CoreSegments = ChunkSize / SampleSpacing,
        DataSegments = CoreSegments + 2 * Halo,
        DataSide = DataSegments + 1,
        DataCount = DataSide * DataSide;
    public const float MapMin = -256;

    public static void SampleRaw(float x, float z, int seed, out float height, out float vegetation, out float rock, out float moisture)
    {
        double X = x, Z = z, u = X * .0035, v = Z * .0035;
        var warpA = Fbm(u + 13.17, v - 7.31, seed + 17);
        var warpB = Fbm(u - 4.73, v + 19.41, seed + 29);
        var ground = Fbm(u + (warpA - .5) * 1.8, v + (warpB - .5) * 1.8, seed);
        var ridge = 1 - Math.Abs(2 * Fbm(u * 1.7 + 8.1, v * 1.7 - 5.4, seed + 53) - 1);
        var detail = Fbm(X * .035, Z * .035, seed + 97);
        moisture = (float)Fbm(X * .0041 + 31.2, Z * .0041 - 12.7, seed + 131);
        var bank = Smooth01((MathF.Abs(x - RiverCenter(z)) - 3.5f) / 6);
        height = (float)(ground * 18 - 4 + ridge * 5.5 + detail * 4.2) + (1 - bank) * -3.8f;

        var moistureFactor = Smooth01((moisture - .3f) * 1.85f);
        var heightFactor = Smooth01((.92f - (float)ground) * 2.2f);
        vegetation = (1 + (1 - bank) * -.96f) * (moistureFactor * heightFactor) * TrailClearance(X, Z);
        rock = Smooth01(((float)ridge - .55f) * 2.7f) * (.35f + (float)Fbm(X * .013 + 71, Z * .013 - 43, seed + 181) * .65f);
    }

    public static float SampleHeight(float x, float z, int seed)
    {
        SampleRaw(x, z, seed, out var height, out _, out _, out _);
        return height;
    }

    /// <summary>Five octaves of noise, 0 to 1.</summary>
    public static double Fbm(double x, double z, int seed)
    {
        double frequency = 1, amplitude = .55, sum = 0, total = 0;
        for (var i = 0; i < 5; i++)
        {
            sum += amplitude * Noise2D(frequency * x, frequency * z, seed);
            total += amplitude;
            seed += 1013;
            frequency *= 2.03;
            amplitude *= .48;
        }
        return sum / total;
    }

    public static double Noise2D(double x, double z, int seed)
    {
        double floorX = Math.Floor(x), floorZ = Math.Floor(z);
        int ix = (int)floorX, iz = (int)floorZ;
        double u = SmoothDouble(x - floorX), w = SmoothDouble(z - floorZ);
        var bottom = Lerp(Corner(ix, iz, seed), Corner(ix + 1, iz, seed), u);
        var top = Lerp(Corner(ix, iz + 1, seed), Corner(ix + 1, iz + 1, seed), u);
        return Lerp(bottom, top, w);
    }

    static double Corner(int x, int z, int seed) => Hash(x, z, seed) / 4294967295.0;

    public static uint Hash(int x, int z, int seed)
    {
        var h = unchecked((uint)x * 374761393u + (uint)z * 668265263u + (uint)seed * 1442695041u);
        h ^= h >> 13;
        h = unchecked(h * 1274126177u);
        return h ^ h >> 16;
    }

    /// <summary>The x coordinate of the river at a given z.</summary>
    public static float RiverCenter(float z) => 62 + 7 * (float)Math.Sin(.024 * z) + 2.2f * (float)Math.Sin(1.3 + .061 * z);

    /// <summary>0 on the trail and in the clearing at its first bend, 1 away from them.</summary>
    public static float TrailClearance(double x, double z)
    {
        var clearing = MathF.Sqrt((float)((z - 33) * (z - 33) + (x - 24) * (x - 24)));
        return MathF.Min(Smooth01((TrailDistance(x, z) - 4.5f) / 5), Smooth01((clearing - 11) / 7));
    }

    public static float TrailDistance(double x, double z) =>
        MathF.Min(
            SegmentDistance(x, z, 24, 24, 24, 33),
            MathF.Min(SegmentDistance(x, z, 24, 33, 34, 60), SegmentDistance(x, z, 34, 60, 38, 170))
        );

    public static float SegmentDistance(double px, double pz, double ax, double az, double bx, double bz)
    {
        double dx = bx - ax, dz = bz - az;
        var t = Math.Max(0, Math.Min(1, ((pz - az) * dz + (px - ax) * dx) / (dz * dz + dx * dx)));
        double x = px - (ax + dx * t), z = pz - (az + dz * t);
        return MathF.Sqrt((float)(x * x + z * z));
    }

    public static float Smooth01(float v) => v <= 0 ? 0 : v >= 1 ? 1 : v * v * (3 - 2 * v);
    public static double SmoothDouble(double t) => t * t * (3 - 2 * t);
    public static double Lerp(double a, double b, double t) => a + (b - a) * t;

    /// <summary>Points off the map belong to the nearest chunk at its edge.</summary>
    public static DemoChunkCoord WorldToChunk(Vector3 at) => new(Chunk(at.X), Chunk(at.Z));

    static int Chunk(float at) => (int)Math.Clamp(MathF.Floor((at - MapMin) / ChunkSize), 0, MapChunks - 1);

    public static Vector3 ChunkOrigin(DemoChunkCoord coord) => new(coord.X * ChunkSize + MapMin, 0, coord.Z * ChunkSize + MapMin);

    public static DemoBounds ChunkBounds(DemoChunkCoord coord) => new(ChunkOrigin(coord) + new Vector3(32, 0, 32), new(32, .5f, 32));

    public static bool InMap(DemoChunkCoord coord) => coord.X is >= 0 and < MapChunks && coord.Z is >= 0 and < MapChunks;
}

/// <summary>A box, given by its centre and half its size.</summary>
public readonly record struct DemoBounds(Vector3 Center, Vector3 Extents)
{
    /// <summary>Whether any part of it may be inside the planes, which face inwards.</summary>
    public bool Touches(ReadOnlySpan<Plane> planes)
    {
        foreach (var plane in planes)
            if (Plane.DotCoordinate(plane, Center) < -Vector3.Dot(Vector3.Abs(plane.Normal), Extents)) return false;
        return true;
    }
}
