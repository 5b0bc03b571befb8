namespace Mrvn;

// What the game data's rows of dungeons have in common, so that pages can show them without knowing the kind.

public interface IDungeon
{
    string Name { get; }
}

/// <summary>A dungeon with a start and an end. Its times are in seconds.</summary>
public interface IDungeonRun : IDungeon
{
    int StartDelayTime { get; }
    int LimitTime { get; }
    int ExitDelayTime { get; }
}

/// <summary>How long dead heroes wait before they may revive.</summary>
public interface IDungeonWithRevival : IDungeonRun
{
    int SafeRevivalWaitingTime { get; }
}

/// <summary>Several heroes play it together, and search for each other first.</summary>
public interface IDungeonForSeveral;

/// <summary>Opening hours, in seconds since midnight.</summary>
public interface IOpenHours
{
    int StartTime { get; }
    int EndTime { get; }
}

/// <summary>The objective of a step or a wave.</summary>
public interface IDungeonTarget
{
    string TargetTitle { get; }
    string TargetContent { get; }
}

/// <summary>What an NPC tells the hero at the beginning of a step.</summary>
public interface IDungeonGuide
{
    string GuideTitle { get; }
    string GuideContent { get; }
    string GuideImageName { get; }
}
