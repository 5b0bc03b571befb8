namespace Mrvn;

/// <summary>The player's options, and the ways out of the game.</summary>
public class CsPopupSetting : MenuFrame
{
    /// <summary>Who is lost looks there: the first page lists the keys.</summary>
    public const Key HelpKey = Key.F1;

    protected override Key OwnKey => HelpKey;

    void OnEventPopupClose() => OnClickClosePopup();
}
