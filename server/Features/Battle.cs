using ClientCommon;

namespace Server;

/// <summary>Skills and hits of heroes and monsters, death and coming back.</summary>
sealed class Battle : Rules
{
    /// <summary>Clients find the targets; farther away than this they can't be right.</summary>
    const float FarthestTarget = 50;

    const float CriticalRate = .1f;
    static readonly TimeSpan Peace = TimeSpan.FromSeconds(8);

    void SkillCast(Hero hero, CEBSkillCastEventBody cast)
    {
        if (!CanFight(hero, cast.placeInstanceId) || FactorOf(hero, cast.skillId, cast.chainSkillId, null) == null)
            return;
        StartFight(hero);
        Tell(InView(hero), new SEBHeroSkillCastEventBody
        {
            heroId = hero.Id,
            skillId = cast.skillId,
            chainSkillId = cast.chainSkillId,
            heroTargetPosition = cast.heroTargetPosition,
            skillTargetPosition = cast.skillTargetPosition,
        });
    }

    void SkillHit(Hero hero, CEBSkillHitEventBody hit)
    {
        if (!CanFight(hero, hit.placeInstanceId) || FactorOf(hero, hit.skillId, hit.chainSkillId, hit.hitId) is not { } factor)
            return;
        StartFight(hero);
        foreach (var target in (hit.targets ?? []).OfType<PDMonsterHitTarget>().DistinctBy(target => target.monsterInstanceId))
            if (hero.Place!.Monsters.GetValueOrDefault(target.monsterInstanceId) is { HomeAt: var homeAt } monster && homeAt == default && monster.Position.DistanceTo(hero.Position) <= FarthestTarget)
                Strike(hero, monster, hit, factor);
    }

    void Strike(Hero hero, Monster monster, CEBSkillHitEventBody hit, float factor)
    {
        var critical = Random.NextSingle() < CriticalRate;
        var damage = Damage(OffenseOf(hero) * factor * (critical ? 1.5f : 1), 0);
        var (lost, near) = (Math.Min(damage, monster.Hp), monster.Place.Around(monster).ToArray());
        var result = new PDHitResult
        {
            attacker = new PDHeroAttacker { heroId = hero.Id, name = hero.Peek<HeroSheet>().Name, nationId = hero.Peek<HeroSheet>().NationId },
            skillId = hit.skillId,
            chainSkillId = hit.chainSkillId,
            hitId = hit.hitId,
            isCritical = critical,
            hp = monster.Hp - lost,
            damage = damage,
            hpDamage = lost,
        };
        Tell(near, new SEBMonsterHitEventBody { monsterInstanceId = monster.InstanceId, hitResult = result });
        The<Monsters>().Hurt(monster, hero, damage);
    }

    /// <summary>A monster attacks when its time has come and a skill of its own reaches the hero.</summary>
    public void Attack(Monster monster, Hero hero)
    {
        if (Now < monster.NextCast || hero.Peek<HeroSheet>().Hp <= 0)
            return;
        var distance = monster.Position.DistanceTo(hero.Position);
        var skills = Data.SkillsOf(monster.Row).Where(skill => distance <= Math.Max(skill.castRange, monster.Row.attackStopRange) + 1).ToArray();
        if (skills.Length == 0)
            return;
        var skill = skills[Random.Next(skills.Length)];
        monster.NextCast = Now + TimeSpan.FromSeconds(Math.Max(1, monster.Row.skillCastingInterval));
        Tell(monster.Place.Around(monster), new SEBMonsterSkillCastEventBody { monsterInstanceId = monster.InstanceId, skillId = skill.skillId, skillTargetPosition = hero.Position });
        foreach (var hit in Data.HitsOf(skill))
            Strike(monster, hero, hit.skillId, hit.hitId, hit.damageFactor);
    }

    void Strike(Monster monster, Hero hero, int skillId, int hitId, float factor)
    {
        var sheet = hero.Sheet;
        if (sheet.Hp <= 0)
            return;
        StartFight(hero);
        var damage = Damage(monster.Row.physicalOffense * factor, The<Growth>().AttrsOf(hero)[Attr.PhysicalDefense]);
        var lost = Math.Min(damage, sheet.Hp);
        sheet.Hp -= lost;
        var result = new PDHitResult
        {
            attacker = new PDMonsterAttacker { monsterInstanceId = monster.InstanceId, monsterId = monster.Row.monsterId },
            skillId = skillId,
            hitId = hitId,
            hp = sheet.Hp,
            damage = damage,
            hpDamage = lost,
        };
        Tell([hero, .. InView(hero)], new SEBHeroHitEventBody { heroId = hero.Id, hitResult = result });
    }

