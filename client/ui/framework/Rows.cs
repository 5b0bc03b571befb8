namespace Mrvn;

/// <summary>Lists on pages. A row belongs to its place in the list and is drawn anew for whatever stands there now.</summary>
public static class Rows
{
    /// <summary>
    /// A row for each thing, in their order, made from a template when it is missing and hidden when it is too many. If the rows
    /// are toggles, <paramref name="choose"/> hears the player's choice, and only the player's: drawing chooses nothing.
    /// </summary>
    public static void Fill<T>(Node content, Template template, IEnumerable<T> things, Action<Node, T> draw, T? chosen = default, Action<T>? choose = null)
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

    /// <summary>Lets the player choose a thing by a toggle.</summary>
    public static void Offer<T>(Toggle toggle, T thing, bool bChosen, Action<T> choose)
    {
        // A slot that does nothing of its own belongs to the row: a tap on the picture chooses it, too.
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

    /// <summary>The same for rows that the page's template has. What finds no row is left out.</summary>
    public static void Fill<T>(Node content, IEnumerable<T> things, Action<Node, T> draw)
    {
        using var thing = things.GetEnumerator();
        foreach (var row in content.Children)
            if (row.Active = thing.MoveNext())
                Draw(row, thing.Current, draw);
    }

    /// <summary>For places that belong to certain things by their names: "Nation3" to the nation 3. Where this world has no such thing, the place is hidden.</summary>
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

    /// <summary>A row that fails is left out, and the others stand.</summary>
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
