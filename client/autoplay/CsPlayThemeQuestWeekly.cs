/*
 * Turns the mission of the accepted weekly round into a goal to reach, hunt at or use, and has
 * none while no round is accepted.
 */
namespace Mrvn;

/// <summary>Shows the way to one round of the weekly quest.</summary>
public class CsPlayThemeQuestWeekly : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.WeeklyQuest);
    public override bool Walks => false;
    protected override float ExitRadius => 3;

    /// <summary>
    /// Types other than Move and Monster fall through to the object. A missing continent gives null
    /// in each case, and a missing object does so in the last.
    /// </summary>
    protected override CsQuestGoal? Goal =>
        CsWeeklyQuestManager.Instance.AcceptedRound?.WeeklyQuestMission is not { } mission
            ? null
            : (EnWeeklyQuestType)mission.Type switch
            {
                EnWeeklyQuestType.Move => CsQuestGoal.To(mission.TargetContinent, mission.TargetPosition, mission.TargetRadius),
                EnWeeklyQuestType.Monster => CsQuestGoal.Hunt(
                    mission.TargetMonster,
                    mission.TargetContinent,
                    mission.TargetPosition,
                    mission.TargetRadius
                ),
                _ => CsQuestGoal.Use(mission.TargetContinentObject, mission.TargetContinent, mission.TargetPosition, mission.TargetRadius),
            };
}
