/*
 * Plays three kinds of guild quest, each of which works out its goal anew from the guild manager's
 * state. The mission and the hunt send the hero to an NPC until there is a task, then to the place
 * of that task. The supply support inherits the handling of its cart and only tells the base which
 * cart it is and where it must go.
 */
namespace Mrvn;

/// <summary>Plays guild missions: accepts one from the NPC and does what it asks for.</summary>
public class CsPlayThemeQuestGuildMission : CsPlayThemeQuest
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.GuildMission);

    /// <summary>
    /// No mission yet means a walk to the start NPC, with the number of completed missions as the
    /// step. A summoned monster is followed to its own position rather than the mission's; while
    /// there is none, the guard fails and the last case hunts at the mission's target.
    /// </summary>
    protected override CsQuestGoal? Goal => Manager.GuildMissionState == EnGuildMissionState.Competed ? null
        : Manager.GuildMission is not { } mission
            ? CsQuestGoal.To(CsGuildManager.GuildMissionQuest?.StartNpc, Manager.MissionCompletedCount)
        : (EnMissionType)mission.Type switch
        {
            EnMissionType.FindNpc => CsQuestGoal.To(mission.TargetNpc, mission),
            EnMissionType.GuildSpirit => CsQuestGoal.Use(
                mission.ContinentObjectTarget,
                mission.TargetContinent,
                mission.TargetPosition,
                mission.TargetRadius
            ),
            EnMissionType.BattleBySummonedMonster when Manager.GuildMissionMonster is { } monster => new(
                EnWayPointType.Battle,
                mission.TargetMonster?.MonsterId ?? -1,
                monster.ContinentId,
                monster.Position,
                mission.TargetRadius,
                mission.TargetRadius,
                mission
            ),
            _ => CsQuestGoal.Hunt(mission.TargetMonster, mission.TargetContinent, mission.TargetPosition, mission.TargetRadius),
        };

    /// <summary>Monsters summoned for other members look the same, so attack only our own.</summary>
    protected override void Hunt(CsQuestGoal hunt)
    {
        if (Manager.GuildMissionMonster is { RemainingLifeTime: > 0 } beast)
            HuntBeast(beast.InstanceId, beast.Position);
        else
            base.Hunt(hunt);
    }
}

/// <summary>Plays the guild's hunt.</summary>
public class CsPlayThemeQuestGuildHunting : CsPlayThemeQuest
{
    const int c_nTouch = 2;

    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.GuildHunting);

    /// <summary>
    /// Accepted without an objective fails the guard and falls through to the last case, so the
    /// hero goes to the quest NPC, as he does before accepting.
    /// </summary>
    protected override CsQuestGoal? Goal => Manager.GuildHuntingState switch
    {
        EnGuildHuntingState.Competed => null,
        EnGuildHuntingState.Accepted when Manager.GuildHuntingQuestObjective is { } objective => objective.Type == c_nTouch
            ? CsQuestGoal.Use(objective.TargetContinentObject, objective.TargetContinent, objective.TargetPosition, objective.TargetRadius)
            : CsQuestGoal.Hunt(objective.TargetMonster, objective.TargetContinent, objective.TargetPosition, objective.TargetRadius),
        var enState => CsQuestGoal.To(CsGameData.Instance.GetNpcInfo(CsGuildManager.GuildHuntingQuest?.QuestNpcId ?? 0), enState),
    };
}

/// <summary>Drives the guild's supplies to their destination. A hero thrown off the cart returns to it first.</summary>
public class CsPlayThemeQuestGuildSupplySupport : CsPlayThemeQuestCart
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.GuildSupplySupport);
    /// <summary>
    /// The base takes 0 as having no cart, which is the answer until the quest is under way.
    /// </summary>
    protected override long CartInstanceId => Manager.GuildSupplySupportQuestPlay?.CartInstanceId ?? 0;

    /// <summary>
    /// Drive gives the completion NPC only while the hero rides. Off the cart it gives the cart's
    /// last known place, so both must be passed.
    /// </summary>
    protected override CsQuestGoal? Goal => CsGuildManager.GuildSupplySupportQuest is not { } quest ? null
        : Manager.GuildSupplySupportQuestPlay is not { } play ? CsQuestGoal.To(quest.StartNpc)
        : Drive(CsQuestGoal.To(quest.CompletionNpc), play.CartContinentId, play.CartPosition);
}
