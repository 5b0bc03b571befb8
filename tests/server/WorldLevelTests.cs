/*
 * Checks the highest level in the world from three sides: the extra experience for heroes behind
 * it, the news when it rises, and the news when its holder is deleted. Each test sets up two
 * heroes and lets the server compare them.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

public sealed class WorldLevelTests : BraveWorld
{
    // Up to half as much again at ten levels behind. Nothing extra for beginners or for the strongest.
    [Theory]
    [InlineData(9, 1), InlineData(10, 1.5f), InlineData(17, 1.15f), InlineData(20, 1)]
    public void Heroes_who_are_behind_gain_more_experience(int level, float factor)
    {
        // Ayla only sets the mark at 20. Level 17 is three behind, at 5 % each: 1.15.
        Veteran("Ayla", level: 20);
        var player = Veteran("Bo", level);
        Pass(60);
        Change(player, hero => Assert.Equal(factor, Game.The<WorldLevel>().FactorOf(hero), 3));
    }

    [Fact]
    public void A_new_highest_level_is_announced_to_everybody()
    {
        var (first, second) = (Veteran("Ayla", level: 12), Veteran("Bo", level: 11));
        Change(first, hero => Game.The<Growth>().Gain(hero, Data.jobLevelMasters.First(row => row.level == 12).nextLevelUpExp));
        Assert.Equal(13, Assert.Single(second.Heard<SEBServerMaxLevelUpdatedEventBody>()).serverMaxLevel);
    }

    [Fact]
    public void Everybody_hears_when_the_highest_level_is_gone_with_its_hero()
    {
        var (first, second) = (Veteran("Ayla", level: 20), Veteran("Bo", level: 11));
        first.EnterWorld(); // now the world knows his level
        first.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        first.Ask<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = first.HeroId });
        // A minute passes in two parts, with a request from the remaining player after each,
        // before the single announcement is counted.
        for (var i = 0; i < 2; i++)
        {
            Pass(31);
            second.Ask<GetTimeResponseBody>(new GetTimeCommandBody());
        }
        Assert.Equal(11, Assert.Single(second.Heard<SEBServerMaxLevelUpdatedEventBody>()).serverMaxLevel);
    }
}
