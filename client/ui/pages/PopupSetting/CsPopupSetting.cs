namespace Mrvn;

/// <summary>The settings menu, which also leads out of the game.</summary>
public class CsPopupSetting : MenuFrame
{
    /// <summary>Players who need help look here; the first page lists the keys.</summary>
    public const Key HelpKey = Key.F1;

    void OnEventPopupClose() => OnClickClosePopup();
}
