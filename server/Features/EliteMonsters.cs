/*
 * Keeps one current elite monster for each row of eliteMonsterMasters and counts the kills that
 * strengthen a hero. Watch compares the last due hour with the Hour of the entry in _beasts and
 * calls Appear when they differ, which replaces the old beast with a randomly picked one. Killed
 * marks the beast as gone, notes its hour in the world's Slain and hands over to Score. Score
 * raises the count in the hero's Trophies, from which Strengthen derives the bonus. IsOut tells
 * whether a beast stands in the world, and Login, Appear and Killed go by it.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Elite monsters of the continents. Each appears at set hours, in one of several strengths, and stays until it is killed or the next one
/// comes. Killing them makes a hero permanently stronger.
/// </summary>
[StoredAs("Elites")]
sealed class EliteMonsters : Rules
{
    /// <summary>The latest one of each kind.</summary>
    readonly Dictionary<int, Beast> _beasts = [];

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.heroEliteMonsterKills =
        [
            .. hero.Peek<Trophies>().Kills.Select(kill => new PDHeroEliteMonsterKill { eliteMonsterId = kill.Key, killCount = kill.Value }),
        ];
        login.spawnedEliteMonsters = [.. _beasts.Values.Where(beast => beast.IsOut).Select(beast => beast.Row.eliteMonsterId)];
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        // The highest step reached counts alone, not the sum of the steps, and LastOrDefault finds
        // it only if the rows come in ascending killCount. With steps at 10 and 50, a hero with 30
        // kills gets the value of step 10, and one with 9 kills gets nothing.
        foreach (var (id, kills) in hero.Peek<Trophies>().Kills)
            if (Data.One(Data.Rows.eliteMonsters, row => row.eliteMonsterId, id) is { } beast
                && Data.Many(Data.Rows.eliteMonsterKillAttrValues, row => row.eliteMonsterId, id)
                    .LastOrDefault(step => step.killCount <= kills)
                    is { } step
            )
                attrs.Add(beast.attrId, Data.AttrValue(step.attrValueId));
    }

    [Every(1)]
    void Watch()
    {
        // After a start _beasts is empty, so the null Hour of the missing entry differs from the
        // due hour and the beast appears at once.
        foreach (var master in Data.Rows.eliteMonsterMasters ?? [])
            if (LastHourOf(master) is { } hour && _beasts.GetValueOrDefault(master.eliteMonsterMasterId)?.Hour != hour)
                Appear(master, hour);
    }

    /// <summary>When this one last appeared, or should have. Before the first hour of the day, that is yesterday's last hour.</summary>
    DateTime? LastHourOf(WPDEliteMonsterMaster master)
    {
        var hours = Data.Many(Data.Rows.eliteMonsterSpawnSchedules, row => row.eliteMonsterMasterId, master.eliteMonsterMasterId);
        if (hours.Count == 0)
            return null;
        // Needs the rows in ascending spawnTime. With 36000 and 72000, 12:00 gives today at 10:00,
        // while 09:00 matches no row and gives yesterday at 20:00.
        return hours.LastOrDefault(row => Today.AddSeconds(row.spawnTime) <= Now.DateTime) is { } hour
            ? Today.AddSeconds(hour.spawnTime)
            : Today.AddDays(-1).AddSeconds(hours[^1].spawnTime);
    }

    void Appear(WPDEliteMonsterMaster master, DateTime hour)
    {
        var id = master.eliteMonsterMasterId;
        if (_beasts.GetValueOrDefault(id) is { IsOut: true } old)
        {
            The<Monsters>().Remove(old.Monster);
            Vanish(old);
        }
        var row = PickOf(Data.Many(Data.Rows.eliteMonsters, row => row.eliteMonsterMasterId, id));
        // The entry is stored even if the beast stays away, because its Hour keeps Watch from
        // calling Appear again at the next check. The key has to be the same text that Killed
        // writes.
        var beast = _beasts[id] = new(hour, row, Make(master, row))
        {
            IsOut = !Game.World.Peek<Slain>().Hours.Contains((id, hour).ToString()),
        };
        if (!beast.IsOut)
            return; // it was killed before a restart of the server
        beast.Monster.Place.Monsters[beast.Monster.InstanceId] = beast.Monster;
        Tell(beast.Monster.Place.Notice(beast.Monster), new SEBMonsterSpawnEventBody { monster = beast.Monster.Seen() });
        Tell(All, new SEBEliteMonsterSpawnEventBody { eliteMonsterId = row.eliteMonsterId });
    }

    Monster Make(WPDEliteMonsterMaster master, WPDEliteMonster row)
    {
        var continent = Data.One(Data.Rows.eliteMonsterCategories, category => category.categoryId, master.categoryId)?.continentId ?? 0;
        return new(
            Game.NewId(),
            Data.Arranged(row.monsterArrangeId) ?? throw Refuse(Refusal.Fault),
            The<Continents>().PlaceOf(continent, 0),
            new(master.xPosition, master.yPosition, master.zPosition), MonsterInstanceType.ContinentEliteMonster, GradeOf(row).Strength)
        {
            HomeRotationY = master.yRotation,
            Detail = record => ((PDContinentEliteMonsterInstance)record).eliteMonsterId = row.eliteMonsterId,
        };
    }

    /// <summary>Picks one at random. The strong ones are rarer.</summary>
    public WPDEliteMonster PickOf(IReadOnlyList<WPDEliteMonster> beasts) => Pick(beasts, row => GradeOf(row).Weight);

    public static float StrengthOf(WPDEliteMonster row) => GradeOf(row).Strength;

    /// <summary>
    /// Grades count from 1 and the array from 0. A starGrade outside the table takes the nearest
    /// end: with five grades, 0 gives the first and 7 the fifth.
    /// </summary>
    static (float Strength, int Weight) GradeOf(WPDEliteMonster row) =>
        EliteMonsterFacts.Grades[Math.Clamp(row.starGrade, 1, EliteMonsterFacts.Grades.Length) - 1];

    public override void Killed(Hero hero, Monster monster)
    {
        if (_beasts.Values.FirstOrDefault(beast => beast.Monster == monster) is not { } beast)
            return;
        // If the same monster is reported again for another hero, it is neither announced nor
        // noted twice, but the kill still scores.
        if (beast.IsOut)
        {
            Vanish(beast);
            var hours = Game.World.State<Slain>().Hours;
            hours.Add((beast.Row.eliteMonsterMasterId, beast.Hour).ToString());
            // Drops the oldest notes and keeps as many as there are kinds, so the list can't grow:
            // with 3 kinds, a fourth note pushes out the first.
            hours.RemoveRange(0, Math.Max(0, hours.Count - _beasts.Count));
        }
        Score(hero, beast.Row.eliteMonsterId);
    }

    /// <summary>Counts a kill, including those in dungeons.</summary>
    public void Score(Hero hero, int eliteMonsterId)
    {
        // The count goes up before Refresh is called, so that the maxHP sent below can include the
        // new kill.
        var kills = hero.State<Trophies>().Kills;
        kills[eliteMonsterId] = kills.GetValueOrDefault(eliteMonsterId) + 1;
        Tell(
            hero,
            new SEBEliteMonsterKillCountUpdatedEventBody
            {
                eliteMonsterId = eliteMonsterId,
                killCount = kills[eliteMonsterId],
                maxHP = The<Growth>().Refresh(hero).MaxHp,
            }
        );
    }

    void Vanish(Beast beast)
    {
        beast.IsOut = false;
        Tell(All, new SEBEliteMonsterRemovedEventBody { eliteMonsterId = beast.Row.eliteMonsterId });
    }

    sealed record Beast(DateTime Hour, WPDEliteMonster Row, Monster Monster)
    {
        public bool IsOut;
    }

    sealed class Trophies
    {
        public Dictionary<int, int> Kills = [];
    }

    /// <summary>The kills that no restart may undo, each with its hour.</summary>
    sealed class Slain
    {
        public List<string> Hours = [];
    }
}
