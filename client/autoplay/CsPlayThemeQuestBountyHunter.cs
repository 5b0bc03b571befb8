namespace Mrvn;

/// <summary>Plays a bounty: any monster in the area counts.</summary>
public class CsPlayThemeQuestBountyHunter : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.BountyHunter);

    protected override CsQuestGoal? Goal => CsBountyHunterQuestManager.Instance.BountyHunterQuest is not { } quest ? null
        : CsQuestGoal.Hunt(null, quest.TargetContinent, quest.TargetPosition, quest.TargetRadius);
}
