namespace Mrvn;

/// <summary>The infinite war.</summary>
sealed class InfiniteWarKind() : CsDungeonKind(EnDungeon.InfiniteWar, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.InfiniteWar)
{
    public override IDungeon? Row => Data.InfiniteWar;
    public override bool TakesParties => false; // friends would have to fight each other
    public override (int Left, int Most)? Plays =>
        (Math.Max(0, Data.InfiniteWar!.EnterCount - Data.InfiniteWar!.DailyPlayCount), Data.InfiniteWar!.EnterCount);
    public override int Stamina => Data.InfiniteWar!.RequiredStamina;
    public override IEnumerable<IOpenHours> Hours => Data.InfiniteWar!.InfiniteWarOpenScheduleList;
    public override string Info => NextHoursText;

    /// <summary>The server sends the remaining time, because a hero may join a run that has already begun.</summary>
    public override int? LimitTime() => (int)Manager.MultiDungeonRemainingLimitTime;
    public override bool HasEntry => false; // everybody is everybody's enemy: a panel shows the ranking instead
    public override string Description => Data.InfiniteWar!.Description;
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.InfiniteWar!.InfiniteWarAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    public override (string?, string?) Area => (Text("A112_TXT_00003"), Title);
    public override bool IsAgainstHeroes => true;
    public override bool WaitsForStart => true;
    public override bool HasBuffBoxes => true;

    /// <summary>The remaining time sent by the server includes the time before the start.</summary>
    public override float? TimeLeft => base.TimeLeft is { } flLeft ? Math.Min(flLeft, Data.InfiniteWar!.LimitTime) : null;
}

// Interfaces of its game data.
partial class CsInfiniteWar : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsInfiniteWarOpenSchedule : IOpenHours;
