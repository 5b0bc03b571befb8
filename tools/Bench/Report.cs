namespace Bench;

/// <summary>The table of budgets: the aim, the time of our own code, and the time including the graphics driver of this machine.</summary>
sealed class Report
{
    public static void Head(string first = "own code", string second = "with driver") =>
        Console.WriteLine($"\n{"",-46}{"aim",14}{first,14}{second,14}");

    public static void Line(string what, string aim, string own, string driver = "") =>
        Console.WriteLine($"{what,-46}{aim,14}{own,14}{driver,14}");

    public static string Ms(double ms) => $"{ms:0.00} ms";
}
