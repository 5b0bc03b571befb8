/*
 * Names the interface's sound effects, from button clicks and gear upgrades to level-ups and
 * completed quests, numbered from Button at 0.
 */
namespace Mrvn;

public enum EnUISoundType
{
    Button, ToggleGroup, Toggle, MaingearEnchanting, MaingearReinforceFail, MaingearReinforceSuccess, MaingearTransition,
    SkillLevelup, SubgearRuneEquip, SubgearRuneUnEquip, SubgearSoulstoneEquip, SubgearSoulstoneUnEquip, SubgearUpgrade,
    BattlePowerUp, BattlePowerDown, CharacterLevelUp, PowerCounting, Weapon, Armor, Ring, Gold, Item, ReleaseWeapon,
    ReleaseArmor, ReleaseSubGear, QuestComplete,
}
