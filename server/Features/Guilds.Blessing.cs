using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Once a day an officer may light lanterns on the pond: for a while, all members gain more experience from everything.</summary>
sealed partial class Guilds
{
    GuildBlessingBuffStartResponseBody GuildBlessingBuffStart(Hero hero, GuildBlessingBuffStartCommandBody command)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(RightsOf(hero).guildBlessingBuffEnabled, 102);
        var buff = Data.One(Data.Rows.guildBlessingBuffs, row => row.buffId, command.buffId) ?? throw Refuse(103);
        Require(IsBesideIslander(hero, Data.Config.guildBlessingGuildTerritoryNpcId), 104);
        Require(guild.Peek<Blessing>() is var last && last.Date != Today && last.Until <= Now, 105);
        hero.Sheet.PayDia(buff.dia, 106);
        var blessing = guild.State<Blessing>();
        (blessing.BuffId, blessing.Date, blessing.Until) = (buff.buffId, Today, Now.AddSeconds(buff.duration));
        Tell(Present(guild), new SEBGuildBlessingBuffStartedEventBody { blessingBuffStartDate = Today });
        return new() { ownDia = hero.Sheet.OwnDia, unOwnDia = hero.Sheet.UnOwnDia };
    }

    /// <summary>The experience that a member gains, increased while the guild is blessed.</summary>
    public long Blessed(Hero hero, long exp) =>
        GuildOf(hero)?.Peek<Blessing>() is { } blessing
        && blessing.Until > Now
        && Data.One(Data.Rows.guildBlessingBuffs, row => row.buffId, blessing.BuffId) is { } buff
            ? (long)(exp * (double)buff.expRewardFactor) : exp;

    [Every(1)]
    void EndBlessings()
    {
        foreach (
            var guild in Register
                .All.Where(guild => guild.Peek<Blessing>().Until is var until && until != default && until <= Now)
                .ToArray()
        )
        {
            guild.State<Blessing>().Until = default;
            Tell(Present(guild), new SEBGuildBlessingBuffEndedEventBody());
        }
    }

    /// <summary>Whether the hero is on the guild's island, beside an NPC who lives there.</summary>
    public bool IsBesideIslander(Hero hero, int npcId)
    {
        const float tolerance = 2;
        return The<GuildTerritory>().IsInside(hero) && Data.One(Data.Rows.guildTerritoryNpcs, row => row.npcId, npcId) is { } npc
            && hero.Position.DistanceTo(new(npc.xPosition, hero.Position.y, npc.zPosition)) <= npc.interactionMaxRange + tolerance;
    }

    /// <summary>The guild's latest blessing. Its end time is cleared once members have been told that it is over.</summary>
    sealed class Blessing
    {
        public int BuffId;
        public DateTime Date;
        public DateTimeOffset Until;
    }
}
