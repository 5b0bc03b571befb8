namespace Mrvn;

/// <summary>Shows the way to the daily quest of one slot.</summary>
public class CsPlayThemeQuestDaily(EnQuestType enSlot) : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(enSlot);
    public override bool Walks => false;

    protected override CsQuestGoal? Goal =>
        CsDailyQuestManager.Instance.AutoHeroDailyQuest is not { Completed: false, DailyQuestMission: { } mission } ? null
        : mission.Type == (int)EnDailyQuestType.Monster
            ? CsQuestGoal.Hunt(mission.TargetMonster, mission.TargetContinent, mission.TargetPosotion, mission.TargetRadius)
        : CsQuestGoal.Use(mission.TargetContinentObject, mission.TargetContinent, mission.TargetPosotion, mission.TargetRadius);

    /// <summary>The quest may complete itself on the way when its time runs out.</summary>
    protected override void UpdateAutoPlay()
    {
        if (Goal == null)
            Kind.Stop(Kind);
        else
            base.UpdateAutoPlay();
    }
}
