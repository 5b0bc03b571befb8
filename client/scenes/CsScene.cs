namespace Mrvn;

/// <summary>Base of the controllers of the client's scenes.</summary>
public abstract class CsScene : Component;
