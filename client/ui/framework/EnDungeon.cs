namespace Mrvn;

/// <summary>The dungeon that the hero is in, in the order of <see cref="EnDungeonPlay"/>.</summary>
public enum EnDungeon
{
    None, MainQuestDungeon, StoryDungeon, ExpDungeon, GoldDungeon, UndergroundMaze, ArtifactRoom, AncientRelic,
    FieldOfHonor, SoulCoveter, EliteDungeon, ProofOfValor, WisdomTemple, RuinsReclaim, InfiniteWar, FearAltar, WarMemory,
    OsirisRoom, BiographyDungeon, DragonNest, AnkouTomb, TradeShip, TeamBattlefield,
}
