using ClientCommon;

namespace Server;

/// <summary>The guild's island.</summary>
[StoredAs("Guilds")]
sealed class GuildTerritory : SharedPlaces<GuildTerritory.Stay>
{
    readonly Dictionary<Guid, Place> _lands = [];

    Guild? GuildOf(Hero hero) => The<Guilds>().GuildOf(hero);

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
        Require(IsInside(hero) && hero.Sheet.Hp > 0, 101);
        The<Continents>().Leave(hero);
        return new() { previousContinentId = hero.Sheet.ContinentId, previousNationId = Continents.NationShownTo(hero) };
    }

    void GuildTerritoryRevive(Hero hero)
    {
        Require(IsInside(hero) && hero.Sheet.Hp <= 0, 101);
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
    /// <param name="stay">where the hero was before; without one, it arrives at the landing</param>
    PDContinentEntranceInfo Land(Hero hero, Stay? stay = null, bool isRevival = false)
    {
        var journey = hero.Moment<Journey>();
        Require(hero.Place == null && GuildOf(hero) is { } guild && guild.Id == journey.GuildId, 101);
        if (!_lands.TryGetValue(journey.GuildId, out var land))
            _lands[journey.GuildId] = land = new Place(Game)
            {
                LocationId = Data.Rows.guildTerritory.locationId,
                Scene = Data.Rows.guildTerritory.sceneName,
            };
        journey.GuildId = default;
        var row = Data.Rows.guildTerritory;
        var at = stay?.At ?? Random.Near(new(row.startXPosition, row.startYPosition, row.startZPosition), row.startRadius);
        return The<Continents>().Enter(hero, land, at, stay?.Yaw ?? row.startYRotation, isRevival);
    }

    public override bool IsInside(Hero hero) => hero.Place != null && _lands.ContainsValue(hero.Place);

    /// <summary>A hero who logs out while it revives hasn't left the island.</summary>
    protected override void Note(Hero hero, Stay stay)
    {
        if (hero.Moment<Journey>().GuildId == default)
            stay.GuildId = IsInside(hero) ? hero.Peek<HeroSheet>().GuildId : default;
    }

    /// <summary>A hero who gets anywhere else has broken off the journey.</summary>
    public override void Arrived(Hero hero, Place place) => hero.Moment<Journey>().GuildId = default;

    protected override (int LocationId, int Parameter)? SceneOf(Hero hero, Stay stay) =>
        GuildOf(hero)?.Id == stay.GuildId && Data.Rows.guildTerritory is { locationId: > 0 and var island }
            ? (island, Continents.NationShownTo(hero))
            : null;

    protected override PDContinentEntranceInfo Return(Hero hero, Stay stay)
    {
        hero.Moment<Journey>().GuildId = stay.GuildId;
        return Land(hero, stay);
    }

    /// <summary>Sends home a hero who no longer belongs to the guild, and revives it if necessary.</summary>
    public override void LeftGuild(Hero hero)
    {
        hero.Moment<Journey>().GuildId = default;
        if (!IsInside(hero))
            return;
        The<Revival>().HelpUp(hero);
        The<Continents>().Leave(hero);
    }

    /// <summary>The guild no longer exists.</summary>
    public void Remove(Guild guild) => _lands.Remove(guild.Id);

    /// <summary>The guild that a hero is travelling to. Between the continent and the island it is in no place.</summary>
    sealed class Journey
    {
        public Guid GuildId;
    }

    /// <summary>The guild on whose island a hero is or was when it logged out.</summary>
    public sealed class Stay : Server.Stay
    {
        public Guid GuildId;
        public override bool IsOver => GuildId == default;
    }
}
