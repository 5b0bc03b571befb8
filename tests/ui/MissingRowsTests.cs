using System.Collections;
using System.Reflection;
using Mrvn;

namespace Tests.Views;

/// <summary>The game data may name a row that it doesn't have, or have little or nothing of something. Every page of the menu opens all the same.</summary>
public sealed class MissingRowsTests : UiTest
{
    [Fact]
    public void Pages_open_whatever_is_missing()
    {
        var pages = App.Do(MenuButtons.Pages);
        foreach (var kinds in References().GroupBy(reference => reference.Field).Chunk(40))
        {
            var missing = kinds.SelectMany(kind => kind).Select(reference => (reference.Owner, reference.Field, Row: reference.Field.GetValue(reference.Owner))).ToArray();
            foreach (var (owner, field, _) in missing)
                field.SetValue(owner, null);
            foreach (var (_, show) in pages)
            {
                App.Do(show);
                Steps(2);
                App.Do(Hub.OnEventCloseAllPopup);
                Steps(1);
            }
            foreach (var (owner, field, row) in missing)
                field.SetValue(owner, row);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Pages_open_whatever_there_is_none_of()
    {
        Keep(0, "Nation", "Continent", "Rank");
        Texts();
        Assert.Empty(Errors);
    }

    /// <summary>A page may have room for more things than there are: then no blank place is left.</summary>
    [Fact]
    public void Pages_show_no_more_places_than_there_are_things()
    {
        var all = Texts();
        Keep(2, "Monster");
        Assert.DoesNotContain(Texts(), label => label.Value == "" && all.GetValueOrDefault(label.Key) is { Length: > 0 });
    }

    /// <summary>Takes away most of the world but what a hero consists of.</summary>
    static void Keep(int count, params string[] besides)
    {
        string[] whole = ["Job", "Vip", "Item", "MainMenu", "ListCsMenu", "Location", "Attr", "LevelMaster", .. besides];
        foreach (var field in typeof(CsGameData).GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Where(field => !whole.Any(part => field.Name.Contains(part, StringComparison.OrdinalIgnoreCase))))
            if (field.GetValue(CsGameData.Instance) is IList { IsFixedSize: false } rows)
                while (rows.Count > count)
                    rows.RemoveAt(rows.Count - 1);
    }

    /// <summary>What is to be read on all pages, by its place.</summary>
    Dictionary<string, string> Texts()
    {
        Dictionary<string, string> texts = [];
        foreach (var (name, show) in App.Do(MenuButtons.Pages))
        {
            App.Do(show);
            Steps(3);
            foreach (var label in Scenes.GetNode("Canvas2").FindAll<Label>(hidden: false))
                texts[$"{name}: {label.Node.Path}"] = label.Text;
            App.Do(Hub.OnEventCloseAllPopup);
            Steps(1);
        }
        return texts;
    }

    /// <summary>Every place of the game data where a record refers to another one.</summary>
    static List<(object Owner, FieldInfo Field)> References()
    {
        var references = new List<(object, FieldInfo)>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object>([CsGameData.Instance]);
        while (open.TryPop(out var owner))
            foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Where(field => field.FieldType.IsClass && !field.Name.Contains("MyHero")))
            {
                var value = field.GetValue(owner);
                if (owner is not CsGameData && IsRecord(value))
                    references.Add((owner, field));
                foreach (var record in value is IDictionary map ? map.Values : value as ICollection ?? new[] { value })
                    if (IsRecord(record) && seen.Add(record!))
                        open.Push(record!);
            }
        return references;
    }

    static bool IsRecord(object? value) => value != null && value.GetType() is { Namespace: "Mrvn" } type && type.Name.StartsWith("Cs");
}
