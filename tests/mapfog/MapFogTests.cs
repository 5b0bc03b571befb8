/*
 * Checks the fog over a map from a single grid up to the registry of all heroes. A CsMapFogData
 * holds one value per cell, 0 where the view is clear and 255 where nothing has been seen. A
 * CsMapFogSession ties such a grid to a hero, decides which of his steps count and marks itself
 * dirty when there is something to store. Stored bytes hold the cells but not the place of the
 * grid in the world, so the caller passes that in again when loading.
 */
using Mrvn.MapFog;

namespace Tests.MapFog;

/// <summary>The grid of explored areas: how it grows while a hero walks, and how it is stored.</summary>
public sealed class MapFogTests
{
    /// <summary>
    /// 100 by 50 cells over 200 by 100 units make cells of 2 by 2, starting at (-100, 0).
    /// </summary>
    static CsMapFogData Grid(int width = 100, int height = 50) => new(7, width, height, -100, 0, 200, 100);

    /// <summary>
    /// 1024 * 1024 cells are accepted and one row more is not. The product of the two largest ints
    /// would wrap round to 1 and look harmless, so the size must be judged without that overflow.
    /// </summary>
    [Theory]
    [InlineData(1024, 1024, 0, 1, true)]
    [InlineData(1024, 1025, 0, 1, false)]
    [InlineData(int.MaxValue, int.MaxValue, 0, 1, false)]
    [InlineData(0, 5, 0, 1, false)]
    [InlineData(5, 5, float.NaN, 1, false)]
    [InlineData(5, 5, 0, float.PositiveInfinity, false)]
    [InlineData(5, 5, 0, 0, false)]
    public void A_grid_needs_a_size_and_a_place(int width, int height, float x, float extent, bool valid)
    {
        var grid = new CsMapFogData(1, width, height, x, 0, extent, 1);
        Assert.Equal((valid, valid ? width * height : 0, 0f), (grid.IsValid, grid.Fog.Length, grid.ExploredRatio));
        Assert.Equal(valid, grid.ToBlob() != null);
    }

    [Fact]
    public void A_view_is_clear_in_the_middle_and_soft_at_its_edge()
    {
        var grid = Grid();
        Assert.True(grid.RevealWorld(1, 51, 60, 15));
        Assert.False(grid.RevealWorld(1, 51, 60, 15)); // nothing new
        Assert.False(grid.RevealWorld(1, 51, float.PositiveInfinity, 15));
        Assert.False(grid.RevealWorld(500, 51, 60, 15));
        int ValueAt(float x) => grid.WorldToCell(x, 51, out var cx, out var cy) ? grid.Fog[cy * grid.Width + cx] : -1;
        // Fog rises over the outer 15 of the 60 units: nothing up to 45, then 255 / 15 = 17 per
        // unit. At x = 53 the distance from x = 1 is 52, so the fog is 7 * 17 = 119, which still
        // counts as explored; 54 units away it is 153, which does not.
        Assert.Equal((0, 17, 119, 153, 255), (ValueAt(45), ValueAt(47), ValueAt(53), ValueAt(55), ValueAt(61)));
        Assert.True(grid.IsExploredWorld(53, 51));
        Assert.False(grid.IsExploredWorld(55, 51));
        Assert.False(grid.WorldToCell(100, 0, out _, out _)); // the far edge is outside
        Assert.True(grid.WorldToCell(-100, 0, out var column, out var row) && (column, row) == (0, 0));
    }

