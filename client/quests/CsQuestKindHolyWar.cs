/*
 * Lets the hero accept, follow and hand in the holy war, reading state, kills and glory level from
 * the manager. The manager's availability check gates both giving and taking back, so a schedule
 * notice triggers OnChange. RoleOf sorts out the NPC's part, and TalkWith builds the dialogue with
 * the matching request.
 */
namespace Mrvn;

/// <summary>The holy war.</summary>
public class CsQuestKindHolyWar : CsQuestKind<CsHolyWarQuestManager>
{
    /// <summary>It is only offered at certain hours, which are announced.</summary>
    public CsQuestKindHolyWar() : base(EnQuestType.HolyWar, EnAutoStateType.HolyWar, Color.Of(254, 148, 0))
    {
        Hub.EventScheduleNotice += _ => OnChange();
        Manager.EventHolyWarQuestComplete += CheerUp;
    }

    static CsHolyWarQuest Quest => Manager.HolyWarQuest;
    /// <summary>
    /// RoleOf and the rewards read Quest without a null check, so this has to be true before they
    /// are used.
    /// </summary>
    public override bool Exists => Quest != null;
    public override Color? TimeColor => Waits;

    static bool IsDone => Manager.HolyWarQuestState == EnHolyWarQuestState.Completed;

    /// <summary>
    /// Completed means that the reward is still to be collected: the entry then names the NPC
    /// instead of the kill count, drops the time and moves to the front. Without a glory level, 0
    /// is shown.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => Manager.HolyWarQuestState == EnHolyWarQuestState.None ? [] :
    [
        new(
            0,
            Text("A38_TXT_01008", Quest.TargetTitle),
            IsDone
                ? string.Format(Quest.CompletionText, Quest.QuestNpcInfo?.Name)
                : string.Format(Quest.TargetContent, Manager.KillCount, Manager.GloryLevel?.GloryLevel ?? 0)
        )
        {
            Description = Quest.Description,
            Done = IsDone,
            ComesFirst = IsDone,
            Time = IsDone ? null : Manager.RemainingTime,
            Rewards = Rewards,
        },
    ];

    static CsQuestRewards Rewards => RewardsWith(Manager.GloryLevel?.ExploitPointReward?.Value ?? 0);

    /// <summary>
    /// The experience comes from the row that matches the hero's level exactly, and is 0 if there
    /// is none. The exploit points are passed in because they depend on the glory level reached,
    /// which isn't known when the quest is offered; that dialogue passes Unknown.
    /// </summary>
    static CsQuestRewards RewardsWith(long lExploitPoint) => new(
        (
            EnQuestReward.Exp,
            Quest.HolyWarQuestRewardList.Find(reward => reward.Level == CsGameData.Instance.MyHeroInfo!.Level)?.ExpReward?.Value ?? 0
        ),
        (EnQuestReward.ExploitPoint, lExploitPoint)
    );

    /// <summary>
    /// Availability and level are checked before the state, so they apply to handing in as well as
    /// to accepting.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        Quest.QuestNpcInfo?.NpcId != nNpcId
        || !Manager.CheckAvailability()
        || CsGameData.Instance.MyHeroInfo!.Level < Quest.RequiredHeroLevel
            ? EnQuestRole.None
        : IsDone ? EnQuestRole.TakesBack : EnQuestRole.Gives;

    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives => new(
            [new(nNpcId, string.Format(Quest.StartDialogue, CsGameData.Instance.MyHeroInfo!.Nation?.Name))],
            RewardsWith(CsQuestRewards.Unknown),
            Manager.SendHolyWarQuestAccept
        )
        {
            Title = Quest.TargetTitle,
        },
        EnQuestRole.TakesBack => new([new(nNpcId, Quest.CompletionDialogue)], Rewards, Manager.SendHolyWarQuestComplete)
        {
            Title = Quest.TargetTitle,
            Done = true,
        },
        _ => null,
    };

    /// <summary>
    /// Only a hero who hasn't taken the quest is given the reason; once accepted, the quest counts
    /// as startable whatever the hour.
    /// </summary>
    public override string? WhyNot =>
        Manager.HolyWarQuestState == EnHolyWarQuestState.None && !Manager.CheckAvailability() ? Text("A53_TXT_00001") : null;
}
