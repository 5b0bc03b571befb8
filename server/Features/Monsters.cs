using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>
/// The monsters of the continents: where they live, and whom they notice and attack. They are moved by the client of the hero who owns
/// them. The rules here decide who that is, and every hit.
/// </summary>
sealed class Monsters : Rules
{
    /// <summary>
    /// How many seconds of hits a monster takes from out of its reach without getting any closer, before it stops waiting for its leader.
    /// </summary>
    const double Patience = 5;

    /// <summary>Seconds between two decisions, and between two moves of a monster that the server leads.</summary>
    const float Step = .25f;

    /// <summary>How many seconds a wounded monster waits for a hero who has left the game. A broken line ends no fight.</summary>
    const double Memory = 60;

    readonly HashSet<Place> _alive = [];
    readonly PriorityQueue<(Herd Herd, Place Place), DateTimeOffset> _reborn = new();

    public override void Arrived(Hero hero, Place place)
    {
        if (_alive.Add(place) && place.IsContinent)
            foreach (var herd in Game.Wild.Herds.Where(herd => herd.ContinentId == place.ContinentId))
                for (var i = 0; i < herd.Count; i++)
                    Add(herd, place);
        // Nothing happens where nobody is, so what was after the hero when he left the game still is, however long ago that was.
        foreach (var monster in place.Monsters.Values.Where(one => one.OwnerType == MonsterOwnerType.Target && one.Owner == hero))
            if (place.IsContinent && (Now - monster.StruckAt).TotalSeconds > Memory)
                GiveUp(monster, place.Around(monster).ToArray());
    }

    /// <summary>Monsters forget a hero who leaves the game.</summary>
    public override void Logout(Hero hero)
    {
        foreach (var monster in _alive.SelectMany(place => place.Monsters.Values))
            monster.Foes.Remove(hero);
    }

    void MonsterMove(Hero hero, CEBMonsterMoveEventBody move)
    {
        if (
            hero.Place?.Monsters.GetValueOrDefault(move.instanceId) is not { } monster
            || monster.Owner != hero
            || monster.GoesAlone
            || !move.position.IsFinite()
            || !float.IsFinite(move.rotationY)
            || !monster.Way.Allows(monster.Position.DistanceTo(move.position) / Movement.Fastest, Now))
            return;
        // Counted twice, because the way around a tree is longer than a straight line.
        monster.KeptOff = Math.Max(
            0,
            monster.KeptOff - 2 * (monster.Position.DistanceTo(hero.Position) - move.position.DistanceTo(hero.Position)) / SpeedOf(monster)
        );
        (monster.Position, monster.RotationY) = (move.position, move.rotationY);
        Tell(
            monster.Place.Around(monster).Where(other => other != hero),
            new SEBMonsterMoveEventBody
            {
                instanceId = move.instanceId,
                position = move.position,
                rotationY = move.rotationY,
            }
        );
    }

    /// <summary>
    /// A hit by a hero or, without one, by a champion. The features are told if it kills. A monster that has just disappeared can't be
    /// killed any more, even if it was burning.
    /// </summary>
    public void Hurt(Monster monster, Hero? hero, int damage)
    {
        if (!monster.Place.Monsters.ContainsKey(monster.InstanceId))
            return;
        monster.Hp = Math.Max(0, monster.Hp - damage);
        if (hero != null)
            monster.Foes.Add(hero);
        if (monster.Hp > 0)
        {
            LosePatience(monster, hero);
            return;
        }
        monster.Slayer = hero;
        Bury(monster);
        var party = hero == null ? [] : InParty(hero);
        // Strangers have to stay, or a single blow would earn them a share of a boss while they go about other business.
        foreach (var helper in monster.Foes.Where(foe => monster.Place.IsInSight(monster, foe) || party.Contains(foe)).ToArray())
            foreach (var feature in Game.Features)
                feature.Killed(helper, monster);
        if (hero == null)
            return;
        foreach (var feature in Game.Features)
            feature.Defeated(monster, hero);
    }

    /// <summary>
    /// The client that leads a monster could keep it at a distance while somebody shoots at it. After a while it goes for the shooter,
    /// moved by the server.
    /// </summary>
    void LosePatience(Monster monster, Hero? hero)
    {
        var pause = Now - monster.StruckAt;
        monster.StruckAt = Now;
        if (hero == null || monster.OwnerType != MonsterOwnerType.Target || monster.GoesAlone || !monster.Row.moveEnabled)
            return;
        monster.KeptOff =
            The<Battle>().Reaches(monster, monster.Owner!) || The<AbnormalStates>().IsHeld(monster)
                ? 0
                : monster.KeptOff + Math.Min(1, pause.TotalSeconds);
        if (monster.KeptOff > Patience)
            Own(monster, hero, MonsterOwnerType.Target, monster.Place.Around(monster).ToArray(), goesAlone: true);
    }

