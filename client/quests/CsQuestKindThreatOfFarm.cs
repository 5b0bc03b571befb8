/*
 * Turns the state of Manager into what the quest board, the NPC conversation and the mark above
 * the NPC's head need. The class keeps no data of its own: each property reads Manager again, and
 * the constructor only attaches two handlers. RoleOf maps the quest state to an NPC role, TalkWith
 * picks the conversation from that role, and MarkOf hides it while the quest is accepted. Running
 * builds at most one entry, whose texts depend on whether the work is done, a living monster is
 * there or the hero must still travel.
 */
namespace Mrvn;

/// <summary>The threat to the farm.</summary>
public class CsQuestKindThreatOfFarm : CsQuestKind<CsThreatOfFarmQuestManager>
{
    /// <summary>
    /// Must stay without parameters, because CsQuestKinds creates each kind through
    /// Activator.CreateInstance.
    /// </summary>
    public CsQuestKindThreatOfFarm() : base(EnQuestType.ThreatOfFarm, EnAutoStateType.ThreatOfFarm, Color.Of(175, 213, 122))
    {
        Manager.EventMissionComplete += CheerUp;
        Manager.EventQuestComplete += CheerUp;
    }

    /// <summary>
    /// Can be null despite its type, which is what Exists tests. RoleOf and Rewards dereference it
    /// without a check, so ask for Exists first, as CsQuestKinds.All does.
    /// </summary>
    static CsThreatOfFarmQuest Quest => Manager.Quest;
    public override bool Exists => Quest != null;

    public override Color? TimeColor => Hurries;

    /// <summary>The monster, while it is there.</summary>
    static CsTopqMonster? Beast => Manager.Monster is { RemainingLifeTime: > 0 } beast ? beast : null;

    /// <summary>Without a mission there is nothing to show on the board: the next one is available where the quest was given.</summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.IsComplete || !(Manager.IsExecuted || Manager.IsMissionExist) ? [] :
    [
        new(0, Text("A38_TXT_01004", Quest.Title), TargetOf())
        {
            // Follows Beast, as Time does, so both switch when the lifetime reaches 0. The target
            // line also needs the monster's name and can still show the position while this
            // already speaks of the kill.
            Description = Beast != null ? Quest.TargetKillDescription : Quest.TargetMovingDescription,
            Done = Manager.IsExecuted,
            Time = Beast?.RemainingLifeTime,
            CanAbandon = Manager.IsMissionExist,
            Rewards = Rewards with { Amounts = [(EnQuestReward.Exp, RewardRow?.MissionCompletionExpReward?.Value ?? 0)] },
        },
    ];

    static string TargetOf() =>
        Manager.IsExecuted ? string.Format(Quest.CompletionText, Quest.QuestNpc?.Name)
        : NameOfBeast is { } strName ? string.Format(Quest.TargetKillText, strName)
        : string.Format(Quest.TargetMovingText, Manager.Mission?.TargetPositionName);

    /// <summary>Known only while the monster is in view.</summary>
    static string? NameOfBeast => Beast is not { } beast ? null
        : CsGameData
            .Instance.ListMonsterObjectInfo.Where(monster => monster.GetInstanceId() == beast.InstanceId)
            .Select(monster => monster.GetMonsterInfo().Name)
            .FirstOrDefault();

    /// <summary>
    /// Read again at each use, so a level-up changes the rewards shown. Without a row for the
    /// level, the entry shows 0 experience and Things stays empty.
    /// </summary>
    static CsThreatOfFarmQuestReward? RewardRow => Quest.GetThreatOfFarmQuestReward(CsGameData.Instance.MyHeroInfo!.Level);

    /// <summary>For the whole quest. Each monster also gives experience of its own.</summary>
    static CsQuestRewards Rewards =>
        new() { Things = RewardRow is { } reward ? [CsQuestRewards.Item(reward.QuestCompletionItemReward)] : [] };

    static bool IsOpen => CsGameData.Instance.MyHeroInfo!.Level >= Quest.RequiredHeroLevel;

    /// <summary>
    /// The NPC gives twice over: first to a hero of sufficient level, then again whenever the quest
    /// is accepted but no mission is running. Accepted with a mission yields None.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) => nNpcId != Quest.QuestNpc?.NpcId ? EnQuestRole.None : Manager.QuestState switch
    {
        EnQuestState.None when IsOpen => EnQuestRole.Gives,
        EnQuestState.Accepted when !Manager.IsMissionExist => EnQuestRole.Gives,
        EnQuestState.Executed => EnQuestRole.TakesBack,
        _ => EnQuestRole.None,
    };

    /// <summary>Between two missions the NPC has no mark.</summary>
    public override EnQuestRole MarkOf(int nNpcId) =>
        Manager.QuestState == EnQuestState.Accepted ? EnQuestRole.None : RoleOf(nNpcId);

    /// <summary>
    /// Gives covers the first acceptance and each further mission, so both use StartDialogue and
    /// AcceptQuest.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives => new([new(nNpcId, Quest.StartDialogue)], Rewards, Manager.AcceptQuest) { Title = Quest.Title },
        EnQuestRole.TakesBack => new([new(nNpcId, Quest.CompletionDialogue)], Rewards, Manager.CompleteQuest)
        {
            Title = Quest.Title,
            Done = true,
        },
        _ => null,
    };

    public override string? WhyNot => Manager.IsComplete ? Text("PUBLIC_TXT_TOMORROW") : null;

    /// <summary>
    /// Drops the mission, not the quest. The parameter isn't needed, since Running has at most one
    /// entry.
    /// </summary>
    public override void Abandon(int nParam) => Manager.AbandonMission();
}
