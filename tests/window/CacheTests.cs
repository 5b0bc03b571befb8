/*
 * Fills a cache far beyond its room of 1000 bytes and checks which pictures it disposes of.
 */
using Engine.Window;

namespace Tests.OnScreen;

public class CacheTests
{
    sealed class Picture(long bytes) : IDisposable
    {
        /// <summary>
        /// A disposed picture counts as 0, so the sum below covers only those still alive.
        /// </summary>
        public long Bytes => IsGone ? 0 : bytes;
        public bool IsGone { get; private set; }
        public void Dispose() => IsGone = true;
    }

    [Fact]
    public void Pictures_in_use_stay_and_others_leave_when_their_bytes_fill_the_room()
    {
        using var cache = new Cache<int, Picture>(1000, picture => picture.Bytes);
        var used = cache.Add(-1, new(400));
        var others = new List<Picture>();
        for (var i = 0; i < 200; i++)
        {
            // Ten pictures make 900 bytes, all 200 make 18000.
            others.Add(cache.Add(i, new(i % 10 * 20)));
            // This lookup in each round keeps the picture in use.
            Assert.Same(used, cache[-1]);
            Assert.Same(others[^1], cache[i]);
            Assert.InRange(others.Sum(picture => picture.Bytes), 0, 2000);
        }
        Assert.False(used.IsGone);
        Assert.Null(cache[0]);
    }
}
