using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Skills and hits of heroes, their copies and monsters.</summary>
sealed class Battle : Rules
{
    /// <summary>
    /// Clients choose the targets. Both sides may have moved in the meantime, and a skill reaches around its target, so a hit is accepted
    /// from this much farther away.
    /// </summary>
    const float Tolerance = 20;

    /// <summary>
    /// The same for heroes and their carts as targets. Unlike monsters, heroes have something to lose from a hit that comes from too far
    /// away.
    /// </summary>
    const float ToleranceAmongHeroes = 10;

    /// <summary>How far a cart may have driven from where the attacker's client sees it.</summary>
    const float AimAtCart = 2;

    /// <summary>No class attacks faster than this, whatever skills it combines.</summary>
    const float LeastInterval = .5f;

    /// <summary>
    /// A slow network may deliver many attacks at once. Monsters take them all, heroes only as many as they have time to see.
    /// </summary>
    const float MostAheadAmongHeroes = .5f;

    const float CriticalRate = .1f;
    const int FirstSkill = 1;
    static readonly TimeSpan Peace = TimeSpan.FromSeconds(8);

    /// <summary>The same beside the hero's own cart, if no enemy is left.</summary>
    static readonly TimeSpan Lull = TimeSpan.FromSeconds(2);

    void SkillCast(Hero hero, CEBSkillCastEventBody cast)
    {
        int[] hits = [.. Data.HitsOf(JobOf(hero), cast.skillId, cast.chainSkillId).Select(hit => hit.HitId)];
        if (
            cast.heroId != hero.Id
            || !CanFight(hero, cast.placeInstanceId, cast.heroTargetPosition, cast.skillTargetPosition)
            || hits.Length == 0
        )
            return;
        var succeeds =
            The<Skills>().IsOpen(hero, cast.skillId)
            && IsHimself(hero)
            && !The<AbnormalStates>().IsStunned(hero)
            && IsNext(cast, hero)
            && IsReady(cast, hero)
            && (cast.skillId != Data.Config.specialSkillId || SpendLak(hero));
        Tell(
            hero,
            new SEBSkillCastResultEventBody
            {
                heroId = hero.Id,
                skillId = cast.skillId,
                chainSkillId = cast.chainSkillId,
                isSucceeded = succeeds,
                lak = hero.Peek<Spirit>().Lak,
            }
        );
        if (!succeeds)
            return;
        hero.Moment<Fight>().Cast = new(cast.skillId, cast.chainSkillId, hits)
        {
            SparesHeroes = !hero.Moment<Practice>().Blows.Allows(LeastInterval, Now, MostAheadAmongHeroes),
        };
        The<Scrolls>().StepOut(hero);
        The<Mounts>().GetOff(hero);
        The<Carts>().CartGetOff(hero);
        foreach (var target in TargetsOf(hero, cast))
            The<Pvp>().Challenge(hero, target);
        StartFight(hero, hasFoe: false);
        The<SafeTimes>().Watch(hero);
        Tell(InView(hero), new SEBHeroSkillCastEventBody
        {
            heroId = hero.Id,
            skillId = cast.skillId,
            chainSkillId = cast.chainSkillId,
            heroTargetPosition = cast.heroTargetPosition,
            skillTargetPosition = cast.skillTargetPosition,
        });
    }

    /// <summary>
    /// The hero at whom the skill is aimed, or the owner of a cart. Clients don't name carts, but aim at their positions. Without a target,
    /// they send the hero's own.
    /// </summary>
    IEnumerable<Hero> TargetsOf(Hero hero, CEBSkillCastEventBody cast) =>
        Game.People.Hero(cast.targetHeroId) is { } target ? [target]
        : cast.skillTargetPosition.DistanceTo(cast.heroTargetPosition) < .01f ? []
        : hero.Place!.Carts.Values
            .Where(cart => cart.Position.DistanceTo(cast.skillTargetPosition) <= AimAtCart)
            .Select(cart => cart.Owner);

    /// <summary>Whether the hero has its own skills. In the body of a monster it has none of them.</summary>
    public bool IsHimself(Hero hero) => !The<Transformations>().HasOne(hero) && !The<RuinsReclaim>().IsCursed(hero);

