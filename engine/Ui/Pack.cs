/*
 * Names four placements; Start comes first, so it's the default value.
 */
namespace Engine;

public enum Pack { Start, Center, End, Between }
