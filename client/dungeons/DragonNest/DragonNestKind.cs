namespace Mrvn;

/// <summary>The dragon's nest.</summary>
sealed class DragonNestKind() : CsDungeonKind(EnDungeon.DragonNest, EnSubMenu.PartyDungeon, (int)EnPartyDungeonType.DragonNest)
{
    public override IDungeon? Row => Data.DragonNest;
    public override string Info => Text("A144_TXT_00002");
    public override (string Caption, string Heroes)? Company =>
        (Text("PUBLIC_DUN_RECC"), Text("A144_TXT_00015", Data.DragonNest!.EnterMinMemberCount, Data.DragonNest!.EnterMaxMemberCount));
    public override bool HasTeamSwitch => true;
    public override CsItem? Ticket => Data.DragonNest!.EnterRequiredItem;

    /// <summary>The server sends the remaining time, because a hero may join a run that has already begun.</summary>
    public override int? LimitTime() => (int)Manager.MultiDungeonRemainingLimitTime;
    public override string Description => Data.DragonNest!.Description;
    public override IDungeonTarget? Target => Manager.DragonNestStep;
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.DragonNest!.DragonNestAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    /// <summary>Entering requires a horn.</summary>
    public override bool CanEnter(int nStage) => (Ticket == null || HasTicket) && base.CanEnter(nStage);

    public override (string?, string?) Area => (Text("A144_TXT_00016"), Title);
}

// Interfaces of its game data.
partial class CsDragonNest : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsDragonNestStep : IDungeonTarget, IDungeonGuide;
