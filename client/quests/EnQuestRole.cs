namespace Mrvn;

/// <summary>An NPC's role in a hero's quests.</summary>
public enum EnQuestRole { None, Gives, TakesBack }
