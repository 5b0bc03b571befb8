using System.Text.RegularExpressions;
using Engine.Window;

namespace Shots.Check;

/// <summary>
/// Checks the pictures for the locations that the game uses: whether they and their drawings exist, which items only have the plainest
/// picture, and which things look alike.
/// </summary>
sealed partial class LocationCheck : IDataCheck
{
    const string File = "pictures/locations.ui", Plain = "item-pouch";

    public string Name => "pictures";

    public void Run(Report report)
    {
        var pages = new Pages(report.Home);
        foreach (var line in Line.Read(File, System.IO.File.ReadAllText(Path.Combine(report.Home, File))).Where(l => l.Kind == "sprite"))
            if (line["icon"] is { } icon && !icon.Contains('$') && !pages.Pictures.IsSound(icon))
                report.Add(line.Place, $"there is no drawing '{icon}'");
            else if (line["surface"] is { } surface && !surface.Contains('$') && pages.Theme.Surface(surface) is null)
                report.Add(line.Place, $"there is no surface '{surface}'");

        foreach (var (place, line) in Code.Lines(report.Home))
            foreach (Match found in Whole().Matches(line))
                if (
                    found.Groups[1].Value is var location
                    && !System.IO.File.Exists(Path.Combine(report.Home, location + ".ui"))
                    && pages.Pictures.Resolve(location).IsMissing
                )
                    report.Add(place, $"nothing is drawn for '{location}': name its drawing in {File}");

        var plain = SampleWorld
            .World.Build()
            .items.Select(item => item.itemId)
            .Where(id => pages.Pictures.Resolve($"GUI/Items/item_{id}").Icon == Plain)
            .ToList();
        if (plain.Count > 0) report.Notes.Add($"items without a picture of their own in {File}: " + string.Join(", ", plain));
        LookAlikes(report, pages.Pictures);
    }

    /// <summary>
    /// Players recognise a thing by its picture. Things that the game itself shows by one location, such as all titles, may share it.
    /// </summary>
    static void LookAlikes(Report report, Pictures pictures)
    {
        foreach (
            var alike in Thing
                .All(report.Home)
                .DistinctBy(thing => thing.Picture)
                .GroupBy(thing => pictures.Resolve(thing.Picture).Icon)
                .Where(alike => alike.Count() > 1)
        )
            report.Add(File, $"{string.Join(" and ", alike.Select(thing => $"'{thing.Name}'"))} have one picture, '{alike.Key}'");
    }

    /// <summary>A complete location: no number and no name is appended to it.</summary>
    [GeneratedRegex("\"(GUI/[^\"{]*[^\"{/_])\"(?! \\+)")] private static partial Regex Whole();
}
