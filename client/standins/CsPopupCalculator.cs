namespace Mrvn;

/// <summary>Asks how many of something the player wants to buy.</summary>
public abstract class CsPopupCalculator : CsUIView
{
    public abstract event Delegate<int>? EventBuyItem;
    public abstract event Delegate? EventCloseCalculator;
    public abstract void DisplayItem(CsItem csItem, bool bOwned, int nPrice, EnResourceType enResourceType, int nResourceItemId);
}
