/*
 * Lets a member use up an item to call the rest of the guild, and lets those members travel to the
 * spot. GuildCall stores a Call in _calls under a new id and sends that id out.
 * GuildCallTransmission looks the id up, checks the member and hands the journey to Continents,
 * and ContinentEnterForGuildCallTransmission then completes the arrival. Calls are held only in
 * this dictionary, and ForgetCalls clears out those that have expired.
 */
using ClientCommon;

namespace Server;

/// <summary>A horn that calls all members to the hero's position.</summary>
sealed partial class Guilds
{
    const int CallItem = 23;

    readonly Dictionary<long, Call> _calls = [];

    GuildCallResponseBody GuildCall(Hero hero, GuildCallCommandBody command)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(RightsOf(hero).guildCallEnabled, 102);
        Require(hero.Place is { IsContinent: true }, 103);
        Require(hero.Sheet.Hp > 0, 104);
        The<Inventory>().Usable(hero, command.slotIndex, CallItem);
        // The item is taken only after the checks above, so a refused call doesn't cost one.
        var slot = The<Inventory>().TakeFrom(hero, command.slotIndex);
        var call = new PDGuildCall
        {
            id = Game.NewId(),
            callerId = hero.Id,
            callerName = hero.Sheet.Name,
            callerMemberGrade = GradeOf(hero),
        };
        // Answering reads only this entry and never looks up the caller, who may have moved on or
        // left by then.
        _calls[call.id] = new(
            guild.Id,
            hero.Sheet.ContinentId,
            hero.Sheet.ContinentNationId,
            hero.Position,
            Now.AddSeconds(Data.Config.guildCallLifetime)
        );
        Tell(
            Others(hero).Where(other => The<Continents>().IsOpenTo(other, hero.Sheet.ContinentId)),
            new SEBGuildCallEventBody { call = call }
        );
        return new() { changedInventorySlot = slot };
    }

    GuildCallTransmissionResponseBody GuildCallTransmission(Hero hero, GuildCallTransmissionCommandBody command)
    {
        var call = _calls.GetValueOrDefault(command.callId);
        // Until is compared here because an expired call stays in the dictionary until the next
        // sweep. A hero without a guild has a null id, which matches no call. The entry isn't
        // removed on use, so several members can answer one call.
        Require(call != null && call.GuildId == GuildOf(hero)?.Id && call.Until > Now, 101);
        Require(hero.Place is { IsContinent: true } || The<GuildTerritory>().IsInside(hero), 102);
        Require(hero.Sheet.Hp > 0, 103);
        Require(!The<Pvp>().IsUnderAttack(hero), 104);
        Require(The<Continents>().IsOpenTo(hero, call.ContinentId), 105);
        Require(!The<Carts>().IsDriving(hero), 106);
        The<Continents>()
            .Send(hero, call.ContinentId, Random.Near(call.Position, Data.Config.guildCallRadius), hero.RotationY, call.ContinentNationId);
        return new() { targetContinentId = call.ContinentId, targetNationId = Continents.NationShownTo(hero) };
    }

    ContinentEnterForGuildCallTransmissionResponseBody ContinentEnterForGuildCallTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    [Every(10)]
    void ForgetCalls()
    {
        foreach (var (id, _) in _calls.Where(call => call.Value.Until <= Now).ToArray())
            _calls.Remove(id);
    }

    sealed record Call(Guid GuildId, int ContinentId, int ContinentNationId, PDVector3 Position, DateTimeOffset Until);
}
