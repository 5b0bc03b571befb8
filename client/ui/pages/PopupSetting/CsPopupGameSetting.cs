/*
 * Declares the rows and headings of a settings page as two tables, which CsPopupOptions turns into
 * labels and toggles. Volume goes through UI.Volume; the other rows are built by Stored, which
 * reads and writes CsConfiguration under the given key.
 */
namespace Mrvn;

/// <summary>Settings for sound, the visibility of other heroes, who may send requests, push messages and the smooth mode.</summary>
public class CsPopupGameSetting : CsPopupOptions
{
    /// <summary>
    /// Each name must be a child of "Content" with a "TextName" label, just as for an option's row.
    /// </summary>
    protected override (string Section, string TextKey)[] Sections =>
    [
        ("SoundSetting", "A18_TXT_00005"),
        ("UserViewLimitSetting", "A18_TXT_00030"),
        ("InterferenceSetting", "A18_TXT_00014"),
        ("NoticeSetting", "A18_TXT_00017"),
        ("OptimizationSetting", "A18_TXT_00019"),
    ];

    /// <summary>
    /// Rows without Steps become on/off switches. In the others the position is the value, so
    /// reordering the texts changes what a stored number means.
    /// </summary>
    protected override Option[] Options =>
    [
        new(
            "Volume",
            "UI_VOLUME",
            Steps("UI_VOLUME_0", "UI_VOLUME_1", "UI_VOLUME_2", "UI_VOLUME_3"),
            () => UI.Volume,
            nStep => UI.Volume = nStep
        ),
        Stored(EnPlayerPrefsKey.BGM, "A18_TXT_00006"),
        Stored(EnPlayerPrefsKey.EffectSound, "A18_TXT_00007"),
        Stored(EnPlayerPrefsKey.UserViewLimit, "A18_TXT_00028", Steps("A18_BTN_00019", "A18_BTN_00020", "A18_BTN_00021", "A18_BTN_00022")),
        Stored(EnPlayerPrefsKey.UserViewFilter, "A18_TXT_00029", Steps("A18_BTN_00023", "A18_BTN_00024", "A18_BTN_00025")),
        Stored(EnPlayerPrefsKey.BlockFriendInvitations, "A18_TXT_00015"),
        Stored(EnPlayerPrefsKey.BlockPartyInvitations, "A18_TXT_00016"),
        Stored(EnPlayerPrefsKey.PushMessage, "A18_TXT_00018"),
        Stored(EnPlayerPrefsKey.SmoothMode, "A18_TXT_00020"),
    ];
}
