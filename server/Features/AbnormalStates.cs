using ClientCommon;

namespace Server;

/// <summary>
/// The after-effects of hits: stunned targets can't attack, held ones can't walk, which the clients see to, and burning ones lose health
/// every second. Carts are affected like their drivers, and copies like heroes. Heroes can also be invincible for a while, or have a shield
/// that takes the damage.
/// </summary>
sealed class AbnormalStates : Rules
{
    public const int Shield = 10;
    const int Stun = 1, Hold = 2, Invincible = 9, WindWalk = 11, Healing = 13, RateWhole = 10000;

    readonly List<Aftermath> _lasting = [];

    public bool IsStunned(object whom) => _lasting.Exists(one => one.Whom == whom && one.StateId == Stun);

    /// <summary>Whether the hero is invincible. Monsters leave it alone.</summary>
    public bool IsSpared(Hero hero) => _lasting.Exists(one => one.Whom == hero && one.StateId == Invincible);

    /// <summary>The factor by which the hero's speed changes. It is 0 if the hero can't walk.</summary>
    public float SpeedOf(Hero hero)
    {
        if (_lasting.Exists(one => one.Whom == hero && one.StateId is Stun or Hold))
            return 0;
        var level = _lasting.Find(one => one.Whom == hero && one.StateId == WindWalk)?.Level ?? 0;
        var wind = Data.One(Data.Rows.abnormalStateRankSkillLevels, row => (row.abnormalStateId, row.skillLevel), (WindWalk, level));
        return 1 + (float)(wind?.value1 ?? 0) / RateWhole;
    }

    /// <summary>Whether a monster or a copy can't walk.</summary>
    public bool IsHeld(object whom) => _lasting.Exists(one => one.Whom == whom && one.Burns == 0);

    /// <summary>The record of a monster that comes into view, with the effects on it.</summary>
    public PDMonsterInstance Seen(Monster monster)
    {
        var record = monster.Seen();
        record.abnormalStateEffects = On(monster);
        return record;
    }

    /// <summary>The same for a copy.</summary>
    public PDHero Seen(HeroCopy copy)
    {
        copy.Seen.abnormalStateEffects = On(copy);
        return copy.Seen;
    }

    public override void Describe(Hero hero, PDHero record) => record.abnormalStateEffects = On(hero);

    PDAbnormalStateEffect[] On(object whom) =>
        [
            .. _lasting
                .Where(one => one.Whom == whom && one.Until > Now)
                .Select(one => new PDAbnormalStateEffect
    {
        instanceId = one.Id,
        abnormalStateId = one.StateId,
        sourceJobId = one.JobId,
        level = one.Level,
        remainingTime = (float)(one.Until - Now).TotalSeconds,
        damageAbsorbShieldRemainingAbsorbAmount = one.Shield,
    })];

    /// <summary>
    /// Clients create an arriving hero anew, without effects. The hero's own client still keeps its list, so it is told that they have
    /// ended.
    /// </summary>
    public override void Arrived(Hero hero, Place place) => LiftAll(hero);

