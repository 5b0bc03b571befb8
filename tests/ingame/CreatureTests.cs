/*
 * Puts a creature with a made-up data row beside the test's hero and checks how it behaves as time
 * runs. Creature() registers the row, builds the node and ties it to the hero, and Apart measures
 * how far it is from Place. The test uses both: it sends the hero off, waits for the creature to
 * catch up, then samples it for a while.
 */
using Mrvn;
using WebCommon;
using static Mrvn.CsCreatureObject;

namespace Tests.Ingame;

/// <summary>The small creature that accompanies a hero.</summary>
public sealed class CreatureTests : PlayerTest
{
    CsCreatureObject Creature()
    {
        Data.CreatureCharacterList.Add(
            new(
                new WPDCreatureCharacter
                {
                    creatureCharacterId = 900,
                    nameKey = "",
                    descriptionKey = "",
                    templateName = "fox",
                }
            )
        );
        var node = Assets.Get<Template>("Prefab/MonsterObject/fox").Create();
        node.Add<Agent>();
        var creature = node.Add<CsCreatureObject>();
        creature.Init(new(new WPDCreature { creatureId = 900, creatureCharacterId = 900 }), Hero.Node);
        return creature;
    }

    static float Apart(CsCreatureObject creature) => Vector3.Distance(creature.Node.Position, Place);

    [Fact]
    public void A_creature_follows_its_owner_and_plays_next_to_him()
    {
        var creature = Creature();
        Assert.Equal(1.5f, Apart(creature), 2);
        Hero.MoveToPosNear(new(0, 0, 15), .3f);
        // Seeing it run first matters: both could still be idle from before, and the next wait
        // would then end at once.
        Until(() => creature.GetAnimStatus() == EnAnimStatus.Run);
        Until(() => Hero.IsStateIdle && creature.GetAnimStatus() == EnAnimStatus.Idle, 10);
        Assert.InRange(Apart(creature), 0, 2.5f);

        // Takes 120 samples; Walk must occur, but either of the two skills is enough.
        var seen = new HashSet<EnAnimStatus>();
        for (var second = 0; second < 120; second++)
        {
            Run(1);
            seen.Add(creature.GetAnimStatus());
            Assert.InRange(Apart(creature), 0, 5);
        }
        Assert.Contains(EnAnimStatus.Walk, seen);
        Assert.True(seen.Overlaps([EnAnimStatus.Skill01, EnAnimStatus.Skill02]));
    }
}
