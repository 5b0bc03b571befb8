/*
 * Makes two checks on the gear of the sample data. The first groups the locations of pictures by
 * the icon they lead to; the second finds the hero for each job and groups the ranks of each kind
 * of gear by the look they map to. In both, a group without a key means that nothing was found,
 * and a group with several members means that they can't be told apart.
 */
using Engine.Art;
using Engine.Window;
using Shots.Check;
using WebCommon;

namespace Shots.World;

/// <summary>Better gear must look better: each rank of a kind needs a picture of its own, and a look of its own on the hero.</summary>
sealed class GearCheck : IDataCheck
{
    static readonly string[] s_heroes = ["gaia", "asura", "deva", "witch"];

    public string Name => "gear";

    public void Run(Report report)
    {
        var data = SampleWorld.World.Build();
        var pictures = new Pages(report.Home).Pictures;
        var locations = data
            .mainGears.Select(gear => $"GUI/Items/main_{gear.jobId}_{gear.mainGearType}_{gear.tier}")
            .Concat(data.subGearNames.Select(name => $"GUI/Items/sub_{name.subGearId}_{name.grade}"));
        // Several gears may share job, type and tier and so one location, which must count once or
        // it would seem to clash with itself.
        foreach (
            var same in locations
                .Distinct()
                .GroupBy(location => pictures.Resolve(location).Icon)
                .Where(same => same.Key is null || same.Count() > 1)
        )
            report.Add(
                "pictures/locations.ui",
                $"{string.Join(", ", same)} show {same.Key ?? "nothing"}; each rank needs a picture of its own"
            );

        var library = new Library([new FolderSource(report.Home)]);
        // Leads from the hero to the map's name, such as weapon, then from a gear's template name
        // to its look.
        var heroes = s_heroes.ToDictionary(
            hero => hero,
            hero => library.Lines($"models/{hero}.model").Where(line => line.Verb == "map").ToDictionary(line => line.Word(0), Looks)
        );
        // The data doesn't say which hero a job belongs to, so the hero is found by a weapon that
        // the model maps. If none does, the default pair has no key and the pattern fails.
        foreach (var job in data.mainGears.GroupBy(gear => gear.jobId))
            if (
                heroes.FirstOrDefault(hero => job.Any(gear => hero.Value["weapon"].ContainsKey(gear.templateName)))
                is not { Key: { } name, Value: var maps }
            )
                report.Add($"no hero's model knows a weapon of the job {job.Key}");
            else
                foreach (var kind in job.GroupBy(gear => gear.mainGearType))
                {
                    // The kind's first gear decides the map for all its ranks. Its template name
                    // must end in a single digit, because only the last character is replaced to
                    // get rank 0.
                    var looks = maps[maps["weapon"].ContainsKey(kind.First().templateName) ? "weapon" : "armor"];
                    // Rank 0 is what heroes have before their first gear.
                    var ranks = kind.Select(gear => (gear.tier, look: gear.templateName))
                        .Append((tier: 0, look: kind.First().templateName[..^1] + "0"));
                    // If ranks 0 and 1 lead to the same look, they are reported together. Two
                    // gears of the same rank may share one.
                    foreach (
                        var same in ranks
                            .GroupBy(rank => looks.GetValueOrDefault(rank.look))
                            .Where(same => same.Key is null || same.DistinctBy(rank => rank.tier).Count() > 1)
                    )
                        report.Add(
                            $"models/{name}.model",
                            $"the ranks {string.Join(", ", same.Select(rank => rank.tier).Distinct())} of gear {kind.Key} wear {same.Key ?? "nothing that it maps"}; each needs a look of its own"
                        );
                }
    }

    /// <summary>
    /// The first word names the map and is skipped; the others are pairs such as a:b. A word
    /// without a colon or a repeated left side throws.
    /// </summary>
    static Dictionary<string, string> Looks(Statement map) =>
        map.Words.Skip(1).Select(word => word.Split(':')).ToDictionary(pair => pair[0], pair => pair[1]);
}