    /// <summary>A hero who gets up again on the spot is neither burning nor stunned.</summary>
    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        place.Heroes.FindAll(hero => hero.Id == heroId).ForEach(LiftAll);
        if (place.Copies.TryGetValue(heroId, out var copy))
            LiftAll(copy);
    }

    public void LiftAll(object whom) => _lasting.FindAll(one => one.Whom == whom).ForEach(Lift);

    /// <summary>Puts out the fires on a hero, who could still burn to death after a victory.</summary>
    public void PutOut(Hero hero) => _lasting.FindAll(one => one.Whom == hero && one.Burns > 0).ForEach(Lift);

    /// <summary>Makes a hero invincible for a while, or until it attacks.</summary>
    public void Spare(Hero hero, int seconds) => Give(hero, Invincible, 1, seconds);

    /// <summary>Restores health at once. For a moment, a light around the hero shows everybody that the skill has worked.</summary>
    public void Heal(Hero hero, int amount)
    {
        hero.Sheet.Hp += amount;
        The<Growth>().RefreshAndTell(hero);
        Give(hero, Healing, 0, 2);
    }

    /// <param name="shield">the damage that it takes for the hero before it is used up; 0 if it isn't a shield</param>
    public void Give(Hero hero, int stateId, int level, int seconds, int shield = 0)
    {
        var help = new Aftermath(hero, stateId, Game.NewId(), Now.AddSeconds(seconds))
        {
            By = hero,
            JobId = 0,
            Level = level,
            Shield = shield,
        };
        _lasting.Add(help);
        Start(
            hero,
            help,
            new()
            {
                abnormalStateEffectInstanceId = help.Id,
                abnormalStateId = stateId,
                level = level,
                remainingTime = seconds,
                damageAbsorbShieldRemainingAbsorbAmount = shield,
            }
        );
    }

    /// <summary>
    /// Lets the hero's shields take this damage. Returns what the hero still feels of it, what is left of the shields, and those that are
    /// used up, which disappear together with the hit.
    /// </summary>
    public (int Felt, PDAbnormalStateEffectDamageAbsorbShield[] Changed, long[] UsedUp) Absorb(Hero hero, int damage)
    {
        var shields = _lasting.FindAll(one => one.Whom == hero && one.Shield > 0);
        foreach (var shield in shields)
        {
            var taken = Math.Min(shield.Shield, damage);
            (shield.Shield, damage) = (shield.Shield - taken, damage - taken);
        }
        var usedUp = shields.FindAll(shield => shield.Shield == 0);
        usedUp.ForEach(shield => shield.Until = Now.AddSeconds(1)); // for clients that never show the hit
        return (
            damage,
            [
                .. shields.Select(shield => new PDAbnormalStateEffectDamageAbsorbShield
                {
                    abnormalStateEffectInstanceId = shield.Id,
                    remainingAbsorbShieldAmount = shield.Shield,
                }),
            ],
            [.. usedUp.Select(shield => shield.Id)]
        );
    }

    public void EndPeace(Hero hero) => _lasting.FindAll(one => one.Whom == hero && one.StateId == Invincible).ForEach(Lift);

    void Lift(Aftermath over)
    {
        _lasting.Remove(over);
        Tell(over.Witnesses().ToArray(), over.End!);
    }

    public void Leave(Monster monster, Hero by, CEBSkillHitEventBody hit, int damage)
    {
        if (monster.Hp <= 0 || Begin(monster, by, hit, damage) is not { } begun)
            return;
        var (aftermath, start) = begun;
        (aftermath.Witnesses, aftermath.End) = (() => monster.Place.Around(monster),
            new SEBMonsterAbnormalStateEffectFinishedEventBody
            {
                monsterInstanceId = monster.InstanceId,
                abnormalStateEffectInstanceId = aftermath.Id,
            }
        );
        if (aftermath.StateId == Stun && monster.NextCast < aftermath.Until)
            monster.NextCast = aftermath.Until;
        Tell(
            aftermath.Witnesses().ToArray(),
            start.CopyTo(new SEBMonsterAbnormalStateEffectStartEventBody { monsterInstanceId = monster.InstanceId })
        );
    }

    /// <param name="copy">if it was a copy that hit the hero, who is its leader then</param>
    public void Leave(Hero hero, Hero by, CEBSkillHitEventBody hit, int damage, HeroCopy? copy = null)
    {
        if (hero.Peek<HeroSheet>().Hp > 0 && !IsSpared(hero) && Begin(hero, by, hit, damage, copy) is var (aftermath, start))
            Start(hero, aftermath, start);
    }

    public void Leave(HeroCopy copy, Hero by, CEBSkillHitEventBody hit, int damage)
    {
        if (copy.Seen.hp <= 0 || by.Place is not { } place || Begin(copy, by, hit, damage) is not { } begun)
            return;
        var (aftermath, start) = begun;
        (aftermath.Witnesses, aftermath.End) = (() => place.Heroes,
            new SEBHeroAbnormalStateEffectFinishedEventBody { heroId = copy.Seen.id, abnormalStateEffectInstanceId = aftermath.Id });
        Tell(place.Heroes, start.CopyTo(new SEBHeroAbnormalStateEffectStartEventBody { heroId = copy.Seen.id }));
    }

    void Start(Hero hero, Aftermath aftermath, Onset start)
    {
        (aftermath.Witnesses, aftermath.End) = (() => [hero, .. InView(hero)],
            new SEBHeroAbnormalStateEffectFinishedEventBody { heroId = hero.Id, abnormalStateEffectInstanceId = aftermath.Id });
        Tell(aftermath.Witnesses(), start.CopyTo(new SEBHeroAbnormalStateEffectStartEventBody { heroId = hero.Id }));
    }

    public void Leave(Cart cart, Hero by, CEBSkillHitEventBody hit, int damage)
    {
        if (cart.Place == null || Begin(cart, by, hit, damage) is not { } begun)
            return;
        var (aftermath, start) = begun;
        (aftermath.Witnesses, aftermath.End) = (() => Carts.Watching(cart),
            new SEBCartAbnormalStateEffectFinishedEventBody
            {
                cartInstanceId = cart.InstanceId,
                abnormalStateEffectInstanceId = aftermath.Id,
            }
        );
        Tell(aftermath.Witnesses(), start.CopyTo(new SEBCartAbnormalStateEffectStartEventBody { cartInstanceId = cart.InstanceId }));
    }

    /// <summary>The effect of a hit, if it has one. It replaces an earlier effect of the same kind, unless those add up.</summary>
    (Aftermath, Onset)? Begin(object whom, Hero by, CEBSkillHitEventBody hit, int damage, HeroCopy? copy = null)
    {
        var jobId = Data.BaseJob(copy?.Seen.jobId ?? by.Peek<HeroSheet>().JobId);
        if (
            hit.chainSkillId != 0
            || Data.One(Data.Rows.jobSkillHitAbnormalStates, row => (row.jobId, row.skillId, row.hitId), (jobId, hit.skillId, hit.hitId))
                is not { } mark
            || Data.One(Data.Rows.abnormalStateLevels, row => (row.abnormalStateId, row.jobId), (mark.abnormalStateId, jobId))
                is not { } level
            || IsInDuel(by) && level.value1 == 0
        )
            return null;
        var addsUp = Data.One(Data.Rows.abnormalStates, row => row.abnormalStateId, mark.abnormalStateId)?.isOverlap == true;
        var before = addsUp ? [] : _lasting.FindAll(one => one.Whom == whom && one.StateId == mark.abnormalStateId);
        _lasting.RemoveAll(before.Contains);
        var aftermath = new Aftermath(whom, mark.abnormalStateId, Game.NewId(), Now.AddSeconds(level.duration))
        {
            By = by,
            Copy = copy,
            JobId = jobId,
            Level = level.level,
            Burns = (int)((long)damage * level.value1 / RateWhole),
            NextBurn = Now.AddSeconds(1),
        };
        _lasting.Add(aftermath);
        return (aftermath, new()
        {
            abnormalStateEffectInstanceId = aftermath.Id,
            abnormalStateId = mark.abnormalStateId,
            sourceJobId = jobId,
            level = level.level,
            remainingTime = level.duration,
            removedAbnormalStateEffects = [.. before.Select(one => one.Id)],
        });
    }

    /// <summary>
    /// Whether the hero fights a copy that its own client leads. In such a duel clients only show the damage of effects, so nobody is
    /// stunned or held there.
    /// </summary>
    static bool IsInDuel(Hero hero) => hero.Place?.Copies.Values.Any(copy => copy.Leader == hero) == true;

    [Every(0.1)]
    void GoOn()
    {
        foreach (var fire in _lasting.FindAll(one => one.Burns > 0 && one.NextBurn <= Now))
        {
            if (!_lasting.Contains(fire))
                continue; // the one before it has broken the cart or ended the fight
            fire.NextBurn = fire.NextBurn.AddSeconds(1);
            if (fire.Whom is Monster monster)
                Burn(monster, fire);
            else if (fire.Whom is Cart cart)
                Burn(cart, fire);
            else if (fire.Whom is HeroCopy copy)
                Burn(copy, fire);
            else
                Burn((Hero)fire.Whom, fire);
        }
        _lasting.FindAll(one => one.Until <= Now).ForEach(Lift);
    }

    void Burn(Monster monster, Aftermath fire)
    {
        if (monster.Hp <= 0 || fire.By.Place != monster.Place || !monster.CanBeHurtBy(fire.By))
            return;
        Tell(
            monster.Place.Around(monster).ToArray(),
            new Scorch(fire, monster.Hp, fire.Burns).CopyTo(
                new SEBMonsterAbnormalStateEffectHitEventBody { monsterInstanceId = monster.InstanceId }
            )
        );
        The<Monsters>().Hurt(monster, fire.By, fire.Burns);
    }

    void Burn(Hero hero, Aftermath fire)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0 || IsSpared(hero) || hero.Place is not { } place || place != fire.By.Place)
            return;
        var (felt, _, usedUp) = Absorb(hero, fire.Burns);
        var scorch = new Scorch(fire, hero.Sheet.Hp, felt) { removedAbnormalStateEffects = usedUp };
        hero.Sheet.Hp = scorch.hp;
        Tell([hero, .. InView(hero)], scorch.CopyTo(new SEBHeroAbnormalStateEffectHitEventBody { heroId = hero.Id }));
        if (hero.Sheet.Hp == 0)
            The<Battle>().TellFall(place, hero.Id, fire.Attacker);
    }

    void Burn(HeroCopy copy, Aftermath fire)
    {
        if (copy.Seen.hp <= 0 || fire.By.Place is not { } place || place.CopyFoughtBy(fire.By, copy.Seen.id) != copy)
            return;
        var scorch = new Scorch(fire, copy.Seen.hp, fire.Burns);
        copy.Seen.hp = scorch.hp;
        Tell(place.Heroes, scorch.CopyTo(new SEBHeroAbnormalStateEffectHitEventBody { heroId = copy.Seen.id }));
        if (copy.Seen.hp == 0)
            The<Battle>().TellFall(place, copy.Seen.id, fire.Attacker);
    }

    void Burn(Cart cart, Aftermath fire)
    {
        if (cart.Place is not { } place || place != fire.By.Place)
            return;
        var scorch = new Scorch(fire, cart.Hp, fire.Burns);
        Tell(Carts.Watching(cart), scorch.CopyTo(new SEBCartAbnormalStateEffectHitEventBody { cartInstanceId = cart.InstanceId }));
        The<Carts>().Wear(cart, scorch.hp, fire.By);
    }

    sealed class Aftermath(object whom, int stateId, long id, DateTimeOffset until)
    {
        public object Whom => whom;
        public int StateId => stateId;
        public long Id => id;
        public DateTimeOffset Until { get; set; } = until;
        public Func<IEnumerable<Hero>> Witnesses = () => [];
        public Body? End;

        /// <summary>The hero from whom it comes, or who leads the copy from which it comes.</summary>
        public required Hero By { get; init; }
        public HeroCopy? Copy { get; init; }
        public required int JobId { get; init; }
        public required int Level { get; init; }
        public PDHeroAttacker Attacker => Copy?.Attacker ?? By.Attacker;

        /// <summary>Health lost per second.</summary>
        public int Burns;
        public DateTimeOffset NextBurn;

        /// <summary>The damage that it can still take.</summary>
        public int Shield;
    }

    /// <summary>
    /// What a second of burning does to a target with this much health. The events for heroes, monsters and carts have the same fields.
    /// </summary>
    sealed class Scorch(Aftermath fire, int health, int felt)
    {
        public long abnormalStateEffectInstanceId = fire.Id;
        public PDAttacker attacker = fire.Attacker;
        public int hp = Math.Max(0, health - felt), damage = fire.Burns, hpDamage = Math.Min(health, felt);
        public long[] removedAbnormalStateEffects = [];
    }

    /// <summary>What the start events for heroes and for monsters have in common.</summary>
    sealed class Onset
    {
        public long abnormalStateEffectInstanceId;
        public int abnormalStateId, sourceJobId, level, damageAbsorbShieldRemainingAbsorbAmount;
        public float remainingTime;
        public long[] removedAbnormalStateEffects = [];
    }
}
