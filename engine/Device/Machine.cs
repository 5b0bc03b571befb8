using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Queries the operating system. Facts that it doesn't provide are unknown, never an error.</summary>
static partial class Machine
{
    const string Power = "/sys/class/power_supply";

    public static string Model() =>
        ReadLine("/sys/devices/virtual/dmi/id/product_name") is { Length: > 0 } name ? name : RuntimeInformation.OSArchitecture.ToString();

    public static (float Level, Charge Charge) Battery()
    {
        if (OperatingSystem.IsWindows()) return WindowsBattery();
        // A program that the system confines may see the folder, but not look into it.
        var readable = new EnumerationOptions { IgnoreInaccessible = true };
        var battery = Directory.Exists(Power) ? Directory.EnumerateDirectories(Power, "BAT*", readable).FirstOrDefault() : null;
        if (battery is null || !int.TryParse(ReadLine(Path.Combine(battery, "capacity")), out var percent)) return (-1, Charge.Unknown);
        return (percent / 100f, ReadLine(Path.Combine(battery, "status")) switch
        {
            "Charging" => Charge.Charging,
            "Discharging" => Charge.Discharging,
            "Not charging" => Charge.NotCharging,
            "Full" => Charge.Full,
            _ => Charge.Unknown,
        });
    }

    static Task<Network>? s_asked;
    static Network s_network;

    /// <summary>The state found by the previous call. Asking the system takes some milliseconds, and the game asks every second.</summary>
    public static Network Network()
    {
        var asked = s_asked; // another client may ask anew at any moment
        if (asked is { IsCompleted: false }) return s_network;
        s_network = asked is null ? AskNetwork() : asked.Result;
        s_asked = Task.Run(AskNetwork);
        return s_network;
    }

    static Network AskNetwork()
    {
        try
        {
            var open = NetworkInterface.GetAllNetworkInterfaces()
                .Where(n => n.OperationalStatus == OperationalStatus.Up && n.NetworkInterfaceType != NetworkInterfaceType.Loopback)
                .ToList();
            return open.Count == 0 ? Engine.Network.None
                : open.TrueForAll(n => n.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2)
                ? Engine.Network.Carrier : Engine.Network.Local;
        }
        catch (NetworkInformationException) { return Engine.Network.None; }
    }

    static string ReadLine(string path)
    {
        try { return File.Exists(path) ? File.ReadAllText(path).Trim() : ""; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return ""; }
    }

    static (float, Charge) WindowsBattery()
    {
        if (!GetSystemPowerStatus(out var status) || status.Percent > 100) return (-1, Charge.Unknown);
        return (
            status.Percent / 100f,
            (status.Flags & 8) != 0 ? Charge.Charging
            : status.Line == 0 ? Charge.Discharging
            : status.Percent == 100 ? Charge.Full
            : Charge.NotCharging
        );
    }

    [StructLayout(LayoutKind.Sequential)]
    struct PowerStatus
    {
        public byte Line, Flags, Percent, Saver;
        public int Seconds, FullSeconds;
    }

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetSystemPowerStatus(out PowerStatus status);
}

/// <summary>The user's language. The program itself runs in the invariant culture, so .NET does not know it.</summary>
static partial class Locale
{
    /// <summary>As "en-GB" or "en_GB"; empty if unknown.</summary>
    public static string Ask()
    {
        if (OperatingSystem.IsWindows()) return Windows();
        var named = new[] { "LC_ALL", "LC_MESSAGES", "LANG" }
            .Select(Environment.GetEnvironmentVariable)
            .FirstOrDefault(v => !string.IsNullOrEmpty(v))
            ?? "";
        return named.Split('.', '@')[0];
    }

    static unsafe string Windows()
    {
        var name = stackalloc char[85];
        return GetUserDefaultLocaleName(name, 85) > 0 ? new(name) : "";
    }

    [LibraryImport("kernel32")]
    private static unsafe partial int GetUserDefaultLocaleName(char* name, int size);
}
