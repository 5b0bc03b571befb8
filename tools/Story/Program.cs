/*
 * Turns the chosen evenings into jpg files, or saves one of them as a hero to play. The game is
 * played once to make a young hero, whose data is kept in Young. Each picture starts from a copy
 * of it in a temporary folder, which Life.Prepare makes older and Play runs in a process of its
 * own; Draw then shrinks the result into the target folder. The exit code is 1 if a run failed,
 * and the finally block deletes the temporary folder.
 */
using System.Diagnostics;
using Engine;
using SkiaSharp;
using Story;

// "great" draws the greatest monsters instead of the evenings, and "hero" saves a hero instead of drawing pictures. Names and levels select
// pictures; the remaining word is the folder.
const string Great = "great", Saved = "hero";
var pictures = args.Contains(Great) ? Greats.All : Evenings.All;
// The evenings in Greats share level 30, so "great 30" selects all of them. If nothing matches,
// this is empty and all pictures are drawn.
var wanted = pictures.Where(evening => args.Contains(evening.Name) || args.Contains($"{evening.Level}")).ToArray();
var root = Path.GetDirectoryName(ContentFolder.Home)!;
// Made absolute before the current directory changes to root, so a relative folder counts from
// where the caller stands.
var folder = Path.GetFullPath(
    args.FirstOrDefault(word =>
        word is not (Great or Saved) && !int.TryParse(word, out _) && !Array.Exists(wanted, evening => evening.Name == word)
    ) ?? Path.Combine(root, "tools/Story/bin/pictures")
);
Environment.CurrentDirectory = root;
var home = Directory.CreateTempSubdirectory("story-").FullName;
// A saved game with the hero on his first day, from which all others are made. If the folder is missing, it is made again.
const string Young = "tools/Story/bin/young";
try
{
    Directory.CreateDirectory(folder);
    if (!Directory.Exists(Young))
    {
        // Played in the temporary folder and copied only after success, so a failed first day is
        // not taken for a finished Young next time.
        if (!Play(Path.Combine(home, "young"), "play Aveline; wait 60", Path.Combine(home, "young.png"))) return 1;
        Copy(Path.Combine(home, "young"), Young);
    }
    if (args.Contains(Saved))
    {
        if (Directory.EnumerateFileSystemEntries(folder).Any())
        {
            Console.Error.WriteLine($"{folder} isn't empty. A new hero needs a folder of his own.");
            return 1;
        }
        Copy(Young, folder);
        // Single throws unless exactly one evening was chosen.
        Life.Prepare(folder, wanted.Single());
        return 0;
    }
    Console.WriteLine($"The pictures go to {folder}");
    var missing = 0;
    // Evenings can run side by side because each has a data folder and a process of its own.
    Parallel.ForEach(
        wanted.Length > 0 ? wanted : pictures,
        new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
        evening =>
    {
        if (!Draw(evening)) Interlocked.Increment(ref missing);
    });
    return missing > 0 ? 1 : 0;
}
finally
{
    Directory.Delete(home, recursive: true);
}

bool Draw(Evening evening)
{
    var data = Path.Combine(home, evening.Name);
    Copy(Young, data);
    Life.Prepare(data, evening);
    var picture = Path.Combine(home, evening.Name + ".png");
    var played = Play(data, $"play Aveline; wait 300; {evening.Do}", picture);
    if (File.Exists(picture)) Shrink(picture, Path.Combine(folder, evening.Name + ".jpg"));
    Console.WriteLine($"{(played ? "ok  " : "FAIL")} {evening.Level,2}  {evening.Title}");
    return played;
}

static void Copy(string from, string to)
{
    foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
    {
        var copy = Path.Combine(to, Path.GetRelativePath(from, file));
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(file, copy);
    }
}

// Its output is only shown if something went wrong.
static bool Play(string data, string script, string picture)
{
    string[] words = ["app/bin/ready/Morvane.dll", "--data", data, "--shot", picture, "--frames", "4", "--do", script];
    using var program = Process.Start(
        new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true, RedirectStandardError = true }
    )!;
    // Read in the background while the next line drains the other pipe. If either filled up
    // unread, the game would block on it and never exit.
    var errors = program.StandardError.ReadToEndAsync();
    program.StandardOutput.ReadToEnd();
    program.WaitForExit();
    if (program.ExitCode != 0) Console.Error.WriteLine(string.Join('\n', errors.Result.Split('\n').TakeLast(12)));
    return program.ExitCode == 0;
}

static void Shrink(string png, string jpg)
{
    using var large = SKBitmap.Decode(png);
    using var small = large.Resize(new SKImageInfo(960, 540), new SKSamplingOptions(SKCubicResampler.Mitchell));
    using var data = small.Encode(SKEncodedImageFormat.Jpeg, 82);
    File.WriteAllBytes(jpg, data.ToArray());
}
