/*
 * Puts the accepted round on the board and attaches CheerUp to the events that end a round.
 * Running gives one entry while the accepted round has a mission, and none otherwise. TargetOf and
 * RewardsOf take the round as an argument instead of reading Manager, so they also work for a
 * round that isn't the accepted one.
 */
namespace Mrvn;

/// <summary>The current round of the weekly quest.</summary>
public class CsQuestKindWeekly : CsQuestKind<CsWeeklyQuestManager>
{
    public CsQuestKindWeekly() : base(EnQuestType.WeeklyQuest, EnAutoStateType.WeeklyQuest, Color.Of(206, 170, 139))
    {
        // Three separate events announce a finished round; one left out would pass without
        // CheerUp.
        Manager.EventWeeklyQuestRoundCompleted += CheerUp;
        Manager.EventWeeklyQuestRoundMoveMissionComplete += CheerUp;
        Manager.EventWeeklyQuestRoundImmediatlyComplete += CheerUp;
    }

    static CsWeeklyQuest Rule => CsGameData.Instance.WeeklyQuest!;

    /// <summary>
    /// The number shown is one less than RoundNo: with RoundNo 4 and RoundCount 10, the texts get 3
    /// and 10.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.AcceptedRound is not { WeeklyQuestMission: { } mission } round ? [] :
    [
        new(0, string.Format(mission.TargetTitle, round.RoundNo - 1, Rule.RoundCount), TargetOf(round))
        {
            // Takes the same two numbers as the target title. The rewards below are cut down to
            // experience, although RewardsOf gives gold too.
            Name = string.Format(mission.Title, round.RoundNo - 1, Rule.RoundCount),
            Description = mission.TargetDescription,
            Rewards = new([.. RewardsOf(round).Amounts.Where(reward => reward.Kind == EnQuestReward.Exp)]),
        },
    ];

    /// <summary>Where to go, or what to kill or gather, with the hero's progress.</summary>
    public static string TargetOf(CsHeroWeeklyQuest round) =>
        round.WeeklyQuestMission is not { } mission
            ? ""
            : (EnWeeklyQuestType)mission.Type switch
            {
                EnWeeklyQuestType.Monster => string.Format(
                    mission.TargetContent,
                    mission.TargetMonster?.Name,
                    round.RoundProgressCount,
                    mission.TargetCount
                ),
                EnWeeklyQuestType.Collect => string.Format(
                    mission.TargetContent,
                    mission.TargetContinentObject?.Name,
                    round.RoundProgressCount,
                    mission.TargetCount
                ),
                _ => mission.TargetContent,
            };

    public static CsQuestRewards RewardsOf(CsHeroWeeklyQuest round)
    {
        // The row depends on the round and the hero's present level. If there is none, both
        // amounts become 0.
        var reward = Rule.GetWeeklyQuestRoundReward(round.RoundNo, CsGameData.Instance.MyHeroInfo!.Level);
        return new((EnQuestReward.Exp, reward?.ExpReward?.Value ?? 0), (EnQuestReward.Gold, reward?.GoldReward?.Value ?? 0));
    }
}
