using ClientCommon;
using SampleWorld;
using Server;

namespace Story;

/// <summary>Makes a hero older in the saved world: by the server's own rules, he gets and wears the gear of that level.</summary>
sealed class Life(Game game)
{
    const int StagLevel = 4, SnowStagLevel = 23, WingLevel = 16, CreatureLevel = 18;

    /// <summary>The client's lessons, which would cover the game in a picture.</summary>
    static readonly string[] s_lessons = ["OpenContents", "FirstStart", "Attainment", "Cart", "MainGearEnchant", "Dialog", "Interaction"];

    /// <param name="data">the program's data folder, with one hero in it</param>
    public static void Prepare(string data, Evening evening)
    {
        using var game = new Game(new GameSetup(new Store(Path.Combine(data, "server")), World.Build()) { Log = Console.Error.WriteLine });
        var hero = game.People.Heroes.Single();
        game.Run(() => new Life(game).Grow(hero, evening));
        File.AppendAllLines(
            Path.Combine(data, "client/settings.jsonl"),
            s_lessons.Select(lesson => $$"""{"Key":"{{hero.Id}}{{lesson}}","Int":0}""")
        );
    }

    void Grow(Hero hero, Evening evening)
    {
        var sheet = hero.Sheet;
        (sheet.JobId, sheet.Gold) = (evening.Job, 900 * evening.Level);
        if (evening.Level > 1)
        {
            (sheet.Level, sheet.Exp) = (evening.Level - 1, Numbers.NextLevelExp(evening.Level - 1) - 1);
            game.The<Growth>().Gain(hero, 1);
        }
        var story = hero.State<MainQuests.Story>();
        (story.No, story.IsCompleted) = evening.IsUnderWay ? (evening.Quest, false) : (evening.Quest - 1, evening.Quest > 1);
        (sheet.ContinentId, sheet.Position, sheet.RotationY) = (
            evening.Land,
            new(evening.At.X, evening.At.Y, evening.At.Z),
            evening.At.Yaw
        );
        sheet.ContinentNationId = game.Data.Continent(evening.Land)!.isNationTerritory ? sheet.NationId : 0;
        Dress(hero, evening);
        sheet.Hp = game.The<Growth>().MaxHpOf(hero);
        hero.State<Rest.Bed>().Since = game.Clock.GetLocalNow(); // otherwise, the first thing he sees is how well he has slept
    }

    void Dress(Hero hero, Evening evening)
    {
        var (level, bag) = (evening.Level, game.The<Inventory>());
        // The newest weapon and armour for his level, as the story gives them.
        var known = game.Data.Rows.mainGears.Where(row => row.jobId == evening.Job && game.Data.LevelOf(row) <= level);
        foreach (
            var piece in known
                .GroupBy(row => row.mainGearType)
                .Select(kind => kind.OrderByDescending(row => row.tier).ThenBy(row => row.grade).First())
        )
            Do(
                hero,
                new MainGearEquipCommandBody { heroMainGearId = game.The<MainGears>().Give(hero, piece.mainGearId, owned: true, 0).Gear.id }
            );
        bag.Give(hero, Ids.Item.SmallPotion, 40, owned: true, 0);
        if (level >= StagLevel) Ride(hero, level >= SnowStagLevel ? Ids.Mount.SnowStag : Ids.Mount.Stag);
        if (level >= WingLevel) Do(hero, new WingEquipCommandBody { wingId = 1 });
        if (level >= CreatureLevel)
        {
            var egg = bag.Give(hero, CreatureFacts.Egg, 1, owned: true, 0)[0].index;
            var hatched = (CreatureEggUseResponseBody)Do(hero, new CreatureEggUseCommandBody { slotIndex = egg })!;
            Do(hero, new CreatureParticipateCommandBody { instanceId = hatched.addedHeroCreatures[0].instanceId });
        }
        if (evening.Costume > 0)
        {
            Do(
                hero,
                new CostumeItemUseCommandBody
                {
                    slotIndex = bag.Give(hero, CostumeFacts.CostumeItem + evening.Costume, 1, owned: true, 0)[0].index,
                }
            );
            Do(hero, new CostumeEquipCommandBody { costumeId = evening.Costume });
        }
    }

    void Ride(Hero hero, int mount)
    {
        game.The<Mounts>().Give(hero, mount);
        Do(hero, new MountEquipCommandBody { mountId = mount });
    }

    /// <summary>Runs a command as if the hero's client had sent it.</summary>
    object? Do(Hero hero, CommandBody command) =>
        game.RuleOf(Enum.Parse<ClientCommandName>(command.GetType().Name[..^"CommandBody".Length]))!.Run(hero, command);
}
