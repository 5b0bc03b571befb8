/*
 * Follows elite monsters from both sides: the server's continent tells which one is out, and the
 * book in the client shows what the hunt brought. Out looks into the server's world, and the hunt
 * is a single blow dealt there. The other tests use the book's two buttons, one leading into a
 * lair and one to the monster on the map.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Elite monsters: the book shows which ones are out and the bonuses from hunting them.</summary>
public sealed class EliteMonsterTests : PageTest
{
    const EnSubMenu Book = (EnSubMenu)2204;
    const string Page = "EliteBook/", Steps1 = Page + "ActivateAttrList/ActivateAttr";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 22;

    /// <summary>The elite monster that is currently on a continent.</summary>
    Monster? Out(int continent) =>
        Game.Run(() =>
            Game.The<Continents>()
                .PlaceOf(continent, 0)
                .Monsters.Values.FirstOrDefault(monster =>
                    monster.Row.monsterId is EliteMonsterFacts.Drake or EliteMonsterFacts.Oak or EliteMonsterFacts.Jarl
                )
        );

    [Fact]
    public void Hunting_an_elite_monster_once_an_hour_makes_the_hero_stronger()
    {
        Until(() => Out(Ids.Continent.GilderWood) != null);
        Open(EnMainMenu.Achievement, Book);
        Tap(Page + "CategoryList/ToggleIllustBookCategory1");
        Picture("beasts");
        Assert.True(Me.Shown(Page + "TextRenewal"));
        Assert.Equal("0 %", Read(Page + "TextCompletedValue"));

        var (beast, health) = (Out(Ids.Continent.GilderWood)!, Me.Hero.MaxHp);
        // A blow as large as its remaining health defeats it at once.
        Game.Run(() => Game.The<Monsters>().Hurt(beast, Game.People.Hero(Me.HeroId)!, beast.Hp));
        Steps(4);
        Assert.Equal((true, false), (Me.Shown(Page + "TextRenewalTime"), Me.Shown(Page + "TextRenewal")));
        // Any of the three may have been out, so the test finds the one bonus whose counter moved.
        // Single also fails if two of them did.
        var star = Enumerable.Range(0, 3).Single(i => Read($"{Steps1}{i}/TextCount") == "1 / 3");
        Assert.NotEqual("0", Read($"{Steps1}{star}/TextPrevAttrValue"));
        // Just the first bonus raises maximum health. The comparison works both ways: with another
        // star, health must not have grown.
        Assert.Equal(star == 0, Me.Hero.MaxHp > health);
        IsAsStrongAsTheServerSays();

        Restart();
        Steps(90);
        Assert.Null(Out(Ids.Continent.GilderWood)); // a server restart doesn't bring it back early
        // One hour, in seconds, after which a monster has to be out again.
        Pass(3600);
        Assert.NotNull(Out(Ids.Continent.GilderWood));
    }

    [Fact]
    public void A_challenge_leads_into_the_monsters_lair()
    {
        Open(EnMainMenu.Achievement, Book);
        Tap(Page + "ButtonChallenge");
        Until(() => Me.Do(() => CsDungeonKind.Now != null) && Me.Stands, seconds: 60);
    }

    [Fact]
    public void The_book_leads_to_the_monster_if_there_is_a_way()
    {
        Open(EnMainMenu.Achievement, Book);
        // A copy is needed, since Clear empties the very list the game uses.
        var gates = Me.Do(() => CsGameData.Instance.PortalList.ToArray());
        Me.Do(() => CsGameData.Instance.PortalList.Clear());
        Tap(Page + "ButtonShortCut");
        // With no portals there is no route, so the book stays open and no automatic walk begins.
        Assert.Equal((true, false), (Me.Shown("EliteBook"), Me.Shown("PanelQuest/ButtonAutoCancel")));
        // The gates go back into the same list, and the same button now closes the book and sets
        // the hero walking.
        Me.Do(() => CsGameData.Instance.PortalList.AddRange(gates));
        Tap(Page + "ButtonShortCut");
        Assert.False(Me.Shown("EliteBook"));
        Until(() => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
        Assert.True(Me.Shown("PanelQuest/ButtonAutoCancel"));
    }
}
