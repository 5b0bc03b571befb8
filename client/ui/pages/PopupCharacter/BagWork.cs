namespace Mrvn;

/// <summary>
/// A workplace beside the bag, in place of the hero. While it is open, the bag shows only items that can be used here, and clicking one
/// adds it.
/// </summary>
public abstract class BagWork : Popup, IBagMode
{
    CsInventory m_bag;

    public static T Open<T>(string strTemplate, CsInventory bag) where T : BagWork
    {
        var work = Open<T>("GUI/PopupCharacter/" + strTemplate, bag, "BagWork")!;
        work.m_bag = bag;
        Hub.OnEventVisibleSection(false);
        return work;
    }

    /// <summary>Whether the bag works for this place right now. If not, clicking an item opens its details.</summary>
    public virtual bool IsTaking => true;

    public bool IsPicky => true;

    public abstract bool Fits(CsInventorySlot slot);
    public abstract bool IsChosen(CsInventorySlot slot);
    protected abstract void Choose(CsInventorySlot slot);

    public void Press(CsInventorySlot slot)
    {
        if (IsChosen(slot))
            return;
        Choose(slot);
        DrawBoth();
    }

    protected void DrawBoth()
    {
        Redraw();
        m_bag.Refresh();
    }

    protected override void OnFinalize()
    {
        base.OnFinalize();
        if (m_bag == null)
            return;
        m_bag.Refresh();
        Hub.OnEventVisibleSection(true);
    }

    protected static void Add(ChosenSlots chosen, CsInventorySlot slot, string strFullKey)
    {
        if (!chosen.Add(slot))
            Hub.OnEventToastMessage(EnToastType.Normal, Text(strFullKey));
    }

    /// <summary>Shows the selected items. Clicking one removes it.</summary>
    protected void DrawChosen(Node list, ChosenSlots chosen)
    {
        foreach (var (frame, slot) in list.Children.Zip(chosen.Places))
        {
            var picture = frame.Get("ItemSlot");
            picture.Active = slot != null;
            if (slot == null)
                continue;
            ((CsPopupItemInfo.Thing)slot).DrawSlot(picture);
            UI.SetButton(picture, () =>
            {
                chosen.Remove(slot);
                DrawBoth();
            });
        }
    }
}
