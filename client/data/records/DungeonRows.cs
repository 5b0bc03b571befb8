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

/// <summary>A level or a quest that the hero must have behind it.</summary>
public interface IRequirement
{
    int RequiredConditionType { get; }
    int RequiredHeroLevel { get; }
    int RequiredMainQuestNo { get; }
}

/// <summary>How many heroes play together.</summary>
public interface IDungeonForSeveral
{
    int EnterMinMemberCount { get; }
    int EnterMaxMemberCount { get; }
}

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

partial class CsMainQuestDungeon : IDungeonWithRevival;
partial class CsStoryDungeon : IDungeonWithRevival;
partial class CsExpDungeon : IDungeonWithRevival;
partial class CsGoldDungeon : IDungeonWithRevival;
partial class CsOsirisRoom : IDungeonRun;
partial class CsArtifactRoom : IDungeonRun, IRequirement, IDungeonTarget;
partial class CsFieldOfHonor : IDungeonRun, IRequirement, IDungeonTarget;
partial class CsProofOfValor : IDungeonRun, IRequirement, IDungeonTarget;
partial class CsWisdomTemple : IDungeonRun, IRequirement, IDungeonTarget { string IDungeonTarget.TargetTitle => BossMonsterTargetTitle; string IDungeonTarget.TargetContent => BossMonsterTargetContent; }
partial class CsEliteDungeon : IDungeonWithRevival, IDungeonTarget;
partial class CsBiographyQuestDungeon : IDungeonWithRevival;
partial class CsUndergroundMaze : IDungeon, IRequirement, IDungeonTarget;
partial class CsFearAltar : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsAncientRelic : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsSoulCoveter : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsDragonNest : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsRuinsReclaim : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsInfiniteWar : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsWarMemory : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsWarMemoryWave : IDungeonTarget { string IDungeonTarget.TargetTitle => ""; string IDungeonTarget.TargetContent => ""; }
partial class CsTradeShip : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsAnkouTomb : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonTarget;

/// <summary>Its one value is a level or a quest.</summary>
partial class CsTeamBattlefield : IDungeonWithRevival, IRequirement, IDungeonTarget
{
    int IRequirement.RequiredHeroLevel => m_nRequiredConditionValue;
    int IRequirement.RequiredMainQuestNo => m_nRequiredConditionValue;
}

partial class CsExpDungeonDifficulty : IRequirement;

partial class CsRuinsReclaimOpenSchedule : IOpenHours;
partial class CsInfiniteWarOpenSchedule : IOpenHours;
partial class CsWarMemorySchedule : IOpenHours;
partial class CsTradeShipSchedule : IOpenHours;
partial class CsAnkouTombSchedule : IOpenHours;

partial class CsMainQuestDungeonStep : IDungeonTarget;
partial class CsStoryDungeonStep : IDungeonTarget;
partial class CsExpDungeonDifficultyWave : IDungeonTarget;
partial class CsGoldDungeonStepWave : IDungeonTarget, IDungeonGuide;
partial class CsSoulCoveterDifficultyWave : IDungeonTarget, IDungeonGuide;
partial class CsAncientRelicStep : IDungeonTarget, IDungeonGuide;
partial class CsRuinsReclaimStep : IDungeonTarget;
partial class CsDragonNestStep : IDungeonTarget, IDungeonGuide;
partial class CsTradeShipStep : IDungeonTarget;
partial class CsFearAltarStage : IDungeonTarget;
partial class CsBiographyQuestDungeonWave : IDungeonTarget;
