namespace Mrvn;

/// <summary>Where a skill effect is created, and whether it moves with the hero.</summary>
public enum EnSkillEffectPlace
{
    /// <summary>At the hero, and follows the hero.</summary>
    OnHero,

    /// <summary>At the hero's position, and stays there.</summary>
    AtHero,

    /// <summary>At the skill's target position.</summary>
    AtTarget,

    /// <summary>In the hero's left hand.</summary>
    InHand,

    /// <summary>Flies from the hero to the target position.</summary>
    Shot,

    /// <summary>Falls from above onto the hero.</summary>
    FromSky,
}

/// <summary>One effect of a skill. Without an index, it plays for every number the clip passes.</summary>
public sealed record CsSkillEffect(string Name, EnSkillEffectPlace Place, float Seconds = 0, int? Index = null)
{
    /// <summary>Height above the hero from which effects fall.</summary>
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
            case EnSkillEffectPlace.Shot:
                pool.PlayMoveHitEffect(cs.Node, cs.TargetPos, Name, "", 0, true);
                cs.ShotLands = Time.Now + CsEffectPoolManager.FlightTime(cs.Node, cs.TargetPos);
                break;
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
