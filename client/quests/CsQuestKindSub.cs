namespace Mrvn;

/// <summary>The sub quests.</summary>
public class CsQuestKindSub : CsQuestKind<CsSubQuestManager>
{
    public CsQuestKindSub() : base(EnQuestType.SubQuest, EnAutoStateType.SubQuest, Color.Of(255, 214, 80)) =>
        Manager.EventSubQuestComplete += CheerUp;

    public override IEnumerable<CsQuestEntry> Running =>
        Manager
            .GetAcceptionSubQuestList()
            .Select(held => new CsQuestEntry(held.SubQuest.QuestId, TitleOf(held.SubQuest), TargetOf(held))
            {
                Description = held.SubQuest.StartDialogue,
                Done = held.EnStatus == EnSubQuestStatus.Excuted,
                CanAbandon = CanAbandon(held.SubQuest),
                Rewards = RewardsOf(held.SubQuest),
            });

    static bool CanAbandon(CsSubQuest quest) =>
        quest is { AbandonmentEnabled: true, ReacceptanceEnabled: true, RequiredConditionType: CsSubQuestManager.ByStory };

    /// <summary>The sub quests that the hero could accept now.</summary>
    public static IEnumerable<CsQuestEntry> Offered =>
        Manager
            .GetAcceptableSubQuestList()
            .Select(quest => new CsQuestEntry(quest.QuestId, quest.Title, Text("A12_TXT_01002", quest.StartNpc.Name))
            {
                Description = quest.StartDialogue,
                Rewards = RewardsOf(quest),
            });

    static string TargetOf(CsHeroSubQuest held)
    {
        var quest = held.SubQuest;
        if (held.EnStatus == EnSubQuestStatus.Excuted && quest.CompletionNpc != null)
            return Text("A12_TXT_01002", quest.CompletionNpc.Name);
        return quest.SubQuestType switch
        {
            EnSubQuestType.Collect => string.Format(quest.TargetText, held.ProgressCount, quest.TargetCount), // the text names the items itself
            EnSubQuestType.Interaction => string.Format(
                quest.TargetText,
                quest.TargetContinentObject?.Name,
                held.ProgressCount,
                quest.TargetCount
            ),
            _ => string.Format(quest.TargetText, quest.TargetMonster?.Name, held.ProgressCount, quest.TargetCount),
        };
    }

    static CsQuestRewards RewardsOf(CsSubQuest quest) =>
        new((EnQuestReward.Exp, quest.ExpReward?.Value ?? 0), (EnQuestReward.Gold, quest.GoldReward?.Value ?? 0))
        {
            Things = [.. quest.SubQuestRewardList.Select(reward => CsQuestRewards.Item(reward.ItemReward))],
        };

    public override EnQuestRole RoleOf(int nNpcId) =>
        Manager.GetSubQuestFromNpc(nNpcId) is not { } quest ? EnQuestRole.None
        : IsTakenBack(quest) ? EnQuestRole.TakesBack
        : EnQuestRole.Gives;

    static bool IsTakenBack(CsSubQuest quest) => Manager.GetHeroSubQuest(quest.QuestId)?.EnStatus == EnSubQuestStatus.Excuted;

    protected override CsQuestTalk? TalkWith(int nNpcId) => Manager.GetSubQuestFromNpc(nNpcId) is not { } quest ? null
        : IsTakenBack(quest)
            ? new([new(nNpcId, quest.CompletionDialogue)], RewardsOf(quest), () => Manager.SendSubQuestComplete(quest.QuestId))
            {
                Title = TitleOf(quest),
                Done = true,
            }
        : new([new(nNpcId, quest.StartDialogue)], RewardsOf(quest), () => Manager.SendSubQuestAccept(quest.QuestId))
        {
            Title = TitleOf(quest),
        };

    static string TitleOf(CsSubQuest quest) => Text("PUBLIC_TITLE_SUB", quest.Title);

    public override bool IsPlayed(int nParam) => Manager.AutoHeroSubQuest?.SubQuest.QuestId == nParam;

    public override void Start(int nParam)
    {
        TurnFromOther(nParam);
        Manager.StartAutoPlay(nParam);
    }

    public override void Abandon(int nParam) => Manager.SendSubQuestAbandon(nParam);
}
