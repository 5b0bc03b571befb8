using ClientCommon;

namespace Server;

/// <summary>Skills and hits of heroes and monsters.</summary>
sealed class Battle : Rules
{
    /// <summary>Clients find the targets; farther away than this they can't be right.</summary>
    const float FarthestTarget = 50;

    const float CriticalRate = .1f;
    static readonly TimeSpan Peace = TimeSpan.FromSeconds(8);

    void SkillCast(Hero hero, CEBSkillCastEventBody cast)
    {
        if (!CanFight(hero, cast.placeInstanceId) || !HitsOf(hero, cast.skillId, cast.chainSkillId).Any())
            return;
        var succeeds = cast.skillId != Data.Config.specialSkillId || SpendLak(hero);
        Tell(hero, new SEBSkillCastResultEventBody { heroId = hero.Id, skillId = cast.skillId, chainSkillId = cast.chainSkillId, isSucceeded = succeeds, lak = hero.Peek<Spirit>().Lak });
        if (!succeeds)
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
        if (!CanFight(hero, hit.placeInstanceId) || hit.skillId == Data.Config.specialSkillId && hero.Moment<Fight>().SpecialUntil < Now)
            return;
        var (_, factor, lak) = HitsOf(hero, hit.skillId, hit.chainSkillId).FirstOrDefault(row => row.HitId == hit.hitId);
        var targets = (hit.targets ?? []).OfType<PDMonsterHitTarget>().Select(target => hero.Place!.Monsters.GetValueOrDefault(target.monsterInstanceId)).Distinct()
            .Where(monster => monster is { DazedBy: null } && monster.HomeAt == default && monster.Position.DistanceTo(hero.Position) <= FarthestTarget).ToArray();
        if (factor <= 0 || targets.Length == 0)
            return;
        StartFight(hero);
        GainLak(hero, lak);
        foreach (var monster in targets)
            Strike(hero, monster!, hit, factor);
    }

    void Strike(Hero hero, Monster monster, CEBSkillHitEventBody hit, float factor)
    {
        var critical = Random.NextSingle() < CriticalRate;
        var (amplified, points) = The<Skills>().StrengthOf(hero, hit.skillId);
        var damage = Damage((OffenseOf(hero) * amplified + points) * factor * (critical ? 1.5f : 1), 0);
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

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.lak = hero.State<Spirit>().Lak;

    public override void Describe(Hero hero, PDHero shown) => shown.isBattleMode = IsFighting(hero);

    public bool IsFighting(Hero hero) => hero.Moment<Fight>().Until != default;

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

    public static bool CanFight(Hero hero, Guid placeInstanceId) => Continents.IsHere(hero, placeInstanceId) && hero.Peek<HeroSheet>().Hp > 0;

    /// <summary>Only the skills of the hero's own job have hits.</summary>
    IEnumerable<(int HitId, float Factor, int Lak)> HitsOf(Hero hero, int skillId, int chainSkillId) =>
        Data.HitsOf(Data.BaseJob(hero.Peek<HeroSheet>().JobId), skillId, chainSkillId);

    void GainLak(Hero hero, int lak)
    {
        var (spirit, most) = (hero.State<Spirit>(), Data.Config.specialSkillMaxLak);
        if (lak <= 0 || spirit.Lak >= most)
            return;
        spirit.Lak = Math.Min(most, spirit.Lak + lak);
        Tell(hero, new SEBLakAcquisitionEventBody { lak = spirit.Lak });
    }

    /// <summary>The special skill takes all of the lak, and only when there is enough.</summary>
    bool SpendLak(Hero hero)
    {
        var spirit = hero.State<Spirit>();
        if (spirit.Lak < Data.Config.specialSkillMaxLak)
            return false;
        (spirit.Lak, hero.Moment<Fight>().SpecialUntil) = (0, Now + Peace);
        return true;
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
        public DateTimeOffset Until, SpecialUntil;
    }

    public sealed class Spirit
    {
        public int Lak;
    }
}
