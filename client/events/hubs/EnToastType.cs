/*
 * Toast kinds start at 1, so the default 0 matches none.
 */
namespace Mrvn;

public enum EnToastType { Normal = 1, Error, ChangeAreaDungeon, ChangeAreaContinent, ChangeBattlePower, SkillOpen, ContentOpen }
