using System.Collections.Concurrent;
using System.IO.Enumeration;

namespace Engine.Art;

/// <summary>
/// Sounds and tunes worked out from the lines of sounds.txt: tones that slide, filtered noise, and rows of notes for small instruments.
/// </summary>
public sealed class Sounds(IReadOnlyList<Statement> lines)
{
    /// <summary>Samples a second.</summary>
    public const int Rate = 32000;

    readonly ConcurrentDictionary<string, Lazy<Task<float[]>>> _made = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> Names => lines.Where(n => n.Verb != "at").Select(n => n.Word(0));

    Statement? Named(string name) => lines.FirstOrDefault(l => l.Verb != "at" && l.Word(0).Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>What stands for a location: a sound of that name, or what the first line "at" that fits says. A location of the game that no line names is silent.</summary>
    public Sound At(string location)
    {
        if (Named(location) is { } own) return Of(location, own);
        foreach (var rule in lines.Where(n => n.Verb == "at"))
            if (FileSystemName.MatchesSimpleExpression(rule.Word(0), location))
                return Of(location, Named(rule.Word(1)) ?? throw rule.Fault($"there is no sound \"{rule.Word(1)}\""));
        return location.StartsWith("Sound/", StringComparison.OrdinalIgnoreCase) ? new(location, new float[1])
            : throw new ArgumentException($"there is no sound \"{location}\" in sounds.txt");
    }

    Sound Of(string location, Statement recipe)
    {
        var kind = recipe.Verb == "tune" ? SoundKind.Music : location.Contains("Voice") ? SoundKind.Voices : SoundKind.Effects;
        var name = recipe.Word(0);
        var samples = _made.GetOrAdd(name, static (name, all) => new(() => Task.Run(() => all.Make(name))), this);
        return new(location, samples, kind, recipe.Num("time", .4f));
    }

    public float[] Make(string name)
    {
        var n = Named(name) ?? throw new ArgumentException($"there is no sound \"{name}\"");
        var samples = new float[(int)(n.Num("time", .4f) * Rate)];
        bool tune = n.Verb == "tune";
        foreach (var r in n.Rows) { if (tune) Voice(r, samples, n.Num("step", .25f)); else if (r.Verb == "noise") Noise(r, samples); else Tone(r, samples); }
        Finish(samples, n.Num("volume", .8f), tune);
        n.Done();
        return samples;
    }

    static float Wave(string kind, float phase)
    {
        float p = phase - MathF.Floor(phase);
        return kind switch { "saw" => 2 * p - 1, "square" => p < .5f ? .7f : -.7f, "triangle" => 4 * MathF.Abs(p - .5f) - 1, _ => MathF.Sin(p * 2 * MathF.PI) };
    }

    /// <summary>Rises within the attack, then fades to nothing at the end of the layer.</summary>
    static float Shape(float t, float attack, float length) => t < attack ? t / attack : MathF.Pow(MathF.Max(0, 1 - (t - attack) / MathF.Max(length - attack, .001f)), 2);

    static void Tone(Statement r, float[] s)
    {
        float from = r.Num("from", 440), to = r.Num("to", from), at = r.Num("at"), length = r.Num("length", s.Length / (float)Rate - at), attack = r.Num("attack", .004f), loud = r.Num("volume", .5f), shake = r.Num("shake"), phase = 0;
        int first = (int)(at * Rate), count = Math.Min((int)(length * Rate), s.Length - first);
        for (int i = 0; i < count; i++)
        {
            float t = i / (float)Rate, pitch = from * MathF.Pow(to / from, t / length) * (1 + shake * MathF.Sin(t * 38));
            phase += pitch / Rate;
            s[first + i] += Wave(r.Verb, phase) * Shape(t, attack, length) * loud;
        }
    }

    static void Noise(Statement r, float[] s)
    {
        float from = r.Num("from", 2000), to = r.Num("to", from), at = r.Num("at"), length = r.Num("length", s.Length / (float)Rate - at), attack = r.Num("attack", .004f), loud = r.Num("volume", .5f), width = r.Num("width", .6f), low = 0, band = 0;
        var random = new Random(r.Int("seed", 7));
        int first = (int)(at * Rate), count = Math.Min((int)(length * Rate), s.Length - first);
        for (int i = 0; i < count; i++)
        {
            float t = i / (float)Rate, f = 2 * MathF.Sin(MathF.PI * MathF.Min(from * MathF.Pow(to / from, t / length), Rate / 6f) / Rate);
            low += f * band;
            band += f * ((float)random.NextDouble() * 2 - 1 - low - width * band);
            s[first + i] += band * Shape(t, attack, length) * loud;
        }
    }

    // One row of a tune: an instrument and its notes, "." is a rest and "-" holds the note before.
    static void Voice(Statement r, float[] s, float step)
    {
        float loud = r.Num("volume", .3f);
        for (int i = 0; i < r.Words.Count; i++)
        {
            if (r.Words[i] is "." or "-") continue;
            int hold = 1;
            while (i + hold < r.Words.Count && r.Words[i + hold] == "-") hold++;
            Play(r.Verb, Pitch(r.Words[i], r), i * step, hold * step, loud, s);
        }
    }

    static float Pitch(string note, Statement r)
    {
        int key = "c d ef g a b".IndexOf(note[0]);
        if (key < 0 || !char.IsDigit(note[^1])) throw r.Fault($"\"{note}\" is not a note");
        if (note.Contains('+')) key++;
        return 440 * MathF.Pow(2, (key - 9) / 12f + (note[^1] - '4'));
    }

    static void Play(string instrument, float pitch, float at, float length, float loud, float[] s)
    {
        float ring = instrument switch { "harp" => 1.6f, "bell" => 1.9f, "drum" => .35f, "flute" => length + .12f, _ => length + .5f };
        int first = (int)(at * Rate), count = (int)(ring * Rate);
        float wobble = 0;
        for (int i = 0; i < count; i++)
        {
            float t = i / (float)Rate, p = pitch * t;
            wobble += MathF.Sin(t * 33) * .00004f * pitch * MathF.Min(t * 3, 1);
            float v = instrument switch
            {
                "harp" => (MathF.Sin(6.2832f * p) + .45f * MathF.Sin(12.566f * p) * MathF.Exp(-t * 5) + .2f * MathF.Sin(18.85f * p) * MathF.Exp(-t * 9)) * MathF.Exp(-t * 3.2f),
                "bell" => (MathF.Sin(6.2832f * p) + .5f * MathF.Sin(6.2832f * 2.76f * p) * MathF.Exp(-t * 4)) * MathF.Exp(-t * 2.4f),
                "drum" => MathF.Sin(6.2832f * (pitch * t + 14 * (1 - MathF.Exp(-t * 26)) / 6.2832f)) * MathF.Exp(-t * 13),
                "flute" => (MathF.Sin(6.2832f * (p + wobble)) + .18f * MathF.Sin(12.566f * (p + wobble))) * MathF.Min(t * 14, 1) * Maths.Clamp01((ring - t) * 8),
                _ => (MathF.Sin(6.2832f * p) + MathF.Sin(6.2832f * p * 1.004f) + .3f * MathF.Sin(12.566f * p)) * .4f * MathF.Min(t * 2.2f, 1) * Maths.Clamp01((ring - t) * 2),
            };
            // What still rings at the end goes on at the start, so the tune can be looped.
            s[(first + i) % s.Length] += v * MathF.Min(t * 300, 1) * loud;
        }
    }

    static void Finish(float[] s, float volume, bool loop)
    {
        float mean = s.Average(), peak = 1e-6f;
        for (int i = 0; i < s.Length; i++) { s[i] -= mean; peak = MathF.Max(peak, MathF.Abs(s[i])); }
        int soft = Math.Min(s.Length / 8, Rate / 200);
        for (int i = 0; i < s.Length; i++)
        {
            s[i] *= volume / peak;
            if (!loop && i >= s.Length - soft) s[i] *= (s.Length - 1 - i) / (float)soft;
        }
    }

    public static byte[] Wav(float[] samples)
    {
        using var stream = new MemoryStream();
        using var w = new BinaryWriter(stream);
        w.Write("RIFF"u8); w.Write(36 + samples.Length * 2); w.Write("WAVEfmt "u8); w.Write(16);
        w.Write((short)1); w.Write((short)1); w.Write(Rate); w.Write(Rate * 2); w.Write((short)2); w.Write((short)16);
        w.Write("data"u8); w.Write(samples.Length * 2);
        foreach (float f in samples) w.Write((short)(Math.Clamp(f, -1, 1) * 32767));
        return stream.ToArray();
    }
}
