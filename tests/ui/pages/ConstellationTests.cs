/*
 * Plays the first constellation from both sides: the page is tapped on the client, and the outcome
 * is compared with the state that the server keeps in Sky. Items are turned into essence, essence
 * and gold are spent until the first cycle is complete, and gems then unlock the second step. The
 * order matters, because each stage pays for or unlocks the next.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class ConstellationTests : PageTest
{
    const string Page = "ConstellationList/", Sign = Page + "ConstellationDetail/", Work = Sign + "AttrInfo/FrameNonActivation/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (22, 100_000, 100);
        Game.The<Inventory>().Give(hero, ConstellationFacts.Essence, 15, owned: true, 0);
        Game.The<Inventory>().Give(hero, ConstellationFacts.PureEssence, 30, owned: true, 0);
    }

    /// <summary>
    /// Looked up again at each use, so a loop condition or an assertion sees the server's present
    /// state.
    /// </summary>
    Constellations.Sky Sky => Game.People.Hero(Me.HeroId)!.Peek<Constellations.Sky>();

    /// <summary>
    /// A star counts as lit when its image has the sprite of the first round, so this checks what
    /// the player sees and not a number from the server.
    /// </summary>
    int StarsOfFirstRound =>
        Me.Do(() =>
            Scenes
                .GetNode(Sign + "ConstellationMap/1/IconList")
                .Children.Count(star => star.Get<Image>().Sprite!.Name == "ico_constellation_star_1")
        );

    /// <summary>
    /// The command takes a slot and not an item, so the item has to be in the bag: without a slot,
    /// reading Index fails.
    /// </summary>
    void Use(int item, int count) =>
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(item)!.Index, count));

    [Fact]
    public void Essence_completes_a_cycle_and_gems_unlock_the_next_step()
    {
        Open(EnMainMenu.Constellation);
        Picture("stars");
        // The hero has level 22, which is still below the 25 that the second sign asks for.
        Assert.Equal(
            ("From level 25", "-"),
            (Read(Page + "ConstellationLayout/ConstellationItem1/TextLock"), Read(Page + "ConstellationLayout/ConstellationItem0/TextLock"))
        );
        Tap(Page + "ConstellationLayout/ConstellationItem0");
        // The items are still in the bag and give no essence until they are used, so there is
        // nothing to pay with yet.
        Assert.False(IsReady(Work + "ButtonActive"));
        Use(ConstellationFacts.Essence, 15);
        Steps(6);
        Use(ConstellationFacts.PureEssence, 30);
        Steps(6);
        Assert.Equal("450", Read(Sign + "UserSoul/TextSoul"));
        Tap(Sign + "LevelLayout/2"); // still locked
        Assert.False(Me.Do(() => CsPanelModal.IsAsking));

        var (tries, stars) = (0, new HashSet<int>());
        // Taps until the server ends the first cycle. A try may leave the stars as they were,
        // which the set absorbs, so tries are counted separately. The last count is appended after
        // the loop, because the completing tap ends it before the stars are read again.
        for (; Sky.Signs[0].steps[0].cycle == 1; tries++)
        {
            stars.Add(StarsOfFirstRound);
            Tap(Work + "ButtonActive");
        }
        Assert.Equal([0, 3, 6, 9, 12], stars.Append(StarsOfFirstRound));
        Picture("stars-sign");
        // Each try costs 30 essence and 600 gold whatever it brings: 5 tries would leave 300
        // essence and 97,000 gold.
        Assert.Equal(450 - 30 * tries, Sky.Essence);
        Assert.Equal((100_000 - 600 * tries).ToString("#,##0"), Me.Do(() => Me.Hero.Gold.ToString("#,##0")));
        IsAsStrongAsTheServerSays();

        Tap(Sign + "LevelLayout/2");
        // The delayed answer leaves time for a second tap while the step is still locked on the
        // client. That question has to vanish by itself, and 40 of the 100 gems left show that 60
        // were paid just once.
        Lag = 20;
        TapQuickly("CommonModal/Buttons/Button1");
        TapQuickly(Sign + "LevelLayout/2"); // asks again, but only until the step has been unlocked
        Assert.True(Me.Do(() => CsPanelModal.IsAsking));
        Until(() => !Me.Do(() => CsPanelModal.IsAsking));
        Assert.Equal((40, 2), (Me.Hero.OwnDia, Sky.Signs[0].steps.Length));
        Tap(Sign + "LevelLayout/2");
        Assert.Equal("Step 2", Read(Sign + "ButtonPrev/Description/TextLevel"));
        Tap(Sign + "AttrInfo/ButtonDetail");
        Picture("stars-bonus");
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Tap(Sign + "ButtonPrev");
        Assert.Equal("95", Read(Page + "ConstellationAttr/ImageBackground/ConstellationAttrList/PermanentIncreaseAttr0/TextDetail"));
        Picture("stars-after");
        Assert.Empty(Me.Errors);
    }
}
