/*
 * Leads to the quest's NPC until the hero has a step, then to that step's object in a foreign
 * nation. Goal is worked out from the manager's quest, state and step on each read, so nothing is
 * stored here.
 */
namespace Mrvn;

/// <summary>Shows the way to the quest of the true hero.</summary>
public class CsPlayThemeQuestTrueHero : CsPlayThemeQuestWork
{
    const float c_flRing = 30;

    static CsTrueHeroQuestManager Manager => CsTrueHeroQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.TrueHero);
    public override bool Walks => false;
    protected override CsAbroadWorkManager Work => Manager;

    /// <summary>The way home leads to the envoy, whose ring is shown at each portal.</summary>
    protected override float ExitRadius => Manager.TrueHeroQuestStep == null && !IsInOwnTerritory ? Envoy?.InteractionMaxRange ?? 0 : 3;

    /// <summary>
    /// Interacted also switches the goal's type from Interaction to Move, so the two change
    /// together.
    /// </summary>
    protected override bool IsReady => !Manager.Interacted;

    /// <summary>
    /// To sets Range and Radius to the same distance; only Radius is replaced, so the hero must
    /// still come within the quest's own range.
    /// </summary>
    protected override CsQuestGoal? Goal =>
        Manager.TrueHeroQuest is not { } quest || Manager.TrueHeroQuestState == EnTrueHeroQuestState.Completed ? null
        : Manager.TrueHeroQuestStep is not { } step ? CsQuestGoal.To(quest.QuestNpc, Manager.TrueHeroQuestState)
        : CsQuestGoal.To(step.TargetContinent, step.TargetObjectPosition, quest.TargetObjectInteractionMaxRange) is { } place
            ? place with
            {
                Type = Manager.Interacted ? EnWayPointType.Move : EnWayPointType.Interaction,
                Radius = c_flRing,
                Nation = CsQuestGoal.Abroad,
                Step = step.StepNo,
            }
        : null;
}
