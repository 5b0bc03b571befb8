/*
 * Starts at 1, so the default value 0 isn't None.
 */
namespace Mrvn;

public enum EnBattleMode { None = 1, Auto, Manual }
