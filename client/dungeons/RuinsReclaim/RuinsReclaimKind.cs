/*
 * Describes the ruins to the code shared by all dungeons, by overriding the members of
 * CsDungeonKind. Fixed facts such as rewards, hours and ticket come from the game data, while
 * target and work text follow the manager's current step and wave. Row may be null, but the other
 * members that read the data expect it to be loaded.
 */
namespace Mrvn;

/// <summary>The ruins.</summary>
sealed class RuinsReclaimKind()
    : CsDungeonKind(EnDungeon.RuinsReclaim, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.RuinsReclaim)
{
    public override IDungeon? Row => Data.RuinsReclaim;
    /// <summary>
    /// Free entries left and free entries in all, never below zero: 3 free and 2 played give (1,
    /// 3), 3 free and 4 played give (0, 3).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (Math.Max(0, Data.RuinsReclaim!.FreeEnterCount - Data.RuinsReclaim!.FreePlayCount), Data.RuinsReclaim!.FreeEnterCount);
    public override CsItem? Ticket => Data.RuinsReclaim!.EnterRequiredItem;
    public override IEnumerable<IOpenHours> Hours => Data.RuinsReclaim!.RuinsReclaimOpenScheduleList;
    public override string Info => NextHoursText;
    public override string Description => Data.RuinsReclaim!.Description;
    public override IDungeonTarget? Target => Manager.RuinsReclaimStep;
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.RuinsReclaim!.RuinsReclaimAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    public override (string?, string?) Area => (Text("A110_TXT_00010"), Title);

    /// <summary>
    /// Decides where WorkText looks: in a step of this type by the manager's ArrangeNo among the
    /// arranged objects, otherwise by wave among the wave skills, with 0 when no wave is running.
    /// Without a step the text is null.
    /// </summary>
    const int c_nObjectStep = 2;

    /// <summary>For chests, or for objects that lift a curse.</summary>
    public override string? WorkText =>
        Manager.RuinsReclaimStep is { Type: c_nObjectStep } step
            ? step.GetRuinsReclaimObjectArrange(Manager.ArrangeNo)?.ObjectInteractionText
        : Manager.RuinsReclaimStep?.GetRuinsReclaimStepWaveSkill(Manager.RuinsReclaimStepWave?.WaveNo ?? 0)?.ObjectInteractionText;

    public override void StopWork() => CsDungeonManager.SendRuinsReclaimObjectInteractionCancel();
}

// Interfaces of its game data.
partial class CsRuinsReclaim : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsRuinsReclaimOpenSchedule : IOpenHours;
partial class CsRuinsReclaimStep : IDungeonTarget;
