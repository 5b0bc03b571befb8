namespace Shots.Check;

/// <summary>Checks the sample world for broken references, missing texts and missing templates.</summary>
sealed class RowCheck : IDataCheck
{
    public string Name => "rows";

    public void Run(Report report)
    {
        var data = SampleWorld.World.Build();
        foreach (var fault in SampleWorld.Inspection.Faults(data, SampleWorld.Texts.Read(report.Home)))
            report.Add("world", fault);
        foreach (
            var (owner, location) in SampleWorld
                .Inspection.Templates(data)
                .Where(template => !File.Exists(Path.Combine(report.Home, template.Location + ".ui")))
        )
            report.Add("world", $"{owner}: there is no {location}");
    }
}
