/*
 * Covers what a hero does on the guild's island: field work, the altar and its defence, and visits
 * to the pantry and the pond. Each kind names its Islander, and an NPC's number counts only on the
 * island. Start plays the work there and leads to the island from elsewhere. The field has the
 * full course of offer, acceptance and completion, bounded by opening hours; the altar offers a
 * choice of services instead, and a started defence becomes a kind of its own with its own entry.
 */
namespace Mrvn;

/// <summary>Work on the guild island. From elsewhere the player is asked whether to go there.</summary>
public abstract class CsQuestKindGuildIsland(EnQuestType enType, EnAutoStateType enAutoState, EnGuildPlayState enPlayState)
    : CsQuestKindGuild(enType, enAutoState, enPlayState)
{
    /// <summary>The NPC on the island who is in charge of it.</summary>
    public abstract CsGuildTerritoryNpc? Islander { get; }

    /// <summary>Elsewhere, somebody else may have the same number, such as a guide in the maze.</summary>
    protected bool IsIslander(int nNpcId) => CsGuildManager.IsOnIsland && nNpcId == Islander?.NpcId;

    public override bool IsOfPlace => CsGuildManager.IsOnIsland;

    /// <summary>
    /// From elsewhere, nothing is played yet: the manager's automatic play starts only if the hero
    /// is already on the island.
    /// </summary>
    public override void Start(int nParam)
    {
        if (CsGuildManager.IsOnIsland)
            base.Start(nParam);
        else
            GoTo.GuildIsland(AutoState);
    }
}

/// <summary>Work in the guild's field, available for a few hours a day.</summary>
public class CsQuestKindGuildFarm : CsQuestKindGuildIsland
{
    public CsQuestKindGuildFarm() : base(EnQuestType.GuildFarm, EnAutoStateType.GuildFarm, EnGuildPlayState.FarmQuest)
    {
        Manager.EventGuildFarmQuestComplete += CheerUp;
        Manager.EventGuildFarmQuestComplete += (_, _) => StopForGood();
        Manager.EventGuildFarmQuestAbandon += StopForGood;
        // Accepting leads straight to work, without the player having to start it.
        Manager.EventGuildFarmQuestAccept += _ => Start(0);
    }

    static CsGuildFarmQuest? Farm => Data.GuildFarmQuest;

    public override CsGuildTerritoryNpc? Islander => Farm?.QuestGuildTerritoryNpc;

    /// <summary>
    /// Compares seconds since midnight, both ends included: with 43200 and 50400, the field is open
    /// from 12:00:00 to 14:00:00, and at 50401 it is closed. Without a farm, the first comparison
    /// is false, so Farm.EndTime is never reached.
    /// </summary>
    static bool IsOpen =>
        Data.MyHeroInfo!.CurrentDateTime.TimeOfDay.TotalSeconds is var flSecond && Farm?.StartTime <= flSecond && flSecond <= Farm.EndTime;

    /// <summary>
    /// Opening hours count only before acceptance; work already accepted isn't blocked by closing
    /// time.
    /// </summary>
    public override string? WhyNot => Manager.GuildFarmQuestState switch
    {
        EnGuildFarmQuestState.Competed => Text("PUBLIC_TXT_TOMORROW"),
        EnGuildFarmQuestState.None when !IsOpen => Text("PUBLIC_ERROR_TIME"),
        _ => null,
    };

    static bool IsDone => Manager.GuildFarmQuestState == EnGuildFarmQuestState.Executed;

    public override IEnumerable<CsQuestEntry> Running => Farm is not { } farm || Manager.HeroGuildFarmQuest == null ? [] :
    [
        new(0, Text("A38_TXT_01007", farm.TargetTitle), TargetOf(farm))
        {
            Name = farm.Name,
            Goal = farm.Name,
            Description = TargetOf(farm),
            Done = IsDone,
            Rewards = Rewards,
        },
    ];

    string TargetOf(CsGuildFarmQuest farm) => IsDone
        ? string.Format(farm.TargetCompletion, Islander?.Name)
        : string.Format(farm.TargetContent, farm.TargetGuildTerritoryNpc?.Name);

    /// <summary>
    /// Each missing reward counts as 0, and without a farm the rewards are empty. The item in the
    /// initializer belongs only to the second case.
    /// </summary>
    static CsQuestRewards Rewards => Farm is not { } farm ? new() : new(
        (EnQuestReward.Exp, farm.GuildFarmQuestRewardList.Find(Data.MyHeroInfo!.Level, reward => reward.Level)?.ExpReward?.Value ?? 0),
        (EnQuestReward.GuildMoralPoint, farm.CompletionGuildContributionPointReward?.Value ?? 0),
        (EnQuestReward.GuildBuildingPoint, farm.CompletionGuildBuildingPointReward?.Value ?? 0)
    )
    {
        Things = farm.CompletionItemReward is { } reward ? [CsQuestRewards.Item(reward)] : [],
    };

