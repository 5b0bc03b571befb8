/*
 * Plays the creature pages through taps in a test client, then compares the client's creature list
 * and item counts with the expected numbers. Prepare stocks the hero's bag first, Hatch turns eggs
 * into creatures, and each test goes on from there with the page it opens. Creatures are addressed
 * by their position in the manager's list, which changes when one is released or merged away.
 * Tests that set Lag do it late, after hatching and opening the page, so that just the taps under
 * test meet slow answers. The final test uses a second client to look at the same hero from
 * outside.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>Creatures hatch, accompany the hero, are fed, changed and merged. All of this is still there after the next login.</summary>
public sealed class CreatureTests : PageTest
{
    /// <summary>
    /// Paths that end in a slash are prefixes for a child's name. List ends without one because a
    /// row number is appended: List + "1" is the second row.
    /// </summary>
    const string List = "CreatureList/Scroll View/Viewport/Content/CreatureItem",
        Train = "CreatureTraining/",
        Essence = "CreatureInjection/",
        Merge = "CreatureComposition/",
        Book = "PopupCreatureBook/ImageBackground/FrameInfo/",
        Yes = "PanelModal/CommonModal/Buttons/Button1";

    /// <summary>
    /// The assertions below are worked out from these amounts, so changing one here means changing
    /// the expected counts as well.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (25, 100_000, 25);
        // For example, the two pieces of clay let a test tell one swap (1 left) from two (0 left),
        // and the three eggs limit how many creatures a test can hatch.
        foreach (
            var (item, count) in new[]
            {
                (CreatureFacts.Egg, 3),
                (CreatureFacts.HoneyCake, 5),
                (CreatureFacts.Dew, 20),
                (CreatureFacts.WanderingRune, 2),
                (CreatureFacts.Clay, 2),
                (CreatureFacts.LittleLantern, 20),
                (CreatureFacts.GuardingLight, 5),
            }
        )
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    }

    CsCreatureManager Manager => Me.Do(() => CsCreatureManager.Instance);
    /// <summary>
    /// The index is a position in the current list, not an instance id. Once a creature has left
    /// the list, the same index can mean another one, so keep the object or its InstanceId across a
    /// release or merge.
    /// </summary>
    CsHeroCreature this[int i] => Me.Do(() => Manager.HeroCreatureList[i]);
    int Count(int item) => Me.Do(() => Me.Hero.GetItemCount(item));

    /// <summary>
    /// Needs at least count eggs in the bag, so at most three after Prepare. Each round ends by
    /// closing the popup that announces the new creature, which leaves the screen free for the next
    /// egg or page.
    /// </summary>
    void Hatch(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // The slot is looked up by item id in every round instead of being remembered, because
            // using an egg changes the inventory.
            Me.Do(() => Manager.SendCreatureEggUse(Me.Hero.GetInventorySlotByItemId(CreatureFacts.Egg)!.Index));
            Steps(6);
            if (i == 0)
                Picture("creature-new");
            Tap("PopupGetCreature/ImageBackground/ButtonOK");
        }
    }

    /// <summary>
    /// Presses the middle of a node and keeps the pointer down, counting 60 steps as a second: .1f
    /// gives 6 steps and 3 gives 180. The position is taken once before the press, so a node that
    /// moves meanwhile is not followed.
    /// </summary>
    void Hold(string path, float seconds)
    {
        var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(path)));
        Me.App.Input.LookUp();
        Me.App.Input.Press(at.X, at.Y);
        Steps((int)(seconds * 60));
        Me.App.Input.Release(at.X, at.Y);
        Steps(6);
    }

    [Fact]
    public void Creatures_accompany_and_support_the_hero_and_can_be_fed_and_changed()
    {
        Open(EnMainMenu.Creature);
        // The book of all creatures can be read before the first one hatches.
        Picture("creatures-none");
        Tap("CreatureList/FrameNoCreature/ButtonBook");
        Tap("PopupCreatureBook/ImageBackground/Scroll View/Viewport/Content/ItemSlot1");
        // Opening a creature's entry chooses no grade yet. This check makes the next one
        // meaningful, since the mark has to appear through the tap on the grade.
        Assert.False(Me.Shown(Book + "Chosen"));
        Tap(Book + "FrameToggleGrade/ToggleGrade2");
        Assert.True(Me.Shown(Book + "Chosen"));
        Tap("PopupCreatureBook/ImageBackground/ButtonClose");
        Hatch(3);
        Open(EnMainMenu.Creature);
        Picture("creatures");
        Tap(Train + "ButtonParticipate");
        Tap(List + "1");
        Tap(Train + "ButtonCheer");
        // The first creature was selected when the page opened and now accompanies the hero, while
        // the second, picked by its row, supports him. Both roles have to exist side by side.
        Assert.Equal((this[0].InstanceId, true), (Manager.ParticipatedCreatureId, this[1].Cheered));
        IsAsStrongAsTheServerSays();

        Tap(Train + "ButtonPopupRear");
        Picture("creatures-feed");
        // Six steps are too short to count as holding, so no cake is eaten and all five remain.
        Hold(Train + "PopupRear/ImageBackground/Scroll View/Viewport/Content/RearItem0", .1f);
        Assert.Equal(5, Count(CreatureFacts.HoneyCake));
        Hold(Train + "PopupRear/ImageBackground/Scroll View/Viewport/Content/RearItem0", 3);
        // Holding for three seconds goes on feeding until the cakes run out. The five cakes are
        // worth 1250 together, 250 each: reaching level 5 took 1000 of it, and 250 are left over.
        Assert.Equal((0, 5, 250), (Count(CreatureFacts.HoneyCake), this[1].Level, this[1].Exp));
        Assert.True(Me.Shown(Train + "PopupRear/ImageBackground/FrameNoItem"));
        Tap(Train + "PopupRear/ImageBackground/ButtonClose");

        Tap(Train + "PanelAttribute/ButtonPopupVariation");
        Tap(Train + "PopupVariation/ImageBackground/ButtonVariation");
        Picture("creatures-transform");
        // One of two runes is spent, and the change counts towards the day's number.
        Assert.Equal((1, 1), (Count(CreatureFacts.WanderingRune), Manager.DailyCreatureVariationCount));
        Tap(Train + "PopupVariation/ImageBackground/ButtonClose");
        Tap(Train + "PanelAdditional/ButtonPopupSwitch");
        Tap(Train + "PopupSwitch/ImageBackground/ButtonSwitch");
        Picture("creatures-swap");
        // One of two pieces of clay is spent. The placeholder for the unknown result has to be
        // gone, because the outcome now stands in its place.
        Assert.Equal((1, false), (Count(CreatureFacts.Clay), Me.Shown(Train + "PopupSwitch/ImageBackground/AfterList/TextUnknown")));
        Tap(Train + "PopupSwitch/ImageBackground/ButtonClose");
        // The changed creature is supporting the hero, so its new attributes must have reached his
        // own values in the client too.
        IsAsStrongAsTheServerSays();

        Tap(Train + "ButtonRelease");
        Tap(Train + "PopupRelease/ImageBackground/ButtonOK"); // refused while it is supporting the hero
        Assert.Equal(3, Manager.HeroCreatureList.Count);
        Tap(Train + "PopupRelease/ImageBackground/ButtonCancel");
        // The supporting role has to end first. The same release that was refused above goes
        // through after this.
        Tap(Train + "ButtonRest");
        Tap(Train + "ButtonRelease");
        Picture("creatures-release");
        Tap(Train + "PopupRelease/ImageBackground/ButtonOK");
        // 625 is paid out in the large cakes first: two honey cakes make 500, and the remaining
        // 125 comes back as two seed cakes. The bag held neither kind before, so the counts are
        // the refund itself.
        Assert.Equal((2, 2, 2), (Manager.HeroCreatureList.Count, Count(CreatureFacts.HoneyCake), Count(CreatureFacts.SeedCake))); // half of 1250 is 625
        Tap(List + "1");
        Tap(Train + "ButtonRelease"); // a hatchling returns nothing
        Tap(Train + "PopupRelease/ImageBackground/ButtonOK");
        Assert.Single(Manager.HeroCreatureList);
        Tap(Train + "ButtonBook");
        Picture("creatures-book");
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_change_is_not_shown_for_another_creature_selected_meanwhile()
    {
        // The first creature's swap is still on its way when the window is closed and opened again
        // for the second creature. The late answer must not appear there as the second one's
        // result.
        const string Window = Train + "PopupSwitch/ImageBackground/";
        Hatch(2);
        Open(EnMainMenu.Creature);
        Tap(Train + "PanelAdditional/ButtonPopupSwitch");
        // From here on answers take long enough for all five quick taps to happen before the first
        // one arrives.
        Lag = 60;
        TapQuickly(Window + "ButtonSwitch");
        TapQuickly(Window + "ButtonClose");
        TapQuickly(List + "1");
        TapQuickly(Train + "PanelAdditional/ButtonPopupSwitch");
        TapQuickly(Window + "ButtonSwitch"); // dropped
        // Clay falling from 2 to 1 is the sign that the first answer has arrived. The two steps
        // after it give the window a chance to show the result wrongly, without which the last
        // check would prove nothing.
        Until(() => Count(CreatureFacts.Clay) == 1);
        Steps(2);
        Assert.True(Me.Shown(Window + "AfterList/TextUnknown"));
    }

    [Fact]
    public void A_double_click_does_not_replace_a_change_before_the_player_has_seen_it()
    {
        const string Button = Train + "PopupSwitch/ImageBackground/ButtonSwitch";
        Hatch(1);
        Open(EnMainMenu.Creature);
        Tap(Train + "PanelAdditional/ButtonPopupSwitch");
        // With so short a lag the first answer may already be there at the second click. Refusing
        // clicks just while a request is pending would therefore not be enough.
        Lag = 1;
        TapQuickly(Button);
        TapQuickly(Button);
        // A second swap would have left 0 of the two pieces.
        Assert.Equal(1, Count(CreatureFacts.Clay));
    }

    /// <summary>
    /// Each row gives a button below the training page and the window it opens. The second row
    /// opens the very release question that was confirmed a moment ago.
    /// </summary>
    [Theory]
    [InlineData("ImageFrameSkill/Skill2", "PanelModal/CommonModal")]
    [InlineData("ButtonRelease", Train + "PopupRelease")]
    public void A_question_about_a_creature_is_withdrawn_once_the_creature_has_been_released(string button, string question)
    {
        Hatch(2);
        Open(EnMainMenu.Creature);
        Tap(Train + "ButtonRelease");
        Lag = 30;
        TapQuickly(Train + "PopupRelease/ImageBackground/ButtonOK");
        TapQuickly(Train + button);
        // The question has to be open while the release is still under way. Otherwise the last
        // assertion would also pass if the window had never appeared.
        Assert.True(Me.Shown(question));
        Until(() => Manager.HeroCreatureList.Count == 1);
        Steps(1);
        Assert.False(Me.Shown(question));
    }

    [Fact]
    public void Essence_can_be_injected_and_partly_retrieved()
    {
        Hatch(1);
        Open(EnMainMenu.Creature, EnSubMenu.CreatureInjection);
        Assert.False(IsReady(Essence + "ButtonInjection")); // not before the creature has grown
        // The pause sits in the loop's increment, so each cake gets six steps before the next is
        // sent and before the page is used.
        for (var i = 0; i < 2; i++, Steps(6))
            Me.Do(() => Manager.SendCreatureRear(Manager.HeroCreatureList[0].InstanceId, CreatureFacts.HoneyCake));
        Tap(Essence + "ButtonInjectionAll");
        Until(() => this[0].InjectionLevel == 2);
        Steps(30);
        Picture("creatures-essence");
        // Reaching level 2 costs between 2 and 4 of the 20 drops, so a range is checked and the
        // real remainder is kept for the comparison after the retrieval.
        Assert.InRange(Count(CreatureFacts.Dew), 16, 18);
        IsAsStrongAsTheServerSays();
        var left = Count(CreatureFacts.Dew);
        Tap(Essence + "ButtonRetrieval");
        Tap(Yes);
        // One retrieval takes back a single level, from 2 to 1, and returns two drops.
        Assert.Equal((1, left + 2), (this[0].InjectionLevel, Count(CreatureFacts.Dew)));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Merging_two_creatures_keeps_protected_skills()
    {
        Hatch(3);
        Open(EnMainMenu.Creature, EnSubMenu.CreatureComposition);
        Tap(Merge + "FrameMainCreature/FrameNonSelected/ButtonPlus");
        Picture("creatures-merge-choose");
        Tap(Merge + "PopupSelectingCreature/ImageBackground/Scroll View/Viewport/Content/CreatureComposeSelectItem0/ButtonSelect");
        Tap(Merge + "FrameSubCreature/FrameNonSelected/ButtonPlus");
        // Row 0 is tapped a second time and yields a different creature, because the one already
        // chosen as main is no longer offered.
        Tap(Merge + "PopupSelectingCreature/ImageBackground/Scroll View/Viewport/Content/CreatureComposeSelectItem0/ButtonSelect");
        Tap(Yes);
        const string main = Merge + "FrameMainCreature/FrameSelected/", other = Merge + "FrameSubCreature/FrameSelected/";
        foreach (var slot in new[] { main, other })
            Tap(slot + "ImageFrameSkill/0");
        // Both first skills were tapped, the main creature's first, yet the description is open on
        // the main side alone.
        Assert.Equal((true, false), (Me.Shown(main + "PopupSkillInfo"), Me.Shown(other + "PopupSkillInfo")));
        Tap(main + "PopupSkillInfo");
        // Holding a skill for a second protects it, whereas a tap shows its description. The
        // protection costs one guarding light at the merge.
        Hold(main + "ImageFrameSkill/1", 1);
        Picture("creatures-merge");
        // Both are taken before the merge: the creature that stays as an object, whose skills are
        // read again later, and the material as an id, because it will have left the list.
        var (stays, material) = (this[0], this[1].InstanceId);
        var kept = Me.Do(() => stays.HeroCreatureSkillList[1].CreatureSkill.SkillId);
        Tap(Merge + "ButtonComposition");
        Tap(Yes);
        Picture("creatures-merged");
        // Three creatures become two, the protected skill is still in its place, and one of five
        // guarding lights is used.
        Assert.Equal(
            (2, kept, 4),
            (
                Manager.HeroCreatureList.Count,
                Me.Do(() => stays.HeroCreatureSkillList[1].CreatureSkill.SkillId),
                Count(CreatureFacts.GuardingLight)
            )
        );
        Assert.Null(Me.Do(() => Manager.GetHeroCreature(material)));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Other_players_see_the_creature_that_follows_a_hero()
    {
        var friend = Play("Brom");
        Hatch(1);
        Me.Do(() => Manager.SendCreatureParticipate(Manager.HeroCreatureList[0].InstanceId));
        Until(() => Companions(Me).Length == 1 && Companions(friend).Length == 1);
        Me.Walk(Me.Position + new Vector3(0, 0, 12));
        // Both distances are measured from the hero's position in his own client. The friend's
        // view is allowed one unit more, as it follows the movement from outside.
        Until(() => Vector3.Distance(Companions(Me)[0], Me.Position) < 4 && Vector3.Distance(Companions(friend)[0], Me.Position) < 5);
        Me.Do(() => Manager.SendCreatureParticipationCancel(Manager.ParticipatedCreatureId));
        Until(() => Companions(Me).Length == 0 && Companions(friend).Length == 0);
        Assert.Empty(Me.Errors);
        Assert.Empty(friend.Errors);
    }

    /// <summary>
    /// Finds creatures in the client's whole scene without asking whose they are, so the expected
    /// lengths hold just as long as no other hero nearby has one out.
    /// </summary>
    static Vector3[] Companions(SceneClient client) =>
        client.Do(() => Scenes.FindAll<CsCreatureObject>().Select(creature => creature.Node.Position).ToArray());
}
