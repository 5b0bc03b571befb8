/*
 * Leads the hero from the start NPC through the current mission to the completion NPC, and lets
 * him fight only the beast that belongs to his own quest.
 */
namespace Mrvn;

/// <summary>Plays the creature farm.</summary>
public class CsPlayThemeQuestCreatureFarm : CsPlayThemeQuest
{
    static CsCreatureFarmQuestManager Manager => CsCreatureFarmQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.CreatureFarm);

    protected override CsQuestGoal? Goal => Manager.CreatureFarmQuestState switch
    {
        EnCreatureFarmQuestState.None => CsQuestGoal.To(Manager.CreatureFarmQuest.StartNpc, EnCreatureFarmQuestState.None),
        EnCreatureFarmQuestState.Executed => CsQuestGoal.To(Manager.CreatureFarmQuest.CompletionNpc, EnCreatureFarmQuestState.Executed),
        EnCreatureFarmQuestState.Accepted => GoalOf(Manager.HeroCreatureFarmQuest!.CreatureFarmQuestMission!),
        _ => null,
    };

    /// <summary>
    /// Types other than Move and Interaction become a hunt in the mission's area, with no
    /// particular monster named.
    /// </summary>
    static CsQuestGoal? GoalOf(CsCreatureFarmQuestMission mission) => (EnCreatureFarmMission)mission.TargetType switch
    {
        EnCreatureFarmMission.Move => CsQuestGoal.Into(mission.ContinentTarget, mission.TargetPosition, mission.TargetRadius),
        EnCreatureFarmMission.Interaction => CsQuestGoal.Use(
            mission.ContinentObjectTarget,
            mission.ContinentTarget,
            mission.TargetPosition,
            mission.TargetRadius
        ),
        _ => CsQuestGoal.Hunt(null, mission.ContinentTarget, mission.TargetPosition, mission.TargetRadius),
    };

    /// <summary>
    /// The base isn't called, so the hero attacks nothing while his own beast is missing or its
    /// remaining lifetime has run down to 0.
    /// </summary>
    protected override void Hunt(CsQuestGoal hunt)
    {
        if (Manager.HeroCreatureFarmQuest is { MonsterInstanceId: > 0, RemainingMonsterLifetime: > 0 } beast)
            HuntBeast(beast.MonsterInstanceId, beast.MonsterPosition);
    }
}
