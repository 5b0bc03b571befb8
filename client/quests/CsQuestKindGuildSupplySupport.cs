/*
 * Runs the guild's supply cart quest from acceptance to hand-in, holding no state of its own: each
 * property reads the guild manager or the cart manager afresh. RoleOf decides what an NPC means to
 * the hero at this moment, and TalkWith turns that role into a dialogue that carries the request
 * to send. The manager's completion and failure events end the quest through StopForGood.
 */
namespace Mrvn;

/// <summary>The guild's supply cart.</summary>
public class CsQuestKindGuildSupplySupport : CsQuestKindGuild
{
    public CsQuestKindGuildSupplySupport()
        : base(EnQuestType.GuildSupplySupport, EnAutoStateType.GuildSupplySupport, EnGuildPlayState.SupplySupport)
    {
        Manager.EventGuildSupplySupportQuestComplete += OnComplete;
        Manager.EventGuildSupplySupportQuestFail += StopForGood;
        // RoleOf depends on whether the hero rides the cart, so getting on or off changes what the
        // NPCs offer.
        CsCartManager.Instance.EventMyHeroRidingCartChanged += OnChange;
    }

    void OnComplete(bool bLevelUp, long lAcquiredExp)
    {
        CheerUp(bLevelUp, lAcquiredExp);
        StopForGood();
    }

    static CsGuildSupplySupportQuest? Quest => CsGuildManager.GuildSupplySupportQuest;
    public override Color? TimeColor => Hurries;

    static bool IsOn => Manager.GuildSupplySupportState == EnGuildSupplySupportState.Accepted;
    static bool IsDriving => CsCartManager.Instance.IsMyHeroRidingCart;

    /// <summary>
    /// A running quest gives no reason, even when CanSupply is false. Otherwise a guild grade that
    /// permits the quest gets the 00102 text, while a grade without the permission, or no grade at
    /// all, gets 00101.
    /// </summary>
    public override string? WhyNot =>
        IsOn || Manager.CanSupply
            ? null
            : Text(Manager.MyGuildMemberGrade is { GuildSupplySupportQuestEnabled: true } ? "A72_ERROR_00102" : "A72_ERROR_00101");

    public override IEnumerable<CsQuestEntry> Running => !IsOn || Quest is not { } quest ? [] :
    [
        new(0, Text("A38_TXT_01007", quest.Name), Text("A12_TXT_01002", quest.CompletionNpc?.Name))
        {
            // The remaining time is a moment on the Time.Real clock, not a duration: 900 at clock
            // 840 shows 60, and at 910 it shows 0 instead of -10. The contribution points are
            // filtered out here, though the dialogues show them.
            Goal = quest.Name,
            Description = quest.Description,
            Time = Math.Max(0, Manager.GuildSupplySupportQuestRemainingTime - Time.Real),
            Rewards = new([.. Rewards.Amounts.Where(reward => reward.Kind != EnQuestReward.GuildMoralPoint)]),
        },
    ];

    static CsQuestRewards Rewards => new(
        (EnQuestReward.Exp, Quest?.GetGuildSupplySupportQuestReward(Data.MyHeroInfo!.Level)?.ExpReward?.Value ?? 0),
        (EnQuestReward.GuildMoralPoint, Quest?.CompletionGuildContributionPointReward?.Value ?? 0),
        (EnQuestReward.GuildFund, Quest?.GuildFundReward?.Value ?? 0),
        (EnQuestReward.GuildBuildingPoint, Quest?.GuildBuildingPointReward?.Value ?? 0)
    );

    /// <summary>
    /// The completion NPC takes the cart back only while the hero is riding it; on foot the role is
    /// None and TalkWith returns null.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) => IsOn && IsDriving && nNpcId == Quest?.CompletionNpc?.NpcId ? EnQuestRole.TakesBack
        : !IsOn && nNpcId == Quest?.StartNpc?.NpcId && Manager.CanSupply ? EnQuestRole.Gives : EnQuestRole.None;

    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.TakesBack => new([new(nNpcId, Quest!.CompletionDialogue)], Rewards, Manager.SendGuildSupplySupportQuestComplete)
        {
            Title = Quest.Name,
            Done = true,
        },
        EnQuestRole.Gives => new([new(nNpcId, Quest!.StartDialogue)], Rewards, Manager.SendGuildSupplySupportQuestAccept)
        {
            Title = Quest.Name,
        },
        _ => null,
    };
}
