namespace Engine;

/// <summary>How something is placed along one axis of the room it is given.</summary>
public enum Side { Auto, Start, Center, End, Fill }
