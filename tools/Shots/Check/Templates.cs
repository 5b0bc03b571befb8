/*
 * Loads the .ui files under GUI, Scenes and Prefab and reports what they refer to that can't be
 * found. Run goes through them twice, with previews off and on, each time in a new Studio with its
 * own Vocabulary. Texts and sprites are checked on the lines read from a file; then Build creates
 * the template and checks styles, colours and icons on its nodes, and the paths in its "fields"
 * lines. Errors that only reach the studio's log are added after the last file of each pass.
 */
using Engine.Window;

namespace Shots.Check;

/// <summary>Builds every template, as the game does and with its sample data, and checks that everything it refers to exists.</summary>
sealed class Templates : IDataCheck
{
    public string Name => "templates";

    public void Run(Report report)
    {
        var pages = new Pages(report.Home);
        foreach (var drawing in pages.Pictures.Names)
            if (!pages.Pictures.IsSound(drawing)) report.Add($"pictures/{drawing}.svg", "cannot be read");
        foreach (var previews in new[] { false, true })
        {
            using var studio = new Studio(report.Home, previews);
            var vocabulary = new Vocabulary(studio.Pages, SampleWorld.Texts.Read(report.Home));
            foreach (var file in Files(report.Home))
            {
                if (studio.App.Store.Find(file) is not { } found) continue;
                // Reading faults are dropped here, because Build hands report.Add to the Template
                // made from the same file.
                var lines = Line.Read(file, found.ReadText(), _ => { });
                // The demo runs without a world, and so without its texts.
                if (!file.StartsWith("GUI/Demo/")) foreach (var line in lines) ReadWords(line, vocabulary, report);
                // "with name" without a value: the template only makes sense inside others.
                if (lines.Exists(l => l.Kind == "with" && l.Values.ContainsValue("yes"))) continue;
                studio.App.Do(() => Build(studio.App, found, lines, vocabulary, report));
            }
            foreach (var line in studio.Log)
                if (line.Level >= LogLevel.Error) report.Add(line.Text);
        }
    }

    /// <summary>
    /// Paths are relative to home and use forward slashes on all systems, since the "GUI/Demo/"
    /// test and the look-ups in the store compare them as text. A folder that doesn't exist is
    /// skipped.
    /// </summary>
    public static IEnumerable<string> Files(string home) =>
        new[] { "GUI", "Scenes", "Prefab" }.Select(f => Path.Combine(home, f)).Where(Directory.Exists)
            .SelectMany(f => Directory.GetFiles(f, "*.ui", SearchOption.AllDirectories))
            .Select(f => Path.GetRelativePath(home, f).Replace('\\', '/'))
            .Order();

    static void ReadWords(Line line, Vocabulary vocabulary, Report report)
    {
        foreach (var (word, kind) in new[] { ("text", "text"), ("tip", "text"), ("sprite", "sprite") })
            if (line[word] is { } value && vocabulary.Fault(kind, value) is { } fault) report.Add(line.Place, fault);
        foreach (var child in line.Children) ReadWords(child, vocabulary, report);
    }

    static void Build(App app, AssetFile file, List<Line> lines, Vocabulary vocabulary, Report report)
    {
        try
        {
            var root = new Template(app, file, report.Add).Create();
            Read(root, vocabulary, report);
            foreach (var fields in lines.SelectMany(l => l.Children).Where(l => l.Kind == "fields")) ReadFields(app, root, fields, report);
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException)
        {
            // A FormatException is reported with its message alone, the other kind with the file's
            // place in front. Any other exception ends the whole check.
            report.Add(e is FormatException ? e.Message : $"{file.Place}  {e.Message}");
        }
        // Also reached after a caught exception, so that a half-built template is cleared before
        // the next one.
        app.SceneList.Clear(survivors: true);
    }

    // "m_goRow=PopupMail/ToggleMail" is a template, "m_trList=Frame/List" a node. Sounds have rules instead of files.
    static void ReadFields(App app, Node root, Line fields, Report report)
    {
        // "PopupMail/ToggleMail" is reported only if four look-ups fail: the .film file, the node
        // below root, the .ui file, and the .ui file under GUI/. Values without a slash or with
        // ".." are not checked.
        foreach (var (name, value) in fields.Values)
            if (value.Contains('/') && !value.Contains("..") && !value.StartsWith("Sound/") && app.Store.Find(value + ".film") is null
                && root.Walk(value) is null && app.Store.Find(value + ".ui") is null && app.Store.Find($"GUI/{value}.ui") is null)
                report.Add(fields.Place, $"{name}: there is neither a template nor a node '{value}'");
    }

    // Checked on the nodes, so that values passed to an include are covered too.
    public static void Read(Node node, Vocabulary vocabulary, Report report)
    {
        // Only a label's look is checked as "text style", which refuses surfaces; other kinds may
        // have a surface or a text style.
        if (node.UiOrNull is { } r)
            foreach (var (key, value) in new[] { ("style", r.Look), ("color", r.Tint), ("icon", r.Image?.Icon), ("icon", r.Label?.Icon) })
                if (value is not null && vocabulary.Fault(r.Kind == "label" && key == "style" ? "text style" : key, value) is { } fault)
                    report.Add(node.Source?.Place ?? "?", fault);
        foreach (var child in node.Inner) Read(child, vocabulary, report);
    }
}
