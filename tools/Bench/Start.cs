using System.Diagnostics;
using System.Text.RegularExpressions;
using Tools;

namespace Bench;

/// <summary>The published program, from its start to a new hero in the world. A second start is the one that players know.</summary>
static partial class Start
{
    const string Program = "app/bin/ready/Morvane.dll";

    public static void Run()
    {
        if (!File.Exists(Program)) return;
        var data = Directory.CreateTempSubdirectory("bench");
        try
        {
            Play(data.FullName, Ways.First("Bench"));
            if (Play(data.FullName, $"{Ways.Again}; wait 600; {Ways.World}") is not [var shown, var title, var world, var later]) return;
            Report.Line("the first picture", "0.5 s", $"{shown.Seconds:0.0} s");
            Report.Line("the title page", "2 s", $"{title.Seconds:0.0} s");
            Report.Line("in the world, from there", "5 s", $"{world.Seconds - title.Seconds:0.0} s");
            Report.Line("memory there, with the server inside", "600 MB", $"{later.Megabytes} MB");
        }
        finally
        {
            data.Delete(true);
        }
    }

    static (double Seconds, int Megabytes)[] Play(string data, string script)
    {
        using var program = Process.Start(new ProcessStartInfo("dotnet", [Program, "--data", data, "--shot", Path.Combine(data, "last.png"), "--do", script]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        program.ErrorDataReceived += (_, _) => { };
        program.BeginErrorReadLine();
        var told = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        return [.. Moment().Matches(told).Select(m => (double.Parse(m.Groups[1].Value, System.Globalization.CultureInfo.InvariantCulture), int.Parse(m.Groups[2].Value)))];
    }

    [GeneratedRegex(@"^([\d.]+) s, (\d+) MB: see", RegexOptions.Multiline)]
    private static partial Regex Moment();
}
