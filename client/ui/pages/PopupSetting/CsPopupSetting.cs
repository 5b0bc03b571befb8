namespace Mrvn;

/// <summary>The player's options, and the ways out of the game.</summary>
public class CsPopupSetting : MenuFrame;
