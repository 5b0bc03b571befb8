using System.IO.Enumeration;
using Engine.Art;

namespace Engine;

/// <summary>What the player turns up and down by itself.</summary>
public enum SoundKind { Effects, Music, Voices }

/// <summary>
/// A sound by its location. What stands in sounds.txt for the location is worked out when it is played for the first time; a location of the
/// game that nobody has made a sound for is silent.
/// </summary>
public sealed class Sound
{
    static readonly float[] s_silence = new float[1];

    readonly Task<float[]>? _samples;
    readonly Lazy<Task<float[]>> _work;

    internal Sound(string location, string? recipe, SoundKind kind, float length)
    {
        (Location, Kind, Length) = (location, kind, length);
        _samples = recipe is null ? Task.FromResult(s_silence) : null;
        _work = new(() => Task.Run(() => Sounds.Make(recipe!)));
    }

    /// <summary>One of the program's own making, in <see cref="Sounds.Rate"/> samples a second.</summary>
    public Sound(string location, float[] samples, SoundKind kind = SoundKind.Effects) : this(location, null, kind, samples.Length / (float)Sounds.Rate) =>
        _samples = Task.FromResult(samples);

    public string Location { get; }
    public string Name => Path.GetFileName(Location);
    public SoundKind Kind { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>-1 to 1, in one channel. Worked out on another thread as soon as somebody asks.</summary>
    internal Task<float[]> Samples => _samples ?? _work.Value;

    /// <summary>Finds what stands for a location: a recipe of that name, or the first rule "at" that fits.</summary>
    internal static Sound At(string location)
    {
        if (Sounds.Named(location) is { } own) return Of(location, own);
        foreach (var rule in Sounds.Rules)
            if (FileSystemName.MatchesSimpleExpression(rule.Word(0), location))
                return Of(location, Sounds.Named(rule.Word(1)) ?? throw rule.Fault($"there is no sound \"{rule.Word(1)}\""));
        return location.StartsWith("Sound/", StringComparison.OrdinalIgnoreCase) ? new(location, null, SoundKind.Effects, 0)
            : throw new ArgumentException($"there is no sound \"{location}\" in sounds.txt");
    }

    static Sound Of(string location, Art.Node recipe)
    {
        var kind = recipe.Verb == "tune" ? SoundKind.Music : location.Contains("Voice") ? SoundKind.Voices : SoundKind.Effects;
        return new(location, recipe.Word(0), kind, recipe.Num("time", .4f));
    }
}
