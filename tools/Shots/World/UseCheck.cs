/*
 * Compares the built client, the templates and the sample world to find what nothing uses.
 * LookupReader supplies each class's base and the words in its code; an event counts as handled if
 * its name is among the words of a class on the unit or of a base class. The second part compares
 * monster skill effects with the skills that monsters have, and the third lists component classes
 * that are neither placed, asked for nor derived from. Unhandled events and unshown effects are
 * reported, while idle classes are only a note.
 */
using System.Text.RegularExpressions;
using Shots.Check;
using WebCommon;

namespace Shots.World;

/// <summary>
/// Finds things that are never used: events of clips without a handler, skills of monsters without their effect, and classes that no
/// template uses.
/// </summary>
sealed partial class UseCheck : IDataCheck
{
    /// <summary>
    /// Classes that are added to the models of a folder, besides those that the template names. Heroes are left out, because their handlers
    /// are only known at run time.
    /// </summary>
    static readonly Dictionary<string, string[]> s_added = new()
    {
        ["MonsterObject"] = ["CsMonster"],
        ["NpcObject"] = ["CsNpc"],
        ["MountObject"] = ["CsMountObject", "CsFlightObject"],
        ["CartObject"] = [],
    };

    public string Name => "use";

    public void Run(Report report)
    {
        if (CodeNames.Newest(report.Home, "client", "Client.dll") is not { } built) return; // the check "code" reports it
        using var reader = new LookupReader(built);
        var (bases, words) = (reader.Bases(), reader.Words().ToLookup(word => word.Class, word => word.Word));
        IEnumerable<string> Above(string name)
        {
            // Yields the class itself, then base after base until one has no entry: for A derived
            // from B, that is A, B and whatever B derives from. Handlers inherited from a base are
            // found this way.
            for (var at = name; at != null; at = bases.GetValueOrDefault(at)) yield return at;
        }

        using var app = new App(new() { Sources = [new FolderSource(report.Home)], Log = _ => { } });
        using var _ = app.Enter();
        foreach (var (folder, added) in s_added)
            foreach (var file in Directory.EnumerateFiles(Path.Combine(report.Home, "Prefab", folder), "*.ui"))
            {
                var location = $"Prefab/{folder}/{Path.GetFileNameWithoutExtension(file)}";
                if (Animated(location) is not { } animator) continue;
                // Joins the classes named by the template with those added for its folder. A class
                // without words gives an empty group, not an error.
                var ears = (animator.Node.Source?["class"]?.Split(',') ?? [])
                    .Concat(added)
                    .SelectMany(Above)
                    .SelectMany(name => words[name])
                    .ToHashSet();
                // Except also drops repeats, so an event raised by many clips is reported once per
                // template. A silent or unreadable plan has no calls.
                foreach (var call in Calls(animator).Except(ears)) report.Add($"{location}.ui", $"nothing handles {call}");
            }

        var data = SampleWorld.World.Build();
        var shown = data.monsters.SelectMany(monster => SkillEffects(data, monster)).ToHashSet();
        foreach (var name in app.Library.Effects.Keys.Where(name => SkillEffect().IsMatch(name) && !shown.Contains(name)))
            report.Add("effects.txt", $"no monster shows {name}");

        // Searches the text of the templates, so no unit has to be created; one class= may name
        // several classes with commas.
        var placed = Templates
            .Files(report.Home)
            .SelectMany(file => Class().Matches(File.ReadAllText(Path.Combine(report.Home, file))))
            .SelectMany(found => found.Groups[1].Value.Split(','));
        // Keeps classes whose chain of bases ends at Component, then takes away those in use. A
        // class that others derive from is left out even if no template names it.
        var idle = bases
            .Keys.Where(name => Above(name).Last() == nameof(Component))
            .Except(placed)
            .Except(reader.Asked())
            .Except(bases.Values);
        report.Notes.Add("classes that no template uses: " + string.Join(", ", idle.Order()));
    }

    // No hooks run below a hidden node.
    static Animator? Animated(string location) =>
        Assets.Get<Template>(location).Create(new Node("Shelf") { Active = false }).FindBelow<Animator>();

    /// <summary>The events of all its clips, or of those of one state.</summary>
    static IEnumerable<string> Calls(Animator animator, int? status = null) =>
        from state in animator.Plan is { IsSilent: false } plan ? plan.States.ToArray() : []
        where status == null || state.Wants("status", status.Value)
        from clip in state.Clips
        from call in animator.ClipOf(clip, false).Events
        where !call.IsSound
        select call.Method;

    /// <summary>
    /// Names the effects a monster needs, by counting its skills and looking at the matching attack
    /// states.
    /// </summary>
    static IEnumerable<string> SkillEffects(WPDGameDatas data, WPDMonster monster)
    {
        var (id, skills) = (monster.monsterCharacterId, data.monsterOwnSkills.Count(own => own.monsterId == monster.monsterId));
        var animator = Animated(
            "Prefab/MonsterObject/" + Array.Find(data.monsterCharacters, character => character.monsterCharacterId == id)!.templateName
        )!;
        // Skill i plays in the state for status i + 2. A monster with character id 12 and two
        // skills is checked at status 3 and 4, giving Monster_12_Skill01 and Monster_12_Skill02 if
        // their clips raise one of the two events.
        return Enumerable
            .Range(1, skills)
            .Where(i => Calls(animator, i + 2).Any(call => call is "OnAnimSkillEffect" or "OnAnimBulletEffect"))
            .Select(i => $"Monster_{id}_Skill0{i}");
    }

    [GeneratedRegex(@"\bclass=(\S+)")] private static partial Regex Class();
    [GeneratedRegex("^Monster_[0-9]+_Skill[0-9]+$")] private static partial Regex SkillEffect();
}
