/*
 * Determines the insets by trying a stored override, the device's own safe area, a vendor probe,
 * the table of known devices and finally a guess from the aspect ratio. Resolve stops at the first
 * success and names it in sSource; CsSafeAreaManager keeps both results and compares them with the
 * previous ones. SetOverride and ClearOverride save their settings and then ask the manager to
 * measure again, so the change takes effect in a later Tick, not at once.
 */
namespace Mrvn;

/// <summary>Asks several sources in turn for the insets of the screen; the first answer wins.</summary>
public static class CsSafeAreaResolver
{
    public const string SRC_OVERRIDE = "override", SRC_OFFICIAL = "official", SRC_OEM = "oem", SRC_PROFILE = "profile",
        SRC_FALLBACK = "fallback", SRC_NONE = "none";

    // Keys of stored settings.
    public const string PREF_OVERRIDE_ON = "SafeArea.Override.On", PREF_OVERRIDE_LEFT = "SafeArea.Override.Left",
        PREF_OVERRIDE_BOTTOM = "SafeArea.Override.Bottom", PREF_OVERRIDE_RIGHT = "SafeArea.Override.Right",
        PREF_OVERRIDE_TOP = "SafeArea.Override.Top";

    public static CsSafeAreaInsets Resolve(out string sSource)
    {
        // The name is set before each attempt, so that an early return reports the right source.
        sSource = SRC_OVERRIDE;
        if (TryGetOverride(out var insets))
            return insets;
        // Don't believe a very long screen that claims to have no insets.
        sSource = SRC_OFFICIAL;
        if (CsSafeAreaProbeAndroid.TryProbeOfficial(out insets) && !(insets.IsZero && CsSafeAreaInsets.IsWideAspect))
            return insets;
        if (CsSafeAreaProbeAndroid.TryProbeOem(out insets, out var sVendor))
        {
            sSource = $"{SRC_OEM}:{sVendor}";
            return insets;
        }
        // TryMatch expects width and height joined by an "x", as it splits the text there to try
        // the rotated size too.
        var (nWidth, nHeight) = ((int)App.Current.Screen.Pixels.X, (int)App.Current.Screen.Pixels.Y);
        sSource = SRC_PROFILE;
        if (
            CsSafeAreaProfile.TryMatch(
                CsSafeAreaProbeAndroid.GetBrand(),
                CsSafeAreaProbeAndroid.GetModel(),
                $"{nWidth}x{nHeight}",
                out insets
            )
        )
            return insets;
        // For example, 2400 x 1080 has an aspect of 2.22, which gives 70 pixels on the left and
        // right and 27 at the bottom. 1920 x 1080 has only 1.78, gets zero insets and is reported
        // as "none".
        insets = CsSafeAreaInsets.Fallback();
        sSource = insets.IsZero ? SRC_NONE : SRC_FALLBACK;
        return insets;
    }

    public static bool TryGetOverride(out CsSafeAreaInsets insets)
    {
        // An override of four zeros is still an answer and ends the search, because only the
        // switch is checked.
        var bOn = Settings.GetInt(PREF_OVERRIDE_ON) == 1;
        insets = bOn ? new(Settings.GetInt(PREF_OVERRIDE_LEFT), Settings.GetInt(PREF_OVERRIDE_BOTTOM),
            Settings.GetInt(PREF_OVERRIDE_RIGHT), Settings.GetInt(PREF_OVERRIDE_TOP)) : default;
        return bOn;
    }

    /// <summary>For screens that all other sources get wrong.</summary>
    public static void SetOverride(CsSafeAreaInsets insets)
    {
        // The values are stored before the switch is turned on, so an active override never goes
        // with old numbers.
        Settings.Set(PREF_OVERRIDE_LEFT, insets.Left);
        Settings.Set(PREF_OVERRIDE_BOTTOM, insets.Bottom);
        Settings.Set(PREF_OVERRIDE_RIGHT, insets.Right);
        Settings.Set(PREF_OVERRIDE_TOP, insets.Top);
        Switch(1);
    }

    public static void ClearOverride() => Switch(0);

    static void Switch(int nOn)
    {
        Settings.Set(PREF_OVERRIDE_ON, nOn);
        Settings.Save();
        CsSafeAreaManager.ForceRefresh();
    }
}

/// <summary>
/// What the device reports. Desktop systems have no vendor APIs for notches, so only the values passed at program start are available.
/// </summary>
public static class CsSafeAreaProbeAndroid
{
    public static bool TryProbeOfficial(out CsSafeAreaInsets insets)
    {
        var (area, pixels) = (Device.SafeArea, App.Current.Screen.Pixels);
        // The area's far edges are turned into distances: an area from 100 to 2300 on a screen
        // 2400 pixels wide gives 100 on the left and 100 on the right. Y counts from the bottom.
        insets = new((int)area.X, (int)area.Y, (int)(pixels.X - area.Right), (int)(pixels.Y - area.Bottom));
        // Zero insets count as no answer, which sends Resolve on to the next source.
        return !insets.IsZero;
    }

    public static bool TryProbeOem(out CsSafeAreaInsets insets, out string sVendor)
    {
        (insets, sVendor) = (default, "");
        return false;
    }

    public static string GetBrand() => Device.Platform;
    public static string GetModel() => Device.Model;
}
