namespace Engine.Art;

/// <summary>
/// Computes one "sound" of sounds.txt: layers of sliding tones, filtered noise, notes of the instruments and a voice without words.
/// </summary>
sealed class SoundMaker
{
    const int Rate = Sounds.Rate;

    /// <summary>Perceived loudness of a sound with volume=1.</summary>
    const float Full = .30f, Highest = .92f;

    /// <summary>A looping sound is this many seconds longer; the surplus is blended into its start.</summary>
    const float Seam = .6f;

    /// <summary>Resonances of a throat. "m" hums, "h" is only breath.</summary>
    static readonly Dictionary<char, (float[] At, float Loud)> s_vowels = new (char, (float[], float))[]
    {
        ('a', ([820, 1250, 2750], 1)), ('e', ([480, 1850, 2650], .95f)), ('i', ([320, 2250, 3000], .8f)), ('o', ([480, 850, 2600], 1)),
        ('u', ([340, 720, 2400], .85f)), ('y', ([330, 1750, 2300], .8f)), ('m', ([260, 1100, 2200], .45f)), ('h', ([700, 1500, 2600], .5f)),
    }.ToDictionary();

    readonly float[] _samples;
    readonly float _length;
    readonly bool _loop;

    SoundMaker(Statement text)
    {
        (_length, _loop) = (text.Num("time", .4f), text.Text("loop") == "yes");
        _samples = new float[(int)((_length + (_loop ? Seam : 0)) * Rate)];
    }

    public static float[] Make(Statement text)
    {
        var maker = new SoundMaker(text);
        foreach (var row in text.Rows) maker.Layer(row);
        text.Num("stirs");
        var samples = maker._loop ? maker.Close() : maker._samples;
        Finish(samples, text.Num("volume", .5f), maker._loop);
        text.Done();
        return samples;
    }

    // A layer is played once, several times in a row, or many times at random moments.
    void Layer(Statement r)
    {
        var random = new Random(r.Int("seed", 7));
        float at = r.Num("at"), gap = r.Num("gap", .1f), spread = r.Num("spread"), all = _samples.Length / (float)Rate;
        int times = r.Int("times", 1), many = r.Int("many");
        for (var i = 0; i < Math.Max(times, many); i++)
        {
            var pitch = MathF.Pow(2, spread * ((float)random.NextDouble() - .5f));
            var (along, loud) = ((float)random.NextDouble(), r.Num("volume", .5f));
            if (many == 0) Play(r, at + i * gap, pitch, loud, random);
            else
                Play(
                    r,
                    at + (all - at - r.Num("length", .1f)) * along,
                    pitch,
                    loud * (_loop ? .3f + .7f * (float)random.NextDouble() : (1 - along) * (1 - along)),
                    random
                );
        }
    }

    void Play(Statement r, float at, float pitch, float loud, Random random)
    {
        var first = (int)(at * Rate);
        if (Instruments.Has(r.Verb)) Notes(r, first, loud, random);
        else if (r.Verb == "say") Say(r, first, pitch, loud, random);
        else if (r.Verb == "noise") Noise(r, first, pitch, loud, random);
        else Tone(r, first, pitch, loud);
    }

    int Count(Statement r, int first) =>
        Math.Min((int)(r.Num("length", (_samples.Length - first) / (float)Rate) * Rate), _samples.Length - first);

    /// <summary>
    /// Rises during the attack, then fades to nothing at the end of the layer. A looping sound keeps its loudness but may sway.
    /// </summary>
    float Shape(Statement r, float t, float attack, float length)
    {
        if (_loop && !r.Has("length")) return 1 + r.Num("sway") * .55f * Sway(t);
        return t < attack ? t / attack : MathF.Pow(MathF.Max(0, 1 - (t - attack) / MathF.Max(length - attack, .001f)), 2);
    }

    // From -1 to 1, with the same value at the end as at the start.
    float Sway(float t)
    {
        var turn = 2 * MathF.PI * t / _length;
        return (MathF.Sin(turn) + MathF.Sin(turn * 3 + 1) * .7f + MathF.Sin(turn * 5 + 4) * .5f) / 2.2f;
    }

    void Tone(Statement r, int first, float pitch, float loud)
    {
        float from = r.Num("from", 440) * pitch,
            to = r.Num("to", from / pitch) * pitch,
            attack = r.Num("attack", .004f),
            shake = r.Num("shake"),
            phase = 0;
        var count = Count(r, first);
        var length = count / (float)Rate;
        for (var i = 0; i < count; i++)
        {
            var t = i / (float)Rate;
            phase = (phase + from * MathF.Pow(to / from, t / length) * (1 + shake * MathF.Sin(t * 38)) / Rate) % 1;
            _samples[first + i] += Wave(r, phase) * Shape(r, t, attack, length) * loud;
        }
    }

    static float Wave(Statement r, float phase) => r.Verb switch
    {
        "sine" => MathF.Sin(phase * 2 * MathF.PI),
        "triangle" => 4 * MathF.Abs(phase - .5f) - 1,
        "saw" => 2 * phase - 1,
        "square" => phase < .5f ? .7f : -.7f,
        _ => throw r.Fault($"\"{r.Verb}\" is neither a wave nor an instrument"),
    };

