using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Some quests and dungeon objects turn a hero into a monster for a while. The monster's health and skills then count, but the hero's own
/// strength. It ends when time is up, when the hero dies, or when it leaves the place.
/// </summary>
sealed class Transformations : Rules
{
    /// <summary>A monster attacks slowly, so its hits must be worth it.</summary>
    const float Strength = 4;

    const string Quest = "MainQuest";

    public bool HasOne(Hero hero) => hero.Moment<Shape>().Monster != null;

    /// <summary>The health that counts instead of the hero's own; null if the hero isn't transformed.</summary>
    public int? MaxHpOf(Hero hero) => hero.Moment<Shape>().Monster?.maxHp;

    /// <summary>The speed of the monster that the hero has turned into, in centimetres per second.</summary>
    public int? SpeedOf(Hero hero) =>
        hero.Moment<Shape>().Monster is { } monster ? Math.Max(monster.moveSpeed, monster.battleMoveSpeed) : null;

    public void Turn(Hero hero, int monsterId, int seconds)
    {
        var monster = Turn(hero, monsterId, seconds, Quest);
        Tell(
            InView(hero),
            new SEBHeroMainQuestMonsterTransformationStartedEventBody
            {
                heroId = hero.Id,
                transformationMonsterId = monsterId,
                maxHP = monster.maxHp,
                hp = monster.maxHp,
            }
        );
    }

    /// <param name="lender">the feature whose events announce it, such as "WarMemory"; the first of them is sent by the feature
    /// itself</param>
    public WPDMonster Turn(Hero hero, int monsterId, int seconds, string lender)
    {
        var monster = Data.Monster(monsterId) ?? throw Refuse(Refusal.Fault);
        The<Mounts>().GetOff(hero);
        The<Carts>().CartGetOff(hero);
        var shape = hero.Moment<Shape>();
        (shape.Monster, shape.Until, shape.Lender) = (monster, seconds > 0 ? Now.AddSeconds(seconds) : DateTimeOffset.MaxValue, lender);
        hero.Sheet.Hp = monster.maxHp;
        return monster;
    }

    public override void Describe(Hero hero, PDHero record)
    {
        if (hero.Moment<Shape>().Monster is { } monster)
            (record.transformationMonsterId, record.maxHP) = (monster.monsterId, monster.maxHp);
    }

    [Every(0.25)]
    void Watch(Hero hero)
    {
        var shape = hero.Moment<Shape>();
        if (shape.Monster == null)
            return;
        if (shape.Until <= Now)
            End(hero, isOver: true);
        else if (hero.Peek<HeroSheet>().Hp <= 0)
            End(hero, isOver: false);
    }

    /// <summary>Ends even when the hero re-enters the same place, because clients create an arriving hero anew.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        End(hero, isOver: false);
    }

    public override void Logout(Hero hero)
    {
        if (HasOne(hero))
            BecomeOneself(hero);
    }

    /// <param name="isOver">whether its time is up or its work is done; otherwise it was interrupted</param>
    public void End(Hero hero, bool isOver)
    {
        if (!HasOne(hero))
            return;
        var lender = hero.Moment<Shape>().Lender;
        var (max, hp) = BecomeOneself(hero);
        var how = "MonsterTransformation" + (isOver ? "Finished" : lender == Quest ? "Canceled" : "Cancel");
        var self = new Self { heroId = hero.Id, maxHP = max, maxHp = max, hp = hp };
        Tell(hero, Bodies.Event(lender + how, self));
        Tell(InView(hero), Bodies.Event("Hero" + lender + how, self));
    }

    /// <summary>A hero keeps the share of health: half of the monster's becomes half of its own.</summary>
    (int MaxHp, int Hp) BecomeOneself(Hero hero)
    {
        var (shape, sheet) = (hero.Moment<Shape>(), hero.Sheet);
        var left = (float)sheet.Hp / Math.Max(1, shape.Monster!.maxHp);
        shape.Monster = null;
        var max = The<Growth>().MaxHpOf(hero);
        sheet.Hp = sheet.Hp <= 0 ? 0 : Math.Clamp((int)(max * left), 1, max);
        return (max, sheet.Hp);
    }

    // Attacks

    void MainQuestTransformationMonsterSkillCast(Hero hero, CEBMainQuestTransformationMonsterSkillCastEventBody cast) =>
        Cast(hero, cast.placeInstanceId, cast.skillId, cast.skillTargetPosition);
    void WarMemoryTransformationMonsterSkillCast(Hero hero, CEBWarMemoryTransformationMonsterSkillCastEventBody cast) =>
        Cast(hero, cast.placeInstanceId, cast.skillId, cast.skillTargetPosition);

    void Cast(Hero hero, Guid placeInstanceId, int skillId, PDVector3 at)
    {
        var shape = hero.Moment<Shape>();
        if (!Battle.CanFight(hero, placeInstanceId, at) || SkillOf(hero, skillId) is not { } skill || !shape.Pace.Allows(1, Now))
            return;
        shape.Casts = skill;
        Tell(
            InView(hero),
            Bodies.Event(
                $"Hero{shape.Lender}TransformationMonsterSkillCast",
                new Blow
                {
                    heroId = hero.Id,
                    skillId = skillId,
                    skillTargetPosition = at,
                }
            )
        );
    }

    void MainQuestTransformationMonsterSkillHit(Hero hero, CEBMainQuestTransformationMonsterSkillHitEventBody hit) =>
        Hit(hero, hit.placeInstanceId, hit.skillId, hit.hitId, hit.targets);
    void WarMemoryTransformationMonsterSkillHit(Hero hero, CEBWarMemoryTransformationMonsterSkillHitEventBody hit) =>
        Hit(hero, hit.placeInstanceId, hit.skillId, hit.hitId, hit.targets);

    void Hit(Hero hero, Guid placeInstanceId, int skillId, int hitId, PDHitTarget[] targets)
    {
        var shape = hero.Moment<Shape>();
        if (!Battle.CanFight(hero, placeInstanceId) || shape.Casts is not { } skill || skill.skillId != skillId)
            return;
        shape.Casts = null; // each cast hits once
        The<Battle>().StrikeMonsters(hero, new() { heroId = hero.Id, skillId = skillId, hitId = hitId, targets = targets },
            Strength * Data.HitsOf(skill).Sum(row => row.damageFactor), skill.castRange);
    }

    WPDMonsterSkill? SkillOf(Hero hero, int skillId) =>
        hero.Moment<Shape>().Monster is { } monster ? Data.SkillsOf(monster).FirstOrDefault(skill => skill.skillId == skillId) : null;

    sealed class Self
    {
        public Guid heroId;
        public int maxHP, maxHp, hp;
    }

    sealed class Blow
    {
        public Guid heroId;
        public int skillId;
        public PDVector3 skillTargetPosition;
    }

    sealed class Shape
    {
        public string Lender = Quest;
        public WPDMonster? Monster;
        public DateTimeOffset Until;
        public WPDMonsterSkill? Casts;
        public readonly Pace Pace = new();
    }
}
