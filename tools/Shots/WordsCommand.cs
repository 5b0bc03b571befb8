/*
 * Prints a reference of the template language, section by section. Kinds, words, styles and
 * colours come from the toolkit's own tables and the parts from the content folder, so additions
 * there appear by themselves. The studio is opened for its folder and theme; no screen is built.
 */
namespace Shots;

/// <summary>Lists everything that a template line can say.</summary>
sealed class WordsCommand : ICommand
{
    public string Name => "words";
    public string Help => "  all kinds, words, parts, styles and colours that a template may use";

    public bool Run(Arguments given)
    {
        using var studio = new Studio();
        Console.WriteLine("kinds: " + string.Join(" ", TemplateReader.Kinds.Keys));
        Console.WriteLine();
        foreach (var (word, entry) in Words.All) Console.WriteLine($"{word,-10}{entry.Help}");
        // These four lines have their text here and not in the table of words, so they must be
        // kept up to date by hand.
        Console.WriteLine($"{"class",-10}the component classes of the node, separated by commas");
        Console.WriteLine($"{"content",-10}in a part: children of the include go here");
        Console.WriteLine($"{"times",-10}repeats the line; $i is the counter, which starts at 'from'");
        Console.WriteLine($"{"if",-10}in a part: only if the parameter is not empty");
        Console.WriteLine();
        Console.WriteLine("parts (the first lines of each file describe its parameters):");
        // Shows a file's first line without its leading # and spaces, and the second only if it
        // then starts with "with ".
        foreach (var file in Directory.GetFiles(Path.Combine(studio.Home, "GUI", "parts"), "*.ui").Order())
            Console.WriteLine(
                $"{Path.GetFileNameWithoutExtension(file),-14}{string.Join(" ", File.ReadLines(file).Take(2).Select(l => l.TrimStart('#', ' ')).Where((l, i) => i == 0 || l.StartsWith("with ")))}"
            );
        Console.WriteLine("parts of a single menu:");
        // The search also finds GUI/parts itself, which is left out because it was listed above.
        // Other folders go by their parent: GUI/Shop/parts is listed as Shop.
        foreach (var folder in Directory.GetDirectories(Path.Combine(studio.Home, "GUI"), "parts", SearchOption.AllDirectories).Order())
            if (Path.GetFileName(Path.GetDirectoryName(folder)) is { } menu and not "GUI")
                Console.WriteLine(
                    $"{menu,-24}{string.Join(" ", Directory.GetFiles(folder, "*.ui").Select(Path.GetFileNameWithoutExtension).Order())}"
                );
        Console.WriteLine();
        Console.WriteLine("styles: " + string.Join(" ", studio.Pages.Theme.Styles));
        Console.WriteLine("colours: " + string.Join(" ", studio.Pages.Theme.Colors));
        return true;
    }
}
