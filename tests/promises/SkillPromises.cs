/*
 * Raises five skills by two levels apiece from the skill page, giving Costs the price that the
 * page shows just before the press.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

public sealed class SkillPromises : PromiseTable
{
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 50_000_000, 40);
        Game.The<Inventory>().Give(hero, Ids.Item.SkillPage, 400, owned: true, 0);
    }

    [Fact]
    public void A_skill_costs_what_its_page_says()
    {
        const string page = "SkillLevelUp/Background/";
        Open(EnMainMenu.Skill);
        for (var skill = 1; skill <= 5; skill++)
        {
            Tap("SkillList/SkillList/ToggleSkillList" + skill);
            // The price is read anew in each round, since the second level may cost something
            // else.
            for (var i = 0; i < 2; i++)
                Costs($"skill {skill}", Shown(page + "LevelUpResource"), () => Tap(page + "ButtonLevelUp"));
        }
        AllKept();
    }
}