    /// <summary>The steps of a chain must come in order.</summary>
    bool IsNext(CEBSkillCastEventBody cast, Hero hero)
    {
        var steps = Data.Many(Data.Rows.jobChainSkills, row => (row.jobId, row.skillId), (JobOf(hero), cast.skillId))
            .Select(row => row.chainSkillId)
            .ToList();
        var step = steps.IndexOf(cast.chainSkillId);
        return step <= 0 || hero.Moment<Fight>().Cast?.Is(cast.skillId, steps[step - 1]) == true;
    }

    /// <summary>Every attack takes its time. Afterwards the skill is on cooldown, but not between the steps of a chain.</summary>
    bool IsReady(CEBSkillCastEventBody cast, Hero hero)
    {
        var (practice, rest) = (hero.Moment<Practice>(), cast.chainSkillId == 0 ? RowOf(JobOf(hero), cast.skillId).coolTime : 0);
        return practice.Movements.Allows(LeastInterval, Now) && practice.Allows(cast.skillId, rest, Now);
    }

    void SkillHit(Hero hero, CEBSkillHitEventBody hit)
    {
        if (!Continents.IsHere(hero, hit.placeInstanceId))
            return;
        if (hero.Place!.CopyLedBy(hero, hit.heroId) is { Seen.hp: > 0 } copy)
            CarryOut(hit, copy);
        else if (hit.heroId == hero.Id && hero.Peek<HeroSheet>().Hp > 0 && hero.Moment<Fight>().Cast?.Lands(hit) == true)
            CarryOut(hit, hero);
    }

    void CarryOut(CEBSkillHitEventBody hit, Hero hero)
    {
        var (_, factor, lak) = Data.HitsOf(JobOf(hero), hit.skillId, hit.chainSkillId).FirstOrDefault(row => row.HitId == hit.hitId);
        var range = RowOf(JobOf(hero), hit.skillId).castRange;
        var (reach, reachAmongHeroes) = (range + Tolerance, hero.Moment<Fight>().Cast!.SparesHeroes ? 0 : range + ToleranceAmongHeroes);
        var monsters = TargetsOf<PDMonsterHitTarget, Monster>(hit, target =>
                hero.Place!.Monsters.GetValueOrDefault(target.monsterInstanceId)
            )
            .Where(monster => monster.CanBeHurtBy(hero) && monster.Position.DistanceTo(hero.Position) <= reach).ToArray();
        var heroes = TargetsOf<PDHeroHitTarget, Hero>(hit, target => Game.People.Hero(target.heroId))
            .Where(other => MayHurt(hero, other) && other.Position.DistanceTo(hero.Position) < reachAmongHeroes).ToArray();
        var copies = TargetsOf<PDHeroHitTarget, HeroCopy>(hit, target => hero.Place!.CopyFoughtBy(hero, target.heroId))
            .Where(copy => (copy.Leader != null ? 0 : copy.Seen.position.DistanceTo(hero.Position)) < reachAmongHeroes).ToArray();
        var carts = TargetsOf<PDCartHitTarget, Cart>(hit, target => hero.Place!.Carts.GetValueOrDefault(target.cartInstanceId))
            .Where(cart => MayAttack(hero, cart.Owner))
            .Where(cart => cart.Position.DistanceTo(hero.Position) < reachAmongHeroes).ToArray();
        if (factor <= 0 || monsters.Length + heroes.Length + copies.Length + carts.Length == 0)
            return;
        StartFight(hero);
        GainLak(hero, lak);
        var (amplified, points) = The<Skills>().StrengthOf(hero, hit.skillId);
        var (sheet, attrs) = (hero.Peek<HeroSheet>(), The<Growth>().AttrsOf(hero));
        var blow = new Blow(
            hero.Attacker,
            hit,
            (OffenseOf(attrs, sheet.JobId) * amplified + points) * factor,
            DefenseAgainst(sheet.JobId),
            ElementOf(sheet.JobId),
            attrs[Attr.Smash]
        );
        foreach (var monster in monsters)
            The<AbnormalStates>().Leave(monster, hero, hit, Strike(monster, hero, blow));
        foreach (var other in heroes)
            if (The<Pvp>().IsSparedBy(hero, other) || The<Pvp>().IsSparedBy(other, hero))
                StrikeInVain(other, blow);
            else
                The<AbnormalStates>().Leave(other, hero, hit, Strike(other, blow));
        foreach (var copy in copies)
            The<AbnormalStates>().Leave(copy, hero, hit, Strike(copy, hero.Place!, blow));
        foreach (var cart in carts)
        {
            var result = IsSpared(cart, hero) ? InVain(blow, cart.Hp) : Land(blow, cart.Hp, defense: 0);
            The<Carts>().Hurt(cart, result, hero);
            if (result is { isImmortal: false, hp: > 0 })
                The<AbnormalStates>().Leave(cart, hero, hit, result.damage);
        }
    }

