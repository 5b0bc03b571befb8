namespace Engine;

// Any component on the node of a trigger may listen to it, even a disabled one.
public interface ITriggerEnter { void TriggerEnter(Collider other); }

/// <summary>Raised in each physics step after entering.</summary>
public interface ITriggerStay { void TriggerStay(Collider other); }

/// <summary>Not raised if one of the two was switched off or destroyed.</summary>
public interface ITriggerExit { void TriggerExit(Collider other); }
