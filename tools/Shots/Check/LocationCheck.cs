using Engine.Window;

namespace Shots.Check;

/// <summary>The pictures behind the locations that the game names: whether their drawings exist, and what has only the plainest of its kind.</summary>
sealed class LocationCheck : IDataCheck
{
    const string File = "pictures/locations.ui", Plain = "item-pouch";

    public string Name => "pictures";

    public void Run(Report report)
    {
        var pages = new Pages(report.Home);
        foreach (var line in Line.Read(File, System.IO.File.ReadAllText(Path.Combine(report.Home, File))).Where(l => l.Kind == "sprite"))
            if (line["icon"] is { } icon && !icon.Contains('$') && !pages.Pictures.IsSound(icon)) report.Add(line.Place, $"there is no drawing '{icon}'");
            else if (line["surface"] is { } surface && !surface.Contains('$') && pages.Theme.Surface(surface) is null) report.Add(line.Place, $"there is no surface '{surface}'");

        var plain = SampleWorld.World.Build().items.Select(item => item.itemId).Where(id => pages.Pictures.Resolve($"GUI/Items/item_{id}").Icon == Plain).ToList();
        if (plain.Count > 0) report.Notes.Add($"items without a picture of their own in {File}: " + string.Join(", ", plain));
    }
}
