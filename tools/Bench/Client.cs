using System.Diagnostics;

namespace Bench;

/// <summary>The published program, in its window and with its server inside.</summary>
static class Client
{
    const string Program = "app/bin/ready/Morvane.dll";

    public static bool Exists => File.Exists(Program);

    /// <summary>Plays as a script says and returns what the program has printed.</summary>
    /// <param name="draws">Whether the graphics driver draws anything, if it lets us choose.</param>
    public static string Play(string data, string script, string[] options, bool draws = true)
    {
        var start = new ProcessStartInfo(
            "dotnet",
            [Program, "--data", data, "--shot", Path.Combine(data, "last.png"), "--do", script, .. options]
        )
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        // Mesa, which draws in software without a graphics card, can skip the drawing. Other drivers ignore this variable.
        if (!draws) start.Environment["GALLIUM_NOOP"] = "true";
        using var program = Process.Start(start)!;
        program.ErrorDataReceived += (_, _) => { };
        program.BeginErrorReadLine();
        var told = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        return told;
    }
}
