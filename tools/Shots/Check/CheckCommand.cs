/*
 * Finds the data checks by reflection, so a new class that implements IDataCheck takes part
 * without being registered, but needs a constructor without parameters. The chosen checks write
 * into one shared report, which is printed after the last of them.
 */
namespace Shots.Check;

/// <summary>The data check: goes through all content and reports every fault with its file and line.</summary>
sealed class CheckCommand : ICommand
{
    public string Name => "check";
    public string Help => "[pages | code | ...]  checks all content, or a part of it; reports every fault with its file and line";

    public bool Run(Arguments given)
    {
        var checks = typeof(IDataCheck).Assembly.GetTypes().Where(t => t.IsClass && t.IsAssignableTo(typeof(IDataCheck)))
            .Select(t => (IDataCheck)Activator.CreateInstance(t)!).OrderBy(c => c.Name).ToList();
        // An unknown name stops the command before any check runs.
        if (given.Words.Find(w => !checks.Exists(c => c.Name == w)) is { } unknown)
            throw new FormatException($"there is no check '{unknown}', only: {string.Join(", ", checks.Select(c => c.Name))}");
        var report = new Report(ContentFolder.Home);
        // A check that throws becomes a fault itself, so the others still run.
        foreach (var check in checks.Where(c => given.Words.Count == 0 || given.Words.Contains(c.Name)))
            try { check.Run(report); }
            catch (Exception e) { report.Add(check.Name, $"the check itself failed: {e}"); }
        foreach (var fault in report.Faults.Order()) Console.WriteLine(fault);
        foreach (var note in report.Notes) Console.WriteLine("note: " + note);
        Console.WriteLine(report.Faults.Count == 1 ? "1 fault" : $"{report.Faults.Count} faults");
        // Notes don't make the command fail.
        return report.Faults.Count == 0;
    }
}
