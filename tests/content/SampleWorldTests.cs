/*
 * Checks the tables of the sample world from three sides. Inspection must find no fault in them
 * but must report each kind of damage done on purpose; the client must turn the packed rows into
 * as many records; and the places of people, monsters and objects must fit the ground of their
 * lands. The tests on the ground take height and walkability from the place and ways from its
 * mesh, both looked up by the name of the land. Records and Count support the loading test by
 * walking through the client's store by reflection.
 */
using System.Collections;
using System.Diagnostics;
using System.Reflection;
using Engine.Space;
using Mrvn;
using SampleWorld;
using WebCommon;
using Xunit.Abstractions;

namespace Tests.Sample;

public class SampleWorldTests(ITestOutputHelper output) : ClientTest
{
    /// <summary>
    /// Shared by the tests of this class, so a test that changes texts has to work on a copy.
    /// </summary>
    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    /// <summary>
    /// The faults are joined into one text so that a failure shows them and not just their number.
    /// </summary>
    [Fact]
    public void The_world_has_no_faults() => Assert.Equal("", string.Join("\n", Inspection.Faults(World.Build(), s_texts)));

    [Fact]
    public void Every_fault_is_reported()
    {
        // Each change below plants a fault that an assertion further down looks for by its
        // message. Contains is used because one change may cause other faults too.
        var data = World.Build();
        data.npcs[0].continentId = 99;
        data.mainQuests[1].titleKey = "NOWHERE";
        // The third quest becomes number 40, which leaves a gap after 2.
        data.mainQuests[2].mainQuestNo = 40;
        data.jobChainSkills[0].skillId = 9;
        data.items = [.. data.items, new() { itemId = data.items[0].itemId, itemType = 9 }];
        // Repeats the row of job 1, level 5. The key is made of two fields, and the message names
        // both.
        data.jobLevels = [.. data.jobLevels, data.jobLevels[4]];
        // The first two rows change places, so the second is lower than the one before it.
        data.mountQualities = [data.mountQualities[1], data.mountQualities[0], .. data.mountQualities[2..]];
        data.staminaBuyCounts = [.. data.staminaBuyCounts, new() { buyCount = 2 }];
        // The copy of the first item was added at the end, so First still finds the original row.
        // Its selling price is set one above the shop's price, which is why the message expects
        // saleGold - 1 as the cost.
        var potion = data.items.First(item => item.itemId == data.simpleShopProducts[0].itemId);
        (potion.saleable, potion.saleGold) = (true, data.simpleShopProducts[0].saleGold + 1);
        // "{0" opens a brace that is never closed, so it can't serve as a format.
        var texts = new Dictionary<string, string>(s_texts)
        {
            ["BROKEN"] = "{0",
            ["NPC_NAME_1"] = "Wren",
        };
        var faults = Inspection.Faults(data, texts);
        Assert.Contains("npcs 1: continentId 99 is not in continents", faults);
        Assert.Contains("mainQuests 2/1: titleKey NOWHERE has no text", faults);
        Assert.Contains("mainQuests: the numbers must run from 1 without a gap", faults);
        Assert.Contains("jobChainSkills 1/9/1: jobId, skillId 1/9 is not in jobSkills", faults);
        Assert.Contains($"items: 2 rows for itemId {data.items[0].itemId}", faults);
        Assert.Contains("jobLevels: 2 rows for jobId, level 1/5", faults);
        Assert.Contains("staminaBuyCounts: 2 rows for buyCount 2", faults);
        Assert.Contains("mountQualities 1: quality must go up", faults);
        Assert.Contains($"items {potion.itemId}: costs {potion.saleGold - 1} gold and sells for {potion.saleGold}", faults);
        Assert.Contains("text BROKEN: its braces don't fit", faults);
    }