    /// <summary>
    /// A copy hits only the hero that leads it. Each hit makes up for two seconds in which it was hit without hitting back.
    /// </summary>
    void CarryOut(CEBSkillHitEventBody hit, HeroCopy copy)
    {
        var factor = Data.HitsOf(Data.BaseJob(copy.Seen.jobId), hit.skillId, hit.chainSkillId)
            .FirstOrDefault(row => row.HitId == hit.hitId)
            .Factor;
        if (
            factor <= 0
            || copy.Leader is not { } leader
            || !TargetsOf<PDHeroHitTarget, Hero>(hit, target => target.heroId == leader.Id ? leader : null).Any()
        )
            return;
        copy.KeptOff = Math.Max(0, copy.KeptOff - 2);
        The<AbnormalStates>().Leave(leader, leader, hit, Strike(leader, BlowOf(copy, hit, factor)), copy);
    }

    Blow BlowOf(HeroCopy copy, CEBSkillHitEventBody hit, float factor)
    {
        var seen = copy.Seen;
        return new(
            copy.Attacker,
            hit,
            OffenseOf(copy.Attrs, seen.jobId) * factor,
            DefenseAgainst(seen.jobId),
            ElementOf(seen.jobId),
            copy.Attrs[Attr.Smash]
        );
    }

    /// <summary>The distance from which a copy led by the server attacks.</summary>
    public float ReachOf(HeroCopy copy) => RowOf(Data.BaseJob(copy.Seen.jobId), FirstSkill).castRange;

    /// <summary>Lets such a copy use the first skill of its job on a hero, a monster or another copy.</summary>
    /// <param name="force">a factor for the copy's own offense</param>
    public void Attack(HeroCopy copy, Place place, object target, PDVector3 at, float force)
    {
        var job = Data.BaseJob(copy.Seen.jobId);
        var chain = Data.HitsOf(job, FirstSkill, 0).Any() ? 0 : 1;
        Tell(
            place.Heroes,
            new SEBHeroSkillCastEventBody
            {
                heroId = copy.Seen.id,
                skillId = FirstSkill,
                chainSkillId = chain,
                heroTargetPosition = copy.Seen.position,
                skillTargetPosition = at,
            }
        );
        foreach (var (hitId, factor, _) in Data.HitsOf(job, FirstSkill, chain).ToArray())
        {
            var blow = BlowOf(copy, new() { skillId = FirstSkill, chainSkillId = chain, hitId = hitId }, factor * force);
            if (target is Hero hero)
                Strike(hero, blow);
            else if (target is HeroCopy other)
                Strike(other, place, blow);
            else if (target is Monster { Hp: > 0 } monster)
                Strike(monster, null, blow);
        }
    }

    static IEnumerable<TFound> TargetsOf<TTarget, TFound>(CEBSkillHitEventBody hit, Func<TTarget, TFound?> find) where TFound : class =>
        (hit.targets ?? []).OfType<TTarget>().Select(find).OfType<TFound>().Distinct();

    /// <summary>A cart takes the hits for its driver. In the open, safe and hidden heroes are spared, but not their carts.</summary>
    bool MayHurt(Hero hero, Hero other) =>
        other.Place == hero.Place && other.Peek<HeroSheet>().Hp > 0 && MayAttack(hero, other) && !The<Carts>().IsDriving(other)
        && (!The<Pvp>().IsInTheOpen(hero) || !The<SafeTimes>().IsSafe(other) && !The<Scrolls>().IsHidden(other));

