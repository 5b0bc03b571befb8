namespace Mrvn;

/// <summary>Base of all scene controllers.</summary>
public abstract class CsScene : Component;
