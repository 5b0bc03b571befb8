/*
 * Adds a mode to the bag in which clicks mark items, and one button then deposits them together. A
 * non-null m_storing means the mode is on; BeginStoring switches it and redraws. The selection
 * keeps slot objects and checks them against the bag on each use, since items can leave in the
 * meantime.
 */
namespace Mrvn;

// Storing several items in the warehouse at once.
public partial class CsInventory
{
    const string c_strDeposit = "ImageBack/BotDeposit/";

    /// <summary>Items to store, in the order in which they were selected.</summary>
    sealed class Storing(CsInventory bag) : IBagMode
    {
        readonly List<CsInventorySlot> m_listSlot = [];

        public int[] Indices => [.. m_listSlot.Select(MyHero.GetSame).OfType<CsInventorySlot>().Select(slot => slot.Index)];

        public bool IsChosen(CsInventorySlot slot) =>
            m_listSlot.Exists(chosen => chosen.Index == slot.Index && MyHero.GetSame(chosen) != null);

        public void Press(CsInventorySlot slot)
        {
            // Stale entries go first. Otherwise one with the same index would count as a
            // deselection below, and the new item would not be added.
            m_listSlot.RemoveAll(chosen => MyHero.GetSame(chosen) == null);
            if (m_listSlot.RemoveAll(chosen => chosen.Index == slot.Index) == 0)
                m_listSlot.Add(slot);
            bag.Redraw();
        }
    }

    void DrawDepositButtons()
    {
        Get<Node>(c_strDeposit + "ButtonSelectMode").Active = m_storing == null;
        Get<Node>(c_strDeposit + "ButtonDeposit").Active = Get<Node>(c_strDeposit + "ButtonCancel").Active = m_storing != null;
        // Without a selection mode the comparison with null is false.
        UI.DisplayButtonInteractable(Get<Button>(c_strDeposit + "ButtonDeposit"), m_storing?.Indices.Length > 0);
    }

    void OnClickSelectMode() => BeginStoring(new(this));
    void OnClickModeCancel() => BeginStoring(null);

    void BeginStoring(Storing? storing)
    {
        m_storing = storing;
        Redraw();
    }

    void OnClickDeposit()
    {
        if (m_storing?.Indices is not { Length: > 0 } anIndex)
            return;
        // A full warehouse shows the message and also ends the mode, while a failed send returns
        // early and keeps the selection.
        if (MyHero.WarehouseSlotList.Count >= Config.FreeWarehouseSlotCount + MyHero.PaidWarehouseSlotCount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A113_TXT_02001"));
        else if (!CsCommandEventManager.Instance.SendWarehouseDeposit(anIndex))
            return;
        BeginStoring(null);
    }
}