    /// <summary>A driver who has just come through a gate is invincible for a moment, and so is the cart.</summary>
    bool IsSpared(Cart cart, Hero by) =>
        The<Pvp>().HasRespite(cart.Owner, by)
        || The<Pvp>().IsSparedBy(cart.Owner, by)
        || cart.IsDriven && The<AbnormalStates>().IsSpared(cart.Owner);

    /// <summary>
    /// Some feature must allow it, as a war or an arena does. In the open, beginners are spared nevertheless, and heroes in safe mode can't
    /// attack others.
    /// </summary>
    bool MayAttack(Hero hero, Hero other) =>
        other != hero && Game.Features.Any(feature => feature.AreFoes(hero, other))
        && (
            !The<Pvp>().IsInTheOpen(hero)
            || !The<SafeTimes>().IsSafe(hero)
                && Math.Min(hero.Peek<HeroSheet>().Level, other.Peek<HeroSheet>().Level) >= Data.Config.pvpMinHeroLevel
        );

    /// <summary>A hit that isn't one of the hero's own skills. It deals a multiple of the hero's attack, and only to monsters.</summary>
    public void StrikeMonsters(Hero hero, CEBSkillHitEventBody hit, float factor, float reach)
    {
        var monsters = TargetsOf<PDMonsterHitTarget, Monster>(hit, target =>
                hero.Place!.Monsters.GetValueOrDefault(target.monsterInstanceId)
            )
            .Where(monster => monster.CanBeHurtBy(hero) && monster.Position.DistanceTo(hero.Position) <= reach + Tolerance).ToArray();
        if (monsters.Length == 0)
            return;
        StartFight(hero);
        var sheet = hero.Peek<HeroSheet>();
        var blow = new Blow(
            hero.Attacker,
            hit,
            OffenseOf(The<Growth>().AttrsOf(hero), sheet.JobId) * factor,
            default,
            0
        );
        foreach (var monster in monsters)
            Strike(monster, hero, blow);
    }

    int Strike(Monster monster, Hero? hero, Blow blow)
    {
        var result = Land(blow with { Offense = blow.Offense * monster.Share() }, monster.Hp, defense: 0);
        Tell(
            monster.Place.Around(monster).ToArray(),
            new SEBMonsterHitEventBody { monsterInstanceId = monster.InstanceId, hitResult = result }
        );
        The<Monsters>().Hurt(monster, hero, result.damage);
        return result.damage;
    }

    int Strike(Hero hero, Blow blow)
    {
        var sheet = hero.Sheet;
        if (sheet.Hp <= 0)
            return 0;
        if (The<AbnormalStates>().IsSpared(hero))
        {
            StrikeInVain(hero, blow);
            return 0;
        }
        StartFight(hero);
        if (blow.By is PDHeroAttacker attacker)
            The<Pvp>().Remember(hero, attacker.heroId);
        var result = Land(blow, sheet.Hp, The<Growth>().AttrsOf(hero), hero);
        sheet.Hp = result.hp;
        Tell([hero, .. InView(hero)], new SEBHeroHitEventBody { heroId = hero.Id, hitResult = result });
        if (sheet.Hp == 0)
            TellFall(hero.Place!, hero.Id, blow.By);
        return result.damage;
    }

    void StrikeInVain(Hero hero, Blow blow) =>
        Tell([hero, .. InView(hero)], new SEBHeroHitEventBody { heroId = hero.Id, hitResult = InVain(blow, hero.Peek<HeroSheet>().Hp) });

    int Strike(HeroCopy copy, Place place, Blow blow)
    {
        if (copy.Seen.hp <= 0)
            return 0;
        (copy.KeptOff, copy.StruckAt) = (copy.KeptOff + Math.Min(1, (Now - copy.StruckAt).TotalSeconds), Now);
        var result = Land(blow, copy.Seen.hp, copy.Attrs);
        copy.Seen.hp = result.hp;
        Tell(copy.Leader is { } leader ? [leader] : place.Heroes, new SEBHeroHitEventBody { heroId = copy.Seen.id, hitResult = result });
        if (copy.Seen.hp == 0)
            TellFall(place, copy.Seen.id, blow.By);
        return result.damage;
    }

