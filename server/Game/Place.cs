using ClientCommon;

namespace Server;

/// <summary>A part of the world where heroes can meet: a continent of a nation or, as continent 0, one instance of a dungeon.</summary>
public sealed class Place(Game game, int continentId = 0, int nationId = 0)
{
    /// <summary>
    /// The distance at which others come into view, and the distance at which they disappear again. In a dungeon everybody sees everything.
    /// </summary>
    readonly float _seenFrom = continentId != 0 ? 60 : float.MaxValue, _lostFrom = continentId != 0 ? 70 : float.MaxValue;

    /// <summary>
    /// No more than this many of a kind come into view at once, because an answer has to fit into one frame. The rest follow soon.
    /// </summary>
    const int MostAtOnce = 60;

    /// <summary>In a crowd a hero sees only this many others, the nearest ones, in continuous motion.</summary>
    const int MostClose = 30;

    static readonly PDVector3 s_nowhere = new(float.PositiveInfinity, 0, 0);

    public Guid InstanceId { get; } = Guid.NewGuid();
    public int ContinentId => continentId;

    /// <summary>The location id that clients know it by.</summary>
    public int LocationId { get => IsContinent ? continentId : field; set; }

    /// <summary>The scene that clients load for it, if known.</summary>
    public string? Scene { get => IsContinent ? game.Data.Continent(continentId)?.sceneName : field; set; }
    public int NationId => nationId;
    public bool IsContinent => continentId != 0;

    public List<Hero> Heroes { get; } = [];
    public Dictionary<long, Monster> Monsters { get; } = [];
    public Dictionary<long, PDContinentObjectInstance> Objects { get; } = [];
    public Dictionary<long, Cart> Carts { get; } = [];

    /// <summary>Copies of heroes by id. Clients aren't told about them automatically.</summary>
    public Dictionary<Guid, HeroCopy> Copies { get; } = [];

    /// <summary>The copy with this id, if the hero leads it.</summary>
    public HeroCopy? CopyLedBy(Hero hero, Guid id) => Copies.GetValueOrDefault(id) is { } copy && copy.Leader == hero ? copy : null;

    /// <summary>The copy with this id, if the hero may strike it.</summary>
    public HeroCopy? CopyFoughtBy(Hero hero, Guid id) =>
        Copies.GetValueOrDefault(id) is { } copy && (copy.Leader == null || copy.Leader == hero) ? copy : null;

    /// <summary>The other heroes who see this one.</summary>
    public static IEnumerable<Hero> Around(Hero hero) => hero.Moment<View>().Heroes;

    public static bool IsAround(Hero other, Hero hero) => hero.Moment<View>().Heroes.Contains(other);

    /// <summary>
    /// Exactly those whose clients show the hero. Near the limit of sight, one of two heroes may see the other and not be seen.
    /// </summary>
    public IEnumerable<Hero> Showing(Hero hero) => Heroes.Where(other => IsAround(hero, other));

    /// <summary>Those who see the hero in continuous motion.</summary>
    public static IReadOnlySet<Hero> Watchers(Hero hero) => hero.Moment<View>().Watchers;

    /// <summary>The heroes who see the monster.</summary>
    public IEnumerable<Hero> Around(Monster monster) => Heroes.Where(hero => hero.Moment<View>().Monsters.Contains(monster));

    /// <summary>Whether the hero is near enough to see the monster.</summary>
    public bool IsInSight(Monster monster, Hero hero) => hero.Place == this && monster.Position.DistanceTo(hero.Position) < _lostFrom;

    /// <summary>The heroes who see the cart.</summary>
    public IEnumerable<Hero> Around(Cart cart) => Heroes.Where(hero => hero.Moment<View>().Carts.Contains(cart));

