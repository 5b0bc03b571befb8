/*
 * Answers questions about other heroes: their full profile, their position, and a search by name.
 * Champions, which the game plays itself, appear in profiles and search results alongside real
 * heroes, so Show and HeroSearch look in both groups. Known is the common way from an id to a
 * hero, and other features use it too. Short builds the brief form of a hero.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>What players can find out about each other.</summary>
sealed class Profiles : Rules
{
    const int MostFound = 20;

    HeroInfoResponseBody HeroInfo(Hero hero, HeroInfoCommandBody command) => Show(command.heroId);

    /// <summary>Everything that others may know about a hero or a champion.</summary>
    public HeroInfoResponseBody Show(Guid id)
    {
        // An id that belongs to no champion falls through to Known, and is refused if no named
        // hero has it either.
        if (Game.Champions.FirstOrDefault(champion => champion.Id == id) is { } champion)
            return Show(champion);
        var other = Known(id) ?? throw Refuse(101);
        // The general description creates the answer, and the lines below add to it what other
        // features know. None of this needs the hero to be online.
        var info = The<Entrance>().Describe(other).CopyTo(new HeroInfoResponseBody());
        var attrs = The<Growth>().AttrsOf(other);
        info.isLoggedIn = other.Session != null;
        (info.equippedWeapon, info.equippedArmor) = The<MainGears>().Worn(other);
        (info.mainGearEnchantLevelSetNo, info.subGearSoulstoneLevelSetNo) = (
            The<MainGears>().LevelSetOf(other),
            The<SubGears>().LevelSetOf(other)
        );
        info.equippedHeroSubGears = The<SubGears>().WornBy(other).ToArray();
        info.realAttrValues = Shown(attrs);
        The<Wings>().Show(other, info);
        return info;
    }

    /// <summary>
    /// The rows of the game data decide which attributes are listed and in what order.
    /// </summary>
    PDAttrValuePair[] Shown(Attrs attrs) =>
        (Data.Rows.attrs ?? []).Select(row => new PDAttrValuePair { id = row.attrId, value = attrs[row.attrId] }).ToArray();

    /// <summary>A champion wears what suits its level, and is as strong as in the arena.</summary>
    HeroInfoResponseBody Show(Champion champion)
    {
        var (weapon, armor) = The<MainGears>().Best(champion.JobId, champion.Level);
        var info = champion.Looks.CopyTo(new HeroInfoResponseBody
        {
            name = champion.Name,
            nationId = champion.NationId,
            jobId = champion.JobId,
            level = champion.Level,
            battlePower = champion.BattlePower,
            equippedWeapon = weapon,
            equippedArmor = armor,
            equippedCostumeId = champion.Costume,
            equippedHeroSubGears = The<SubGears>().Usual(champion.Level),
            realAttrValues = Shown(The<FieldOfHonor>().StrengthOf(champion)),
        });
        The<Wings>().Show(champion, info);
        return info;
    }

    /// <summary>Only party members are told where a hero is. While its client loads a place, its spot on the continents counts.</summary>
    HeroPositionResponseBody HeroPosition(Hero hero, HeroPositionCommandBody command) =>
        Known(command.heroId) is { Session: not null } other && InParty(hero).Contains(other)
            ? new()
            {
                isLoggedIn = true,
                placeInstanceId = other.Place?.InstanceId ?? default,
                locationId = other.Place?.LocationId ?? other.Sheet.ContinentId,
                locationParam = Continents.NationShownTo(other),
                position = other.Place == null ? other.Sheet.Position : other.Position,
            }
            : new();

    /// <summary>
    /// Heroes of the same nation whose names contain the text. Champions are included, so that offices can be filled even where few people
    /// play.
    /// </summary>
    HeroSearchResponseBody HeroSearch(Hero hero, HeroSearchCommandBody command)
    {
        // A missing or blank name becomes "", which gets an empty answer below rather than
        // everybody in the nation.
        var (text, nation) = (command.searchName?.Trim() ?? "", hero.Sheet.NationId);
        // Only describes the query. Nothing is enumerated until the answer is built, so an empty
        // search costs nothing.
        var all = Game
            .People.Heroes.Select(other => (other.Id, Sheet: other.Peek<HeroSheet>()))
            .Where(other => other.Sheet.NationId == nation)
            .Select(other => new PDSearchHero
            {
                heroId = other.Id,
                name = other.Sheet.Name,
                nationId = nation,
                jobId = other.Sheet.JobId,
                level = other.Sheet.Level,
            })
            .Concat(Game.Champions.Where(champion => champion.NationId == nation)
                .Select(champion => new PDSearchHero
                {
                    heroId = champion.Id,
                    name = champion.Name,
                    nationId = nation,
                    jobId = champion.JobId,
                    level = champion.Level,
                })
        );
        // The shortest names come first, so that a full match isn't cut off by longer ones: "ann"
        // finds Ann before Joanna. The limit has to come after the sorting for this. Among names
        // of equal length heroes stand before champions, because they come first in the query and
        // the sort is stable.
        return new()
        {
            heroes =
                text == ""
                    ? []
                    :
                    [
                        .. all.Where(other => other.name?.Contains(text, StringComparison.OrdinalIgnoreCase) == true)
                            .OrderBy(other => other.name.Length)
                            .Take(MostFound),
                    ],
        };
    }

    /// <summary>
    /// Null both for an id without a hero and for a hero who has no name yet. Callers have to
    /// handle null, and can rely on a name otherwise.
    /// </summary>
    public Hero? Known(Guid id) => Game.People.Hero(id) is { } hero && hero.Peek<HeroSheet>().Name != null ? hero : null;

    /// <summary>The short form of a hero for lists, parties and chat.</summary>
    public PDSimpleHero Short(Hero hero)
    {
        // Read through Peek, as in the other methods that also describe heroes who may be offline.
        var sheet = hero.Peek<HeroSheet>();
        return new()
        {
            id = hero.Id,
            name = sheet.Name,
            nationId = sheet.NationId,
            noblesseId = The<Nations>().OfficeOf(hero),
            jobId = sheet.JobId,
            level = sheet.Level,
            vipLevel = VipOf(hero).vipLevel,
            battlePower = The<Growth>().BattlePowerOf(hero),
        };
    }
}
