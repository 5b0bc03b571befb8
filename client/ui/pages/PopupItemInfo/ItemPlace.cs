namespace Mrvn;

/// <summary>Where the player clicked an item. This decides where the popup opens and which actions it offers.</summary>
public sealed record ItemPlace(
    EnPopupItemInfoPositionType Position,
    bool ButtonOn = false,
    EnItemLocationType Location = EnItemLocationType.None
)
{
    /// <summary>For rewards, shop goods and items posted by others: no actions.</summary>
    public static readonly ItemPlace Shown = new(EnPopupItemInfoPositionType.Center);

    public static readonly ItemPlace Bag = new(EnPopupItemInfoPositionType.Right, ButtonOn: true);
    public static readonly ItemPlace BagAtWarehouse = new(EnPopupItemInfoPositionType.Right, Location: EnItemLocationType.Inventory);
    public static readonly ItemPlace Warehouse = new(EnPopupItemInfoPositionType.Left, Location: EnItemLocationType.Warehouse);
    public static readonly ItemPlace Worn = new(EnPopupItemInfoPositionType.Left, ButtonOn: true);
    public static readonly ItemPlace OtherHero = new(EnPopupItemInfoPositionType.Left);
}
