/*
 * Describes what a skill hit and what came of it. A target is a hero, monster or cart record that
 * holds just the id of what was hit, and Create picks the class by its number. PDHitResult is
 * separate from the targets and joins the attacker with the damage and the effects that changed.
 */
namespace ClientCommon;

/// <summary>A target hit by a hero's skill.</summary>
public abstract partial class PDHitTarget : PDPacketData
{
    public const int kType_Hero = 1, kType_Monster = 2, kType_Cart = 3;

    public abstract int type { get; }

    /// <summary>
    /// A new kind needs a case here as well as its constant and class, or its number gives null.
    /// </summary>
    public static PDHitTarget Create(int type) => type switch
    {
        kType_Hero => new PDHeroHitTarget(),
        kType_Monster => new PDMonsterHitTarget(),
        kType_Cart => new PDCartHitTarget(),
        _ => null,
    };
}

public partial class PDHeroHitTarget : PDHitTarget
{
    public override int type => kType_Hero;
    /// <summary>
    /// Create needs this constructor, and C# adds none by itself once another is declared.
    /// </summary>
    public PDHeroHitTarget() { }
    public PDHeroHitTarget(Guid heroId) => this.heroId = heroId;

    public Guid heroId;
}

public partial class PDMonsterHitTarget : PDHitTarget
{
    public override int type => kType_Monster;
    public PDMonsterHitTarget() { }
    public PDMonsterHitTarget(long monsterInstanceId) => this.monsterInstanceId = monsterInstanceId;

    public long monsterInstanceId;
}

public partial class PDCartHitTarget : PDHitTarget
{
    public override int type => kType_Cart;
    public PDCartHitTarget() { }
    public PDCartHitTarget(long cartInstanceId) => this.cartInstanceId = cartInstanceId;

    public long cartInstanceId;
}

public partial class PDHitResult : PDPacketData
{
    public PDAttacker attacker;
    public int skillId, chainSkillId, hitId;
    public bool isCritical, isPenetration, isBlocked, isImmortal;
    public int hp, damage, hpDamage;
    public PDAbnormalStateEffectDamageAbsorbShield[] changedAbnormalStateEffectDamageAbsorbShields;
    public long[] removedAbnormalStateEffects;
}
