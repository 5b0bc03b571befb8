/*
 * Checks that quests offering to bless a hero get rising ids across restarts. Two heroes gain a
 * level in turn, each followed by a restart, and Ayla must have been offered both.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>The entries in a hero's post, across a restart of the server.</summary>
public sealed class BlessingTests : BraveWorld
{
    [Fact]
    public void Offers_to_bless_two_heroes_have_different_ids_even_after_a_restart()
    {
        var (ayla, others) = (Veteran("Ayla"), new[] { Veteran("Bo", 9), Veteran("Cai", 9) });
        Array.ForEach(others, other => Change(other, hero => hero.Sheet.AccountId = HeroOf(ayla).Sheet.AccountId));
        foreach (var other in others)
        {
            Change(other, hero => Game.The<Growth>().Gain(hero, Numbers.NextLevelExp(9)));
            // Only her last connection is read below, so both offers must reach her again after a
            // login.
            ayla = AfterRestart(ayla);
        }
        var quests = ayla.Heard<SEBBlessingQuestStartedEventBody>().Select(news => news.quest).ToArray();
        Assert.Equal(["Bo", "Cai"], quests.Select(quest => quest.targetName));
        Assert.True(quests[0].id < quests[1].id);
    }
}
