using System.Drawing;

namespace Engine;

/// <summary>What the client knows about the machine it runs on.</summary>
public static class Device
{
    static App App => App.Origin ?? throw new InvalidOperationException("this code belongs to no app");
    static DeviceFacts Facts => App.Options.Device;

    public static string DataFolder => App.DataFolder;

    /// <summary>Name and version of the program.</summary>
    public static string Product => Facts.Product;
    public static string Version => Facts.Version;

    /// <summary>"Linux", "Windows" or "macOS".</summary>
    public static string Platform => Facts.Platform;

    public static string System => Facts.System;
    public static string Model => Facts.Model;

    /// <summary>Two small letters such as "en".</summary>
    public static string Language => Facts.Language;

    /// <summary>Two capital letters such as "GB"; empty if the system does not say.</summary>
    public static string Country => Facts.Country;

    /// <summary>0 to 1; -1 without a battery.</summary>
    public static float BatteryLevel => Facts.Battery().Level;
    public static Charge Charge => Facts.Battery().Charge;
    public static Network Network => Facts.Network();

    /// <summary>The part of the window that no notch or rounded corner covers, in pixels from the lower left.</summary>
    public static RectangleF SafeArea
    {
        get
        {
            var (margins, size) = (Facts.Margins, App.Screen.Pixels);
            return new(margins.X, margins.Y, size.X - margins.X - margins.Z, size.Y - margins.Y - margins.W);
        }
    }

    /// <summary>
    /// Gives unused memory back to the system. The program stands still for a moment, so call it behind a loading screen. It does nothing
    /// for an app that shares its process with others.
    /// </summary>
    public static void ReturnMemory()
    {
        if (!App.Options.OwnsProcess) return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Blocks.ReturnNow();
    }

    /// <summary>
    /// Where a program of this name keeps its files for this user. The folder may not exist yet, and can't for a service without a home.
    /// </summary>
    public static string UserFolder(string product) =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            product
        );
}

public enum Charge { Unknown, Charging, Discharging, NotCharging, Full }

public enum Network { None, Carrier, Local }

/// <summary>The facts behind <see cref="Device"/>. Those that are not set come from the system.</summary>
public sealed class DeviceFacts
{
    static readonly string[] s_locale = Locale.Ask().Split('-', '_');

    public string Product { get; init; } = global::System.Reflection.Assembly.GetEntryAssembly()?.GetName().Name ?? "client";
    public string Version { get; init; } = global::System.Reflection.Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";
    public string Platform { get; init; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";
    public string System { get; init; } = global::System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    public string Model { get; init; } = Machine.Model();
    public string Language { get; init; } = s_locale[0] is { Length: 2 } language ? language.ToLowerInvariant() : "en";
    public string Country { get; init; } = s_locale[^1] is { Length: 2 } country && s_locale.Length > 1 ? country.ToUpperInvariant() : "";

    /// <summary>Pixels to keep free at the left, bottom, right and top.</summary>
    public Vector4 Margins { get; set; }

    public Func<(float Level, Charge Charge)> Battery { get; init; } = Machine.Battery;
    public Func<Network> Network { get; init; } = Machine.Network;
}
