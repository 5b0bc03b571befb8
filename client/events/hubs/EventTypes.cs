namespace Mrvn;

// Types used by the events.

public enum EnTimerModalType { GuildModal, PartyModal, NationModal, FriendModal }

public enum EnDamageTextType { None, Blocked, Critical, Penetration, Immortal }

public enum EnNationWarPlayerState { None, Offense, Defense }

/// <summary>Camera2D looks down at an angle.</summary>
public enum EnCameraMode { CameraAuto = 1, Camera3D, Camera2D }

public enum EnQuestCategoryType
{
    MainQuest,
    JobQuest,
    SubQuest,
    BiographyQuest,
    CommonQuest,
    DailyQuest,
    WeeklyQuest,
    GuildQuest,
    NationQuest,
}

/// <summary>How a hero enters a floor of the underground maze.</summary>
public enum EnDungeonEnterType { InitEnter, Revival, Portal, Transmission }
