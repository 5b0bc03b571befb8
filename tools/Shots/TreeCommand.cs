/*
 * Creates each template that is named and walks its nodes depth first, printing a line for each
 * with its class or kind and its state. Each level is indented by two more spaces.
 */
namespace Shots;

/// <summary>A template as the code sees it: only what has a name.</summary>
sealed class TreeCommand : ICommand
{
    public string Name => "tree";
    public string Help => "GUI/SOME/TEMPLATE...  names, classes and states of a template, as the code finds them";

    public bool Run(Arguments given)
    {
        using var studio = new Studio(previews: false);
        // A name without a slash is short for a template in GUI/parts/.
        foreach (var location in given.Words)
            Print(studio.App.Do(() => Assets.Get<Template>(location.Contains('/') ? location : "GUI/parts/" + location).Create()), "");
        // Without a template to print, the command counts as failed.
        return given.Words.Count > 0;
    }

    static void Print(Node node, string indent)
    {
        // The class written in the template's line wins over the kind of the UI element.
        var kind = node.Source?["class"] ?? node.UiOrNull?.Kind ?? "node";
        var state = string.Concat(
            node.Active ? "" : "  hidden",
            node.Own<Toggle>() is { On: true } ? "  on" : "",
            node.Own<Control>() is { Interactable: false } ? "  disabled" : ""
        );
        Console.WriteLine($"{indent}{node.Name}  ({kind}){state}");
        foreach (var child in node.Children) Print(child, indent + "  ");
    }
}
