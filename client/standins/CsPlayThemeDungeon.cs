namespace Mrvn;

/// <summary>Base of the themes that play dungeons.</summary>
public abstract class CsPlayThemeDungeon : CsPlayTheme;
