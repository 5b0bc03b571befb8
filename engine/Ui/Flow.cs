namespace Engine;

/// <summary>How a container places its children.</summary>
public enum Flow { Stack, Row, Column, Grid }