    /// <summary>Removes a monster that hasn't been killed.</summary>
    public void Remove(Monster monster)
    {
        Tell(monster.Place.Around(monster).ToArray(), new SEBMonsterRemovedEventBody { monsterInstanceId = monster.InstanceId });
        Bury(monster);
    }

    void Bury(Monster monster)
    {
        monster.Place.Forget(monster);
        if (monster.Herd is { } herd)
            _reborn.Enqueue((herd, monster.Place), Now + TimeSpan.FromSeconds(herd.RespawnSeconds));
    }

    [Every(Step)]
    void Live()
    {
        while (_reborn.TryPeek(out var born, out var due) && due <= Now)
        {
            _reborn.Dequeue();
            if (Add(born.Herd, born.Place) is { } monster)
                Tell(born.Place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
        }
        _alive.RemoveWhere(place => !place.IsContinent && place.Heroes.Count == 0);
        foreach (var monster in _alive.Where(place => place.Heroes.Count > 0).SelectMany(place => place.Monsters.Values).ToArray())
            if (monster.DazedBy == null)
            {
                The<Battle>().Land(monster);
                Act(monster);
            }
            else if (monster.DazedUntil <= Now)
                Remove(monster);
    }

    void Act(Monster monster)
    {
        var near = monster.Place.Around(monster).ToArray();
        if (monster.Goal is { } goal)
        {
            if (!The<AbnormalStates>().IsHeld(monster))
                March(monster, goal, near);
            return;
        }
        if (monster.HomeAt != default)
            WalkHome(monster, near);
        else if (monster.OwnerType == MonsterOwnerType.Target && !(near.Contains(monster.Owner) && IsPrey(monster, monster.Owner!)))
        {
            // It only goes home to recover when nobody is left who has fought it.
            if (near.FirstOrDefault(hero => monster.Foes.Contains(hero) && IsPrey(monster, hero)) is { } other)
                Chase(monster, other, near);
            else
                GiveUp(monster, near);
        }
        else if (
            near.Where(hero => IsPrey(monster, hero) && Notices(monster, hero) && !The<AbnormalStates>().IsSpared(hero))
                .MinBy(hero => hero.Position.DistanceTo(monster.Position)) is
            { } prey
        )
            Chase(monster, monster.OwnerType == MonsterOwnerType.Target ? monster.Owner! : prey, near);
        else if (monster.OwnerType != MonsterOwnerType.Target && !near.Contains(monster.Owner))
            Own(monster, near.FirstOrDefault(), near.Length > 0 ? MonsterOwnerType.Controller : MonsterOwnerType.None, near);
        if (monster.OwnerType != MonsterOwnerType.Target)
            return;
        if (
            monster.GoesAlone
            && !The<Battle>().Reaches(monster, monster.Owner!)
            && !The<AbnormalStates>().IsHeld(monster)
            && !Pursue(monster, monster.Owner!, near)
        )
            GiveUp(monster, near);
        else
            The<Battle>().Attack(monster, monster.Owner!);
    }

    /// <summary>
    /// Moves a monster that no client leads toward a hero, around what is in its way. Returns false if it should give up because the way is
    /// long: then it recovers, so nobody gains by shooting across a river. Monsters that wouldn't recover go straight through.
    /// </summary>
    bool Pursue(Monster monster, Hero hero, Hero[] near)
    {
        var speed = SpeedOf(monster);
        var next =
            Game.Ground is { } ground && monster.Place.Scene is { } scene
                ? ground.Toward(hero.Position, monster.Position, scene, speed * Step)
                : hero.Position;
        if (next == null && !monster.Follows && !monster.KeepsWounds)
            return false;
        GoOn(monster, next ?? hero.Position, speed, near);
        return true;
    }

    /// <summary>The speed of its pursuit, in metres per second.</summary>
    static int SpeedOf(Monster monster) => Math.Max(1, monster.Row.battleMoveSpeed / 100);

    /// <summary>Moves a monster that no client leads. Without an owner, all clients let it walk.</summary>
    void March(Monster monster, PDVector3 goal, Hero[] near)
    {
        if (monster.OwnerType != MonsterOwnerType.Controller)
            Own(monster, null, MonsterOwnerType.Controller, near);
        if (GoOn(monster, goal, Math.Max(1, monster.Row.moveSpeed / 100f), near))
            return;
        Remove(monster);
        foreach (var feature in Game.Features)
            feature.Escaped(monster);
    }

    /// <summary>Moves a monster by the distance of one step. Returns false if it is nearly there.</summary>
    static bool Advance(Monster monster, PDVector3 goal, float speed)
    {
        var (left, step) = (monster.Position.DistanceTo(goal), speed * Step);
        if (left <= step)
            return false;
        var (from, part) = (monster.Position, step / left);
        monster.Position = new(from.x + (goal.x - from.x) * part, from.y + (goal.y - from.y) * part, from.z + (goal.z - from.z) * part);
        monster.RotationY = MathF.Atan2(goal.x - from.x, goal.z - from.z) * 180 / MathF.PI;
        return true;
    }

    /// <summary>Like <see cref="Advance"/>, but also tells the players nearby where the monster is now.</summary>
    bool GoOn(Monster monster, PDVector3 goal, float speed, Hero[] near)
    {
        if (!Advance(monster, goal, speed))
            return false;
        Tell(
            near,
            new SEBMonsterMoveEventBody
            {
                instanceId = monster.InstanceId,
                position = monster.Position,
                rotationY = monster.RotationY,
            }
        );
        return true;
    }

    static bool Notices(Monster monster, Hero hero) =>
        monster.Hunts || monster.Foes.Contains(hero) || hero.Position.DistanceTo(monster.Position) <= monster.Row.visibilityRange;

    bool IsPrey(Monster monster, Hero hero) =>
        monster.Row.attackEnabled
        && !monster.Sleeps
        && monster.IsFoeOf(hero)
        && hero.Place == monster.Place
        && hero.Peek<HeroSheet>().Hp > 0
        && (monster.Follows || hero.Position.DistanceTo(monster.Home) <= monster.Row.activeAreaRadius + monster.Row.visibilityRange)
        && !(monster.Herd != null && IsAmongPeople(hero) && !IsStruckBy(monster, hero));

    /// <summary>Whether the hero is near enough to somebody to talk. Herds leave such heroes alone, unless they are attacked.</summary>
    public bool IsAmongPeople(Hero hero) =>
        Data.Many(Data.Rows.npcs, npc => npc.continentId, hero.Place!.ContinentId).Any(npc => Transmissions.IsBeside(hero, npc));

    /// <summary>Whether a monster is after the hero.</summary>
    public bool IsHunted(Hero hero) =>
        hero.Place!.Monsters.Values.Any(monster => monster.OwnerType == MonsterOwnerType.Target && monster.Owner == hero);

    bool IsStruckBy(Monster monster, Hero hero) => monster.Foes.Contains(hero) && (Now - monster.StruckAt).TotalSeconds < Patience;

    void Chase(Monster monster, Hero prey, Hero[] near)
    {
        if (monster.Owner != prey || monster.OwnerType != MonsterOwnerType.Target)
            Own(monster, prey, MonsterOwnerType.Target, near);
    }

    void GiveUp(Monster monster, Hero[] near)
    {
        monster.Foes.Clear();
        Own(monster, null, MonsterOwnerType.None, near);
        if (monster.Hunts)
        {
            // A monster with a great blow recovers when nobody is left to fight, so it has to be beaten in one go.
            if (monster.NextGreatCast != default && !near.Any(hero => IsPrey(monster, hero)))
                Recover(monster, near);
            return;
        }
        // Clients show its last blow to the end before it sets out.
        var setsOutAt = Now > monster.NextCast ? Now : monster.NextCast;
        monster.HomeAt = setsOutAt + TimeSpan.FromSeconds(monster.Position.DistanceTo(monster.Home) / SpeedOf(monster));
        Tell(near, new SEBMonsterReturnModeChangedEventBody { instanceId = monster.InstanceId, isReturnMode = true });
    }

    /// <summary>Clients let it go home by themselves, but those who come by have to know how far it has got.</summary>
    void WalkHome(Monster monster, Hero[] near)
    {
        if (Now < monster.HomeAt)
        {
            if (Now >= monster.NextCast)
                Advance(monster, monster.Home, SpeedOf(monster));
            return;
        }
        (monster.HomeAt, monster.Position) = (default, monster.Home);
        Tell(near, new SEBMonsterReturnModeChangedEventBody { instanceId = monster.InstanceId });
        Recover(monster, near);
    }

    void Recover(Monster monster, Hero[] near)
    {
        monster.Hp = monster.KeepsWounds ? monster.Hp : monster.MaxHp;
        Tell(near, new SEBMonsterHpRestoredEventBody { monsterInstanceId = monster.InstanceId, hp = monster.Hp });
    }

    void Own(Monster monster, Hero? owner, MonsterOwnerType type, Hero[] near, bool goesAlone = false)
    {
        if ((monster.Owner, monster.OwnerType, monster.GoesAlone) == (owner, type, goesAlone))
            return;
        (monster.Owner, monster.OwnerType, monster.GoesAlone, monster.KeptOff) = (owner, type, goesAlone, 0);
        monster.Way.Allows(0, Now);
        Tell(
            near,
            new SEBMonsterOwnershipChangeEventBody
            {
                instanceId = monster.InstanceId,
                ownerId = monster.LeaderId,
                ownerType = type,
            }
        );
    }

    Monster? Add(Herd herd, Place place)
    {
        if (Data.Monster(herd.MonsterId) is not { } row)
            return null;
        var monster = new Monster(Game.NewId(), row, place, Random.Near(new(herd.Center.X, herd.Center.Y, herd.Center.Z), herd.Radius))
        {
            Herd = herd,
        };
        return place.Monsters[monster.InstanceId] = monster;
    }
}
