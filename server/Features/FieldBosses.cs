/*
 * Brings all field bosses into the world when a scheduled period begins and takes the survivors
 * away after their lifetime or at the end of the period. Watch detects the change by comparing the
 * current period's start with _hours, then calls Clear and Begin. Defeated calls Fell, which notes
 * the kill in the world's Felled, and rewards the helpers through Reward. Begin reads Felled so
 * that a restart within the period doesn't revive a dead boss.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Field bosses, which wander through the lands at set hours. When one falls, everybody nearby who helped gets loot.</summary>
sealed class FieldBosses : Rules
{
    /// <summary>The latest one of each kind.</summary>
    readonly Dictionary<int, Giant> _giants = [];

    /// <summary>
    /// Start of the period now running, or null between periods. It also serves Fell as the mark
    /// under which kills are noted.
    /// </summary>
    DateTime? _hours;

    WPDFieldBossEvent Event => Data.Rows.fieldBossEvent;

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.spawnedFieldBosses = [.. _giants.Values.Where(giant => giant.IsOut).Select(giant => giant.Row.fieldBossId)];

    [Every(1)]
    void Watch()
    {
        var now = (Now.DateTime - Today).TotalSeconds;
        // The start belongs to the period and the end doesn't: from 43200 to 46800, 12:00:00 is
        // inside and 13:00:00 outside.
        var hours = (Data.Rows.fieldBossEventSchedules ?? []).FirstOrDefault(row => row.startTime <= now && now < row.endTime) is { } row
            ? Today.AddSeconds(row.startTime)
            : (DateTime?)null;
        // Also true when one period follows another directly. Then the end is announced before the
        // new start.
        if (hours != _hours)
        {
            if (_hours != null)
                Tell(All, new SEBFieldBossEventEndedEventBody());
            Clear();
            _hours = hours;
            if (hours is { } start)
                Begin(start);
        }
        else if (hours is { } since && since.AddSeconds(Event.fieldBossLifetime) <= Now.DateTime)
            Clear();
    }

    /// <summary>A boss killed in these hours stays away, even after a restart of the server.</summary>
    void Begin(DateTime start)
    {
        foreach (var row in Data.Rows.fieldBosss ?? [])
        {
            // Dead bosses get an entry too, but with IsOut false they are neither placed nor
            // listed at login.
            var giant = _giants[row.fieldBossId] = new(row, Make(row))
            {
                IsOut = !(Game.World.Peek<Felled>() is { } fallen && fallen.Since == start && fallen.Ids.Contains(row.fieldBossId)),
            };
            if (!giant.IsOut)
                continue;
            giant.Monster.Place.Monsters[giant.Monster.InstanceId] = giant.Monster;
            Tell(giant.Monster.Place.Notice(giant.Monster), new SEBMonsterSpawnEventBody { monster = giant.Monster.Seen() });
        }
        Tell(All, new SEBFieldBossEventStartedEventBody());
    }

    void Clear()
    {
        // Safe to call at each check once the lifetime is over, because bosses that are already
        // gone are filtered out.
        foreach (var giant in _giants.Values.Where(giant => giant.IsOut))
        {
            giant.IsOut = false;
            The<Monsters>().Remove(giant.Monster);
        }
    }

    Monster Make(WPDFieldBoss row) =>
        new(Game.NewId(), Data.Arranged(row.monsterArrangeId) ?? throw Refuse(Refusal.Fault), The<Continents>().PlaceOf(row.continentId, 0),
            new(row.xPosition, row.yPosition, row.zPosition), MonsterInstanceType.FieldBossMonster)
        {
            HomeRotationY = row.yRotation,
        };

    /// <summary>Its loot is for everybody who has struck it and is still near.</summary>
    public override void Defeated(Monster monster, Hero by)
    {
        if (_giants.Values.FirstOrDefault(giant => giant.Monster == monster) is not { } giant)
            return;
        // Keeps a boss that is already gone from being noted and announced again.
        if (giant.IsOut)
            Fell(giant);
        foreach (
            var hero in monster.Foes.Where(hero =>
                hero.Place == monster.Place
                && hero.Position.DistanceTo(monster.Position) <= Event.rewardRadius
                && hero.Peek<HeroSheet>().Level >= Event.requiredHeroLevel
            )
        )
            Reward(hero, giant.Row.itemRewardId);
    }

    void Reward(Hero hero, long rewardId)
    {
        // The deed counts even if the reward id leads to no item, in which case nothing is handed
        // out or sent.
        Count(hero, Deed.FieldBoss);
        if (Data.ItemReward(rewardId) is { } prize)
            Tell(hero, new SEBFieldBossRewardLootedEventBody
            {
                booty = new PDItemBooty { id = prize.itemId, count = prize.itemCount, owned = prize.itemOwned },
                changedInventorySlots = The<Mails>().Hand(hero, [rewardId]),
            });
    }

    void Fell(Giant giant)
    {
        giant.IsOut = false;
        var fallen = Game.World.State<Felled>();
        // The first kill of a new period empties the list, so Ids holds kills of a single period.
        // It compares with the period's start, not with the time of the kill.
        if (fallen.Since != _hours)
            (fallen.Since, fallen.Ids) = (_hours, []);
        fallen.Ids.Add(giant.Row.fieldBossId);
        Tell(All, new SEBFieldBossDeadEventBody { fieldBossId = giant.Row.fieldBossId });
    }

    sealed record Giant(WPDFieldBoss Row, Monster Monster)
    {
        public bool IsOut;
    }

    /// <summary>The bosses killed in the period that began at this time.</summary>
    sealed class Felled
    {
        public DateTime? Since;
        public List<int> Ids = [];
    }
}
