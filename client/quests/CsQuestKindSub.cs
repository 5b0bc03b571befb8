/*
 * Lists, starts, abandons and hands in the sub quests, several of which can be held at once. The
 * quest id therefore serves as the parameter of each entry, and comes back in IsPlayed, Start and
 * Abandon to tell them apart. For the NPCs, the manager picks one quest per NPC, and the hero's
 * own record of it decides between giving and taking back.
 */
namespace Mrvn;

/// <summary>The sub quests.</summary>
public class CsQuestKindSub : CsQuestKind<CsSubQuestManager>
{
    public CsQuestKindSub() : base(EnQuestType.SubQuest, EnAutoStateType.SubQuest, Color.Of(255, 214, 80)) =>
        Manager.EventSubQuestComplete += CheerUp;

    /// <summary>
    /// Held quests only; those that could still be accepted are listed by Offered, without progress
    /// or a way to abandon them.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running =>
        Manager
            .GetAcceptionSubQuestList()
            .Select(held => new CsQuestEntry(held.SubQuest.QuestId, TitleOf(held.SubQuest), TargetOf(held))
            {
                Name = held.SubQuest.Title,
                Goal = TitleOf(held.SubQuest),
                Description = TargetOf(held),
                Done = held.EnStatus == EnSubQuestStatus.Excuted,
                CanAbandon = CanAbandon(held.SubQuest),
                Rewards = RewardsOf(held.SubQuest),
            });

    /// <summary>
    /// All three conditions must hold, so a quest that couldn't be accepted again is never shown as
    /// one that can be abandoned. Abandon itself doesn't check this.
    /// </summary>
    static bool CanAbandon(CsSubQuest quest) =>
        quest is { AbandonmentEnabled: true, ReacceptanceEnabled: true, RequiredConditionType: CsSubQuestManager.ByStory };

    /// <summary>The sub quests that the hero could accept now.</summary>
    public static IEnumerable<CsQuestEntry> Offered =>
        Manager
            .GetAcceptableSubQuestList()
            .Select(quest => new CsQuestEntry(quest.QuestId, quest.Title, TargetOf(quest, 0))
            {
                Goal = TitleOf(quest),
                Description = TargetOf(quest, 0),
                Rewards = RewardsOf(quest),
            });

    /// <summary>
    /// A finished quest without a completion NPC keeps showing its progress text, as there is
    /// nobody to name.
    /// </summary>
    static string TargetOf(CsHeroSubQuest held) => held is { EnStatus: EnSubQuestStatus.Excuted, SubQuest.CompletionNpc: { } npc }
        ? Text("A12_TXT_01002", npc.Name)
        : TargetOf(held.SubQuest, held.ProgressCount);

    /// <summary>
    /// The order of the placeholders depends on the type. With 3 of 10 done, a Collect text
    /// receives 3 and 10, while the others receive the target's name, 3 and 10; a text written for
    /// the wrong type would show the wrong values or fail to format.
    /// </summary>
    static string TargetOf(CsSubQuest quest, int nProgress) => quest.SubQuestType switch
    {
        EnSubQuestType.Collect => string.Format(quest.TargetText, nProgress, quest.TargetCount), // the text names the items itself
        EnSubQuestType.Interaction => string.Format(quest.TargetText, quest.TargetContinentObject?.Name, nProgress, quest.TargetCount),
        _ => string.Format(quest.TargetText, quest.TargetMonster?.Name, nProgress, quest.TargetCount),
    };

    static CsQuestRewards RewardsOf(CsSubQuest quest) =>
        new((EnQuestReward.Exp, quest.ExpReward?.Value ?? 0), (EnQuestReward.Gold, quest.GoldReward?.Value ?? 0))
        {
            Things = [.. quest.SubQuestRewardList.Select(reward => CsQuestRewards.Item(reward.ItemReward))],
        };

    /// <summary>
    /// Whatever the manager returns for an NPC and isn't finished counts as an offer.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        Manager.GetSubQuestFromNpc(nNpcId) is not { } quest ? EnQuestRole.None
        : IsTakenBack(quest) ? EnQuestRole.TakesBack
        : EnQuestRole.Gives;

    /// <summary>
    /// A quest that the hero doesn't hold has no record, and the comparison with null is false.
    /// </summary>
    static bool IsTakenBack(CsSubQuest quest) => Manager.GetHeroSubQuest(quest.QuestId)?.EnStatus == EnSubQuestStatus.Excuted;

    /// <summary>
    /// The quest is looked up once and its id kept for the request, so the answer concerns the
    /// quest that was shown, even if the manager would pick another by then.
    /// </summary>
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

    /// <summary>
    /// False for every id when no sub quest is being played automatically.
    /// </summary>
    public override bool IsPlayed(int nParam) => Manager.AutoHeroSubQuest?.SubQuest.QuestId == nParam;

    /// <summary>
    /// The id goes on to the manager, which has to know which of the held quests to play.
    /// </summary>
    public override void Start(int nParam)
    {
        TurnFromOther(nParam);
        Manager.StartAutoPlay(nParam);
    }

    public override void Abandon(int nParam) => Manager.SendSubQuestAbandon(nParam);
}
