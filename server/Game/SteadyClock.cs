namespace Server;

/// <summary>
/// Never goes back. If the computer corrects its time by an hour, whatever was due in a moment would otherwise be due in an hour.
/// </summary>
sealed class SteadyClock(TimeProvider device) : TimeProvider
{
    readonly Lock _lock = new();
    DateTimeOffset _now = device.GetUtcNow();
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
