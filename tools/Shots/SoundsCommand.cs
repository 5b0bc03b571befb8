/*
 * Renders each chosen sound, writes it as a WAV file and prints a row of measurements. The names
 * are checked before the first sound is rendered, so a misspelt one leaves no files behind. The
 * figures come from the left channel alone.
 */
using System.Diagnostics;
using Engine.Art;

namespace Shots;

/// <summary>Writes sounds into files that can be played, and measures whether they are too loud, too thin or click.</summary>
sealed class SoundsCommand : ICommand
{
    public string Name => "sounds";
    public string Help =>
        "[NAME...] [--out FOLDER] [--day 0..1] [--fight 0..1] [--rounds 1]  writes sounds and tunes as WAV files and measures them";

    public bool Run(Arguments given)
    {
        var sounds = Library.OfContent().Sounds;
        var names = given.Words.Count > 0 ? given.Words : sounds.Names;
        if (names.FirstOrDefault(name => !sounds.Names.Contains(name)) is { } unknown)
            throw new FormatException($"there is no sound '{unknown}'; they are in content/sounds.txt and music.txt");
        Console.WriteLine("seconds  loudness  peak  below 250 Hz  above 2 kHz  ms to make");
        foreach (var name in names)
        {
            var watch = Stopwatch.StartNew();
            var (left, right) = sounds.Render(name, given.Number("day", 1), given.Number("fight", 0), given.Number("rounds", 1));
            var time = watch.Elapsed.TotalMilliseconds;
            File.WriteAllBytes(Path.ChangeExtension(given.File(name), ".wav"), Sounds.Wav(left, right));
            var (low, high) = Balance(left);
            Console.WriteLine(
                $"{left.Length / (float)Sounds.Rate,7:0.00}  {Sounds.Loudness(left),8:0.000}  {left.Max(MathF.Abs),4:0.00}  {low,12:0%}  {high,11:0%}  {time,10:0}  {name}"
            );
        }
        return true;
    }

    /// <summary>
    /// Gives the shares of energy in the low and high bands. What lies between them counts only
    /// towards the total, so the two need not add up to 1.
    /// </summary>
    static (float Low, float High) Balance(float[] samples)
    {
        // The total starts just above zero, so that silence gives 0 instead of a division by zero.
        float low = 0, middle = 0, all = 1e-9f, lows = 0, highs = 0;
        foreach (var s in samples)
        {
            // The factors suit 32000 samples per second: 1 - exp(-2π · 250 / 32000) is .048, and
            // 2000 Hz gives .325. At another rate the table's headings would be wrong.
            low += (s - low) * .048f;
            middle += (s - middle) * .325f;
            (all, lows, highs) = (all + s * s, lows + low * low, highs + (s - middle) * (s - middle));
        }
        return (lows / all, highs / all);
    }
}