    /// <summary>
    /// Taking back asks for neither membership nor opening hours, so work begun in time can be
    /// handed in later.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) => !IsIslander(nNpcId) ? EnQuestRole.None : Manager.GuildFarmQuestState switch
    {
        EnGuildFarmQuestState.Executed => EnQuestRole.TakesBack,
        EnGuildFarmQuestState.None when IsMember && IsOpen => EnQuestRole.Gives,
        _ => EnQuestRole.None,
    };

    /// <summary>
    /// Acceptance goes through Accept, which checks the time again, while completion is sent
    /// directly.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.TakesBack => new([new(nNpcId, Farm!.QuestCompletionDialogue)], Rewards, Manager.SendGuildFarmQuestComplete)
        {
            Title = Farm.Name,
            Done = true,
        },
        EnQuestRole.Gives => new([new(nNpcId, Farm!.QuestStartDialogue)], Rewards, Accept) { Title = Farm.Name },
        _ => null,
    };

    /// <summary>The player first sees how often the hero has already helped today.</summary>
    public override void Talk(int nNpcId)
    {
        // Only an offer gets the extra step. While an answer is awaited, or for a completion, the
        // base class decides.
        if (IsWaiting || RoleOf(nNpcId) != EnQuestRole.Gives)
            base.Talk(nNpcId);
        else
            Hub.OnEventNpcTalk(new(nNpcId, Islander!.Name, Islander.Dialogue,
                [
                    new(Text("A66_BTN_00001", Manager.DailyGuildFarmQuestStartCount, Farm!.LimitCount), () =>
                        InTime(() => base.Talk(nNpcId))
                    ),
                ]
            )
            {
                Kind = this,
            }
        );
    }

    /// <summary>
    /// Covers the second wait: the offer itself may have stayed open past closing time.
    /// </summary>
    static void Accept() => InTime(Manager.SendGuildFarmQuestAccept);

    /// <summary>The conversation may have lasted beyond closing time.</summary>
    static void InTime(Action action)
    {
        // With closing time at 14:00, a choice shown at 13:59 and taken at 14:01 ends in the error
        // message and nothing is sent.
        if (IsOpen)
            action();
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("PUBLIC_ERROR_TIME"));
    }
}

/// <summary>The altar, where the player chooses how to serve it.</summary>
public class CsQuestKindGuildAltar : CsQuestKindGuildIsland
{
    public CsQuestKindGuildAltar()
        : base(EnQuestType.GuildAlter, EnAutoStateType.GuildAlter, EnGuildPlayState.Altar) => Manager.EventGuildAltarCompleted += CheerUp;

    static CsGuildAltar? Altar => Data.GuildAltar;

    public override CsGuildTerritoryNpc? Islander => Altar?.GuildTerritoryNpc;

    /// <summary>
    /// False without a guild, without an altar, with a daily limit of 0 or once the hero has
    /// reached his share.
    /// </summary>
    static bool IsWanted => IsMember && Altar is { DailyHeroMaxMoralPoint: > 0 } && !Manager.IsHeroSpiritFull;

    /// <summary>
    /// The entry also vanishes once the guild as a whole has reached its daily limit, for instance
    /// at 1000 of 1000. RoleOf doesn't look at that limit.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => !IsWanted || Manager.Guild?.MoralPoint >= Altar?.DailyGuildMaxMoralPoint ? [] :
        [
            new(
                0,
                Text("A38_TXT_01007", Text("A68_TXT_00001")),
                Text("A68_TXT_00002", Manager.GuildMoralPoint, Altar?.DailyHeroMaxMoralPoint)
            ),
        ];

    /// <summary>
    /// The altar gives nothing while its defence is running.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        IsIslander(nNpcId) && IsWanted && !Manager.IsGuildDefense ? EnQuestRole.Gives : EnQuestRole.None;

    public override void Talk(int nNpcId)
    {
        // Doesn't use the base class's conversation, because the altar offers several services
        // instead of one quest.
        if (IsWaiting || Islander is not { } npc)
            return;
        // Without a role, the NPC still says his words, but offers no choices. Defence and
        // donation supply functions for their state, since the pause runs down and the hero's gold
        // may change while the dialogue is open.
        Hub.OnEventNpcTalk(new(npc.NpcId, npc.Name, npc.Dialogue, RoleOf(nNpcId) == EnQuestRole.None ? [] :
        [
            new(Text("A68_TXT_00003"), Manager.SendGuildAltarDefenseMissionStart) { Now = Defence },
            new(Text("A68_BTN_00002"), Manager.SendGuildAltarSpellInjectionMissionStart),
            new(DonationCaption, Manager.SendGuildAltarDonate) { Now = () => (DonationCaption, CanDonate()), IsPaid = CanDonate },
        ]));
    }

