namespace Engine;

// Any component beside a trigger may listen to it, also a disabled one.
public interface ITriggerEnter { void TriggerEnter(Collider other); }

/// <summary>Each physics step after the enter.</summary>
public interface ITriggerStay { void TriggerStay(Collider other); }

/// <summary>Not raised when one of the two was switched off or destroyed.</summary>
public interface ITriggerExit { void TriggerExit(Collider other); }
