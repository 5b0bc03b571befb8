/*
 * Tests a ring's visibility on a triangle of ground: full at slopes up to about 31 degrees, none
 * at about 72.
 */
using Engine.Window;

namespace Tests.OnScreen;

public class EffectPainterTests
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(.6f, 1)] // people can still walk there
    [InlineData(3, 0)]
    public void Rings_on_the_ground_end_at_steep_rock(float rise, float visible) =>
        Assert.Equal(visible, EffectPainter.Level(new(0, 0, 0), new(1, 0, 0), new(0, rise, 1)), .001f);
}
