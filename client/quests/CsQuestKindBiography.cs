/*
 * Shows the biography quests on the board, answers for the NPCs involved and plays them
 * automatically. A biography yields its running quest or, failing that, the next acceptable one,
 * and its id travels as the entry's number into Start and IsPlayed. For NPCs, three lookups decide
 * everything: who offers a quest, who awaits the hero's return and who has something to tell in
 * between. The first two go through the base class's conversation, while the third is handled in
 * Talk, which may lead straight on to the completion.
 */
namespace Mrvn;

/// <summary>The biography quests, one at a time for each biography.</summary>
public class CsQuestKindBiography : CsQuestKind<CsBiographyManager>
{
    public CsQuestKindBiography() : base(EnQuestType.Biography, EnAutoStateType.Biography, Color.Of(254, 148, 0))
    {
        Manager.EventBiographyQuestComplete += CheerUp;
        Manager.EventBiographyQuestNpcConversationComplete += GoOnTalking;
    }

    /// <summary>
    /// EntryOf gives null for a biography with neither a running nor an acceptable quest, and
    /// OfType drops those.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running =>
        Manager.HeroBiographyList.Where(held => !held.Completed).Select(EntryOf).OfType<CsQuestEntry>();

    /// <summary>
    /// A running quest wins over the next acceptable one. The latter is marked as being on the
    /// board only if the biography already holds a quest, so a biography that was never begun has
    /// an entry with IsOnBoard false.
    /// </summary>
    static CsQuestEntry? EntryOf(CsHeroBiography held) =>
        held.HeroBiograhyQuest is { Completed: false, BiographyQuest: { } quest } running
            ? new(held.BiographyId, TitleOf(quest), TargetOf(running))
            {
                Description = quest.StartDialogue,
                Done = running.Excuted,
                Rewards = RewardsOf(quest),
            }
        : Manager.GetAcceptableQuest(held.BiographyId) is { StartNpc: { } npc } next
            ? new(held.BiographyId, TitleOf(next), Text("A12_TXT_01002", npc.Name))
            {
                Description = next.StartDialogue,
                IsOnBoard = held.HeroBiograhyQuest != null,
                Rewards = RewardsOf(next),
            }
        : null;

    /// <summary>
    /// The title's placeholders are {0} for the biography's name and {1} for the quest's number.
    /// </summary>
    static string TitleOf(CsBiographyQuest quest) =>
        Text("A38_TXT_01003", string.Format(quest.TargetTitle, CsGameData.Instance.GetBiography(quest.BiographyId)?.Name, quest.QuestNo));

    /// <summary>
    /// The placeholders of TargetContent are {0} for the target, {1} for the progress and {2} for
    /// the count: "{0} {1}/{2}" with 3 of 10 done ends in "3/10".
    /// </summary>
    static string TargetOf(CsHeroBiographyQuest running)
    {
        var quest = running.BiographyQuest!;
        // A finished quest without a completion NPC has nobody to return to, so it keeps showing
        // its target and progress.
        if (running.Excuted && quest.CompletionNpc != null)
            return Text("A12_TXT_01002", quest.CompletionNpc.Name);
        // Types other than the three named ones take their target's name from the dungeon.
        var strTarget = quest.Type switch
        {
            CsBiographyManager.Hunt => quest.TargetMonster?.Name,
            CsBiographyManager.Interaction => quest.TargetContinentObject?.Name,
            CsBiographyManager.Conversation => quest.TargetNpc?.Name,
            _ => CsGameData.Instance.GetBiographyQuestDungeon(quest.TargetDungeonId)?.Name,
        };
        return string.Format(quest.TargetContent, strTarget, running.ProgressCount, quest.TargetCount);
    }

    /// <summary>
    /// A quest without an experience reward counts as 0.
    /// </summary>
    static CsQuestRewards RewardsOf(CsBiographyQuest quest) => new((EnQuestReward.Exp, quest.ExpReward?.Value ?? 0));

    // Conversations

    static CsBiographyQuest? OfferedBy(int nNpcId) =>
        Manager
            .HeroBiographyList.Select(held => Manager.GetAcceptableQuest(held.BiographyId))
            .FirstOrDefault(quest => quest?.StartNpc?.NpcId == nNpcId);

    /// <summary>
    /// A quest without a completion NPC matches nobody, since null never equals a number.
    /// </summary>
    static CsHeroBiographyQuest? AwaitedBy(int nNpcId) =>
        Manager.RunningQuests.FirstOrDefault(quest => quest.Excuted && quest.BiographyQuest!.CompletionNpc?.NpcId == nNpcId);