    [Fact]
    public void The_gem_shop_sells_something_for_every_socket()
    {
        var data = World.Build();
        var sold = data.diaShopProducts.Select(product => data.items.First(item => item.itemId == product.itemId).itemType);
        int[] fitting =
        [
            .. data.subGearSoulstoneSockets.Select(socket => socket.itemType),
            .. data.subGearRuneSocketAvailableItemTypes.Select(socket => socket.itemType),
        ];
        // Goes one way: each item type that fits a socket must be sold, but the shop may also sell
        // things that fit none.
        Assert.Empty(fitting.Except(sold));
    }

    [Fact]
    public void The_client_loads_every_row()
    {
        var packed = World.Build().SerializeBase64String();
        // The time covers unpacking and loading, not the building and packing of the world above.
        var clock = Stopwatch.StartNew();
        var data = new WPDGameDatas();
        data.DeserializeFromBase64String(packed);
        var errors = new List<string>();
        // A named function, so that the same handler can be taken off again in the finally block
        // even if loading throws.
        void OnLogged(LogLine line) { if (line.Level == LogLevel.Error) errors.Add(line.Text); }
        App.Logged += OnLogged;
        try { CsGameDataLoader.ParseGameMetaData(data); }
        finally { App.Logged -= OnLogged; }
        output.WriteLine($"{packed.Length / 1024} KB read and loaded in {clock.ElapsedMilliseconds} ms");

        Assert.Empty(errors);
        var loaded = Records();
        // Lists the tables whose numbers differ. If two of ten rows shared a key and one replaced
        // the other, the table would show up with 10 rows and 9 records.
        Assert.Equal([], typeof(WPDGameDatas).GetFields().Where(field => field.FieldType.IsArray)
            .Select(field =>
                (field.Name, Rows: ((Array)field.GetValue(data)!).Length, Records: Count(loaded, field.FieldType.GetElementType()!))
            )
            .Where(table => table.Rows != table.Records && table.Name != nameof(WPDGameDatas.jobSkillHitAbnormalStates))
    ); // only the server needs them
    }

    [Theory]
    [MemberData(nameof(Lands.All), MemberType = typeof(Lands))]
    public void Everybody_stands_on_open_ground(int continent, string name)
    {
        var library = Engine.Art.Library.OfContent();
        var (place, mesh) = (library.Place(name), library.Space(name).Mesh);
        var data = World.Build();
        var scene = data.continents.First(land => land.continentId == continent).sceneName;
        // Dungeons have no continent of their own here; they belong to the land whose scene they
        // use. Their steps and waves are then chosen by these numbers.
        var dungeons = data.mainQuestDungeons.Where(dungeon => dungeon.sceneName == scene).Select(dungeon => dungeon.dungeonId).ToArray();
        (string Who, float X, float Y, float Z)[] spots =
        [
            .. data
                .npcs.Where(npc => npc.continentId == continent)
                .Select(npc => (npc.nameKey, npc.xPosition, npc.yPosition, npc.zPosition)),
            .. data
                .portals.Where(portal => portal.continentId == continent)
                .Select(portal => (portal.nameKey, portal.exitXPosition, portal.exitYPosition, portal.exitZPosition)),
            .. data
                .continentObjectArranges.Where(thing => thing.continentId == continent)
                .Select(thing => ($"object {thing.arrangeNo}", thing.xPosition, thing.yPosition, thing.zPosition)),
            .. data
                .mainQuests.Where(quest => quest.targetContinentId == continent)
                .Select(quest => (quest.titleKey, quest.targetXPosition, quest.targetYPosition, quest.targetZPosition)),
            .. data
                .mainQuestDungeons.Where(dungeon => dungeon.sceneName == scene)
                .Select(dungeon => (dungeon.nameKey, dungeon.startXPosition, dungeon.startYPosition, dungeon.startZPosition)),
            .. from step in data.mainQuestDungeonSteps
            where dungeons.Contains(step.dungeonId)
            select ($"{step.targetContentKey}", step.targetXPosition, step.targetYPosition, step.targetZPosition),
            .. Wildlife
                .Herds.Where(herd => herd.ContinentId == continent)
                .Select(herd => ($"herd of {herd.MonsterId}", herd.Center.X, herd.Center.Y, herd.Center.Z)),
            .. from wave in Wildlife.Waves
            where dungeons.Contains(wave.DungeonId)
            from spot in wave.Spots
            select ($"wave {wave.Step}", spot.X, spot.Y, spot.Z),
        ];
        // A spot may be off the ground by .05 at most: at a ground height of 3, a y of 3.04 passes
        // and 3.06 is a fault. The message gives the true height, ready to be copied into the
        // table.
        var faults = string.Join(
            "\n",
            spots
                .Where(spot => !place.Walkable(spot.X, spot.Z) || Math.Abs(place.At(spot.X, spot.Z) - spot.Y) > .05f)
            .Select(spot =>
                $"{spot.Who}: the ground at {spot.X}, {spot.Z} is {place.At(spot.X, spot.Z):0.00}{(place.Walkable(spot.X, spot.Z) ? "" : " and not walkable")}"
            )
    );
        // The text is passed as the message so that a failure prints the whole list.
        Assert.True(faults == "", faults);

        // A hunter must be able to come close: the monsters of a herd appear anywhere around its centre.
        var closed = from herd in Wildlife.Herds
                     where herd.ContinentId == continent
                     from at in Around(herd)
                     let ground = place.At(at.X, at.Y)
                     where !place.Walkable(at.X, at.Y) || Math.Abs(ground - herd.Center.Y) > 4 || !IsOpen(herd, new(at.X, ground, at.Y))
                     select $"herd of {herd.MonsterId}: nobody can get to {at}";
        // The query runs only now. A point is closed if it isn't walkable, lies more than 4 above
        // or below the centre, or has no complete path from the centre.
        Assert.Equal([], closed);

        // The corners of the path go into a list that is thrown away, as only the status counts.
        bool IsOpen(Herd herd, Vector3 to) =>
            new PathFinder().Find(mesh, new Vector3(herd.Center.X, herd.Center.Y, herd.Center.Z), to, []) == PathStatus.Complete;
    }

