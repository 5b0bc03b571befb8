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
        foreach (var thing in things)
        {
            var strName = $"{template.Name}{nCount++}";
            var row = content.Find(strName) ?? template.Create(content, strName);
            row.Active = true;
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
        using var thing = things.GetEnumerator();
        foreach (var row in content.Children)
            if (row.Active = thing.MoveNext())
                Draw(row, thing.Current, draw);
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
