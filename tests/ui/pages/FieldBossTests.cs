/*
 * Checks the field boss popup in the client, and the defeat and return of a boss on the server.
 * The first test reads the popup and lets it start and stop the automatic walk. The second deals
 * its blows directly on the server, then restarts it and moves time forward, with Out telling at
 * each stage whether the boss is there.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Field bosses: the popup leads to them, and defeating one gives a reward. It reappears only at its next time slot.</summary>
public sealed class FieldBossTests : PageTest
{
    const string Popup = "PopupFieldBoss/";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 22;

    /// <summary>
    /// Null means that the boss is not on its continent at the moment.
    /// </summary>
    Monster? Out() =>
        Game.Run(() =>
            Game.The<Continents>()
                .PlaceOf(Ids.Continent.CandleBay, 0)
                .Monsters.Values.FirstOrDefault(monster => monster.Row.monsterId == FieldBossFacts.Breakwater)
        );

    [Fact]
    public void The_popup_shows_field_bosses_and_leads_to_them()
    {
        Me.Do(() => GoTo.Go(EnTodayTaskType.FieldBoss));
        Until(() => Me.Shown("PopupFieldBoss"));
        Steps(60);
        Picture("giants");
        Assert.Equal(
            ("The Breakwater", "Candle Bay", "06:00"),
            (Read(Popup + "TextMonsterName"), Read(Popup + "TextSpawnLocateDetail"), Read(Popup + "SpawnTimeDetail/TextSpawnTimeDetail1"))
        );
        Tap(Popup + "Scroll View/Viewport/Content/MonsterItem1");
        Assert.Equal("The Long Shadow", Read(Popup + "TextMonsterName"));
        Tap(Popup + "ButtonStart");
        Assert.False(Me.Shown("PopupFieldBoss"));
        Until(() => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
        Tap("PanelQuest/ButtonAutoCancel");
        Assert.False(Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
    }

    [Fact]
    public void Everybody_who_struck_a_defeated_boss_is_rewarded_and_it_returns_at_its_next_hour()
    {
        var stranger = Play("Bo");
        Until(() => Out() != null);
        var giant = Out()!;
        // The order matters: the stranger's scratch must land while the boss is alive. Its health
        // is read before either blow, so the second one is a point more than what is left and
        // surely defeats it.
        foreach (var (client, damage) in new[] { (stranger, 1), (Me, giant.Hp) })
            Game.Run(() =>
            {
                // Both heroes are put where the boss stands, so that they are in the same place
                // when they strike.
                var hero = Game.People.Hero(client.HeroId)!;
                (hero.Place, hero.Position) = (giant.Place, giant.Position);
                Game.The<Monsters>().Hurt(giant, hero, damage);
            });
        // One point of damage earns the same two boxes as the final blow.
        Until(() => Array.TrueForAll([Me, stranger], client => client.Hero.GetItemCount(Ids.Item.SupplyBox) == 2));
        Assert.Null(Out());
        Restart();
        Steps(90);
        // The restart must not bring it back before its time.
        Assert.Null(Out());
        // Six hours, in seconds, which is enough to reach its next appearance.
        Pass(6 * 3600);
        Assert.NotNull(Out());
    }
}
