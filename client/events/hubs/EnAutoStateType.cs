/*
 * Numbers the automatic activities consecutively from None = 0, so an entry inserted in the middle
 * shifts the value of each one after it.
 */
namespace Mrvn;

/// <summary>What the hero is doing automatically.</summary>
public enum EnAutoStateType
{
    None, MainQuest, Move, Battle, Hunter, SecretLetter, MysteryBox, DimensionRaid, Fishing, ThreatOfFarm, HolyWar, SupplySupport,
    GuildMission, GuildAlter, GuildFarm, GuildFoodWareHouse, GuildSupplySupport, GuildHunting, GuildFishing, NationWar, GuildAlterDefence,
    DailyQuest01,
    DailyQuest02,
    DailyQuest03,
    WeeklyQuest,
    TrueHero,
    TrueHeroTaunted,
    SubQuest,
    FindingPath,
    Biography,
    CreatureFarm,
    JobChange,
}
