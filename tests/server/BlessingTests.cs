using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What lies in a hero's post over a restart of the server.</summary>
public sealed class BlessingTests : BraveWorld
{
    [Fact]
    public void Two_who_have_come_far_are_told_apart_also_after_a_restart()
    {
        var (ayla, others) = (Veteran("Ayla"), new[] { Veteran("Bo", 9), Veteran("Cai", 9) });
        Array.ForEach(others, other => Change(other, hero => hero.Sheet.AccountId = HeroOf(ayla).Sheet.AccountId));
        foreach (var other in others)
        {
            Change(other, hero => Game.The<Growth>().Gain(hero, Numbers.NextLevelExp(9)));
            ayla = AfterRestart(ayla);
        }
        var quests = ayla.Heard<SEBBlessingQuestStartedEventBody>().Select(news => news.quest).ToArray();
        Assert.Equal(["Bo", "Cai"], quests.Select(quest => quest.targetName));
        Assert.True(quests[0].id < quests[1].id);
    }
}