    [Theory]
    [InlineData("village", -40, 25, -44, 26, false)] // over the fence to the mill
    [InlineData("village", -35, 30, -40, 32, true)] // through its gate
    [InlineData("gorge", 24.7f, 6.2f, 22, 4, false)] // through the cloth of a tent
    [InlineData("gorge", 19.3f, 1.8f, 22, 4, true)] // through its doorway
    [InlineData("pass", 16.9f, 89, 18.3f, 92.8f, false)] // through a post of the gate that is walled up
    public void People_walk_through_gates_but_not_through_fences(string name, float x, float z, float toX, float toZ, bool isOpen)
    {
        var (place, mesh) = (Engine.Art.Library.OfContent().Place(name), Engine.Art.Library.OfContent().Space(name).Mesh);
        // Raycast is true if something stops the straight line, so its result is turned round. A
        // path search would not do here, since it could find a way round the fence. The start is
        // first moved to the nearest point of the mesh within 1.
        Assert.Equal(isOpen, !mesh.Raycast(mesh.Nearest(place.On(x, z), 1), place.On(toX, toZ), out _));
    }

    /// <summary>It would throw passing heroes off their carts. Everybody takes these ways, at the level at which the land opens.</summary>
    [Theory]
    [MemberData(nameof(Lands.All), MemberType = typeof(Lands))]
    public void No_way_between_gates_and_people_leads_past_an_elite_monster(int continent, string name)
    {
        var (data, mesh) = (World.Build(), Engine.Art.Library.OfContent().Space(name).Mesh);
        var gates = data.portals.Where(gate => gate.continentId == continent)
            .Select(gate => (Name: gate.nameKey, At: new Vector3(gate.exitXPosition, gate.exitYPosition, gate.exitZPosition)));
        var people = data.npcs.Where(npc => npc.continentId == continent)
            .Select(npc => (Name: npc.nameKey, At: new Vector3(npc.xPosition, npc.yPosition, npc.zPosition)));
        // An elite monster belongs to a land through its category, and its sight comes from the
        // monster it is shown as. Ways start at gates and lead to the other gates and to people;
        // distances are measured flat, without height.
        var met = from beast in data.eliteMonsterMasters
                  where data.eliteMonsterCategories.First(land => land.categoryId == beast.categoryId).continentId == continent
                  let lair = new Vector2(beast.xPosition, beast.zPosition)
                  let sight = data.monsters.First(monster => monster.monsterId == beast.displayMonsterId).visibilityRange
                  from gate in gates
                  from goal in gates.Concat(people)
                  where gate != goal && Way(gate.At, goal.At).Exists(at => Vector2.Distance(at, lair) < sight)
                  select $"{beast.nameKey} sees who goes from {gate.Name} to {goal.Name}";
        Assert.Equal([], met);

        // A point for every metre.
        List<Vector2> Way(Vector3 from, Vector3 to)
        {
            var corners = new List<Vector3>();
            new PathFinder().Find(mesh, from, to, corners);
            // A leg of 2.5 m gives (int)2.5 + 1 = 3 points, at 0, 1 and 2 m, and the next leg goes
            // on from its end. The Max keeps a leg of length 0 from dividing 0 by 0, which would
            // give a point that is not a number.
            return
            [
                .. corners.Zip(corners.Skip(1)).SelectMany(leg =>
                    Enumerable.Range(0, (int)Vector3.Distance(leg.First, leg.Second) + 1)
                        .Select(metre => Vector3.Lerp(leg.First, leg.Second, metre / Math.Max(1, Vector3.Distance(leg.First, leg.Second))))
                ).Select(at => new Vector2(at.X, at.Z)),
            ];
        }
    }

