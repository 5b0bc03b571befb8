namespace Mrvn;

// What the rows of dungeons have in common, so that pages can show them without knowing the kind.

public interface IDungeon
{
    string Name { get; }
}

/// <summary>A dungeon that is played from a start to an end, in seconds.</summary>
public interface IDungeonRun : IDungeon
{
    int StartDelayTime { get; }
    int LimitTime { get; }
    int ExitDelayTime { get; }
}

/// <summary>How long the fallen wait before they may get up.</summary>
public interface IDungeonWithRevival : IDungeonRun
{
    int SafeRevivalWaitingTime { get; }
}

/// <summary>Heroes play it together, and search for each other first.</summary>
public interface IDungeonForSeveral;

/// <summary>When something is open, in seconds of the day.</summary>
public interface IOpenHours
{
    int StartTime { get; }
    int EndTime { get; }
}

/// <summary>What a step or a wave asks of the hero.</summary>
public interface IDungeonTarget
{
    string TargetTitle { get; }
    string TargetContent { get; }
}

/// <summary>What somebody says to the hero at the beginning of a step.</summary>
public interface IDungeonGuide
{
    string GuideTitle { get; }
    string GuideContent { get; }
    string GuideImageName { get; }
}