    public void TellFall(Place place, Guid heroId, PDAttacker by)
    {
        foreach (var feature in Game.Features)
            feature.Fallen(place, heroId, by);
    }

    /// <summary>The result of a hit on a hero or its copy. Only heroes have shields.</summary>
    PDHitResult Land(Blow blow, int hp, Attrs attrs, Hero? hero = null)
    {
        var result = Land(blow, hp, DefenseOf(attrs, blow), attrs[Attr.Guard]);
        if (hero == null)
            return result;
        var (felt, changed, usedUp) = The<AbnormalStates>().Absorb(hero, result.damage);
        result.hpDamage = Math.Min(felt, hp);
        result.hp = hp - result.hpDamage;
        (result.changedAbnormalStateEffectDamageAbsorbShields, result.removedAbnormalStateEffects) = (changed, usedUp);
        return result;
    }

    /// <summary>
    /// The result of a hit on somebody with this much health left. Only heroes land critical hits. A smash can't be guarded against.
    /// </summary>
    PDHitResult Land(Blow blow, int hp, int defense, int guard = 0)
    {
        var critical = blow.By is PDHeroAttacker && Random.NextSingle() < CriticalRate;
        var smash = Happens(blow.Smash);
        var guarded = !smash && Happens(guard);
        var damage = Damage(blow.Offense * (critical ? 1.5f : 1), defense, smash ? 1.5f : guarded ? .5f : 1);
        var lost = Math.Min(damage, hp);
        var result = ResultOf(blow);
        (result.isCritical, result.isPenetration, result.isBlocked) = (critical, smash, guarded);
        (result.hp, result.damage, result.hpDamage) = (hp - lost, damage, lost);
        return result;
    }

    bool Happens(int percent) => percent > 0 && Random.Next(100) < percent;

    /// <summary>A hit on an invincible hero or cart.</summary>
    static PDHitResult InVain(Blow blow, int hp)
    {
        var result = ResultOf(blow);
        (result.isImmortal, result.hp) = (true, hp);
        return result;
    }

    static PDHitResult ResultOf(Blow blow) =>
        new()
        {
            attacker = blow.By,
            skillId = blow.Hit.skillId,
            chainSkillId = blow.Hit.chainSkillId,
            hitId = blow.Hit.hitId,
        };

    /// <summary>A monster attacks when its cooldown is over and one of its skills reaches the hero.</summary>
    public void Attack(Monster monster, Hero hero)
    {
        if (Now < monster.NextCast || hero.Peek<HeroSheet>().Hp <= 0)
            return;
        var skills = SkillsFor(monster, hero).ToArray();
        var great = Array.Find(skills, IsGreat);
        if (great != null && monster.NextGreatCast == default)
            monster.NextGreatCast = Now.AddSeconds(great.coolTime / 2); // the ordinary attacks come first
        var skill =
            great != null && monster.NextGreatCast <= Now
                ? great
                : skills.Where(skill => !IsGreat(skill)).ToArray() is { Length: > 0 } ordinary
                    ? Pick(ordinary, skill => Math.Max(1, skill.autoWeight))
                    : null;
        if (skill == null)
            return;
        monster.NextCast = Now.AddSeconds(Math.Max(1, monster.Row.skillCastingInterval) + skill.ssStartDelay);
        Tell(
            monster.Place.Around(monster),
            new SEBMonsterSkillCastEventBody
            {
                monsterInstanceId = monster.InstanceId,
                skillId = skill.skillId,
                skillTargetPosition = hero.Position,
            }
        );
        if (IsGreat(skill))
            (monster.NextGreatCast, monster.Announced) = (
                Now.AddSeconds(skill.coolTime),
                new(skill, hero.Position, Now.AddSeconds(skill.ssStartDelay))
            );
        else
            Strike(monster, hero, skill);
    }

    IEnumerable<WPDMonsterSkill> SkillsFor(Monster monster, Hero hero)
    {
        var distance = monster.Position.DistanceTo(hero.Position);
        return Data.SkillsOf(monster.Row).Where(skill => distance <= Math.Max(skill.castRange, monster.Row.attackStopRange) + 1);
    }

