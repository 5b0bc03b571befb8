/*
 * Tries the server's rules with randomly filled client messages and checks after each one that
 * nothing went wrong. The test takes the features in turn, with up to three rich heroes. Try lets
 * Guesses fill a message, Do sends it and compares wealth, state, place, dice and log before and
 * after, and Repeat replays whatever looked like a gift until it stops giving. _deeds holds the
 * accepted messages, both for replaying and for Expect's report. After each tenth feature the
 * newest hero must survive a restart unchanged.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;
using ClientCommon;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>
/// Players can modify their clients. Here some of them send every message, with suitable values or with nonsense, at any moment and
/// repeatedly. No rule may fail, refused commands must change nothing, nobody may lose by what others do, nothing may be given without
/// limit, and everything must still be there after a restart. SEED=7 makes them do other things than usual, MORE=5 five times as much.
/// </summary>
public sealed class ThiefTests : BraveWorld
{
    /// <summary>Nothing is free more often than this.</summary>
    const int Often = 25;

    static readonly Type[] s_leftOut = [typeof(LoginCommandBody), typeof(HeroLogoutCommandBody), typeof(HeroDeleteCommandBody)];
    /// <summary>
    /// Message bodies keep their data in fields, and without the named literals a NaN or infinite
    /// number would make the serializer throw in the middle of a failure report.
    /// </summary>
    static readonly JsonSerializerOptions s_json = new()
    {
        IncludeFields = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };
    /// <summary>
    /// Found by name: if Hero's private field is renamed, this is null and StateOf fails.
    /// </summary>
    static readonly FieldInfo s_moments = typeof(Hero).GetField("_moment", BindingFlags.NonPublic | BindingFlags.Instance)!;

    /// <summary>
    /// Makes the test's own choices and is shared with Guesses, so the same SEED repeats the same
    /// choices.
    /// </summary>
    readonly Random _luck = new(Wish("SEED"));
    /// <summary>
    /// Serves the game alone, so that Rolls counts no choice of the test.
    /// </summary>
    readonly Dice _dice = new();
    readonly HashSet<Type> _known = [];
    /// <summary>
    /// Refused messages are taken out again, so the end of the list can be replayed as it is.
    /// </summary>
    readonly List<(Player Who, Body What)> _deeds = [];
    readonly Guesses _guesses;
    Player[] _thieves = [];

    public ThiefTests() => (_guesses = new(_luck)).Hear("", Data);

    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Random = _dice });

    [Fact]
    public void Modified_clients_gain_nothing_that_is_not_theirs()
    {
        // Npcs come to the start continent and can be reached from 9999 away, so that distance is
        // not what refuses a message. The bag gets a slot for each item and 40 more.
        Array.ForEach(Data.npcs, npc => (npc.continentId, npc.interactionMaxRange) = (Data.gameConfig.startContinentId, 9999));
        Array.ForEach(Data.guildTerritoryNpcs, npc => npc.interactionMaxRange = 9999);
        Array.ForEach(Data.jobLevelMasters, level => level.inventorySlotAccCount = Data.items.Length + 40);
        var features = typeof(Body)
            .Assembly.GetTypes()
            .Except(s_leftOut)
            .GroupBy(FeatureOf)
            .Where(group => group.Key != null)
            .Select(group => group.ToArray())
            .ToArray();
        for (var no = 0; no < features.Length; no++)
        {
            // Three are enough for parties, guilds and trades.
            _thieves = [Thief($"Thief{no}"), .. _thieves.Take(2)];
            _deeds.Clear();
            var messages = features[no];
            // A feature with 5 messages gets 10 + 20 * 5 = 110 tries. One in 15 goes to Live, or
            // one in 4 where the place is no continent. Of the others, three in four are the
            // newest thief's and the rest anyone's, and seven in eight use this feature's
            // messages.
            for (var tries = Wish("MORE") * (10 + 20 * messages.Length); tries > 0; tries--)
                if (_luck.Next(HeroOf(_thieves[0]).Place is { IsContinent: false } ? 4 : 15) == 0)
                    Live(HeroOf(_thieves[0]));
                else
                    Try(_luck.Next(4) > 0 ? _thieves[0] : OneOf(_thieves), OneOf(_luck.Next(8) > 0 ? messages : OneOf(features)));
            if (no % 10 == 9)
            {
                // The left side is evaluated first, so it is taken before the restart. Afterwards
                // the next feature starts with a single new thief.
                Assert.Equal(Everything(_thieves[0]), Everything(AfterRestart(_thieves[0])));
                _thieves = [];
            }
        }
    }

    /// <summary>The name of the feature that handles such messages.</summary>
    string? FeatureOf(Type type) =>
        (type.IsSubclassOf(typeof(CEBClientEventBody)) ? Game.RuleOf(MessageNames.ClientEventOf(type))
        : Enum.TryParse<ClientCommandName>(type.Name.Replace("CommandBody", ""), out var name) && type.IsSubclassOf(typeof(CommandBody))
            ? Game.RuleOf(name)
        : null
    )?.Name.Split('.')[0];

    /// <summary>A hero at a random point of the game, with something of every kind.</summary>
    Player Thief(string name)
    {
        // Two in three get a random level. Next excludes its upper bound, so 100 rows would give 1
        // to 99. The others are level 30.
        var player = Veteran(name, _luck.Next(3) > 0 ? _luck.Next(1, Data.jobLevelMasters.Length) : 30, dia: 5000);
        Change(player, hero =>
        {
            var sheet = hero.Sheet;
            (sheet.VipPoint, sheet.UnOwnDia, sheet.HonorPoint, sheet.ExploitPoint, sheet.SoulPowder, sheet.SpiritStone) = (
                500,
                9000,
                9000,
                9000,
                9000,
                9000
            );
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (
                _luck.Next(1, Data.mainQuests.Length + 1),
                _luck.Next(2) == 0
            );
            foreach (var item in Data.items.Where(_ => _luck.Next(3) > 0))
                Bag.Give(hero, item.itemId, 9, owned: true, 0);
            Array.ForEach(Data.mainGears[..4], gear => Game.The<MainGears>().Give(hero, gear.mainGearId, owned: true, 0));
            Array.ForEach(Data.subGears, gear => Game.The<SubGears>().Give(hero, gear.subGearId, 0));
            Game.The<MountGears>().Give(hero, Data.mountGears[0].mountGearId, owned: true, 0);
            Game.The<Mounts>().Give(hero, Data.mounts[0].mountId);
            Game.The<Wings>().Give(hero, Data.wings[0].wingId);
        });
        if (_luck.Next(2) == 0)
            player.Try<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = name });
        // Logging in after the gifts lets the answer list them, so that Guesses can learn ids that
        // fit this hero.
        _guesses.Hear("", player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }));
        player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        return player;
    }

    /// <summary>Time passes. The hero kills, finds something, falls or revives, or fills the bag.</summary>
    void Live(Hero hero)
    {
        // Kinds 0 to 2 let time pass in up to 59 steps: 0 for at most 59 * 15 = 885 seconds, 1 and
        // 2 for less than 12. Kinds 3 and 4 kill, 5 touches an object, 6 sets the hp to 0 or 1000,
        // and 7 puts items into the free slots.
        var kind = _luck.Next(8);
        for (var times = kind < 3 ? _luck.Next(60) : 0; times > 0; times--)
        {
            Clock.Pass(kind == 0 ? 15 : .2);
            _thieves[times % _thieves.Length].Try(ClientCommandName.GetTime, []);
        }
        // On a continent a random monster is made for the purpose. Elsewhere those present are
        // killed, from a copy, since a death may change the collection. Without a place, kinds 3
        // to 5 do nothing.
        if (kind is 3 or 4 && hero.Place is { } place)
            foreach (
                var monster in place.IsContinent
                    ? [new(Game.NewId(), OneOf(Data.monsters), place, hero.Position)]
                    : place.Monsters.Values.Where(monster => monster.CanBeHurtBy(hero)).ToArray()
            )
                Game.Run(() => Game.The<Monsters>().Hurt(monster, hero, int.MaxValue));
        else if (kind == 5 && hero.Place != null)
            Game.Run(() => Array.ForEach([.. Game.Features], feature => feature.Interacted(hero, OneOf(Data.continentObjects).objectId)));
        else if (kind == 6)
            Game.Run(() => hero.Sheet.Hp = _luck.Next(2) * 1000);
        else if (kind == 7)
            Game.Run(() =>
                Array.ForEach([.. Data.items.Take(Bag.FreeSlotsOf(hero))], item => Bag.Give(hero, item.itemId, 1, owned: false, 0))
            );
    }

    /// <summary>
    /// Usually sends one message, with slot 0. One that has a slot field and has not worked yet is,
    /// one time in four, sent 151 times, with slots 150 down to 0. After a gift the last one, two,
    /// three and four deeds are each replayed, since it may depend on the steps before it. ToArray
    /// cuts these lists before Repeat adds to _deeds.
    /// </summary>
    void Try(Player player, Type type)
    {
        if (HeroOf(player).Place == null && _luck.Next(4) == 0)
            Do(player, new PrevContinentEnterCommandBody());
        // Until a message has worked once, each item in the bag is tried.
        for (
            var slot =
                !_known.Contains(type) && _luck.Next(4) == 0 && Array.Exists(type.GetFields(), field => Guesses.IsSlot(field.Name))
                    ? 150
                    : 0;
            slot >= 0;
            slot--
        )
            if (Do(player, (Body)_guesses.Fill(type, slot)))
                foreach (var deeds in Enumerable.Range(1, Math.Min(4, _deeds.Count)).Select(steps => _deeds[^steps..]).ToArray())
                    Repeat(deeds);
    }

    /// <summary>Repeats whatever gave something for nothing.</summary>
    void Repeat(List<(Player Who, Body What)> deeds)
    {
        var (player, isGift) = (deeds[^1].Who, true);
        for (var times = 0; isGift; times++)
        {
            // Checked before each replay, so 25 gifts in a row lead to times = 25 and fail.
            Expect(times < Often, "is given without end");
            // Measured around the whole sequence, so a price paid in any step ends the loop, and
            // so does a refusal that leaves the wealth as it was.
            var before = WealthOf(player);
            if (HeroOf(player).Place == null)
                Do(player, new PrevContinentEnterCommandBody());
            deeds.ForEach(deed => Do(deed.Who, deed.What));
            isGift = IsGift(before, WealthOf(player));
        }
    }

    /// <summary>Returns whether it gave something for nothing.</summary>
    bool Do(Player player, Body what)
    {
        var (hero, others) = (HeroOf(player), _thieves.Except([player]).ToArray());
        var (before, theirs, state, place, rolls, lines, code) = (
            WealthOf(player),
            Array.ConvertAll(others, WealthOf),
            StateOf(hero),
            hero.Place,
            _dice.Rolls,
            Log.Count,
            0
        );
        // Added before sending, so that Expect names this message if a check fails.
        _deeds.Add((player, what));
        // An event brings no answer, so code stays 0 and it counts as accepted.
        if (what is CEBClientEventBody news)
            player.Tell(news);
        else
        {
            var answer = player.Try(MessageNames.CommandOf(what.GetType()), what.Serialize());
            if ((code = answer.returnCode) == 0 && Bodies.ResponseOf(what.GetType().Name.Replace("CommandBody", "")) is { } type)
                _guesses.Hear(type.Name, Body.DeserializeRaw(answer.body, type));
        }
        var after = WealthOf(player);
        Expect(!Log.Skip(lines).Any(line => line.Contains("failed")), "fails");
        Expect(after.Values.All(amount => amount >= 0), "leaves debts");
        // A hero has to be in no place for a while between two places, so null on either side is
        // allowed.
        Expect(place == null || hero.Place == null || hero.Place == place, "leads from one place right into another");
        // Pairs each other thief's wealth by position. A thing that has vanished counts as 0, so
        // losing the last one is noticed.
        Expect(
            theirs
                .Zip(others.Select(WealthOf))
                .All(other => other.First.All(owned => owned.Value <= other.Second.GetValueOrDefault(owned.Key))),
            "takes from others"
        );
        if (code != 0)
        {
            // A refusal has to come before any roll of the dice and any change of the temporary
            // state.
            Expect(rolls == _dice.Rolls, $"is refused with {code} after luck has decided");
            Expect(state == StateOf(hero), $"is refused with {code} and changes {state}\nto {StateOf(hero)}");
            _deeds.RemoveAt(_deeds.Count - 1);
            return false;
        }
        _known.Add(what.GetType());
        // The other thieves' messages are read too, so that guesses can use ids that only they
        // were told.
        foreach (var heard in _thieves.SelectMany(thief => thief.Heard<Body>()))
            _guesses.Hear(heard.GetType().Name, heard);
        return IsGift(before, after);
    }

    void Expect(bool isSo, string complaint)
    {
        if (!isSo)
            Assert.Fail($"{_deeds[^1].What.GetType().Name} {complaint}\n{string.Join('\n', Log.TakeLast(1))}\nThe last of what was done:\n"
                + string.Join(
                    '\n',
                    _deeds
                        .TakeLast(9)
                        .Select(deed =>
                            $"{HeroOf(deed.Who).Peek<HeroSheet>().Name}: {deed.What.GetType().Name} {JsonSerializer.Serialize(deed.What, deed.What.GetType(), s_json)}"
                        )
                )
        );
    }

    static bool IsGift(Dictionary<string, long> before, Dictionary<string, long> after)
    {
        // Gold from 100 to 80 and a potion from 0 to 1 give -1 and 1, which is a purchase; the
        // potion alone would be a gift. The union of keys covers things that exist on one side
        // only.
        var changes = after
            .Keys.Union(before.Keys)
            .Select(key => after.GetValueOrDefault(key).CompareTo(before.GetValueOrDefault(key)))
            .ToArray();
        return changes.Contains(1) && !changes.Contains(-1);
    }

    Dictionary<string, long> WealthOf(Player player)
    {
        var sheet = HeroOf(player).Peek<HeroSheet>();
        return new(
            ThingsOf(HeroOf(player)).GroupBy(thing => thing.Name, (name, all) => KeyValuePair.Create(name, all.Sum(thing => thing.Count)))
        )
        {
            // Level and exp form one number, so a level-up is no loss although exp starts again:
            // level 5 with 900 is 5,000,000,000,900, and level 6 with 0 is 6,000,000,000,000.
            ["exp"] = sheet.Level * 1_000_000_000_000 + sheet.Exp,
            ["gold"] = sheet.Gold,
            ["gems"] = sheet.OwnDia,
            ["bought gems"] = sheet.UnOwnDia,
            ["honour"] = sheet.HonorPoint,
            ["merit"] = sheet.ExploitPoint,
            ["vip"] = sheet.VipPoint,
            ["powder"] = sheet.SoulPowder,
            ["stones"] = sheet.SpiritStone,
        };
    }

    /// <summary>The items in the bag, and those waiting in the mail.</summary>
    static IEnumerable<(string Name, long Count)> ThingsOf(Hero hero)
    {
        foreach (var slot in hero.Peek<Inventory.Bag>().Slots)
            yield return slot.inventoryObject is PDItemInventoryObject item
                ? ($"item {item.itemId}", item.count)
                : (slot.inventoryObject.GetType().Name, 1);
        // Waiting gifts count like items in the bag, so receiving them is no gain: 2 in the bag
        // and 3 in the mail are 5 before and after.
        foreach (var gift in hero.Peek<Mails.Box>().Mails.Where(mail => !mail.IsReceived).SelectMany(mail => mail.Gifts))
            yield return ($"item {gift.itemId}", gift.itemCount);
    }

    /// <summary>The hero's position and temporary state. Stored state can't change when a command is refused.</summary>
    static string StateOf(Hero hero) => $"{hero.Place?.InstanceId} {hero.Position.x} {hero.Position.z}" + string.Concat(
        from moment in ((IDictionary)s_moments.GetValue(hero)!).Values.Cast<object>()
        from field in moment.GetType().GetFields(BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.Instance)
        let text = TextOf(field.GetValue(moment))
        where text != ""
        select $" {moment.GetType().Name}.{field.Name}={text}");

    /// <summary>Empty for anything that nobody has written to yet.</summary>
    static string TextOf(object? value) => value switch
    {
        null or Pace => "",
        string text => text,
        IEnumerable all => string.Join('+', all.Cast<object>().Select(TextOf)),
        ValueType => value.Equals(RuntimeHelpers.GetUninitializedObject(value.GetType())) ? "" : $"{value}",
        _ => $"{value.GetType().Name}{RuntimeHelpers.GetHashCode(value)}",
    };

    /// <summary>
    /// Gives 1 if the variable is not set, and throws if it is no whole number.
    /// </summary>
    static int Wish(string name) => int.Parse(Environment.GetEnvironmentVariable(name) ?? "1");

    /// <summary>
    /// Needs at least one element, since Next(0) is 0 and all[0] would throw.
    /// </summary>
    T OneOf<T>(T[] all) => all[_luck.Next(all.Length)];

    /// <summary>Counts how often chance has decided something.</summary>
    sealed class Dice() : Random(7)
    {
        public int Rolls { get; private set; }
        /// <summary>
        /// In a class derived from Random, NextDouble and Next with a bound draw through Sample, so
        /// they are counted here. The tuple counts first, and Item2 returns the number unchanged.
        /// </summary>
        protected override double Sample() => (Rolls++, base.Sample()).Item2;
    }
}
