using System.Text.RegularExpressions;

namespace Shots.Check;

/// <summary>Checks the sample world for broken references, missing texts and templates, and people whom players would mix up.</summary>
sealed partial class RowCheck : IDataCheck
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
        foreach (var twins in data.npcs.GroupBy(npc => npc.templateName).Where(twins => twins.Count() > 1))
            if (IsPerson(report.Home, twins.Key))
                report.Add("world", $"the people {string.Join(" and ", twins.Select(npc => npc.npcId))} look alike: {twins.Key}");
    }

    /// <summary>Talking to bonfires works the same way, and these may look alike.</summary>
    static bool IsPerson(string home, string template)
    {
        var (file, model) = (Path.Combine(home, $"Prefab/NpcObject/{template}.ui"), "");
        if (File.Exists(file)) model = Model().Match(File.ReadAllText(file)).Groups[1].Value;
        return model != "" && File.ReadLines(Path.Combine(home, model + ".model")).Contains("rig human");
    }

    [GeneratedRegex(@"\bmodel=(\S+)")] private static partial Regex Model();
}
