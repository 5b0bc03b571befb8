namespace Engine.Art;

/// <summary>One note that is sounding. It is computed sample by sample, so a tune needs no memory and can change while it plays.</summary>
abstract class Note
{
    protected const float Rate = Sounds.Rate, Turn = 2 * MathF.PI;

    /// <summary>Samples until it begins.</summary>
    public int Wait;
    public float Left = 1, Right = 1;
    public bool Over { get; protected set; }

    public abstract float Next();

    /// <summary>The factor for each sample that makes a sound fade by 60 dB in this time.</summary>
    protected static float Fading(float seconds) => MathF.Exp(-6.9f / (seconds * Rate));
}

/// <summary>
/// A kind of string: how many seconds it rings, how dark it gets (0 to 1), where it is plucked, and how much the finger scratches.
/// </summary>
sealed record Strung(float Loud, float Ring, float Dark, float At, float Nail);

/// <summary>
/// A plucked string: the shape into which the finger pulls it travels around a loop as long as the string and loses its corners on the way.
/// </summary>
sealed class Plucked : Note
{
    readonly float[] _string;
    readonly float _keep, _dark, _fine;
    float _last, _in, _out;
    int _at, _left;

    public Plucked(Strung how, float pitch, float loud, Random random)
    {
        pitch = MathF.Min(pitch, Rate / 4); // a higher one would have no string left
        _dark = how.Dark / 2;
        var round = Rate / pitch - _dark / (1 - _dark);
        _string = new float[(int)(round - .1f)];
        var rest = round - _string.Length;
        _fine = (1 - rest) / (1 + rest);
        // Low strings ring longer than high ones. The filter also weakens the pitch itself; that is made up for, because only the overtones
        // should fade faster.
        var ring = how.Ring * MathF.Sqrt(220 / pitch);
        var taken = (1 - _dark) / MathF.Sqrt(1 - 2 * _dark * MathF.Cos(Turn * pitch / Rate) + _dark * _dark);
        _keep = MathF.Min(MathF.Exp(-6.9f / (ring * pitch)) / taken, .99995f);
        _left = (int)(ring * Rate);
        Pluck(how, loud * how.Loud, random);
    }

    void Pluck(Strung how, float loud, Random random)
    {
        var (n, soft, mean, power) = (_string.Length, 0f, 0f, 0f);
        for (var i = 0; i < n; i++)
        {
            var along = (i + .5f) / n;
            soft += ((float)random.NextDouble() * 2 - 1 - soft) * .6f;
            _string[i] = (along < how.At ? along / how.At : (1 - along) / (1 - how.At)) + soft * how.Nail;
            mean += _string[i] / n;
        }
        for (var i = 0; i < n; i++) power += MathF.Pow(_string[i] -= mean, 2);
        for (var i = 0; i < n; i++) _string[i] *= loud / MathF.Sqrt(power / n + 1e-9f);
    }

    public override float Next()
    {
        var heard = _string[_at];
        _last = (heard * (1 - _dark) + _last * _dark) * _keep;
        // An all-pass filter adds the fraction of a sample by which the loop is too short; without it, high notes would be out of tune.
        _out = _fine * (_last - _out) + _in;
        (_in, _string[_at]) = (_last, _out);
        if (++_at == _string.Length) _at = 0;
        Over = --_left <= 0;
        return heard;
    }
}

/// <summary>
/// A body that is struck: its partials as pitch, loudness and seconds, the noise of the stick, and how far the pitch of a skin falls.
/// </summary>
sealed record Hollow(float Loud, (float Pitch, float Loud, float Ring)[] Partials, float Stick = 0, float Bright = .5f, float Falls = 0);

sealed class Struck : Note
{
    struct Partial { public float X, Y, Cos, Sin, Pitch, Keep; }

    readonly Partial[] _partials;
    readonly Hollow _how;
    readonly Random _random;
    readonly float _pitch;
    float _stick, _soft, _falls;
    int _left;

    public Struck(Hollow how, float pitch, float loud, Random random)
    {
        (_how, _pitch, _random, _falls, _stick) = (how, pitch, random, how.Falls, how.Stick * loud * how.Loud);
        _partials =
        [
            .. how
                .Partials.Where(p => p.Pitch * pitch < Rate * .45f)
                .Select(p => new Partial
                {
                    X = p.Loud * loud * how.Loud,
                    Pitch = p.Pitch,
                    Keep = Fading(p.Ring),
                }),
        ];
        _left = (int)(how.Partials.Max(p => p.Ring) * Rate);
        Tune();
    }

    void Tune()
    {
        foreach (ref var p in _partials.AsSpan()) (p.Sin, p.Cos) = MathF.SinCos(Turn * _pitch * p.Pitch * (1 + _falls) / Rate);
    }

