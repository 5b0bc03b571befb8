/*
 * Checks that champions pass for heroes beside a single player. The first test takes Ayla from the
 * level ranking to the office of ruler and follows the list of offices through dismissal,
 * appointment and restarts. The second compares the looks in Champions.All with what the server
 * shows of each champion, and checks them against the limits that hold for players.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>A lone player isn't alone: champions appear in the rankings and hold the offices that no player has.</summary>
public sealed class ChampionTests : BraveWorld
{
    /// <summary>
    /// Adds the champions, and takes the default Wild instead of the one without herds from the
    /// base class.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new(), Champions = Champions.All });

    [Fact]
    public void Champions_are_ranked_can_be_viewed_and_hold_offices_until_a_ruler_dismisses_them()
    {
        var ayla = Veteran("Ayla", level: 16);
        var ranking = ayla.Ask<ServerLevelRankingResponseBody>(new ServerLevelRankingCommandBody());
        // Only champions above level 16 come before her, so she wins a tie: with three of them she
        // would be fourth.
        Assert.Equal(
            (Champions.All.Count + 1, 1 + Champions.All.Count(champion => champion.Level > 16)),
            (ranking.rankings.Length, ranking.myRanking.ranking)
        );
        var first = ranking.rankings[0];
        var info = ayla.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = first.heroId });
        Assert.Equal(
            (first.name, 30, 1104, 30),
            (info.name, info.level, info.equippedWeapon.mainGearId, info.equippedHeroSubGears[0].level)
        );
        Assert.Contains(info.realAttrValues, attr => attr.id == Ids.Attr.MaxHp && attr.value > 1000);

        void Donate() => ayla.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 2 });
        // Restarts the server before it reads the offices, so whatever it returns has been saved.
        // It also replaces ayla, whose old connection is gone.
        string[] Offices() =>
            (ayla = AfterRestart(ayla))
                .Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId })
                .nationInsts[0]
                .noblesseInsts.Select(office => office.heroName)
                .ToArray();
        // A gift brings 60 points of merit, so she has 240 after four and 300 after the fifth.
        for (var i = 0; i < 4; i++)
            Donate();
        Assert.DoesNotContain("Ayla", Offices());
        ayla = AfterRestart(ayla);
        Donate(); // the fifth gift makes her the ruler
        var before = Offices();
        Assert.Equal("Ayla", before[0]);
        Assert.DoesNotContain("", before);
        ayla = AfterRestart(ayla);
        ayla.Ask<NationNoblesseDismissResponseBody>(new NationNoblesseDismissCommandBody { targetNoblesseId = 2 });
        ayla.Ask<NationNoblesseDismissResponseBody>(new NationNoblesseDismissCommandBody { targetNoblesseId = 2 }, code: 102);
        // Office 2 is at index 1. It must stay vacant after a restart too, or a champion would
        // undo what the ruler has decided.
        Assert.Equal([before[0], "", .. before[2..]], Offices());

        // The ruler changes her mind.
        ayla = AfterRestart(ayla);
        var sorry = Assert.Single(ayla.Ask<HeroSearchResponseBody>(new HeroSearchCommandBody { searchName = before[1] }).heroes);
        ayla.Ask<NationNoblesseAppointResponseBody>(
            new NationNoblesseAppointCommandBody { targetNoblesseId = 2, targetHeroId = sorry.heroId }
        );
        Assert.Equal(before, Offices());
    }

    [Fact]
    public void Each_champion_has_looks_of_its_own_that_a_player_of_its_level_could_have()
    {
        var ayla = Veteran("Ayla", level: 30);
        var shown = Champions
            .All.Select(champion => ayla.Ask<HeroInfoResponseBody>(new HeroInfoCommandBody { heroId = champion.Id }))
            .ToArray();
        Assert.Equal(Champions.All.Select(champion => champion.Looks), shown.Select(info => info.CopyTo(new HeroLooks())));
        // The three colors count together: two champions may share the hair color if their eyes or
        // skin differ.
        Assert.Distinct(shown.Select(info => (info.customColorHair, info.customColorEyes, info.customColorSkin)));
        // So they also look in the arena and in the infinite war.
        Assert.Equal(
            shown.Select(Worn),
            Champions.All.Select(champion => Worn(Game.The<FieldOfHonor>().CopyOf(champion.Id, null, new(), 0).Seen))
        );
        var colors = CsCustomPresets.FeatureColors.Count();
        Assert.All(shown, info =>
        {
            Assert.True(info.CopyTo(new HeroLooks()).IsPossible);
            Assert.InRange(info.customPresetHair, 0, 2);
            Assert.All(
                [info.customColorHair, info.customColorEyes, info.customColorBeardAndEyebrow],
                color => Assert.InRange(color, 0, colors - 1)
            );
            Assert.InRange(info.customColorSkin, 0, CsCustomPresets.SkinColors.Count() - 1);
            // Holds in both directions: wings from the required level on, and none below it.
            Assert.Equal(info.level >= Data.gameConfig.wingOpenRequiredHeroLevel, info.equippedWingId > 0);
            if (info.equippedCostumeId > 0)
                Assert.InRange(Data.costumes.Single(row => row.costumeId == info.equippedCostumeId).requiredHeroLevel, 1, info.level);
        });
    }

    /// <summary>
    /// Reduces a hero to what can be seen of it. The overload for a hero's info copies into a
    /// PDHero first, so that both sources are compared in the same form.
    /// </summary>
    static (HeroLooks, int Costume, int Wings) Worn(PDHero hero) =>
        (hero.CopyTo(new HeroLooks()), hero.equippedCostumeId, hero.equippedWingId);

    static (HeroLooks, int Costume, int Wings) Worn(HeroInfoResponseBody hero) => Worn(hero.CopyTo(new PDHero()));
}
