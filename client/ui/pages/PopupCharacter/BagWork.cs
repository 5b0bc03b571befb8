namespace Mrvn;

/// <summary>
/// A place of work beside the bag, where else the hero stands. While it is open, the bag shows what can be used here, and a press
/// there lays it out or puts it back.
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

    /// <summary>Whether the bag serves this place now. If not, a press there tells about the thing.</summary>
    public virtual bool IsTaking => true;

    public bool IsPicky => true;     // at work, only what fits is of interest

    public abstract bool Fits(CsInventorySlot slot);
    public abstract bool IsChosen(CsInventorySlot slot);
    protected abstract void Choose(CsInventorySlot slot);

    public void Press(CsInventorySlot slot)
    {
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

    /// <summary>Lays a thing out or puts it back.</summary>
    protected static void Toggle(ChosenSlots chosen, CsInventorySlot slot, string strFullKey)
    {
        if (chosen.Contains(slot))
            chosen.Remove(slot);
        else if (!chosen.Add(slot))
            Hub.OnEventToastMessage(EnToastType.Normal, Text(strFullKey));
    }

    /// <summary>What is laid out. A press puts it back.</summary>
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
