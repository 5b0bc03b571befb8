using ClientCommon;

namespace Server;

/// <summary>A monster that is there for one hero, and for a limited time.</summary>
public sealed class Quarry
{
    public required Monster Monster { get; init; }
    public required DateTimeOffset GoneAt { get; init; }

    /// <summary>Called once, with whether the hero has killed it.</summary>
    public required Action<bool> Over { get; init; }

    public float LifetimeLeft(DateTimeOffset now) => (float)Math.Max(0, (GoneAt - now).TotalSeconds);
}

/// <summary>
/// Monsters that quests release for a single hero. Others can see them but not hurt them. They disappear when their time is up, or when the
/// hero leaves the place or the game; a fallen hero can revive and continue. Each feature has one at a time for each hero.
/// </summary>
sealed class Quarries : Rules
{
    /// <summary>Makes a monster appear in the hero's place. Tell the hero afterwards with your feature's own event.</summary>
    /// <param name="strength">multiplies the health and damage of its row</param>
    /// <param name="offense">the factor for the damage, if it differs</param>
    public Quarry Release(
        Rules feature,
        Hero hero,
        int monsterId,
        PDVector3 at,
        MonsterInstanceType type,
        double lifetime,
        Action<bool> over,
        float strength = 1,
        float? offense = null
    )
    {
        CallBack(feature, hero);
        var place = hero.Place ?? throw Refuse(Refusal.NotAllowed);
        var monster = new Monster(Game.NewId(), Data.Monster(monsterId) ?? throw Refuse(Refusal.Fault), place, at, type, strength)
        {
            IsFoeOf = other => other == hero,
            OffenseFactor = offense,
            Detail = record =>
                (record.isExclusive, record.exclusiveHeroId, record.exclusiveHeroName) = (true, hero.Id, hero.Peek<HeroSheet>().Name),
        };
        var quarry = new Quarry { Monster = monster, GoneAt = Now.AddSeconds(lifetime), Over = over };
        hero.Moment<Set>().Out[feature] = quarry;
        place.Monsters[monster.InstanceId] = monster;
        Tell(place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
        return quarry;
    }

    /// <summary>The monster that this feature has released for the hero, while it is there.</summary>
    public Quarry? Of(Rules feature, Hero hero) => hero.Moment<Set>().Out.GetValueOrDefault(feature);

    /// <summary>Removes the monster without notifying the feature, for example when the quest was abandoned.</summary>
    public void CallBack(Rules feature, Hero hero)
    {
        if (hero.Moment<Set>().Out.Remove(feature, out var quarry))
            The<Monsters>().Remove(quarry.Monster);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        foreach (var (feature, quarry) in hero.Moment<Set>().Out.Where(one => one.Value.Monster == monster).ToArray())
        {
            hero.Moment<Set>().Out.Remove(feature);
            quarry.Over(true);
        }
    }

    [Every(0.25)]
    void Watch(Hero hero)
    {
        foreach (
            var (feature, quarry) in hero.Moment<Set>()
                .Out.Where(one => one.Value.GoneAt <= Now || hero.Place != one.Value.Monster.Place)
                .ToArray()
        )
            Lose(hero, feature, quarry);
    }

    public override void Logout(Hero hero)
    {
        foreach (var (feature, quarry) in hero.Moment<Set>().Out.ToArray())
            Lose(hero, feature, quarry);
    }

    void Lose(Hero hero, Rules feature, Quarry quarry)
    {
        CallBack(feature, hero);
        quarry.Over(false);
    }

    sealed class Set
    {
        public readonly Dictionary<Rules, Quarry> Out = [];
    }
}
