namespace Mrvn;

/// <summary>Where the player has pressed a thing: where its popup stands, and what can be done with it there.</summary>
public sealed record ItemPlace(EnPopupItemInfoPositionType Position, bool ButtonOn = false, EnItemLocationType Location = EnItemLocationType.None)
{
    /// <summary>Rewards, goods, what others have posted: to read.</summary>
    public static readonly ItemPlace Shown = new(EnPopupItemInfoPositionType.Center);

    public static readonly ItemPlace Bag = new(EnPopupItemInfoPositionType.Right, ButtonOn: true);
    public static readonly ItemPlace BagAtWarehouse = new(EnPopupItemInfoPositionType.Right, Location: EnItemLocationType.Inventory);
    public static readonly ItemPlace Warehouse = new(EnPopupItemInfoPositionType.Left, Location: EnItemLocationType.Warehouse);
    public static readonly ItemPlace Worn = new(EnPopupItemInfoPositionType.Left, ButtonOn: true);
    public static readonly ItemPlace OtherHero = new(EnPopupItemInfoPositionType.Left);
}
