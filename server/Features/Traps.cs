using ClientCommon;

namespace Server;

/// <summary>What traps in dungeons do to heroes. A trap alone never kills, and it spares the invincible.</summary>
sealed class Traps : Rules
{
    public bool CanHurt(Hero hero) => hero.Peek<HeroSheet>().Hp > 1 && !The<AbnormalStates>().IsSpared(hero);

    public TrapHit Hurt(Hero hero, int damage)
    {
        var (felt, changed, usedUp) = The<AbnormalStates>().Absorb(hero, damage);
        var lost = Math.Min(felt, hero.Sheet.Hp - 1);
        hero.Sheet.Hp -= lost;
        return new()
        {
            heroId = hero.Id,
            hp = hero.Sheet.Hp,
            damage = damage,
            hpDamage = lost,
            changedAbnormalStateEffectDamageAbsorbShields = changed,
            removedAbnormalStateEffects = usedUp,
        };
    }
}

/// <summary>The events of the dungeons have the same fields.</summary>
sealed class TrapHit
{
    public Guid heroId;
    public int hp, damage, hpDamage;
    public PDAbnormalStateEffectDamageAbsorbShield[] changedAbnormalStateEffectDamageAbsorbShields = [];
    public long[] removedAbnormalStateEffects = [];
}