    public override float Next()
    {
        if (_falls > .002f && _left % 32 == 0) { _falls *= .93f; Tune(); }
        var sum = 0f;
        foreach (ref var p in _partials.AsSpan())
        {
            (p.X, p.Y) = ((p.X * p.Cos - p.Y * p.Sin) * p.Keep, (p.X * p.Sin + p.Y * p.Cos) * p.Keep);
            sum += p.Y;
        }
        if (_stick > 1e-4f)
        {
            _soft += ((float)_random.NextDouble() * 2 - 1 - _soft) * _how.Bright;
            sum += _soft * _stick;
            _stick *= .9965f;
        }
        Over = --_left <= 0;
        return sum;
    }
}

/// <summary>
/// Something that is blown, bowed or sung. Cut is how many partials get through, Bloom how many more while it swells; Body are resonances
/// in hertz.
/// </summary>
sealed record Breathed(
    float Loud,
    float Attack,
    float Release,
    float Cut,
    int Players = 1,
    float Bloom = 0,
    float Air = 0,
    float Vibrato = .004f,
    float[]? Body = null
);

sealed class Sustained : Note
{
    const int Beat = 32; // samples between two updates of slow changes

    readonly Breathed _how;
    readonly Random _random;
    readonly float _pitch, _loud, _begin;
    readonly float[] _phases, _speeds;
    readonly Resonance[] _body;
    readonly int _length;
    Resonance _cut;
    float _level, _rise;
    int _at;

    public Sustained(Breathed how, float pitch, float length, float loud, Random random)
    {
        (_how, _pitch, _random, _loud) = (how, pitch, random, loud * how.Loud);
        _phases = [.. Enumerable.Range(0, how.Players).Select(_ => (float)random.NextDouble())];
        _speeds = new float[how.Players];
        _body = [.. (how.Body ?? []).Select(f => new Resonance(f, .25f))];
        _length = (int)(length * Rate);
        _begin = (float)random.NextDouble() * 6;
        Look();
    }

    void Look()
    {
        var t = _at / Rate;
        var wanted = _at >= _length ? 0 : Maths.Clamp01(t / _how.Attack);
        _rise = (wanted - _level) / Beat;
        if (_at >= _length) _rise = -_level * (1 - MathF.Exp(-Beat * 4.6f / (_how.Release * Rate))) / Beat;
        for (var i = 0; i < _speeds.Length; i++)
        {
            // The players of a group never agree completely: each has its own pitch and vibrato.
            var apart = _speeds.Length == 1 ? 0 : (i - (_speeds.Length - 1) / 2f) * .0028f;
            _speeds[i] =
                _pitch * (1 + apart + _how.Vibrato * Maths.Clamp01(t * 3 - .5f) * MathF.Sin(_begin + i * 2 + t * (32 + i * 3))) / Rate;
        }
        _cut.Tune(Math.Min(_pitch * (_how.Cut + _how.Bloom * _level * _loud / (_how.Loud + .01f)), Rate / 6.5f), .9f);
        Over = _at >= _length && _level < .002f;
    }

    public override float Next()
    {
        var sum = 0f;
        for (var i = 0; i < _phases.Length; i++) sum += Saw(ref _phases[i], _speeds[i]);
        if (_how.Air > 0) sum += ((float)_random.NextDouble() * 2 - 1) * _how.Air;
        _cut.Next(sum);
        var heard = _cut.Low;
        if (_body.Length > 0)
        {
            heard *= .35f;
            foreach (ref var part in _body.AsSpan()) heard += part.Next(_cut.Low) * .25f;
        }
        _level += _rise;
        if (++_at % Beat == 0) Look();
        return heard * _level * _loud;
    }

    /// <summary>A sawtooth wave with a rounded jump, which avoids aliasing.</summary>
    public static float Saw(ref float phase, float speed)
    {
        phase += speed;
        if (phase >= 1) phase -= 1;
        var v = 2 * phase - 1;
        if (phase < speed) { var t = phase / speed; v -= t + t - t * t - 1; }
        else if (phase > 1 - speed) { var t = (phase - 1) / speed; v -= t * t + t + t + 1; }
        return v;
    }
}

/// <summary>A filter that lets one pitch through; Low is the part below it.</summary>
struct Resonance
{
    float _speed, _width, _band;
    public float Low;

    public Resonance(float pitch, float width) => Tune(pitch, width);

    public void Tune(float pitch, float width) =>
        (_speed, _width) = (2 * MathF.Sin(MathF.PI * MathF.Min(pitch, Sounds.Rate / 6.2f) / Sounds.Rate), width);

    public float Next(float sample)
    {
        Low += _speed * _band;
        _band += _speed * (sample - Low - _width * _band);
        return _band;
    }
}
