using Engine.Art;

namespace Engine;

/// <summary>
/// Adds up all voices into one stream of samples, for a sound device or a file. Loudness changes gradually, so nothing clicks, and sums
/// that are too loud are compressed instead of clipped.
/// </summary>
public sealed class Mixer : ISoundOutput
{
    public const int Rate = Sounds.Rate;

    /// <summary>How much of the way to the wanted loudness is covered in one sample: nearly all of it in 5 ms.</summary>
    const float Glide = .02f;

    /// <summary>So many voices never wait for a sound card that works.</summary>
    const int Many = 100;

    readonly List<Voice> _new = [];
    readonly List<Line> _lines = [];
    readonly Room _room = new();
    float[] _left = [], _right = [], _back = [], _own = [], _other = [];

    sealed class Line(Voice voice)
    {
        public readonly Voice Voice = voice;
        public readonly Tune.Player? Player = voice.Sound.Tune is { } tune ? new(tune, voice.Mood) : null;
        public double At;
        public float Left = -1, Right;
        public bool Over;
    }

    public void Start(Voice voice)
    {
        _ = voice.Sound.Samples; // starts computing it
        lock (_new)
        {
            // Once the last speaker is unplugged, nobody reads any more.
            if (_new.Count >= Many) _new.RemoveAll(static waiting => waiting.IsOver);
            _new.Add(voice);
        }
    }

    /// <summary>Writes the next samples, left and right in turn. Call it from one thread at a time, but not from that of the app.</summary>
    public void Read(Span<float> into)
    {
        var count = into.Length / 2;
        if (_left.Length < count)
            (_left, _right, _back, _own, _other) = (
                new float[count],
                new float[count],
                new float[count],
                new float[count],
                new float[count]
            );
        Span<float> left = _left.AsSpan(0, count), right = _right.AsSpan(0, count), back = _back.AsSpan(0, count);
        left.Clear();
        right.Clear();
        back.Clear();
        lock (_new)
        {
            foreach (var voice in _new) _lines.Add(new(voice));
            _new.Clear();
        }
        foreach (var line in _lines)
        {
            Span<float> own = _own.AsSpan(0, count), other = _other.AsSpan(0, count);
            if (Play(line, own, other)) Add(line, own, other, left, right, back);
        }
        _lines.RemoveAll(static l => l.Over);
        _room.Add(back, left, right);
        for (var i = 0; i < count; i++) (into[2 * i], into[2 * i + 1]) = (Bend(left[i]), Bend(right[i]));
    }

    /// <summary>The line's next samples; false if there are none yet.</summary>
    static bool Play(Line line, Span<float> left, Span<float> right)
    {
        left.Clear();
        right.Clear();
        var voice = line.Voice;
        if (line.Player is { } player) player.Read(left, right, voice.Loop);
        else if (voice.Sound.Samples is not { IsCompleted: true } task)
        {
            line.Over = voice.IsOver;
            return false;
        }
        else line.Over = !task.IsCompletedSuccessfully || !Copy(line, task.Result, left, right);
        return true;
    }

    static bool Copy(Line line, float[] samples, Span<float> left, Span<float> right)
    {
        for (var i = 0; i < left.Length; i++, line.At += line.Voice.Pitch)
        {
            if (line.At >= samples.Length)
            {
                if (!line.Voice.Loop) return false;
                line.At -= samples.Length;
            }
            var (at, part) = ((int)line.At, (float)(line.At % 1));
            left[i] = right[i] = part == 0 ? samples[at] : samples[at] * (1 - part) + samples[(at + 1) % samples.Length] * part;
        }
        return true;
    }

    // A sound that has reached its end still has its last samples here; one that was stopped fades to nothing.
    static void Add(Line line, Span<float> own, Span<float> other, Span<float> left, Span<float> right, Span<float> back)
    {
        var voice = line.Voice;
        var (toLeft, toRight, room) = (
            voice.Loudness * MathF.Min(1, 1 - voice.Pan),
            voice.Loudness * MathF.Min(1, 1 + voice.Pan),
            voice.Room / 2
        );
        if (line.Left < 0) (line.Left, line.Right) = (toLeft, toRight);
        for (var i = 0; i < own.Length; i++)
        {
            line.Left += (toLeft - line.Left) * Glide;
            line.Right += (toRight - line.Right) * Glide;
            var (l, r) = (own[i] * line.Left, other[i] * line.Right);
            if (!float.IsFinite(l + r))
            {
                line.Over = true; // in the echo, it would silence everything else for ever
                return;
            }
            left[i] += l;
            right[i] += r;
            back[i] += (l + r) * room;
        }
        if (voice.IsOver && line.Left + line.Right < 2e-4f) line.Over = true;
        if (voice.IsOver && line.Player is { IsSilent: true }) line.Over = true;
    }

    // Linear up to .7, then ever flatter towards 1.
    static float Bend(float sample)
    {
        const float Knee = .7f, Room = 1 - Knee;
        var over = MathF.Abs(sample) - Knee;
        return over <= 0 ? sample : MathF.CopySign(Knee + Room * over / (over + Room), sample);
    }
}
