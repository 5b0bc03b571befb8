using Engine.Art;

namespace Engine;

/// <summary>Writes what an app lets be heard into a WAV file, for those whose machine has no speakers.</summary>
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

    // A script's steps are quicker than the thread that works a sound out.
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
