/*
 * Presents the main quest, of which there is one at a time, and completes it if the bag has room.
 * The manager's state drives it all: None makes the NPC a giver, Executed makes it a receiver, and
 * Completed means that the story is over, for which Quest returns null. MarkIn is separate from
 * the dialogues and works out where a map should show the next step.
 */
namespace Mrvn;

/// <summary>The main quest.</summary>
public class CsQuestKindMain : CsQuestKind<CsMainQuestManager>
{
    public CsQuestKindMain() : base(EnQuestType.MainQuest, EnAutoStateType.MainQuest, CsUIData.Instance.ColorSkyblue) =>
        Manager.EventCompleted += (_, _, _) => CheerUp();

    /// <summary>Null after the last one.</summary>
    static CsMainQuest? Quest => Manager.MainQuestState == EnMainQuestState.Completed ? null : Manager.MainQuest;

    /// <summary>
    /// There is exactly one entry, even after the last quest, when it is a finished one without
    /// rewards.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running =>
    [
        Quest is not { } quest ? new(0, Text("A12_TXT_00002"), Manager.ObjectiveMessage) { Done = true }
            : new(0, Text("A12_TXT_01001", quest.Title), Manager.ObjectiveMessage)
            {
                Description = quest.StartText,
                Done = Manager.IsExecuted,
                Rewards = RewardsOf(quest),
            },
    ];

    /// <summary>
    /// While the quest is accepted but not yet executed, its NPCs have no role, so TalkWith returns
    /// null for them.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) => !Manager.IsMainQuestNpc(nNpcId) ? EnQuestRole.None : Manager.MainQuestState switch
    {
        EnMainQuestState.None => EnQuestRole.Gives,
        EnMainQuestState.Executed => EnQuestRole.TakesBack,
        _ => EnQuestRole.None,
    };

    /// <summary>
    /// Each line names its own speaker, so a dialogue can pass between several NPCs. Completion
    /// goes through Complete for the check on room, while acceptance goes straight to the manager.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => Quest is not { } quest ? null : RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives => new(
            [.. quest.MainQuestStartDialogueList.Select(line => new StDialog(line.NpcId, line.Dialogue))],
            RewardsOf(quest),
            Manager.Accept
        )
        {
            Title = TitleOf(quest),
        },
        EnQuestRole.TakesBack => new(
            [.. quest.MainQuestCompletionDialogueList.Select(line => new StDialog(line.NpcId, line.Dialogue))],
            RewardsOf(quest),
            () => Complete(quest)
        )
        {
            Title = TitleOf(quest),
            Done = true,
        },
        _ => null,
    };

    /// <summary>If there is no room for the reward, the player is told so and can complete the quest later.</summary>
    static void Complete(CsMainQuest quest)
    {
        // Only the items need room; experience and gold play no part in the check.
        if (CsGameData.Instance.MyHeroInfo!.HasRoomFor(RewardsOf(quest).Things))
            Manager.Complete();
        else
            Hub.OnEventQuestCompltedError(Text("A12_TXT_02008"));
    }

    static string TitleOf(CsMainQuest quest) => Text("PUBLIC_TITLE_MAIN", quest.Title);

    /// <summary>The quest lists gear for every job; the hero gets that of its own.</summary>
    static CsQuestRewards RewardsOf(CsMainQuest quest)
    {
        // JobId 0 is for everybody. A hero of job 12 with parent job 2 gets the items for 0, 12
        // and 2, but not those for 3. Without a job only those for 0 remain.
        var job = CsGameData.Instance.MyHeroInfo!.Job;
        return new((EnQuestReward.Exp, quest.RewardExp), (EnQuestReward.Gold, quest.RewardGold))
        {
            Things =
            [
                .. quest.MainQuestRewardItemList.Where(reward =>
                    reward.JobId == 0 || reward.JobId == job?.JobId || reward.JobId == job?.ParentJobId
                ),
            ],
        };
    }

    public override void Start(int nParam)
    {
        // With the story finished or the hero's level too low there is nothing to play
        // automatically.
        if (Quest != null && Manager.IsMainQuestLevelAvailable)
            base.Start(nParam);
        else // show other ways to gain experience
            Hub.OnEventPopupOpen(EnMainMenu.TodayTask, EnSubMenu.TodayTaskExp, null);
    }

    /// <summary>
    /// Where the story goes on, for a map of this land: at a place, with somebody, or through a gate that leads there. Null in dungeons,
    /// which are no lands, and in other nations' territories.
    /// </summary>
    public static (Vector3 Position, bool IsNpc)? MarkIn(CsContinent? land)
    {
        if (land == null || !IsAtHome || Manager.MainQuest is not { } quest)
            return null;
        // The flag allows the quest's target position to stand in when there is no NPC. A dungeon
        // quest leads to its start NPC or nowhere, and types not listed here give no mark.
        var (npc, bTarget) = Manager.MainQuestState switch
        {
            EnMainQuestState.None => (quest.StartNpc, true),
            EnMainQuestState.Executed => (quest.CompletionNpc, true),
            EnMainQuestState.Accepted => quest.MainQuestType switch
            {
                EnMainQuestType.Move or EnMainQuestType.Kill or EnMainQuestType.Collect or EnMainQuestType.Interaction => (
                    (CsNpcInfo?)null,
                    true
                ),
                EnMainQuestType.Dungeon => (quest.StartNpc, false),
                _ => (null, false),
            },
            _ => (null, false),
        };
        // The NPC goes before the target. If neither can be used, default leaves the continent at
        // 0, which the next step takes as nowhere.
        var (nContinentId, vtPosition) =
            npc != null ? (npc.ContinentId, npc.Position)
            : bTarget && quest.TargetContinent != null ? (quest.TargetContinent.ContinentId, quest.TargetPosition)
            : default;
        // The pattern fails when no way is found, which gives null. The mark counts as an NPC only
        // if the goal itself lies in this land; if the way leads through a gate, the mark is the
        // gate even when an NPC waits behind it.
        return nContinentId != 0 && PortalSearch.WayIn(land, nContinentId, vtPosition) is var (vtMark, bThere)
            ? (vtMark, bThere && npc != null)
            : null;
    }
}
