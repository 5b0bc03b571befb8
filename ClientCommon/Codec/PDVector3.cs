namespace ClientCommon;

/// <summary>A place in the world: three numbers, never absent.</summary>
public struct PDVector3(float x, float y, float z)
{
    public float x = x, y = y, z = z;
}
