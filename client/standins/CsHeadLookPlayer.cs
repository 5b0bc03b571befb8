namespace Mrvn;

/// <summary>Turns a hero's head to the camera.</summary>
public abstract class CsHeadLookPlayer : Component;
