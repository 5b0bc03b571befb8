namespace Bench;

/// <summary>The table of budgets: the aim, the time of our own code, and the time including the graphics driver of this machine.</summary>
sealed class Report
{
    public static void Head() => Console.WriteLine($"\n{"",-46}{"aim",14}{"own code",14}{"with driver",14}");

    public static void Line(string what, string aim, string own, string driver = "") =>
        Console.WriteLine($"{what,-46}{aim,14}{own,14}{driver,14}");

    public static string Ms(double ms) => $"{ms:0.00} ms";
}
