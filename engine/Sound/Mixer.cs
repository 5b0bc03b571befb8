using System.Collections.Concurrent;
using Engine.Art;

namespace Engine;

/// <summary>
/// Adds up all voices into one stream of samples, for a sound device or a file. Loudness glides, so nothing clicks, and what gets too loud
/// together is bent instead of cut.
/// </summary>
public sealed class Mixer : ISoundOutput
{
    public const int Rate = Sounds.Rate;

    /// <summary>Part of the way to the wanted loudness in one sample: nearly all of it in 5 ms.</summary>
    const float Glide = .02f;

    readonly ConcurrentQueue<Voice> _new = [];
    readonly List<Line> _lines = [];

    sealed class Line(Voice voice)
    {
        public readonly Voice Voice = voice;
        public int At;
        public float Loudness = -1;
    }

    public void Start(Voice voice)
    {
        _ = voice.Sound.Samples;        // begins to work it out
        _new.Enqueue(voice);
    }

    /// <summary>Writes the next samples. One thread at a time, but not that of the app.</summary>
    public void Read(Span<float> into)
    {
        while (_new.TryDequeue(out var voice)) _lines.Add(new(voice));
        into.Clear();
        foreach (var line in _lines) Add(line, into);
        _lines.RemoveAll(static l => l.At < 0);
        foreach (ref var sample in into) sample = Bend(sample);
    }

    static void Add(Line line, Span<float> into)
    {
        var (voice, task) = (line.Voice, line.Voice.Sound.Samples);
        if (!task.IsCompleted && !voice.IsOver) return;
        if (!task.IsCompletedSuccessfully) { line.At = -1; return; }
        var samples = task.Result;
        // What ended by its length still has its last samples here; what was stopped glides to nothing.
        var wanted = voice.Loudness;
        if (line.Loudness < 0) line.Loudness = wanted;
        for (var i = 0; i < into.Length; i++)
        {
            if (line.At >= samples.Length)
            {
                if (!voice.Loop) { line.At = -1; return; }
                line.At = 0;
            }
            line.Loudness += (wanted - line.Loudness) * Glide;
            into[i] += samples[line.At++] * line.Loudness;
        }
        if (voice.IsOver && line.Loudness < 1e-4f) line.At = -1;
    }

    // Straight up to .7, then ever flatter towards 1.
    static float Bend(float sample)
    {
        const float Knee = .7f, Room = 1 - Knee;
        var over = MathF.Abs(sample) - Knee;
        return over <= 0 ? sample : MathF.CopySign(Knee + Room * over / (over + Room), sample);
    }
}
