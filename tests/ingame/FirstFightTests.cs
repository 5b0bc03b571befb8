/*
 * Plays the start of the game as each of four jobs and checks that the hero outlives a fight with
 * several slimes. The client is led through the first quest, then walks into a herd, and the
 * server makes the nearest slimes angry. From then on the test only taps the attack key at long
 * intervals and watches health on the server.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>
/// The first fight of a complete beginner, who has provoked half the herd, stands in the middle of it and only attacks now and then.
/// </summary>
public sealed class FirstFightTests : SceneTest
{
    const int Foes = 4;

    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void A_clumsy_beginner_survives_thanks_to_potions(int job)
    {
        var client = Play("Ayla", job);
        var hero = Game.People.Hero(client.HeroId)!;
        // Talks are answered on each poll, because the story stops at them. The wait ends when the
        // client is led by its main quest and the server has quest 2 under way.
        Until(() => client.Do(() =>
        {
            AutoPlayTests.AnswerTalks();
            return AutoPlayTests.IsLed(CsMainQuestManager.Instance, "MainQuest")
                && hero.Peek<MainQuests.Story>() is { No: 2, IsCompleted: false };
        }), seconds: 120);
        client.Do(() => CsMainQuestManager.Instance.StopAutoPlay(this));
        Assert.Equal("10", client.Do(() => Scenes.GetNode("PanelConsumItemMenu/ButtonList/ButtonPotion/TextCount").Get<Label>().Text));

        var herd = Wildlife.Herds.First(herd => herd.MonsterId == Ids.Monster.DewSlime).Center;
        client.Walk(new(herd.X, herd.Y, herd.Z));
        Until(() => Vector3.Distance(client.Position, new(herd.X, herd.Y, herd.Z)) < 2, seconds: 60);
        // Sorted by distance, so that the slice below takes the nearest ones.
        var slimes = hero.Place!.Monsters.Values.Where(monster => monster.Row.monsterId == Ids.Monster.DewSlime)
            .OrderBy(monster => monster.Position.DistanceTo(hero.Position))
            .ToArray();
        // One point of damage is enough to provoke a slime and leaves the killing to the hero.
        Game.Run(() => Array.ForEach(slimes[..Foes], slime => Game.The<global::Server.Monsters>().Hurt(slime, hero, 1)));
        int Slain() => slimes.Count(slime => slime.Hp == 0); // others may join the fight
        // A blow takes 46 steps, one with the key down and 45 without. The limit of 200 blows
        // makes a fight that never ends fail with a message.
        for (var blows = 0; Slain() < Foes; blows++)
        {
            client.App.Input.KeyDown(Key.Space);
            Steps(1);
            client.App.Input.KeyUp(Key.Space);
            Steps(45);
            Assert.True(
                hero.Sheet.Hp > 0 && blows < 200,
                $"{hero.Sheet.Hp} health after {blows} blows, and {Slain()} of {Foes} slimes are slain."
            );
        }
    }
}
