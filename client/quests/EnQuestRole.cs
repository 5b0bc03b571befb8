namespace Mrvn;

/// <summary>What somebody has to do with a hero's quests.</summary>
public enum EnQuestRole { None, Gives, TakesBack }
