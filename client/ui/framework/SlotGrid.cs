namespace Mrvn;

/// <summary>The cells of bag and warehouse: things first, then free places, then those that are still closed. It sits on the content of the list.</summary>
public class SlotGrid : Component
{
    /// <summary>What is in the window at first, before anybody scrolls. A bag may have several hundred, and each is made when it comes into sight.</summary>
    const int c_nAtFirst = 30;

    readonly List<Node> m_listCell = [];
    readonly List<(Image Shade, CsPopupItemInfo.Thing Thing)> m_listThing = [];
    Action<int>? m_draw;
    int m_nDrawn, m_nCells;

    public static SlotGrid On(Node content) => content.Find<SlotGrid>() ?? content.Add<SlotGrid>();

    /// <param name="closed">What a closed place says, "" for a lock. Nothing for an open one.</param>
    /// <param name="press">Hears the number of the cell. Things are in their order of now: use the list that was passed here.</param>
    public void Draw(Template goCell, Template goItemSlot, IReadOnlyList<CsPopupItemInfo.Thing> listThing, int nCells, Func<int, string?> closed, Func<int, bool> marked, Action<int> press)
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
            DrawThing(cell, goItemSlot, i < listThing.Count ? listThing[i] : null);
        };
        DrawWhatIsSeen();
    }

    void DrawWhatIsSeen()
    {
        for (var nEnd = Math.Min(CountSeen(), m_nCells); m_nDrawn < nEnd; m_nDrawn++)
            m_draw!(m_nDrawn);
    }

    /// <summary>All down to the lower edge of the window, and a row more.</summary>
    int CountSeen()
    {
        var (content, window) = (Node.Rect, Node.Parent!.Rect);
        // Its height is that of the last frame: it has none before the first cells, and may have been a longer list's.
        return m_listCell.Count == 0 ? c_nAtFirst : Math.Max(c_nAtFirst, (int)((content.Position.Y + window.Height) / content.Height * m_nCells) + 5);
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

    /// <summary>Where a cell shows what lies in it, made when it is needed.</summary>
    public static Node PictureIn(Node cell, Template goItemSlot)
    {
        if (cell.Find("ItemSlot") is { } shown)
            return shown;
        var picture = goItemSlot.Create(cell, "ItemSlot");
        picture.ToBack();                                   // the mark lies over it
        picture.Get<Button>().Enabled = false;              // the cell is pressed
        return picture;
    }

    protected override void Update()
    {
        DrawWhatIsSeen();
        foreach (var (shade, thing) in m_listThing)
            shade.Fill = thing.CoolTime;
    }
}
