/*
 * Sets up and scores a hero's solo fight against an elite monster. The entry command checks the
 * conditions, picks the monster and puts it to sleep in a new place before the run opens. Fill
 * shows it to the entering hero, StartStep wakes it, and Killed scores the kill and ends the run.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The lairs of the elite monsters. The hero fights one of them alone, and every few hours earns another attempt. A kill counts like one on
/// the continents.
/// </summary>
sealed class EliteDungeon : Runs
{
    WPDEliteDungeon Row => Data.Rows.eliteDungeon;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    /// <summary>
    /// Attempts grow through the day and start over at midnight. With a base of 2 and an interval
    /// of 14400 seconds, 10:00 gives 2 + 36000 / 14400 = 4, as the division drops the fraction.
    /// </summary>
    protected override int PlaysAllowed(Hero hero) =>
        Row.baseEnterCount + (int)(Now.DateTime - Today).TotalSeconds / Row.enterCountAddInterval;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyEliteDungeonPlayCount = PlaysOf(hero);

    void ContinentExitForEliteDungeonEnter(Hero hero, ContinentExitForEliteDungeonEnterCommandBody command)
    {
        var beasts = Data.Many(Data.Rows.eliteMonsters, row => row.eliteMonsterMasterId, command.eliteMonsterMasterId);
        // The interval is checked before RequireMeans because PlaysAllowed divides by it.
        Require(Row.enterCountAddInterval > 0 && beasts.Count > 0, 101);
        Require(hero.Place is { IsContinent: true } && hero.Sheet.Hp > 0, 102);
        RequireMeans(hero, Row, 102);
        var row = The<EliteMonsters>().PickOf(beasts);
        var run = new Hunt(new Place(Game), Row, row.eliteMonsterId);
        // The monster is added before Open, so that it is there when Fill lists the place's
        // monsters. It sleeps until StartStep and belongs to this hero alone.
        Add(
            run,
            new(
                Game.NewId(),
                Data.Arranged(row.monsterArrangeId)!,
                run.Place,
                new(Row.monsterXPosition, Row.monsterYPosition, Row.monsterZPosition),
            MonsterInstanceType.EliteDungeonMonster, EliteMonsters.StrengthOf(row) * EliteMonsterFacts.HealthAtHome)
            {
                OffenseFactor = EliteMonsterFacts.BlowsAtHome,
                HomeRotationY = Row.monsterYRotation,
                Hunts = true,
                Sleeps = true,
                Owner = hero,
                OwnerType = MonsterOwnerType.Controller,
                Detail = record =>
                {
                    (record.isExclusive, record.exclusiveHeroId, record.exclusiveHeroName) = (true, hero.Id, hero.Sheet.Name);
                    ((PDEliteDungeonMonsterInstance)record).eliteMonsterId = row.eliteMonsterId;
                },
            });
        Open(run, hero);
    }

    protected override void Fill(Run run, Hero hero, Body body)
    {
        if (body is EliteDungeonEnterResponseBody entry)
            entry.monsters = [.. run.Place.Monsters.Values.Select(monster => (PDEliteDungeonMonsterInstance)monster.Seen())];
    }

    protected override void StartStep(Run run)
    {
        foreach (var monster in run.Place.Monsters.Values)
            monster.Sleeps = false;
        Tell(run.Place.Heroes, new SEBEliteDungeonStartEventBody());
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Kills outside the run's own place are ignored, and so is one after the run is over,
        // which would otherwise score twice.
        if (RunOf<Hunt>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        The<EliteMonsters>().Score(hero, run.EliteMonsterId);
        End(run, "Clear");
    }

    /// <summary>
    /// Remembers which elite monster was picked, so that Killed can score it without asking the
    /// monster.
    /// </summary>
    sealed class Hunt(Place place, WPDEliteDungeon row, int eliteMonsterId) : Run(place, row)
    {
        public int EliteMonsterId => eliteMonsterId;
    }
}
