namespace Engine;

/// <summary>How loud the player wants what, 0 to 1, and who plays it.</summary>
public static class Audio
{
    static SoundWorld World => App.Single<SoundWorld>();

    public static float Volume { get => World.All; set => World.All = value; }
    public static float Music { get => World.Kinds[(int)SoundKind.Music]; set => World.Kinds[(int)SoundKind.Music] = value; }
    public static float Effects { get => World.Kinds[(int)SoundKind.Effects]; set => World.Kinds[(int)SoundKind.Effects] = value; }
    public static float Voices { get => World.Kinds[(int)SoundKind.Voices]; set => World.Kinds[(int)SoundKind.Voices] = value; }

    /// <summary>The window puts the speakers here. It is disposed with the app.</summary>
    public static ISoundOutput? Output { get => World.Output; set => World.Output = value; }
}

/// <summary>Makes voices heard. Without one an app is silent, and everything else is the same.</summary>
public interface ISoundOutput
{
    /// <summary>Called inside a step. From then on the output reads the voice's loudness until it is over.</summary>
    void Start(Voice voice);
}

/// <summary>A sound that plays. The app turns it up and down, and whoever mixes reads that from another thread.</summary>
public sealed class Voice
{
    /// <summary>Seconds in which a sound is cut off without a click.</summary>
    public const float Soft = .02f;

    readonly SoundSource _source;
    readonly float _volume;
    float _fade, _fadeTo = 1, _fadeSpeed;
    double _ends;
    volatile bool _loop, _over;
    volatile float _loudness;

    internal Voice(SoundSource source, Sound sound, float volume, bool loop, float fadeIn)
    {
        (_source, Sound, _volume, _loop) = (source, sound, volume, loop);
        _fade = fadeIn > 0 ? 0 : 1;
        _fadeSpeed = fadeIn > 0 ? 1 / fadeIn : 0;
    }

    public Sound Sound { get; }
    public bool Loop { get => _loop; internal set => _loop = value; }

    /// <summary>0 to 1, with all settings of the player.</summary>
    public float Loudness => _loudness;

    /// <summary>Nothing will be heard of it any more.</summary>
    public bool IsOver => _over;

    internal void Begin(SoundWorld world, double now)
    {
        _ends = now + Sound.Length;
        Tick(world, now, 0);
    }

    internal void Fade(float to, float seconds) => (_fadeTo, _fadeSpeed) = (to, 1 / Math.Max(seconds, Soft));

    internal void Tick(SoundWorld world, double now, float seconds)
    {
        _fade = _fade < _fadeTo ? Math.Min(_fade + _fadeSpeed * seconds, _fadeTo) : Math.Max(_fade - _fadeSpeed * seconds, _fadeTo);
        // A loop that is switched off plays to the end of its round.
        while (_loop && _ends <= now && Sound.Length > 0) _ends += Sound.Length;
        _loudness = _fade * _volume * _source.Volume * world.Kinds[(int)Sound.Kind] * world.All;
        if (_fade == 0 && _fadeTo == 0 || now >= _ends) _over = true;
    }
}

/// <summary>All voices of an app. They run on real time, whether anybody listens or not.</summary>
sealed class SoundWorld : IDisposable
{
    readonly List<Voice> _voices = [];
    readonly App _app = App.Current;

    public readonly float[] Kinds = [1, .6f, 1];
    public float All = 1;
    public ISoundOutput? Output;

    public SoundWorld() => _app.Every(Phase.AfterUpdate, Tick);

    public Voice Start(Voice voice)
    {
        voice.Begin(this, _app.Real);
        if (voice.IsOver) return voice;
        _voices.Add(voice);
        Output?.Start(voice);
        return voice;
    }

    void Tick()
    {
        foreach (var voice in _voices) voice.Tick(this, _app.Real, _app.RealDelta);
        _voices.RemoveAll(static v => v.IsOver);
    }

    public void Dispose() => (Output as IDisposable)?.Dispose();
}
