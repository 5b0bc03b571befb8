namespace Mrvn;

// Other players' heroes by job. The templates in Prefab/Player/Other refer to these classes by name.

public class CsOtherPlayerGaia : CsOtherPlayer
{
    protected override CsEffectHero JobEffects => CsEffectHeroGaia.Instance;
}

public class CsOtherPlayerDeva : CsOtherPlayer
{
    protected override CsEffectHero JobEffects => CsEffectHeroDeva.Instance;
}

public class CsOtherPlayerAsura : CsOtherPlayer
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

public class CsOtherPlayerWitch : CsOtherPlayer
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
