namespace Mrvn;

/// <summary>The entries of the quest panel. Their names are part of the keys that store which ones the player has hidden.</summary>
public enum EnQuestType
{
    MainQuest, ThreatOfFarm, BountyHunter, DailyQuest01, DailyQuest02, DailyQuest03, WeeklyQuest,
    GuildAlter, GuildFarm, GuildMission, GuildAlterDefence, GuildSupplySupport, GuildHunting,
    SecretLetter, MysteryBox, DimensionRaid, HolyWar, SupplySupport, Dungeon, TrueHero,
    SubQuest, Biography, CreatureFarm, JobChange, Fishing, GuildFoodWareHouse, GuildFishing,
}
