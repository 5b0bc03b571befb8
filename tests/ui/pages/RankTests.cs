/*
 * Checks the rank page, its skill tab and the rank's active skill by operating a client and
 * comparing what it displays with the hero's data. Prepare sets the hero's starting amounts, and
 * the expected values follow from them. Tests open a page, tap nodes by path and read the texts
 * back, while Game.Run works on the server's own objects. Where a test writes server data
 * directly, it also calls Return or writes the same value on the client, so that both sides agree
 * before the tap under test.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class RankTests : PageTest
{
    /// <summary>
    /// These are node paths without an index: List and a number give one entry, so List + "2" is
    /// the third rank in the list.
    /// </summary>
    const string Page = "PopupClass/", List = Page + "ClassList/Viewport/Content/ToggleClass", Lessons = "PopupClassSkill/";

    /// <summary>
    /// The 400 merit points cover the 300 that the first test reads as the price of the next rank,
    /// and the 1000 gold is the base for its later check of 1200.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.SpiritStone, hero.Sheet.ExploitPoint) = (10, 1000, 7, 400);
        hero.State<MainQuests.Story>().No = 12;
    }

    [Fact]
    public void Merit_points_raise_the_rank_and_unlock_another_daily_reward()
    {
        Open(EnMainMenu.Class);
        Assert.Equal((1, "400 / 300"), (Me.Hero.RankNo, Read(Page + "ImageRankUpExploit/TextRankupExploitValue")));
        Tap(Page + "ButtonReceive");
        Assert.Equal(("Taken for today", false), (Read(Page + "TextReceiveComplete"), Me.Shown(Page + "ButtonReceive")));
        // The entry selected here offers no rank-up button, so the test has to go back to entry 0
        // before it can tap ButtonClassUp.
        Tap(List + "2");
        Assert.Equal(
            ("Still ahead", "125", false),
            (Read(Page + "ClassInfo/TextClassInfo"), Read(Page + "ClassAttr/OptionAttr0/TextAttrValue"), Me.Shown(Page + "ButtonClassUp"))
        );
        Tap(List + "0");
        Tap(Page + "ButtonClassUp");
        Picture("rank");
        Assert.Equal((2, "Your rank", false), (Me.Hero.RankNo, Read(Page + "ClassInfo/TextClassInfo"), IsReady(Page + "ButtonClassUp")));
        Tap(Page + "ButtonReceive");
        // Gold began at 1000, so 1200 is the net result after both rewards have been taken. The
        // button is gone again, so the new rank brought one more reward and not an endless supply.
        Assert.Equal((1200, false), ((int)Me.Hero.Gold, Me.Shown(Page + "ButtonReceive")));
        Tap(Page + "ClassAttr/ButtonOpenPopupAccAttr");
        Picture("rank-bonuses");
        Assert.Equal("100", Read("ButtonClosePopupAccAttr/ImageBackground/Scroll View/Viewport/Content/AccAttrItem0/TextAttrValue"));
        // A raw key press doesn't wait for the page as the taps above do, so two steps are run
        // before the next tap.
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Tap(Page + "ButtonGetExploit");
        Picture("rank-merit");
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_rank_skill_costs_gold_and_spirit_stones()
    {
        Open(EnMainMenu.Class, EnSubMenu.ClassSkill);
        Tap(Lessons + "FramePassiveSkill/ImageFrameScrollView/Scroll View/Viewport/Content/ToggleClassSkill1");
        Picture("rank-skill-closed");
        Assert.False(IsReady(Lessons + "FrameButtonPassiveSkill/ButtonLevelUp"));
        Tap(Lessons + "FramePassiveSkill/ImageFrameScrollView/Scroll View/Viewport/Content/ToggleClassSkill0");
        Tap(Lessons + "FrameButtonPassiveSkill/ButtonLevelUp");
        Picture("rank-skill");
        // One purchase leads from level 1 to 2, and the button is then no longer ready.
        Assert.Equal(
            ("Lv. 2", "2", false),
            (
                Read(Lessons + "FrameSkillDetail/FrameSkill/TextSkillLevel"),
                Read(Lessons + "FrameSkillDetail/FrameSkill/FrameSpiritStone/Text"),
                IsReady(Lessons + "FrameButtonPassiveSkill/ButtonLevelUp")
            )
        );
        const string bonus = Lessons + "FrameSkillDetail/FramePassiveSkillEffect/Viewport/Content/ItemPassiveSkillAttribute0/";
        // The left value belongs to level 2, which has just been reached; the right one is what
        // the next level would give, 60 more.
        Assert.Equal(("120", "180"), (Read(bonus + "TextCurrentValue"), Read(bonus + "TextNextValue")));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    /// <summary>The player needn't open the inventory to see what an offered item was worth.</summary>
    [Fact]
    public void Using_an_item_as_soon_as_it_is_offered_shows_what_it_gave()
    {
        const string gain = "+5 spirit stones";
        var told = new List<string>();
        // The handler has to be attached before the item is used, because a toast raised earlier
        // would not be in the list.
        Me.Do(() => Hub.EventToastMessage += (_, text) => told.Add(text));
        Game.Run(() => Game.The<Mails>().Send(Game.People.Hero(Me.HeroId)!, "", "", [(Ids.Item.SpiritPebble, 1)]));
        // The mail must have arrived before MailList[0] is read below.
        Settle();
        Me.Do(() => CsCommandEventManager.Instance.SendMailReceive(Me.Hero.MailList[0].Id));
        // Each pass accepts one offer. The loop ends as soon as the gain has been announced, or
        // after four offers, in which case the assertion below fails and lists the toasts that did
        // come.
        for (var offer = 0; offer < 4 && !told.Contains(gain); offer++) // her gear comes first
            Answer("PopupQuickUse/ImageBackground/ButtonUse");
        Assert.Contains(gain, told);
    }

    [Fact]
    public void The_active_rank_skill_restores_hit_points_immediately()
    {
        // The value is set to 1 on the server and then on the client, so that both calculate the
        // healing from the same low start.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 1);
        Me.Do(() => Me.Hero.Hp = 1);
        Tap("PanelSkill/ButtonRankActiveSkill");
        var nHealed = Me.Do(() => Me.Hero.Hp);
        // The bounds use whole-number division: with a maximum of 1000, anything from 150 to 500
        // passes.
        Assert.InRange(nHealed, Me.Hero.MaxHp * 15 / 100, Me.Hero.MaxHp / 2);
        Assert.Equal(nHealed.ToString("#,##0"), Read("MyheroInfo/TextSliderValue"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void With_a_tailwind_the_hero_runs_faster_for_a_while_and_others_see_it()
    {
        // The rank is written straight into the server's sheet, so the client has to come back
        // through Return before it works with rank 4.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.RankNo = 4);
        Me = Return(Me);
        var bo = Play("Bo");
        // Pace dereferences what Bo sees, so the first measurement has to wait until the hero is
        // visible to him.
        Until(() => bo.Sees(Me) != null);
        var usual = Pace();
        Me.Do(() => CsCommandEventManager.Instance.SendRankActiveSkillSelect(4));
        Settle(5);
        Tap("PanelSkill/ButtonRankActiveSkill");
        // Both views must match exactly, without tolerance: a usual speed of 500 would have to
        // read 650 for the player and for Bo.
        Assert.Equal((usual.Own * 1.3f, usual.Seen * 1.3f), Pace());
        // The boost has to wear off on both clients before this wait ends.
        Until(() => Pace() == usual);

        Open(EnMainMenu.Class, EnSubMenu.ClassSkill); // another skill can only be chosen once this one has rested
        Assert.False(IsReady(Lessons + "FrameButtonActiveSkill/ButtonUseSkill"));
        // Clearing the remaining time on the client spares the test the real wait; the button must
        // then become ready without the page being reopened.
        Me.Do(() => Me.Hero.RankActiveSkillRemainingCoolTime = 0);
        Until(() => IsReady(Lessons + "FrameButtonActiveSkill/ButtonUseSkill"));
        Assert.Empty(Me.Errors.Concat(bo.Errors));

        (float Own, float Seen) Pace() =>
            (
                Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().GetHeroMoveSpeed()),
                bo.Do(() => bo.Sees(Me)!.GetHeroMoveSpeed())
            );
    }
}
