/*
 * Turns parsed lines into sounds that can be played. At finds the entry for a location, either by
 * its own name or through the first matching "at" rule, and Named builds a Sound from each name
 * found. Samples of a sound are computed in a background task and shared by name, while a tune is
 * handed on as a score. Render bypasses that store and computes its result directly, and Wav packs
 * two channels into a file.
 */
using System.Collections.Concurrent;
using System.IO.Enumeration;

namespace Engine.Art;

/// <summary>All sounds and tunes by name, and the rules for which of them belongs to a location of the game.</summary>
public sealed class Sounds(IReadOnlyList<Statement> lines)
{
    /// <summary>Samples per second.</summary>
    public const int Rate = 32000;

    /// <summary>
    /// Sounds and tunes share these names, so two entries that differ only in case throw here.
    /// </summary>
    readonly Dictionary<string, Statement> _named = lines
        .Where(n => n.Verb is "sound" or "tune")
        .ToDictionary(n => n.Word(0), StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Racing calls to GetOrAdd may create several Lazy objects, but only the stored one is handed
    /// out, so a name is rendered by one task.
    /// </summary>
    readonly ConcurrentDictionary<string, Lazy<Task<float[]>>> _made = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> Names => _named.Keys;

    /// <summary>The samples of all sounds that have been played so far, for measurements.</summary>
    public IEnumerable<float[]> Kept =>
        _made.Values.Where(made => made is { IsValueCreated: true, Value.IsCompletedSuccessfully: true }).Select(made => made.Value.Result);

    internal IEnumerable<Statement> Airs => lines.Where(n => n.Verb == "air");

    /// <summary>The sound of that name, or the one given by the first line "at" that matches.</summary>
    public Sound At(string location)
    {
        // An exact name wins over the rules, so no rule's pitch, volume or pause applies.
        if (_named.ContainsKey(location)) return Named(location, location);
        var rule = lines.FirstOrDefault(n => n.Verb == "at" && FileSystemName.MatchesSimpleExpression(n.Word(0), location))
            ?? throw new ArgumentException($"there is no sound \"{location}\" in sounds.txt");
        var names = rule.Word(1).Split(',').SelectMany(name => Family(name, rule)).ToArray();
        Sound[] sounds = [.. names.Select(name => Named(name, location, rule))];
        rule.Done();
        return sounds.Length == 1 ? sounds[0] : new(location, sounds, By(rule.Word(1)));
    }

    /// <summary>
    /// "step-{ground}" splits into "step-", "ground" and "", which gives "ground"; without braces
    /// there is one piece and the result is "".
    /// </summary>
    static string By(string name) => name.Split('{', '}') is [_, var by, ..] ? by : "";

    // "step-{ground}" means all sounds whose names begin with "step-".
    string[] Family(string name, Statement rule)
    {
        var stem = name.Split('{')[0];
        string[] all = stem == name ? [name] : [.. _named.Keys.Where(n => n.StartsWith(stem, StringComparison.OrdinalIgnoreCase))];
        // All is true for an empty array, hence the separate check that a stem matched something.
        return all.Length > 0 && all.All(_named.ContainsKey) ? all : throw rule.Fault($"there is no sound \"{name}\"");
    }

    Sound Named(string name, string location, Statement? rule = null)
    {
        var text = _named[name];
        if (text.Verb == "tune") return new(location, new Tune(text));
        var kind = text.Rows.Exists(r => r.Verb == "say") ? SoundKind.Voices : SoundKind.Effects;
        // Keyed by name, not location: places that share a recipe share its samples and differ
        // only in the values set below.
        return new(location, _made.GetOrAdd(name, _ => new(() => Task.Run(() => SoundMaker.Make(text)))), kind, text.Num("time", .4f))
        {
            Recipe = name,
            Stirs = text.Num("stirs"),
            Pitch = rule?.Num("pitch", 1) ?? 1,
            Volume = rule?.Num("volume", 1) ?? 1,
            Pause = rule?.Num("pause") ?? 0,
        };
    }

    /// <summary>Renders a whole sound, or some rounds of a tune.</summary>
    public (float[] Left, float[] Right) Render(string name, float day = 1, float fight = 0, float rounds = 1)
    {
        // Both channels are the same array, so changing one changes the other.
        if (_named[name] is { Verb: "sound" } text) return SoundMaker.Make(text) is var made ? (made, made) : default;
        var tune = new Tune(_named[name]);
        var player = new Tune.Player(tune, new() { Day = day, Fight = fight });
        // With 32 steps of .25 s, one round is 8 s or 256000 samples; notes still ringing then are
        // cut off.
        var length = (int)(rounds * tune.Length * Rate);
        var (left, right) = (new float[length], new float[length]);
        for (var i = 0; i < length; i += 512)
            player.Read(left.AsSpan(i, Math.Min(512, length - i)), right.AsSpan(i, Math.Min(512, length - i)));
        return (left, right);
    }

    /// <summary>Perceived loudness of its loudest tenth of a second.</summary>
    public static float Loudness(ReadOnlySpan<float> samples) => SoundMaker.Loudness(samples);

    /// <summary>
    /// Needs channels of equal length, as left alone sets the sizes. A frame is 2 channels of 2
    /// bytes, hence the 4.
    /// </summary>
    public static byte[] Wav(float[] left, float[] right)
    {
        using var stream = new MemoryStream();
        using var w = new BinaryWriter(stream);
        w.Write("RIFF"u8); w.Write(36 + left.Length * 4); w.Write("WAVEfmt "u8); w.Write(16);
        w.Write((short)1); w.Write((short)2); w.Write(Rate); w.Write(Rate * 4); w.Write((short)4); w.Write((short)16);
        w.Write("data"u8); w.Write(left.Length * 4);
        for (var i = 0; i < left.Length; i++)
        {
            // Without the clamp, a sum of notes beyond 1 would not fit into a short.
            w.Write((short)(Math.Clamp(left[i], -1, 1) * 32767));
            w.Write((short)(Math.Clamp(right[i], -1, 1) * 32767));
        }
        return stream.ToArray();
    }
}