    /// <summary>An NPC who has something to tell, or who lets the hero into a dungeon again.</summary>
    static CsBiographyQuest? ToldBy(int nNpcId) =>
        Manager
            .RunningQuests.Where(quest => !quest.Excuted)
            .Select(quest => quest.BiographyQuest!)
        .FirstOrDefault(quest =>
            (
                quest.Type == CsBiographyManager.Conversation ? quest.TargetNpc
                : quest.Type == CsBiographyManager.Dungeon ? quest.StartNpc
                : null
            )?.NpcId == nNpcId
        );

    /// <summary>NPCs who only have something to tell count as giving; only those who await the hero's return take the quest back.</summary>
    public override EnQuestRole RoleOf(int nNpcId) => OfferedBy(nNpcId) == null && AwaitedBy(nNpcId) != null ? EnQuestRole.TakesBack
        : OfferedBy(nNpcId) != null || ToldBy(nNpcId) != null ? EnQuestRole.Gives : EnQuestRole.None;

    /// <summary>The entrance to a dungeon of the biography isn't marked.</summary>
    public override EnQuestRole MarkOf(int nNpcId) =>
        OfferedBy(nNpcId) == null && AwaitedBy(nNpcId) == null && ToldBy(nNpcId)?.Type == CsBiographyManager.Dungeon
            ? EnQuestRole.None
            : RoleOf(nNpcId);

    /// <summary>
    /// An offer goes before a completion if the NPC has both. NPCs found only by ToldBy get null
    /// here, which is why Talk has to deal with them itself.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) =>
        OfferedBy(nNpcId) is { } quest
            ? new(AskingFor(quest), RewardsOf(quest), () => Manager.SendBiographyQuestAccept(quest.BiographyId, quest.QuestNo))
            {
                Title = TitleOf(quest),
            }
        : AwaitedBy(nNpcId)?.BiographyQuest is { } done
            ? new([new(nNpcId, done.CompletionDialogue)], RewardsOf(done), () =>
                Manager.SendBiographyQuestComplete(done.BiographyId, done.QuestNo)
            )
            {
                Title = TitleOf(done),
                Done = true,
            }
        : null;

    /// <summary>Several NPCs may speak. A quest without such lines has a single one.</summary>
    static StDialog[] AskingFor(CsBiographyQuest quest) =>
        quest.BiographyQuestStartDialogueList.Count == 0
            ? [new(quest.StartNpc.NpcId, quest.StartDialogue)]
        : [.. quest.BiographyQuestStartDialogueList.Select(line => new StDialog(line.Npc?.NpcId ?? 0, line.Dialogue))];

    /// <summary>Includes NPCs who only tell something or let the hero into a dungeon.</summary>
    public override string TitleWith(int nNpcId) =>
        (OfferedBy(nNpcId) ?? AwaitedBy(nNpcId)?.BiographyQuest ?? ToldBy(nNpcId)) is { } quest ? TitleOf(quest) : "";

    public override void Talk(int nNpcId)
    {
        // The base class handles offers, completions and NPCs without any quest. What remains is
        // an NPC found by ToldBy alone, for a dungeon or a conversation.
        if (OfferedBy(nNpcId) != null || AwaitedBy(nNpcId) != null || ToldBy(nNpcId) is not { } quest)
            base.Talk(nNpcId);
        else if (quest.Type == CsBiographyManager.Dungeon)
            Hub.OnEventNpcTalk(
                new(
                    nNpcId,
                    quest.StartNpc.Name,
                    quest.StartDialogue,
                    new CsNpcChoice(Text("A13_BTN_00005"), () =>
                        CsDungeonManager.Instance.ContinentExitForBiographyQuest(quest.TargetDungeonId)
                    )
                )
                {
                    Kind = this,
                }
            );
        else
        {
            // If the same NPC also completes the quest, his ordinary words are skipped, because
            // GoOnTalking opens the next conversation with him once the completion event arrives.
            // The message below is sent in both cases.
            if (quest.CompletionNpc != quest.TargetNpc)
                Hub.OnEventNpcTalk(new(nNpcId, quest.TargetNpc.Name, quest.TargetNpc.Dialogue));
            Manager.SendBiographyQuestNpcConversationComplete();
        }
    }

    /// <summary>The NPC whom the hero had to speak to may also complete the quest.</summary>
    void GoOnTalking(int nBiographyId)
    {
        // By now the quest may count as executed, in which case AwaitedBy finds it and Talk shows
        // the completion. With a different completion NPC, the hero still has to go there.
        if (Manager.GetHeroBiographyQuest(nBiographyId)?.BiographyQuest is { TargetNpc: { } npc } quest && quest.CompletionNpc == npc)
            Talk(npc.NpcId);
    }

    // Automatic play

    public override bool IsPlayed(int nParam) => Manager.AutoBiographyId == nParam;

    public override void Start(int nParam)
    {
        // Comes before the start, while AutoBiographyId can still name the biography played so
        // far.
        TurnFromOther(nParam);
        Manager.StartAutoPlay(nParam);
    }
}
