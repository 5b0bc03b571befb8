namespace Mrvn;

// The kinds that the events carry.

public enum EnTimerModalType { GuildModal, PartyModal, NationModal, FriendModal }

public enum EnToastType { Normal = 1, Error, ChangeAreaDungeon, ChangeAreaContinent, ChangeBattlePower, SkillOpen, ContentOpen }

public enum EnDamageTextType { None, Blocked, Critical, Penetration, Immortal }

public enum EnNationWarPlayerState { None, Offense, Defense }

public enum EnBattleMode { None = 1, Auto, Manual }

/// <summary>Camera2D looks down at a slant.</summary>
public enum EnCameraMode { CameraAuto = 1, Camera3D, Camera2D }

public enum EnQuestCategoryType { MainQuest, JobQuest, SubQuest, BiographyQuest, CommonQuest, DailyQuest, WeeklyQuest, GuildQuest, NationQuest }

/// <summary>The entries of the quest panel. Their names are part of the keys under which the player's choice to hide one is stored.</summary>
public enum EnQuestType
{
    MainQuest, ThreatOfFarm, BountyHunter, DailyQuest01, DailyQuest02, DailyQuest03, WeeklyQuest,
    GuildAlter, GuildFarm, GuildMission, GuildAlterDefence, GuildSupplySupport, GuildHunting,
    SecretLetter, MysteryBox, DimensionRaid, HolyWar, SupplySupport, Dungeon, TrueHero,
    SubQuest, Biography, CreatureFarm, JobChange, Fishing, GuildFoodWareHouse, GuildFishing,
}

/// <summary>What the hero does by itself.</summary>
public enum EnAutoStateType
{
    None, MainQuest, Move, Battle, Hunter, SecretLetter, MysteryBox, DimensionRaid, Fishing, ThreatOfFarm, HolyWar, SupplySupport,
    GuildMission, GuildAlter, GuildFarm, GuildFoodWareHouse, GuildSupplySupport, GuildHunting, GuildFishing, NationWar, GuildAlterDefence,
    DailyQuest01, DailyQuest02, DailyQuest03, WeeklyQuest, TrueHero, TrueHeroTaunted, SubQuest, FindingPath, Biography, CreatureFarm, JobChange,
}

public enum EnDungeonPlay
{
    None, MainQuest, Story, Exp, Gold, UndergroundMaze, ArtifactRoom, AncientRelic, FieldOfHonor, SoulCoveter, Elite, ProofOfValor,
    WisdomTemple, RuinsReclaim, InfiniteWar, FearAltar, WarMemory, OsirisRoom, Biography, DragonNest, AnkouTomb, TradeShip, TeamBattlefield,
}

/// <summary>How a hero comes onto a floor of the underground maze.</summary>
public enum EnDungeonEnterType { InitEnter, Revival, Portal, Transmission }
