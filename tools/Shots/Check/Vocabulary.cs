using System.Text.RegularExpressions;
using Engine.Window;

namespace Shots.Check;

/// <summary>Knows whether the things that a template refers to exist: styles, colours, drawings, locations of pictures, texts.</summary>
sealed partial class Vocabulary(Pages pages, Dictionary<string, string> texts)
{
    /// <summary>The only word that is the same in all languages.</summary>
    const string GameName = "Morvane";

    /// <summary>What is wrong with a value; null if nothing.</summary>
    public string? Fault(string key, string value) => key switch
    {
        "style" or "text style" when !pages.Theme.HasText(value) && pages.Theme.Surface(value) is null => Unknown(
            "style",
            value,
            pages.Theme.Styles
        ),
        "text style" when !pages.Theme.HasText(value) =>
            $"a label can't have the surface '{value}', only a text style: use a box with the class Label",
        "color" when !pages.Theme.HasColor(value) => Unknown("colour", value, pages.Theme.Colors),
        "icon" when !pages.Pictures.Has(value) => Unknown("drawing", value, pages.Pictures.Names),
        "sprite" when value != "" && !value.Contains('$') && pages.Pictures.Resolve(value).IsMissing =>
            $"nothing is drawn for '{value}': name its drawing in pictures/locations.ui",
        "text" when IsKey(value) => texts.ContainsKey(value) ? null : $"there is no text '{value}'",
        "text" when value.Any(char.IsLetter) && !value.Contains('$') && value != GameName =>
            $"'{value}' is not a text key: add the text to texts/",
        _ => null,
    };

    static string Unknown(string what, string value, IEnumerable<string> known) =>
        $"unknown {what} '{value}'" + Words.Closest(value, known);

    /// <summary>Keys are capitals and numbers with underlines between.</summary>
    static bool IsKey(string text) => Key().IsMatch(text);

    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+ ?$")]
    private static partial Regex Key();
}
