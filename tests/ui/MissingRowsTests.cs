using System.Collections;
using System.Reflection;
using Mrvn;

namespace Tests.Views;

/// <summary>The game data may name a row that it doesn't have. Every page of the menu opens all the same.</summary>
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
