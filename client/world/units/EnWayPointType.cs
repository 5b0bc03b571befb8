/*
 * None, the default value, hides the ring; the others choose its colour.
 */
namespace Mrvn;

public enum EnWayPointType { None, Move, Interaction, Npc, Battle }
