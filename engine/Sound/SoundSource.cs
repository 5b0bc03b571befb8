namespace Engine;

/// <summary>Plays sounds: a clip of its own, and any number of others on top. It falls silent when its node disappears.</summary>
public sealed class SoundSource : Component
{
    readonly List<Voice> _once = [];
    Voice? _main;
    Sound? _clip;
    float _volume = 1;
    bool _loop;

    /// <summary>The clip that <see cref="Play"/> plays. Setting another one stops the one that is playing.</summary>
    public Sound? Clip
    {
        get => _clip;
        set
        {
            if (ReferenceEquals(_clip, value)) return;
            _clip = value;
            Cut();
        }
    }

    /// <summary>0 to 1, for everything that it plays.</summary>
    public float Volume { get => _volume; set => _volume = Math.Clamp(value, 0, 1); }

    public bool Loop
    {
        get => _loop;
        set
        {
            _loop = value;
            if (_main is not null) _main.Loop = value;
        }
    }

    /// <summary>Plays the clip when the node is shown for the first time.</summary>
    public bool PlaysAtStart { get; set; }

    /// <summary>True while the clip or another sound of this source can be heard.</summary>
    public bool IsPlaying => _main is { IsOver: false } || _once.Exists(static v => !v.IsOver);

    /// <summary>Plays the clip from its start.</summary>
    public void Play()
    {
        Cut();
        _main = _clip is { } clip ? Begin(clip, 1, _loop) : null;
    }

    /// <summary>Plays a sound on top of whatever plays.</summary>
    public void PlayOnce(Sound? sound, float volume = 1)
    {
        _once.RemoveAll(static v => v.IsOver);
        if (sound is not null && Begin(sound, volume, loop: false) is { } voice) _once.Add(voice);
    }

    public void Stop()
    {
        Cut();
        foreach (var voice in _once) voice.Fade(0, 0);
        _once.Clear();
    }

    // The game sees it as stopped at once; what is heard fades for a moment.
    void Cut()
    {
        _main?.Fade(0, 0);
        _main = null;
    }

    /// <summary>The sound comes from the position of the node, as for everything that walks. Otherwise it comes from everywhere.</summary>
    public bool IsPlaced { get; set; }

    Voice? Begin(Sound sound, float volume, bool loop)
    {
        if (!Node.ActiveInTree || !Enabled) return null;
        var world = App.Single<SoundWorld>();
        IsPlaced |= Node.Own<Agent>() is not null;
        return world.Start(new(this, sound.Choose(what => world.Around.Ask(what, Node)), volume, loop, fadeIn: 0));
    }

    protected internal override void Started()
    {
        if (PlaysAtStart) Play();
    }

    protected internal override void Hidden() => Stop();
}
