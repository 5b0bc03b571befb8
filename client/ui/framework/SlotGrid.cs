namespace Mrvn;

/// <summary>The cells of bag and warehouse: things first, then free places, then those that are still closed. It sits on the content of the list.</summary>
public class SlotGrid : Component
{
    readonly List<(Image Shade, CsPopupItemInfo.Thing Thing)> m_listThing = [];

    public static SlotGrid On(Node content) => content.Find<SlotGrid>() ?? content.Add<SlotGrid>();

    /// <param name="closed">What a closed place says, "" for a lock. Nothing for an open one.</param>
    /// <param name="press">Hears the number of the cell. Things are in their order of now: use the list that was passed here.</param>
    public void Draw(Template goCell, Template goItemSlot, IReadOnlyList<CsPopupItemInfo.Thing> listThing, int nCells, Func<int, string?> closed, Func<int, bool> marked, Action<int> press)
    {
        m_listThing.Clear();
        Rows.Fill(Node, goCell, Enumerable.Range(0, nCells), (cell, i) =>
        {
            var strClosed = closed(i);
            cell.Get("ImageLock").Active = strClosed == "";
            cell.Get<Label>("TextLevel").Text = strClosed ?? "";
            cell.Get("ImageCheck").Active = marked(i);
            CsUIData.Instance.SetButton(cell, () => press(i));
            DrawThing(cell, goItemSlot, i < listThing.Count ? listThing[i] : null);
        });
    }

    void DrawThing(Node cell, Template goItemSlot, CsPopupItemInfo.Thing? thing)
    {
        var slot = cell.Find("ItemSlot");
        if (slot != null)
            slot.Active = thing != null;
        if (thing == null)
            return;
        if (slot == null)
        {
            slot = goItemSlot.Create(cell, "ItemSlot");
            slot.ToBack();                                  // the mark lies over it
            slot.Get<Button>().Enabled = false;             // the cell is pressed
        }
        thing.DrawCell(slot);
        m_listThing.Add((slot.Get<Image>("ImageCooltime"), thing));
    }

    protected override void Update()
    {
        foreach (var (shade, thing) in m_listThing)
            shade.Fill = thing.CoolTime;
    }
}
