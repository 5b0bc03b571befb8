using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>A monster in a place.</summary>
public sealed class Monster(WPDMonster row, Place place, PDVector3 home)
{
    static long _lastId;

    public long InstanceId { get; } = Interlocked.Increment(ref _lastId);
    public WPDMonster Row => row;
    public Place Place => place;
    public PDVector3 Home { get; } = home;
    public PDVector3 Position { get; set; } = home;
    public float RotationY { get; set; }
    public int Hp { get; set; } = row.maxHp;

    /// <summary>The hero whose client moves it, and whether it is after that hero.</summary>
    public Hero? Owner { get; set; }
    public MonsterOwnerType OwnerType { get; set; }

    /// <summary>On its way home it takes no notice of anybody.</summary>
    public DateTimeOffset HomeAt { get; set; }
    public DateTimeOffset NextCast { get; set; }

    /// <summary>Who has hurt it since it was last at peace.</summary>
    public HashSet<Hero> Foes { get; } = [];

    public PDMonsterInstance Seen() => new PDContinentMonsterInstance
    {
        instanceId = InstanceId,
        monsterId = row.monsterId,
        maxHP = row.maxHp,
        hp = Hp,
        maxMentalStrength = row.mentalStrength,
        mentalStrength = row.mentalStrength,
        spawnedPosition = Home,
        position = Position,
        rotationY = RotationY,
        ownerId = Owner?.Id ?? default,
        ownerType = OwnerType,
        isReturnMode = HomeAt != default,
    };
}

/// <summary>
/// The monsters of the continents: where they live, whom they notice and attack. They walk on the client of the hero
/// that owns them; the rules here decide who that is, and every hit.
/// </summary>
sealed class Monsters : Rules
{
    /// <summary>One row of the map's monsters stands for a pack of this size, spread this far.</summary>
    const int PackSize = 4;
    const float PackRadius = 7;

    static readonly TimeSpan Respawn = TimeSpan.FromSeconds(12);

    readonly HashSet<Place> _settled = [];
    readonly PriorityQueue<(WPDMonster Row, Place Place, PDVector3 Home), DateTimeOffset> _reborn = new();

    public override void Arrived(Hero hero, Place place)
    {
        if (!_settled.Add(place))
            return;
        foreach (var (row, centre) in SpotsOf(place.ContinentId))
            for (var i = 0; i < SizeOf(row); i++)
                Add(new Monster(row, place, Random.Near(centre, PackRadius)));
    }

    /// <summary>A hero that leaves is forgotten by those that were after it.</summary>
    public override void Logout(Hero hero)
    {
        foreach (var monster in _settled.SelectMany(place => place.Monsters.Values))
            monster.Foes.Remove(hero);
    }

    void MonsterMove(Hero hero, CEBMonsterMoveEventBody move)
    {
        if (hero.Place?.Monsters.GetValueOrDefault(move.instanceId) is not { } monster || monster.Owner != hero || !move.position.IsFinite())
            return;
        (monster.Position, monster.RotationY) = (move.position, move.rotationY);
        Tell(monster.Place.Around(monster).Where(other => other != hero), new SEBMonsterMoveEventBody { instanceId = move.instanceId, position = move.position, rotationY = move.rotationY });
    }

    /// <summary>A hit by a hero. The killers' features hear of the kill.</summary>
    public void Hurt(Monster monster, Hero hero, int damage)
    {
        monster.Hp = Math.Max(0, monster.Hp - damage);
        monster.Foes.Add(hero);
        if (monster.Hp > 0)
            return;
        monster.Place.Forget(monster);
        _reborn.Enqueue((monster.Row, monster.Place, monster.Home), Now + Respawn);
        foreach (var killer in InParty(hero).Where(member => member == hero || monster.Foes.Contains(member)))
            foreach (var feature in Game.Features)
                feature.Killed(killer, monster);
    }

