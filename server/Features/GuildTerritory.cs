using ClientCommon;

namespace Server;

/// <summary>The guild's island. A hero who logs out there returns to the same spot, unless it no longer belongs to the guild.</summary>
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
    /// <param name="stay">where the hero was before; without one, it arrives at the landing</param>
    PDContinentEntranceInfo Land(Hero hero, Stay? stay = null, bool isRevival = false)
    {
        var journey = hero.Moment<Journey>();
        Require(hero.Place == null && GuildOf(hero) is { } guild && guild.Id == journey.GuildId, 101);
        if (!_lands.TryGetValue(journey.GuildId, out var land))
            _lands[journey.GuildId] = land = new Place(Game) { LocationId = Data.Rows.guildTerritory.locationId };
        journey.GuildId = default;
        var row = Data.Rows.guildTerritory;
        var at = stay?.At ?? Random.Near(new(row.startXPosition, row.startYPosition, row.startZPosition), row.startRadius);
        return The<Continents>().Enter(hero, land, at, stay?.Yaw ?? row.startYRotation, isRevival);
    }

    /// <summary>Notes where on the island the hero is, in case it logs out or the server stops.</summary>
    [Every(5)]
    public void Remember(Hero hero)
    {
        if (IsOnLand(hero))
        {
            var stay = hero.State<Stay>();
            (stay.GuildId, stay.At, stay.Yaw) = (
                hero.Peek<HeroSheet>().GuildId,
                hero.Peek<HeroSheet>().Hp > 0 ? hero.Position : null,
                hero.RotationY
            );
        }
        else if (hero.Peek<Stay>().GuildId != default && (hero.Place != null || !hero.Moment<Journey>().IsReturn))
            hero.State<Stay>().GuildId = default;
    }

    /// <summary>Whether a hero who logs in wakes up on the island. Its client then loads it and asks to <see cref="Return"/>.</summary>
    public bool WakesOnLand(Hero hero)
    {
        var (journey, guildId) = (hero.Moment<Journey>(), hero.Peek<Stay>().GuildId);
        journey.IsReturn = guildId != default && GuildOf(hero)?.Id == guildId && Data.Rows.guildTerritory is { locationId: > 0 };
        journey.GuildId = journey.IsReturn ? guildId : default;
        return journey.IsReturn;
    }

    /// <summary>Null if the hero isn't expected on the island. Refused if it has lost its guild since it logged in.</summary>
    public PDContinentEntranceInfo? Return(Hero hero)
    {
        var journey = hero.Moment<Journey>();
        if (!journey.IsReturn)
            return null;
        journey.IsReturn = false;
        The<Revival>().HelpUp(hero);
        return Land(hero, hero.Peek<Stay>());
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

        /// <summary>The hero has logged in, and its client is loading the island.</summary>
        public bool IsReturn;
    }

    /// <summary>The guild on whose island a hero is or was when it logged out, and where.</summary>
    sealed class Stay
    {
        public Guid GuildId;

        /// <summary>Null for the landing, where fallen heroes revive.</summary>
        public PDVector3? At;
        public float Yaw;
    }
}