    ImmediateReviveResponseBody ImmediateRevive(Hero hero)
    {
        var (sheet, revivals) = (hero.Sheet, hero.State<Revivals>());
        Require(sheet.Hp <= 0, 101);
        if (revivals.Free.On(Today) < Data.Config.freeImmediateRevivalDailyCount)
            revivals.Free.Add(Today);
        else
            Pay(sheet, revivals);
        sheet.Hp = The<Growth>().MaxHpOf(hero);
        Tell(InView(hero), new SEBHeroRevivedEventBody { heroId = hero.Id, hp = sheet.Hp, position = hero.Position, rotationY = hero.RotationY });
        return new()
        {
            hp = sheet.Hp,
            date = Now.DateTime,
            freeImmediateRevivalDailyCount = revivals.Free.On(Today),
            paidImmediateRevivalDailyCount = revivals.Paid.On(Today),
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
        };
    }

    ContinentSaftyReviveResponseBody ContinentSaftyRevive(Hero hero)
    {
        Require(hero.Sheet.Hp <= 0, Refusal.NotAllowed);
        The<Continents>().SendToSafety(hero);
        return new() { revivalTargetContinentId = hero.Sheet.ContinentId, revivalTargetNationId = Continents.NationShownTo(hero) };
    }

    ContinentEnterForSaftyRevivalResponseBody ContinentEnterForSaftyRevival(Hero hero)
    {
        hero.Sheet.Hp = Math.Max(hero.Sheet.Hp, The<Growth>().MaxHpOf(hero) / 2);
        return new()
        {
            entranceInfo = The<Continents>().Arrive(hero, isRevival: true),
            hp = hero.Sheet.Hp,
            date = Now.DateTime,
            paidImmediateRevivalDailyCount = hero.State<Revivals>().Paid.On(Today),
        };
    }

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var revivals = hero.State<Revivals>();
        (login.freeImmediateRevivalDailyCount, login.paidImmediateRevivalDailyCount) = (revivals.Free.On(Today), revivals.Paid.On(Today));
        login.skills = Data.SkillsOf(hero.Sheet.JobId).Select(skill => new PDHeroSkill { skillId = skill.skillId, level = 1 }).ToArray();
    }

    public override void Describe(Hero hero, PDHero record) => record.isBattleMode = IsFighting(hero);

    public bool IsFighting(Hero hero) => hero.Moment<Fight>().Until != default;
    public int PaidRevivalsOf(Hero hero) => hero.State<Revivals>().Paid.On(Today);

    [Every(0.5)]
    void EndFight(Hero hero)
    {
        var fight = hero.Moment<Fight>();
        if (fight.Until == default || fight.Until > Now)
            return;
        fight.Until = default;
        Tell(hero, new SEBBattleModeEndEventBody());
        Tell(InView(hero), new SEBHeroBattleModeEndEventBody { heroId = hero.Id });
    }

    /// <summary>Out of battle a hero recovers by itself.</summary>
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

    void StartFight(Hero hero)
    {
        var fight = hero.Moment<Fight>();
        if (fight.Until == default)
        {
            Tell(hero, new SEBBattleModeStartEventBody());
            Tell(InView(hero), new SEBHeroBattleModeStartEventBody { heroId = hero.Id });
        }
        fight.Until = Now + Peace;
    }

    static bool CanFight(Hero hero, Guid placeInstanceId) => Continents.IsHere(hero, placeInstanceId) && hero.Peek<HeroSheet>().Hp > 0;

    void Pay(HeroSheet sheet, Revivals revivals)
    {
        var price = Data.RevivalPrice(revivals.Paid.On(Today) + 1) ?? throw Refuse(102);
        Require(sheet.OwnDia + sheet.UnOwnDia >= price, 102);
        sheet.PayDia(price);
        revivals.Paid.Add(Today);
    }

    /// <summary>How much of the hero's offense a hit deals; none for a skill or hit that the hero's job doesn't have.</summary>
    float? FactorOf(Hero hero, int skillId, int chainSkillId, int? hitId)
    {
        var job = Data.BaseJob(hero.Peek<HeroSheet>().JobId);
        var factors = chainSkillId == 0
            ? Data.HitsOf(job, skillId).Where(hit => hitId == null || hit.hitId == hitId).Select(hit => (float?)hit.damageFactor)
            : Data.HitsOf(job, skillId, chainSkillId).Where(hit => hitId == null || hit.hitId == hitId).Select(hit => (float?)hit.damageFactor);
        return factors.FirstOrDefault();
    }

    float OffenseOf(Hero hero)
    {
        var attrs = The<Growth>().AttrsOf(hero);
        return Math.Max(attrs[Attr.PhysicalOffense], attrs[Attr.MagicalOffense]) + attrs[Attr.Attack];
    }

    /// <summary>Defense never stops a hit altogether; the same hit varies by a tenth.</summary>
    int Damage(float offense, int defense) =>
        Math.Max(1, (int)(offense * offense / Math.Max(1, offense + defense) * (.9f + .2f * Random.NextSingle())));

    sealed class Fight
    {
        public DateTimeOffset Until;
    }

    sealed class Revivals
    {
        public DailyCount Free = new(), Paid = new();
    }
}
