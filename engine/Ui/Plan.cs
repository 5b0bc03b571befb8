/*
 * Keeps parsed template lines as a tree, in which named lines are found by path.
 */
namespace Engine;

/// <summary>A template line with everything resolved: parts included, parameters inserted, values parsed.</summary>
sealed class Plan(string kind, Line source)
{
    public string Kind = kind;
    public Line Source = source;
    public string? Name;
    public bool IsContent, WasContent;
    public readonly List<Action<Node>> Words = [];
    public readonly List<Plan> Children = [];
    public readonly List<string> Classes = [];
    public readonly Dictionary<string, string> Fields = [];

    public bool Has(string kind) => Kind == kind || Children.Exists(c => c.Has(kind));

    /// <summary>
    /// A nameless child gives way to the nearest named plans below it, so it takes no step in a
    /// path.
    /// </summary>
    public IEnumerable<Plan> Named => Children.SelectMany(c => c.Name is null ? c.Named : [c]);

    /// <summary>
    /// Follows the first match at each step and never goes back to try a later namesake.
    /// </summary>
    public Plan? Find(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
            if (at?.Named.FirstOrDefault(n => n.Name == name) is { } next) at = next;
            else return null;
        return at;
    }
}
