using System.Text.RegularExpressions;
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>
/// Checks the entrances of all dungeons, including those of new kinds: a veteran gets in, but not if the hero's level is too low, or if it
/// has fallen, is in another dungeon or has no stamina.
/// </summary>
public sealed class DungeonDoorTests : BraveWorld
{
    /// <summary>The lairs require no level, the story has already checked it, and the others cost no stamina.</summary>
    static readonly string[] s_open =
    [
        "tired: AnkouTomb",
        "tired: ArtifactRoom",
        "tired: MainQuestDungeon",
        "tired: RuinsReclaim",
        "tired: TradeShip",
        "tired: UndergroundMaze",
        "tired: WarMemory",
        "young: EliteDungeon",
        "young: MainQuestDungeon",
    ];

    int _guests;

    [Fact]
    public void Every_dungeon_refuses_heroes_who_may_not_enter()
    {
        (string Who, Action<Hero> Make)[] refused =
        [
            ("young", hero => hero.Sheet.Level = 1),
            ("fallen", hero => hero.Sheet.Hp = 0),
            ("elsewhere", hero => hero.Place = new Place(Game)),
            ("tired", hero => Game.The<Staminas>().Spend(hero, Game.The<Staminas>().Of(hero), 0)),
        ];
        var passed = (from door in typeof(CommandBody).Assembly.GetTypes()
                      let name = Regex.Match(door.Name, "^(ContinentExitFor)?(.+?)(?(1)Enter|MatchingStart)CommandBody$").Groups[2].Value
                      where name != "" && Passes(door, _ => { }) // some require more than a veteran has
                      from guest in refused
                      where Passes(door, guest.Make)
                      select $"{guest.Who}: {name}").ToArray();
        var faults = string.Join(", ", passed.Except(s_open));
        Assert.True(faults == "", $"These dungeons let in heroes who may not enter, see Runs.Admit: {faults}");
        Assert.Empty(s_open.Except(passed));
    }

    bool Passes(Type door, Action<Hero> make)
    {
        var (guest, command) = (Veteran($"Guest{++_guests}"), (CommandBody)Activator.CreateInstance(door)!);
        foreach (var choice in door.GetFields().Where(field => field.FieldType == typeof(int)))
            choice.SetValue(command, 1);
        Change(guest, hero => hero.State<MainQuests.Story>().No = Data.mainQuests.Last(quest => quest.targetDungeonId > 0).mainQuestNo);
        Change(guest, make);
        return guest.CodeOf(command) == 0;
    }
}
