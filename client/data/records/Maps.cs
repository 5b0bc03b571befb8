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

public partial class CsContinent : IMapPlace;
public partial class CsGuildTerritory : IMapPlace { public string Name => CsConfiguration.Instance.GetString("A67_TXT_00001"); }
public partial class CsMainQuestDungeon : IMapPlace;
public partial class CsStoryDungeon : IMapPlace;
public partial class CsExpDungeon : IMapPlace;
public partial class CsGoldDungeon : IMapPlace;
public partial class CsUndergroundMaze : IMapPlace;
public partial class CsArtifactRoom : IMapPlace;
public partial class CsAncientRelic : IMapPlace;
public partial class CsFieldOfHonor : IMapPlace;
public partial class CsSoulCoveter : IMapPlace;
public partial class CsEliteDungeon : IMapPlace;
public partial class CsProofOfValor : IMapPlace;
public partial class CsWisdomTemple : IMapPlace;
public partial class CsRuinsReclaim : IMapPlace;
public partial class CsInfiniteWar : IMapPlace;
public partial class CsFearAltarStage : IMapPlace;
public partial class CsWarMemory : IMapPlace;
public partial class CsOsirisRoom : IMapPlace;
public partial class CsBiographyQuestDungeon : IMapPlace;
public partial class CsDragonNest : IMapPlace;
public partial class CsAnkouTomb : IMapPlace;
public partial class CsTradeShip : IMapPlace;
