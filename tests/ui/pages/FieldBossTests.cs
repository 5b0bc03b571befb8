using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Wandering giants: the popup leads to them, and who brings one down has his share and sees it again only at the next hour.</summary>
public sealed class FieldBossTests : PageTest
{
    const string Popup = "PopupFieldBoss/";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 22;

    Monster? Out() => Game.Run(() => Game.The<Continents>().PlaceOf(Ids.Continent.CandleBay, 0).Monsters.Values.FirstOrDefault(monster => monster.Row.monsterId == FieldBossFacts.Breakwater));

    [Fact]
    public void The_popup_shows_them_and_leads_there()
    {
        Me.Do(() => GoTo.Go(EnTodayTaskType.FieldBoss));
        Until(() => Me.Shown("PopupFieldBoss"));
        Steps(60);
        Picture("giants");
        Assert.Equal(("The Breakwater", "Candle Bay", "06:00"), (Read(Popup + "TextMonsterName"), Read(Popup + "TextSpawnLocateDetail"), Read(Popup + "SpawnTimeDetail/TextSpawnTimeDetail1")));
        Tap(Popup + "Scroll View/Viewport/Content/MonsterItem1");
        Assert.Equal("The Long Shadow", Read(Popup + "TextMonsterName"));
        Tap(Popup + "ButtonStart");
        Assert.False(Me.Shown("PopupFieldBoss"));
        Until(() => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
    }

    [Fact]
    public void Who_was_near_has_a_share_and_it_comes_back_with_the_next_hours()
    {
        Until(() => Out() != null);
        var (hero, giant) = (Game.People.Hero(Me.HeroId)!, Out()!);
        Game.Run(() =>
        {
            (hero.Place, hero.Position) = (giant.Place, giant.Position);
            Game.The<Monsters>().Hurt(giant, hero, giant.Hp);
        });
        Until(() => Me.Hero.GetItemCount(Ids.Item.SupplyBox) == 2);
        Assert.Null(Out());
        Restart();
        Steps(90);
        Assert.Null(Out());
        Pass(6 * 3600);
        Assert.NotNull(Out());
    }
}
