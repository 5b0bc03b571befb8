namespace Mrvn;

/// <summary>Plays the threat to the farm. In the field the hero waits for its monster and attacks nothing else.</summary>
public class CsPlayThemeQuestThreatOfFarm : CsPlayThemeQuest
{
    static CsThreatOfFarmQuestManager Manager => CsThreatOfFarmQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.ThreatOfFarm);

    protected override CsQuestGoal? Goal => Manager.IsComplete ? null
        : Manager.Mission is { } mission ? CsQuestGoal.Hunt(null, mission.TargetContinent, mission.TargetPosition, mission.TargetRadius)
        : CsQuestGoal.To(Manager.Quest.QuestNpc, Manager.QuestState);

    protected override void Hunt(CsQuestGoal hunt)
    {
        if (Manager.Monster is { RemainingLifeTime: > 0 } beast)
            HuntBeast(beast.InstanceId, beast.Pos);
    }
}
