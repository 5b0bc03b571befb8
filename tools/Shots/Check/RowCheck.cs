namespace Shots.Check;

/// <summary>The sample world: broken references, missing texts, and templates that its rows name and nobody has written.</summary>
sealed class RowCheck : IDataCheck
{
    public string Name => "rows";

    public void Run(Report report)
    {
        var data = SampleWorld.World.Build();
        foreach (var fault in SampleWorld.Inspection.Faults(data, SampleWorld.Texts.Read(report.Home)))
            report.Add("world", fault);
        var missing = SampleWorld.Inspection.Templates(data).Where(template => !File.Exists(Path.Combine(report.Home, template.Location + ".ui")))
            .ToLookup(template => template.Location.StartsWith("GUI/"));
        foreach (var (owner, location) in missing[false])
            report.Add("world", $"{owner}: there is no {location}");
        if (missing[true].Any())
            report.Notes.Add("pages that are not written yet: " + string.Join(", ", missing[true].Select(page => page.Location).Distinct().Order()));
    }
}
