namespace Engine;

/// <summary>
/// A choice of several texts. The child "Label" shows the chosen one. A press opens a copy of the hidden child "Template", with one
/// "Viewport/Content/Item" for each option and its text in "Item Label". Choosing an option, pressing elsewhere or Escape closes it.
/// </summary>
public sealed class Dropdown : Control, IPointerClick
{
    string[] _options = [];
    int _value;
    Node? _open;

    public Listeners<int> Changed { get; } = new();

    /// <summary>Raised when the list has opened.</summary>
    public Listeners Opened { get; } = new();

    public IReadOnlyList<string> Options
    {
        get => _options;
        set
        {
            Close();
            _options = [.. value];
            _value = Math.Clamp(_value, 0, Math.Max(0, _options.Length - 1));
            ShowChosen();
        }
    }

    public int Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, Math.Max(0, _options.Length - 1));
            if (_value == value) return;
            _value = value;
            ShowChosen();
            Changed.Raise(value);
        }
    }

    public bool IsOpen => _open != null;

    void ShowChosen()
    {
        if (Node.Walk("Label")?.Own<Label>() is { } label) label.Text = _value < _options.Length ? _options[_value] : "";
    }

    void IPointerClick.PointerClick(Pointer pointer)
    {
        if (!Reacts) return;
        if (IsOpen) Close();
        else Open();
    }

    public void Open()
    {
        if (IsOpen) return;
        if (Node.Walk("Template") is { } template) (_open, App.Input.Choosing) = (Unfold(template), this);
        Opened.Raise();
    }

    public void Close()
    {
        if (_open != null) _open.Destroy();
        _open = null;
    }

    // On top of everything else on the canvas, with a sheet behind it that catches presses outside the list.
    Node Unfold(Node template)
    {
        var page = Node.FindAbove<Canvas>()?.Node ?? Top();
        var sheet = new Node("Dropdown Sheet", page);
        sheet.Rect.Stretch();
        sheet.Add<Button>().Clicked.Add(Close);
        var list = template.Copy(sheet, "Dropdown List");
        list.Active = true;
        if ((list.Walk("Viewport/Content/Item") ?? list.FindBelow<Toggle>()?.Node) is { } item) FillList(item);
        PutBeside(list.Rect);
        return sheet;
    }

    Node Top()
    {
        var at = Node;
        while (at.Parent is { IsUi: true } parent) at = parent;
        return at;
    }

    void FillList(Node item)
    {
        for (var i = 0; i < _options.Length; i++)
        {
            var (row, index) = (item.Copy(item.Parent, $"Item {i}"), i);
            row.Active = true;
            if (row.FindAll<Label>() is { Count: > 0 } labels)
                (labels.Find(l => l.Node.Name == "Item Label") ?? labels[0]).Text = _options[i];
            if (row.Own<Toggle>() is not { } toggle) continue;
            toggle.Group = null;
            toggle.SetSilently(i == _value);
            toggle.Changed.Set(_ => Choose(index));
        }
        item.DestroyNow();
    }

    void Choose(int index)
    {
        Close();
        Value = index;
    }

    // Below the control, or above it where there is more room.
    void PutBeside(Rect list)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        Rect.Corners(corners);
        var (page, scale) = (list.Node.Parent!.Rect, App.Screen.Scale);
        var (low, high) = (page.FromScreen(corners[0]) - page.Local.Min, page.FromScreen(corners[1]) - page.Local.Min);
        var below = list.Height <= low.Y || low.Y >= page.Height - high.Y;
        list.Anchor(0, 0);
        list.Pivot = new(0, below ? 1 : 0);
        list.Position = below ? low : high;
        list.Width = (corners[2].X - corners[1].X) / scale;
    }

    protected internal override void Hidden()
    {
        base.Hidden();
        Close();
    }
}
