using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Some quests lend a hero the body of a monster for a while: its health counts, and it strikes with the monster's skills, but with the
/// hero's strength. It ends with its time, with death, or when the hero leaves the place.
/// </summary>
sealed class Shapes : Rules
{
    /// <summary>A monster strikes slowly, and has to be worth it.</summary>
    const float Strength = 4;

    public bool HasOne(Hero hero) => hero.Moment<Shape>().Monster != null;

    /// <summary>The health that counts instead of the hero's own; null for who is himself.</summary>
    public int? MaxHpOf(Hero hero) => hero.Moment<Shape>().Monster?.maxHp;

    public void Turn(Hero hero, int monsterId, int seconds)
    {
        var monster = Data.Monster(monsterId) ?? throw Refuse(Refusal.Fault);
        The<Mounts>().GetOff(hero);
        var shape = hero.Moment<Shape>();
        (shape.Monster, shape.Until) = (monster, seconds > 0 ? Now.AddSeconds(seconds) : DateTimeOffset.MaxValue);
        hero.Sheet.Hp = monster.maxHp;
        Tell(InView(hero), new SEBHeroMainQuestMonsterTransformationStartedEventBody { heroId = hero.Id, transformationMonsterId = monsterId, maxHP = monster.maxHp, hp = monster.maxHp });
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

    /// <summary>Also back to the same place: clients make a hero who arrives anew.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        End(hero, isOver: false);
    }

    public override void Logout(Hero hero)
    {
        if (HasOne(hero))
            BecomeOneself(hero);
    }

    /// <param name="isOver">its time is up or its work is done; otherwise it was broken off</param>
    public void End(Hero hero, bool isOver)
    {
        if (!HasOne(hero))
            return;
        var (max, hp) = BecomeOneself(hero);
        if (isOver)
        {
            Tell(hero, new SEBMainQuestMonsterTransformationFinishedEventBody { maxHP = max, hp = hp });
            Tell(InView(hero), new SEBHeroMainQuestMonsterTransformationFinishedEventBody { heroId = hero.Id, maxHP = max, hp = hp });
        }
        else
        {
            Tell(hero, new SEBMainQuestMonsterTransformationCanceledEventBody { maxHP = max, hp = hp });
            Tell(InView(hero), new SEBHeroMainQuestMonsterTransformationCanceledEventBody { heroId = hero.Id, maxHP = max, hp = hp });
        }
    }

    /// <summary>Who has lost half of the monster's health has half of his own.</summary>
    (int MaxHp, int Hp) BecomeOneself(Hero hero)
    {
        var (shape, sheet) = (hero.Moment<Shape>(), hero.Sheet);
        var left = (float)sheet.Hp / Math.Max(1, shape.Monster!.maxHp);
        shape.Monster = null;
        var max = The<Growth>().MaxHpOf(hero);
        sheet.Hp = sheet.Hp <= 0 ? 0 : Math.Clamp((int)(max * left), 1, max);
        return (max, sheet.Hp);
    }

    // Its blows

    void Cast(Hero hero, CEBMainQuestTransformationMonsterSkillCastEventBody cast)
    {
        if (!Battle.CanFight(hero, cast.placeInstanceId) || SkillOf(hero, cast.skillId) is not { } skill || !hero.Moment<Shape>().Pace.Allows(1, Now))
            return;
        hero.Moment<Shape>().Casts = skill;
        Tell(InView(hero), new SEBHeroMainQuestTransformationMonsterSkillCastEventBody { heroId = hero.Id, skillId = cast.skillId, skillTargetPosition = cast.skillTargetPosition });
    }

    void Hit(Hero hero, CEBMainQuestTransformationMonsterSkillHitEventBody hit)
    {
        var shape = hero.Moment<Shape>();
        if (!Battle.CanFight(hero, hit.placeInstanceId) || shape.Casts is not { } skill || skill.skillId != hit.skillId)
            return;
        shape.Casts = null;     // each cast strikes once
        The<Battle>().StrikeMonsters(hero, new() { heroId = hero.Id, skillId = hit.skillId, hitId = hit.hitId, targets = hit.targets }, Strength * Data.HitsOf(skill).Sum(row => row.damageFactor), skill.castRange);
    }

    WPDMonsterSkill? SkillOf(Hero hero, int skillId) =>
        hero.Moment<Shape>().Monster is { } monster ? Data.SkillsOf(monster).FirstOrDefault(skill => skill.skillId == skillId) : null;

    sealed class Shape
    {
        public WPDMonster? Monster;
        public DateTimeOffset Until;
        public WPDMonsterSkill? Casts;
        public readonly Pace Pace = new();
    }
}
