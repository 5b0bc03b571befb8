/*
 * Defines how callers fill an information popup for gear, creature cards or items and learn that
 * it was closed. The overload of DisplayType follows from the kind of thing shown.
 */
namespace Mrvn;

public enum EnPopupItemInfoPositionType { Left, Right, Center }
public enum EnItemLocationType { None, Inventory, Warehouse }

public abstract class CsPopupItemInfo : CsUIView
{
    /// <summary>
    /// Passes a position, so a listener with popups on both sides can tell them apart.
    /// </summary>
    public abstract event Delegate<EnPopupItemInfoPositionType>? EventClosePopupItemInfo;
    public abstract void DisplayType(EnPopupItemInfoPositionType enPosition, CsMainGear csMainGear, bool bButtonOn);
    public abstract void DisplayType(EnPopupItemInfoPositionType enPosition, CsSubGear csSubGear, bool bButtonOn);
    public abstract void DisplayType(EnPopupItemInfoPositionType enPosition, CsCreatureCard csCreatureCard, bool bButtonOn);
    public abstract void DisplayType(EnPopupItemInfoPositionType enPosition, CsItem csItem, int nCount, bool bOwned, int nInventoryIndex, bool bButtonOn, bool bRecommend, EnItemLocationType enLocation, int nSelected);
}