    /// <summary>Updates a hero's view and returns what has changed in it.</summary>
    public SEBInterestTargetChangeEventBody LookAround(Hero hero)
    {
        var view = hero.Moment<View>();
        var nearest = new PriorityQueue<Hero, float>(MostClose);
        var heroes = Changes(view.Heroes, Heroes, PositionOf, hero, nearest);
        Watch(hero, [.. nearest.UnorderedItems.Select(one => one.Element)]);
        var monsters = Changes(view.Monsters, Monsters.Values, monster => monster.Position, hero);
        var objects = Changes(view.Objects, Objects.Values, PositionOf, hero);
        // A client already shows the cart that its own hero is driving.
        view.Carts.UnionWith(Carts.Values.Where(cart => cart.Owner == hero && cart.IsDriven));
        var carts = Changes(view.Carts, Carts.Values, PositionOf, hero);
        return new()
        {
            addedHeroes = heroes.Added.Select(other => game.The<Entrance>().Describe(other)).ToArray(),
            removedHeroes = heroes.Lost.Select(other => other.Id).ToArray(),
            addedMonsterInsts = monsters.Added.Select(game.The<AbnormalStates>().Seen).ToArray(),
            removedMonsterInsts = monsters.Lost.Select(monster => monster.InstanceId).ToArray(),
            addedContinentObjectInsts = objects.Added,
            removedContinentObjectInsts = objects.Lost.Select(one => one.instanceId).ToArray(),
            addedCartInsts = carts.Added.Select(game.The<Carts>().Seen).ToArray(),
            removedCartInsts = carts.Lost.Select(cart => cart.InstanceId).ToArray(),
        };
    }

    /// <summary>Changes whom a hero sees in continuous motion. Most of them are the same as before.</summary>
    static void Watch(Hero hero, Hero[] close)
    {
        var before = hero.Moment<View>().Close;
        foreach (var other in close)
            if (before.Add(other))
                other.Moment<View>().Watchers.Add(hero);
        if (before.Count == close.Length)
            return;
        foreach (var other in before)
            if (!close.Contains(other))
            {
                before.Remove(other);
                other.Moment<View>().Watchers.Remove(hero);
            }
    }

    /// <summary>Adds a hero who has just appeared to the views of those nearby, and returns them.</summary>
    public Hero[] Notice(Hero hero)
    {
        var others = Heroes
            .Where(other =>
                other != hero && other.Position.DistanceTo(hero.Position) < _seenFrom && other.Moment<View>().Heroes.Add(hero)
            )
            .ToArray();
        Array.ForEach(others, other => Watch(other, [.. other.Moment<View>().Close, hero]));
        return others;
    }

    /// <summary>The same for a monster. If the running rule fails, it stays, and they see it when they look around.</summary>
    public Hero[] Notice(Monster monster)
    {
        var others = Heroes
            .Where(hero => hero.Position.DistanceTo(monster.Position) < _seenFrom && hero.Moment<View>().Monsters.Add(monster))
            .ToArray();
        game.Store.OrElse(() => Array.ForEach(others, hero => hero.Moment<View>().Monsters.Remove(monster)));
        return others;
    }

    /// <summary>
    /// Takes a hero out of the place and out of everybody's view. If the running rule fails, the hero has never been away.
    /// </summary>
    public void Forget(Hero hero)
    {
        var (view, seen, others) = (hero.Moment<View>(), new View(), Showing(hero).ToArray());
        seen.Add(view);
        game.Store.OrElse(() =>
        {
            Array.ForEach(others, other => other.Moment<View>().Heroes.Add(hero));
            if (hero.Session == null)
                return; // it has left the game, which the others notice when they look around
            hero.Place = this;
            Heroes.Add(hero);
            view.Add(seen);
        });
        Heroes.Remove(hero);
        Heroes.ForEach(other => other.Moment<View>().Heroes.Remove(hero));
        Watch(hero, []);
        foreach (var other in Watchers(hero))
            other.Moment<View>().Close.Remove(hero);
        hero.Moment<View>().Clear();
    }

    /// <summary>Removes a monster. If the running rule fails, it stays away, and those who saw it notice when they look around.</summary>
    public void Forget(Monster monster)
    {
        Monsters.Remove(monster.InstanceId);
        var others = Heroes.FindAll(hero => hero.Moment<View>().Monsters.Remove(monster));
        game.Store.OrElse(() =>
        {
            monster.Position = s_nowhere;
            others.ForEach(hero => hero.Moment<View>().Monsters.Add(monster));
        });
    }

    /// <summary>Takes a cart out of the place and out of everybody's view. If the running rule fails, it has never been away.</summary>
    public void Forget(Cart cart)
    {
        Carts.Remove(cart.InstanceId);
        var views = Heroes.Select(hero => hero.Moment<View>()).Where(view => view.Carts.Remove(cart)).ToArray();
        game.Store.OrElse(() =>
        {
            Array.ForEach(views, view => view.Carts.Add(cart));
            if (cart.Owner.Session == null)
                return; // it has left the game with its owner, which the others notice when they look around
            cart.Place = this;
            Carts[cart.InstanceId] = cart;
        });
    }