    [Fact]
    public void A_stored_grid_can_be_loaded_unless_it_is_damaged()
    {
        // 0xCBF43926 is the well-known check value of CRC-32 for these nine digits.
        Assert.Equal(0xCBF43926, CsMapFogData.Crc32.Compute([.. "123456789"u8], 0, 9));
        var session = new CsMapFogSession(Guid.NewGuid(), Grid(12, 9));
        Assert.True(session.Sample(0, 50, 0));
        var blob = session.ToBlob()!;
        // 108 cells, 20 bytes around them in the grid's own blob and 28 bytes of the session
        // before it, 156 in all.
        Assert.Equal(12 * 9 + 20 + 28, blob.Length);
        var again = CsMapFogSession.FromBlob(blob, -100, 0, 200, 100)!;
        Assert.Equal((session.HeroId, 7, false), (again.HeroId, again.LocationId, again.Dirty));
        Assert.Equal(session.Data.Fog, again.Data.Fog);
        // Flips one bit in each byte in turn, and every such change outside the hero's id must be
        // refused.
        for (var i = 0; i < blob.Length; i++)
        {
            if (i is >= 8 and < 24)
                continue; // the hero's id has no checksum
            var damaged = (byte[])[.. blob];
            damaged[i] ^= 1;
            Assert.Null(CsMapFogSession.FromBlob(damaged, -100, 0, 200, 100));
        }
        Assert.Null(CsMapFogSession.FromBlob([.. blob, 0], -100, 0, 200, 100));
        Assert.Null(CsMapFogSession.FromBlob(blob, -100, 0, 0, 100));
        Assert.Null(CsMapFogData.FromBlob(blob[28..^1], 0, 0, 1, 1));
    }

    [Fact]
    public void A_hero_explores_while_he_walks()
    {
        var session = new CsMapFogSession(Guid.NewGuid(), Grid());
        Assert.True(session.Sample(0, 50, 10));
        Assert.False(session.Sample(9, 50, 10.2f)); // too soon
        Assert.False(session.Sample(2.9f, 50, 10.3f)); // too near
        // Refused samples leave no trace. Had the one at x = 9 been remembered, x = 2.9 would have
        // been far enough away and 10.3 too soon after 10.2.
        Assert.True(session.Sample(3, 50, 10.3f));
        Assert.False(session.Sample(float.NaN, 50, 20));
        Assert.True(session.Dirty);
        var other = new CsMapFogSession(session.HeroId, Grid());
        Assert.True(other.MergeSnapshot(session.TakeSnapshot(), 100, 50));
        // 50 by 100 has the same 5,000 cells, so the length alone would fit; the shape must match
        // as well.
        Assert.False(session.MergeSnapshot(other.Data.Fog, 50, 100));
        // Taking the snapshot has cleared the first session's mark, and the merge has set the
        // other's.
        Assert.Equal((false, true), (session.Dirty, other.Dirty));
    }

    [Fact]
    public void Each_hero_has_a_grid_for_each_place()
    {
        var (registry, ayla, bo) = (new CsMapFogRegistry(), Guid.NewGuid(), Guid.NewGuid());
        var first = registry.GetOrCreate(ayla, 1, 4, 4, 0, 0, 9, 9);
        // The size and place given in a second call are ignored, because the hero already has a
        // grid for location 1.
        Assert.Same(first, registry.GetOrCreate(ayla, 1, 8, 8, 5, 5, 1, 1));
        registry.GetOrCreate(ayla, 2, 4, 4, 0, 0, 9, 9);
        registry.GetOrCreate(bo, 1, 4, 4, 0, 0, 9, 9);
        Assert.Equal((2, 1, null), (registry.RemoveHero(ayla), registry.Count, registry.Find(ayla, 1)));

        var scope = new CsMapFogScope { HeroLocationId = 5 };
        Assert.False(scope.ShouldSampleFor(5)); // no map has been opened yet
        scope.SetView(7);
        // The hero is in 5 while the map shows 7: exploring goes on where he is, and redrawing
        // follows what is shown.
        Assert.Equal(
            (true, false, true, false),
            (scope.ShouldSampleFor(5), scope.ShouldSampleFor(7), scope.ShouldRefreshView(7), scope.ViewFollowsHero)
        );
        scope.SetView(-3);
        Assert.Equal(0, scope.ViewLocationId);
    }
}