    /// <summary>Whether the monster is near enough for its ordinary attacks.</summary>
    public bool Reaches(Monster monster, Hero hero) => SkillsFor(monster, hero).Any(skill => !IsGreat(skill));

    /// <summary>A great blow is announced. It hits everybody who is still standing there when it lands.</summary>
    static bool IsGreat(WPDMonsterSkill skill) => skill.ssStartDelay > 0;

    /// <summary>Lands an announced blow when its time has come, whoever the monster is attacking by then.</summary>
    public void Land(Monster monster)
    {
        if (monster.Announced is not { } blow || Now < blow.LandsAt)
            return;
        monster.Announced = null;
        if (monster.Sleeps || monster.HomeAt != default)
            return;
        foreach (
            var hero in monster
                .Place.Around(monster)
                .Where(hero => monster.IsFoeOf(hero) && blow.Reaches(hero.Position) && blow.Reaches(The<Movement>().WayAhead(hero)))
                .ToArray()
        )
            Strike(monster, hero, blow.Skill);
    }

    void Strike(Monster monster, Hero hero, WPDMonsterSkill skill)
    {
        var attacker = new PDMonsterAttacker { monsterInstanceId = monster.InstanceId, monsterId = monster.Row.monsterId };
        foreach (var hit in Data.HitsOf(skill))
            Strike(
                hero,
                new(
                    attacker,
                    new() { skillId = hit.skillId, hitId = hit.hitId },
                    monster.Offense * hit.damageFactor * (IsGreat(skill) ? SampleWorld.Wildlife.GreatBlow(monster.Row.level) : 1),
                    DefenseFor(skill.baseDamageType),
                    skill.elementalId,
                    IsGreat(skill) ? 0 : SampleWorld.Wildlife.SmashOf(monster.Row.monsterId)
                )
            );
    }

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.lak = hero.State<Spirit>().Lak;

    public override void Describe(Hero hero, PDHero shown) => shown.isBattleMode = IsFighting(hero);

    public bool IsFighting(Hero hero) => hero.Moment<Fight>().Until != default;

    /// <summary>Whether the hero has hit somebody or was hit. An attack on thin air only draws the weapon.</summary>
    public bool HasFoe(Hero hero) => hero.Moment<Fight>().HasFoe;

    /// <summary>A fight ends with its place. Clients create an arriving hero anew, with the weapon lowered.</summary>
    public override void Arrived(Hero hero, Place place) => hero.Moment<Fight>().End();

    [Every(0.5)]
    void EndFight(Hero hero)
    {
        var fight = hero.Moment<Fight>();
        if (fight.Until == default || fight.Until > Now && !CanDriveOn(hero, fight))
            return;
        fight.End();
        Tell(hero, new SEBBattleModeEndEventBody());
        Tell(InView(hero), new SEBHeroBattleModeEndEventBody { heroId = hero.Id });
    }

    /// <summary>Whoever was thrown off a cart can get on again as soon as nobody attacks any more, before the fallen return.</summary>
    bool CanDriveOn(Hero hero, Fight fight) =>
        fight.Until - Peace + Lull <= Now
        && The<Carts>().IsWaiting(hero)
        && !The<Monsters>().IsHunted(hero)
        && !InView(hero).Any(other => MayAttack(hero, other) || MayAttack(other, hero));

    /// <summary>Out of combat, heroes recover automatically.</summary>
    [Every(3)]
    void Recover(Hero hero)
    {
        var (hp, max) = (hero.Peek<HeroSheet>().Hp, The<Growth>().MaxHpOf(hero));
        if (hp <= 0 || hp >= max || hero.Place == null || IsFighting(hero))
            return;
        hero.Sheet.Hp = Math.Min(max, hp + Math.Max(1, max / 20));
        Tell(hero, new SEBMaxHpChangedEventBody { maxHp = max, hp = hero.Sheet.Hp });
        Tell(InView(hero), new SEBHeroHpRestoredEventBody { heroId = hero.Id, hp = hero.Sheet.Hp });
    }

