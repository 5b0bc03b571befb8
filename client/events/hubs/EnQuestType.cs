namespace Mrvn;

/// <summary>The entries of the quest panel. Their names are part of the keys under which the player's choice to hide one is stored.</summary>
public enum EnQuestType
{
    MainQuest, ThreatOfFarm, BountyHunter, DailyQuest01, DailyQuest02, DailyQuest03, WeeklyQuest,
    GuildAlter, GuildFarm, GuildMission, GuildAlterDefence, GuildSupplySupport, GuildHunting,
    SecretLetter, MysteryBox, DimensionRaid, HolyWar, SupplySupport, Dungeon, TrueHero,
    SubQuest, Biography, CreatureFarm, JobChange, Fishing, GuildFoodWareHouse, GuildFishing,
}
