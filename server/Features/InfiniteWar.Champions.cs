using ClientCommon;

namespace Server;

// If too few heroes take part, champions join in. The server leads them to the nearest enemy and lets them strike now and then.
partial class InfiniteWar
{
    /// <summary>The minimum number of fighters. Champions fill the places that no players take.</summary>
    const int FewestFighters = 6;

    /// <summary>How far from the centre they go.</summary>
    const float Court = 12;

    /// <summary>
    /// Copies deal less damage for the sake of duels. Here that is undone against monsters, and half undone against heroes, so that one who
    /// only stands there lasts a little over a minute. Champions hit each other at double strength, or their duels would outlast the war.
    /// </summary>
    const float Force = 1 / FieldOfHonor.Restraint, ForceOnHeroes = Force / 2, ForceOnChampions = Force * 2;

    /// <summary>They stop at this share of their reach. A whole step could end inside their prey.</summary>
    const float WithinReach = .9f;

    static readonly TimeSpan s_betweenBlows = TimeSpan.FromSeconds(1.6), s_restsFor = TimeSpan.FromSeconds(8);

    PDVector3 Middle => new(Row.buffBoxXPosition, Row.buffBoxYPosition, Row.buffBoxZPosition);

    void CallChampions(Fray run)
    {
        var level = run.Heroes.Select(hero => hero.Peek<HeroSheet>().Level).DefaultIfEmpty().Max();
        foreach (
            var champion in Game.Champions.OrderBy(champion => Math.Abs(champion.Level - level)).Take(FewestFighters - run.Heroes.Count)
        )
        {
            var copy = The<FieldOfHonor>().CopyOf(champion.Id, null, Random.Near(Middle, Row.buffBoxRadius), 0);
            run.Place.Copies[copy.Seen.id] = copy;
            run.Champions.Add(new(copy));
            Tell(run.Place.Heroes, new SEBHeroEnterEventBody { hero = copy.Seen });
        }
    }

    void Lead(Fray run, Contender champion)
    {
        var seen = champion.Copy.Seen;
        if (seen.hp <= 0)
        {
            if (champion.UpAt <= Now)
                GetUp(run, champion);
            return;
        }
        if (The<AbnormalStates>().IsStunned(champion.Copy))
            return;
        if (WhereIs(run, champion.Prey) is not { } at)
        {
            champion.Prey = FindPrey(run, champion);
            return;
        }
        var reach = The<Battle>().ReachOf(champion.Copy);
        if (seen.position.DistanceTo(at) > reach)
        {
            if (!The<AbnormalStates>().IsHeld(champion.Copy))
                Walk(run, seen, at, WithinReach * reach);
        }
        else if (champion.NextBlow <= Now)
        {
            champion.NextBlow = Now + s_betweenBlows;
            The<Battle>()
                .Attack(
                    champion.Copy,
                    run.Place,
                    champion.Prey!,
                    at,
                    champion.Prey switch
                    {
                        Hero => ForceOnHeroes,
                        HeroCopy => ForceOnChampions,
                        _ => Force,
                    }
                );
            if (champion.Prey is Monster { Hp: <= 0 })
                Score(run, seen.id, MonsterPoint);
        }
    }

    void GetUp(Fray run, Contender champion)
    {
        var seen = champion.Copy.Seen;
        (seen.hp, seen.position, champion.Prey) = (seen.maxHP, Random.Near(Middle, Row.buffBoxRadius), null);
        Tell(run.Place.Heroes, new SEBHeroExitEventBody { heroId = seen.id });
        Tell(run.Place.Heroes, new SEBHeroEnterEventBody { hero = The<AbnormalStates>().Seen(champion.Copy), isRevivalEnter = true });
        TellPoints(run, seen.id);
    }

    void Walk(Fray run, PDHero seen, PDVector3 to, float stopRange)
    {
        var (from, left) = (seen.position, seen.position.DistanceTo(to));
        var step = (Data.Job(seen.jobId)?.moveSpeed ?? 0) / 100f * .25f;
        var part = Math.Min(step, left - stopRange) / left;
        seen.position = new(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, from.z + (to.z - from.z) * part);
        seen.rotationY = MathF.Atan2(to.x - from.x, to.z - from.z) * 180 / MathF.PI;
        Tell(run.Place.Heroes, new SEBHeroMoveEventBody { heroId = seen.id, position = seen.position, rotationY = seen.rotationY });
    }

    /// <summary>The nearest target. No target has two champions after it, so that a hero has a chance to win.</summary>
    object? FindPrey(Fray run, Contender champion)
    {
        object[] all =
        [
            .. run.Place.Monsters.Values,
            .. run.Place.Heroes,
            .. run.Champions.Where(other => other != champion).Select(other => other.Copy),
        ];
        return all.Where(one => !run.Champions.Exists(other => other.Prey == one))
            .Select(one => (One: one, At: WhereIs(run, one)))
            .Where(one => one.At != null)
            .OrderBy(one => one.At!.Value.DistanceTo(champion.Copy.Seen.position)).FirstOrDefault().One;
    }

    /// <summary>Null for a target that has fallen, has left, or is too far away.</summary>
    PDVector3? WhereIs(Fray run, object? one) => one switch
    {
        Monster { Hp: > 0 } monster => monster.Position,
        Hero hero when hero.Place == run.Place && hero.Peek<HeroSheet>().Hp > 0 => hero.Position,
        HeroCopy { Seen: { hp: > 0 } seen } => seen.position,
        _ => default(PDVector3?),
    } is { } at && at.DistanceTo(Middle) <= Court ? at : null;

    /// <summary>A champion in the war.</summary>
    sealed class Contender(HeroCopy copy)
    {
        public HeroCopy Copy => copy;

        /// <summary>A monster, a hero or another champion.</summary>
        public object? Prey;
        public DateTimeOffset NextBlow, UpAt;
    }
}
