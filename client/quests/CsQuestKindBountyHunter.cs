/*
 * Presents the hero's single bounty on the board and passes on the words of the notice's author.
 * All of it reads the manager's current quest: without one there is no entry and nothing is said.
 * No NPC gives or takes back this quest here; it begins with a scroll, and the events of scroll
 * and completion trigger the guide texts.
 */
namespace Mrvn;

/// <summary>The hero's current bounty.</summary>
public class CsQuestKindBountyHunter : CsQuestKind<CsBountyHunterQuestManager>
{
    public CsQuestKindBountyHunter() : base(EnQuestType.BountyHunter, EnAutoStateType.Hunter, Color.Of(175, 213, 122))
    {
        // The text is read when the scroll is used, not when this is subscribed, so it belongs to
        // the bounty held at that moment.
        Hub.EventBountyHunterQuestScrollUse += () => Say(Manager.BountyHunterQuest?.StartGuideContent);
        Manager.EventBountyHunterQuestComplete += CheerUp;
        Manager.EventBountyHunterQuestComplete += (_, _) => Say(Manager.BountyHunterQuest?.CompletionGuideContent);
    }

    /// <summary>The author of the notice has a word for the hero.</summary>
    static void Say(string? strText)
    {
        // Needs the quest itself as well as the text, since the picture comes from the quest.
        if (Manager.BountyHunterQuest is { } quest && !string.IsNullOrEmpty(strText))
            Hub.OnEventNpcGuide(strText, quest.GuideImageName);
    }

    /// <summary>
    /// The experience depends on the notice's grade and the hero's present level, and is 0 if no
    /// reward is listed for them.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.BountyHunterQuest is not { } quest ? [] :
    [
        new(0, Text("A38_TXT_01004", quest.TargetTitle), string.Format(quest.TargetContent, Manager.ProgressCount, quest.TargetCount))
        {
            Description = quest.Description,
            Done = Manager.ProgressCount >= quest.TargetCount,
            CanAbandon = true,
            Rewards = new(
                (
                    EnQuestReward.Exp,
                    CsGameData
                        .Instance.GetBountyHunterQuestReward(Manager.ItemGrade, CsGameData.Instance.MyHeroInfo!.Level)
                        ?.ExpReward?.Value
                        ?? 0
                )
            ),
        },
    ];

    /// <summary>Without a bounty notice there is nothing to hunt.</summary>
    public override string? WhyNot => Manager.BountyHunterQuest != null ? null
        : Text(
            Manager.BountyHunterQuestDailyStartCount >= CsGameConfig.Instance.BountyHunterQuestMaxCount
                ? "A45_TXT_02002"
                : "A45_TXT_02003"
        );

    public override void Abandon(int nParam) => Manager.SendBountyHunterQuestAbandon();
}
