using Engine.Art;

namespace Engine;

/// <summary>The kinds of sound that have their own volume settings.</summary>
public enum SoundKind { Effects, Music, Voices }

/// <summary>A sound by its location. Effects are computed on another thread when they are first played, tunes while they play.</summary>
public sealed class Sound
{
    readonly Lazy<Task<float[]>>? _samples;
    readonly Sound[] _choices = [];
    readonly string _by = "";
    int _last = -1;

    internal Sound(string location, Lazy<Task<float[]>> samples, SoundKind kind, float length) =>
        (Location, _samples, Kind, Length) = (location, samples, kind, length);

    internal Sound(string location, Tune tune) => (Location, Tune, Kind, Length) = (location, tune, SoundKind.Music, tune.Length);

    /// <summary>One of several sounds, chosen at random or by the answer to <paramref name="by"/>.</summary>
    internal Sound(string location, Sound[] choices, string by) =>
        (Location, Kind, _choices, _by, Length) = (location, choices[0].Kind, choices, by, choices.Max(c => c.Length));

    /// <summary>A sound made by the program: samples from -1 to 1, in one channel, <see cref="Sounds.Rate"/> per second.</summary>
    public Sound(string location, float[] samples, SoundKind kind = SoundKind.Effects)
        : this(location, new(Task.FromResult(samples)), kind, samples.Length / (float)Sounds.Rate) { }

    public string Location { get; }
    public string Name => Path.GetFileName(Location);
    public SoundKind Kind { get; }

    /// <summary>Seconds. For a tune, the length of one round.</summary>
    public float Length { get; }

    /// <summary>Its name in sounds.txt; empty for a sound made by the program.</summary>
    public string Recipe { get; init; } = "";

    /// <summary>How much it contributes to the music of a fight, 0 to 1.</summary>
    internal float Stirs { get; init; }

    /// <summary>The factor by which it is played faster and higher.</summary>
    internal float Pitch { get; init; } = 1;

    /// <summary>Makes it louder than it was made, for sounds from quiet sources.</summary>
    internal float Volume { get; init; } = 1;

    /// <summary>Seconds during which no other source may repeat it.</summary>
    internal float Pause { get; init; }

    /// <summary>Sounds of the interface are always the same and near; all others vary a little and have the echo of their place.</summary>
    internal bool InWorld => Recipe != "" && !Location.Contains("/UI/", StringComparison.OrdinalIgnoreCase);

    internal Tune? Tune { get; }
    internal Task<float[]>? Samples => _samples?.Value;

    /// <summary>Chooses the sound to play this time: never the same one twice in a row.</summary>
    internal Sound Choose(Func<string, string> ask)
    {
        if (_choices.Length == 0) return this;
        if (_by != "" && ask(_by) is var answer)
            return Array.Find(_choices, c => c.Recipe.EndsWith("-" + answer, StringComparison.Ordinal))
                ?? Array.Find(_choices, c => c.Recipe.EndsWith("-any", StringComparison.Ordinal))
                ?? _choices[0];
        _last =
            _last < 0 || _choices.Length == 1
                ? Random.Shared.Next(_choices.Length)
                : (_last + Random.Shared.Next(1, _choices.Length)) % _choices.Length;
        return _choices[_last];
    }
}
