/*
 * Checks raising skills on the skill page: buying missing books, limits set by the hero's level,
 * and presses that arrive while an answer is pending or the page has just moved on. Prepare
 * provides exactly two skill pages, so a test that needs more has to buy them with honor points.
 * The timing tests depend on the difference between Tap, after which results are read at once, and
 * TapQuickly or raw keys, after which the test itself decides how long to wait.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class SkillTests : PageTest
{
    const string Work = "SkillLevelUp/Background/", List = "SkillList/SkillList/ToggleSkillList";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.HonorPoint, hero.State<MainQuests.Story>().No) = (7, 100_000, 100, 7);
        // Two pages pay for the raises from level 1 to 2 and from 2 to 3; the raise to 4 needs two
        // more.
        Game.The<Inventory>().Give(hero, Ids.Item.SkillPage, 2, owned: true, 0);
    }

    [Fact]
    public void Missing_skill_books_can_be_bought_on_the_skill_page()
    {
        Open(EnMainMenu.Skill);
        Tap(List + "2");
        Picture("skills");
        Tap(Work + "ButtonLevelUp");
        Tap(Work + "ButtonLevelUp");
        Picture("skills-short");
        Assert.Equal(
            ("Lv. 3", "0 / 2", false),
            (Read(Work + "TextLevel"), Read(Work + "LevelUpResource/TextNeedSkillBook/TextCount"), IsReady(Work + "ButtonLevelUp"))
        );
        Tap(Work + "ButtonBuySkillBook");
        // The digit buttons count from zero, so Button1 enters 2 and, in a later test, Button7
        // enters 8.
        Tap("PopupCalculator/ButtonList/Button11");
        Tap("PopupCalculator/ButtonList/Button1"); // 2
        Tap("PopupCalculator/ButtonBuy");
        // Two books cost 20 of the 100 honor points, so ten each.
        Assert.Equal(
            (80, "2 / 2", false),
            (Me.Hero.HonorPoint, Read(Work + "LevelUpResource/TextNeedSkillBook/TextCount"), Me.Shown(Work + "ButtonBuySkillBook"))
        );
        Tap(Work + "ButtonAllLevelUp");
        // The hero is at level 7, and the next raise asks for level 8, so raising as far as
        // possible stops at 4.
        Assert.Equal(("Lv. 4", "From level 8"), (Read(Work + "TextLevel"), Read(Work + "TextNeedLevel")));
        IsAsStrongAsTheServerSays();

        Tap(List + "5");
        Picture("skills-locked");
        Assert.Equal(
            ("Not learned yet", true, false),
            (Read(Work + "TextNeedLevel"), Me.Shown(List + "5/ImageLcok"), IsReady(Work + "ButtonLevelUp"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Pressing_Enter_twice_raises_a_skill_by_one_level()
    {
        Open(EnMainMenu.Skill);
        Tap(List + "2");
        Me.App.Input.LookUp();
        // Both presses come within a few steps. The two pages would pay for two raises, so a lack
        // of books can't be what keeps the skill at level 2.
        for (var i = 0; i < 2; i++)
        {
            Me.App.Input.KeyDown(Key.Enter);
            Me.App.Input.KeyUp(Key.Enter);
            Steps(3);
        }
        Settle(9);
        Assert.Equal("Lv. 2", Read(Work + "TextLevel"));
    }

    [Fact]
    public void A_press_for_a_finished_skill_is_not_spent_on_the_next_one()
    {
        Open(EnMainMenu.Skill);
        Tap(List + "2");
        Tap(Work + "ButtonAllLevelUp");
        Tap(Work + "ButtonBuySkillBook");
        Tap("PopupCalculator/ButtonList/Button11");
        Tap("PopupCalculator/ButtonList/Button7"); // 8
        // Eight books are more than the finished skill needs: two take it from 3 to 4, and the
        // rest are left for the next skill.
        Tap("PopupCalculator/ButtonBuy");
        Me.Tap(Work + "ButtonAllLevelUp");
        Until(() => Me.Hero.GetHeroSkill(2)!.JobSkillLevel!.Level == 4);
        Steps(20);
        Assert.Equal(("Lv. 1", true), (Read(Work + "TextLevel"), IsReady(Work + "ButtonAllLevelUp"))); // the page has moved on
        // The button is ready and books are left, yet this tap must do nothing, since it follows
        // too closely on the page's change. After the longer pause below, a tap counts again.
        Tap(Work + "ButtonAllLevelUp");
        Assert.Equal("Lv. 1", Read(Work + "TextLevel"));
        Settle(9);
        Tap(Work + "ButtonLevelUp");
        Assert.Equal("Lv. 2", Read(Work + "TextLevel"));
    }

    [Fact]
    public void A_skill_selected_before_the_answer_for_another_one_stays_selected()
    {
        Open(EnMainMenu.Skill);
        Tap(List + "2");
        // The delay keeps the answer for skill 2 on its way while skill 5 is selected.
        Lag = 20;
        TapQuickly(Work + "ButtonLevelUp");
        TapQuickly(List + "5"); // not learned yet
        Until(() => Me.Hero.GetHeroSkill(2)!.JobSkillLevel!.Level == 2);
        Settle();
        Assert.Equal("Not learned yet", Read(Work + "TextNeedLevel"));
    }
}
