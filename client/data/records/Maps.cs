namespace Mrvn;

/// <summary>A place that has a map: the corner where it begins and how far it goes, in metres.</summary>
public interface IMapPlace
{
    string Name { get; }
    float X { get; }
    float Z { get; }
    float XSize { get; }
    float ZSize { get; }
}

/// <summary>The place of a dungeon.</summary>
public interface IDungeonPlace : IMapPlace
{
    string SceneName { get; }
}

public partial class CsContinent : IMapPlace;
public partial class CsGuildTerritory : IMapPlace { public string Name => CsConfiguration.Instance.GetString("A67_TXT_00001"); }
public partial class CsMainQuestDungeon : IDungeonPlace;
public partial class CsStoryDungeon : IDungeonPlace;
public partial class CsExpDungeon : IDungeonPlace;
public partial class CsGoldDungeon : IDungeonPlace;
public partial class CsUndergroundMaze : IDungeonPlace;
public partial class CsArtifactRoom : IDungeonPlace;
public partial class CsAncientRelic : IDungeonPlace;
public partial class CsFieldOfHonor : IDungeonPlace;
public partial class CsSoulCoveter : IDungeonPlace;
public partial class CsEliteDungeon : IDungeonPlace;
public partial class CsProofOfValor : IDungeonPlace;
public partial class CsWisdomTemple : IDungeonPlace;
public partial class CsRuinsReclaim : IDungeonPlace;
public partial class CsInfiniteWar : IDungeonPlace;
public partial class CsFearAltarStage : IDungeonPlace;
public partial class CsWarMemory : IDungeonPlace;
public partial class CsOsirisRoom : IDungeonPlace;
public partial class CsBiographyQuestDungeon : IDungeonPlace;
public partial class CsDragonNest : IDungeonPlace;
public partial class CsAnkouTomb : IDungeonPlace;
public partial class CsTradeShip : IDungeonPlace;
