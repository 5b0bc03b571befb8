using Engine.Art;

namespace Engine;

/// <summary>What the player turns up and down by itself.</summary>
public enum SoundKind { Effects, Music, Voices }

/// <summary>A sound by its location. It is worked out on another thread when it is played for the first time.</summary>
public sealed class Sound
{
    readonly Lazy<Task<float[]>> _samples;

    internal Sound(string location, Lazy<Task<float[]>> samples, SoundKind kind, float length) =>
        (Location, _samples, Kind, Length) = (location, samples, kind, length);

    /// <summary>One of the program's own making: -1 to 1, in one channel, <see cref="Sounds.Rate"/> a second.</summary>
    public Sound(string location, float[] samples, SoundKind kind = SoundKind.Effects)
        : this(location, new(Task.FromResult(samples)), kind, samples.Length / (float)Sounds.Rate) { }

    public string Location { get; }
    public string Name => Path.GetFileName(Location);
    public SoundKind Kind { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal Task<float[]> Samples => _samples.Value;
}
