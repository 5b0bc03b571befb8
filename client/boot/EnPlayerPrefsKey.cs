namespace Mrvn;

/// <summary>The player's options, each stored under its name.</summary>
public enum EnPlayerPrefsKey
{
    CombatRange = 1,
    AutoPortion,
    AutoSkill2,
    AutoSkill3,
    AutoSkill4,
    AutoSkill5,
    BGM,
    EffectSound,
    UserViewLimit,
    UserViewFilter,
    BlockFriendInvitations = 13,
    BlockPartyInvitations,
    PushMessage,
    SmoothMode,
    Frame,
    Graphic,
    Effect,
    AutoNormalAttack,
}
