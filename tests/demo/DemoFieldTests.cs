/*
 * Pins down the numbers from which the demo makes its land, so that the same seed keeps giving the
 * same ground. It covers the hashes, the division into chunks, the shape of river and trail, and
 * the sampling jobs with their reused arrays.
 */
using Morvane.Demo;

namespace Tests;

/// <summary>The land function of the demo.</summary>
public sealed class DemoFieldTests : ClientTest
{
    const int Seed = 73191;

    [Theory]
    [InlineData(0, 0, 0, 0u)]
    [InlineData(1, 0, 0, 2182377942u)]
    [InlineData(0, 1, 0, 3299714085u)]
    [InlineData(0, 0, 1, 220368429u)]
    [InlineData(-1, 0, 0, 2321422717u)]
    public void Lattice_points_have_fixed_hashes(int x, int z, int seed, uint hash)
    {
        Assert.Equal(hash, DemoField.Hash(x, z, seed));
        // On whole coordinates the noise is the bare hash, divided by the largest uint to lie
        // between 0 and 1.
        Assert.Equal(hash / 4294967295.0, DemoField.Noise2D(x, z, seed));
    }

    [Theory]
    [InlineData(0u, 0u)]
    [InlineData(1u, 1753845952u)]
    [InlineData(2u, 3507691905u)]
    public void Plants_are_scattered_by_fixed_hashes(uint value, uint hash) => Assert.Equal(hash, DemoScatterRenderer.ScatterHash(value));

    /// <summary>
    /// The rows fit chunks 64 wide counted from -256: 0 gives 256 / 64 = 4 and 255.9 gives 7.
    /// Points outside go to the nearest border chunk, 0 or 7.
    /// </summary>
    [Theory]
    [InlineData(-1000, 1000, 0, 7)]
    [InlineData(-256, -256, 0, 0)]
    [InlineData(255.9f, 0, 7, 4)]
    public void Every_point_belongs_to_a_chunk(float x, float z, int chunkX, int chunkZ) =>
        Assert.Equal(new(chunkX, chunkZ), DemoField.WorldToChunk(new(x, 5, z)));

    [Fact]
    public void The_river_is_low_ground_and_the_trail_has_no_plants()
    {
        float z = -100, x = DemoField.RiverCenter(z);
        DemoField.SampleRaw(x, z, Seed, out var height, out var plants, out var rock, out var moisture);
        Assert.InRange(height, -7.8f, 23.7f);
        Assert.InRange(plants, 0, .04f);
        Assert.All([rock, moisture], share => Assert.InRange(share, 0, 1));
        Assert.Equal(0, DemoField.TrailClearance(24 + 10.9, 33));
        Assert.Equal(1, DemoField.TrailClearance(38 + 9.6, 120));
    }

    [Fact]
    public void Neighbouring_chunks_agree_on_their_border_and_arrays_are_reused()
    {
        using var left = DemoField.Schedule(new(3, 4), Seed, 1);
        var right = DemoField.Schedule(new(4, 4), Seed, 2);
        // The arrays may be read only after their job is complete.
        left.Job.Complete();
        right.Job.Complete();
        for (var row = 0; row < DemoField.DataSide; row++)
            foreach (
                var (a, b) in new[] { (left.Heights!, right.Heights!), (left.Slope!, right.Slope!), (left.Vegetation!, right.Vegetation!) }
            )
                Assert.Equal(a[row * DemoField.DataSide + 34], b[row * DemoField.DataSide + 2]);
        // Chunk 4, 4 begins at 0, 0. Its first sample lies two samples of 2 units before that, at
        // -4.
        Assert.Equal(DemoField.SampleHeight(-4, -4, Seed), right.Heights![0]);

        var heights = right.Heights;
        right.Dispose();
        // A second Dispose must do no harm.
        right.Dispose();
        Assert.False(right.IsValid);
        using var next = DemoField.Schedule(default, Seed, 3);
        Assert.Same(heights, next.Heights);
    }
}
