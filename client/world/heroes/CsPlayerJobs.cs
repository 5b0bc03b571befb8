namespace Mrvn;

// The own hero by its job. The templates in Prefab/Player/My name these classes.

/// <summary>The own hero is also heard when it gains a level and when its blows land.</summary>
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

    /// <summary>After a leap forward comes a small step back.</summary>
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
