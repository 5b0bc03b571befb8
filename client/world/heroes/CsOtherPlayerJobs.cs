namespace Mrvn;

// The heroes of other players by their jobs. The templates in Prefab/Player/Other name these classes.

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

    /// <summary>After a leap forward comes a small step back.</summary>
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
