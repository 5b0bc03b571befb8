/*
 * Leaves it to a subclass to display a hero, or to handle null.
 */
namespace Mrvn;

public abstract class CsPopupViewOtherUsers : CsPopupSub
{
    public abstract void DisplaySetting(CsHeroInfo? csHeroInfo);
}
