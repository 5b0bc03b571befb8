namespace Mrvn;

/// <summary>Hears the beginning of every step and wave, of all kinds of dungeons that have some.</summary>
public sealed class HearsRunStepAttribute() : HearsAttribute(
    "EventMainQuestDungeonStepStart", "EventStoryDungeonStepStart", "EventExpDungeonWaveStart", "EventGoldDungeonWaveStart", "EventAncientRelicStepStart",
    "EventSoulCoveterWaveStart", "EventWisdomTempleStepStart", "EventRuinsReclaimStepStart", "EventFearAltarWaveStart", "EventWarMemoryWaveStart",
    "EventOsirisRoomWaveStart", "EventBiographyQuestDungeonWaveStart", "EventDragonNestStepStart", "EventAnkouTombWaveStart", "EventTradeShipStepStart");

/// <summary>Hears the start of the dungeons that are one single fight.</summary>
public sealed class HearsRunStartAttribute() : HearsAttribute(
    "EventArtifactRoomStart", "EventFieldOfHonorStart", "EventEliteDungeonStart", "EventProofOfValorStart", "EventInfiniteWarStart");

/// <summary>Hears the hero's arrival in every dungeon.</summary>
public sealed class HearsDungeonEnterAttribute() : HearsAttribute(
    "EventMainQuestDungeonEnter", "EventStoryDungeonEnter", "EventExpDungeonEnter", "EventGoldDungeonEnter", "EventUndergroundMazeEnter", "EventArtifactRoomEnter",
    "EventAncientRelicEnter", "EventFieldOfHonorChallenge", "EventSoulCoveterEnter", "EventEliteDungeonEnter", "EventProofOfValorEnter", "EventWisdomTempleEnter",
    "EventRuinsReclaimEnter", "EventInfiniteWarEnter", "EventFearAltarEnter", "EventWarMemoryEnter", "EventOsirisRoomEnter", "EventBiographyQuestDungeonEnter",
    "EventDragonNestEnter", "EventAnkouTombEnter", "EventTradeShipEnter");

/// <summary>
/// Hears what happens in the searches for companions, of all kinds, by the ends of the events' names: "Start". Into the infinite war everybody goes
/// alone, not as a party.
/// </summary>
public sealed class HearsMatchingAttribute(params string[] what) : HearsAttribute(
    [.. from strKind in s_kinds from strWhat in what where (strKind, strWhat) != ("InfiniteWar", "RoomPartyEnter") select $"Event{strKind}Matching{strWhat}"])
{
    static readonly string[] s_kinds = ["AncientRelic", "SoulCoveter", "RuinsReclaim", "InfiniteWar", "FearAltar", "WarMemory", "DragonNest", "AnkouTomb", "TradeShip"];
}
