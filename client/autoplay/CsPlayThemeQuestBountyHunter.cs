namespace Mrvn;

/// <summary>Shows the way to a bounty: any monster in the area counts.</summary>
public class CsPlayThemeQuestBountyHunter : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.BountyHunter);
    public override bool Walks => false;

    protected override CsQuestGoal? Goal => CsBountyHunterQuestManager.Instance.BountyHunterQuest is not { } quest ? null
        : CsQuestGoal.Hunt(null, quest.TargetContinent, quest.TargetPosition, quest.TargetRadius);
}