    public void StartFight(Hero hero, bool hasFoe = true)
    {
        The<AbnormalStates>().EndPeace(hero);
        var fight = hero.Moment<Fight>();
        if (fight.Until == default)
        {
            Tell(hero, new SEBBattleModeStartEventBody());
            Tell(InView(hero), new SEBHeroBattleModeStartEventBody { heroId = hero.Id });
        }
        fight.Until = Now + Peace;
        fight.HasFoe |= hasFoe;
    }

    /// <param name="aims">positions reported by the client. They are passed on to others, so they must be finite.</param>
    public static bool CanFight(Hero hero, Guid placeInstanceId, params PDVector3[] aims) =>
        Continents.IsHere(hero, placeInstanceId) && hero.Peek<HeroSheet>().Hp > 0 && Array.TrueForAll(aims, Geometry.IsFinite);

    int JobOf(Hero hero) => Data.BaseJob(hero.Peek<HeroSheet>().JobId);

    WPDJobSkill RowOf(int jobId, int skillId) => Data.SkillsOf(jobId).FirstOrDefault(row => row.skillId == skillId) ?? new();

    public void GainLak(Hero hero, int lak)
    {
        var (spirit, most) = (hero.State<Spirit>(), Data.Config.specialSkillMaxLak);
        if (lak <= 0 || spirit.Lak >= most)
            return;
        spirit.Lak = Math.Min(most, spirit.Lak + lak);
        Tell(hero, new SEBLakAcquisitionEventBody { lak = spirit.Lak });
    }

    /// <summary>The special skill needs the full amount of lak and uses all of it.</summary>
    bool SpendLak(Hero hero)
    {
        var spirit = hero.State<Spirit>();
        if (spirit.Lak < Data.Config.specialSkillMaxLak)
            return false;
        spirit.Lak = 0;
        return true;
    }

    float OffenseOf(Attrs attrs, int jobId) =>
        Math.Max(attrs[Attr.PhysicalOffense], attrs[Attr.MagicalOffense]) + attrs[Attr.Attack] + attrs.AttackWith(ElementOf(jobId));

    static int DefenseOf(Attrs attrs, Blow blow) => attrs[blow.Defense] + attrs.ResistanceTo(blow.Element);

    int ElementOf(int jobId) => Data.Job(jobId)?.elementalId ?? 0;

    Attr DefenseAgainst(int jobId) => DefenseFor(Data.Job(jobId)?.offenseType ?? 0);

    /// <summary>
    /// The attribute that protects against a type of damage. Types have the same numbers for jobs and for monsters' skills.
    /// </summary>
    static Attr DefenseFor(int damageType)
    {
        const int magical = 2;
        return damageType == magical ? Attr.MagicalDefense : Attr.PhysicalDefense;
    }

    /// <summary>Defense never stops a hit completely. The damage of the same hit varies by up to a tenth.</summary>
    int Damage(float offense, int defense, float factor) =>
        Math.Max(1, (int)(offense * offense / Math.Max(1, offense + defense) * factor * (.9f + .2f * Random.NextSingle())));

    /// <summary>
    /// One hit of a skill: who deals it, how strong it is, what protects against it, and the chance of a smash in percent. Element 0 is
    /// none.
    /// </summary>
    sealed record Blow(PDAttacker By, CEBSkillHitEventBody Hit, float Offense, Attr Defense, int Element, int Smash = 0);

    sealed class Fight
    {
        public DateTimeOffset Until;
        public bool HasFoe;
        public Cast? Cast;

        public void End() => (Until, HasFoe) = (default, false);
    }

    sealed class Practice : SkillPractice
    {
        public readonly Pace Movements = new(), Blows = new();
    }

    /// <summary>A skill in progress. Each of its hits lands once.</summary>
    sealed class Cast(int skillId, int chainSkillId, int[] hits)
    {
        readonly HashSet<int> _left = [.. hits];

        /// <summary>Set if this attack came too soon after the previous ones to hit heroes.</summary>
        public bool SparesHeroes { get; init; }

        public bool Is(int skill, int chainSkill) => (skill, chainSkill) == (skillId, chainSkillId);
        public bool Lands(CEBSkillHitEventBody hit) => Is(hit.skillId, hit.chainSkillId) && _left.Remove(hit.hitId);
    }

    public sealed class Spirit
    {
        public int Lak;
    }
}
