namespace Server;

/// <summary>
/// How far a hero can have got by now. A client that can't report for a while does so all at once, or when it has already got farther. So
/// there is something to make up for after a silence, but not for a hero who was seen running all the time.
/// </summary>
sealed class Stride : ILasting
{
    /// <summary>A slow line may pause for as many seconds, and then everything that arrives counts immediately.</summary>
    const float LongestPause = 2;

    /// <summary>
    /// The longest silence that counts, in seconds. Clients report nothing while they show a scene or have lost the connection. What the
    /// pause doesn't cover is made up for at twice the speed, so that others see the hero run.
    /// </summary>
    const float LongestSilence = 10;

    /// <summary>How many metres a hero may be ahead. Skills make it dash, and its client hears late that it has become slower.</summary>
    const float Head = 3;

    /// <summary>A little faster than on the client, or nobody who has fallen behind would ever catch up.</summary>
    const float Usual = 1.1f, Hurried = 2;

    DateTimeOffset _last, _hurriesUntil, _freeUntil;

    /// <summary>
    /// In metres per second. If the hero was running when its client fell silent, this is the speed of then: until the client hears that it
    /// is being held, for example, it runs on.
    /// </summary>
    float _speed;

    /// <summary>The metres that the hero could have run, but hasn't. They expire within seconds.</summary>
    float _spare;

    /// <summary>The hero appears somewhere. Its journey there gives it no head start.</summary>
    public void Begin(DateTimeOffset now) => (_last, _freeUntil) = (now, default);

    /// <summary>Lets the hero get anywhere at once.</summary>
    public void Free(DateTimeOffset until) => _freeUntil = until;

    /// <summary>The hero's client has stopped. If it is still far ahead, that ends nothing.</summary>
    public void Stop(DateTimeOffset now) => _speed = now < _hurriesUntil ? _speed : 0;

    /// <param name="speed">in metres per second</param>
    /// <returns>how many metres the hero may go now</returns>
    public float Reach(float speed, DateTimeOffset now)
    {
        if (now < _freeUntil)
            return float.MaxValue;
        var silence = (float)Math.Min((now - _last).TotalSeconds, LongestSilence);
        var pause = Math.Min(silence, LongestPause);
        _speed = silence > LongestPause || now < _hurriesUntil ? Math.Max(speed, _speed) : speed;
        _spare = (_spare > 0 ? _spare * MathF.Exp(-pause) : _spare) + _speed * (now < _hurriesUntil ? Hurried : Usual) * pause;
        if (silence > pause)
            _hurriesUntil = now.AddSeconds(silence - pause);
        _last = now;
        return _spare + Head;
    }

    public void Go(float metres) => _spare = Math.Max(_spare - metres, -Head);
}
