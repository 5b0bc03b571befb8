/*
 * Reads base classes and node lookups from the built assemblies, then creates each template and
 * tries those lookups on its nodes. Run collects the data from both projects before Compare
 * starts, since a class in one may derive from a class in the other. Compare walks the node tree
 * and Fault judges one lookup at one node.
 */
namespace Shots.Check;

/// <summary>
/// Finds names that a template's class looks up but the template lacks. A page with such a fault fails only when it is opened.
/// </summary>
sealed class CodeNames : IDataCheck
{
    public string Name => "code";

    public void Run(Report report)
    {
        var built = new[] { ("client", "Client.dll"), ("app", "Morvane.dll") }
            .Select(p => Newest(report.Home, p.Item1, p.Item2))
            .OfType<string>()
            .ToList();
        // With only one of the two built, the check goes on with that one.
        if (built.Count == 0)
        {
            report.Add("client/", "is not built yet, so its names cannot be compared: dotnet build app");
            return;
        }
        var lastBuilt = built.Max(File.GetLastWriteTimeUtc);
        if (Code.Files(report.Home).Any(file => File.GetLastWriteTimeUtc(file) > lastBuilt))
            report.Notes.Add("the code has changed since it was built, so its old names were compared: dotnet build app");
        var (bases, wanted) = (new Dictionary<string, string>(), new List<Wanted>());
        foreach (var file in built)
        {
            using var reader = new LookupReader(file);
            foreach (var (name, above) in reader.Bases()) bases.TryAdd(name, above);
            wanted.AddRange(reader.Lookups());
        }
        // The same lookup made twice in a class is reported once per node; a class without lookups
        // yields an empty group.
        Compare(report, bases, wanted.Distinct().ToLookup(w => w.Class));
    }

    internal static void Compare(Report report, Dictionary<string, string> bases, ILookup<string, Wanted> wanted)
    {
        using var studio = new Studio(report.Home, previews: false);
        foreach (var file in Templates.Files(report.Home))
            studio.App.Do(() =>
            {
                if (studio.App.Store.Get<Template>(Path.ChangeExtension(file, null))?.Create() is { } root) Read(root);
                // Clears the scene after each template, so that its nodes don't pile up while the
                // rest are created.
                studio.App.SceneList.Clear(survivors: true);
            });

        void Read(Node node)
        {
            foreach (var name in node.Source?["class"]?.Split(',') ?? [])
            {
                if (!bases.ContainsKey(name) && Words.ClassNamed(name) is null)
                    report.Add(node.Source!.Place, $"there is no class {name}" + Words.Closest(name, bases.Keys));
                // Climbs from the class to its bases, because inherited lookups run on the same
                // node; it ends at the first class that the built assemblies don't list.
                for (var at = name; bases.TryGetValue(at, out var above); at = above)
                    foreach (var want in wanted[at])
                        if (Fault(node, want) is { } fault)
                            report.Add(node.Source!.Place, $"{at} asks for {want.Kind} \"{want.Path}\": {fault}");
            }
            foreach (var child in node.Inner) Read(child);
        }
    }

    /// <summary>
    /// Null means that the lookup succeeds. If the wanted kind is no known class, it is enough that
    /// the node exists.
    /// </summary>
    static string? Fault(Node node, Wanted want)
    {
        if (node.Walk(want.Path) is not { } found)
            return "there is no such node" + Words.Closest(want.Path.Split('/')[^1], All(node).Select(n => n.Name));
        var type = Words.ClassNamed(want.Kind);
        return type is null || found.Components.Any(c => c.GetType().IsAssignableTo(type)) ? null : $"{found.Source?.Place} is none";
    }

    static IEnumerable<Node> All(Node node) => node.Children.SelectMany(c => All(c).Prepend(c));

    // The tool doesn't reference the client, so that pages can be inspected even while the client does not compile.
    internal static string? Newest(string home, string project, string file)
    {
        // The bin folder can hold several builds, such as Debug and Release, and the one written
        // last counts.
        var bin = Path.Combine(home, "..", project, "bin");
        return !Directory.Exists(bin) ? null : Directory.GetFiles(bin, file, SearchOption.AllDirectories).MaxBy(File.GetLastWriteTimeUtc);
    }
}