    static string DonationCaption => Text("A68_BTN_00001", $"{Altar?.DonationGold:#,##0}");
    /// <summary>
    /// Having exactly the price is enough. Without an altar the comparison is false.
    /// </summary>
    static bool CanDonate() => Data.MyHeroInfo!.Gold >= Altar?.DonationGold;

    /// <summary>The monster can only be fought again after a pause.</summary>
    static (string, bool) Defence()
    {
        // The manager keeps the moment at which the pause ends, on the clock of Time.Real. If that
        // is 130 and the clock shows 100.4, 29.6 seconds remain, shown as "30" and not selectable.
        // In the last half second the caption reads "00", but the choice stays closed until
        // nothing is left.
        var flRest = Manager.GuildAltarDefenseMissionRemainingCoolTime - Time.Real;
        return flRest > 0 ? (Text("A68_TXT_00005", $"{MathF.Round(flRest):00}"), false) : (Text("A68_TXT_00003"), true);
    }
}

/// <summary>The monster that the hero is driving off the altar.</summary>
public class CsQuestKindGuildAltarDefence : CsQuestKindGuildIsland
{
    public CsQuestKindGuildAltarDefence() : base(EnQuestType.GuildAlterDefence, EnAutoStateType.GuildAlterDefence, EnGuildPlayState.Defense)
    {
        // The defence plays itself as soon as the mission starts; success and failure both end it.
        Manager.EventGuildAltarDefenseMissionStart += () => Start(0);
        Manager.EventGuildAltarDefenseMissionCompleted += StopForGood;
        Manager.EventGuildAltarDefenseMissionFailed += StopForGood;
    }

    /// <summary>
    /// With null, IsIslander matches no NPC.
    /// </summary>
    public override CsGuildTerritoryNpc? Islander => null; // nobody awaits a report

    public override IEnumerable<CsQuestEntry> Running =>
        !Manager.IsGuildDefense ? [] :
        [
            new(0, Text("A38_TXT_01007", Text("A68_TXT_00003")), Text("A68_TXT_00004"))
            {
                Goal = Text("A68_TXT_00003"),
                Description = Text("A68_TXT_00004"),
            },
        ];
}

/// <summary>
/// The pantry and the fisher at the pond: they have no entry on the board, the hero only goes there and hears what they have to say.
/// </summary>
public abstract class CsQuestKindGuildVisit(EnQuestType enType, EnAutoStateType enAutoState, EnGuildPlayState enPlayState)
    : CsQuestKindGuildIsland(enType, enAutoState, enPlayState)
{
    public override IEnumerable<CsQuestEntry> Running => []; // a visit is no quest on the board
    /// <summary>
    /// Replaces the quest conversation altogether: the manager gets the NPC's number and opens the
    /// dialogue.
    /// </summary>
    public override void Talk(int nNpcId) => Manager.FishingDialog(nNpcId);
}

public class CsQuestKindGuildFoodWareHouse()
    : CsQuestKindGuildVisit(EnQuestType.GuildFoodWareHouse, EnAutoStateType.GuildFoodWareHouse, EnGuildPlayState.FoodWareHouse)
{
    public override CsGuildTerritoryNpc? Islander => Data.GuildFoodWarehouse?.GuildTerritoryNpc;
}

public class CsQuestKindGuildFishing()
    : CsQuestKindGuildVisit(EnQuestType.GuildFishing, EnAutoStateType.GuildFishing, EnGuildPlayState.Fishing)
{
    /// <summary>
    /// The NPC is looked up by a configured number in the guild's territory, so there is none as
    /// long as the territory is missing.
    /// </summary>
    public override CsGuildTerritoryNpc? Islander =>
        CsGuildManager.GuildTerritory?.GetGuildTerritoryNpc(CsGameConfig.Instance.GuildBlessingGuildTerritoryNpcId);

    /// <summary>A hero who was led to the pond with bait in use wants to fish, not to talk.</summary>
    public override void Talk(int nNpcId)
    {
        // Both numbers must be set: with bait but no FinshingBoxNo, or the other way round, the
        // hero only talks.
        if (CsFishingQuestManager.Instance is { BaitItemId: not 0, FinshingBoxNo: not 0 } fishing)
            fishing.ArrivalNpcDialog();
        else
            base.Talk(nNpcId);
    }
}
