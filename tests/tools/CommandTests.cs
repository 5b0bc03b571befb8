using System.Diagnostics;

namespace Tests.Tools;

/// <summary>The commands in the root folder that have no program of their own to read their arguments.</summary>
public sealed class CommandTests
{
    [Theory]
    [InlineData("test", "--fast")]
    [InlineData("bench", "everything")]
    [InlineData("evenings", "30 5")]
    [InlineData("story", "31")]
    [InlineData("story", "hero 12")]
    [InlineData("monkey", "an hour")]
    public void They_explain_their_arguments_and_refuse_others_at_once(string command, string wrong)
    {
        if (OperatingSystem.IsWindows()) return; // they are shell scripts
        Assert.StartsWith("0 ", Run(command, "--help"));
        Assert.Equal($"2 ./{command} doesn't take \"{wrong}\"; ./{command} --help says what it takes.\n", Run(command, wrong));
    }

    /// <summary>The exit code and everything that was printed.</summary>
    static string Run(string command, string words)
    {
        var start = new ProcessStartInfo("bash", [command, .. words.Split(' ')])
        {
            WorkingDirectory = Path.GetDirectoryName(ContentFolder.Home),
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        if (!process.WaitForExit(TimeSpan.FromSeconds(10))) process.Kill(entireProcessTree: true);
        return $"{process.ExitCode} {process.StandardOutput.ReadToEnd()}{process.StandardError.ReadToEnd()}";
    }
}
