namespace Mrvn;

/// <summary>Drives the supplies past their stops to the NPC who awaits them. A hero thrown off the cart returns to it first.</summary>
public class CsPlayThemeQuestSupplySupport : CsPlayThemeQuestCart
{
    static CsSupplySupportQuestManager Manager => CsSupplySupportQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.SupplySupport);
    protected override long CartInstanceId => Manager.CartInstanceId;

    protected override CsQuestGoal? Goal =>
        Manager.QuestState == EnSupplySupportState.None
            ? Manager.IsOffered
                ? CsQuestGoal.To(CsSupplySupportQuestManager.SupplySupportQuest?.StartNpc)
                : null
        : Drive(CsQuestGoal.To(CsQuestKindSupplySupport.Next), Manager.CartContinentId, Manager.CartPosition);
}