    /// <summary>
    /// Gives 3 rings of 16 points, 48 in all. With a radius of 10 the rings lie at 5, 8 and 10, and
    /// neighbouring points are 22.5 degrees apart. The Y of these vectors is the z of the world.
    /// </summary>
    static IEnumerable<Vector2> Around(Herd herd) =>
        from ring in new[] { .5f, .8f, 1 }
        from angle in Enumerable.Range(0, 16)
        select new Vector2(herd.Center.X, herd.Center.Z)
            + herd.Radius * ring * new Vector2(MathF.Cos(angle * MathF.Tau / 16), MathF.Sin(angle * MathF.Tau / 16));

    /// <summary>How many records of each type the store holds, whatever other record they belong to.</summary>
    static Dictionary<Type, int> Records()
    {
        // Compares by reference: two records with equal values count as two, while a record
        // reached by several ways counts once. This also ends the walk when records refer to each
        // other in a circle.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        // The walk starts at the store and follows non-public instance fields whose declared type
        // is a class. A record held just in a field of an interface type would not be found, nor
        // one inside a collection within another collection, since only objects whose type name
        // starts with Cs are opened.
        var open = new Stack<object>([CsGameData.Instance]);
        while (open.TryPop(out var owner))
            foreach (
                var field in owner
                    .GetType()
                    .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                    .Where(field => field.FieldType.IsClass)
            )
                foreach (
                    var record in field.GetValue(owner) switch
                    {
                        IDictionary map => map.Values,
                        ICollection list => list,
                        { } one => new[] { one },
                        null => Array.Empty<object>(),
                    }
                )
                    if (record.GetType().Name.StartsWith("Cs") && seen.Add(record))
                        open.Push(record);
        return seen.GroupBy(record => record.GetType()).ToDictionary(group => group.Key, group => group.Count());
    }

    /// <summary>
    /// Sums the records of the types marked with a RowAttribute for this row type, so several
    /// record types may share a table. The name is compared by its start because the name of a
    /// generic type ends with the number of its type parameters. No marked type gives 0.
    /// </summary>
    static int Count(Dictionary<Type, int> records, Type row) => records.Where(record => record.Key.GetCustomAttributes()
        .Any(mark =>
            mark.GetType() is { IsGenericType: true } type
            && type.Name.StartsWith("RowAttribute")
            && type.GenericTypeArguments[0] == row
        )
)
.Sum(record => record.Value);
}
