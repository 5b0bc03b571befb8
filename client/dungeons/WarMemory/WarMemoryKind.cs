/*
 * Describes war memory to the shared dungeon screens: free plays, ticket, opening hours, rewards
 * and the texts shown during a run. Game data comes from Data.WarMemory, while the target and work
 * text follow the manager's current wave and interaction. Apart from Row, members that read the
 * game data expect it to be loaded.
 */
namespace Mrvn;

/// <summary>The memory of a war.</summary>
sealed class WarMemoryKind() : CsDungeonKind(EnDungeon.WarMemory, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.WarMemory)
{
    public override IDungeon? Row => Data.WarMemory;
    /// <summary>
    /// Free plays left and their total, never below zero on the left: with 3 free entries and 4
    /// plays this gives (0, 3).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (Math.Max(0, Data.WarMemory!.FreeEnterCount - Data.WarMemory!.FreePlayCount), Data.WarMemory!.FreeEnterCount);
    public override CsItem? Ticket => Data.GetItem(Data.WarMemory!.EnterRequiredItemId);
    public override IEnumerable<IOpenHours> Hours => Data.WarMemory!.WarMemoryScheduleList;
    public override string Info => NextHoursText;
    public override string Description => Data.WarMemory!.Description;
    public override IDungeonTarget? Target => Manager.WarMemoryWave;
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.WarMemory!.WarMemoryAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    public override (string?, string?) Area => (Text("A121_TXT_00006"), Title);
    /// <summary>
    /// Null when there is no wave, or when the wave has no object with the id being used.
    /// </summary>
    public override string? WorkText => Manager.WarMemoryWave?.GetTransformationObject(Manager.InteractionObjectId)?.ObjectInteractionText;
    public override void StopWork() => CsDungeonManager.WarMemoryObjectInteractionCancel();

    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) => board.WarMemoryTexts;
}

// Interfaces of its game data.
partial class CsWarMemory : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsWarMemoryWave : IDungeonTarget { string IDungeonTarget.TargetTitle => ""; string IDungeonTarget.TargetContent => ""; }
partial class CsWarMemorySchedule : IOpenHours;
