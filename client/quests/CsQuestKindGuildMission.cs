namespace Mrvn;

/// <summary>The guild missions, five a day.</summary>
public class CsQuestKindGuildMission : CsQuestKindGuild
{
    public CsQuestKindGuildMission() : base(EnQuestType.GuildMission, EnAutoStateType.GuildMission, EnGuildPlayState.Mission)
    {
        Manager.EventGuildMissionComplete += OnComplete;
        Manager.EventGuildMissionAbandon += StopForGood;
        Hub.EventTaskConsignmentStart += OnHandedOver;
    }

    /// <summary>The hero may already be on the way to the NPC, who has nothing to say any more.</summary>
    void OnHandedOver()
    {
        if (IsOverToday)
            StopForGood();
        OnChange();
    }

    void OnComplete(bool bLevelUp, long lAcquiredExp)
    {
        CheerUp(bLevelUp, lAcquiredExp);
        if (Manager.GuildMissionState == EnGuildMissionState.Competed)
            StopForGood();
    }

    static CsGuildMissionQuest? Quest => CsGuildManager.GuildMissionQuest;
    public override Color? TimeColor => Hurries;

    static bool IsOn => Manager.GuildMissionState == EnGuildMissionState.Accepted;

    /// <summary>All of today's missions are done, or have been handed to somebody else.</summary>
    static bool IsOverToday =>
        Manager.MissionCompleted || Data.MyHeroInfo!.GetHeroTaskConsignmentStartCount(CsTaskConsignment.GuildMission) != null;

    /// <summary>The first mission, or a new one after a failed one, is available from the NPC.</summary>
    static bool IsOffered => IsMember && !IsOverToday && Manager.GuildMission == null;

    public override string? WhyNot => IsOverToday ? Text("A71_ERROR_00102") : null;

    public override IEnumerable<CsQuestEntry> Running => !IsOn || Quest is not { } quest || Manager.GuildMission is not { } mission ? [] :
    [
        new(
            0,
            string.Format(mission.TargetTitle, Manager.MissionCompletedCount, quest.LimitCount),
            string.Format(mission.TargetContent, TargetOf(mission), Manager.MissionProgressCount, mission.TargetCount)
        )
        {
            Description = string.Format(mission.TargetDescription, TargetOf(mission)),
            Time = Manager.GuildMissionMonster?.RemainingLifeTime,
            CanAbandon = true,
            Rewards = RewardsOf(mission),
        },
    ];

    /// <summary>The NPC, monster or place named in the mission's texts.</summary>
    static string? TargetOf(CsGuildMission mission) => (EnMissionType)mission.Type switch
    {
        EnMissionType.FindNpc => mission.TargetNpc?.Name,
        EnMissionType.BattleBySummonedMonster => Data.GetMonsterInfo(
            Data.GetMonsterArrange(mission.TargetSummonMonsterArrangeId)?.MonsterId ?? 0
        )?.Name,
        EnMissionType.GuildSpirit => mission.TargetContinent?.Name,
        _ => mission.TargetMonster?.Name,
    };

    static CsQuestRewards RewardsOf(CsGuildMission? mission) => new(
        (EnQuestReward.Exp, Quest?.GetGuildMissionQuestReward(Data.MyHeroInfo!.Level)?.ExpReward?.Value ?? 0),
        (EnQuestReward.GuildMoralPoint, mission?.GuildContributionPointReward?.Value ?? 0),
        (EnQuestReward.GuildFund, mission?.GuildFundReward?.Value ?? 0),
        (EnQuestReward.GuildBuildingPoint, mission?.GuildBuildingPointReward?.Value ?? 0)
    );

    static bool IsTarget(int nNpcId) =>
        IsOn && Manager.GuildMission is { Type: (int)EnMissionType.FindNpc } mission && mission.TargetNpc?.NpcId == nNpcId;

    public override EnQuestRole RoleOf(int nNpcId) =>
        IsTarget(nNpcId) ? EnQuestRole.TakesBack
        : nNpcId == Quest?.StartNpc?.NpcId && IsOffered ? EnQuestRole.Gives
        : EnQuestRole.None;

    /// <summary>The target of a mission asks nothing: the next mission begins before the player could decline.</summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.TakesBack => new([], RewardsOf(Manager.GuildMission), Manager.SendGuildMissionTargetNpcInteract)
        {
            Title = Quest!.Name,
            Done = true,
        },
        _ => null,
    };

    public override string TitleWith(int nNpcId) => Quest?.Name ?? "";

    /// <summary>The rewards depend on the mission, which isn't known before.</summary>
    public override void Talk(int nNpcId)
    {
        if (!IsWaiting && RoleOf(nNpcId) == EnQuestRole.Gives && Quest is { StartNpc: { } npc } quest)
            Hub.OnEventNpcTalk(new(nNpcId, npc.Name, npc.Dialogue, new CsNpcChoice(quest.Name, Accept)) { Kind = this });
        else
            base.Talk(nNpcId);
    }

    static void Accept()
    {
        if (Manager.MissionQuest)
            Manager.SendGuildMissionAccept();
        else
            Manager.SendGuildMissionQuestAccept();
    }

    public override void Abandon(int nParam) => Manager.SendGuildMissionAbandon();
}
