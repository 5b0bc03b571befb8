namespace Mrvn;

/// <summary>Base of the quests that drive something somewhere. Whoever was thrown off goes back to the cart first.</summary>
public abstract class CsPlayThemeQuestCart : CsPlayThemeQuest
{
    protected const float c_flCartRange = 1.5f, c_flCartRadius = 2;

    /// <summary>On the cart to where it is awaited, else to the cart; null while the hero is just climbing on.</summary>
    protected CsQuestGoal? Drive(CsNpcInfo? to, int nCartContinentId, Vector3 vtCart) =>
        m_csPlayer!.IsTransformationStateCart() ? CsQuestGoal.To(to)
        : m_csMyHeroInfo!.CartInstance != null ? null
        : new(EnWayPointType.Interaction, 0, nCartContinentId, vtCart, c_flCartRange, c_flCartRadius);

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        csPlayer.EventChangeCartRiding += OnEventChangeCartRiding;
    }

    public override void Uninit()
    {
        if (m_csPlayer != null)
            m_csPlayer.EventChangeCartRiding -= OnEventChangeCartRiding;
        base.Uninit();
    }

    protected virtual void OnEventChangeCartRiding()
    {
        if (IsThisAutoPlaying)
            PlayContinue();
    }
}
