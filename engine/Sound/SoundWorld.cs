namespace Engine;

/// <summary>Makes voices audible. Without an output, an app is silent but otherwise behaves the same.</summary>
public interface ISoundOutput
{
    /// <summary>Called during a step. From then on, the output reads the voice's loudness until it is over.</summary>
    void Start(Voice voice);
}

/// <summary>All voices of an app. They run in real time, whether anybody listens or not.</summary>
sealed class SoundWorld : IDisposable
{
    /// <summary>How much the intensity of a fight drops in each second of peace.</summary>
    const float Calming = .11f;

    readonly List<Voice> _voices = [];
    readonly Dictionary<string, (double Free, float Loud)> _lately = [];
    readonly App _app = App.Current;
    float _fight;

    public readonly float[] Kinds = [1, .6f, 1];
    public float Volume = 1;
    public readonly SoundMood Mood = new();
    public readonly Surroundings Around;
    public ISoundOutput? Output;

    public SoundWorld()
    {
        Around = new(this, _app);
        _app.Every(Phase.AfterUpdate, Tick);
    }

    /// <summary>Null if nothing will be heard.</summary>
    public Voice? Start(Voice voice)
    {
        voice.Begin(this, _app.Real);
        if (voice.IsOver || IsRepeated(voice)) return null;
        _voices.Add(voice);
        // A fight far away is no reason for a tune to change.
        _fight = Math.Min(_fight + voice.Sound.Stirs * voice.Concerns * voice.Concerns, 1.4f);
        Output?.Start(voice);
        return voice;
    }

    /// <summary>
    /// When several monsters attack one after another, not all of them are heard. But a distant one never silences one nearby.
    /// </summary>
    bool IsRepeated(Voice voice)
    {
        if (voice.Sound.Pause == 0) return false;
        var (free, loud) = _lately.GetValueOrDefault(voice.Sound.Location);
        if (free > _app.Real && voice.Loudness < 2 * loud) return true;
        _lately[voice.Sound.Location] = (_app.Real + voice.Sound.Pause, voice.Loudness);
        return false;
    }

    void Tick()
    {
        Mood.Fight = Math.Min(_fight = Math.Max(0, _fight - Calming * _app.RealDelta), 1);
        if (Output is not null) Around.Tick();
        foreach (var voice in _voices) voice.Tick(this, _app.Real, _app.RealDelta);
        _voices.RemoveAll(static v => v.IsOver);
    }

    public void Dispose() => (Output as IDisposable)?.Dispose();
}
