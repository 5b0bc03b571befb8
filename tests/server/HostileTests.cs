/*
 * Sends 5000 random commands and client events from one hero and checks the server's log and the
 * hero's money after each. Fill builds a message by reflection and asks Any for each field, which
 * turns to Some for arrays and back to Fill for nested records. The draws come from one seeded
 * source, so an added or removed draw shifts those that follow.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>Clients can be changed by whoever has them, so the server takes any nonsense: it refuses it, or does what makes sense.</summary>
public sealed class HostileTests : BraveWorld
{
    /// <summary>
    /// Zero and one stand here twice, so each is drawn 2 times in 13. Long fields use this list too
    /// and stay within the range of an int.
    /// </summary>
    static readonly int[] s_numbers = [0, 0, 1, 1, 2, 3, 5, 9, 100, -1, -7, int.MaxValue, int.MinValue];
    static readonly float[] s_places = [0, 1, -20, float.NaN, float.PositiveInfinity, 1e30f];
    static readonly string[] s_texts = ["", "x", "\0", new('w', 5000)];

    // The first ends the play, the other belongs to no rule.
    static readonly Type[] s_leftOut = [typeof(HeroDeleteCommandBody), typeof(AccomplishmentLevelUpCommandBody)];

    readonly Random _luck = new(3);
    /// <summary>
    /// Must be filled before the first Guid is drawn, because OneOf throws on an empty array.
    /// </summary>
    Guid[] _ids = [];

    [Fact]
    public void Nonsense_breaks_no_rule_and_makes_nobody_rich()
    {
        var (player, other) = (Veteran("Ayla"), Veteran("Bors"));
        Give(player, [.. Data.items.Take(40).Select(item => (item.itemId, 9))]);
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.EnterWorld();
        // The list isn't renewed when the hero moves, so later messages may name a place it has
        // left.
        _ids = [default, player.HeroId, other.HeroId, player.PlaceId, player.PlaceId, .. login.mainGears.Select(gear => gear.id)];
        var bodies = typeof(Body).Assembly.GetTypes().Except(s_leftOut)
            .Where(type => type.IsSubclassOf(typeof(CommandBody)) && type.Name.EndsWith("CommandBody") || type.IsSubclassOf(typeof(CEBClientEventBody))).ToArray();

        for (var i = 0; i < 5000; i++)
        {
            var (body, before) = (Fill(bodies[_luck.Next(bodies.Length)]), HeroOf(player).Peek<HeroSheet>().Gold);
            if (body is CommandBody command)
                player.Try(MessageNames.CommandOf(command.GetType()), command.Serialize());
            else
                player.Tell((CEBClientEventBody)body);
            if (i % 10 == 0)
                Pass(.5);
            if (i % 100 == 0)
                Change(player, hero => hero.Sheet.Hp = 500);
            if (i % 20 == 0 && HeroOf(player).Place == null)
                player.EnterWorld();
            // A sum that would run over is refused that way.
            Assert.DoesNotContain(Log, line => line.Contains("failed") && !line.Contains(nameof(OverflowException)));
            var sheet = HeroOf(player).Peek<HeroSheet>();
            // The limit holds for one step: from 500 gold the hero may get to 1,000,499, and the
            // next step measures from there.
            Assert.True(sheet is { Gold: >= 0, OwnDia: >= 0, UnOwnDia: >= 0 } && sheet.Gold < before + 1_000_000, $"{body.GetType().Name} changed {before} gold to {sheet.Gold}");
        }
    }

    object Fill(Type type)
    {
        if (type.IsAbstract)
        {
            var members = type.Assembly.GetTypes().Where(member => member.IsSubclassOf(type) && !member.IsAbstract).ToArray();
            type = members[_luck.Next(members.Length)];
        }
        var record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields().Where(field => !field.IsStatic))
            field.SetValue(record, Any(field.FieldType));
        return record;
    }

    /// <summary>
    /// The order of the cases counts: Guids come before the chance of null, which only reference
    /// types have, while strings and arrays come after it, so one in five of them is null.
    /// </summary>
    object? Any(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => OneOf(s_numbers),
        TypeCode.Int64 => (long)OneOf(s_numbers),
        TypeCode.Single => OneOf(s_places),
        TypeCode.Boolean => _luck.Next(2) == 0,
        TypeCode.DateTime => _luck.Next(2) == 0 ? default : Clock.GetLocalNow().Date,
        _ when type == typeof(Guid) => OneOf(_ids),
        _ when !type.IsValueType && _luck.Next(5) == 0 => null,
        TypeCode.String => OneOf(s_texts),
        _ when type.GetElementType() is { } element => Some(element),
        _ => Fill(type),
    };

    Array Some(Type element)
    {
        var array = Array.CreateInstance(element, _luck.Next(4));
        // About half of the later elements repeat the first, so that lists name the same thing
        // twice.
        for (var i = 0; i < array.Length; i++)
            array.SetValue(i > 0 && _luck.Next(2) == 0 ? array.GetValue(0) : Any(element), i);
        return array;
    }

    T OneOf<T>(T[] all) => all[_luck.Next(all.Length)];
}
