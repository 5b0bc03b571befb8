/*
 * Lets dungeon runs fail, by running out of time or by the hero's death, and checks the result
 * window, the revival and the way home. HasPassed drives the timed tests: each poll moves the
 * clock on and heals the hero, so that only the time limit can end the run. For deaths, Fall
 * brings him down to his last point of health and lets the monsters finish him, and GetUp presses
 * the revive button. Tests that end at home note the hero's position after entering, and IsHome
 * compares it with where he finally stands.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>Dungeons end with their time, or with a fallen hero.</summary>
public sealed class DungeonDefeatTests : DungeonTest
{
    [Fact]
    public void The_time_limit_counts_from_the_first_wave()
    {
        const int limit = 10;
        Game.Run(() => Game.Data.Rows.tradeShip.limitTime = limit);
        Enter(EnDungeon.TradeShip, 1);
        Until(() => Hero.Place!.Monsters.Count > 0);
        // Measured from the first monsters, not from entering, so a delay before the first wave
        // doesn't count. With a limit of 10, the result must show after 9 to 11 seconds.
        var begun = Clock.GetUtcNow();
        Until(() => Me.Shown(Result));
        Assert.InRange((Clock.GetUtcNow() - begun).TotalSeconds, limit - 1, limit + 1);
    }

    [Theory, MemberData(nameof(Kinds))]
    public void A_hero_whose_time_is_up_is_told_and_sent_home(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        // Read while he is already inside; IsHome expects him within 1 unit of it after his
        // return.
        var road = new Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        if (dungeon != EnDungeon.ExpDungeon) // nobody fails there
            Until(() => HasPassed() && Me.Shown(Result), seconds: 300);
        // Also true while he is in no place at all, on his way between two.
        Until(() => HasPassed() && Hero.Place is not { IsContinent: false }, seconds: 300);
        IsHome(road);
        NothingIsLeft();
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_staged_scene_leaves_the_main_screen_hidden_if_the_run_has_ended_or_the_hero_has_fallen(bool falls)
    {
        // Without a delay the scene and the run start together. A limit of 10 ends the run during
        // the scene, while 100 leaves time for the hero to fall first.
        Game.Run(() => (Game.Data.Rows.tradeShip.startDelayTime, Game.Data.Rows.tradeShip.limitTime) = (0, falls ? 100 : 10));
        Enter(EnDungeon.TradeShip, 1);
        if (falls)
        {
            // Server and client learn of the death separately: the health is set on one, the hit
            // is shown on the other.
            Game.Run(() => Hero.Sheet.Hp = 0);
            Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AttackByHit(new(), Time.Now, null, true, false));
        }
        Until(() => falls ? Me.Do(() => CsIngameData.Instance.MyHeroDead) : HasPassed() && Me.Shown(Result));
        // Proves that the end came while the scene was still playing; otherwise the case wouldn't
        // be tested.
        Assert.True(Me.Do(() => CsIngameData.Instance.Directing));
        Until(() => Me.Do(() => !CsIngameData.Instance.Directing));
        Me.Do(() => CsGameEventToUI.Instance.OnEventBossAppear("", false)); // as if the scene had been a boss's appearance
        Me.Do(() => CsGameEventToUI.Instance.OnEventHideMainUI(false)); // or the taming of a mount
        Assert.Equal((false, false), (TakesInput(), Me.Shown("Canvas2/PanelDungeon/Buttons")));
        if (falls)
        {
            GetUp();
            Assert.True(TakesInput());
        }

        bool TakesInput() => Me.Do(() => Scenes.GetNode("Canvas").Get<Canvas>().TakesInput);
    }

    /// <summary>A little time passes, in which nothing happens to the hero.</summary>
    bool HasPassed()
    {
        Burst = 1; // or the line would be silent for too long
        Clock.Pass(10 * Frame);
        // True once he is healed, so it can stand first in a condition and run at each poll.
        return IsUnhurt();
    }

    [Theory, MemberData(nameof(KindsWithRevival))]
    public void A_dead_hero_can_be_revived_or_go_home(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var road = new Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        Fall();
        GetUp();
        Assert.NotEqual("0", Me.Do(() => Scenes.GetNode("PanelMyHeroInfo/MyheroInfo/TextSliderValue").Get<Label>().Text));
        // The first fall tests the revival, the second the way home.
        Fall();
        Until(() => Me.Shown("PopupRevive"));
        Me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonAbandon");
        Steps(5);
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        IsHome(road);
    }

    void GetUp()
    {
        const string button = "PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive";
        // The button may not exist yet or may still be locked; both count as not ready.
        Until(() => Me.Do(() => Scenes.FindNode(button)?.Get<Button>().Interactable == true), seconds: 40);
        Me.Tap(button);
        Until(() => Hero.Sheet.Hp > 0 && !Me.Shown("PopupRevive"));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_fallen_hero_stays_where_he_lies_while_a_boss_makes_his_entrance(bool hasBegun)
    {
        // Leaves the monsters of the last room alive, so that killing them here brings on the
        // boss.
        ReachBoss();
        KillAll();
        if (hasBegun)
            Until(() => Me.Do(() => CsIngameData.Instance.Directing));
        Game.Run(() => Hero.Sheet.Hp = 0); // the last of them struck back
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AttackByHit(new(), Time.Now, null, true, false));
        Until(() => Me.Do(() => CsIngameData.Instance.MyHeroDead));
        var at = Me.Position;
        Until(() => Hero.Place!.Monsters.Count > 0);
        Steps(60);
        // A scene that had begun must still be running, and one that hadn't must not have started;
        // in both cases he hasn't moved.
        Assert.Equal((hasBegun, at), (Me.Do(() => CsIngameData.Instance.Directing), Me.Position));
    }

    [Fact]
    public void A_hero_who_gets_up_in_the_ruins_returns_to_the_fight()
    {
        Enter(EnDungeon.RuinsReclaim, 1);
        Fall();
        GetUp();
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Until(() => IsUnhurt() && Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().State == CsHero.EnState.Attack));
    }

    /// <summary>The next hit kills the hero.</summary>
    void Fall()
    {
        // Some monsters only appear once the hero walks on, so he is sent forward until there are
        // some.
        Until(() =>
        {
            GoToThem();
            return Hero.Place!.Monsters.Count > 0;
        }, seconds: 40);
        Until(() =>
        {
            Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
            // Only lowers his health: 500 becomes 1, but 0 stays 0, or the poll would bring a dead
            // hero back to life.
            if (Hero.Sheet.Hp > 1)
                Game.Run(() => Hero.Sheet.Hp = 1);
            return Hero.Sheet.Hp <= 0;
        }, seconds: 40);
    }

    [Fact]
    public void A_hero_killed_in_a_dungeon_returns_alive()
    {
        Enter(EnDungeon.ProofOfValor, 1);
        var road = new Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        Until(() =>
        {
            // Math.Min keeps a dead hero at 0 and holds a living one at 1, so that any hit kills
            // him.
            Game.Run(() => Hero.Sheet.Hp = Math.Min(1, Hero.Sheet.Hp));
            return Me.Shown(Result);
        }, seconds: 60);
        LeaveResult();
        // He must be alive on the client before the late hit arrives, or the last check would
        // prove nothing.
        Until(() => Me.Hero.Hp > 0);
        // The hit is only shown now.
        Me.Do(() =>
            CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AttackByHit(new() { damage = 1 }, Time.Now - 1, null, true, false)
        );
        IsHome(road);
        Assert.NotEqual(0, Me.Hero.Hp);
    }
}
