using System.Text;

namespace Engine;

/// <summary>
/// The first draft of a template, written from the names that a page's code has looked up. Run the page once with
/// <see cref="AppOptions.Lookups"/> and <see cref="AppOptions.MakesMissing"/>; looks and order are then up to you.
/// </summary>
public static class Draft
{
    sealed class Part
    {
        public readonly SortedSet<string> Kinds = [];
        public readonly Dictionary<string, Part> Parts = [];
    }

    /// <summary>The draft of one template. What code finds again by a number or an id are rows that it makes itself; they are left out.</summary>
    public static string Of(string template, IEnumerable<Lookup> lookups)
    {
        var root = new Part();
        foreach (var lookup in lookups)
            if (lookup.Template.Equals(template, StringComparison.OrdinalIgnoreCase) && !lookup.Path.Split('/').Any(IsRow)) Add(root, lookup);
        var text = new StringBuilder($"box {Path.GetFileName(template)}\n");
        foreach (var (name, part) in root.Parts) Write(text, name, part, "  ");
        return text.ToString();
    }

    static bool IsRow(string name) => name == "" || Guid.TryParse(name, out _) || long.TryParse(name, out _);

    static void Add(Part at, Lookup lookup)
    {
        foreach (var name in lookup.Path.Split('/'))
        {
            if (!at.Parts.TryGetValue(name, out var next)) at.Parts[name] = next = new();
            at = next;
        }
        at.Kinds.Add(lookup.Kind);
    }

    static void Write(StringBuilder text, string name, Part part, string indent)
    {
        text.Append(indent).Append(KindOf(part)).Append(name.Contains(' ') || !char.IsUpper(name[0]) ? $" '{name}'" : " " + name);
        if (part.Kinds.Contains(nameof(ToggleGroup))) text.Append(" group=one");
        foreach (var kind in part.Kinds.Where(k => k.StartsWith("Cs"))) text.Append(" class=").Append(kind);
        text.Append('\n');
        foreach (var (inner, below) in part.Parts) Write(text, inner, below, indent + "  ");
    }

    static string KindOf(Part part) =>
        part.Kinds.Contains(nameof(Toggle)) ? "toggle"
        : part.Kinds.Contains(nameof(Button)) ? "button"
        : part.Kinds.Contains(nameof(TextField)) ? "input"
        : part.Kinds.Contains(nameof(Slider)) ? "slider"
        : part.Kinds.Contains(nameof(ScrollBar)) ? "scrollbar"
        : part.Kinds.Contains(nameof(Label)) ? "label"
        : part.Kinds.Contains(nameof(Image)) ? "picture"
        : "box";
}
