namespace Engine;

/// <summary>A sound that is playing. The app changes its loudness, and the mixer reads it on another thread.</summary>
public sealed class Voice
{
    /// <summary>Seconds that it takes to cut off a sound without a click.</summary>
    public const float Soft = .02f;

    readonly SoundSource? _source;
    readonly float _volume = 1;
    float _fade, _fadeTo = 1, _fadeSpeed;
    double _ends;
    volatile bool _loop, _over;
    volatile float _loudness, _pan;

    internal Voice(SoundSource? source, Sound sound, float volume, bool loop, float fadeIn)
    {
        var varies = sound.InWorld && !loop;
        (_source, Sound, _volume, _loop) = (
            source,
            sound,
            volume * sound.Volume * (varies ? .8f + .2f * Random.Shared.NextSingle() : 1),
            loop
        );
        _fade = fadeIn > 0 ? 0 : 1;
        _fadeSpeed = fadeIn > 0 ? 1 / fadeIn : 0;
        // Identical footsteps would sound mechanical, so each one is a little softer, higher or lower.
        Pitch = sound.Pitch * (varies ? .96f + .08f * Random.Shared.NextSingle() : 1);
    }

    public Sound Sound { get; }
    public bool Loop { get => _loop; internal set => _loop = value; }

    /// <summary>0 to 1, including all settings of the player.</summary>
    public float Loudness => _loudness;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan => _pan;

    /// <summary>The factor by which it is played faster and higher.</summary>
    public float Pitch { get; }

    /// <summary>The strength of its echo, 0 to 1.</summary>
    public float Room { get; private set; }

    /// <summary>True when nothing more will be heard of it.</summary>
    public bool IsOver => _over;

    /// <summary>1 for the actions of the player's hero, less for others and for everything far away.</summary>
    internal float Concerns { get; private set; }

    /// <summary>Set when it begins.</summary>
    internal SoundMood Mood { get; private set; } = null!;

    /// <summary>Loudness and side of a sound without a source.</summary>
    internal (float Loud, float Pan) Place { get; set; } = (1, 0);

    internal void Begin(SoundWorld world, double now)
    {
        Mood = world.Mood;
        Room = Sound.Tune?.Room ?? (Sound.InWorld ? world.Around.Room : 0);
        _ends = now + Sound.Length / Pitch;
        Tick(world, now, 0);
    }

    internal void Fade(float to, float seconds) => (_fadeTo, _fadeSpeed) = (to, 1 / Math.Max(seconds, Soft));

    internal void Tick(SoundWorld world, double now, float seconds)
    {
        _fade = _fade < _fadeTo ? Math.Min(_fade + _fadeSpeed * seconds, _fadeTo) : Math.Max(_fade - _fadeSpeed * seconds, _fadeTo);
        // A loop that is switched off plays to the end of the current round.
        while (_loop && _ends <= now && Sound.Length > 0) _ends += Sound.Length / Pitch;
        var (near, pan) = _source is null ? Place : _source.IsPlaced ? world.Around.Hear(_source.Node.Position) : (1, 0);
        _pan = pan;
        Concerns = MathF.Min(1, 2 * near * (_source?.Volume ?? 0));
        // Voices in the surroundings, such as frogs, don't follow the player's setting for voices.
        var kind = _source is null && Sound.Kind == SoundKind.Voices ? SoundKind.Effects : Sound.Kind;
        _loudness = _fade * _volume * near * (_source?.Volume ?? 1) * world.Kinds[(int)kind] * world.Volume;
        if (_fade == 0 && _fadeTo == 0 || now >= _ends) _over = true;
    }
}
