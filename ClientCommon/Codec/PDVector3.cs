namespace ClientCommon;

/// <summary>A position in the world. Its three numbers are never absent.</summary>
public struct PDVector3(float x, float y, float z)
{
    public float x = x, y = y, z = z;
}
