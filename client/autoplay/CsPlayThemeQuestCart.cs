namespace Mrvn;

/// <summary>Base of quests with a cart to drive. A hero thrown off the cart returns to it first.</summary>
public abstract class CsPlayThemeQuestCart : CsPlayThemeQuest
{
    protected const float c_flCartRange = 1.5f, c_flCartRadius = 2;

    /// <summary>The quest's own cart, or 0 if it has none.</summary>
    protected abstract long CartInstanceId { get; }

    public bool HasCart => CartInstanceId != 0;

    /// <summary>With the cart to its destination, or back to the cart; null while the hero is just getting on.</summary>
    protected CsQuestGoal? Drive(CsQuestGoal? to, int nCartContinentId, Vector3 vtCart) =>
        m_csPlayer!.IsTransformationStateCart() ? to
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

    protected override void Act(CsQuestGoal goal)
    {
        if (goal.Type == EnWayPointType.Interaction && CartInstanceId != 0)
            GetOn();
        else
            base.Act(goal);
    }

    protected override void Answer(Node target)
    {
        if (
            CartInstanceId == 0
            || Ingame.IngameManagement?.GetCsCartObject(CartInstanceId) is not CsCartObject cart
            || cart == null
            || cart.Node != target
        )
            base.Answer(target);
        else if (m_csPlayer!.IsTargetInDistance(target.Position, cart.Cart?.RidableRange ?? 0))
            GetOn();
    }

    /// <summary>The hero doesn't drive off in the middle of a fight.</summary>
    void GetOn()
    {
        m_csPlayer!.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        if (!m_csPlayer.BattleMode)
            CsCartManager.Instance.SendCartGetOn(CartInstanceId);
    }
}
