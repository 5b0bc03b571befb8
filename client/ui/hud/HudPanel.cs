namespace Mrvn;

/// <summary>Base of the panels of the main screen, which are drawn as soon as they exist.</summary>
public abstract class HudPanel : GameView;
