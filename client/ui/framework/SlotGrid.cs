namespace Mrvn;

/// <summary>
/// The cells of the bag or the warehouse: items first, then free cells, then locked ones. Add it to the content node of the list.
/// </summary>
public class SlotGrid : Component
{
    /// <summary>
    /// The cells visible before scrolling. A bag may have several hundred, so cells are only created as they come into view.
    /// </summary>
    const int c_nAtFirst = 30;

    readonly List<Node> m_listCell = [];
    readonly List<(Image Shade, CsPopupItemInfo.Thing Thing)> m_listThing = [];
    Action<int>? m_draw;
    int m_nDrawn, m_nCells;

    public static SlotGrid On(Node content) => content.Find<SlotGrid>() ?? content.Add<SlotGrid>();

    /// <param name="closed">The text of a locked cell, or "" for a lock icon. Null for an unlocked cell.</param>
    /// <param name="press">Receives the cell's index. It refers to the list passed here, as the bag may have changed since.</param>
    public void Draw(
        Template goCell,
        Template goItemSlot,
        IReadOnlyList<CsPopupItemInfo.Thing> listThing,
        int nCells,
        Func<int, string?> closed,
        Func<int, bool> marked,
        Action<int> press
    )
    {
        m_listThing.Clear();
        foreach (var cell in m_listCell.Skip(nCells))
            cell.Active = false;
        (m_nDrawn, m_nCells, Node.Rect.Places) = (0, nCells, nCells);
        m_draw = i =>
        {
            var strClosed = closed(i);
            var cell = CellAt(i, goCell);
            cell.Active = true;
            cell.Get("ImageLock").Active = strClosed == "";
            cell.Get<Label>("TextLevel").Text = strClosed ?? "";
            cell.Get("ImageCheck").Active = marked(i);
            CsUIData.Instance.SetButton(cell, () => press(i));
            cell.Get<Button>().Meaning = i < listThing.Count ? listThing[i].Id : null; // loot may move everything by one place
            DrawThing(cell, goItemSlot, i < listThing.Count ? listThing[i] : null);
        };
        DrawWhatIsSeen();
    }

    void DrawWhatIsSeen()
    {
        for (var nEnd = Math.Min(CountSeen(), m_nCells); m_nDrawn < nEnd; m_nDrawn++)
            m_draw!(m_nDrawn);
    }

    /// <summary>Everything down to the lower edge of the window, plus one row.</summary>
    int CountSeen()
    {
        var (content, window) = (Node.Rect, Node.Parent!.Rect);
        // The content's height is from the last frame: before the first cells it has none, and it may still be that of a longer list.
        return m_listCell.Count == 0
            ? c_nAtFirst
            : Math.Max(c_nAtFirst, (int)((content.Position.Y + window.Height) / content.Height * m_nCells) + 5);
    }

    Node CellAt(int i, Template goCell)
    {
        if (i == m_listCell.Count)
            m_listCell.Add(goCell.Create(Node, $"{goCell.Name}{i}"));
        return m_listCell[i];
    }

    void DrawThing(Node cell, Template goItemSlot, CsPopupItemInfo.Thing? thing)
    {
        if (cell.Find("ItemSlot") is { } shown)
            shown.Active = thing != null;
        if (thing == null)
            return;
        var slot = PictureIn(cell, goItemSlot);
        thing.DrawCell(slot);
        m_listThing.Add((slot.Get<Image>("ImageCooltime"), thing));
    }

    /// <summary>The item slot inside a cell, created when first needed.</summary>
    public static Node PictureIn(Node cell, Template goItemSlot)
    {
        if (cell.Find("ItemSlot") is { } shown)
            return shown;
        var picture = goItemSlot.Create(cell, "ItemSlot");
        picture.ToBack(); // the check mark is in front of it
        picture.Get<Button>().Enabled = false; // the cell takes the click
        return picture;
    }

    protected override void Update()
    {
        DrawWhatIsSeen();
        foreach (var (shade, thing) in m_listThing)
            shade.Fill = thing.CoolTime;
    }
}
