using Engine.Art;

namespace Engine;

/// <summary>Records the sound of an app into a WAV file, for machines without speakers.</summary>
public sealed class Tape : ISoundOutput, IDisposable
{
    readonly Mixer _mixer = new();
    readonly List<float> _left = [], _right = [];
    readonly string _file;
    double _due;

    public Tape(App app, string file)
    {
        _file = file;
        app.Every(Phase.AfterUpdate, () => Roll(app.RealDelta));
    }

    // Waits, because the steps of a script are faster than the thread that computes the sound.
    public void Start(Voice voice)
    {
        voice.Sound.Samples?.Wait();
        _mixer.Start(voice);
    }

    void Roll(float seconds)
    {
        _due += seconds * Mixer.Rate;
        var heard = new float[(int)_due * 2];
        _due -= heard.Length / 2;
        _mixer.Read(heard);
        for (var i = 0; i < heard.Length; i += 2)
        {
            _left.Add(heard[i]);
            _right.Add(heard[i + 1]);
        }
    }

    public void Dispose() => File.WriteAllBytes(_file, Sounds.Wav([.. _left], [.. _right]));
}
