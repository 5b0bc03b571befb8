/*
 * Covers the guild hunt from the lodge to the reward. The manager's hunting state decides what the
 * hunter is: he gives in None, takes back in Executed and has no role otherwise. Only the
 * completion is a conversation of the base class; before that, talking opens the lodge through the
 * manager. Completing or abandoning the hunt also ends its automatic play.
 */
namespace Mrvn;

/// <summary>The daily guild hunt, given at the hunters' lodge, where the guild's trophies are on display.</summary>
public class CsQuestKindGuildHunting : CsQuestKindGuild
{
    public CsQuestKindGuildHunting() : base(EnQuestType.GuildHunting, EnAutoStateType.GuildHunting, EnGuildPlayState.Hunting)
    {
        Manager.EventGuildHuntingQuestComplete += CheerUp;
        // StopForGood acts only while the hunt itself is being played, so other guild work goes on
        // undisturbed.
        Manager.EventGuildHuntingQuestComplete += StopForGood;
        Manager.EventGuildHuntingQuestAbandon += StopForGood;
    }

    static CsGuildHuntingQuest? Quest => CsGuildManager.GuildHuntingQuest;
    static CsNpcInfo? Hunter => Data.GetNpcInfo(Quest?.QuestNpcId ?? 0);
    static bool IsDone => Manager.GuildHuntingState == EnGuildHuntingState.Executed;

    public override string? WhyNot => Manager.GuildHuntingState == EnGuildHuntingState.Competed ? Text("A60_TXT_01005") : null;

    /// <summary>
    /// The entry depends on the objective, not on the state: it appears as soon as the manager has
    /// one.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.GuildHuntingQuestObjective is not { } objective ? [] :
    [
        new(0, Text("A38_TXT_01007", objective.TargetTitle), IsDone ? Text("A12_TXT_01002", Hunter?.Name) : TargetOf(objective))
        {
            // The goal is filled only once the hunt is done, with the hunter's closing words.
            Goal = IsDone ? Quest!.CompletionDialogue : null,
            Description = objective.TargetDescription,
            Done = IsDone,
            CanAbandon = true,
            Rewards = Rewards,
        },
    ];

    /// <summary>
    /// An objective names either a monster or an object; the monster's name goes first. The
    /// placeholders are {0} for that name, {1} for the progress and {2} for the count.
    /// </summary>
    static string TargetOf(CsGuildHuntingQuestObjective objective) =>
        string.Format(
            objective.TargetContent,
            objective.TargetMonster?.Name ?? objective.TargetContinentObject?.Name,
            Manager.HeroGuildHuntingQuest?.ProgressCount,
            objective.TargetCount
        );

    static CsQuestRewards Rewards => new() { Things = Quest?.ItemReward is { } reward ? [CsQuestRewards.Item(reward)] : [] };

    /// <summary>
    /// Without a guild, the hunter has no role, even if a state remains.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        !IsMember || nNpcId != Quest?.QuestNpcId
            ? EnQuestRole.None
            : Manager.GuildHuntingState switch
            {
                EnGuildHuntingState.Executed => EnQuestRole.TakesBack,
                EnGuildHuntingState.None => EnQuestRole.Gives,
                _ => EnQuestRole.None,
            };

    /// <summary>
    /// Null until the hunt is done, so Talk must not rely on it before then.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => Manager.GuildHuntingQuestObjective is { } objective && IsDone
        ? new([new(nNpcId, Quest!.CompletionDialogue)], Rewards, Manager.SendGuildHuntingQuestComplete)
        {
            Title = objective.TargetTitle,
            Done = true,
        }
        : null;

    /// <summary>Before the hunt there is nothing to say: the hunter's lodge opens instead.</summary>
    public override string TitleWith(int nNpcId) => IsDone ? base.TitleWith(nNpcId) : Text("A75_TXT_00001");

    /// <summary>
    /// Goes by the state alone, not by RoleOf: the lodge also opens during the hunt and after the
    /// day's hunt is over.
    /// </summary>
    public override void Talk(int nNpcId)
    {
        if (IsDone)
            base.Talk(nNpcId);
        else
            Manager.GuildHuntingNpcDialog();
    }

    public override void Abandon(int nParam) => Manager.SendGuildHuntingQuestAbandon();
}
