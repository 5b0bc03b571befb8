/*
 * Draws the warehouse as a grid of filled, free and locked cells and handles clicks on them. A
 * click on a locked cell goes through OfferPlaces to the purchase question, and Offer marks the
 * cells in question until that popup closes.
 */
namespace Mrvn;

/// <summary>The warehouse, shown beside the bag. Clicking a locked slot offers to buy all slots up to that one for gems.</summary>
public class CsWareHouse : CsPopupSub
{
    Template m_goItemSlot;
    Template m_goWarehouseSlot;

    /// <summary>How many slots are being offered for purchase.</summary>
    int m_nOffered;

    static int Capacity => Config.FreeWarehouseSlotCount + MyHero.PaidWarehouseSlotCount;

    protected override void InitializeUI() => Get<Node>("ImageWareHouseInfo").FindBelow<Label>()!.Text = Text("A113_TXT_00001");

    [Hears("EventWarehouseDeposit", "EventWarehouseWithdraw", "EventWarehouseSlotExtend")]
    protected override void Draw()
    {
        var (nOpen, nFree) = (Capacity, Capacity - MyHero.WarehouseSlotList.Count);
        GetLabel("ImageBack/TextWareHouseSlot").Text = Text(nFree > 0 ? "A113_TXT_01001" : "A113_TXT_01003", nFree);
        // The things keep the order of WarehouseSlotList, so a cell number is also an index into
        // this list.
        List<CsPopupItemInfo.Thing> listThing = [.. MyHero.WarehouseSlotList.Select(slot => (CsPopupItemInfo.Thing)slot)];
        // The price list has one entry for each purchasable slot.
        SlotGrid.On(Get<Node>("ImageBack/Scroll View/Viewport/Content")).Draw(m_goWarehouseSlot, m_goItemSlot, listThing,
            Config.FreeWarehouseSlotCount + Data.WarehouseSlotExtendRecipeList.Count,
            i => i < nOpen ? null : "", i => i >= nOpen && i < nOpen + m_nOffered, i => OnClickWarehouseSlot(listThing, i));
    }

    /// <summary>
    /// Filled cells show their item, free ones do nothing, and those from Capacity on are locked.
    /// With a capacity of 50, a click on cell 52 offers 3 slots.
    /// </summary>
    void OnClickWarehouseSlot(List<CsPopupItemInfo.Thing> listThing, int nCell)
    {
        if (nCell < listThing.Count)
            CsPopupItemInfo.Show(this, listThing[nCell], ItemPlace.Warehouse);
        else if (nCell >= Capacity)
            OfferPlaces(nCell - Capacity + 1);
    }

    void OfferPlaces(int nPlaces)
    {
        // Each slot has its own price, looked up by its number among the paid slots: with 10
        // bought and 3 wanted, entries 11, 12 and 13 are added up.
        var nDia = Enumerable
            .Range(MyHero.PaidWarehouseSlotCount + 1, nPlaces)
            .Sum(nPlace => Data.GetWarehouseSlotExtendRecipe(nPlace)?.Dia ?? 0);
        if (CsPopupInventoryExtend.Ask(this, nPlaces, nDia, CsCommandEventManager.Instance.SendWarehouseSlotExtend, () => Offer(0)))
            Offer(nPlaces);
    }

    void Offer(int nPlaces)
    {
        m_nOffered = nPlaces;
        Redraw();
    }
}
