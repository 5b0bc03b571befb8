/*
 * Declares three rows of three choices, stored as 0, 1 or 2 under their keys; CsPopupOptions draws
 * them and saves what the player picks.
 */
namespace Mrvn;

/// <summary>Graphics settings: frame rate, quality and effects.</summary>
public class CsPopupGraphicSetting : CsPopupOptions
{
    protected override Option[] Options =>
    [
        Stored(EnPlayerPrefsKey.Frame, "A18_TXT_00021", Steps("A18_BTN_00004", "A18_BTN_00005", "A18_BTN_00006")),
        Stored(EnPlayerPrefsKey.Graphic, "A18_TXT_00022", Steps("A18_BTN_00007", "A18_BTN_00008", "A18_BTN_00009")),
        Stored(EnPlayerPrefsKey.Effect, "A18_TXT_00024", Steps("A18_BTN_00014", "A18_BTN_00015", "A18_BTN_00016")),
    ];
}
