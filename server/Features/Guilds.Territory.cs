using ClientCommon;

namespace Server;

/// <summary>The guild's island. Nobody stays there offline: a hero who logs out returns to where it was before.</summary>
sealed partial class Guilds
{
    readonly Dictionary<Guid, Place> _lands = [];

    void ContinentExitForGuildTerritoryEnter(Hero hero)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(Data.Rows.guildTerritory is { locationId: > 0 } && hero.Place is { IsContinent: true }, 102);
        Require(hero.Sheet.Hp > 0 && !The<Battle>().IsFighting(hero), 103);
        The<Continents>().Leave(hero);
        hero.Moment<Journey>().GuildId = guild.Id;
    }

    GuildTerritoryEnterResponseBody GuildTerritoryEnter(Hero hero) => Land(hero).CopyTo(new GuildTerritoryEnterResponseBody());

    GuildTerritoryExitResponseBody GuildTerritoryExit(Hero hero)
    {
        Require(IsOnLand(hero) && hero.Sheet.Hp > 0, 101);
        The<Continents>().Leave(hero);
        return new() { previousContinentId = hero.Sheet.ContinentId, previousNationId = Continents.NationShownTo(hero) };
    }

    void GuildTerritoryRevive(Hero hero)
    {
        Require(IsOnLand(hero) && hero.Sheet.Hp <= 0, 101);
        The<Continents>().Leave(hero);
        hero.Moment<Journey>().GuildId = GuildOf(hero)!.Id;
    }

    GuildTerritoryEnterForGuildTerritoryRevivalResponseBody GuildTerritoryEnterForGuildTerritoryRevival(Hero hero)
    {
        The<Revival>().HelpUp(hero);
        var answer = Land(hero, isRevival: true).CopyTo(new GuildTerritoryEnterForGuildTerritoryRevivalResponseBody());
        (answer.hp, answer.date, answer.paidImmediateRevivalDailyCount) = (hero.Sheet.Hp, Now.DateTime, The<Revival>().PaidCountOf(hero));
        return answer;
    }

    /// <summary>Only allowed after a command that has opened the way, and only to the guild that it was opened for.</summary>
    PDContinentEntranceInfo Land(Hero hero, bool isRevival = false)
    {
        var journey = hero.Moment<Journey>();
        Require(hero.Place == null && GuildOf(hero) is { } guild && guild.Id == journey.GuildId, 101);
        if (!_lands.TryGetValue(journey.GuildId, out var land))
            _lands[journey.GuildId] = land = new Place(Game) { LocationId = Data.Rows.guildTerritory.locationId };
        journey.GuildId = default;
        var row = Data.Rows.guildTerritory;
        return The<Continents>()
            .Enter(
                hero,
                land,
                Random.Near(new(row.startXPosition, row.startYPosition, row.startZPosition), row.startRadius),
                row.startYRotation,
                isRevival
            );
    }

    public bool IsOnLand(Hero hero) => hero.Place != null && _lands.ContainsValue(hero.Place);

    /// <summary>Sends home a hero who no longer belongs to the guild, and revives it if necessary.</summary>
    void LeaveLand(Hero hero)
    {
        hero.Moment<Journey>().GuildId = default;
        if (!IsOnLand(hero))
            return;
        The<Revival>().HelpUp(hero);
        The<Continents>().Leave(hero);
    }

    /// <summary>The guild that a hero is travelling to. Between the continent and the island it is in no place.</summary>
    sealed class Journey
    {
        public Guid GuildId;
    }
}
