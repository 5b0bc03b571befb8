namespace Mrvn;

/// <summary>How far a search for companions is.</summary>
public enum EnDungeonMatchingState { None, Matching, MatchReady, MatchComplete }
