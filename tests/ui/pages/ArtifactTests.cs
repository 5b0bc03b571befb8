/*
 * Feeds gear to artifacts on their page and checks that client and server agree about level,
 * equipment and strength. Prepare gives the hero one plain piece and three better ones, which the
 * tests select by the index of their cell. Some tests change the server's hall through Game.Run
 * behind the client's back, or send it an event with Me.Hear, to reach states that would otherwise
 * take long play or unlucky timing.
 */
using System.Reflection;
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class ArtifactTests : PageTest
{
    const string Page = "Artifact/", Gear = Page + "Inventory/Scroll View/Viewport/Content/InventorySlot";
    const int Sword = 1104, Plain = 1101;

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 20;
        foreach (var gear in new[] { Plain, Sword, Sword, Sword })
            Game.The<MainGears>().Give(hero, gear, owned: true, 0);
    }

    static CsArtifactManager Mine => CsArtifactManager.Instance;

    [Fact]
    public void Feeding_an_artifact_unlocks_the_next_one()
    {
        Open(EnMainMenu.Soul);
        Assert.Equal((1, 1, 1), Me.Do(() => (Mine.ArtifactNo, Mine.ArtifactLevel, Mine.EquippedArtifactNo)));
        Assert.Equal(("0/30", false), (Read(Page + "ProgressBar/TextProgress"), IsReady(Page + "ButtonDecomposition")));
        Tap(Gear + "0");
        Tap(Gear + "1");
        // The second tap on this cell takes its piece back, so just the one from cell 1 is fed.
        Tap(Gear + "0");
        Picture("artifact");
        var exp = Read(Page + "ProgressBar/TextProgress");
        // Selecting gear already shows the experience it would give, before the server is asked.
        Assert.NotEqual("0/30", exp);
        Tap(Page + "ButtonDecomposition");
        Assert.Equal(
            (4, true),
            Me.Do(() => (Me.Hero.HeroMainGearList.Count, Me.Hero.HeroMainGearList.Exists(gear => gear.MainGear.MainGearId == Plain)))
        );
        IsAsStrongAsTheServerSays();

        Game.Run(() =>
        {
            // The client isn't told; it learns of this with the answer to the next feeding.
            var hall = Game.People.Hero(Me.HeroId)!.State<Artifacts.Hall>();
            (hall.Level, hall.Exp) = (9, 269); // just before the last level
        });
        Tap(Gear + "0");
        Tap(Page + "ButtonDecomposition");
        Steps(10);
        Picture("artifact-2");
        Assert.Equal((2, 2), Me.Do(() => (Mine.ArtifactNo, Mine.EquippedArtifactNo)));
        Assert.Equal("Artifact 2", Read(Page + "ArtifactInfo/TextTier"));
        Tap(Page + "ButtonPrev");
        Assert.StartsWith("Lv. 10", Read(Page + "TextArtifact"));
        var full = Me.Do(() => Scenes.GetNode(Page + "ProgressBar/Progress").Get<Image>().Fill);
        // The last level needs no more experience, so the bar must be full although it divides
        // nothing by nothing.
        Assert.Equal(("0/0", 1), (Read(Page + "ProgressBar/TextProgress"), full));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Gear_can_be_chosen_however_much_experience_all_artifacts_need_together()
    {
        // The sum of two such values is 4,294,967,294, which doesn't fit into an int and would
        // wrap to -2.
        foreach (var level in Data.artifactLevels.Skip(1).Take(2))
            level.nextLevelUpRequiredExp = int.MaxValue;
        // The hero comes back after the change, so that his client works with the new numbers.
        Me = Return(Me);
        Open(EnMainMenu.Soul);
        Tap(Gear + "0");
        Assert.NotEqual("0/30", Read(Page + "ProgressBar/TextProgress"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_artifact_that_the_server_unlocks_without_equipping_it_is_equipped()
    {
        Artifacts.Hall Hall() => Game.People.Hero(Me.HeroId)!.State<Artifacts.Hall>();
        Open(EnMainMenu.Soul);
        // The server's hall has artifact 2 now but still wears the first.
        Game.Run(() => Hall().No = 2);
        Tap(Gear + "0");
        Lag = 60;
        TapQuickly(Page + "ButtonDecomposition");
        // Arrives while the answer to the feeding is held up, and says that artifact 1 is still
        // equipped. The client has to ask for the change itself, once it can.
        Me.Hear(new SEBArtifactOpenedEventBody { artifactNo = 2, artifactLevel = 1, equippedArtifactNo = 1, maxHP = 100, hp = 100 });
        Until(() => Me.Do(() => Mine.EquippedArtifactNo) == 2);
        Assert.Equal(2, Game.Run(() => Hall().Equipped));
    }

    [Fact]
    public void The_revival_bonuses_of_the_current_artifact_have_a_window_of_their_own()
    {
        const string button = Page + "ArtifactInfo/ButtonBonusAttr", panel = Page + "CumulativePassive";
        Open(EnMainMenu.Soul);
        Me.Do(() =>
        {
            // The sample artifact has no such bonus to show, so the private field is set by
            // reflection, and the event then makes the page read it again.
            typeof(CsArtifact)
                .GetField("m_nFreeImmediateRevivalAdditionalDailyCount", BindingFlags.Instance | BindingFlags.NonPublic)!
                .SetValue(CsGameData.Instance.GetArtifact(1), 2);
            CsGameEventUIToUI.Instance.OnEventBagChanged();
        });
        Steps(4);
        Tap(button);
        Assert.Equal("2", Read(panel + "/ImageBackground/ArtifactBonusAttr/FreeImmediateRevivalAdditionalDailyCount/TextValue"));
        Tap(panel);
        Assert.False(Me.Shown(panel));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Holding_a_piece_shows_its_details_and_does_not_select_it()
    {
        Open(EnMainMenu.Soul);
        var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(Gear + "0")));
        Me.App.Input.LookUp();
        Me.App.Input.Press(at.X, at.Y);
        // Long enough to count as holding and not as a tap.
        Steps(70);
        Me.App.Input.Release(at.X, at.Y);
        Steps(4);
        Picture("artifact-info");
        Assert.True(Me.Shown("PopupItemInfoCenter"));
        // A selected piece would have raised the number, as in the first test.
        Assert.Equal("0/30", Read(Page + "ProgressBar/TextProgress"));
        Assert.Empty(Me.Errors);
    }
}
