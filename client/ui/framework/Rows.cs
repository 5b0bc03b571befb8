namespace Mrvn;

/// <summary>Lists on pages. A row belongs to a position in the list and is redrawn for whatever is at that position now.</summary>
public static class Rows
{
    /// <summary>
    /// Shows one row for each item, in order. Missing rows are created from the template, surplus ones hidden. If the rows are toggles,
    /// <paramref name="choose"/> is called for the player's selections only, never because of drawing.
    /// </summary>
    public static void Fill<T>(
        Node content,
        Template template,
        IEnumerable<T> things,
        Action<Node, T> draw,
        T? chosen = default,
        Action<T>? choose = null
    )
    {
        var nCount = 0;
        List<T> listThing = [.. things];
        var aMeaning = RowThings.On(content).Show(template.Name, listThing, bChoice: choose != null);
        foreach (var thing in listThing)
        {
            var strName = $"{template.Name}{nCount}";
            var row = content.Find(strName) ?? template.Create(content, strName);
            row.Active = true;
            row.Rect.Meaning = aMeaning[nCount++];
            Draw(row, thing, draw);
            if (choose != null)
                Offer(row.Get<Toggle>(), thing, EqualityComparer<T>.Default.Equals(thing, chosen), choose);
        }
        while (content.Find($"{template.Name}{nCount++}") is { } rest)
            rest.Active = false;
    }

    /// <summary>Lets the player select something with a toggle.</summary>
    public static void Offer<T>(Toggle toggle, T thing, bool bChosen, Action<T> choose)
    {
        // A slot button without an action is disabled, so that clicking the picture selects the row.
        foreach (var button in toggle.Node.FindAll<Button>())
            button.Enabled = button.Clicked.Count > 0;
        toggle.SetSilently(bChosen);
        toggle.Changed.Set(bOn =>
        {
            if (!bOn)
                return;
            choose(thing);
            CsUIData.Instance.PlayUISound(EnUISoundType.ToggleGroup);
        });
    }

    /// <summary>The same for rows that already exist in the template. Items without a row are left out.</summary>
    public static void Fill<T>(Node content, IEnumerable<T> things, Action<Node, T> draw)
    {
        List<T> listThing = [.. things];
        var aMeaning = RowThings.On(content).Show("", listThing);
        foreach (var (i, row) in content.Children.Index())
        {
            if (!(row.Active = i < listThing.Count))
                continue;
            row.Rect.Meaning = aMeaning[i];
            Draw(row, listThing[i], draw);
        }
    }

    /// <summary>For places named after a certain item, such as "Nation3" for nation 3. Places without a matching item are hidden.</summary>
    public static void Fill<T>(Node content, string strPlace, List<T> things, Func<T, int> idOf, Action<Node, T> draw)
    {
        foreach (var place in content.Children.Where(child => child.Name.StartsWith(strPlace, StringComparison.Ordinal)))
        {
            var nIndex = things.FindIndex(thing => place.Name == strPlace + idOf(thing));
            place.Active = nIndex >= 0;
            if (nIndex >= 0)
                Draw(place, things[nIndex], draw);
        }
    }

    /// <summary>If drawing a row fails, only that row is hidden.</summary>
    static void Draw<T>(Node row, T thing, Action<Node, T> draw)
    {
        try { draw(row, thing); }
        catch (Exception e)
        {
            row.Active = false;
            Log.Failure(e, row);
        }
    }
}

/// <summary>
/// What the rows of a list have last shown. If a tab or filter shows the list or fills it with other things, it starts over from the first.
/// </summary>
sealed class RowThings : Component
{
    readonly Dictionary<string, (object?[] Things, object?[] Meanings)> m_dicShown = [];
    bool m_bAppears;

    public static RowThings On(Node content) => content.Find<RowThings>() ?? content.Add<RowThings>();

    /// <summary>
    /// Returns what each row stands for, so that a press meant for one thing doesn't hit the next, which has taken its row. Things that the
    /// server sends anew with each list are recognized by their Id. Others that are made anew for each drawing keep the meaning of their
    /// row, or a press would be lost whenever the list is redrawn.
    /// </summary>
    public object?[] Show<T>(string strRows, List<T> things, bool bChoice = false)
    {
        var id = typeof(T).GetProperty("Id");
        object?[] aNow = [.. things.Select(thing => thing == null ? null : id?.GetValue(thing) ?? thing)];
        var (aBefore, aMeant) = m_dicShown.GetValueOrDefault(strRows, ([], []));
        var setStill = aNow.Intersect(aBefore).ToHashSet();
        object?[] aMeaning =
        [
            .. aNow.Select((thing, i) =>
                i < aBefore.Length && !setStill.Contains(thing) && !setStill.Contains(aBefore[i]) ? aMeant[i] : thing),
        ];
        m_dicShown[strRows] = (aNow, aMeaning);
        if (m_bAppears && !bChoice || !aNow.SequenceEqual(aBefore)) // the chosen thing stays in sight
            StartOver();
        m_bAppears = false;
        return aMeaning;
    }

    protected override void Hidden() => m_bAppears = true;

    /// <summary>Only after a tap on a toggle elsewhere: whoever buys, sells or waits wants to go on where he is.</summary>
    void StartOver()
    {
        var (view, toggle) = (Node.FindAbove<ScrollView>(), App.Input.Switched);
        if (view != null && view.Content == Node && toggle != null && toggle.Node.FindAbove<ScrollView>() != view)
            view.ToStart();
    }
}
