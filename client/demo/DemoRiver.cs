using Engine.Art;

namespace Morvane.Demo;

/// <summary>The water in the river bed. Its level follows the bed, smoothed over long stretches.</summary>
sealed class DemoRiver
{
    const float Reach = 9, Depth = 1;
    const int Rows = DemoField.MapSize / DemoField.SampleSpacing + 1, Calm = 9;

    readonly float[] _levels = new float[Rows];

    public int Seed { get; }

    public DemoRiver(int seed)
    {
        Seed = seed;
        var bed = new float[Rows];
        for (var i = 0; i < Rows; i++)
        {
            float z = DemoField.MapMin + i * DemoField.SampleSpacing, x = DemoField.RiverCenter(z);
            var banks = MathF.Min(DemoField.SampleHeight(x - Reach, z, seed), DemoField.SampleHeight(x + Reach, z, seed));
            bed[i] = MathF.Min(DemoField.SampleHeight(x, z, seed) + Depth, banks - .4f);
        }
        for (var i = 0; i < Rows; i++)
        {
            float sum = 0, weight = 0;
            for (var k = Math.Max(0, i - Calm); k <= Math.Min(Rows - 1, i + Calm); k++)
            {
                float w = 1 + Calm - Math.Abs(i - k);
                (sum, weight) = (sum + bed[k] * w, weight + w);
            }
            _levels[i] = sum / weight;
        }
    }

    /// <summary>The water of one chunk, or null where there is none.</summary>
    public Mesh? In(Vector3 origin, DemoTexture heights)
    {
        const int side = DemoField.CoreSegments + 1;
        var vertices = new List<MeshVertex>();
        var indices = new List<ushort>();
        for (var r = 0; r < side; r++)
        {
            var z = origin.Z + r * DemoField.SampleSpacing;
            var middle = DemoField.RiverCenter(z);
            // Each row has the same number of vertices across the river, so that the rows join into a strip.
            for (var k = -5; k <= 5; k++)
            {
                var x = middle + k * Reach / 5;
                var level = _levels[Math.Clamp((int)((z - DemoField.MapMin) / DemoField.SampleSpacing), 0, Rows - 1)];
                var depth = level - Height(heights, (x - origin.X) / DemoField.SampleSpacing + DemoField.Halo, r + DemoField.Halo, x, z);
                vertices.Add(
                    new()
                    {
                        Position = new(x, level, z),
                        Normal = MeshVertex.PackNormal(Vector3.UnitY),
                        R = (byte)Math.Clamp(depth * 64 + 64, 0, 255),
                        Shade = 255,
                    }
                );
            }
        }
        // A segment belongs to the chunk that contains its middle, so that no water is drawn twice.
        for (var r = 0; r < side - 1; r++)
        {
            if (DemoField.RiverCenter(origin.Z + r * DemoField.SampleSpacing) - origin.X is < 0 or >= DemoField.ChunkSize) continue;
            for (var k = 0; k < 10; k++)
            {
                int a = r * 11 + k, b = a + 1, c = a + 11, d = c + 1;
                foreach (var i in (ReadOnlySpan<int>)[a, c, b, b, c, d]) indices.Add((ushort)i);
            }
        }
        return indices.Count == 0 ? null : new([.. vertices], [.. indices]);
    }

    // There are no samples beyond the chunk, so the land function is used there.
    float Height(DemoTexture heights, float column, int row, float x, float z)
    {
        if (column < 0 || column >= heights.Side - 1) return DemoField.SampleHeight(x, z, Seed);
        var c = (int)column;
        return heights[c, row] + (heights[c + 1, row] - heights[c, row]) * (column - c);
    }
}
