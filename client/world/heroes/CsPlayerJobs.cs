namespace Mrvn;

// The player's hero by job. The templates in Prefab/Player/My refer to these classes by name.

/// <summary>The player's hero also has sounds for gaining a level and landing hits.</summary>
public abstract class CsMyPlayerOfJob : CsMyPlayer
{
    protected override void OnEventMyHeroLevelUp()
    {
        base.OnEventMyHeroLevelUp();
        CsEffectHero.PlaySoundLevelUp(m_audioSourceParent);
    }

    protected override void DamgaeSound(int nSkill) => JobEffects!.PlaySoundDamage(m_audioSourceParent);
}

public class CsPlayerGaia : CsMyPlayerOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroGaia.Instance;
}

public class CsPlayerDeva : CsMyPlayerOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroDeva.Instance;
}

public class CsPlayerAsura : CsMyPlayerOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroAsura.Instance;

    protected override Node? FindHudPivot() => Node.Find("Bip01");

    /// <summary>A leap forward is followed by a small step back.</summary>
    public override void OnAnimSkillMove(int nMoveCount)
    {
        if (nMoveCount == 1)
            SetSkillCastingFixedMoveTypeData(null, true);
        base.OnAnimSkillMove(nMoveCount);
    }
}

public class CsPlayerWitch : CsMyPlayerOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroWitch.Instance;

    public override void OnAnimSkillMove(int nMoveCount)
    {
        if (IsBlink)
            Node.Position = m_vtSkillMovePos;
        else
            base.OnAnimSkillMove(nMoveCount);
    }
}
