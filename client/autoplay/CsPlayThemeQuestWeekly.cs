namespace Mrvn;

/// <summary>Plays one round of the weekly quest.</summary>
public class CsPlayThemeQuestWeekly : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.WeeklyQuest);

    protected override CsQuestGoal? Goal =>
        CsWeeklyQuestManager.Instance.AcceptedRound?.WeeklyQuestMission is not { } mission
            ? null
            : (EnWeeklyQuestType)mission.Type switch
            {
                EnWeeklyQuestType.Move => CsQuestGoal.Into(mission.TargetContinent, mission.TargetPosition, mission.TargetRadius),
                EnWeeklyQuestType.Monster => CsQuestGoal.Hunt(
                    mission.TargetMonster,
                    mission.TargetContinent,
                    mission.TargetPosition,
                    mission.TargetRadius
                ),
                _ => CsQuestGoal.Use(mission.TargetContinentObject, mission.TargetContinent, mission.TargetPosition, mission.TargetRadius),
            };
}
