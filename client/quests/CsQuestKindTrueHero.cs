/*
 * Shows the quest on the board and handles its NPC, reading step, state and waiting time from
 * Manager. MarkOf holds the decision by state and level, and RoleOf narrows its result by VIP
 * level. TalkWith follows RoleOf, so a hero whose VIP level is too low sees the mark but gets no
 * conversation from this kind.
 */
namespace Mrvn;

/// <summary>The quest of the true hero.</summary>
public class CsQuestKindTrueHero : CsQuestKind<CsTrueHeroQuestManager>
{
    public CsQuestKindTrueHero() : base(EnQuestType.TrueHero, EnAutoStateType.TrueHero, Color.Of(254, 148, 0)) =>
        Manager.EventTrueHeroQuestComplete += CheerUp;

    /// <summary>
    /// MarkOf still tests this for null: without a quest no NPC id matches, and the result is None.
    /// </summary>
    static CsTrueHeroQuest Quest => Manager.TrueHeroQuest!;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public override IEnumerable<CsQuestEntry> Running =>
        Manager.TrueHeroQuestState is EnTrueHeroQuestState.None or EnTrueHeroQuestState.Completed
            ? []
            :
    [
        new(0, Title, Target)
        {
            Name = Quest.Name,
            Goal = Title,
            Description = Target,
            Done = Manager.TrueHeroQuestState == EnTrueHeroQuestState.Executed,
            Time = Manager.Interacted ? Manager.RemainingWaitingTime : null,
            Rewards = Rewards,
        },
    ];

    /// <summary>
    /// Without a current step the number comes from LastStepNo: at step 2 the title gets 2, and
    /// with no step and a LastStepNo of 5 it gets 5.
    /// </summary>
    static string Title => string.Format(Quest.TargetTitle, Manager.TrueHeroQuestStep?.StepNo ?? Manager.LastStepNo);

    /// <summary>
    /// No step left means going back to the NPC. During the wait after an interaction the quest's
    /// own text is used, otherwise the step's text with its continent.
    /// </summary>
    static string Target => Manager.TrueHeroQuestStep is not { } step ? string.Format(Quest.CompletionText, Quest.QuestNpc?.Name)
        : Manager.Interacted ? Quest.TargetContent : string.Format(step.TargetContent, step.TargetContinent?.Name);

    /// <summary>
    /// A level without a reward row gives an empty list, while a row that lacks one of the two
    /// amounts shows 0 for it.
    /// </summary>
    static CsQuestRewards Rewards => Quest.GetTrueHeroReward(MyHero.Level) is not { } reward ? new()
        : new((EnQuestReward.Exp, reward.ExpReward?.Value ?? 0), (EnQuestReward.ExploitPoint, reward.ExploitPointReward?.Value ?? 0));

    /// <summary>The mark above the head calls heroes without the VIP level as well.</summary>
    public override EnQuestRole MarkOf(int nNpcId) =>
        Quest?.QuestNpc?.NpcId != nNpcId
            ? EnQuestRole.None
            : Manager.TrueHeroQuestState switch
            {
                EnTrueHeroQuestState.None when MyHero.Level >= Quest.RequiredHeroLevel => EnQuestRole.Gives,
                EnTrueHeroQuestState.Executed => EnQuestRole.TakesBack,
                _ => EnQuestRole.None,
            };

    /// <summary>
    /// Only Gives is withheld; TakesBack passes whatever the VIP level. A missing VIP level counts
    /// as 0, so with a required level of 3 the test 0 &lt; 3 turns Gives into None.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        MarkOf(nNpcId) is var enMark && enMark == EnQuestRole.Gives && (MyHero.VipLevel?.VipLevel ?? 0) < Quest.RequiredVipLevel
            ? EnQuestRole.None
            : enMark;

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

    public override string? WhyNot => Manager.TrueHeroQuestState == EnTrueHeroQuestState.Completed ? Text("PUBLIC_TXT_TOMORROW") : null;
}
