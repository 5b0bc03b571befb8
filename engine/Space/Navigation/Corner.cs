namespace Engine.Space;

/// <summary>A corner of an outline, in steps from the low corner of the tile. Ground lies to the left of the way to the next one.</summary>
record struct Corner(int X, int Z, int Key, bool WallAhead);
