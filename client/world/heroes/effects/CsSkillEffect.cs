namespace Mrvn;

/// <summary>Where an effect of a skill is made, and whether it moves with the hero.</summary>
public enum EnSkillEffectPlace
{
    /// <summary>At the hero, whom it follows.</summary>
    OnHero,

    /// <summary>Where the hero stands; it stays there.</summary>
    AtHero,

    /// <summary>Where the skill is aimed.</summary>
    AtTarget,

    /// <summary>In the hero's left hand.</summary>
    InHand,

    /// <summary>Flies from the hero to where the skill is aimed.</summary>
    Shot,

    /// <summary>Falls down on the hero.</summary>
    FromSky,
}

/// <summary>One effect of a skill. Without an index it plays whatever number the clip gives.</summary>
public sealed record CsSkillEffect(string Name, EnSkillEffectPlace Place, float Seconds = 0, int? Index = null)
{
    /// <summary>Units above the hero from which things fall.</summary>
    const float c_flSky = 4;

    public void Play(CsHero cs)
    {
        var pool = CsEffectPoolManager.Instance;
        if (pool == null)
            return;
        switch (Place)
        {
            case EnSkillEffectPlace.OnHero: pool.PlayEffect(true, cs.Node, cs.Node.Position, Name, Seconds); break;
            case EnSkillEffectPlace.AtHero: pool.PlayEffect(false, cs.Node, cs.Node.Position, Name, Seconds); break;
            case EnSkillEffectPlace.AtTarget: pool.PlayEffect(false, cs.Node, cs.TargetPos, Name, Seconds); break;
            case EnSkillEffectPlace.InHand: PlayInHand(pool, cs, cs.HeroPivot); break;
            case EnSkillEffectPlace.Shot: pool.PlayMoveHitEffect(cs.Node, cs.TargetPos, Name, "", 0, true); break;
            case EnSkillEffectPlace.FromSky: pool.PlayMoveHitEffect(cs.Node, cs.Node.Position, Name, "", c_flSky, false); break;
        }
    }

    void PlayInHand(CsEffectPoolManager pool, CsHero cs, Node? pivot)
    {
        var hand = pivot == null ? null : CsEquipment.FindChildByName(pivot.Name + " L Hand", pivot);
        if (hand != null)
            pool.PlayEffect(true, hand, cs.Node.Position, Name, Seconds);
    }
}
