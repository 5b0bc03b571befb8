namespace Engine;

/// <summary>Makes voices heard. Without one an app is silent, and everything else is the same.</summary>
public interface ISoundOutput
{
    /// <summary>Called inside a step. From then on the output reads the voice's loudness until it is over.</summary>
    void Start(Voice voice);
}

/// <summary>All voices of an app. They run on real time, whether anybody listens or not.</summary>
sealed class SoundWorld : IDisposable
{
    /// <summary>Of the fight that is heard, what a second of peace takes away.</summary>
    const float Calming = .11f;

    readonly List<Voice> _voices = [];
    readonly Dictionary<string, double> _free = [];
    readonly App _app = App.Current;
    float _fight;

    public bool PlaysMusic => _voices.Exists(static v => v.PlaysMusic && !v.IsOver);

    /// <summary>1 while the surroundings have a music of their own, for which the scene's steps aside.</summary>
    public float OwnMusic { get; set; }
    public float Aside { get; private set; }

    public readonly float[] Kinds = [1, .6f, 1];
    public readonly SoundMood Mood = new();
    public readonly Surroundings Around;
    public ISoundOutput? Output;

    public SoundWorld()
    {
        Around = new(this, _app);
        _app.Every(Phase.AfterUpdate, Tick);
    }

    /// <summary>Of several monsters that strike one after the other, not each lets itself be heard.</summary>
    public bool MayBeHeard(Sound sound)
    {
        if (sound.Pause == 0) return true;
        if (_free.GetValueOrDefault(sound.Location) > _app.Real) return false;
        _free[sound.Location] = _app.Real + sound.Pause;
        return true;
    }

    public Voice Start(Voice voice)
    {
        voice.Begin(this, _app.Real);
        if (voice.IsOver) return voice;
        _voices.Add(voice);
        _fight = Math.Min(_fight + voice.Sound.Stirs, 1.4f);
        Output?.Start(voice);
        return voice;
    }

    void Tick()
    {
        Mood.Fight = Math.Min(_fight = Math.Max(0, _fight - Calming * _app.RealDelta), 1);
        if (Output is not null) Around.Tick();
        Aside += (OwnMusic - Aside) * Math.Min(1, _app.RealDelta);
        foreach (var voice in _voices) voice.Tick(this, _app.Real, _app.RealDelta);
        _voices.RemoveAll(static v => v.IsOver);
    }

    public void Dispose() => (Output as IDisposable)?.Dispose();
}
