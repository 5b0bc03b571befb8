/*
 * Checks how a window of 1280 by 720 is enlarged for its screen: scale 2 gives 2560 where that
 * fits.
 */
using System.Numerics;
using Engine.Window;

namespace Tests.OnScreen;

public class ScreensTests
{
    [Theory]
    [InlineData(1, 1366, 768, 1280)]
    [InlineData(1, 3840, 2160, 1280)]
    [InlineData(2, 3840, 2160, 2560)]
    [InlineData(1.5f, 1920, 1080, 1632)] // as much as fits beside the task bar
    [InlineData(2, 1200, 1920, 1280)] // never smaller than without
    public void A_new_window_grows_with_the_scale_of_its_screen(float scale, int width, int height, int expected)
    {
        var size = Screens.Enlarged(new(1280, 720), scale, new(width, height));
        Assert.Equal(expected, size.X, .5f);
        // The shape stays 16 to 9, so 1632 wide means 918 high.
        Assert.Equal(size.X * 9 / 16, size.Y, .5f);
    }
}
