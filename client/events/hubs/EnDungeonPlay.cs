/*
 * Numbers the kinds of dungeon in order from None = 0, the default value.
 */
namespace Mrvn;

public enum EnDungeonPlay
{
    None, MainQuest, Story, Exp, Gold, UndergroundMaze, ArtifactRoom, AncientRelic, FieldOfHonor, SoulCoveter, Elite, ProofOfValor,
    WisdomTemple, RuinsReclaim, InfiniteWar, FearAltar, WarMemory, OsirisRoom, Biography, DragonNest, AnkouTomb, TradeShip, TeamBattlefield,
}