    [Every(0.25)]
    void Live()
    {
        while (_reborn.TryPeek(out var born, out var due) && due <= Now)
        {
            _reborn.Dequeue();
            var monster = Add(new Monster(born.Row, born.Place, born.Home));
            Tell(born.Place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
        }
        foreach (var place in _settled.Where(place => place.Heroes.Count > 0))
            foreach (var monster in place.Monsters.Values)
                Act(monster);
    }

    void Act(Monster monster)
    {
        var near = monster.Place.Around(monster).ToArray();
        if (monster.HomeAt != default)
            WalkHome(monster, near);
        else if (monster.OwnerType == MonsterOwnerType.Target && !IsPrey(monster, monster.Owner!))
            GiveUp(monster, near);
        else if (near.Where(hero => IsPrey(monster, hero) && Notices(monster, hero)).MinBy(hero => hero.Position.DistanceTo(monster.Position)) is { } prey)
            Chase(monster, monster.OwnerType == MonsterOwnerType.Target ? monster.Owner! : prey, near);
        else if (monster.OwnerType != MonsterOwnerType.Target && !near.Contains(monster.Owner))
            Own(monster, near.FirstOrDefault(), near.Length > 0 ? MonsterOwnerType.Controller : MonsterOwnerType.None, near);
        if (monster.OwnerType == MonsterOwnerType.Target)
            The<Battle>().Attack(monster, monster.Owner!);
    }

    static bool Notices(Monster monster, Hero hero) =>
        monster.Foes.Contains(hero) || hero.Position.DistanceTo(monster.Position) <= monster.Row.visibilityRange;

    static bool IsPrey(Monster monster, Hero hero) =>
        monster.Row.attackEnabled && hero.Place == monster.Place && hero.Peek<HeroSheet>().Hp > 0
        && hero.Position.DistanceTo(monster.Home) <= monster.Row.activeAreaRadius + monster.Row.visibilityRange;

    void Chase(Monster monster, Hero prey, Hero[] near)
    {
        if (monster.Owner != prey || monster.OwnerType != MonsterOwnerType.Target)
            Own(monster, prey, MonsterOwnerType.Target, near);
    }

    void GiveUp(Monster monster, Hero[] near)
    {
        monster.Foes.Clear();
        Own(monster, null, MonsterOwnerType.None, near);
        monster.HomeAt = Now + TimeSpan.FromSeconds(monster.Position.DistanceTo(monster.Home) / Math.Max(1, monster.Row.battleMoveSpeed / 100));
        Tell(near, new SEBMonsterReturnModeChangedEventBody { instanceId = monster.InstanceId, isReturnMode = true });
    }

    void WalkHome(Monster monster, Hero[] near)
    {
        if (Now < monster.HomeAt)
            return;
        (monster.HomeAt, monster.Position, monster.Hp) = (default, monster.Home, monster.Row.maxHp);
        Tell(near, new SEBMonsterReturnModeChangedEventBody { instanceId = monster.InstanceId });
        Tell(near, new SEBMonsterHpRestoredEventBody { monsterInstanceId = monster.InstanceId, hp = monster.Hp });
    }

    void Own(Monster monster, Hero? owner, MonsterOwnerType type, Hero[] near)
    {
        if ((monster.Owner, monster.OwnerType) == (owner, type))
            return;
        (monster.Owner, monster.OwnerType) = (owner, type);
        Tell(near, new SEBMonsterOwnershipChangeEventBody { instanceId = monster.InstanceId, ownerId = owner?.Id ?? default, ownerType = type });
    }

    /// <summary>Of a monster that a quest wants once there is only one.</summary>
    int SizeOf(WPDMonster row) =>
        (Data.Rows.mainQuests ?? []).Any(quest => quest.targetMonsterId == row.monsterId && quest.targetCount == 1) ? 1 : PackSize;

    static Monster Add(Monster monster) => monster.Place.Monsters[monster.InstanceId] = monster;

    /// <summary>The monsters on the map, and those that a quest sends heroes to without the map showing them.</summary>
    IEnumerable<(WPDMonster Row, PDVector3 Centre)> SpotsOf(int continentId)
    {
        var shown = (Data.Rows.continentMapMonsters ?? []).Where(row => row.continentId == continentId).ToArray();
        var wanted = (Data.Rows.mainQuests ?? []).Where(quest => quest.targetContinentId == continentId && shown.All(row => row.monsterId != quest.targetMonsterId));
        return shown.Select(row => (row.monsterId, new PDVector3(row.xPosition, row.yPosition, row.zPosition)))
            .Concat(wanted.Select(quest => (quest.targetMonsterId, new PDVector3(quest.targetXPosition, quest.targetYPosition, quest.targetZPosition))))
            .Select(spot => (Data.Monster(spot.Item1)!, spot.Item2))
            .Where(spot => spot.Item1 is { maxHp: > 0 });
    }
}
