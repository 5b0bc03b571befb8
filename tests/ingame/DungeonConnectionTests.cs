/*
 * Drops a hero's connection inside a dungeon and checks what he finds when he is back. The tests
 * share one path: Enter brings him in, Reconnect cuts the line, and he first has to stand on the
 * continent before a second wait sees him inside again. That order matters, because the server may
 * still have him in the old dungeon right after the cut. IsUnhurt is part of many wait conditions
 * because it refills his health at each poll, so that he survives the waiting.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>Heroes who lose the connection in a dungeon.</summary>
public sealed class DungeonConnectionTests : DungeonTest
{
    [Theory, MemberData(nameof(Kinds))]
    public void After_a_lost_connection_the_hero_is_outside_and_searches_again_for_a_party_dungeon(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Assert.Equal(EnDungeon.None, Me.Do(() => CsUIData.Instance.DungeonInNow));
        if (Me.Do(() => CardOf(dungeon).IsForSeveral))
        {
            Until(() => Me.Shown("Canvas2/PanelDungeon/MatchingState")); // the player may still decline
            // Being in some dungeon isn't enough: the client must also name the same kind as
            // before.
            Until(
                () => Hero.Place is { IsContinent: false } && Me.Stands && CsDungeonKind.Of(dungeon) == Me.Do(() => CsDungeonKind.Now),
                seconds: 40
            );
            Win();
        }
        else
            NothingIsLeft();
    }

    [Fact]
    public void A_hero_who_returns_to_the_altar_of_fear_is_led_to_its_relic()
    {
        const string button = "Canvas2/PanelDungeon/Buttons/ButtonTargetHalidomMonster";
        // Has to be set before the dungeon opens. The waits below may take 30 + 60 + 60 = 150
        // seconds in all, and the monster must outlast them.
        Game.Run(() => Game.Data.Rows.fearAltar.halidomMonsterLifetime = 300);
        Enter(EnDungeon.FearAltar, 1);
        Until(() => IsUnhurt() && Me.Shown(button), seconds: 30);
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands && IsUnhurt() && Me.Shown(button), seconds: 60);
        Settle();
        Me.Tap(button);
        Steps(5);
        Assert.Equal("Relic Bearer", Me.Do(() => CsIngameData.Instance.TargetTransform?.Find<CsMonster>()?.Name));
    }

    [Fact]
    public void A_boss_stands_firm_when_a_hero_who_has_come_back_strikes_him()
    {
        Enter(EnDungeon.AnkouTomb, 1);
        // Clears wave after wave until Ankou appears. He is looked for before each KillAll, so
        // that he isn't killed along with the others, and again afterwards, in case he has come at
        // once.
        Until(() =>
        {
            if (IsUnhurt() && !Hero.Place!.Monsters.Values.Any(IsAnkou))
                KillAll();
            return Hero.Place!.Monsters.Values.Any(IsAnkou);
        }, seconds: 60);
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        CsMonster? boss = null;
        // See() is only asked once the hero stands inside, so boss is the object that the client
        // made after the return, not one from before the cut.
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands && IsUnhurt() && (boss = See()) != null, seconds: 60);
        var hit = new PDHitResult { attacker = new PDHeroAttacker { heroId = Me.HeroId }, hp = boss!.Hp };
        // Only the client is given this hit, with knockback switched off; the server isn't
        // involved.
        Me.Do(() => boss.AttackByHit(hit, Time.Now, null, bMyHero: true, bKnockback: false));
        // Looks after every single step, since a wrong clip might be over by the end of the five.
        for (var i = 0; i < 5; i++)
        {
            Steps(1);
            Assert.NotEqual("rundamage", Me.Do(() => boss.Find<Animator>()!.Clip?.Name));
        }

        static bool IsAnkou(Monster monster) => monster.Row.monsterId == SampleWorld.Dungeons.Ankou;
        CsMonster? See() => Me.Do(() =>
            Scenes.FindNode("Monster")?.FindAll<CsMonster>().FirstOrDefault(monster => monster.MonsterId == SampleWorld.Dungeons.Ankou)
        );
    }

    [Theory, InlineData(EnDungeon.AnkouTomb), InlineData(EnDungeon.TradeShip)]
    public void A_hero_who_comes_back_into_a_fight_sees_his_enemies_and_can_act(EnDungeon dungeon)
    {
        Enter(dungeon, 1);
        Until(() => IsUnhurt() && Hero.Place!.Monsters.Count > 0, seconds: 30);
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands && IsUnhurt(), seconds: 60);
        // No staged scene may still be running, and the client must list as many monsters as the
        // server has.
        Assert.Equal(
            (false, Hero.Place!.Monsters.Count),
            Me.Do(() => (CsIngameData.Instance.Directing, CsGameData.Instance.ListMonsterObjectInfo.Count))
        );
    }

    [Theory, InlineData(EnDungeon.AnkouTomb), InlineData(EnDungeon.TradeShip), InlineData(EnDungeon.AncientRelic)]
    public void A_hero_who_comes_back_sees_the_points_won_so_far(EnDungeon dungeon)
    {
        Enter(dungeon, 1);
        Until(() => IsUnhurt() && Hero.Place!.Monsters.Count > 0, seconds: 30);
        // Damage of int.MaxValue fells one monster in a single hit, in the hero's name.
        Game.Run(() => Game.The<Monsters>().Hurt(Hero.Place!.Monsters.Values.First(), Hero, int.MaxValue));
        // Without points above zero, the comparison at the end could pass with 0 on both sides.
        Until(() => Points() > 0);
        var won = Points();
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands && IsUnhurt(), seconds: 60);
        Assert.Equal(won, Points());

        // The relic's points come from the manager, cut to a whole number. Elsewhere they are read
        // from the label on screen, so int.Parse throws if it shows anything but a number.
        int Points() => Me.Do(() => CsDungeonManager.Instance is var run && dungeon == EnDungeon.AncientRelic ? (int)run.AncientRelicCurrentPoint
            : int.Parse(Scenes.GetNode("PanelDungeonQuest/PanelDungeon/ImageBackground/ImageAcquirePoint/TextValue").Get<Label>().Text));
    }

    /// <summary>The monsters that were still falling must not be taken for those of the next run.</summary>
    [Fact]
    public void The_end_of_a_dungeon_is_seen_even_if_the_connection_was_lost_at_the_end_of_the_last_one()
    {
        Enter(EnDungeon.ProofOfValor, 1);
        Until(() => Hero.Place!.Monsters.Count > 0);
        Settle();
        // Tells only the client that the run is won, while the server's monsters still stand; the
        // connection is then lost in that state.
        Me.Do(() => CsDungeonManager.Instance.DungeonResult(true));
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        var isSeen = false;
        Me.Do(() =>
        {
            // Subscribed only after the return home, so that the first run's result can't set
            // isSeen.
            CsDungeonManager.Instance.EventDungeonClear += () => isSeen = true;
            CardOf(EnDungeon.ProofOfValor).Enter(1);
        });
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 60);
        Win();
        Assert.True(isSeen);
    }
}
