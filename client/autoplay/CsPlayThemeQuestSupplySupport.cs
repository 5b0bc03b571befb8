namespace Mrvn;

/// <summary>Drives the supplies past their stops and on to whoever waits. Whoever was thrown off goes back to the cart first.</summary>
public class CsPlayThemeQuestSupplySupport : CsPlayThemeQuest
{
    const float c_flCartRange = 1.5f, c_flCartRadius = 2;

    static CsSupplySupportQuestManager Manager => CsSupplySupportQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.SupplySupport);

    protected override CsQuestGoal? Goal => Manager.QuestState == EnSupplySupportState.None ? Manager.IsOffered ? CsQuestGoal.To(CsSupplySupportQuestManager.SupplySupportQuest?.StartNpc) : null
        : m_csPlayer!.IsTransformationStateCart() ? CsQuestGoal.To(CsQuestKindSupplySupport.Next)
        : m_csMyHeroInfo!.CartInstance != null ? null           // the hero is just climbing on
        : new(EnWayPointType.Interaction, 0, Manager.CartContinentId, Manager.CartPosition, c_flCartRange, c_flCartRadius);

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

    protected override void Act(CsQuestGoal goal)
    {
        if (goal.Type != EnWayPointType.Interaction)
            base.Act(goal);
        else if (!m_csPlayer!.BattleMode)
            CsCartManager.Instance.SendCartGetOn(Manager.CartInstanceId);
    }

    void OnEventChangeCartRiding()
    {
        if (IsThisAutoPlaying)
            PlayContinue();
    }
}
