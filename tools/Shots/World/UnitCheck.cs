/*
 * Creates a unit from each template below Prefab and reports what its kind needs but lacks. Run
 * supplies the templates, and the public Faults checks models and effects, then finds the kind by
 * folder. The private Faults compares the animator's states with the row for that kind in s_kinds.
 * Both yield messages one at a time, so a unit can have several faults, and Run must use them up
 * before it destroys the node.
 */
using Shots.Check;

namespace Shots.World;

/// <summary>
/// Compares the templates of units with what the game expects of their kind: a state for each number of "status", keys on attacks,
/// triggers, and clips that raise the events which game logic waits for. A hero whose skill has no keyed state could never move again.
/// </summary>
sealed class UnitCheck : IDataCheck
{
    /// <summary>
    /// Folder is the start of a template's location. Each number in Status needs a state, those in
    /// Attacks need a keyed one that plays once, and each entry of Events names an event that a
    /// clip of the matching state must raise.
    /// </summary>
    sealed record Kind(
        string Folder,
        int[] Status,
        int[] Attacks,
        string[] Triggers,
        params (string Parameter, int Value, string Event)[] Events
    );

    /// <summary>
    /// To ask more of a kind, extend its row. Range takes a start and a count: Range(0, 17) is
    /// status 0 to 16, and Range(3, 7) is status 3 to 9, which with three events each gives 21
    /// entries. Statuses in Attacks or Events should also be in Status, since only that list
    /// reports a missing state.
    /// </summary>
    static readonly Kind[] s_kinds =
    [
        new(
            "Prefab/Player/",
            [.. Enumerable.Range(0, 17)],
            [3, 4, 5, 6, 7, 8, 9, 15],
            ["damage", "dead", "changebattle", "dashmotion", "taming", "jobchange"],
            [
                .. Enumerable
                    .Range(3, 7)
                    .SelectMany(s =>
                        new[]
                        {
                            ("status", s, "OnAnimTargetSelect"),
                            ("status", s, "OnAnimApplyDamage"),
                            ("status", s, "OnAnimAttackTargetCheck"),
                        }
                    ),
             ("status", 2, "OnAnimRun"),
             ("status", 11, "OnAnimDeadStart"),
             ("status", 12, "OnAnimMount"),
             ("status", 13, "OnAnimFishingStart"),
             ("status", 15, "OnAnimMentalSkill"),
             ("damage", 0, "OnAnimDamageEnd"),
         ]
     ),
        new(
            "Prefab/MonsterObject/",
            [0, 1, 2, 3, 4, 5, 6, 7, 8, 10],
            [3, 4, 5, 6],
            ["rundamage", "dead"],
            ("status", 3, "OnAnimApplyDamage"),
            ("status", 7, "OnAnimDeadEnd")
        ),
        new("Prefab/NpcObject/", [0, 1, 2], [], ["talk"]),
        new("Prefab/MountObject/", [0, 1, 2], [], []),
        new("Prefab/CartObject/", [0, 1, 2], [], []),
        new("Prefab/CreatureObject/", [0, 1, 2, 3, 4], [3, 4], []),
        new("Prefab/InteractionObject/", [], [], ["finish", "dead"]),
    ];

    public string Name => "units";

    public void Run(Report report)
    {
        using var app = new App(
            new()
            {
                Sources = [new FolderSource(report.Home)],
                Log = line =>
                {
                    // Errors logged while templates are created become findings too; the lock
                    // keeps lines from different threads from mixing in the report.
                    if (line.Level == LogLevel.Error)
                        lock (report)
                            report.Add(line.Text);
                },
            }
        );
        using var _ = app.Enter();
        // No hooks run below a hidden node: the game's own classes would look for their scene.
        var shelf = new Node("Shelf") { Active = false };
        foreach (var location in Templates(report.Home))
            if (Assets.Find<Template>(location) is { } template)
            {
                var node = template.Create(shelf);
                foreach (var fault in Faults(location, node)) report.Add(fault);
                // Removed at once, so the shelf holds one unit at a time.
                node.DestroyNow();
            }
    }

    /// <summary>All templates of the world.</summary>
    static IEnumerable<string> Templates(string home) =>
        Directory
            .EnumerateFiles(Path.Combine(home, "Prefab"), "*.ui", SearchOption.AllDirectories)
        .Select(f => Path.ChangeExtension(Path.GetRelativePath(home, f), null).Replace('\\', '/'));

    /// <summary>Everything that is missing in a unit made from a template.</summary>
    public static IEnumerable<string> Faults(string location, Node unit)
    {
        foreach (var figure in unit.FindAll<Figure>())
            if (figure.Model is null) yield return $"{location}.ui  the model {figure.Location} cannot be read";
        foreach (var effect in unit.FindAll<Effect>())
            if (effect.Plan is null) yield return $"{location}.ui  there is no effect {effect.Name}";
        // Templates outside the listed folders end here, with only their models and effects
        // checked.
        if (Array.Find(s_kinds, k => location.StartsWith(k.Folder, StringComparison.OrdinalIgnoreCase)) is not { } kind) yield break;
        // Each step needs the one before, so a missing animator or an unreadable plan gives one
        // message instead of one for every state.
        if (unit.FindBelow<Animator>() is not { } animator) yield return $"{location}.ui  has no animator";
        else if (animator.Plan is not { } plan) yield return $"{location}.ui  its animator {animator.Location} cannot be read";
        else
            foreach (var fault in Faults(kind, plan, animator)) yield return $"{animator.Location}.animator  {fault} ({location})";
    }

    static IEnumerable<string> Faults(Kind kind, AnimatorPlan plan, Animator animator)
    {
        // Finds the first state that wants this value, or that names the parameter with null,
        // which stands for any value. Triggers are looked up with the value 0.
        AnimatorState? Of(string parameter, int value) =>
            Array.Find(plan.States.ToArray(), s => s.Wants(parameter, value) || s.When.Contains((parameter, null)));
        // The first state counts as the resting one; a key left out is reported just like a wrong
        // one.
        if (plan.States[0].Key != 0) yield return "the resting state needs key=0";
        foreach (var status in kind.Status)
            if (Of("status", status) is null) yield return $"there is no state for status {status}";
        // A missing state is null and matches neither pattern, so it isn't reported a second time
        // here.
        foreach (var status in kind.Attacks)
            if (Of("status", status) is { Key: null or 0 } or { Once: false })
                yield return $"the state for status {status} must be an attack: it needs a key above 0 and \"once\"";
        foreach (var trigger in kind.Triggers)
            if (Of(trigger, 0) is null) yield return $"there is no state for the trigger \"{trigger}\"";
        // One clip of the state is enough for an event, and different clips may raise different
        // ones. States that don't exist are passed over, as they were reported above.
        foreach (var (parameter, value, name) in kind.Events)
            if (Of(parameter, value) is { } state && !state.Clips.Any(c => animator.ClipOf(c, false).Events.Any(e => e.Method == name)))
                yield return $"no clip of the state {state.Name} raises {name}";
    }
}
