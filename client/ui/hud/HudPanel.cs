namespace Mrvn;

/// <summary>Base class of the panels on the main screen.</summary>
public abstract class HudPanel : GameView;
