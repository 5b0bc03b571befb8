namespace Server;

/// <summary>
/// Never goes back. If the computer corrects its time by an hour, whatever was due in a moment would otherwise be due in an hour.
/// </summary>
/// <param name="last">
/// The time when the server was last stopped, as what it has stored goes by that. A computer that was days ahead had a wrong date, which
/// nobody should have to live with.
/// </param>
sealed class SteadyClock(TimeProvider device, DateTimeOffset last = default) : TimeProvider
{
    static readonly TimeSpan s_wrongDate = TimeSpan.FromDays(1);

    readonly Lock _lock = new();
    DateTimeOffset _now = device.GetUtcNow() is var now && last > now && last - now < s_wrongDate ? last : now;
    long _at = device.GetTimestamp();

    public override long TimestampFrequency => device.TimestampFrequency;
    public override TimeZoneInfo LocalTimeZone => device.LocalTimeZone;
    public override long GetTimestamp() => device.GetTimestamp();

    public override DateTimeOffset GetUtcNow()
    {
        lock (_lock)
        {
            // Read in this order, a pause in between can't carry this clock ahead of the device's.
            var (told, at) = (device.GetUtcNow(), device.GetTimestamp());
            var passed = _now + device.GetElapsedTime(_at, at);
            (_now, _at) = (told > passed ? told : passed, at);
            return _now;
        }
    }
}
