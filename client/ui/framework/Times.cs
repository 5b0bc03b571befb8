namespace Mrvn;

/// <summary>Formats times for the player. The largest unit is never cut off: 65 minutes are 1:05:00, not 05:00.</summary>
public static class Times
{
    /// <summary>For countdowns: 05:12, 1:05:12, 49:05:12.</summary>
    public static string Clock(double dSeconds)
    {
        var time = Whole(dSeconds);
        var (strMinutes, strSeconds) = (time.Minutes.ToString("00"), time.Seconds.ToString("00"));
        return time.TotalHours >= 1
            ? Text("INPUT_TIME_2", (int)time.TotalHours, strMinutes, strSeconds)
            : Text("INPUT_TIME", strMinutes, strSeconds);
    }

    /// <summary>For longer periods: the two largest units, such as "6 days 3 h" or "12 min 5 s".</summary>
    public static string Left(double dSeconds) => Whole(dSeconds) switch
    {
        { Days: > 0 } time => Text("A03_TXT_00004", time.Days, time.Hours),
        { Hours: > 0 } time => Text("A03_TXT_00005", time.Hours, time.Minutes),
        { Minutes: > 0 } time => Text("A03_TXT_00006", time.Minutes, time.Seconds),
        var time => Text("A03_TXT_00007", time.Seconds),
    };

    /// <summary>A time of day given in seconds since midnight, such as 18:00.</summary>
    public static string OfDay(int nSeconds) =>
        Text("INPUT_TIME", (nSeconds == 86400 ? 24 : nSeconds / 3600 % 24).ToString("00"), (nSeconds / 60 % 60).ToString("00"));

    static TimeSpan Whole(double dSeconds) => TimeSpan.FromSeconds(Math.Max(0, Math.Floor(dSeconds)));

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);
}
