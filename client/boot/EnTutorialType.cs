/*
 * Numbers the kinds of tutorial; 5 is not assigned.
 */
namespace Mrvn;

public enum EnTutorialType
{
    OpenContents,
    FirstStart,
    Attainment,
    Cart,
    MainGearEnchant,
    Dialog = 6,
    Interaction,
}
