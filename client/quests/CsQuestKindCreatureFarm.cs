/*
 * Shows the creature farm's chain of missions as one entry and lets its NPC give the quest and
 * take it back. The held quest supplies the current mission; once there is none left, the entry
 * counts as done and points to the completion NPC. The mark above the NPC ignores the hero's
 * level, while the role, and with it the conversation, respects it.
 */
namespace Mrvn;

/// <summary>The creature farm.</summary>
public class CsQuestKindCreatureFarm : CsQuestKind<CsCreatureFarmQuestManager>
{
    public CsQuestKindCreatureFarm() : base(EnQuestType.CreatureFarm, EnAutoStateType.CreatureFarm, Color.Of(175, 213, 122)) =>
        Manager.EventCreatureFarmQuestComplete += CheerUp;

    static CsCreatureFarmQuest Quest => Manager.CreatureFarmQuest;

    /// <summary>
    /// The mission number is capped at the length of the list, since it may run past the end:
    /// number 6 of 5 missions is shown as 5 and 5. A time is given only for a battle mission whose
    /// monster still has some lifetime left.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.HeroCreatureFarmQuest is not { } held ? [] :
    [
        new(
            0,
            Text(
                "A38_TXT_01004",
                Text(
                    "A149_TXT_00001",
                    Math.Min(held.MissionNo, Quest.CreatureFarmQuestMissionList.Count),
                    Quest.CreatureFarmQuestMissionList.Count
                )
            ),
            TargetOf(held)
        )
        {
            Description = Quest.StartDialogue,
            Done = held.CreatureFarmQuestMission == null,
            Time = held is { CreatureFarmQuestMission.TargetType: (int)EnCreatureFarmMission.Battle, RemainingMonsterLifetime: > 0 }
                ? held.RemainingMonsterLifetime
                : null,
            Rewards = Rewards,
        },
    ];

    /// <summary>
    /// The placeholders are {0} for the object, {1} for the progress and {2} for the count; a
    /// mission without an object leaves {0} empty.
    /// </summary>
    static string TargetOf(CsHeroCreatureFarmQuest held) => held.CreatureFarmQuestMission is { } mission
        ? string.Format(mission.TargetContent, mission.ContinentObjectTarget?.Name, held.ProgressCount, mission.TargetCount)
        : Text("A12_TXT_01002", Quest.CompletionNpc?.Name);

    /// <summary>
    /// The experience follows the hero's level, but the items are the same for everyone.
    /// </summary>
    static CsQuestRewards Rewards =>
        new((EnQuestReward.Exp, Quest.GetCreatureFarmQuestExpReward(CsGameData.Instance.MyHeroInfo!.Level)?.ExpReward?.Value ?? 0))
        {
            Things = [.. Quest.CreatureFarmQuestItemRewardList.Select(reward => CsQuestRewards.Item(reward.ItemReward))],
        };

    /// <summary>The mark above the head calls heroes of any level.</summary>
    public override EnQuestRole MarkOf(int nNpcId) => !Manager.IsCreatureFarmQuestNpc(nNpcId) ? EnQuestRole.None
        : Manager.CreatureFarmQuestState == EnCreatureFarmQuestState.Executed ? EnQuestRole.TakesBack : EnQuestRole.Gives;

    /// <summary>
    /// Only giving is barred by the level. A hero who has finished the quest can hand it in
    /// whatever his level.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        MarkOf(nNpcId) is var enMark && enMark == EnQuestRole.Gives && CsGameData.Instance.MyHeroInfo!.Level < Quest.RequiredHeroLevel
            ? EnQuestRole.None
            : enMark;

    /// <summary>
    /// Asks RoleOf rather than MarkOf, so a hero below the required level sees the mark but gets no
    /// quest conversation.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives => new([new(nNpcId, Quest.StartDialogue)], Rewards, Manager.Accept) { Title = Quest.Name },
        EnQuestRole.TakesBack => new([new(nNpcId, Quest.CompletionDialogue)], Rewards, Manager.Complete)
        {
            Title = Quest.Name,
            Done = true,
        },
        _ => null,
    };

    /// <summary>
    /// The level matters only before the quest is accepted.
    /// </summary>
    public override string? WhyNot => Manager.CreatureFarmQuestState switch
    {
        EnCreatureFarmQuestState.Completed => Text("PUBLIC_TXT_TOMORROW"),
        EnCreatureFarmQuestState.None when CsGameData.Instance.MyHeroInfo!.Level < Quest.RequiredHeroLevel =>
            Text("PUBLIC_REQ_LEVEL", Quest.RequiredHeroLevel),
        _ => null,
    };
}