    void Noise(Statement r, int first, float pitch, float loud, Random random)
    {
        float from = r.Num("from", 2000) * pitch,
            to = r.Num("to", from / pitch) * pitch,
            attack = r.Num("attack", .004f),
            width = r.Num("width", .6f),
            sway = r.Num("sway");
        var (count, filter) = (Count(r, first), new Resonance(from, width));
        var length = count / (float)Rate;
        for (var i = 0; i < count; i++)
        {
            var t = i / (float)Rate;
            if (i % 16 == 0) filter.Tune(from * MathF.Pow(to / from, t / length) * MathF.Pow(2, sway * Sway(t)), width);
            _samples[first + i] += filter.Next((float)random.NextDouble() * 2 - 1) * Shape(r, t, attack, length) * loud;
        }
    }

    // Notes one after another; "c5,e5" are struck together.
    void Notes(Statement r, int first, float loud, Random random)
    {
        var gap = r.Num("gap", .1f);
        for (var i = 0; i < r.Words.Count; i++)
            foreach (var note in r.Words[i].Split(',').Where(n => n != "."))
            {
                var heard = Instruments.Play(r.Verb, Instruments.Pitch(Instruments.Key(note, r)), r.Num("length", gap), loud, random);
                for (var at = first + (int)(i * gap * Rate); at < _samples.Length && !heard.Over; at++) _samples[at] += heard.Next();
            }
    }

    // A throat: buzz and breath go through resonances that move from vowel to vowel. "size" is the size of the speaker.
    void Say(Statement r, int first, float pitch, float loud, Random random)
    {
        var vowels = r.Word(0, "a")
            .Select(c => s_vowels.TryGetValue(c, out var v) ? v : throw r.Fault($"there is no vowel \"{c}\""))
            .ToArray();
        float from = r.Num("from", 200) * pitch,
            to = r.Num("to", from / pitch) * pitch,
            over = r.Num("over", (from + to) / 2 / pitch) * pitch,
            air = r.Num("air", .12f),
            size = r.Num("size", 1),
            phase = 0,
            breath = 0;
        var parts = new Resonance[3];
        var count = Count(r, first);
        for (var i = 0; i < count; i++)
        {
            var (t, along) = (i / (float)Rate, i / (float)count);
            if (i % 16 == 0) breath = Shape(vowels, along, size, parts);
            // The pitch of the voice goes from "from" over "over" to "to".
            var speed =
                (along < .5f ? Maths.Lerp(from, over, Maths.Smooth(along * 2)) : Maths.Lerp(over, to, Maths.Smooth(along * 2 - 1)))
                * (1 + .008f * MathF.Sin(t * 35))
                / Rate;
            var buzz = Sustained.Saw(ref phase, speed) * (1 - breath) + ((float)random.NextDouble() * 2 - 1) * (air + breath * .6f);
            var heard = parts[0].Next(buzz) + parts[1].Next(buzz) * .6f + parts[2].Next(buzz) * .3f;
            _samples[first + i] += heard * loud * Maths.Smooth(t / .03f) * Maths.Smooth((1 - along) * 4);
        }
    }

    // Returns the share of breath.
    static float Shape((float[] At, float Loud)[] vowels, float along, float size, Resonance[] parts)
    {
        var at = along * (vowels.Length - 1);
        var (a, b, t) = (vowels[(int)at], vowels[Math.Min((int)at + 1, vowels.Length - 1)], Maths.Smooth(at % 1));
        for (var k = 0; k < 3; k++) parts[k].Tune(Maths.Lerp(a.At[k], b.At[k], t) / size, .16f / Maths.Lerp(a.Loud, b.Loud, t));
        return Maths.Lerp(a.Loud == .5f ? 1 : 0, b.Loud == .5f ? 1 : 0, t);
    }

    // Fades the end into the start, so that the loop can't be heard.
    float[] Close()
    {
        var seam = (int)(Seam * Rate);
        var round = _samples[..^seam];
        for (var i = 0; i < seam; i++)
        {
            var (sin, cos) = MathF.SinCos(i / (float)seam * MathF.PI / 2);
            round[i] = round[i] * sin + _samples[round.Length + i] * cos;
        }
        return round;
    }

    static void Finish(float[] s, float volume, bool loop)
    {
        var mean = s.Average();
        for (var i = 0; i < s.Length; i++) s[i] -= mean;
        var factor = MathF.Min(volume * Full / (Loudness(s) + 1e-6f), Highest / (s.Max(MathF.Abs) + 1e-6f));
        var soft = Math.Min(s.Length / 3, Rate / 16);
        for (var i = 0; i < s.Length; i++) s[i] *= loop ? factor : factor * Maths.Clamp01((s.Length - 1 - i) / (float)soft);
    }

    /// <summary>Perceived loudness of the loudest tenth of a second: low tones count less and high ones more.</summary>
    public static float Loudness(ReadOnlySpan<float> s)
    {
        float low = 0, middle = 0, sum = 0, most = 0;
        for (var i = 0; i < s.Length; i++)
        {
            low += (s[i] - low) * .03f;
            middle += (s[i] - middle) * .3f;
            sum += MathF.Pow(s[i] - low + (s[i] - middle) * .5f, 2);
            if (i % (Rate / 10) == Rate / 10 - 1 || i == s.Length - 1) (most, sum) = (MathF.Max(most, sum), 0);
        }
        return MathF.Sqrt(most / (Rate / 10));
    }
}
