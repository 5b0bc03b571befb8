/*
 * Merges one creature into another and checks that the one kept gains the skill that only the
 * material had.
 */
using ClientCommon;
using Server;
using WebCommon;

namespace Tests.Server;

public sealed class CreatureMergeTests : Table
{
    protected override WPDGameDatas Data { get; } = WithTwoSlots(SmallWorld.Build());

    static WPDGameDatas WithTwoSlots(WPDGameDatas data)
    {
        // Two is also the number of skills the pupil starts with, in slots 0 and 1, so the new
        // skill finds neither of them empty.
        data.gameConfig.creatureSkillSlotBaseOpenCount = 2;
        return data;
    }

    static PDHeroCreature Knowing(params int[] skills) => new()
    {
        instanceId = Guid.NewGuid(),
        level = 1,
        injectionLevel = 1,
        skills = [.. skills.Select((skill, i) => new PDHeroCreatureSkill { slotIndex = i, skillId = skill, grade = 1 })],
    };

    [Fact]
    public void A_creature_always_learns_something_from_one_that_knows_more()
    {
        var player = Enter("Ayla");
        // Repeated with a fresh pair each time, so that an outcome varying from merge to merge
        // would be caught.
        for (var i = 0; i < 10; i++)
        {
            // Both know skill 2, so 3 is the one thing to learn; a merge that picked 2 would teach
            // nothing.
            var (pupil, teacher) = (Knowing(1, 2), Knowing(2, 3));
            Game.Run(() => Game.People.Hero(player.HeroId)!.State<Creatures.Den>().Creatures.AddRange([pupil, teacher]));
            var answer = player.Ask<CreatureComposeResponseBody>(
                new CreatureComposeCommandBody
                {
                    mainInstanceId = pupil.instanceId,
                    materialInstanceId = teacher.instanceId,
                    protectedIndices = [],
                }
            );
            Assert.Contains(answer.mainHeroCreatureSkills, skill => skill.skillId == 3);
        }
    }
}