    /// <summary>An object that somebody has taken is nowhere, and so out of sight.</summary>
    public PDVector3 PositionOf(PDContinentObjectInstance one) =>
        Objects.ContainsKey(one.instanceId) && game.Data.ObjectArrange(continentId, one.arrangeNo) is { } row
            ? new(row.xPosition, row.yPosition, row.zPosition)
            : s_nowhere;

    PDVector3 PositionOf(Hero hero) => hero.Place == this ? hero.Position : s_nowhere;
    PDVector3 PositionOf(Cart cart) => cart.Place == this ? cart.Position : s_nowhere;

    /// <summary>
    /// Updates which things of one kind a hero sees. In a crowd, this is what the server does most, so it only looks for new ones if more
    /// are near than the hero sees there.
    /// </summary>
    /// <param name="nearest">receives those in view that are nearest</param>
    (T[] Added, T[] Lost) Changes<T>(
        HashSet<T> seen,
        IReadOnlyCollection<T> all,
        Func<T, PDVector3> position,
        Hero hero,
        PriorityQueue<T, float>? nearest = null
    )
    {
        var (known, near, lost) = (0, 0, new List<T>());
        foreach (var one in seen)
        {
            var distance = DistanceTo(one);
            if (distance < _seenFrom)
                known++;
            if (distance < _lostFrom)
                Keep(nearest, one, distance);
            else
                lost.Add(one);
        }
        seen.ExceptWith(lost);
        foreach (var one in all)
            if (IsNear(one))
                near++;
        if (near == known)
            return ([], [.. lost]);
        var added = all.Where(one => IsNear(one) && !seen.Contains(one)).OrderBy(DistanceTo).Take(MostAtOnce).ToArray();
        foreach (var one in added)
        {
            seen.Add(one);
            Keep(nearest, one, DistanceTo(one));
        }
        return (added, [.. lost]);

        bool IsNear(T one) => DistanceTo(one) < _seenFrom && !ReferenceEquals(one, hero);
        float DistanceTo(T one) => position(one).DistanceTo(hero.Position);
    }

    static void Keep<T>(PriorityQueue<T, float>? nearest, T one, float distance)
    {
        if (nearest?.Count < MostClose)
            nearest.Enqueue(one, -distance);
        else
            nearest?.EnqueueDequeue(one, -distance); // drops the farthest one
    }

    /// <summary>What a hero's client is showing.</summary>
    sealed class View
    {
        public readonly HashSet<Hero> Heroes = [];
        public readonly HashSet<Monster> Monsters = [];
        public readonly HashSet<PDContinentObjectInstance> Objects = [];
        public readonly HashSet<Cart> Carts = [];

        /// <summary>The nearest heroes, whom it sees in continuous motion, and those who see it so.</summary>
        public readonly HashSet<Hero> Close = [];
        public readonly HashSet<Hero> Watchers = [];

        public void Add(View other)
        {
            Heroes.UnionWith(other.Heroes);
            Monsters.UnionWith(other.Monsters);
            Objects.UnionWith(other.Objects);
            Carts.UnionWith(other.Carts);
        }

        public void Clear()
        {
            Watchers.Clear();
            Heroes.Clear();
            Monsters.Clear();
            Objects.Clear();
            Carts.Clear();
        }
    }
}

public static class Geometry
{
    public static float DistanceTo(this PDVector3 from, PDVector3 to) =>
        MathF.Sqrt(Square(from.x - to.x) + Square(from.y - to.y) + Square(from.z - to.z));

    /// <summary>A random point on the ground around a centre.</summary>
    public static PDVector3 Near(this Random random, PDVector3 centre, float radius)
    {
        var (angle, distance) = (random.NextSingle() * MathF.Tau, radius * MathF.Sqrt(random.NextSingle()));
        return new(centre.x + distance * MathF.Cos(angle), centre.y, centre.z + distance * MathF.Sin(angle));
    }

    public static bool IsFinite(this PDVector3 point) => float.IsFinite(point.x) && float.IsFinite(point.y) && float.IsFinite(point.z);

    static float Square(float value) => value * value;
}
