/*
 * Puts a step with an old entry number into a hero's sky, logs the player in twice and checks the
 * number that comes out.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>Stars that were lit when a round still had twelve small lights.</summary>
public sealed class ConstellationStoreTests : BraveWorld
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(6, 3)]
    [InlineData(12, 4)]
    public void Stars_lit_under_the_old_rules_stay_lit(int before, int now)
    {
        var player = Veteran("Ayla", level: 22);
        Change(player, hero => (hero.State<Constellations.Sky>().IsGathered, hero.State<Constellations.Sky>().Signs) =
            (false, [new PDHeroConstellation { id = 1, steps = [new() { step = 1, cycle = 2, entryNo = before }] }]));
        // The second login must not convert the already converted number again, so 12 has to end
        // at 4 after both.
        for (var login = 0; login < 2; login++)
            Everything(player);
        var step = HeroOf(player).Peek<Constellations.Sky>().Signs[0].steps[0];
        Assert.Equal((2, now), (step.cycle, step.entryNo));
    }
}
